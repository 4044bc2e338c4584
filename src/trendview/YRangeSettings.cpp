#include "trendview/YRangeSettings.h"

#include "foundation/NumberText.h"

#include <algorithm>
#include <cmath>

namespace {

using Range = YRangeSetting;

double stepOf(const Range &range)
{
    return std::pow(10, -range.numOfDecimal);
}

double rounded(const Range &range, double value)
{
    return roundedTo(value, range.numOfDecimal);
}

} // namespace

const ListRole<Range> YRangeList::ROLES[] = {
    role<&Range::parameterLabel>("parameterLabel"),      role<&Range::parameterColor>("parameterColor"),
    role<&Range::highestValue>("highestPossibleValue"),  role<&Range::lowestValue>("lowestPossibleValue"),
    role<&Range::adjustedMinY>("currentMinYValue"),      role<&Range::adjustedMaxY>("currentMaxYValue"),
    role<&Range::numOfDecimal>("numberOfDecimalPoints"),
};

YRangeList::YRangeList(std::vector<Range> parameters, QObject *parent) : RoleListModel(ROLES, parent)
{
    setRows(std::move(parameters));
}

void YRangeList::moveMax(int row, int steps)
{
    if (isRow(row))
        setMax(row, rows()[row].adjustedMaxY + steps * stepOf(rows()[row]));
}

void YRangeList::moveMin(int row, int steps)
{
    if (isRow(row))
        setMin(row, rows()[row].adjustedMinY + steps * stepOf(rows()[row]));
}

void YRangeList::setMax(int row, double value)
{
    if (!isRow(row))
        return;
    Range range = rows()[row];
    const double least = range.adjustedMinY + stepOf(range);
    range.adjustedMaxY = rounded(range, std::max(std::min(value, range.highestValue), least));
    replaceRow(row, std::move(range));
}

void YRangeList::setMin(int row, double value)
{
    if (!isRow(row))
        return;
    Range range = rows()[row];
    const double most = range.adjustedMaxY - stepOf(range);
    range.adjustedMinY = rounded(range, std::min(std::max(value, range.lowestValue), most));
    replaceRow(row, std::move(range));
}

YRangeSettings::YRangeSettings(std::vector<ChannelYRanges> channels)
{
    for (ChannelYRanges &channel : channels) {
        m_channelList += channel.channelLabel;
        m_ranges.push_back(new YRangeList(std::move(channel.parameters), this));
    }
}

QObject *YRangeSettings::rangesOf(int channel) const
{
    return channel >= 0 && channel < m_channelList.size() ? m_ranges[channel] : nullptr;
}
