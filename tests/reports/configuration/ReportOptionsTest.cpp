/*
 * Checks the way from stored report configurations to the options of a form and back. The options
 * are built from a configuration, changed or corrected, and written out again, and the comparisons
 * show which choices survive. Events declared by a trend can disable a report or an event kind on
 * the way in, which must not cost the user a stored choice. The rules of a report are held in a
 * variant, so a test has to ask for the form that belongs to its report type.
 */
#include "reports/configuration/ReportOptions.h"
#include "reports/configuration/DefaultConfigurations.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/RegOxCatalogue.h"

#include <QtTest>
#include <algorithm>

using namespace ChannelConstants;
using namespace TrendDBConstants;
using enum ReportTypeEnum;
using enum Comparator;

namespace {

ReportConfiguration defaultOf(int channelId, ReportTypeEnum reportType)
{
    // The pair must be among the defaults, because the result of the search is dereferenced at
    // once. Returning by value gives each test a configuration of its own to change.
    return *defaultReportConfigurationSet().find(channelId, reportType);
}

// The time limit is fixed to "at least": instantaneous(true, LessThan, 89, 1) is an enabled rule
// for values below 89 that last 1 second or longer.
EventRule instantaneous(bool enabled, Comparator comparator, int triggerValue, int seconds)
{
    return {.enabled = enabled,
            .valueLimit = Limit{comparator, triggerValue},
            .timeLimit = {GreaterThanEqual, seconds}};
}

// Keeps the order in which the kinds are iterated, so the expected texts depend on that order too.
QString labels(const EventKinds &kinds)
{
    QStringList texts;
    for (const EventKind &kind : kinds)
        texts << kind.label;
    return texts.join(QStringLiteral(", "));
}

// Returns a reference, so changes reach the options themselves. std::get throws if the variant
// holds another form.
template <class Form> Form &rulesOf(ReportOptions &options)
{
    return std::get<Form>(options.rules);
}

} // namespace

class ReportOptionsTest : public QObject {
    Q_OBJECT

private slots:
    void untouchedChoicesSurvive()
    {
        ReportConfigurationSet stored = defaultReportConfigurationSet();
        std::vector<ReportOptions> reports = toReportOptions(stored, {});
        const ReportConfigurationSet exported = toReportConfigurations(reports);
        QCOMPARE(exported.schemaVersion, ReportConfigurationSet::CURRENT_SCHEMA_VERSION);
        // The sizes have to agree before the loop at the end may use one index for both lists.
        QCOMPARE(exported.configurations.size(), stored.configurations.size());

        // A report keeps nothing of which it leaves no choice.
        for (ReportConfiguration &configuration : stored.configurations) {
            if (configuration.reportType == EVENTS)
                configuration.paramIds.clear();
            if (configuration.reportType == TIMEINTERVAL)
                configuration.displayTypes.clear();
        }
        // The form has one length for both rules of a desaturation.
        EventRule &threshold = stored.find(CHANNEL_TANDEL_ID, OXIMETRY)->eventRules.back();
        QCOMPARE(threshold, instantaneous(true, LessThan, 89, 1));
        // The default rule asks for 1 second, but the export has to say 30. The expectation is
        // changed here, not the export, so the loop below still compares whole configurations.
        threshold.timeLimit.triggerValue = 30;
        for (std::size_t i = 0; i < stored.configurations.size(); ++i)
            QVERIFY2(exported.configurations[i] == stored.configurations[i],
                     qPrintable(QString::number(i + 1)));
    }

