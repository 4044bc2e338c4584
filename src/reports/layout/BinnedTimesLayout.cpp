/*
 * Lays out how long each parameter spent in each range of values, as tables, histograms or both.
 * Sections are sorted first; then tablesOf cuts the bins of a section into tables and finds the
 * range of values worth showing, which histogramOf uses for its axis. The bins are expected in
 * ascending order, since tables are filled from the back. Histograms that stand beside tables are
 * laid section by section, whereas those without tables are collected and laid together at the
 * end.
 */
#include "foundation/DurationText.h"
#include "reports/layout/ReportLayouts.h"
#include "reports/painting/Histograms.h"
#include "trend/catalogue/Parameters.h"

#include <algorithm>
#include <cmath>

namespace {

using Bins = std::span<const BinValue>;

// Those whose ranges are too wide or too narrow for whole numbers.
bool hasOwnLabels(const ParamDisplay &param)
{
    return param.paramId == TandelConstants::PI_ID || param.paramId == TandelConstants::SORRIT_ID;
}

QString binLabel(const BinValue &bin, bool isLowest)
{
    // Bins open at one end have to be caught before the plain case, which names only the lower
    // edge: 70 to 71 reads "70". A lowest bin that ends at 1 reads "<1" instead of "0".
    if (std::isinf(bin.binHigh))
        return QStringLiteral("≥%1").arg(bin.binLow);
    if (std::isinf(bin.binLow) || (isLowest && bin.binHigh == 1))
        return QStringLiteral("<%1").arg(bin.binHigh);
    return QString::number(bin.binLow);
}

QString amountText(double amount, BinType type)
{
    // Percentages get two decimals, so 12.5 becomes "12.50%". Times lose their fraction in the
    // cast; they are not rounded.
    return type == BinType::PERCENT_TIMES ? QString::number(amount, 'f', 2) + QLatin1Char('%')
                                          : durationOnClock(static_cast<qint64>(amount));
}

bool hasTime(const BinValue &bin)
{
    return bin.value > 0;
}

struct TimesTables {
    std::vector<TableGroup::Member> tables{};
    std::optional<ValueRange> shown{}; // from the lowest value to the highest
};

// The highest values first, ten to a table. Tables without any time are left out.
TimesTables tablesOf(const BinnedTimesSection &section)
{
    constexpr size_t ROWS = 10;
    const Bins bins = section.binnedValues;
    const ParamDisplay &param = section.param;
    TimesTables result;
    // With 25 bins the tables cover 15 to 24, 5 to 14 and 0 to 4, so the short one holds the
    // lowest values. std::min keeps the unsigned end from wrapping below zero in that last step.
    for (size_t end = bins.size(); end > 0; end -= std::min(end, ROWS)) {
        const size_t begin = end > ROWS ? end - ROWS : 0;
        const Bins chunk = bins.subspan(begin, end - begin);
        if (std::ranges::none_of(chunk, hasTime))
            continue;
        TableGroup::Member table;
        double total = 0;
        for (auto bin = chunk.rbegin(); bin != chunk.rend(); ++bin) {
            // The chunk is a view into the same storage as bins, so comparing addresses finds the
            // lowest bin of all, not of this table.
            table.rows.push_back({{binLabel(*bin, &*bin == &bins.front()),
                                   hasTime(*bin) ? amountText(bin->value, section.binType) : DASHES}});
            // Summed before rounding, so a total may differ from its printed rows: three times
            // 0.004 prints as 0.00% each but totals 0.01%.
            total += bin->value;
        }
        table.total = amountText(total, section.binType);
        result.tables.push_back(std::move(table));

        // A histogram of a single value needs some width, too.
        const BinValue &last = bins[std::min(begin + ROWS, bins.size()) - 1];
        // With 11 bins the second table holds bin 0 alone, yet its range runs up to the lower edge
        // of bin 9. The limits of the scale replace an infinite edge.
        const ValueRange range{std::max(chunk.front().binLow, param.scale.limits.low),
                               std::min(last.binLow, param.scale.limits.high)};
        result.shown = result.shown ? united(*result.shown, range) : range;
    }
    return result;
}

Histogram histogramOf(const BinnedTimesSection &section, const std::optional<ValueRange> &shown)
{
    const ParamDisplay &param = section.param;
    // Rounded outwards to whole numbers: limits of 0.5 and 19.2 give an axis from 0 to 20. This is
    // also the fallback when no bin has any time.
    const ValueRange all{std::floor(param.scale.limits.low), std::ceil(param.scale.limits.high)};
    Histogram histogram{.title = histogramTitle(param.podLabel, param.sensorLabel, param.label),
                        .range = hasOwnLabels(param) ? all : shown.value_or(all),
                        .highest = std::ceil(section.maxBinValue()),
                        .hasTimes = section.binType == BinType::ACTUAL_TIMES_SEC,
                        .color = QColor::fromRgb(param.color),
                        .unit = param.unit,
                        .decimals = param.scale.decimals};
    for (const BinValue &bin : section.binnedValues) {
        // A bar needs finite edges, so open bins are closed at the ends of the full axis.
        if (hasTime(bin))
            histogram.bars.push_back({{std::isinf(bin.binLow) ? all.low : bin.binLow,
                                       std::isinf(bin.binHigh) ? all.high : bin.binHigh},
                                      bin.value});
    }
    return histogram;
}

TableGroup groupOf(const BinnedTimesSection &section, std::vector<TableGroup::Member> tables)
{
    // With a pod, the title names pod and sensor and the parameter moves to the subtitle; without
    // one, the parameter is the title.
    const ParamDisplay &param = section.param;
    const QString label = param.label + QLatin1Char(' ') + param.unit;
    return {.title = param.podLabel.isEmpty()
                         ? label
                         : QStringLiteral("%1 - %2").arg(param.podLabel, param.sensorLabel),
            .subTitle = param.podLabel.isEmpty() ? QString() : label,
            .header = {QStringLiteral("Value"), section.binType == BinType::PERCENT_TIMES
                                                    ? QStringLiteral("% Time")
                                                    : QStringLiteral("Time")},
            .columns = {{.width = 17, .height = 3.6, .textAlignment = Qt::AlignRight | Qt::AlignBottom},
                        {.width = 15, .height = 3.6}},
            .tables = std::move(tables)};
}

} // namespace

void lay(ReportPages &pages, const Report &report, const BinnedTimesReport &figures)
{
    // Copied because the figures are const and sorting works in place. Sections with equal keys
    // keep their order.
    std::vector<BinnedTimesSection> sections = figures.sections;
    std::ranges::stable_sort(sections, {}, [](const BinnedTimesSection &section) {
        const ParamDisplay &param = section.param;
        return std::tuple(param.orderIndex, param.podLabel + param.sensorLabel);
    });
    const bool hasTables = report.configuration.shows(ReportDisplayTypeEnum::Table);
    const bool hasHistograms = report.configuration.shows(ReportDisplayTypeEnum::Histogram);
    std::vector<Histogram> histograms;
    for (const BinnedTimesSection &section : sections) {
        auto [tables, shown] = tablesOf(section);
        const Histogram histogram = histogramOf(section, shown);
        const TableGroup group = groupOf(section, std::move(tables));
        if (hasTables && hasHistograms)
            layHistogramWithTables(pages, histogram, group);
        else if (hasTables)
            layTableGroup(pages, group);
        else
            histograms.push_back(histogram);
    }
    // Where tables are shown as well, the list is empty by now because the loop has already laid
    // the histograms.
    if (hasHistograms)
        layHistograms(pages, histograms);
}
