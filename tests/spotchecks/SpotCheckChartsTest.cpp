// What the charts of spot checks draw, and what a click, a drag and the zoom do to them.
#include "spotchecks/SpotCheckCharts.h"
#include "Desaturation.h"
#include "SpotCheckFixture.h"
#include "spotchecks/SpotCheckContent.h"
#include "support/Views.h"

#include <QQmlPropertyMap>

using enum TrendDBDataTypeEnum;

namespace {

constexpr qint64 MINUTE = 60'000;

using Channels = std::vector<StoredVitalSignChannel>;

// Measured one after the other, a minute apart.
SpotChecks vitalSigns(const std::vector<Channels> &all)
{
    // The time is worked out from the number of checks already in the list, before the new one is
    // added: 0, 60000, 120000 ms and so on.
    SpotChecks checks;
    for (const Channels &channels : all)
        checks.push_back(decodedSpotCheck(VITAL_SIGN_SPOTCHECK_INFO_TYPE, vitalSignsPayload(channels), "",
                                          std::ssize(checks) * MINUTE));
    return checks;
}

// "0:98 1:97 | 3:95": what was measured at which time, in units of `step`, with a bar at each break.
QString textOf(const SampleRuns &runs, qint64 step)
{
    QStringList texts;
    for (const std::span<const Sample> run : runs) {
        QStringList samples;
        for (const Sample &sample : run)
            samples += QStringLiteral("%1:%2").arg(sample.ms / step).arg(sample.value);
        texts += samples.join(QLatin1Char(' '));
    }
    return texts.join(QStringLiteral(" | "));
}

QStringList textOf(const SpotCheckChart &chart, qint64 step = MINUTE)
{
    // The mark serves as an index, so the order must be that of the enumeration, and a new mark
    // needs its word here or the lookup runs past the end.
    constexpr const char *MARKS[] = {"line", "dashes", "dots", "band", "uprights"}; // by ChartMark
    QStringList texts;
    for (const ChartSeries &series : chart.series) {
        // Gives, say, "dots 9 0000ff 3:7": mark, width, colour and samples. The colour is padded
        // to six hex digits, or this blue would come out as ff.
        texts += QStringLiteral("%1 %2 %3 %4")
                     .arg(QLatin1String(MARKS[static_cast<int>(series.mark)]))
                     .arg(series.width)
                     .arg(series.color, 6, 16, QLatin1Char('0'))
                     .arg(textOf(series.runs, step));
        if (!series.lowerEdge.empty())
            texts.last() += QStringLiteral(" over ") + textOf(series.lowerEdge, step);
    }
    return texts;
}

QString headOf(const SpotCheckChart &chart)
{
    QStringList labels;
    for (const QVariant &label : chart.labels)
        labels += label.value<MeasuredValue>().label;
    return QStringLiteral("%1[%2 %3] %4-%5")
        .arg(chart.heading, labels.join(QLatin1Char('/')), chart.unit)
        .arg(chart.range.low)
        .arg(chart.range.high);
}

QString valuesAt(const SpotCheckChart &chart, const SpotChecks &checks)
{
    // One group for each check, also for those the chart has nothing of: three pressures give
    // "--/--/--" for a check without them, and "120/--/93" where the lower one is missing.
    QStringList texts;
    for (const auto &check : checks) {
        QStringList values;
        for (const QVariant &value : valuesOf(*check, chart))
            values += value.value<MeasuredValue>().value;
        texts += values.join(QLatin1Char('/'));
    }
    return texts.join(QLatin1Char(' '));
}

} // namespace

Q_DECLARE_METATYPE(std::vector<StoredSpotCheck>)

class SpotCheckChartsTest : public ViewTest {
    Q_OBJECT

private slots:
    void init() { begin(); }
    void cleanup() { end(); }

