// What the reports of sensors say that only some monitors have, and those of measurements taken now and then:
// golden/*.txt. Their pages lie in build/dev/pictures.
#include "../computation/Recording.h"
#include "Layouts.h"
#include "support/FullRecording.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using enum ReportTypeEnum;
using enum EventMember;
using Show = ReportDisplayTypeEnum;

namespace {

// Run lengths in this unit fit only a Recording made with a step of 60 seconds. Offsets and event
// times are given in seconds instead, hence the 3600 beside it in positions().
constexpr int HOUR = 60; // samples, one a minute

EventKind kindOf(EventFamily family, EventMember member)
{
    return eventKind(family, member);
}

// Copies the input into shared ownership, which pagesOf asks for, and wraps the single set of
// choices as its list. The caller's input stays untouched and can serve several reports.
QString textOf(const ReportInput &input, const ReportConfiguration &choices)
{
    return textOf(pagesOf(std::make_shared<const ReportInput>(input), {choices}));
}

// Two sensors. The user set a baseline and a limit for the first.
ReportInput twoSensors()
{
    using enum RegOxKind;
    const auto id = [](RegOxKind kind, int sensor) { return regOxParamId(kind, sensor); };
    Recording recording(60);
    // Each parameter gets 20 samples, here 5 + 5 + 1 + 9. Only the first run, at 25, lies below
    // both the limit of 40 and the baseline of 50 set further down. The alarm from 0 to 240
    // seconds spans just those five samples.
    recording.add(CHANNEL_REGOX_ID, id(RSO2, 1), {{5, 25}, {5, 80}, {1, 100}, {9, 65}})
        .add(CHANNEL_REGOX_ID, id(RSO2_BASELINE_DELTA, 1), {{20, 3}})
        .add(CHANNEL_REGOX_ID, id(SPO2_RSO2_DELTA, 1), {{20, 30}})
        .add(CHANNEL_REGOX_ID, id(DELTA_CHB, 1), {{20, 1.5}})
        .add(CHANNEL_REGOX_ID, id(RSO2, 2), {{20, 70}})
        .addEvent(CHANNEL_REGOX_ID, id(RSO2, 1), kindOf(EventFamily::Generic, ALARM_LOW), 0, 240);
    ReportInput input = recording.input();
    // Sensor 2 has no entry, so the reports meet one sensor with settings and one without. The
    // recalculation takes these settings as an argument and therefore has to follow them.
    input.sensorSettings = {{.sensor_id = 1, .base_line_value = 50, .auc_limit_value = 40}};
    input.window.recalculate(input.trend->channelDataMap, input.sensorSettings);
    return input;
}

ReportConfiguration comprehensive()
{
    // Takes the defaults of the interval report and then switches the type, so whatever is not set
    // here stays as TIMEINTERVAL has it.
    ReportConfiguration choices = defaultChoices(CHANNEL_REGOX_ID, TIMEINTERVAL);
    choices.reportType = COMPREHENSIVE;
    choices.displayTypes = {Show::TrendsAndNumbers};
    return choices;
}

ReportConfiguration ecgSummary()
{
    ReportConfiguration choices = defaultChoices(CHANNEL_ECG_ID, EVENTS);
    choices.reportType = ECGSUMMARY;
    choices.displayTypes = {Show::Table};
    // The rules are appended, so any that the defaults bring would stay. The bound itself counts:
    // an episode of exactly 30 satisfies the comparison.
    for (const char *id : {EventRuleIds::TACHYCARDIA_EPISODES, EventRuleIds::BRADYCARDIA_EPISODES})
        choices.eventRules.push_back(
            {.enabled = true, .timeLimit = {Comparator::GreaterThanEqual, 30}, .id = QLatin1String(id)});
    return choices;
}

} // namespace

// Lets a test table carry the choices as a column. Qt wants this macro at global scope, hence its
// place after the unnamed namespace.
Q_DECLARE_METATYPE(ReportConfiguration)

