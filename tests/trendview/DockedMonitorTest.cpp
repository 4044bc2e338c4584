// A hub and the monitor docked in it have recorded patients, not always the same ones: what the screen, the
// reports and the export show of whom.
#include "TrendFixture.h"
#include "foundation/FileHelper.h"
#include "model/SessionCombiner.h"
#include "model/export/TrendExport.h"
#include "reports/computation/OximetryReports.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using namespace TandelConstants;
using namespace TrendDBConstants;

namespace {

// Two seconds a sample, as sessionsOf() counts the same hour as 3600 seconds.
constexpr int HOUR = 1800; // in samples

// The sample counts in "saturation" add up to the time the device was on in all its sessions; time
// off takes none. A monitor on for 2 h, off for 0.5 h and on for 1 h gets 3 * 1800 = 5400 samples.
struct Device {
    std::vector<TavrekSession> sessions;
    std::vector<std::pair<int, double>> saturation; // for so many samples; 0: none
};

TavrekDirectory directoryOf(const Device &device, const QString &serialNumber)
{
    TavrekParam spo2{INFOTYPE_PARAM_SPO2, {}};
    for (const auto &[samples, value] : device.saturation)
        spo2.samples.insert(spo2.samples.end(), samples, value);
    return {.sessions = device.sessions,
            .channels = {{.key = TAVREK_KEY_CORVIN_4_TANDEL, .params = {spo2}}},
            .serialNumber = serialNumber};
}

// The hub measures capnography, too.
void writeDownload(const QString &folder, const Device &hub, const Device &monitor)
{
    DownloadInfo info;
    info.downloadTimeMs = 1'600'000'000'000;
    info.serialNumber = QStringLiteral("1000");
    info.attachedCorvin4SerialNumber = QStringLiteral("2000");
    TavrekDirectory hubDirectory = directoryOf(hub, info.serialNumber);
    const size_t samples = hubDirectory.channels.front().params.front().samples.size();
    hubDirectory.channels.push_back(
        {.key = TAVREK_KEY_ARBEL_GRAVLIN,
         .params = {{INFOTYPE_PARAM_GRAVLIN_RR, std::vector<double>(samples, 14)}}});
    writeTavrekDownload(folder, hubDirectory, info);
    writeTavrekDirectory(folder + QStringLiteral("/TrendRemote"),
                         directoryOf(monitor, *info.attachedCorvin4SerialNumber));
}

QString hoursText(qint64 ms)
{
    return QStringLiteral("%1 h").arg(static_cast<double>(ms) / 3'600'000);
}

} // namespace

// Each test writes a download of two devices with store() and finds the stored recordings by their
// length with sessionsOf(). Two of the tests then compare the line that shown() makes of a
// recording; as it joins what the screen, the exported table and the desaturation report say, one
// comparison covers all three.
class DockedMonitorTest : public QObject {
    Q_OBJECT

private slots:
    // Qt Test calls this before each row of test data, too. sessionsOf() relies on the new
    // fixture, because it searches everything the library holds.
    void init() { m = std::make_unique<TrendFixture>(); }
    void cleanup() { m.reset(); }

    // The hub recorded for four hours, and saturation in the second one. The monitor was elsewhere for two of
    // these hours, and in the hub for the last one.
    void everyRecordingShowsItsOwnPatient_data()
    {
        QTest::addColumn<QString>("atHub");
        QTest::addColumn<QString>("elsewhere");
        QTest::addColumn<QString>("fromHub");
        QTest::addColumn<QString>("fromMonitor");
        // Counted from the hub's start, the monitor was elsewhere from 0.5 h to 2.5 h, off until 3
        // h and docked until 4 h. With two patients, the hub shows its own 97 and the docked
        // monitor's 96, and the monitor keeps its 88 for the whole 2 h, without the hub's
        // capnography.
        QTest::newRow("two patients") << "Brown"
                                      << "Adams"
                                      << "Tandel, Capnography; 97 for 1 h, 96 for 1 h; below 89 for 0 h"
                                      << "Tandel; 88 for 2 h; below 89 for 2 h";
        // For one patient, the recordings fill each other. The hub's 97 goes before the monitor's
        // 88 in the hour that both measured, which leaves 88 from 0.5 h to 1 h and from 2 h to 2.5
        // h, hence 1 h below 89.
        const QString hub = QStringLiteral(
            "Tandel, Capnography; 88 for 0.5 h, 97 for 1 h, 88 for 0.5 h, 96 for 1 h; below 89 for 1 h");
        const QString monitor =
            QStringLiteral("Tandel, Capnography; 88 for 0.5 h, 97 for 1 h, 88 for 0.5 h; below 89 for 1 h");
        QTest::newRow("one patient") << "Brown"
                                     << "Brown" << hub << monitor;
        // A missing name does not part the recordings: the figures expected are those of one
        // patient.
        QTest::newRow("nobody named") << ""
                                      << "" << hub << monitor;
        QTest::newRow("one without a name") << "Brown"
                                            << "" << hub << monitor;
    }
    void everyRecordingShowsItsOwnPatient()
    {
        QFETCH(QString, atHub);
        QFETCH(QString, elsewhere);
        store({{{4 * HOUR, 0, atHub}}, {{HOUR, 0}, {HOUR, 97}, {2 * HOUR, 0}}},
              {{{2 * HOUR, HOUR / 2, elsewhere}, {HOUR, 0, atHub}}, {{2 * HOUR, 88}, {HOUR, 96}}});
        // The hub's recording is opened once more after the monitor's, which would reveal anything
        // kept from the one opened in between.
        for (const auto &[hours, column] : {std::pair{4, "fromHub"}, {2, "fromMonitor"}, {4, "fromHub"}})
            QTEST(shown(sessionsOf(hours).at(0)), column);
    }