    void eachParameterAndUnitHasAChart()
    {
        // Temperature was measured once in °C and once in °F, which makes two charts, each with
        // dashes where the other has its value: "37.0 -- --" and "-- 98.6 --". Of the two only the
        // first has a heading, and the same goes for the charts of NiBP.
        const SpotChecks checks = vitalSigns(
            {{{"Temp", {temperature(37.0)}}, {"NIBP", {cuffPulse(71)}}},
             {{"Temp", {{19272, 4416, 986, UFIXED32_10}}}}, // in °F
             {{"EWS", {warningScore(3), warningRisk(1)}}, {"NIBP", {systolic(120), meanPressure(93)}}}});
        const std::vector<SpotCheckChart> charts = spotCheckCharts(checks, 0);
        QStringList heads;
        for (const SpotCheckChart &chart : charts)
            heads += headOf(chart) + QStringLiteral(": ") + valuesAt(chart, checks);
        QCOMPARE(heads.join(QLatin1Char('\n')),
                 QStringLiteral("EWS[Score ] 0-20: -- -- 3\nTemperature[Temp °C] 31-42: 37.0 -- --\n"
                                "[Temp °F] 88-108: -- 98.6 --\nNiBP[PR bpm] 30-220: 71 -- --\n"
                                "[SYS/DIA/MAP mmHg] 20-260: --/--/-- --/--/-- 120/--/93"));
        // The first check has no score; its dashes are white, not coloured by a risk.
        QCOMPARE(valuesOf(*checks[0], charts[0])[0].value<MeasuredValue>().color, QColor(Qt::white));
        QCOMPARE(textOf(charts[1]), QStringList({"dashes 1 f26522 0:37", "dots 9 f26522 0:37"}));
        QCOMPARE(spotCheckSpan(checks, 0), (TimeRange{0, 2 * MINUTE}));
        // Two monitors may measure in the same second.
        QCOMPARE(spotCheckSpan({checks[0], checks[0]}, 0), (TimeRange{-30 * MINUTE, 30 * MINUTE}));
    }

    void scoresHaveTheColoursOfTheirRisk()
    {
        std::vector<Channels> scores;
        // Each risk has a score of its own, 4 to 7, so that the dots can be told apart: 0 is green
        // at 4, 1 orange at 5, 2 red at 6 and 3 blue at 7.
        for (const int risk : {0, 1, 2, 3})
            scores.push_back({{"EWS", {warningScore(4.0 + risk), warningRisk(risk)}}});
        // The risk of 2 does not make this a red dot: an emergency is drawn as an upright at 20,
        // the top of the range, and reads E instead of a number.
        scores.push_back({{"EWS", {emergencyScore(), warningRisk(2)}}});
        const SpotChecks checks = vitalSigns(scores);
        const SpotCheckChart chart = spotCheckCharts(checks, 0).front();
        QCOMPARE(textOf(chart).join(QLatin1Char('\n')),
                 QStringLiteral("dashes 1 ffffff 0:4 1:5 2:6 3:7 4:20\ndots 9 0000ff 3:7\n"
                                "dots 9 008000 0:4\ndots 9 ff0000 2:6\ndots 9 ffa500 1:5\n"
                                "uprights 4 9400d3 4:20"));
        QCOMPARE(valuesAt(chart, checks), QStringLiteral("4 5 6 7 E"));
    }

    // Between the first two checks and the last two, but not across the one without a mean. A check of
    // something else breaks nothing.
    void pressuresAreABandWhereAllThreeWereMeasured()
    {
        const Channels whole{{"NIBP", {systolic(120), diastolic(80), meanPressure(93)}}};
        // By minute: 2 lacks the mean, so the band and the dashed line stop at 1 and start anew at
        // 3, while the dots for 130 and 85 stay. 4 holds no pressure at all and is passed over, so
        // 3 and 5 are joined.
        const SpotChecks checks = vitalSigns({whole,
                                              whole,
                                              {{"NIBP", {systolic(130), diastolic(85)}}},
                                              whole,
                                              {{"Tandel", {spO2(98)}}},
                                              whole});
        const SpotCheckChart chart = spotCheckCharts(checks, 0).front();
        QCOMPARE(textOf(chart).join(QLatin1Char('\n')),
                 QStringLiteral(
                     "band 1 2c492a 0:120 1:120 | 3:120 5:120 over 0:80 1:80 | 3:80 5:80\n"
                     "dashes 1 ffffff 0:93 1:93 | 3:93 5:93\ndots 9 0ecc00 0:120 1:120 2:130 3:120 5:120\n"
                     "dots 9 098000 0:80 1:80 2:85 3:80 5:80\ndots 9 ffffff 0:93 1:93 3:93 5:93"));
    }

