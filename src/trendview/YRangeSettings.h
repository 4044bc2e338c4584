// The Y ranges of charts as the user changes them: one at its chart, or all in the dialog "TREND Y-AXIS
// SETTINGS".
#pragma once

#include "foundation/RoleListModel.h"

#include <QStringList>

// The range of a parameter's chart.
struct YRangeSetting {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name CONSTANT)
    Q_PROPERTY(QString color MEMBER color CONSTANT)
    Q_PROPERTY(int decimals MEMBER decimals CONSTANT)
    Q_PROPERTY(double low MEMBER low CONSTANT)
    Q_PROPERTY(double high MEMBER high CONSTANT)
    Q_PROPERTY(double lowest MEMBER lowest CONSTANT)
    Q_PROPERTY(double highest MEMBER highest CONSTANT)

public:
    QString name{};    // of the parameter, without the unit
    int channelId = 0; // as stored, whatever channel shows it
    int paramId = 0;
    QString color{};
    int decimals = 0;
    double low = 0; // the range itself
    double high = 0;
    double lowest = 0; // what it may reach
    double highest = 0;
};
Q_DECLARE_METATYPE(YRangeSetting)

// In the order of the tabs and of their charts.
struct ChannelYRanges {
    QString channelLabel;
    std::vector<YRangeSetting> ranges;
};

// Those of one channel in the dialog. The ends stay at least a step apart.
class YRangeList : public RoleListModel<YRangeSetting> {
    Q_OBJECT

public:
    YRangeList(std::vector<YRangeSetting> ranges, QObject *parent);

public slots:
    // A row that doesn't exist changes nothing.
    void moveHigh(int row, int steps);
    void moveLow(int row, int steps);
    void setHigh(int row, double value);
    void setLow(int row, double value);

private:
    static const ListRole<YRangeSetting> ROLES[];
};

class AllYRangeSettings : public QObject {
    Q_OBJECT
    Q_PROPERTY(QStringList channelList READ channelList CONSTANT)

public:
    explicit AllYRangeSettings(std::vector<ChannelYRanges> channels);

    const QStringList &channelList() const { return m_channelList; }
    const std::vector<YRangeList *> &ranges() const { return m_ranges; }

public slots:
    QObject *rangesOf(int channel) const; // a YRangeList; null: there is no such channel

private:
    QStringList m_channelList;
    std::vector<YRangeList *> m_ranges;
};
