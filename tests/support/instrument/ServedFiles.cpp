#include "ServedFiles.h"

#include "foundation/FileHelper.h"
#include "support/Night.h"
#include "support/ZipArchive.h"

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

} // namespace

ServedFile trendArchive(TavrekDirectory recording)
{
    recording.lastCaptureSec = static_cast<qint32>(QDateTime::currentSecsSinceEpoch());
    const QTemporaryDir folder;
    writeTavrekDirectory(folder.path(), recording);
    writeSessionRecords(folder.path(), checksOfNight(recording.serialNumber));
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
