#include "FullDownload.h"

#include "support/TavrekFolder.h"
#include "trend/InfoTypeLookup.h"
#include "trend/catalogue/InfoTypes.h"

using namespace TrendDBConstants;

void writeFullDownload(const QString &folder)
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
        for (quint32 infoType = rings.firstInfoType; infoType <= rings.lastInfoType; infoType += 0x100) {
            if (getParamIdFromInfoType(infoType, channel.key, {}) && infoType != INFOTYPE_PARAM_WENDO)
                channel.params.push_back({infoType, samples});
        }
        hub.channels.push_back(std::move(channel));
    }
    DownloadInfo info;
    info.downloadTimeMs = 1700000000000;
    writeTavrekDownload(folder, hub, info);
}
