/*
 * Checks the model behind the report selection. Most tests let ChoicesFixture turn a recording and
 * a stored configuration into ReportChoices, change panels through setReportEnabled(), tick() and
 * setNumber(), and read back counts, option texts and the chosen configurations. Feeding
 * toStored() into a second choose() shows what survives when the next recording offers something
 * else. The handheld and spot check tests build their objects directly.
 */
#include "ChoicesFixture.h"
#include "reports/preview/SpotCheckChoices.h"
#include "support/Golden.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using enum ReportTypeEnum;
using Section = OptionSectionEnum;

namespace {

// Puts order, titles and disabled state into one list, so that a single comparison covers all
// three.
QStringList titles(const ReportChannel &channel)
{
    QStringList titles;
    for (const ReportPanel *panel : channel.panels)
        titles += panel->title() + (panel->isForceDisabled() ? " (disabled)" : "");
    return titles;
}

} // namespace

class ReportChoicesTest : public QObject {
    Q_OBJECT

private slots:
    // Options can be ticked while nothing is chosen: "Full Duration" starts with a plus, yet both
    // tabs count 0, because no report is enabled.
    void aNewLibraryChoosesNothing()
    {
        ChoicesFixture fixture;
        fixture.choose(nightWithoutArtifacts(), defaultReportConfigurationSet());
        const QVariantList tabs = fixture.choices->tabs();
        QCOMPARE(tabs.size(), 2);
        QCOMPARE(tabs[0].toMap()["label"].toString(), "TANDEL");
        QCOMPARE(tabs[1].toMap()["label"].toString(), "Capnography");
        QCOMPARE(fixture.choices->counts(), (QVariantList{0, 0}));
        QCOMPARE(titles(fixture.choices->channels()[0]),
                 (QStringList{"Oximetry (disabled)", "Desaturations", "% times", "Actual times", "Events",
                              "Trends Report"}));
        QCOMPARE(
            titles(fixture.choices->channels()[1]),
            (QStringList{"Respiratory (RR) events", "% times", "Actual times", "Events", "Trends Report"}));
        const ReportPanel &trends = fixture.panel(CHANNEL_CAPNOGRAPHY_ID, TIMEINTERVAL);
        QCOMPARE(optionsOf(trends, Section::Intervals), "+Full Duration -2hr -1hr -30min");
        QCOMPARE(optionsOf(trends, Section::Parameters), "+EtCO₂ +RR");

        ReportPanel &oximetry = fixture.panel(CHANNEL_TANDEL_ID, OXIMETRY);
        // Enabling a force-disabled panel has no effect; the recording lacks the events that this
        // report needs.
        oximetry.setReportEnabled(true);
        QVERIFY(!oximetry.reportEnabled());
    }

    // Counts the documents to be made, not the panels: Desaturations and % times give one each,
    // the trends report one for each of its two intervals. That makes 4 in total and 2 on each
    // tab, but only 3 configurations.
    void choicesAreCountedAndKept()
    {
        ChoicesFixture fixture;
        fixture.choose(nightOnMonitor({}), defaultReportConfigurationSet());
        QSignalSpy changed(fixture.choices.get(), &ReportChoices::changed);
        fixture.panel(CHANNEL_TANDEL_ID, DESATURATIONS).setReportEnabled(true);
        fixture.panel(CHANNEL_TANDEL_ID, PERCENTTIMES).setReportEnabled(true);
        ReportPanel &trends = fixture.panel(CHANNEL_CAPNOGRAPHY_ID, TIMEINTERVAL);
        trends.setReportEnabled(true);
        tick(trends, "1hr");
        // Three reports enabled and one option ticked, with one signal for each step.
        QCOMPARE(changed.size(), 4);
        QCOMPARE(fixture.choices->count(), 4);
        QCOMPARE(fixture.choices->counts(), (QVariantList{2, 2}));
        QCOMPARE(fixture.chosen().size(), size_t(3));
        QCOMPARE(fixture.panel(CHANNEL_TANDEL_ID, DESATURATIONS).words()["drops"].toString(), "<");

        // A longer session was on screen meanwhile, and the setting has changed.
        ReportConfigurationSet stored = fixture.choices->toStored();
        // This recording does not offer 24 hours. The stored interval must neither be counted nor
        // disturb the others, so the count stays at 4.
        stored.find(CHANNEL_CAPNOGRAPHY_ID, TIMEINTERVAL)
            ->timeIntervals.insert(TimeInterval::TWENTY_FOUR_HOURS);
        fixture.choose(nightOnMonitor({}), stored, ThresholdComparator::GREATER_LESS_THAN_OR_EQUAL);
        QCOMPARE(fixture.choices->count(), 4);
        QCOMPARE(fixture.panel(CHANNEL_TANDEL_ID, DESATURATIONS).words()["drops"].toString(), "≤");
        // Desaturations comes first among the chosen reports. The comparator given to the second
        // choose() has to reach its rule as well as the words on its panel.
        const auto rules = fixture.chosen().front().eventRules;
        QCOMPARE(rules.front().valueLimit->comparator, Comparator::LessThanEqual);
    }

