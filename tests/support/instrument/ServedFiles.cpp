#include "ServedFiles.h"

#include "foundation/FileHelper.h"
#include "support/Night.h"
#include "support/ZipArchive.h"
#include "trend/Samples.h"

#include <QFileInfo>
#include <QTemporaryDir>

namespace {

constexpr char POLICY[] = R"({
    "SysConfigAttribute:SystemPolicyVersion": "1001",
    "SysConfigAttribute:CustomManualParameters": [
        {"name": "Pain Score", "shortName": "Pain", "parameter": 65281, "unit": "", "device": "Arbel",
         "parameterValues": [{"value": 0, "label": "None"}, {"value": 1, "label": "Mild"},
                             {"value": 2, "label": "Moderate"}, {"value": 3, "label": "Severe"}]}
    ]
})";

// A monitor's counter goes on from one recording to the next. Were it to begin anew, Nelvar would take the
// checks of the next night for those of the last one, told by a clock that was set.
void countOn(TavrekDirectory &recording, SessionRecordFile &checks)
{
    constexpr qint32 FIRST_USE = 1'735'689'600;
    const qint32 periods = (recording.lastCaptureSec - FIRST_USE) / SAMPLE_PERIOD_SEC;
    const qint32 seconds = periods * SAMPLE_PERIOD_SEC;
    recording.timeIndex = periods;
    for (const TavrekSession &session : recording.sessions)
        *recording.timeIndex += session.on + session.off;
    for (TavrekChannel &channel : recording.channels) {
        for (TavrekEvent &event : channel.events)
            event.counterSec += seconds;
    }
    // Of a recording that is shorter than the night of the checks, the first ones were before it.
    const qint32 endSec = *recording.timeIndex * SAMPLE_PERIOD_SEC;
    const qint32 aheadSec = std::max(0, checks.records.back().counterSec + seconds - endSec);
    for (StoredSpotCheck &check : checks.records)
        check.counterSec += seconds - aheadSec;
}

} // namespace

ServedFile trendArchive(TavrekDirectory recording)
{
    recording.lastCaptureSec = static_cast<qint32>(QDateTime::currentSecsSinceEpoch());
    SessionRecordFile checks = checksOfNight(recording.serialNumber);
    countOn(recording, checks);
    const QTemporaryDir folder;
    writeTavrekDirectory(folder.path(), recording);
    writeSessionRecords(folder.path(), checks);
    return {"Trend.zip", zippedFolder(folder.path())};
}

ServedFile devicePolicy()
{
    return {"ADTPolicy.json", POLICY};
}

QByteArray nightDump()
{
    return nightOnHandheld(QDateTime::currentDateTime().addSecs(-NIGHT_SEC));
}

ServedFile readServedFile(const QString &text)
{
    const int separator = text.lastIndexOf(QLatin1Char('='));
    const QString path = text.mid(separator + 1);
    const QString name = separator < 0 ? QFileInfo(path).fileName() : text.left(separator);
    return {name.toUtf8(), readBytesFromFile(path)};
}
