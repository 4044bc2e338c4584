// What the charts of a tab show, say and tell, and how the user puts them aside.
#include "trendview/ChannelCharts.h"
#include "support/RememberedOverlays.h"
#include "support/TestLibrary.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trendview/ReadOut.h"

#include <QtTest>

using namespace ChannelConstants;
using namespace NiBPConstants;

namespace {

// Second 0 of the recordings made here, in milliseconds. secondsOf() takes it off again, so tests
// can speak of small numbers such as 590.
constexpr qint64 START_MS = 1'600'000'000'000;

qint64 at(double second)
{
    // Rounded, not cut off, as a product such as 0.6 * 1000 may come out just below the whole
    // number.
    return START_MS + std::llround(second * 1000);
}
// As screens name it.
double shownAt(double second)
{
    // A double holds whole numbers up to 2^53 exactly, so a time of about 1.6 * 10^12 ms loses
    // nothing here.
    return static_cast<double>(at(second));
}

// Ten minutes of one channel, on a chart that is 600 pixels wide: a pixel is a second.
class Recording {
public:
    explicit Recording(int channelId)
    {
        m_trend->channelDataMap.getOrCreateChannel(channelId);
        m_channelId = channelId;
    }

    // Samples are appended in the order given, and the tests give them by rising time. The
    // reference returned lets a test add more samples, gaps or events before it calls open().
    Parameter &add(int paramId, std::initializer_list<std::pair<int, double>> samples)
    {
        Parameter &param = *channel().getOrCreateParam(paramId);
        for (const auto &[second, value] : samples)
            param.samples.push_back({at(second), value});
        return param;
    }

    // The width and the recording are set before the charts are built on them. 600 pixels for 600
    // seconds is what lets tests count pixels in seconds. The charts stay owned by the Recording,
    // and a second call would replace them and leave the earlier reference dangling.
    ChannelCharts &open()
    {
        SelectedContinuousSessions session;
        session.sessionIds = {1};
        session.startDateTimeMs = START_MS;
        session.endDateTimeMs = at(600);
        m_shown.setPlotWidth(600);
        m_shown.open({m_trend, session}, {});
        m_charts = std::make_unique<ChannelCharts>(channel(), m_shown, m_yRanges);
        m_charts->setShown(true);
        return *m_charts;
    }

    // setEdits() gets a whole set of edits, so the cut is added to a copy of the present one. Cuts
    // made before and a crop are thereby kept. The cut applies to the channel of this recording.
    void cut(double fromSecond, double toSecond)
    {
        TrendEdits edits = m_shown.shown().sessions.edits;
        edits.cuts[m_channelId].push_back({at(fromSecond), at(toSecond)});
        m_shown.setEdits(edits);
    }

    ShownRecording &shown() { return m_shown; }

private:
    Channel &channel() { return *m_trend->channelDataMap.getOrCreateChannel(m_channelId); }

    int m_channelId;
    std::shared_ptr<LoadedTrend> m_trend = std::make_shared<LoadedTrend>();
    TestLibrary m_library;
    RememberedOverlays m_overlays;
    ShownRecording m_shown;
    // Built from the three members above it, so it has to be declared after them. Members are
    // destroyed from the bottom up, which means the charts go first and what they were built on
    // goes last.
    TrendYRanges m_yRanges{m_shown, m_library, m_overlays};
    std::unique_ptr<ChannelCharts> m_charts;
};

// "SYS 118-124 121"
QString figuresOf(const ChartRow &row)
{
    QStringList texts;
    // A score has no mean, and trimmed() drops the space that join() then leaves at the end:
    // "Score 3 - 12".
    for (const ChartFigure &figure : row.figures)
        texts += QStringList{figure.name, figure.range, figure.mean}.join(QLatin1Char(' ')).trimmed();
    return texts.join(QStringLiteral(", "));
}

// The seconds at which it has samples, a list for each run.
QString secondsOf(const ChartSeries &series)
{
    QStringList runs;
    // A bar stands where the line is broken. Samples at 0 and 590 with a break between them give
    // "0 | 590", without one "0 590".
    for (const std::span<const Sample> run : series.runs) {
        QStringList seconds;
        for (const Sample &sample : run)
            seconds += QString::number((sample.ms - START_MS) / 1000);
        runs += seconds.join(QLatin1Char(' '));
    }
    return runs.join(QStringLiteral(" | "));
}

// Takes the general model type, so that it reads the charts in place as well as those put aside.
// The role is looked up by its name, as QML does.
QStringList namesOf(const QAbstractItemModel &charts)
{
    QStringList names;
    const int role = charts.roleNames().key("name");
    for (int i = 0; i < charts.rowCount(); ++i)
        names += charts.index(i, 0).data(role).toString();
    return names;
}

} // namespace

