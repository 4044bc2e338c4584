/*
 * Adds a cut and keeps the list ascending and free of contact.
 */
#include "trend/TrendEdits.h"

#include <algorithm>

void addCut(std::vector<TimeRange> &cuts, TimeRange cut)
{
    // Equal ends count as touching: 20–30 joins 10–20 and 30–40 into 10–40.
    const auto first = std::ranges::lower_bound(cuts, cut.startMs, {}, &TimeRange::endMs);
    const auto last = std::ranges::upper_bound(first, cuts.end(), cut.endMs, {}, &TimeRange::startMs);
    if (first != last) {
        cut.startMs = std::min(cut.startMs, first->startMs);
        cut.endMs = std::max(cut.endMs, std::prev(last)->endMs);
    }
    cuts.insert(cuts.erase(first, last), cut);
}