    void screeningShowsAllOfBothTrends_data()
    {
        QTest::addColumn<QByteArray>("trend");
        QTest::addColumn<int>("offset");
        QTest::addColumn<int>("size");
        QTest::addColumn<QString>("thin");
        QTest::addColumn<QString>("thick");
        QTest::addColumn<QString>("range");
        // The thick line is the stretch that was compared: two samples from 0 on. The lowest value
        // of 70 pulls the range down to 70; in the rows below it begins at 80.
        QTest::newRow("low") << QByteArray("\x5F\x60\x46\x4F\x61") << 0 << 2 << "0:95 1:96 2:70 3:79 4:97"
                             << "0:95 1:96"
                             << "70-100";
        // The window starts at 250, far behind the three samples, and must give an empty line
        // instead of reading past them.
        QTest::newRow("nothing compared") << QByteArray("\x5F\x60\x61") << 250 << 5 << "0:95 1:96 2:97"
                                          << ""
                                          << "80-100";
        QTest::newRow("no trend") << QByteArray() << 3 << 5 << ""
                                  << ""
                                  << "80-100";
    }
    void screeningShowsAllOfBothTrends()
    {
        QFETCH(QByteArray, trend);
        QFETCH(int, offset);
        QFETCH(int, size);
        QFETCH(QString, thin);
        QFETCH(QString, thick);
        QFETCH(QString, range);
        // decodedSpotCheck() hands out a const check, so it is copied to set the window below. The
        // cast to a reference throws if the payload was decoded as another type, and the temporary
        // pointer lives until the copy is made.
        auto check = std::make_shared<CCHDSpotCheck>(dynamic_cast<const CCHDSpotCheck &>(*decodedSpotCheck(
            CCHD_SPOTCHECK_INFO_TYPE, cchdPayload({.preductalTrend = trend, .postductalTrend = trend}))));
        check->preductalCorrelationOffset = offset;
        check->preductalCorrelationWindowSize = size;
        const std::vector<SpotCheckChart> charts = spotCheckCharts({check}, 0);
        QCOMPARE(charts.size(), size_t(2));
        QCOMPARE(headOf(charts[0]), QStringLiteral("[Right Hand SpO₂ %] ") + range);
        QCOMPARE(
            textOf(charts[0], SAMPLE_PERIOD_MS),
            QStringList({QStringLiteral("line 1 ffffff ") + thin, QStringLiteral("line 5 ffffff ") + thick}));
    }

    void saturationIsRedOutOfItsBand()
    {
        const SpotChecks checks{desaturation()};
        const std::vector<SpotCheckChart> charts = spotCheckCharts(checks, 0);
        const auto seconds = [](const Sample &sample) { return static_cast<double>(sample.ms) / 1000; };
        QStringList pieces;
        for (const ChartSeries &series : charts[0].series) {
            for (const std::span<const Sample> run : series.runs)
                pieces += QStringLiteral("%1 %2-%3")
                              .arg(series.color, 6, 16, QLatin1Char('0'))
                              .arg(seconds(run.front()))
                              .arg(seconds(run.back()));
        }
        // The lower edge of the band is 80 at one minute and rises by 1 a minute. From 88 s to 90
        // s the saturation falls from 88 to 70, 9 a second, and meets the edge at 88.835 s near
        // 80.48; from 98 s to 100 s it climbs back and meets it at 99.184 s near 80.65. The line
        // is cut there, and each piece begins where the other ends. Before the first minute there
        // is no band, so the line is white.
        QCOMPARE(pieces.join(QLatin1Char('\n')),
                 QStringLiteral("3a4055 60-600\n2ff969 60-88.835\n2ff969 99.184-238\ne50000 88.835-99.184\n"
                                "ffffff 0-60"));
        // The span reaches to the end of the band at ten minutes, not just to the last sample at
        // 238 s.
        QCOMPARE(spotCheckSpan(checks, 0), (TimeRange{0, 10 * MINUTE}));
    }

