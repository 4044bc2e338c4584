// Spot checks on paper: each in a box of its own, with the patient at the left and what was measured in
// columns beside it.
#pragma once

#include "reports/painting/Tables.h"
#include "trend/SpotCheckFigures.h"

// Empty texts print as "--".
struct CheckedPatient {
    struct VitalSigns {
        QString clinicianId;
    };
    struct Haemoglobin {
        QString label;
        QString value;
        QString unit{};
        QColor color = Qt::black;
        std::optional<Picture> badge{}; // what is wrong with the value
        QString badgeLabel{};
    };
    struct Newborn {
        QString babyId;
        QString motherId;
    };

    QString name;
    QString doctor;
    QString id;
    QString date;
    QString time;
    QString comments;
    std::variant<VitalSigns, Haemoglobin, Newborn> kind;
};

// What stands in a column, from top to bottom.

struct CheckTitle {
    QString text; // in capitals
};

// Cells beside each other, such as a label and its value.
struct CheckCells {
    QStringList cells;
    QColor color = Qt::black;
    std::vector<TableColumnSpec> columns{{15, 5.4, 7, false}, {17, 5.4, 9, true}};
    bool hasLineBelow = false;
};

// A label above its value.
struct LabelledValue {
    QString label;
    QString value{}; // without one, the label stands alone
    TableColumnSpec labelStyle{49, 4.5, 7, false, PaperColor::GREY};
    TableColumnSpec valueStyle{49, 4.5, 9, false};
    bool hasLineBelow = true;
    std::optional<Picture> icon{};           // in front of both
    EwsRiskEnum risk = EwsRiskEnum::UNKNOWN; // a known one puts the value in a ring of its colour
};

// How far a total-haemoglobin value can be trusted, or how exact it is: with limits of agreement the gauge is
// a scale in the value's unit.
struct CheckGauge {
    const GaugeParameter *gauge; // of the check
    QString label;
    bool showsValue = true; // these two are for limits of agreement
    bool showsLimits = true;
};

struct CheckedPlace { // on a newborn's body
    struct Figure {
        QString value;
        QString label;
        QColor color = Qt::black;
    };

    Picture icon;
    QString description;
    std::vector<Figure> figures{}; // there is room for two
};

// Oxygen saturation, with a thicker line where the two trends were compared.
struct CheckedTrend {
    Picture icon;
    SampleRuns samples;
    std::span<const Sample> compared{};
};
struct CheckedTrends {
    CheckedTrend upper;
    CheckedTrend lower;
    double lowest = 80; // on both axes, in percent
};

using CheckColumn =
    std::vector<std::variant<CheckTitle, CheckCells, LabelledValue, CheckGauge, CheckedPlace, CheckedTrends>>;

struct SpotCheckBox {
    CheckedPatient patient;
    std::vector<CheckColumn> columns{}; // empty ones take no room
};

struct SpotCheckKind {
    QString title;
    std::vector<SpotCheckBox> checks; // without any, nothing is printed
};

// The pages begin with the first kind. The others follow on the same page, or each on one of its own.
void laySpotChecks(ReportPages &pages, const std::vector<SpotCheckKind> &kinds, bool separately);