    // Here the intervals exclude each other, unlike those of the trends report: ticking 12hr
    // clears the full duration, and ticking 6hr then clears 12hr. The count therefore stays at 1.
    void aPositionReportHasOneInterval()
    {
        ChoicesFixture fixture;
        fixture.choose(hoursOfPosition(15), defaultReportConfigurationSet());
        ReportPanel &position = fixture.panel(CHANNEL_ORVANE_ID, POSITION);
        QCOMPARE(optionsOf(position, Section::ReportTime),
                 "+One report for full duration -12hr -10hr -8hr -6hr");
        position.setReportEnabled(true);
        tick(position, "12hr");
        tick(position, "6hr");
        QCOMPARE(optionsOf(position, Section::ReportTime),
                 "-One report for full duration -12hr -10hr -8hr +6hr");
        QCOMPARE(fixture.choices->count(), 1);

        // Five hours are too short for the stored 6hr interval, so the report falls back to the
        // full duration instead of ending up without one.
        fixture.choose(hoursOfPosition(5), fixture.choices->toStored());
        QCOMPARE(fixture.choices->count(), 1);
        QCOMPARE(fixture.chosen().front().timeIntervals, std::set<TimeInterval>{TimeInterval::FULL_DURATION});
    }

    // Δbase and ΔSpO₂ need rSO₂. Unticking rSO₂ takes both along, while ticking ΔSpO₂ brings back
    // rSO₂ but not Δbase. The three Hbi parameters are independent of it.
    void whatDependsOnTheRso2ComesAndGoesWithIt()
    {
        ChoicesFixture fixture;
        fixture.choose(fullRecording({}), defaultReportConfigurationSet());
        ReportPanel &trends = fixture.panel(CHANNEL_REGOX_ID, TIMEINTERVAL);
        trends.setReportEnabled(true);
        QCOMPARE(optionsOf(trends, Section::Parameters), "+rSO₂ +Δbase +ΔSpO₂ +ΔcHbi +ΔO₂Hbi +ΔHHbi");
        tick(trends, "rSO₂", false);
        QCOMPARE(optionsOf(trends, Section::Parameters), "-rSO₂ -Δbase -ΔSpO₂ +ΔcHbi +ΔO₂Hbi +ΔHHbi");
        tick(trends, "ΔSpO₂");
        QCOMPARE(optionsOf(trends, Section::Parameters), "+rSO₂ -Δbase +ΔSpO₂ +ΔcHbi +ΔO₂Hbi +ΔHHbi");

        // Stored without the other pod's parameters, and complete again.
        tick(trends, "Pod 1 - Sensor 1", false);
        // The second round has to restore the unticked sensor and the unticked Δbase, not just the
        // enabled report.
        fixture.choose(fullRecording({}), fixture.choices->toStored());
        ReportPanel &again = fixture.panel(CHANNEL_REGOX_ID, TIMEINTERVAL);
        QVERIFY(again.reportEnabled());
        QCOMPARE(optionsOf(again, Section::Sensors), "-Pod 1 - Sensor 1 +Pod 1 - Sensor 2");
        QCOMPARE(optionsOf(again, Section::Parameters), "+rSO₂ -Δbase +ΔSpO₂ +ΔcHbi +ΔO₂Hbi +ΔHHbi");

        // This was the last ticked sensor. A report with an empty section cannot be made, so the
        // panel switches itself off.
        tick(again, "Pod 1 - Sensor 2", false);
        QVERIFY(!again.reportEnabled());
        // Enabling it again starts from a full set: both sensors are back, and so is Δbase, which
        // had been unticked before.
        again.setReportEnabled(true);
        QVERIFY(again.reportEnabled());
        QCOMPARE(optionsOf(again, Section::Sensors), "+Pod 1 - Sensor 1 +Pod 1 - Sensor 2");
        QCOMPARE(optionsOf(again, Section::Parameters), "+rSO₂ +Δbase +ΔSpO₂ +ΔcHbi +ΔO₂Hbi +ΔHHbi");
    }

    // The configuration handed on for the report names exactly the parameters that the panel
    // shows, here HR and RR.
    void onlyWhatAPanelOffersIsReported()
    {
        ChoicesFixture fixture;
        fixture.choose(fullRecording({}), defaultReportConfigurationSet());
        ReportPanel &times = fixture.panel(CHANNEL_ECG_ID, PERCENTTIMES);
        times.setReportEnabled(true);
        QCOMPARE(optionsOf(times, Section::Parameters), "+HR +RR");
        QCOMPARE(fixture.chosen().front().paramIds,
                 (std::set<int>{EcgConstants::HR_ID, EcgConstants::RR_ID}));
    }

    // A device without any report still appears among the channels under its own label, with an
    // empty list of panels.
    void devicesHaveTheirOwnNames()
    {
        ChoicesFixture fixture;
        fixture.choose(fullRecording({}), defaultReportConfigurationSet());
        QStringList withoutReports;
        for (const ReportChannel &channel : fixture.choices->channels()) {
            if (channel.panels.empty())
                withoutReports += channel.label;
        }
        QCOMPARE(withoutReports, (QStringList{"Infusion pump", "Urine meter"}));
    }