class SensorTextsTest : public QObject {
    Q_OBJECT

private slots:
    // Each slice has pages of its own. In the last the patient lies on one side, and for a short time.
    void positions()
    {
        Recording bed(60);
        // Twelve hours in all, with turns inside the six-hour slices. The first slice holds -30
        // for four hours and 0 for two, the second 0 for one hour and 30 for five.
        bed.add(CHANNEL_ORVANE_ID, OrvaneConstants::ARF_ID, {{4 * HOUR, -30}, {3 * HOUR, 0}, {5 * HOUR, 30}});
        // Begins where the runs above end and lasts three samples, so the third slice knows a
        // single angle.
        bed.add(CHANNEL_ORVANE_ID, OrvaneConstants::ARF_ID, {{3, 30}}, 12 * 3600);
        bed.addEvent(CHANNEL_ORVANE_ID, OrvaneConstants::ARF_ID, kindOf(EventFamily::Orvane, TURN_DUE),
                     2 * 3600, 4 * 3600);
        ReportInput input = bed.input();
        // The session is stretched to 15 hours although the samples end a few minutes after the
        // twelfth. The third slice is thus cut short and mostly without measurements. The window
        // has an end of its own, one millisecond before that of the span, and must be moved along.
        input.header.span.endMs = Recording::START + 15 * 3'600'000;
        input.window.range.endMs = input.header.span.endMs - 1;
        ReportConfiguration choices = allChoices(CHANNEL_ORVANE_ID, POSITION);
        choices.timeIntervals = {TimeInterval::SIX_HOURS};
        compareWithGolden("positions", textOf(input, choices));
    }

    void regionalOximetry()
    {
        const ReportInput input = twoSensors();
        ReportConfiguration trends = defaultChoices(CHANNEL_REGOX_ID, TIMEINTERVAL);
        // Splits the 20 minutes in two: the first slice of sensor 1 holds the values 25 and 80,
        // the second 100 and 65.
        trends.timeIntervals = {TimeInterval::TEN_MINUTES};
        // One golden file holds all three texts, so their order here is part of what is compared.
        compareWithGolden("regionalOximetry", textOf(input, allChoices(CHANNEL_REGOX_ID, SUMMARY)) + '\n' +
                                                  textOf(input, comprehensive()) + '\n' +
                                                  textOf(input, trends));
    }

    // Who unticks the differences still gets the report.
    void saturationAlone()
    {
        ReportConfiguration choices = comprehensive();
        // Keeps the oximetry value of both sensors and drops their differences, although the
        // recording has them.
        choices.paramIds = {regOxParamId(RegOxKind::RSO2, 1), regOxParamId(RegOxKind::RSO2, 2)};
        const QString text = textOf(twoSensors(), choices);
        QVERIFY2(text.contains("Pod 1 Sensor 1") && text.contains("Pod 1 Sensor 2"), qPrintable(text));
    }

    void gases()
    {
        using namespace CapnographyConstants;
        Recording night(60);
        // The value changes exactly where the second ten-minute slice begins. Each slice therefore
        // sees one value, 38 or 40, and only the full duration sees both. The other gases stay
        // level.
        night.add(CHANNEL_CAPNOGRAPHY_ID, ETCO2_ID, {{10, 38}, {10, 40}});
        night.add(CHANNEL_CAPNOGRAPHY_ID, FICO2_ID, {{20, 1}});
        night.add(CHANNEL_CAPNOGRAPHY_ID, ETO2_ID, {{20, 16}});
        night.add(CHANNEL_CAPNOGRAPHY_ID, FIO2_ID, {{20, 21}});
        night.add(CHANNEL_CAPNOGRAPHY_ID, CAPNO_RR_ID, {{20, 14}});
        ReportConfiguration choices = defaultChoices(CHANNEL_CAPNOGRAPHY_ID, TIMEINTERVAL);
        choices.timeIntervals = {TimeInterval::FULL_DURATION, TimeInterval::TEN_MINUTES};
        compareWithGolden("gases", textOf(night.input(), choices));
    }

    // Of one pressure a part is missing, and one alarm came without a measurement.
    void pressureAndTemperature()
    {
        using namespace NiBPConstants;
        using TemperatureConstants::TEMP_ID;
        // Fills one recording for whichever of the two groups the monitor has, so the three
        // reports below share their values. With a step of 600 seconds the two measurements lie at
        // 0 and 600.
        const auto measure = [](Recording &recording, int channel, bool hasTemperature, bool hasPressure) {
            if (hasPressure) {
                recording.add(channel, SYS_ID, {{1, 120}, {1, 135}});
                recording.add(channel, DIA_ID, {{1, qQNaN()}, {1, 85}});
                recording.add(channel, MAP_ID, {{2, 95}});
                recording.add(channel, HR_ID, {{2, 70}});
                // At 900 seconds there is no measurement, as the last was at 600. The temperature
                // alarm below, at 600, does coincide with one.
                recording.addEvent(channel, SYS_ID, kindOf(EventFamily::NiBPSYS, ALARM_HIGH), 900, 900);
            }
            if (hasTemperature) {
                recording.add(channel, TEMP_ID, {{1, 36.5}, {1, 37}});
                recording.addEvent(channel, TEMP_ID, kindOf(EventFamily::Generic, ALARM_LOW), 600, 600);
                recording.param(channel, TEMP_ID).setUnit(ParamUnit::DEGREES_CELSIUS);
            }
        };
        QString text;
        for (const auto &[channel, reportType, hasTemperature, hasPressure] :
             {std::tuple(CHANNEL_NIBPTEMP_ID, NIBPANDTEMP, true, true),
              std::tuple(CHANNEL_NIBP_ID, NIBP, false, true),
              std::tuple(CHANNEL_TEMP_ID, TEMPERATURE, true, false)}) {
            Recording recording(600);
            measure(recording, channel, hasTemperature, hasPressure);
            // The pages are kept rather than turned into text at once, since the picture, the
            // position check and the golden text all need them.
            const std::vector<ReportPage> pages =
                pagesOf(std::make_shared<const ReportInput>(recording.input()),
                        {defaultChoices(channel, reportType)});
            // The channel in the name keeps the three pictures apart.
            Pdf(paintPdf(pages)).look(QStringLiteral("measurements-%1").arg(channel));
            if (reportType == TEMPERATURE) // the charts begin below the last row
                QVERIFY(boxOfText(pages[0], "Manual Event").top() >
                        boxOfText(pages[0], "Alarm Low").bottom() + 1);
            text += textOf(pages) + '\n';
        }
        compareWithGolden("pressureAndTemperature", text);
    }

