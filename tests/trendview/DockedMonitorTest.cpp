// A hub and the monitor docked in it each have recorded patients, not always the same ones: what the screen,
// the reports and the export show of whom.
#include "TrendFixture.h"
#include "foundation/FileHelper.h"
#include "model/export/TrendExport.h"
#include "reports/computation/OximetryReports.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using namespace TandelConstants;
using namespace TrendDBConstants;

namespace {

constexpr int HOUR = 1800; // in samples

std::vector<double> measured(std::initializer_list<std::pair<int, double>> stretches)
{
    std::vector<double> samples;
    for (const auto &[count, value] : stretches)
        samples.insert(samples.end(), count, value);
    return samples;
}

// The hub recorded for four hours, and saturation in the second one only. The monitor was elsewhere for two
// of these hours, and in the hub for the last one.
void writeDownload(const QString &folder, const QString &atHub, const QString &elsewhere)
{
    DownloadInfo info;
    info.downloadTimeMs = 1'600'000'000'000;
    info.serialNumber = QStringLiteral("1000");
    info.attachedCorvin4SerialNumber = QStringLiteral("2000");
    writeTavrekDirectory(
        folder + QStringLiteral("/TrendRemote"),
        {.sessions = {{2 * HOUR, HOUR / 2, elsewhere}, {HOUR, 0, atHub}},
         .channels = {{.key = TAVREK_KEY_CORVIN_4_TANDEL,
                       .params = {{INFOTYPE_PARAM_SPO2, measured({{2 * HOUR, 88}, {HOUR, 96}})}}}},
         .serialNumber = *info.attachedCorvin4SerialNumber});
    writeTavrekDownload(
        folder,
        {.sessions = {{4 * HOUR, 0, atHub}},
         .channels = {{.key = TAVREK_KEY_CORVIN_4_TANDEL,
                       .params = {{INFOTYPE_PARAM_SPO2, measured({{HOUR, 0}, {HOUR, 97}, {2 * HOUR, 0}})}}},
                      {.key = TAVREK_KEY_ARBEL_GRAVLIN,
                       .params = {{INFOTYPE_PARAM_GRAVLIN_RR, measured({{4 * HOUR, 14}})}}}},
         .serialNumber = info.serialNumber},
        info);
}

QString hoursText(qint64 ms)
{
    return QString::number(static_cast<double>(ms) / 3'600'000);
}

} // namespace

class DockedMonitorTest : public QObject {
    Q_OBJECT

private slots:
    void everyRecordingShowsItsOwnPatient_data()
    {
        QTest::addColumn<QString>("atHub");
        QTest::addColumn<QString>("elsewhere");
        QTest::addColumn<QString>("fromHub");
        QTest::addColumn<QString>("fromMonitor");
        QTest::newRow("two patients") << "Brown"
                                      << "Adams"
                                      << "Tandel, Capnography; 97 for 1 h, 96 for 1 h; below 89 for 0 h"
                                      << "Tandel; 88 for 2 h; below 89 for 2 h";
        const QString mixed = QStringLiteral(
            "Tandel, Capnography; 88 for 0.5 h, 97 for 1 h, 88 for 0.5 h, 96 for 1 h; below 89 for 1 h");
        const QString mixedElsewhere =
            QStringLiteral("Tandel, Capnography; 88 for 0.5 h, 97 for 1 h, 88 for 0.5 h; below 89 for 1 h");
        QTest::newRow("one patient") << "Brown"
                                     << "Brown" << mixed << mixedElsewhere;
        QTest::newRow("nobody named") << ""
                                      << "" << mixed << mixedElsewhere;
        QTest::newRow("one without a name") << "Brown"
                                            << "" << mixed << mixedElsewhere;
    }
    void everyRecordingShowsItsOwnPatient()
    {
        QFETCH(QString, atHub);
        QFETCH(QString, elsewhere);
        TrendFixture fixture;
        storeDownload(fixture.model.library,
                      [&](const QString &folder) { writeDownload(folder, atHub, elsewhere); });
        for (const auto &[hours, column] : {std::pair{4, "fromHub"}, {2, "fromMonitor"}, {4, "fromHub"}}) {
            open(fixture, hours);
            QTEST(shown(fixture), column);
        }
    }

private:
    static void open(TrendFixture &fixture, int hours)
    {
        for (const auto &session : fixture.model.library.database.getAllItems<ContinuousSessionRow>()) {
            if (session.duration_sec == hours * 3600)
                fixture.sessionId = session.continuous_session_id;
        }
        fixture.open();
    }

    // The tabs; the saturation in the table; and what the report says of it.
    static QString shown(TrendFixture &fixture)
    {
        const ShownTrend shown =
            readShownTrend(fixture.model.library, fixture.model.trend,
                           *readSelectedContinuousSessions(fixture.model.library, {fixture.sessionId}));
        return QStringList{fixture.screen.channelList().join(QStringLiteral(", ")), tableText(shown),
                           reportText(shown)}
            .join(QStringLiteral("; "));
    }
    static QString tableText(const ShownTrend &shown)
    {
        const QTemporaryDir folder;
        const QString path = folder.filePath(QStringLiteral("table.csv"));
        if (!exportToFile({shown.trend, shown.window(), {}}, path, ExportType::CSV).success)
            return {};
        std::vector<std::pair<QByteArray, int>> stretches;
        const QList<QByteArray> lines = readBytesFromFile(path).split('\n');
        const int column = lines.front().split(',').indexOf("SpO2 % (Tandel) Value");
        for (const QByteArray &line : lines.mid(1, lines.size() - 2)) {
            const QByteArray value = line.split(',').value(column);
            if (stretches.empty() || stretches.back().first != value)
                stretches.emplace_back(value, 0);
            ++stretches.back().second;
        }
        QStringList texts;
        for (const auto &[value, samples] : stretches) {
            if (value != "-")
                texts += QStringLiteral("%1 for %2 h").arg(value.toDouble()).arg(hoursText(samples * 2000));
        }
        return texts.join(QStringLiteral(", "));
    }
    static QString reportText(const ShownTrend &shown)
    {
        const ReportConfiguration below89{.channelId = CHANNEL_TANDEL_UUID,
                                          .paramIds = {SPO2_UUID},
                                          .eventRules = {{.enabled = true,
                                                          .valueLimit = Limit{Comparator::LessThan, 89},
                                                          .timeLimit = {Comparator::GreaterThanEqual, 30}}}};
        ReportInput input;
        input.trend = shown.trend;
        input.window = shown.window();
        input.header.span = shown.session.croppedSpan();
        const auto report = desaturationsReport(input, below89);
        return report ? "below 89 for " + hoursText(report->summary.durationBelowTriggerMs) + " h" : "none";
    }
};

QTEST_MAIN(DockedMonitorTest)
#include "DockedMonitorTest.moc"
