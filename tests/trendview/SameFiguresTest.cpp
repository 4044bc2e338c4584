// The screen, the table and the reports say the same of one recording.
#include "TrendFixture.h"
#include "foundation/FileHelper.h"
#include "foundation/NumberText.h"
#include "model/SessionCombiner.h"
#include "model/export/TrendExport.h"
#include "reports/computation/OximetryReports.h"
#include "reports/computation/PositionReport.h"
#include "support/FullRecording.h"
#include "trend/ChannelLabel.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"
#include "trendview/charts/ChartEvents.h"
#include "trendview/charts/ChartParts.h"

using namespace ChannelConstants;

namespace {

// Has the same order and form as the text that lowestHighestAndMean() joins from the figures on
// screen, so that lists of strings can be compared.
QString textOf(const Parameter &param, double lowest, double highest, double mean)
{
    return QStringList{param.label(), valueText(param, lowest), valueText(param, highest),
                       valueText(param, mean)}
        .join(QLatin1Char(' '));
}

// Was off for ten minutes, and showed 10 degrees to either side.
TavrekDirectory monitor()
{
    constexpr int ON = 1800;
    constexpr int OFF = 300;
    TavrekDirectory monitor = fullRecording({});
    TavrekSession &first = monitor.sessions.front();
    // Copied before the first part is shortened, so that the second keeps the remaining length,
    // which is 1800 samples less.
    TavrekSession second = first;
    second.on -= ON;
    first.on = ON;
    first.off = OFF;
    // This may move the sessions in memory, so "first" must not be used after it.
    monitor.sessions.push_back(second);
    for (TavrekChannel &channel : monitor.channels) {
        for (TavrekEvent &event : channel.events) {
            // The pause adds no samples but delays what follows: an event at 4000 s moves to 4600
            // s, and one at exactly 3600 s stays.
            if (event.counterSec > ON * SAMPLE_PERIOD_SEC)
                event.counterSec += OFF * SAMPLE_PERIOD_SEC;
            if (event.infoType == TrendDBConstants::INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION)
                event.payload = 10 << 8 | 10;
        }
    }
    return monitor;
}

} // namespace

// Holds the chart figures, the exported table and the reports of one combined and edited recording
// against each other. initTestCase() makes the edits through the screen and then reads the trend
// back into m_shown, from which the report input and the table are made; forEachChart() asks the
// screen itself. The tests change nothing of this but the current tab, so they do not depend on
// their order.
class SameFiguresTest : public QObject {
    Q_OBJECT

private slots:
    // Cropped, with a stretch cut out of each channel and a baseline of the user's.
    void initTestCase()
    {
        DataLibrary &library = m_fixture.model.library;
        storeDownload(library, monitor());
        // The pause splits the download into sessions; combined, they make one recording with a
        // gap from 60 to 70 minutes after its start.
        m_fixture.sessionId =
            combineTrendSessions(library, allSessions(library)).value().continuous_session_id;
        m_fixture.open();
        TrendViewModel &screen = m_fixture.screen;
        constexpr double MINUTE = 60'000;
        // Keeps the start from before the crop, and the cuts below count from it: 30 minutes here
        // are 19 minutes into the cropped range.
        const double start = screen.timeAxis()->start();
        TrendEditing &editing = *screen.editing();
        editing.open();
        editing.select(start + 11 * MINUTE, start + 121 * MINUTE);
        editing.crop();
        editing.accept();
        for (int tab = 0; tab < screen.channelList().size(); ++tab) {
            screen.setCurrentChannel(tab);
            editing.open();
            // The cut takes 4 minutes on the first tab and a minute more on each further one, so
            // that a cut applied to the wrong channel would change its figures.
            editing.select(start + 30 * MINUTE, start + (34 + tab) * MINUTE);
            editing.cut();
            editing.accept();
        }
        screen.sensorSettings()->setBaseline(1, 60);

        // Comes after the last edit, so as to contain them all, and before tableOf(), which
        // exports m_shown.trend.
        m_shown = readShownTrend(library, m_fixture.model.trend,
                                 *readSelectedContinuousSessions(library, {m_fixture.sessionId}));
        m_input.trend = m_shown.trend;
        m_input.window = m_shown.window();
        m_input.header.span = m_shown.sessions.croppedSpan();
        m_table = tableOf(m_shown.window());
    }

