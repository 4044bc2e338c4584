// Histograms: how long a parameter stayed in which values. One alone, several beside each other, beside the
// tables of the same figures, or the bars of several sensors in one.
#pragma once

#include "charts/ValueRange.h"
#include "reports/painting/Tables.h"

struct HistogramBar {
    ValueRange values;
    double amount;
    QString label{}; // replaces the numbers below the chart; may have several lines
};

struct Histogram {
    QString title;
    ValueRange range;
    double highest;        // amount at the upper end of the chart, whose lower end is 0
    bool hasTimes = false; // amounts are seconds, and read as times
    QColor color = Qt::black;
    QString unit{};
    int decimals = 0; // of the values
    std::vector<HistogramBar> bars{};
    bool isFilled = true; // else the bars are frames
};

// "Pod 1-Sensor 2 rSO₂"; for other parameters their own label.
QString histogramTitle(const QString &podLabel, const QString &sensorLabel, const QString &paramLabel);
// "P1S2", where there is no room for more.
QString shortSensorLabel(const QString &podLabel, const QString &sensorLabel, const QString &paramLabel);

// Two beside each other, row after row.
void layHistograms(ReportPages &pages, const std::vector<Histogram> &histograms);

// Close together, from the left edge of the page; up to three.
void layHistogramRow(ReportPages &pages, const std::vector<Histogram> &histograms);

// A thin line parts it from what stands above.
void layHistogramWithTables(ReportPages &pages, const Histogram &histogram, const TableGroup &tables);

// Across the page, with a bar of each sensor for every range. Bars that lie in no range are left out.
struct SensorHistogram {
    struct Sensor {
        QString label;
        std::vector<HistogramBar> bars;
    };

    QString title;
    std::vector<ValueRange> ranges;
    double highest;
    bool hasTimes = true;
    std::vector<Sensor> sensors{};
};
void layHistogram(ReportPages &pages, const SensorHistogram &histogram);