    void formsKeepTheirRange()
    {
        ReportConfiguration withoutRules = defaultOf(CHANNEL_TANDEL_ID, RESPIRATORYEVENTS);
        withoutRules.eventRules.clear();
        ReportOptions respiratory = *ReportOptions::fromConfig(withoutRules);
        respiratory.correctInputs();
        // Even without stored rules the form writes two of them: a drop below 1 and a rise above
        // 1, each for at least 1 second and both disabled.
        QCOMPARE(respiratory.toConfig().eventRules, (std::vector{instantaneous(false, LessThan, 1, 1),
                                                                 instantaneous(false, GreaterThan, 1, 1)}));

        auto &rates = rulesOf<RespiratoryOptions>(respiratory);
        // The drop gets values that must survive, 119 and 300. The rise goes one step further, 120
        // and 301, and compares in the wrong direction. It comes back as GreaterThan, 1 and 1, so
        // a value out of range is replaced and not cut to the nearest limit.
        rates = {.instantDropEventTriggerValue = 119,
                 .instantDropTriggerValueComparator = LessThanEqual,
                 .instantDropEventTriggerTimespanSeconds = 300,
                 .instantRiseEventTriggerValue = 120,
                 .instantRiseTriggerValueComparator = LessThan,
                 .instantRiseEventTriggerTimespanSeconds = 301};
        std::vector<ReportOptions> reports = {respiratory};
        QCOMPARE(toReportConfigurations(reports).configurations.front().eventRules,
                 (std::vector{instantaneous(false, LessThanEqual, 119, 300),
                              instantaneous(false, GreaterThan, 1, 1)}));
        // The export corrects the options it was given, not just its own result, so the form shows
        // the same value that was written.
        QCOMPARE(rulesOf<RespiratoryOptions>(reports.front()).instantRiseEventTriggerValue, 1);

        ReportOptions oximetry = *ReportOptions::fromConfig(defaultOf(CHANNEL_TANDEL_ID, OXIMETRY));
        // A reference into oximetry, which is why the corrections made by correctInputs() can be
        // read through it below.
        auto &pulse = rulesOf<OximetryOptions>(oximetry);
        pulse.desatEventWindowSizeSeconds = 241;
        pulse.pulseEventWindowSizeSeconds = 1;
        pulse.pulseEventTriggerValue = 20;
        oximetry.correctInputs();
        // A window that is too long, 241, and one that is too short, 1, both become 2, while the
        // trigger value 20 is within its range and stays.
        QCOMPARE(pulse.desatEventWindowSizeSeconds, 2);
        QCOMPARE(pulse.pulseEventWindowSizeSeconds, 2);
        QCOMPARE(pulse.pulseEventTriggerValue, 20);
    }

    // Of the two ways to find a desaturation, a form offers one alone or both.
    void desaturationsAreFoundAsChosen_data()
    {
        // No row sets both columns, since they are two answers to one question; "none" leaves both
        // false.
        QTest::addColumn<bool>("alone");
        QTest::addColumn<bool>("both");
        QTest::newRow("one way") << true << false;
        QTest::newRow("both ways") << false << true;
        QTest::newRow("none") << false << false;
    }
    void desaturationsAreFoundAsChosen()
    {
        QFETCH(bool, alone);
        QFETCH(bool, both);
        ReportOptions oximetry = *ReportOptions::fromConfig(defaultOf(CHANNEL_TANDEL_ID, OXIMETRY));
        rulesOf<OximetryOptions>(oximetry).desatDropEventEnabled = alone;
        rulesOf<OximetryOptions>(oximetry).desatComboEventEnabled = both;
        // Replaces the options with what their own configuration yields, so the flags checked next
        // were read back and are not simply those set above.
        oximetry = *ReportOptions::fromConfig(oximetry.toConfig());
        QCOMPARE(rulesOf<OximetryOptions>(oximetry).desatDropEventEnabled, alone);
        QCOMPARE(rulesOf<OximetryOptions>(oximetry).desatComboEventEnabled, both);

        ReportOptions desaturations = *ReportOptions::fromConfig(defaultOf(CHANNEL_TANDEL_ID, DESATURATIONS));
        rulesOf<DesaturationOptions>(desaturations).instantEventEnabled = alone;
        rulesOf<DesaturationOptions>(desaturations).movingAvgEventEnabled = both;
        const ReportConfiguration stored = desaturations.toConfig();
        // This flag cannot tell the two choices apart on the way back. With alone false and both
        // true it is stored as true, and still instantEventEnabled has to be read as false.
        QCOMPARE(stored.eventRules.front().enabled, alone || both); // the low SpO₂ belongs to both
        desaturations = *ReportOptions::fromConfig(stored);
        QCOMPARE(rulesOf<DesaturationOptions>(desaturations).instantEventEnabled, alone);
        QCOMPARE(rulesOf<DesaturationOptions>(desaturations).movingAvgEventEnabled, both);
    }

    void episodesKeepTheirLength()
    {
        ReportOptions summary =
            *ReportOptions::fromConfig({.channelId = CHANNEL_ECG_ID, .reportType = ECGSUMMARY});
        rulesOf<EcgSummaryOptions>(summary).bradyEpisodesTriggerTimeSpanSeconds = 45;
        // Whatever its name suggests, this comparator ends up in the time limit of the rule,
        // together with the 45: episodes of at least 45 seconds.
        rulesOf<EcgSummaryOptions>(summary).bradyEpisodesTriggerValueComparator = GreaterThanEqual;
        const ReportConfiguration stored = summary.toConfig();
        QCOMPARE(stored.findRule(EventRuleIds::BRADYCARDIA_EPISODES)->timeLimit,
                 (Limit{GreaterThanEqual, 45}));
        // A second pass through the form must change nothing, or a report would drift each time it
        // is opened and stored.
        QCOMPARE(ReportOptions::fromConfig(stored)->toConfig(), stored);
    }