    void lowestHighestAndMean()
    {
        QStringList onScreen;
        QStringList inTable;
        QStringList inReports;
        forEachChart([&](const ChartRow &row) {
            if (row.chart.kind == ChartKindEnum::Position ||
                row.chart.kind == ChartKindEnum::EarlyWarningScore)
                return; // their figures are no numbers
            for (const Parameter *param : row.chart.members) {
                const auto figure = std::ranges::find(row.figures, param->dataLabel, &ChartFigure::name);
                ValueStats table;
                for (const QString &cell : cellsOf(*param)) {
                    if (cell != QLatin1String("-"))
                        table.add(cell.toDouble());
                }
                if (!table.count) { // a change from a baseline that nobody set
                    QCOMPARE(figure->mean, QStringLiteral("--"));
                    continue;
                }
                onScreen +=
                    QStringList{param->label(), figure->lowest, figure->highest, figure->mean}.join(' ');
                inTable += textOf(*param, table.lowest, table.highest, table.mean());
                const ParamStats report = trendSection(m_input, row.chart.channelId, param->id).value().stats;
                inReports += textOf(*param, report.lowest, report.highest, report.mean());
            }
        });
        // Empty lists would be equal, too.
        QVERIFY(onScreen.size() > 30);
        QCOMPARE(inTable, onScreen);
        QCOMPARE(inReports, onScreen);
    }

    void timesOnEachSide()
    {
        forEachChart([&](const ChartRow &row) {
            if (row.chart.kind != ChartKindEnum::Position)
                return;
            PerSide<qint64> times = positionReports(m_input, {}).at(0).sideTimesMs;
            const QStringList cells = cellsOf(row.chart.main());
            for (const ChartFigure &side : row.figures) {
                // Each row of the table is one sample, so 1800 cells with the name of a side make
                // 3'600'000 ms, or "01:00:00" on screen.
                const qint64 tableMs = cells.count(side.name) * SAMPLE_PERIOD_MS;
                const qint64 reportMs = side.name == "Left"     ? times.left
                                        : side.name == "Supine" ? times.supine
                                                                : times.right;
                // The duration is written as a time of day, which works below 24 h; the crop
                // leaves at most 110 minutes.
                QCOMPARE(QTime::fromMSecsSinceStartOfDay(static_cast<int>(tableMs)).toString(), side.total);
                QCOMPARE(reportMs, tableMs);
            }
        });
    }

