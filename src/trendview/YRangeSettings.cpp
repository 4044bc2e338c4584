/*
 * Holds copies of the Y ranges while the user edits them, one list per channel. Moves by steps
 * become values for setHigh() and setLow(), which clamp, round and replace the row. Nothing
 * outside changes until someone reads the rows back.
 */
#include "trendview/YRangeSettings.h"

#include "foundation/NumberText.h"

#include <algorithm>
#include <cmath>

namespace {

// One unit of the last decimal shown: 1 for no decimals, 0.1 for one.
double stepOf(const YRangeSetting &range)
{
    return std::pow(10, -range.decimals);
}

double rounded(const YRangeSetting &range, double value)
{
    return roundedTo(value, range.decimals);
}

} // namespace

const ListRole<YRangeSetting> YRangeList::ROLES[] = {
    {"range", [](const YRangeSetting &range) { return QVariant::fromValue(range); }},
};

YRangeList::YRangeList(std::vector<YRangeSetting> ranges, QObject *parent) : RoleListModel(ROLES, parent)
{
    setRows(std::move(ranges));
}

void YRangeList::moveHigh(int row, int steps)
{
    if (isRow(row))
        setHigh(row, rows()[row].high + steps * stepOf(rows()[row]));
}

void YRangeList::moveLow(int row, int steps)
{
    if (isRow(row))
        setLow(row, rows()[row].low + steps * stepOf(rows()[row]));
}

void YRangeList::setHigh(int row, double value)
{
    if (!isRow(row))
        return;
    YRangeSetting range = rows()[row];
    const double least = range.low + stepOf(range);
    // The distance to the other end is applied last, so it wins over the limit. With low 40,
    // highest 100 and step 1, 130 becomes 100 and 30 becomes 41.
    range.high = rounded(range, std::max(std::min(value, range.highest), least));
    replaceRow(row, std::move(range));
}

void YRangeList::setLow(int row, double value)
{
    if (!isRow(row))
        return;
    YRangeSetting range = rows()[row];
    const double most = range.high - stepOf(range);
    // The mirror image: with high 50 and step 1, a low of 70 becomes 49.
    range.low = rounded(range, std::min(std::max(value, range.lowest), most));
    replaceRow(row, std::move(range));
}

AllYRangeSettings::AllYRangeSettings(std::vector<ChannelYRanges> channels)
{
    for (ChannelYRanges &channel : channels) {
        m_channelList += channel.channelLabel;
        // The parent owns the list. Labels and lists grow together, so one index serves both.
        m_ranges.push_back(new YRangeList(std::move(channel.ranges), this));
    }
}

QObject *AllYRangeSettings::rangesOf(int channel) const
{
    return channel >= 0 && channel < m_channelList.size() ? m_ranges[channel] : nullptr;
}
