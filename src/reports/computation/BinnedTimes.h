// How long parameters spent in each range of values: the reports "% times" and "Actual times".
#pragma once

#include "reports/computation/TrendSection.h"
#include "reports/configuration/ReportConfiguration.h"

struct BinCounts {
    std::vector<qint64> samples{}; // in each bin
    qint64 valid = 0;              // also those that lie in no bin
};
// Each bin goes from one edge up to the next one, which belongs to the bin above. There are two bins at
// least, all of one width; only the outer ones may be wider, also without end.
BinCounts countPerBin(const SampleRuns &runs, std::span<const double> edges);

enum class BinType { PERCENT_TIMES, ACTUAL_TIMES_SEC };

struct BinValue {
    double binLow;
    double binHigh;
    double value;
};

struct BinnedTimesSection {
    ParamDisplay param;
    BinType binType;
    std::vector<BinValue> binnedValues; // percent of the valid samples, or whole seconds

    double maxBinValue() const;
};
// Nothing when no sample has a valid value.
std::optional<BinnedTimesSection> binnedTimesSection(const Parameter &param, const SampleRuns &runs,
                                                     std::span<const double> edges, BinType binType,
                                                     qint64 periodMs);

struct BinnedTimesReport {
    QString unit;
    std::vector<BinnedTimesSection> sections; // by the parameters' ids
};
std::optional<BinnedTimesReport> percentTimesReport(const ReportInput &input,
                                                    const ReportConfiguration &configuration);
std::optional<BinnedTimesReport> actualTimesReport(const ReportInput &input,
                                                   const ReportConfiguration &configuration);
