// What the reports of short recordings say, from the title to the last table: golden/*.txt
#include "../computation/Recording.h"
#include "Layouts.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using enum ReportTypeEnum;
using Show = ReportDisplayTypeEnum;

namespace {

// SpO₂ falls, the pulse rises, and the patient breathes slowly, then fast.
Recording badNight()
{
    using namespace TandelConstants;
    const auto spO2Kind = [](EventMember kind) { return eventKind(EventFamily::SpO2, kind); };
    Recording night;
    // Each pair is a number of samples and their value. All four parameters have 335 samples and
    // so end together; here 60 + 15 + 100 + 100 + 60.
    night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{60, 97}, {15, 85}, {100, 97}, {100, 86}, {60, 97}});
    // The pulse rises during the same 15 samples in which SpO₂ is 85, so one artifact can cover
    // both.
    night.add(CHANNEL_TANDEL_ID, PR_ID, {{60, 60}, {15, 90}, {260, 60}});
    // Slow breathing takes samples 60 to 99 and fast breathing samples 200 to 214, well apart from
    // each other.
    night.add(CHANNEL_TANDEL_ID, RR_ID, {{60, 14}, {40, 8}, {100, 14}, {15, 24}, {120, 14}});
    night.add(CHANNEL_TANDEL_ID, PI_ID, {{60, 0.4}, {275, 3.2}});
    // Event times are in seconds and samples are 2 seconds apart, so the fall to 85 lasts from 120
    // to 150 and the one to 86 from 350 to 550. Each alarm starts one sample after its fall and
    // ends with it.
    night.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, spO2Kind(EventMember::ALARM_LOW), 122, 150);
    night.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, spO2Kind(EventMember::ALARM_LOW), 352, 550);
    night.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, spO2Kind(EventMember::LOW_CONFIDENCE), 10, 10);
    return night;
}

Recording heart()
{
    Recording recording;
    // The heart rate stays at 60 throughout, so a tachycardia in a report can come only from the
    // event, not from the samples.
    recording.add(CHANNEL_ECG_ID, EcgConstants::HR_ID, {{60, 60}});
    recording.addEvent(CHANNEL_ECG_ID, EcgConstants::HR_ID,
                       eventKind(EventFamily::EcgHR, EventMember::TACHYCARDIA), 10, 30);
    return recording;
}

// One of the scores is an emergency.
Recording scores()
{
    Recording recording(600);
    // Score and risk have the same three sample positions and are read in pairs: 3 with 0, 9 with
    // 1, and 254 with 254.
    recording.add(CHANNEL_EWS_ID, EwsConstants::SCORE_ID, {{1, 3}, {1, 9}, {1, 254}});
    recording.add(CHANNEL_EWS_ID, EwsConstants::RISK_ID, {{1, 0}, {1, 1}, {1, 254}});
    return recording;
}

ReportConfiguration choices(int channelId, ReportTypeEnum reportType, const std::set<Show> &displayTypes = {})
{
    ReportConfiguration choices = defaultChoices(channelId, reportType);
    // An empty set means the default parts, so this helper cannot be used to ask for a report
    // without parts.
    if (!displayTypes.empty())
        choices.displayTypes = displayTypes;
    return choices;
}

QString textOf(const Recording &recording, const ReportConfiguration &choices)
{
    // Given pages, this call goes to the textOf() of Layouts.h and not back to this one.
    return textOf(pagesOf(std::make_shared<const ReportInput>(recording.input()), {choices}));
}

} // namespace