    void anothersDataFillNoRecording_data()
    {
        QTest::addColumn<QString>("elsewhere");
        QTest::addColumn<bool>("isEmpty");
        QTest::newRow("two patients") << "Adams" << true;
        QTest::newRow("one patient") << "Brown" << false;
    }
    void anothersDataFillNoRecording()
    {
        QFETCH(QString, elsewhere);
        // The monitor was on for 2 h but measured nothing, so its recording can get saturation
        // only from the hub's 97.
        store({{{4 * HOUR, 0, QStringLiteral("Brown")}}, {{4 * HOUR, 97}}},
              {{{2 * HOUR, 0, elsewhere}}, {{2 * HOUR, 0}}});
        const auto isEmpty = [this](int hours) {
            return m->model.library.continuousRepo.getContinuousSession(sessionsOf(hours).at(0))->isEmpty;
        };
        QTEST(isEmpty(2), "isEmpty");
        QVERIFY(!isEmpty(4));
    }

    // Brown's monitor was off for an hour, and the other one with Adams then.
    void aCombinationShowsNobodyElseInItsPauses()
    {
        const QString brown = QStringLiteral("Brown");
        // Of three hours, the hub was off in the second, while the monitor ran through the second
        // and the third. Its 88 must show neither in the pause nor in place of Brown's values.
        store({{{HOUR, HOUR, brown}, {HOUR, 0, brown}}, {{2 * HOUR, 97}}},
              {{{2 * HOUR, 0, QStringLiteral("Adams")}}, {{2 * HOUR, 88}}});
        const auto combined = combineTrendSessions(m->model.library, sessionsOf(1));
        QVERIFY(combined);
        QCOMPARE(shown(combined->continuous_session_id),
                 QStringLiteral("Tandel, Capnography; 97 for 2 h; below 89 for 0 h"));
    }

private:
    void store(const Device &hub, const Device &monitor)
    {
        storeDownload(m->model.library, [&](const QString &folder) { writeDownload(folder, hub, monitor); });
    }
    // Tests tell recordings apart by nothing but their length, which has to match to the second,
    // so the hub's and the monitor's sessions in one test need different lengths. If none matches,
    // the result is empty and at(0) in a caller throws.
    std::vector<qint64> sessionsOf(int hours)
    {
        std::vector<qint64> ids;
        for (const auto &session : m->model.library.database.getAllItems<ContinuousSessionRow>()) {
            if (session.duration_sec == hours * 3600)
                ids.push_back(session.continuous_session_id);
        }
        return ids;
    }

    // The tabs on screen; the saturation in the table; and what the report says of it.
    QString shown(qint64 sessionId)
    {
        m->sessionId = sessionId;
        m->open();
        const ShownTrend shown = readShownTrend(
            m->model.library, m->model.trend, *readSelectedContinuousSessions(m->model.library, {sessionId}));
        return QStringList{m->screen.channelList().join(QStringLiteral(", ")), tableText(shown),
                           reportText(shown)}
            .join(QStringLiteral("; "));
    }
    // Gives the runs of equal values in the order of the table, such as "97 for 1 h, 96 for 1 h",
    // or an empty text if the export failed.
    static QString tableText(const ShownTrend &shown)
    {
        const QTemporaryDir folder;
        const QString path = folder.filePath(QStringLiteral("table.csv"));
        if (!exportToFile({shown.trend, shown.window(), {}}, path, ExportType::CSV).success)
            return {};
        const QList<QByteArray> lines = readBytesFromFile(path).split('\n');
        const int column = lines.front().split(',').indexOf("SpO2 % (Tandel) Value");
        std::vector<std::pair<QByteArray, int>> stretches;
        // Leaves out the column names and the empty piece after the final line break.
        for (const QByteArray &line : lines.mid(1, lines.size() - 2)) {
            const QByteArray value = line.split(',').value(column);
            // Samples without a value neither count nor end a run: 97 for 1 h, a gap and again 97
            // for 1 h give "97 for 2 h".
            if (value == "-")
                continue;
            if (stretches.empty() || stretches.back().first != value)
                stretches.emplace_back(value, 0);
            ++stretches.back().second;
        }
        QStringList texts;
        for (const auto &[value, samples] : stretches)
            texts += QStringLiteral("%1 for ").arg(value.toDouble()) + hoursText(samples * SAMPLE_PERIOD_MS);
        return texts.join(QStringLiteral(", "));
    }
    static QString reportText(const ShownTrend &shown)
    {
        // The limit lies between the values that the tests use: 88 is below it, 96 and 97 are not.
        const ReportConfiguration below89{.channelId = CHANNEL_TANDEL_ID,
                                          .paramIds = {SPO2_ID},
                                          .eventRules = {{.enabled = true,
                                                          .valueLimit = Limit{Comparator::LessThan, 89},
                                                          .timeLimit = {Comparator::GreaterThanEqual, 30}}}};
        ReportInput input;
        input.trend = shown.trend;
        input.window = shown.window();
        input.header.span = shown.sessions.croppedSpan();
        const auto report = desaturationsReport(input, below89);
        return report ? "below 89 for " + hoursText(report->summary.durationBelowTriggerMs) : "no report";
    }

    std::unique_ptr<TrendFixture> m;
};

QTEST_MAIN(DockedMonitorTest)
#include "DockedMonitorTest.moc"
