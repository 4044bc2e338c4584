// The Y ranges of charts as the user changes them: one at its chart, or all in the dialog "TREND Y-AXIS
// SETTINGS".
#pragma once

#include "foundation/RoleListModel.h"

#include <QStringList>

// The range of a parameter's chart.
struct YRangeSetting {
    Q_GADGET
    Q_PROPERTY(QString parameterLabel MEMBER parameterLabel CONSTANT)
    Q_PROPERTY(QString parameterColor MEMBER parameterColor CONSTANT)
    Q_PROPERTY(int numOfDecimal MEMBER numOfDecimal CONSTANT)
    Q_PROPERTY(double adjustedMinY MEMBER adjustedMinY CONSTANT)
    Q_PROPERTY(double adjustedMaxY MEMBER adjustedMaxY CONSTANT)
    Q_PROPERTY(double lowestValue MEMBER lowestValue CONSTANT)
    Q_PROPERTY(double highestValue MEMBER highestValue CONSTANT)

public:
    QString parameterLabel{}; // without the unit
    int channelId = 0;        // as stored, whatever channel shows it
    int paramId = 0;
    QString parameterColor{};
    int numOfDecimal = 0;
    double adjustedMinY = 0; // the range itself
    double adjustedMaxY = 0;
    double lowestValue = 0; // what it may reach
    double highestValue = 0;
};
Q_DECLARE_METATYPE(YRangeSetting)

// In the order of the tabs and of their charts.
struct ChannelYRanges {
    QString channelLabel;
    std::vector<YRangeSetting> parameters;
};

// Those of one channel in the dialog. The ends stay at least a step apart.
class YRangeList : public RoleListModel<YRangeSetting> {
    Q_OBJECT

public:
    YRangeList(std::vector<YRangeSetting> parameters, QObject *parent);

public slots:
    // A row that doesn't exist changes nothing.
    void moveMax(int row, int steps);
    void moveMin(int row, int steps);
    void setMax(int row, double value);
    void setMin(int row, double value);

private:
    static const ListRole<YRangeSetting> ROLES[];
};

class YRangeSettings : public QObject {
    Q_OBJECT
    Q_PROPERTY(QStringList channelList READ channelList CONSTANT)

public:
    explicit YRangeSettings(std::vector<ChannelYRanges> channels);

    const QStringList &channelList() const { return m_channelList; }
    const std::vector<YRangeList *> &ranges() const { return m_ranges; }

public slots:
    QObject *rangesOf(int channel) const; // a YRangeList; null: there is no such channel

private:
    QStringList m_channelList;
    std::vector<YRangeList *> m_ranges;
};