    void heart()
    {
        using EcgConstants::HR_ID;
        Recording recording;
        recording.add(CHANNEL_ECG_ID, HR_ID, {{900, 90}, {900, 60}});
        // Starts 13 hours in, which leaves a long gap after the first stretch.
        recording.add(CHANNEL_ECG_ID, HR_ID, {{900, 70}}, 13 * 3600);
        // The lengths differ in scale: 4, 125 and 90 seconds, and 2 hours and 5 seconds. Only
        // tachycardia and bradycardia have a rule in ecgSummary().
        for (const auto &[member, fromSec, toSec] :
             {std::tuple(ASYSTOLE, 800, 804), std::tuple(TACHYCARDIA, 900, 1025),
              std::tuple(V_TACH, 600, 690), std::tuple(BRADYCARDIA, 2000, 2000 + 2 * 3600 + 5)})
            recording.addEvent(CHANNEL_ECG_ID, HR_ID, kindOf(EventFamily::EcgHR, member), fromSec, toSec);
        compareWithGolden("heart", textOf(recording.input(), ecgSummary()));
    }

    void everyPageIsLegible_data()
    {
        QTest::addColumn<ReportConfiguration>("choices");
        QTest::newRow("comprehensive") << comprehensive();
        QTest::newRow("ecg-summary") << ecgSummary();
        const auto add = [](const char *name, int channel, ReportTypeEnum reportType, TimeInterval interval) {
            ReportConfiguration choices = allChoices(channel, reportType);
            choices.timeIntervals = {interval};
            QTest::newRow(name) << choices;
        };
        add("positions", CHANNEL_ORVANE_ID, POSITION, TimeInterval::ONE_HOUR);
        add("sensors", CHANNEL_REGOX_ID, TIMEINTERVAL, TimeInterval::ONE_HOUR);
        add("sensors-summary", CHANNEL_REGOX_ID, SUMMARY, {});
        add("gases", CHANNEL_CAPNOGRAPHY_ID, TIMEINTERVAL, TimeInterval::ONE_HOUR);
        add("hearts", CHANNEL_ECG_ID, TIMEINTERVAL, TimeInterval::THIRTY_MINUTES);
    }
    void everyPageIsLegible()
    {
        QFETCH(ReportConfiguration, choices);
        // The test function runs once for each row, but this static is built on the first run and
        // shared by the rest. It is const, so no row can alter what the next one sees.
        static const std::shared_ptr<const ReportInput> input = [] {
            ReportInput session = *readSession(fullRecording({}));
            // Sensor 1 has a baseline and a limit, sensor 2 a limit with an empty baseline. The
            // window is recalculated from them before the session is moved into its const owner.
            session.sensorSettings = {{.sensor_id = 1, .base_line_value = 64, .auc_limit_value = 60},
                                      {.sensor_id = 2, .base_line_value = {}, .auc_limit_value = 55}};
            session.window.recalculate(session.trend->channelDataMap, session.sensorSettings);
            return std::make_shared<const ReportInput>(std::move(session));
        }();
        const std::vector<ReportPage> pages = pagesOf(input, {choices});
        // Without pages the loop below would have nothing to check and the row would pass.
        QVERIFY(!pages.empty());
        Pdf(paintPdf(pages)).look(QTest::currentDataTag());
        // Joined into one string, the collisions found show up in the failure message instead of a
        // mere count.
        for (const ReportPage &page : pages)
            QCOMPARE(collisions(page).join('\n'), "");
    }
};

PAPER_TEST_MAIN(SensorTextsTest)
#include "SensorTextsTest.moc"