    // At 8:00:00, 9:00:00 and 10:30:20.
    void zoomAndClicksFollowTheChosenCheck()
    {
        SpotCheckFixture fixture;
        std::vector<StoredSpotCheck> checks;
        for (const int sec : {0, 3600, 9020})
            checks.push_back({.infoType = VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                              .payload = vitalSignsPayload({{"Tandel", {spO2(98.0 - sec / 3600)}}}),
                              .counterSec = 4000 + sec});
        fixture.record(checks);
        fixture.open();
        SpotChecksViewModel &screen = fixture.screen;
        TimeAxis &axis = *screen.timeAxis();
        const double first = axis.from();
        const double third = axis.to();
        QCOMPARE(axis.lengthText(), QStringLiteral("02:30"));
        // The whole length is 2:30:20, and the first step goes to the round two hours. The left
        // end stays and the right one moves in.
        axis.zoomIn();
        QCOMPARE(axis.lengthText(), QStringLiteral("02:00"));
        QCOMPARE(axis.from(), first);
        QVERIFY(axis.to() < third);
        axis.zoomOut();
        QVERIFY(axis.isWhole());

        // As far from the check at 0 as from the one at 60 minutes; the later one wins.
        screen.chooseNearest(first + 30. * MINUTE); // halfway
        QCOMPARE(screen.currentCheck(), 1);
        // Two steps lead from the whole length to one hour. The check at 60 minutes is in its
        // middle, so it begins at 30.
        axis.zoomIn();
        axis.zoomIn();
        QCOMPARE(axis.from(), first + 30. * MINUTE);
        // The third check is the last, so the hour in sight is pushed against the end instead of
        // having the check in its middle.
        screen.setCurrentCheck(2);
        QCOMPARE(axis.to(), third);

        PageView view;
        QVERIFY(view.open("SpotChecksView/SpotCheckCharts.qml",
                          {{"spotChecksViewModel", QVariant::fromValue(&screen)}}, {900, 500}));
        settle(view);
        // Dragged to the right, earlier times come into sight; that chooses no other check.
        const double from = axis.from();
        QTest::mousePress(&view, Qt::LeftButton, {}, {300, 200});
        QTest::mouseMove(&view, {350, 200});
        QTest::mouseMove(&view, {400, 200});
        QTest::mouseRelease(&view, Qt::LeftButton, {}, {400, 200});
        // The plot is 900 - 40 - 150 = 710 pixels wide, so 100 pixels are 100/710 of the time in
        // sight: about 507 s of an hour, towards earlier times. Rounded to whole milliseconds,
        // since both sides are floating-point results.
        QCOMPARE(std::round(axis.from() - from),
                 std::round(-100. / (900 - 40 - 150) * (axis.to() - axis.from())));
        QCOMPARE(screen.currentCheck(), 2);
        axis.show(first, third);
        QTest::mouseClick(&view, Qt::LeftButton, {}, {36, 200}); // the left half of the first dot
        QCOMPARE(screen.currentCheck(), 0);
    }

    // As beside the details on a screen that is magnified twice.
    void timesHaveRoom()
    {
        SpotCheckFixture fixture;
        // Written before open(). A twelve-hour clock makes the times longer, and lets them be
        // found below by the M of AM and PM.
        fixture.model.library.settings.saveSetting(
            Settings::DATE_TIME_FORMAT,
            DateTimeFormat{DateFormatEnum::DD_B_YYYY, TimeFormatEnum::TwelveHour});
        fixture.record({{.infoType = VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                         .payload = vitalSignsPayload({{"Tandel", {spO2(98)}}}),
                         .counterSec = 4000}});
        fixture.open();
        PageView view;
        QVERIFY(view.open("SpotChecksView/SpotCheckCharts.qml",
                          {{"spotChecksViewModel", QVariant::fromValue(&fixture.screen)}}, {590, 400}));
        settle(view);
        std::vector<QRectF> times;
        forEachVisibleItem(view.contentItem(), [&times](QQuickItem *item) {
            if (item->property("text").toString().endsWith(QLatin1String("M")))
                times.push_back(item->mapRectToScene(item->boundingRect()));
        });
        // With fewer there would be hardly a gap to check, and with none the loop would pass
        // without a look.
        QVERIFY(times.size() > 2);
        std::ranges::sort(times, {}, &QRectF::left);
        for (size_t i = 1; i < times.size(); ++i)
            QVERIFY(times[i - 1].right() <= times[i].left());
    }