class ReportTextsTest : public QObject {
    Q_OBJECT

private slots:
    void desaturations()
    {
        const ReportConfiguration one = choices(CHANNEL_TANDEL_ID, DESATURATIONS, {Show::Trend, Show::Table});
        // One golden text holds both variants. Each line of textOf() already ends with a line
        // break, so the added one leaves an empty line between them.
        compareWithGolden("desaturations",
                          textOf(badNight(), one) + '\n' +
                              textOf(badNight(), allChoices(CHANNEL_TANDEL_ID, DESATURATIONS)));
    }
    void oximetry()
    {
        ReportConfiguration all = allChoices(CHANNEL_TANDEL_ID, OXIMETRY);
        const QString text = textOf(badNight(), all);
        // The first text is already taken, so the same configuration can be narrowed to the pulse
        // and printed again.
        all.paramIds = {TandelConstants::PR_ID};
        compareWithGolden("oximetry", text + '\n' + textOf(badNight(), all));
    }
    void eventsExcludedFromOximetry()
    {
        using namespace TandelConstants;
        Recording night = badNight();
        // Seconds 130 to 140 lie within the first fall and within the pulse rise. Of two
        // desaturations one is left, and of one pulse event none, with one exclusion reported for
        // each.
        night.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, eventKind(EventFamily::SpO2, EventMember::LOW_CONFIDENCE),
                       130, 140);
        night.addEvent(CHANNEL_TANDEL_ID, PR_ID, eventKind(EventFamily::PR, EventMember::LOW_CONFIDENCE), 130,
                       140);
        const QString text = textOf(night, choices(CHANNEL_TANDEL_ID, OXIMETRY));
        for (const char *expected : {"1 Desaturation Event: | (1 excluded due to artifact)",
                                     "0 Pulse Events: | (1 excluded due to artifact)"})
            QVERIFY2(text.contains(expected), qPrintable(text));
    }
    void respiration()
    {
        compareWithGolden("respiration", textOf(badNight(), choices(CHANNEL_TANDEL_ID, RESPIRATORYEVENTS)));
    }
    void events()
    {
        ReportConfiguration some = choices(CHANNEL_TANDEL_ID, EVENTS);
        const QString text = textOf(badNight(), some);
        // The second text shows the same night with no event kind selected.
        some.eventKinds.clear();
        compareWithGolden("events", text + '\n' + textOf(badNight(), some));
    }
    void heartRhythms()
    {
        ReportConfiguration some = choices(CHANNEL_ECG_ID, EVENTS);
        // The alarm in heart() is TACHYCARDIA, a kind of its own, so it stays selected when V_TACH
        // is removed.
        some.eventKinds.erase(eventKind(EventFamily::EcgHR, EventMember::V_TACH));
        compareWithGolden("heartRhythms", textOf(heart(), some));
    }
    void earlyWarningScores()
    {
        const ReportConfiguration all = choices(CHANNEL_EWS_ID, EWS, {Show::Trend, Show::Table});
        compareWithGolden("earlyWarningScores", textOf(scores(), all));
    }
    void times()
    {
        const ReportConfiguration tables = choices(CHANNEL_TANDEL_ID, PERCENTTIMES, {Show::Table});
        const ReportConfiguration histograms = choices(CHANNEL_TANDEL_ID, ACTUALTIMES, {Show::Histogram});
        compareWithGolden("times", textOf(badNight(), tables) + '\n' + textOf(badNight(), histograms));
    }

    // Where a report has only the notes, "0 EVENTS" would be false.
    void onlyAlarmsAreCounted()
    {
        // The steady SpO₂ gives the second channel a trend to draw, but no alarm.
        ReportInput input = heart().add(CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID, {{60, 97}}).input();
        input.manualEvents = {{.timeMs = Recording::START + 10'000}};
        const EventKind note = eventKind(EventFamily::Generic, EventMember::MANUAL_EVENT);
        for (const int channel : {CHANNEL_TANDEL_ID, CHANNEL_ECG_ID}) {
            ReportConfiguration trends = choices(channel, TIMEINTERVAL);
            // The list copies the stored kinds before the first pass. Otherwise the assignment in
            // the loop would have overwritten them by the time the third pass needs them.
            for (const EventKinds &kinds : {EventKinds(), EventKinds{note}, trends.eventKinds}) {
                trends.eventKinds = kinds;
                const QString text = textOf(pagesOf(std::make_shared<const ReportInput>(input), {trends}));
                // Proves that the report was laid out; without it, an empty text would pass as one
                // without a count.
                QVERIFY(text.contains("HIGHEST"));
                // The sizes 0 and 1 are the empty choice and the note alone, and neither may show
                // a count. The stored kinds include more and must show one, even for SpO₂, which
                // has no alarm here.
                QCOMPARE(text.contains(" EVENT"), kinds.size() > 1);
            }
        }
    }

    // The legend promises alarms, and these are neither low nor high.
    void trendsMarkArrhythmias()
    {
        const QString text = textOf(heart(), choices(CHANNEL_ECG_ID, TIMEINTERVAL));
        // The line break after the word rules out a plural and anything else that might follow on
        // the line.
        for (const char *expected : {"Arrhythmia or Apnea", "1 EVENT\n"})
            QVERIFY2(text.contains(expected), qPrintable(text));
    }

    // They say nothing about the patient, but were measured all the same.
    void artifactsAlone()
    {
        Recording night;
        // 300 samples make 600 seconds, exactly the span of the artifact below, so no sample lies
        // outside it. The times report still has to count the full ten minutes.
        night.add(CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID, {{300, 97}});
        night.addEvent(CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID,
                       eventKind(EventFamily::SpO2, EventMember::INVALID), 0, 600);
        QCOMPARE(textOf(night, choices(CHANNEL_TANDEL_ID, DESATURATIONS)), "");
        const QString oximetry = textOf(night, choices(CHANNEL_TANDEL_ID, OXIMETRY));
        // Dashes and not zeros, since zero would claim that the patient was observed without any
        // event.
        for (const char *expected : {"Index (event/hour): | --", "Accumulated time: --"})
            QVERIFY2(oximetry.contains(expected), qPrintable(oximetry));
        QVERIFY(textOf(night, choices(CHANNEL_TANDEL_ID, ACTUALTIMES)).contains("97 | 00:10:00"));
    }

    // Whatever range the user stored, the line at the threshold and all scores lie within it.
    void axesReachWhatTheyMustShow_data()
    {
        QTest::addColumn<int>("channel");
        QTest::addColumn<int>("param");
        QTest::addColumn<int>("storedMin");
        QTest::addColumn<int>("storedMax");
        QTest::addColumn<QStringList>("labels");
        // The stored range starts at 90, but the rule looks for values below 89, so the axis has
        // to go down to 85.
        QTest::newRow("threshold") << CHANNEL_TANDEL_ID << TandelConstants::SPO2_ID << 90 << 100
                                   << QStringList{"100", "97", "94", "91", "89", "85"};
        // The stored range ends at 5, but one score is 9, so the axis has to go up to 11.
        QTest::newRow("scores") << CHANNEL_EWS_ID << EwsConstants::SCORE_ID << 0 << 5
                                << QStringList{"11", "9", "7", "5", "3", "1"};
    }
    void axesReachWhatTheyMustShow()
    {
        QFETCH(int, channel);
        QFETCH(int, param);
        QFETCH(int, storedMin);
        QFETCH(int, storedMax);
        Recording recording(600);
        // No sample is below 90, so only the threshold can pull the axis below the stored range.
        recording.add(CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID, {{3, 90}, {3, 100}});
        recording.add(CHANNEL_EWS_ID, EwsConstants::SCORE_ID, {{1, 3}, {1, 9}});
        recording.add(CHANNEL_EWS_ID, EwsConstants::RISK_ID, {{1, 0}, {1, 1}});
        const ReportTypeEnum reportType = channel == CHANNEL_EWS_ID ? EWS : DESATURATIONS;
        ReportInput input = recording.input();
        // The casts are required, because braces do not allow an int variable to become a double
        // by itself.
        input.yRanges = {{1, channel, param, double(storedMin), double(storedMax)}};
        const std::vector<ReportPage> pages = pagesOf(std::make_shared<const ReportInput>(input),
                                                      {choices(channel, reportType, {Show::Trend})});
        // Sorted by height on the page, which grows downwards, so the loop below meets the labels
        // from top to bottom.
        std::map<double, QString> labels;
        for (const TextMark &mark : marksOf<TextMark>(pages.at(0))) {
            bool isNumber = false;
            mark.text.toInt(&isNumber);
            // Keeps whole numbers that end left of 11.5 mm, where the labels of the axis stand;
            // other numbers on the page lie further right.
            if (isNumber && mark.box.right() < 11.5)
                labels[mark.box.center().y()] = mark.text;
        }
        QStringList fromTop;
        for (const auto &[y, text] : labels)
            fromTop += text;
        QTEST(fromTop, "labels");
    }

    void aLabelOfTwoLinesReadsAsOnScreen()
    {
        ReportInput input = heart().input();
        // The patient info is optional and has to be created before it can take a label. The line
        // break in it becomes " / " in the header.
        input.header.patientInfo.emplace().label = QStringLiteral("Bed 4\nWARD 3");
        QCOMPARE(pageHeader(input).patientName, QStringLiteral("Bed 4 / WARD 3"));
    }
};

PAPER_TEST_MAIN(ReportTextsTest)
#include "ReportTextsTest.moc"