// Each test fills a Recording of its own, opens it and compares texts made from rows(), valuesAt()
// or the model, so no state passes from one test to the next. Where a test moves the visible range
// it waits with QTRY_COMPARE, since the charts may follow only once events are handled. After cuts
// it compares at once.
class ChannelChartsTest : public QObject {
    Q_OBJECT

private slots:
    void figuresReadAsOnAMonitor_data()
    {
        QTest::addColumn<int>("channel");
        QTest::addColumn<int>("param");
        QTest::addColumn<double>("low");
        QTest::addColumn<double>("high");
        QTest::addColumn<QString>("figures");
        // With NaN for both samples there is neither a range nor a mean, and dashes take the place
        // of both.
        const double nothing = std::numeric_limits<double>::quiet_NaN();
        using namespace TandelConstants;
        QTest::newRow("whole numbers") << CHANNEL_TANDEL_ID << SPO2_ID << 88.0 << 99.0 << "SpO₂ 88-99 94";
        QTest::newRow("decimals") << CHANNEL_TANDEL_ID << PI_ID << 2.5 << 3.0 << "Pi 2.5-3.0 2.75";
        // A range with a negative end is joined by "to" and has a true minus sign, where a hyphen
        // would read as another minus. The mean is (-3 + 5) / 2 = 1.
        QTest::newRow("below 0") << CHANNEL_TANDEL_ID << PR_ID << -3.0 << 5.0 << "PR −3 to 5 1";
        QTest::newRow("no value") << CHANNEL_TANDEL_ID << PR_ID << nothing << nothing << "PR --- --";
        QTest::newRow("score") << CHANNEL_EWS_ID << EwsConstants::SCORE_ID << 3.0 << 12.0 << "Score 3 - 12";
        // The value 254 is told as a letter, not as a number, also when it is the upper end of a
        // range.
        QTest::newRow("emergency") << CHANNEL_EWS_ID << EwsConstants::SCORE_ID << 3.0 << 254.0
                                   << "Score 3 - E";
        // FiO₂ alone has samples, so the other gas leaves no figure. The mean 30.5 is expected as
        // 30, while 93.5 in the first row becomes 94: a half goes to the even neighbour.
        QTest::newRow("one gas of two")
            << CHANNEL_CAPNOGRAPHY_ID << CapnographyConstants::FIO2_ID << 21.0 << 40.0 << "FiO₂ 21-40 30";
    }
    void figuresReadAsOnAMonitor()
    {
        QFETCH(int, channel);
        QFETCH(int, param);
        QFETCH(double, low);
        QFETCH(double, high);
        Recording recording(channel);
        // Two samples make the range and the mean easy to work out by hand: they are the ends, and
        // the mean lies halfway.
        recording.add(param, {{0, low}, {2, high}});
        QTEST(figuresOf(recording.open().rows().front()), "figures");
    }

