// A QZ trend in numbers. It lies in trend_info.pkl beside the dump, so that a list of imports need not read
// the dumps themselves.
#pragma once

#include "trenddb/ParsedTrend.h"

// Absent when the numbers contradict each other.
std::optional<TrendSummary> summarizeQZTrend(qint64 firstMs, qint64 lastMs, int samplePeriodSec,
                                             qint64 validSamples);

struct QZSummary {
    TrendSummary info;
    // In which the device's clock was read at the first parse. Empty: an earlier version did not tell.
    QString timeZone;
};

// Both throw FileError.
void writeQZSummary(const QString &folder, const QZSummary &summary);
std::optional<QZSummary> readQZSummary(const QString &folder); // absent when there is none that makes sense