    // Writes one line for each panel and an indented line for each of its sections, then compares
    // the whole with a stored text. A changed title, order, default tick or bracket shows up
    // there. allReports() is needed to include the Comprehensive and ECG summary panels.
    void everyPanelHasItsOptions()
    {
        ChoicesFixture fixture;
        fixture.choose(fullRecording({}), allReports());
        QString text;
        for (const ReportChannel &channel : fixture.choices->channels()) {
            for (const ReportPanel *panel : channel.panels) {
                text += QStringLiteral("%1: %2\n").arg(channel.label, panel->title());
                for (const QVariant &section : panel->sections()) {
                    const QVariantMap group = panel->groups()[section.toString()].toMap();
                    text += QStringLiteral("    %1 %2\n")
                                .arg(group["title"].toString(),
                                     optionsOf(*panel, static_cast<Section>(section.toInt())));
                }
            }
        }
        compareWithGolden("panels", text);
    }

    // With the QZ protocol and Brenn as the sole parameter, the respiratory report is still on
    // offer, but title and unit come from Brenn instead of RR.
    void aHandheldCountsBreathsByThePulse()
    {
        const auto breaths = createParam(CHANNEL_TANDEL_ID, TandelConstants::BRENN_ID);
        const Channel channel{.id = CHANNEL_TANDEL_ID, .dataLabel = {}, .orderIndex = 1};
        // The offer points to the channel and the parameter, so both have to outlive it and the
        // panel.
        const ReportOffer offer{
            .channel = &channel, .params = {breaths.get()}, .protocol = TrendProtocol::QZ};
        auto report = ReportOptions::fromConfig(
            *defaultReportConfigurationSet().find(CHANNEL_TANDEL_ID, RESPIRATORYEVENTS));
        QVERIFY(offer.hasRequiredParams(*report));
        const ReportPanel panel(*report, offer, ThresholdComparator::GREATER_LESS_THAN, nullptr);
        QCOMPARE(panel.title(), "Respiratory (Brenn) events");
        QCOMPARE(panel.words()["unit"].toString(), breaths->unitLabel);
        // Keeps the comparison above from passing on two empty texts.
        QVERIFY(!breaths->unitLabel.isEmpty());
    }

    // A number out of range is dropped, not moved to the nearest limit: after 1, 241 and -5 the
    // window is still 60 seconds, and 120 is then taken.
    void rulesTakeNumbersWithinTheirRange()
    {
        ChoicesFixture fixture;
        fixture.choose(nightOnMonitor({}), defaultReportConfigurationSet());
        ReportPanel &panel = fixture.panel(CHANNEL_TANDEL_ID, DESATURATIONS);
        const auto window = [&panel] { return panel.numbers()["movingAvgEventWindowSizeSeconds"].toInt(); };
        for (const int refused : {1, 241, -5})
            panel.setNumber("movingAvgEventWindowSizeSeconds", refused);
        QCOMPARE(window(), 60);
        panel.setNumber("movingAvgEventWindowSizeSeconds", 120);
        QCOMPARE(window(), 120);
        // A number that belongs to another report is ignored and does not appear among this
        // panel's numbers.
        panel.setNumber("turnDueThresholdMinutes", 5); // of another report
        QVERIFY(!panel.numbers().contains("turnDueThresholdMinutes"));
    }

    // The summary leaves out kinds with no sessions. With several kinds it gives the total first,
    // 2 + 1 = 3, and uses the singular for a single CCHD report; with one kind it names that kind
    // straight away.
    void spotChecksAreCountedByKind_data()
    {
        QTest::addColumn<int>("vitalSigns");
        QTest::addColumn<int>("cchd");
        QTest::addColumn<int>("zorb");
        QTest::addColumn<QString>("summary");
        QTest::newRow("two kinds")
            << 2 << 1 << 0 << "3 reports will be generated: 2 Vital Signs Check Reports, 1 CCHD Report";
        QTest::newRow("one") << 0 << 0 << 1 << "1 Zorb Report will be generated";
    }
    void spotChecksAreCountedByKind()
    {
        QFETCH(int, vitalSigns);
        QFETCH(int, cchd);
        QFETCH(int, zorb);
        SpotChecksByType sessions({});
        // Only the number of sessions matters here, so default ones will do.
        sessions.sessionDataMap[SpotCheckTypeEnum::VitalSign].resize(vitalSigns);
        sessions.sessionDataMap[SpotCheckTypeEnum::CCHD].resize(cchd);
        sessions.sessionDataMap[SpotCheckTypeEnum::Zorb].resize(zorb);
        SpotCheckChoices choices(sessions);
        QTEST(choices.summary(), "summary");

        QCOMPARE(choices.grouping(), Grouping::TOGETHER);
        choices.setGrouping(1);
        // 1 selects SEPARATE. 5 is no grouping and leaves that selection as it is.
        choices.setGrouping(5);
        QCOMPARE(choices.grouping(), Grouping::SEPARATE);
    }
};

QTEST_GUILESS_MAIN(ReportChoicesTest)
#include "ReportChoicesTest.moc"