    void numbersOfTheAxisAreNotRounded()
    {
        Recording recording(CHANNEL_TANDEL_ID);
        recording.add(TandelConstants::SPO2_ID, {{0, 96}, {2, 99}});
        ChannelCharts &charts = recording.open();
        charts.setYRange(0, 95, 100);
        const int role = charts.roleNames().key("axisTexts");
        // The middle of 95 and 100 keeps its decimal, although the figures of SpO₂ are whole
        // numbers. The texts run from the top of the axis down.
        QCOMPARE(charts.index(0, 0).data(role).toStringList(), (QStringList{"100", "97.5", "95"}));
    }

    void figuresFollowWhatIsInSight()
    {
        Recording recording(CHANNEL_TANDEL_ID);
        recording.add(TandelConstants::SPO2_ID, {{0, 95}, {100, 97}, {400, 81}});
        const ChannelCharts &charts = recording.open();
        // All three samples count alike, however far apart they are: (95 + 97 + 81) / 3 = 91. Once
        // the sample at 400 is out of sight, 95 and 97 leave a mean of 96.
        QCOMPARE(figuresOf(charts.rows().front()), "SpO₂ 81-97 91");
        recording.shown().axis().show(shownAt(0), shownAt(200));
        QTRY_COMPARE(figuresOf(charts.rows().front()), "SpO₂ 95-97 96");
    }

    void chartsOfAnotherTabCatchUp()
    {
        Recording recording(CHANNEL_TANDEL_ID);
        recording.add(TandelConstants::SPO2_ID, {{0, 98}, {300, 80}, {590, 94}});
        ChannelCharts &charts = recording.open();
        charts.setShown(false);
        // The cut falls while the charts are hidden and takes the sample at 300. Showing them
        // again has to bring the figures and lines up to date at once, as the checks below do not
        // wait.
        recording.cut(200, 400);
        charts.setShown(true);
        QCOMPARE(figuresOf(charts.rows()[0]), QStringLiteral("SpO₂ 94-98 96"));
        QCOMPARE(secondsOf(charts.rows()[0].series[0]), QStringLiteral("0 | 590"));
    }

    void pressuresShareAChart()
    {
        Recording recording(CHANNEL_NIBP_ID);
        // HR is added first and still gets the second chart, so the order of the charts does not
        // come from the order of adding.
        recording.add(HR_ID, {{60, 70}});
        recording.add(SYS_ID, {{60, 118}, {240, 131}, {420, 124}});
        recording.add(DIA_ID, {{60, 71}, {240, 80}, {420, 76}});
        recording.add(MAP_ID, {{60, 88}, {240, 97}, {420, 92}});
        const ChannelCharts &charts = recording.open();
        QCOMPARE(namesOf(charts), (QStringList{"SYS/DIA MAP", "PR"}));
        QCOMPARE(figuresOf(charts.rows()[0]), "SYS 118-131 124, DIA 71-80 76, MAP 88-97 92");

        // A measurement answers within 3 pixels.
        QCOMPARE(charts.valuesAt(0, shownAt(243), false), "131 SYS mmHg\n80 DIA mmHg\n97 MAP mmHg");
        // One second more is 4 pixels from the measurement at 240. The names and units stay, with
        // a dash for each value.
        QCOMPARE(charts.valuesAt(0, shownAt(244), false), "- SYS mmHg\n- DIA mmHg\n- MAP mmHg");

        // What is cut out breaks no line.
        recording.cut(200, 300);
        for (const ChartSeries &series : charts.rows()[0].series)
            QCOMPARE(secondsOf(series), "60 420");
    }

