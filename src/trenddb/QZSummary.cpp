/*
 * Turns the first and last time, the period and the count of valid samples of a trend into a full
 * TrendSummary, and keeps it in a small record file. summarizeQZTrend() does all the arithmetic
 * and refuses numbers that contradict each other. writeQZSummary() stores every figure, but
 * readQZSummary() takes back just the basic ones and sends them through summarizeQZTrend() again.
 * So a stored summary passes the same checks as a fresh one, and stored derived figures are never
 * relied on.
 */
#include "trenddb/QZSummary.h"

#include "foundation/RecordFile.h"
#include "trend/catalogue/TrendFiles.h"
#include "trenddb/QZFormat.h"

#include <QCborArray>
#include <limits>

namespace {

// The fields that are read back. The others follow from them.
const QString FIRST_SAMPLE = QStringLiteral("startDateMilliSec");
const QString LAST_SAMPLE = QStringLiteral("lastCaptureDateMilliSec");
const QString VALID_SAMPLES = QStringLiteral("totalOnlineSampleCount");
const QString SAMPLE_PERIOD = QStringLiteral("sampleRateMS");
const QString TIME_ZONE = QStringLiteral("timeZone");

// Writer and reader both get the path here, so they cannot come to differ. The folder comes
// without a slash at its end.
QString summaryFile(const QString &folder)
{
    return folder + QLatin1Char('/') + QLatin1String(TrendDBConstants::QZ_TREND_INFO_FILE_NAME);
}

} // namespace

std::optional<TrendSummary> summarizeQZTrend(qint64 firstMs, qint64 lastMs, int samplePeriodSec,
                                             qint64 validSamples)
{
    // Both ends count, hence the 1: from 0 to 10000 ms at 2 s there are 10 / 2 + 1 = 6 samples.
    // The period is a divisor and must not be 0; readQZSummary() accepts none below 1000 ms.
    const qint64 sampleCount = (lastMs - firstMs) / 1000 / samplePeriodSec + 1;
    // The last limit also covers validSamples, which is no greater than sampleCount, so the casts
    // to 32 bits below do not cut off high bits.
    if (lastMs < firstMs || validSamples > sampleCount || sampleCount > std::numeric_limits<qint32>::max())
        return std::nullopt;
    TrendSummary info;
    info.trendVersion = TrendHeader::REVISION_4;
    info.lastCaptureMs = lastMs;
    info.currentOnlineSampleCount = static_cast<qint32>(validSamples);
    info.totalOnlineSampleCount = static_cast<qint32>(validSamples);
    info.totalOnlineAndOfflineSampleCount = static_cast<qint32>(sampleCount);
    info.numOfChannels = 2; // Tandel and temperature
    info.startMs = firstMs;
    // Counts the steps between samples, not the samples: 6 samples at 2 s last 10 s.
    info.totalDurationSec = samplePeriodSec * (sampleCount - 1);
    info.samplePeriodMs = samplePeriodSec * 1000;
    // The whole trend is one session, and its records include the samples without a valid value.
    DeviceSession &session = info.sessions.emplace_back();
    session.numOfRecords = info.totalOnlineAndOfflineSampleCount;
    session.samplePeriodSec = samplePeriodSec;
    session.startTimeMs = firstMs;
    return info;
}

void writeQZSummary(const QString &folder, const QZSummary &summary)
{
    const TrendSummary &info = summary.info;
    QCborArray sessions;
    for (const DeviceSession &session : info.sessions) {
        sessions.append(QCborMap{{QStringLiteral("isOn"), true},
                                 {QStringLiteral("numOfRecords"), session.numOfRecords},
                                 {QStringLiteral("samplingRateSec"), session.samplePeriodSec},
                                 {QStringLiteral("startTimeMS"), session.startTimeMs}});
    }
    writeRecordFile(
        summaryFile(folder),
        {{QStringLiteral("trendVersion"), info.trendVersion},
         {QStringLiteral("writeIndex"), info.writeIndex},
         {QStringLiteral("timeIndex"), info.timeIndex},
         {LAST_SAMPLE, info.lastCaptureMs},
         {QStringLiteral("lastCaptureDateMicroSec"), info.lastCaptureMs * 1000},
         {QStringLiteral("currentOnlineSampleCount"), info.currentOnlineSampleCount},
         {VALID_SAMPLES, info.totalOnlineSampleCount},
         {QStringLiteral("totalOnlineAndOfflineSampleCount"), info.totalOnlineAndOfflineSampleCount},
         {QStringLiteral("numOfChannels"), info.numOfChannels},
         {QStringLiteral("totalDurationSec"), info.totalDurationSec},
         {FIRST_SAMPLE, info.startMs},
         {QStringLiteral("eventStartDateMilliSec"), 0},
         {QStringLiteral("trendDbSessionList"), sessions},
         {SAMPLE_PERIOD, info.samplePeriodMs},
         {TIME_ZONE, summary.timeZone}});
}

std::optional<QZSummary> readQZSummary(const QString &folder)
{
    // Leaves room for the multiplication by 1000 with which writeQZSummary() makes microseconds of
    // the last time.
    constexpr qint64 MAX_MS = std::numeric_limits<qint64>::max() / 1000;
    const QCborMap fields = readRecordFile(summaryFile(folder)).fields;
    const auto firstMs = integerField(fields, FIRST_SAMPLE, 0, MAX_MS);
    const auto lastMs = integerField(fields, LAST_SAMPLE, 0, MAX_MS);
    const auto validSamples = integerField(fields, VALID_SAMPLES, 0, MAX_MS);
    const auto periodMs =
        integerField(fields, SAMPLE_PERIOD, 1000, std::numeric_limits<quint16>::max() * 1000LL);
    if (!firstMs || !lastMs || !validSamples || !periodMs)
        return std::nullopt;
    // Whole seconds only: a stored period of 2500 ms would count as 2 s. The lower bound of 1000
    // ms keeps the quotient at 1 or more.
    std::optional<TrendSummary> info =
        summarizeQZTrend(*firstMs, *lastMs, static_cast<int>(*periodMs / 1000), *validSamples);
    if (!info)
        return std::nullopt;
    // A missing time zone does not make the summary unusable, unlike a missing number.
    return QZSummary{std::move(*info), textField(fields, TIME_ZONE).value_or(QString())};
}