    void sensorsDecideTheParametersOfRegionalOximetry()
    {
        ReportConfiguration oneSensor = defaultOf(CHANNEL_REGOX_ID, PERCENTTIMES);
        // Pod 1 has one sensor and pod 2 has an empty set. The entry of pod 2 must still be there
        // after the export.
        oneSensor.sensors = {{RegOxConstants::POD_1_ID, {RegOxConstants::SENSOR_1_ID}},
                             {RegOxConstants::POD_2_ID, {}}};
        const ReportConfiguration stored = ReportOptions::fromConfig(oneSensor)->toConfig();
        QCOMPARE(stored.paramIds, (std::set{520, 524, 532, 548, 552, 556}));
        QCOMPARE(stored.sensors, oneSensor.sensors);
    }

    // The trend declares a low SpO₂ and a fall.
    void reportsFollowWhatTheTrendSupports()
    {
        DeclaredEvents events;
        events.channels[TAVREK_KEY_CORVIN_4_TANDEL].channelEventInfoList = {
            {INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO}};
        events.channels[TAVREK_KEY_ARBEL_ORVANE].channelEventInfoList = {
            {INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_FALLDETECTED}};

        ReportConfigurationSet set = defaultReportConfigurationSet();
        // Another trend lacked this one.
        set.find(CHANNEL_TANDEL_ID, EVENTS)->disabledEventKinds = {
            eventKind(EventFamily::Generic, EventMember::ALARM_LOW)};
        // Placed first, so that once it is dropped the reports no longer stand at the same
        // positions as their configurations. They are therefore looked up by channel and type.
        set.configurations.insert(set.configurations.begin(),
                                  {.channelId = CHANNEL_REGOX_ID, .reportType = OXIMETRY});
        std::vector<ReportOptions> reports = toReportOptions(set, events);
        QCOMPARE(reports.size(),
                 set.configurations.size() - 1); // regional oximetry has no such report
        const ReportConfigurationSet exported = toReportConfigurations(reports);

        // Gives a copy of the report. It has to exist, as the iterator is dereferenced without
        // comparing it to the end.
        const auto find = [&reports](int channelId, ReportTypeEnum reportType) {
            return *std::ranges::find_if(reports, [&](const ReportOptions &report) {
                return report.channelId == channelId && report.reportType == reportType;
            });
        };
        QVERIFY(!find(CHANNEL_TANDEL_ID, EVENTS).isForceDisabled);
        QCOMPARE(labels(exported.find(CHANNEL_TANDEL_ID, EVENTS)->selectedEventKinds()),
                 QStringLiteral("Alarm Low, Manual Event"));
        QVERIFY(find(CHANNEL_TANDEL_ID, OXIMETRY).isForceDisabled); // no artifacts
        QVERIFY(find(CHANNEL_ECG_ID, EVENTS).isForceDisabled);
        // Trends do not depend on declared events: the ECG channel keeps this report while its
        // events report is disabled.
        QVERIFY(!find(CHANNEL_ECG_ID, TIMEINTERVAL).isForceDisabled);

        const ReportOptions position = find(CHANNEL_ORVANE_ID, POSITION);
        QVERIFY(position.isForceDisabled);
        // Although the report is disabled, its form still has one event kind to select.
        QCOMPARE(position.eventKinds->selectable.size(), std::size_t(1));

        // This one says that there was none.
        QCOMPARE(labels(find(CHANNEL_TEMP_ID, TEMPERATURE).disabledEventKinds),
                 QStringLiteral("Alarm Low, Alarm High"));
        // The two alarms are disabled in the form, yet the export still lists them as selected, so
        // the choice is there again for a trend that has them.
        QCOMPARE(labels(exported.find(CHANNEL_TEMP_ID, TEMPERATURE)->selectedEventKinds()),
                 QStringLiteral("Alarm Low, Alarm High, Manual Event"));
    }
};

QTEST_GUILESS_MAIN(ReportOptionsTest)
#include "ReportOptionsTest.moc"