    // One line joins all scores, and uprights in colours mark them one by one. Each series is
    // written as its mark, its colour and its seconds, which checks the grouping and the order of
    // the series together.
    void emergencyScoresAreUprights()
    {
        Recording recording(CHANNEL_EWS_ID);
        recording.add(EwsConstants::SCORE_ID, {{60, 3}, {120, 254}, {180, 7}, {240, 1}});
        recording.add(EwsConstants::RISK_ID, {{60, 1}, {120, 254}, {180, 2}});
        const ChannelCharts &charts = recording.open();
        QStringList texts;
        for (const ChartSeries &series : charts.rows().front().series)
            texts += QStringLiteral("%1 %2: %3")
                         .arg(static_cast<int>(series.mark))
                         .arg(series.color, 6, 16, QLatin1Char('0'))
                         .arg(secondsOf(series));
        // The emergency at 120 has a mark of its own. The score at 240 has no risk beside it and
        // still gets an upright.
        QCOMPARE(texts, (QStringList{"0 ffffff: 60 120 180 240", "2 0000ff: 240", "2 ff0000: 180",
                                     "2 ffff00: 60", "4 9400d3: 120"}));
        // The emergency is drawn at 20 and not at 254, which would press the other scores flat.
        // Its text remains "E".
        QCOMPARE(charts.rows().front().series.front().runs.front()[1].value, 20.0);
        QCOMPARE(charts.valuesAt(0, shownAt(120), false), "E Score");
    }

    void theOverviewHoldsTheWholeRecording()
    {
        Recording recording(CHANNEL_CAPNOGRAPHY_ID);
        for (const int gas : {CapnographyConstants::ETCO2_ID, CapnographyConstants::FICO2_ID}) {
            Parameter &param = recording.add(gas, {});
            for (int second = 0; second <= 590; second += 2)
                param.samples.push_back({at(second), 40});
        }
        const ChannelCharts &charts = recording.open();
        recording.shown().axis().show(static_cast<double>(at(0)), static_cast<double>(at(60)));
        const auto lastMs = [](const ChartSeriesList &series) { return series[0].runs.back().back().ms; };
        // With 60 seconds in sight the lines reach to 120, one more width past the right edge. The
        // overview below still ends at the last sample, 590.
        QTRY_COMPARE(lastMs(charts.rows().front().series), at(120));
        QCOMPARE(lastMs(charts.rows().front().overview), at(590));
    }

    void aTimeHasAValueAndEvents()
    {
        Recording recording(CHANNEL_TANDEL_ID);
        Parameter &spo2 = recording.add(TandelConstants::SPO2_ID, {{0, 97}, {2, 96}, {10, 95}, {12, 94}});
        // Looks at the samples already there, so it follows add(). The 8 seconds between 2 and 10
        // are the gap in samples that otherwise come every 2 seconds.
        spo2.findGaps();
        EventKind kind{.value = 1, .label = QStringLiteral("Alarm"), .isViewableOnScreen = true};
        // Each event lasts 3725 seconds, which is 1 hour, 2 minutes and 5 seconds, hence
        // "(01:02:05)" below.
        for (const int second : {1, 2, 3, 4, 5})
            spo2.events.push_back({.timeMs = at(second), .endDateMs = at(second + 3725), .kind = kind});
        kind.isViewableOnScreen = false;
        // An event that is not viewable on screen. It must show up neither in the text at 12 nor
        // among the event lines.
        spo2.events.push_back({.timeMs = at(12), .kind = kind});

        const ChannelCharts &charts = recording.open();
        // 0.6 is nearer to the sample at 0 than to the one at 2, so 97 is told.
        QCOMPARE(charts.valuesAt(0, shownAt(0.6), false), "97 SpO₂ %");
        QCOMPARE(charts.valuesAt(0, shownAt(2.5), false), "-- SpO₂ %"); // the sensor was off
        QCOMPARE(charts.valuesAt(0, shownAt(12), true), "94 SpO₂ %");
        // All five events lie within 3 seconds of 2. Three are written out and the other two are
        // counted.
        QCOMPARE(charts.valuesAt(0, shownAt(2), true),
                 "96 SpO₂ %\nAlarm(01:02:05)\nAlarm(01:02:05)\nAlarm(01:02:05)\n"
                 "2 more events");
        QCOMPARE(secondsOf(charts.rows().front().eventLines.front()), "1 2 3 4 5");
    }