    void looks_data()
    {
        QTest::addColumn<std::vector<StoredSpotCheck>>("checks");
        std::vector<StoredSpotCheck> rounds;
        for (int i = 0; i < 14; ++i) {
            const double swing = std::sin(i * 1.3);
            Channels channels{{"EWS", {warningScore(1 + i % 8), warningRisk(i % 8 / 3)}},
                              {"NIBP",
                               {systolic(125 + int(20 * swing)), diastolic(80 + i % 5 * 3),
                                meanPressure(95 + int(9 * swing))}},
                              {"Tandel", {spO2(94. + i % 6), pulse(75 + 12 * swing)}},
                              {"Temp", {temperature(37 + 0.9 * swing)}}};
            // Takes away the mean, which is the last of the pressures, so that the band has a
            // break. The indexes here and in the next case depend on the order of the channels
            // above.
            if (i == 5)
                channels[1].values.pop_back();
            if (i == 9)
                channels[0].values = {emergencyScore(), warningRisk(2)};
            rounds.push_back({.infoType = VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                              .payload = vitalSignsPayload(channels),
                              .counterSec = 4000 + i * 5400 + i % 3 * 700});
        }
        QTest::newRow("vital signs") << rounds;
        QTest::newRow("a single check") << std::vector{rounds[1]};

        std::vector<StoredSpotCheck> zorb;
        for (quint32 i = 0; i < 5; ++i)
            zorb.push_back(
                {.infoType = ZORB_SPOTCHECK_INFO_TYPE,
                 .payload = zorbPayload(90, {{7, 131 - 4 * i, 1 << 1}, {1, 95 + i}, {2, 72 + 5 * i}}),
                 .counterSec = qint32(4000 + i * 7000)});
        QTest::newRow("zorb") << zorb;

        QByteArray trend;
        // i * 7 % 6 runs through 0 to 5, so the values lie between 93 and 98, with one dip to 74
        // in the middle.
        for (int i = 0; i < 60; ++i)
            trend += char(i == 30 ? 74 : 93 + i * 7 % 6);
        QTest::newRow("screening") << std::vector<StoredSpotCheck>{
            {.infoType = CCHD_SPOTCHECK_INFO_TYPE,
             .payload = cchdPayload({.preductalTrend = trend, .postductalTrend = trend}),
             .counterSec = 4000}};
    }
    void looks()
    {
        QFETCH(std::vector<StoredSpotCheck>, checks);
        SpotCheckFixture fixture;
        fixture.record(checks);
        fixture.open();
        // The last but one, so that a longer list has checks on both sides of the chosen one. The
        // cast keeps a list of one from wrapping around: 1 - 2 is -1.
        fixture.screen.setCurrentCheck(int(checks.size()) - 2);
        PageView view;
        QVERIFY(view.open("SpotChecksView/SpotCheckCharts.qml",
                          {{"spotChecksViewModel", QVariant::fromValue(&fixture.screen)}}, {674, 600}));
        settle(view);
        lookAt(view, QStringLiteral("charts of ") + QLatin1String(QTest::currentDataTag()),
               {{674, 600}, {1570, 880}});
    }

    void looksOfZazudav() // which downloads don't bring yet
    {
        // There is no library here: a property map stands in for the view model and offers the
        // three names inserted below. The axis, the list and the map are declared before the view
        // and so outlive it.
        TimeAxis axis(TimeAxis::Clock::Device);
        SpotCheckChartList charts(axis);
        charts.show({{{}, desaturation()}}, 0);
        QQmlPropertyMap screen;
        screen.insert(QStringLiteral("charts"), QVariant::fromValue(&charts));
        screen.insert(QStringLiteral("timeAxis"), QVariant::fromValue(&axis));
        screen.insert(QStringLiteral("currentCheck"), 0);
        PageView view;
        QVERIFY(view.open("SpotChecksView/SpotCheckCharts.qml",
                          {{"spotChecksViewModel", QVariant::fromValue<QObject *>(&screen)}}, {674, 600}));
        settle(view);
        lookAt(view, QStringLiteral("charts of zazudav"), {{674, 600}});
    }
};

QTEST_MAIN(SpotCheckChartsTest)
#include "SpotCheckChartsTest.moc"
