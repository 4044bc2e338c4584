/*
 * Builds downloads in memory and writes them to a folder for the benchmarks. Both entry points
 * start from the same hub, which has a sample for each moment of each parameter, and from the same
 * DownloadInfo. For two devices the hub gets sessions of its own, loses half of its samples, and a
 * second directory for the docked monitor is written into the same folder.
 */
#include "FullDownload.h"

#include "support/TavrekFolder.h"
#include "trend/InfoTypeLookup.h"
#include "trend/catalogue/InfoTypes.h"

using namespace TrendDBConstants;

namespace {

TavrekDirectory fullHub()
{
    std::vector<double> samples(MAX_TREND_SAMPLES);
    for (int i = 0; i < MAX_TREND_SAMPLES; ++i)
        samples[i] = 5 + i % 5; // in the range of every parameter

    struct Rings {
        quint32 channelKey;
        quint32 firstInfoType;
        quint32 lastInfoType;
    };
    TavrekDirectory hub{.sessions = {{MAX_TREND_SAMPLES}}};
    constexpr Rings ALL[] = {
        {TAVREK_KEY_CORVIN_4_TANDEL, INFOTYPE_PARAM_SPO2, INFOTYPE_PARAM_RR},
        {TAVREK_KEY_ARBEL_EEG, INFOTYPE_PARAM_QEI, INFOTYPE_PARAM_ARTIFACT},
        {TAVREK_KEY_ARBEL_GRAVLIN, INFOTYPE_PARAM_GRAVLIN_RR, INFOTYPE_PARAM_GRAVLIN_MAC},
        {TAVREK_KEY_ARBEL_ORVANE, INFOTYPE_ORVANE_ARF, INFOTYPE_ORVANE_HEAD_ANGLE}};
    for (const Rings &rings : ALL) {
        TavrekChannel channel{.key = rings.channelKey};
        // Info types lie 0x100 apart, and both ends belong to the ring. Numbers in between that
        // belong to no parameter of this channel are passed over.
        for (quint32 infoType = rings.firstInfoType; infoType <= rings.lastInfoType; infoType += 0x100) {
            if (getParamIdFromInfoType(infoType, channel.key, {}) && infoType != INFOTYPE_PARAM_WENDO)
                channel.params.push_back({infoType, samples});
        }
        hub.channels.push_back(std::move(channel));
    }
    return hub;
}

DownloadInfo downloadInfo()
{
    DownloadInfo info;
    info.downloadTimeMs = 1700000000000;
    info.serialNumber = QStringLiteral("1000");
    info.attachedCorvin4SerialNumber = QStringLiteral("2000");
    return info;
}

std::vector<TavrekSession> sessionsOf(int patients, const QString &device)
{
    std::vector<TavrekSession> sessions;
    // All sessions are equally long: 96 hours shared by 20 patients make 4.8 hours each. The
    // division drops a remainder, so use a number that divides MAX_TREND_SAMPLES.
    for (int patient = 0; patient < patients; ++patient)
        sessions.push_back(
            {.on = MAX_TREND_SAMPLES / patients, .patientLabel = device + QString::number(patient)});
    return sessions;
}

} // namespace

void writeFullDownload(const QString &folder)
{
    writeTavrekDownload(folder, fullHub(), downloadInfo());
}

void writeDownloadOfTwoDevices(const QString &folder)
{
    const DownloadInfo info = downloadInfo();
    TavrekDirectory hub = fullHub();
    hub.serialNumber = info.serialNumber;
    hub.sessions = sessionsOf(20, QStringLiteral("Hub"));
    // Copies the hub's first channel before the loop below blanks half of it, so the docked
    // monitor keeps all its samples.
    const TavrekDirectory docked{.sessions = sessionsOf(18, QStringLiteral("Docked")),
                                 .channels = {hub.channels.front()},
                                 .serialNumber = *info.attachedCorvin4SerialNumber};
    // The first half is the time of the first ten of the 20 equal sessions, so those patients have
    // sessions without a valid sample.
    for (TavrekChannel &channel : hub.channels) {
        for (TavrekParam &param : channel.params)
            std::fill_n(param.samples.begin(), MAX_TREND_SAMPLES / 2, param.invalidValue);
    }
    writeTavrekDownload(folder, hub, info);
    writeTavrekDirectory(folder + QLatin1Char('/') + QLatin1String(TREND_FILE_NAME_DEVICE_CORVIN_4), docked);
}