    void theRightEdgeTellsTheLastValue()
    {
        Recording recording(CHANNEL_TANDEL_ID);
        recording.add(TandelConstants::SPO2_ID, {{594, 97}, {596, 96}, {598, 95}});
        const ChannelCharts &charts = recording.open();
        ReadOut readOut(recording.shown());
        // 601 lies past the end of the recording, and the last sample is at 598. The chart is
        // asked for the time that the read-out settled on, not for 601.
        readOut.show(shownAt(601));
        QCOMPARE(charts.valuesAt(0, readOut.time(), false), "95 SpO₂ %");
    }

    void aCropBetweenTwoSamplesHasValuesAtItsEdges()
    {
        Recording recording(CHANNEL_TANDEL_ID);
        recording.add(TandelConstants::SPO2_ID, {{100, 99}, {102, 98}, {104, 97}, {106, 96}});
        const ChannelCharts &charts = recording.open();
        // The samples at 100 and 102 are equally far from the left edge at 101, but 100 is cropped
        // away. So the left edge has to tell 98 and not 99, and the right edge 97 and not 96.
        recording.shown().setEdits({.crop = TimeRange{at(101), at(105)}, .cuts = {}});
        ReadOut readOut(recording.shown());
        readOut.show(shownAt(0));
        QCOMPARE(charts.valuesAt(0, readOut.time(), false), "98 SpO₂ %");
        readOut.show(shownAt(600));
        QCOMPARE(charts.valuesAt(0, readOut.time(), false), "97 SpO₂ %");
    }

    void aChartPutAsideFollowsTheCuts()
    {
        using namespace TandelConstants;
        Recording recording(CHANNEL_TANDEL_ID);
        for (const int param : {SPO2_ID, PR_ID, PI_ID})
            recording.add(param, {{0, 1}, {100, 2}, {200, 3}});
        ChannelCharts &charts = recording.open();
        const QStringList all = namesOf(charts);
        QCOMPARE(all.size(), 3);

        // Positions close up after each call, so the higher one goes first. The list of charts
        // aside keeps the order of the tab, not the order in which they were put there.
        charts.putAside(1);
        charts.putAside(0);
        QCOMPARE(namesOf(*charts.aside()), all.mid(0, 2));
        charts.putAside(0); // the last one stays
        QCOMPARE(namesOf(charts), all.mid(2));

        // Two of the three charts are aside during the cut. All of them must lack the sample at
        // 100 when they are back.
        recording.cut(50, 150);
        charts.bringBack(1);
        charts.bringBack(0);
        QCOMPARE(namesOf(charts), all);
        QCOMPARE(charts.aside()->rowCount(), 0);
        for (const ChartRow &row : charts.rows())
            QCOMPARE(secondsOf(row.series.front()), "0 | 200");
    }

    void chartsOfASensorGoTogether()
    {
        Recording recording(CHANNEL_REGOX_ID);
        for (const int sensor : {1, 2}) {
            for (const RegOxKind kind : {RegOxKind::RSO2, RegOxKind::DELTA_CHB})
                recording.add(regOxParamId(kind, sensor), {{0, 60}});
        }
        ChannelCharts &charts = recording.open();
        const QStringList all = namesOf(charts);
        QCOMPARE(all.size(), 4);
        // Charts 2 and 3 belong to the second sensor. Putting one aside takes both along, and they
        // stand as a single entry under the name of the sensor, so one bringBack(0) returns both.
        charts.putAside(3);
        QCOMPARE(namesOf(*charts.aside()), QStringList("SENSOR 2"));
        charts.putAside(0); // nothing would be left
        QCOMPARE(namesOf(charts), all.mid(0, 2));
        charts.bringBack(0);
        QCOMPARE(namesOf(charts), all);
    }
};

// Models and texts are checked without a window, so no GUI application is needed.
QTEST_GUILESS_MAIN(ChannelChartsTest)
#include "ChannelChartsTest.moc"
