// Draws the series of a chart over the whole item: QML's ChartLines. Axes, read-outs and what else belongs to
// a chart are items beside it. Charts that are scrolled out of sight wait there: dozens may share an axis,
// and a drag along it must not draw them all.
#pragma once

#include "charts/ChartSeries.h"

#include <QQuickPaintedItem>

Q_DECLARE_METATYPE(ChartSeriesList)

class ChartLines : public QQuickPaintedItem {
    Q_OBJECT
    Q_PROPERTY(ChartSeriesList series MEMBER m_series WRITE setSeries) // a role or property of a model
    // At the edges: times in ms since the epoch, and values.
    Q_PROPERTY(double from MEMBER m_from NOTIFY rangeChanged)
    Q_PROPERTY(double to MEMBER m_to NOTIFY rangeChanged)
    Q_PROPERTY(double low MEMBER m_low NOTIFY rangeChanged)
    Q_PROPERTY(double high MEMBER m_high NOTIFY rangeChanged)

public:
    explicit ChartLines(QQuickItem *parent = nullptr);

    void paint(QPainter *painter) override;

    void setSeries(const ChartSeriesList &series);

signals:
    void rangeChanged();

private:
    void redraw();
    bool isInSight() const;

    QPointF place(const Sample &sample) const;
    // With marks that reach that many pixels to either side.
    std::vector<Sample> samplesInSight(std::span<const Sample> run, double reach = 0) const;
    void drawLine(QPainter &painter, std::span<const Sample> run) const;
    bool isDense(const std::vector<Sample> &samples) const;
    void drawUprightOfEachColumn(QPainter &painter, const std::vector<Sample> &samples) const;
    void drawBand(QPainter &painter, std::span<const Sample> upper, std::span<const Sample> lower) const;
    void drawUprights(QPainter &painter, std::span<const Sample> run) const;

    ChartSeriesList m_series;
    double m_from = 0;
    double m_to = 1;
    double m_low = 0;
    double m_high = 1;
    double m_columns = 0; // pixels of the screen, of which an item's may hold several
    QMetaObject::Connection m_waiting;
};