    // By the same rules, with the user's choice whether artifacts count.
    void desaturations()
    {
        using namespace TandelConstants;
        const EventRule threshold{.enabled = true,
                                  .valueLimit = Limit{Comparator::LessThan, 90},
                                  .timeLimit = {Comparator::GreaterThanEqual, 30}};
        EventRule drop = threshold;
        drop.valueLimit = {Comparator::LessThanEqual, 3};
        drop.windowSizeSeconds = 60;
        ReportConfiguration choices{
            .channelId = CHANNEL_TANDEL_ID, .paramIds = {SPO2_ID}, .eventRules = {threshold, drop}};
        // The pass without artifacts has to come first: the second one adds its choice to the same
        // "choices", and nothing takes it out again.
        for (const bool withArtifacts : {false, true}) {
            if (withArtifacts)
                choices.displayTypes = {ReportDisplayTypeEnum::IncludeArtifactEvents};
            const auto desaturations = desaturationsReport(m_input, choices);
            const auto oximetry = oximetryReport(m_input, choices);
            const DesaturationSummary &stats = desaturations->summary;
            const OximetryTimes &times = oximetry->spo2->times;
            QCOMPARE(oximetry->spo2->desaturations.events.size(), size_t(2));
            QCOMPARE(stats.numEvents, 2);
            QCOMPARE(oximetry->eventIndex, stats.eventIndex);
            QCOMPARE(times.timeValidMs, stats.validDataTimeMs);
            QCOMPARE(times.timeBelowThresholdMs, stats.durationBelowTriggerMs);

            const Parameter &spo2 = *m_input.findParam(CHANNEL_TANDEL_ID, SPO2_ID);
            const QStringList cells = cellsOf(spo2);
            // Taking off the "-" cells also removes the one that cellsOf() makes of the empty last
            // line.
            const qint64 measuredMs = (cells.size() - cells.count(QStringLiteral("-"))) * SAMPLE_PERIOD_MS;
            // The 102'000 ms are 51 samples of 2 s: the artifacts, which the reports leave out
            // unless the user includes them.
            QCOMPARE(stats.validDataTimeMs, measuredMs - (withArtifacts ? 0 : 102'000));
            // trendSection() is not told of the user's choice and its mean counts the artifacts,
            // so the averages can agree only in this pass.
            if (withArtifacts)
                QCOMPARE(stats.average, trendSection(m_input, CHANNEL_TANDEL_ID, SPO2_ID)->stats.mean());
        }
    }

    // Whatever goes on where a crop or a cut begins or ends.
    void eventsOfTenMinutes()
    {
        constexpr qint64 MINUTE_MS = 60'000;
        const Channel &channel = *m_input.findChannel(CHANNEL_TANDEL_ID);
        // The reports are asked only for the kinds found among the parameters' events, since the
        // channel's own events are on no chart.
        EventKinds kinds;
        for (const Parameter &param : channel.params) {
            for (const DeviceEvent &event : param.events)
                kinds.insert(event.kind);
        }
        int goingOn = 0;
        ReportInput input = m_input;
        const auto &[startMs, endMs] = m_shown.sessions.recordedRange();
        // The windows overlap and run over all that was recorded, whatever the crop. A range
        // includes its last millisecond, hence the - 1: counted from fromMs, it ends at 599'999,
        // and 180'000 to 420'000 are cut out.
        for (qint64 fromMs = startMs; fromMs < endMs; fromMs += 2 * MINUTE_MS) {
            TrendWindow window{.range = {fromMs, fromMs + 10 * MINUTE_MS - 1}};
            window.cuts[channel.id] = {{fromMs + 3 * MINUTE_MS, fromMs + 7 * MINUTE_MS}};
            QStringList onScreen;
            for (const Chart &chart : chartsOf(channel)) {
                for (const DeviceEvent *event : eventsOf(chart, window)) {
                    onScreen += withoutSpecialCharacters(event->label());
                    goingOn += event->timeMs < fromMs;
                    // An event that began before the window has to get its mark inside it all the
                    // same.
                    const qint64 markMs = placeOf(*event, window);
                    QVERIFY(window.range.startMs <= markMs && markMs <= window.range.endMs);
                }
            }
            input.window = window;
            QStringList inReports;
            for (const ReportEvent &event : collectEvents(input, {.channelId = channel.id, .kinds = kinds}))
                inReports += withoutSpecialCharacters(event.description);
            const QList<QStringList> table = tableOf(window);
            // As a set, the table is checked for which events it names, not for how often. The
            // number of events is compared between the reports and the screen.
            QSet<QString> inTable;
            for (const QStringList &row : table.mid(1)) {
                for (const QString &event : row.value(table[0].indexOf("Tandel Events")).split(u';'))
                    inTable += event;
            }
            inTable.remove({});
            for (const DeviceEvent &event : channel.ownEvents) // they belong to no chart
                inTable.remove(withoutSpecialCharacters(event.label()));
            onScreen.sort();
            inReports.sort();
            QCOMPARE(inReports, onScreen);
            QCOMPARE(inTable, QSet<QString>(onScreen.begin(), onScreen.end()));
        }
        // An event counts once for each window that it reaches into from before. With 0 here, the
        // checks above would never have met an event already going on.
        QCOMPARE(goingOn, 5);
    }

private:
    // Makes one tab after the other current, as charts() has the rows of that tab, and leaves the
    // last one so. for_each() gets a copy of "use" for each tab, so results have to be collected
    // through references, as the lambdas here do.
    template <class Use> void forEachChart(Use use)
    {
        for (int tab = 0; tab < m_fixture.screen.channelList().size(); ++tab) {
            m_fixture.screen.setCurrentChannel(tab);
            std::ranges::for_each(m_fixture.screen.charts()->rows(), use);
        }
    }

    // The first row holds the column names. The line break at the end of the file leaves a last
    // row with one empty cell. The table is empty if the export failed.
    QList<QStringList> tableOf(const TrendWindow &window) const
    {
        const QTemporaryDir folder;
        const QString path = folder.filePath(QStringLiteral("table.csv"));
        if (!exportToFile({m_shown.trend, window, {}}, path, ExportType::CSV).success)
            return {};
        QList<QStringList> table;
        for (const QByteArray &line : readBytesFromFile(path).split('\n'))
            table += QString::fromUtf8(line.trimmed()).split(QLatin1Char(','));
        return table;
    }
    // Gives one cell for each row below the column names, and "-" where a row is too short, as the
    // empty last one is. A column that is not in the table gives "-" throughout, just like a
    // parameter without values.
    QStringList cellsOf(const Parameter &param) const
    {
        const QString channel = channelLabel(m_input.trend->channelDataMap, param.channelId);
        const auto column = m_table.front().indexOf(
            withoutSpecialCharacters(QStringLiteral("%1 (%2) Value").arg(param.label(), channel)));
        QStringList cells;
        for (auto row = std::next(m_table.begin()); row != m_table.end(); ++row)
            cells += row->value(column, QStringLiteral("-"));
        return cells;
    }

    TrendFixture m_fixture;
    ShownTrend m_shown;
    ReportInput m_input;
    QList<QStringList> m_table;
};

QTEST_MAIN(SameFiguresTest)
#include "SameFiguresTest.moc"
