// Draws the series of a chart over the whole item: QML's ChartLines. Axes, read-outs and what else belongs to
// a chart are items beside it.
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
    QPointF place(const Sample &sample) const;
    void drawLine(QPainter &painter, std::span<const Sample> run) const;
    void drawBand(QPainter &painter, const ChartSeries &series) const;
    template <class Draw> void forEachInSight(const ChartSeries &series, Draw draw) const;

    ChartSeriesList m_series;
    double m_from = 0;
    double m_to = 1;
    double m_low = 0;
    double m_high = 1;
};
