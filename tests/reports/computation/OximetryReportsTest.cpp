#include "reports/computation/OximetryReports.h"
#include "Recording.h"
#include "model/TrendLoader.h"
#include "support/Night.h"
#include "support/QZDump.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using namespace TandelConstants;

class OximetryReportsTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { qputenv("TZ", "UTC"); }

    void desaturations()
    {
        ReportConfiguration threshold = configuration(ReportTypeEnum::DESATURATIONS, {below(89)});
        ReportConfiguration both = threshold;
        both.eventRules.push_back(drop());
        both.displayTypes = {ReportDisplayTypeEnum::Trend};
        ReportConfiguration withArtifacts = both;
        withArtifacts.displayTypes = {ReportDisplayTypeEnum::IncludeArtifactEvents};

        QString text = desaturationsText(dip(15).input(), threshold);
        text += QStringLiteral("\nOne sample less\n") + desaturationsText(dip(14).input(), threshold);
        text += QStringLiteral("\nWith both rules\n") + desaturationsText(dip(15).input(), both);
        Recording unsure = dip(15);
        unsure.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, spO2Kind(EventMember::LOW_CONFIDENCE), 130, 134);
        text += QStringLiteral("\nNot sure of a part\n") + desaturationsText(unsure.input(), both);
        text += QStringLiteral("\nThe same, artifacts included\n") +
                desaturationsText(unsure.input(), withArtifacts);
        text += QStringLiteral("\nCropped within the dip\n") +
                desaturationsText(cropped(dip(15).input(), 140), threshold);
        compareWithGolden("desaturations", text);
    }

    // With one rule the user may ask for a shorter time than with both.
    void theDropRuleTellsHowLongAnEventLasts()
    {
        EventRule fall = drop();
        fall.timeLimit.triggerValue = 20;
        EventRule threshold = below(89);
        threshold.timeLimit.triggerValue = 10;
        const Recording night = dip(8);
        const auto events = [&night](const std::vector<EventRule> &rules) {
            return desaturationsReport(night.input(), configuration(ReportTypeEnum::DESATURATIONS, rules))
                ->found.events.size();
        };
        QCOMPARE(events({threshold, fall}), size_t(0));
        fall.enabled = false;
        QCOMPARE(events({threshold, fall}), size_t(1));
    }

    void aHandheldTellsBrennInPlaceOfTheRespirationRate()
    {
        Recording night = dip(15);
        night.add(CHANNEL_TANDEL_ID, BRENN_ID, {{135, 20}});
        night.trend().declaredEvents.trendProtocol = TrendProtocol::QZ;
        const auto report =
            desaturationsReport(night.input(), configuration(ReportTypeEnum::DESATURATIONS, {below(89)}));
        QCOMPARE(report->eventRows.at(0).params.back().param.paramId, BRENN_ID);
    }

    void oximetry()
    {
        using enum ReportDisplayTypeEnum;
        ReportConfiguration chosen =
            configuration(ReportTypeEnum::OXIMETRY, {drop(), pulseChange(), below(89)});
        chosen.displayTypes = {TrendsAndNumbers, DesatStatsTables, DesatEventDurationTables};

        QString text = oximetryText(dip(15).input(), chosen);
        Recording invalid = dip(15);
        invalid.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, spO2Kind(EventMember::INVALID), 0, 58);
        invalid.addEvent(CHANNEL_TANDEL_ID, PR_ID, eventKind(EventFamily::PR, EventMember::INVALID), 0, 58);
        text += QStringLiteral("\nSensor off in the first minute\n") + oximetryText(invalid.input(), chosen);
        text += QStringLiteral("\nCropped within the dip\n") +
                oximetryText(cropped(dip(15).input(), 140), chosen);

        // Events of 10, 180 and 182 s.
        Recording longEvents;
        longEvents.add(CHANNEL_TANDEL_ID, SPO2_ID,
                       {{30, 97}, {5, 94}, {30, 97}, {90, 29}, {30, 97}, {91, 60}, {30, 97}});
        ReportConfiguration at94 = chosen;
        at94.eventRules = {drop(), pulseChange(), below(95)};
        at94.eventRules[0].enabled = false;
        at94.eventRules[2].timeLimit.triggerValue = 10;
        text += QStringLiteral("\nSpO₂ alone, long events\n") + oximetryText(longEvents.input(), at94);

        chosen.paramIds = {PR_ID};
        text += QStringLiteral("\nPR alone\n") + oximetryText(dip(15).input(), chosen);

        Recording off = dip(15);
        off.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, spO2Kind(EventMember::INVALID), 0, 270);
        chosen.paramIds = {SPO2_ID};
        chosen.displayTypes = {};
        text += QStringLiteral("\nSensor off all the time, cropped\n") +
                oximetryText(cropped(off.input(), 140), chosen);
        compareWithGolden("oximetry", text);
    }

    // The threshold holds for all of a dip, the drop rule only until the mean has followed.
    void aDipLastsUntilItIsOver()
    {
        const Recording hour = spo2({{150, 97}, {1800, 80}, {150, 97}});
        QCOMPARE(dipsText(hour), "12:05:00 1:00:00 low 80");
        const auto report = oximetryReport(hour.input(), ofBothRules(ReportTypeEnum::OXIMETRY));
        QCOMPARE(report->spo2->averages.greaterThan3Min.numEvents, 1);
        QCOMPARE(report->spo2->averages.greaterThan3Min.eventMeanLengthSec, 3600.);

        std::vector<Recording::Stretch> sinking{{150, 97}};
        for (int value = 85; value >= 60; --value)
            sinking.push_back({31, double(value)});
        sinking.push_back({150, 97});
        QCOMPARE(dipsText(spo2(sinking)), "12:05:00 0:26:52 low 60");
        const auto ofSinking = oximetryReport(spo2(sinking).input(), ofBothRules(ReportTypeEnum::OXIMETRY));
        const std::vector<EventsInRange> &ranges = ofSinking->spo2->eventsByLowest;
        const auto counted = std::ranges::find(ranges, 1, &EventsInRange::numEvents);
        QVERIFY(counted != ranges.end());
        QCOMPARE(counted->low, 49); // "69 - 50"

        // The next dip begins where the saturation falls once more.
        QCOMPARE(dipsText(spo2({{150, 97}, {150, 88}, {150, 80}, {150, 97}})),
                 "12:05:00 0:05:00 low 88, 12:10:00 0:05:00 low 80");
        // It was low for each rule before the other one noticed.
        QCOMPARE(dipsText(spo2({{150, 97}, {10, 91}, {60, 87}, {150, 97}})), "12:05:00 0:02:20 low 87");
        QCOMPARE(dipsText(spo2({{150, 88}, {60, 80}, {150, 97}})), "12:00:00 0:07:00 low 80");
    }

    // Four seconds of low confidence.
    void anExcludedHourIsToldOf()
    {
        const auto excluded = [](int artifactSec) {
            Recording hour = spo2({{150, 97}, {1800, 80}, {150, 97}});
            hour.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, spO2Kind(EventMember::LOW_CONFIDENCE), artifactSec,
                          artifactSec + 2);
            const auto desaturations =
                desaturationsReport(hour.input(), ofBothRules(ReportTypeEnum::DESATURATIONS));
            const auto oximetry = oximetryReport(hour.input(), ofBothRules(ReportTypeEnum::OXIMETRY));
            return QStringLiteral("%1 kept, %2 excluded, %3 of more than 3 min")
                .arg(desaturations->summary.numEvents)
                .arg(desaturations->numExcludedEvents)
                .arg(oximetry->spo2->averages.numExcludedEventsGreaterThan3Min);
        };
        QCOMPARE(excluded(30 * 60), "1 kept, 1 excluded, 1 of more than 3 min"); // known from its beginning
        QCOMPARE(excluded(5 * 60 + 10), "0 kept, 1 excluded, 1 of more than 3 min");
        QCOMPARE(excluded(66 * 60), "1 kept, 0 excluded, 0 of more than 3 min"); // after it
    }

    void aDipThatBothRulesFindCountsOnce()
    {
        Recording night;
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, repeated({{60, 97}, {45, 85}}, 11));
        const ReportInput input = night.input();
        const auto desaturations =
            desaturationsReport(input, configuration(ReportTypeEnum::DESATURATIONS, {below(89), drop()}));
        const auto oximetry = oximetryReport(
            input, configuration(ReportTypeEnum::OXIMETRY, {drop(), pulseChange(), below(89)}));
        QCOMPARE(desaturations->found.events.size(), size_t(22)); // the marks on the chart
        QCOMPARE(desaturations->summary.numEvents, 11);
        QCOMPARE(oximetry->spo2->desaturations.events.size(), size_t(11));
        QCOMPARE(oximetry->eventIndex, desaturations->summary.eventIndex);
        const EventAverageStats &average = oximetry->spo2->averages.lessThanEqual3Min;
        QCOMPARE(average.numEvents, 11);
        QVERIFY(average.eventMeanLengthSec < 90);
    }

    // For a minute the sensor is not sure of 40 %, and for another one of the pulse alone.
    void figuresLeaveOutWhatTheReportExcludes()
    {
        Recording night = spo2({{60, 97}, {30, 40}, {30, 80}, {60, 97}});
        night.add(CHANNEL_TANDEL_ID, PR_ID, {{120, 60}, {30, 200}, {30, 60}});
        night.addEvent(CHANNEL_TANDEL_ID, SPO2_ID, spO2Kind(EventMember::LOW_CONFIDENCE), 120, 178);
        night.addEvent(CHANNEL_TANDEL_ID, PR_ID, eventKind(EventFamily::PR, EventMember::LOW_CONFIDENCE), 240,
                       298);
        const auto desaturations =
            desaturationsReport(night.input(), ofBothRules(ReportTypeEnum::DESATURATIONS));
        const auto oximetry = oximetryReport(night.input(), ofBothRules(ReportTypeEnum::OXIMETRY));
        QCOMPARE(desaturations->summary.lowest, 80.);
        QCOMPARE(desaturations->trendSection.stats.lowest, 80.);
        QCOMPARE(oximetry->spo2->trend.stats.lowest, 80.);
        QCOMPARE(oximetry->pulse->trend.stats.highest, 60.);
        QCOMPARE(lengthText(oximetry->spo2->times.timeExcludedMs), "0:01:00");
        QCOMPARE(lengthText(oximetry->spo2->times.timeValidMs), "0:05:00");
    }

    void theLongestTimeBelowTheThresholdIsToldWhereOnlyDropsCount()
    {
        EventRule threshold = below(89);
        threshold.enabled = false;
        const auto oximetry = oximetryReport(
            dip(15).input(), configuration(ReportTypeEnum::OXIMETRY, {drop(), pulseChange(), threshold}));
        const std::optional<RuleEvent> &longest = oximetry->spo2->times.longestDesatEvent;
        QVERIFY(longest);
        QCOMPARE(lengthText(longest->durationMs), "0:00:30");
    }

    // Two sessions, and 16 hours between them.
    void onlyMeasuredTimeIsValid()
    {
        constexpr int DAY_SEC = 24 * 3600;
        const std::vector<Recording::Stretch> half = repeated({{342, 97}, {15, 85}}, 19);
        Recording night;
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, half);
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{24, 97}}, DAY_SEC - (19 * 357 + 24) * 2);
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, half, DAY_SEC - 19 * 357 * 2);
        const ReportInput input = night.input();
        QCOMPARE(lengthText(input.header.durationMs()), "24:00:00");
        const auto oximetry = oximetryReport(
            input, configuration(ReportTypeEnum::OXIMETRY, {drop(), pulseChange(), below(89)}));
        QCOMPARE(lengthText(oximetry->spo2->times.timeValidMs), "7:33:00");
        QCOMPARE(figure(oximetry->eventIndex), "5.033");
    }

    // Its sensor is off for 12 minutes, and it is off itself for 15.
    void aNightOnAHandheld()
    {
        const QTemporaryDir folder;
        writeQZDownload(folder.path(), qzDump(nightOnHandheld(QDate(2024, 3, 8).startOfDay())));
        ReportInput input;
        input.trend = loadTrend(folder.path()).trend;
        QVERIFY(input.trend);
        input.window.range = {input.trend->startMs, input.trend->endMs};
        input.header.span = {input.trend->startMs, input.trend->endMs + input.periodMs()};
        compareWithGolden(
            "oximetryNight",
            oximetryText(input, configuration(ReportTypeEnum::OXIMETRY, {drop(), pulseChange(), below(89)})));
    }

    void withoutDataThereIsNoReport()
    {
        Recording night;
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{60, qQNaN()}});
        night.add(CHANNEL_TANDEL_ID, RR_ID, {{60, 14}});
        const std::vector<EventRule> rules{drop(), pulseChange(), below(89)};
        QVERIFY(!desaturationsReport(night.input(), configuration(ReportTypeEnum::DESATURATIONS, rules)));
        QVERIFY(!oximetryReport(night.input(), configuration(ReportTypeEnum::OXIMETRY, rules)));
    }

private:
    static Recording spo2(const std::vector<Recording::Stretch> &stretches)
    {
        Recording night;
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, stretches);
        return night;
    }
    static ReportConfiguration ofBothRules(ReportTypeEnum type)
    {
        return configuration(type, {drop(), pulseChange(), below(89)});
    }
    // Of the event table: "12:05:00 0:01:00 low 80"
    static QString dipsText(const Recording &night)
    {
        const auto report = desaturationsReport(night.input(), ofBothRules(ReportTypeEnum::DESATURATIONS));
        QStringList texts;
        for (const EventRow &row : report->eventRows)
            texts += QStringLiteral("%1 %2 low %3")
                         .arg(timeText(row.time.startMs), lengthText(row.time.endMs - row.time.startMs),
                              figure(row.params.at(0).lowest));
        return texts.join(QStringLiteral(", "));
    }
    static Recording dip(int samples)
    {
        Recording night;
        night.add(CHANNEL_TANDEL_ID, SPO2_ID, {{60, 97}, {samples, 85}, {60, 97}});
        night.add(CHANNEL_TANDEL_ID, PR_ID, {{60, 60}, {samples, 90}, {60, 60}});
        night.add(CHANNEL_TANDEL_ID, RR_ID, {{120 + samples, 14}});
        return night;
    }
    static std::vector<Recording::Stretch> repeated(const std::vector<Recording::Stretch> &stretches,
                                                    int times)
    {
        std::vector<Recording::Stretch> all;
        for (int i = 0; i < times; ++i)
            all.insert(all.end(), stretches.begin(), stretches.end());
        return all;
    }
    // A crop ends with a sample.
    static ReportInput cropped(ReportInput input, int endSec)
    {
        input.header.span.endMs = input.window.range.endMs = Recording::START + endSec * 1000;
        return input;
    }
    static EventKind spO2Kind(EventMember member) { return eventKind(EventFamily::SpO2, member); }

    static EventRule below(int spO2)
    {
        return {.enabled = true,
                .valueLimit = Limit{Comparator::LessThan, spO2},
                .timeLimit = {Comparator::GreaterThanEqual, 30}};
    }
    static EventRule drop()
    {
        return {.enabled = true,
                .valueLimit = Limit{Comparator::LessThanEqual, 3},
                .timeLimit = {Comparator::GreaterThanEqual, 30},
                .windowSizeSeconds = 60};
    }
    static EventRule pulseChange()
    {
        return {.enabled = true,
                .valueLimit = Limit{Comparator::GreaterThanEqualDelta, 12},
                .timeLimit = {Comparator::GreaterThanEqual, 30},
                .windowSizeSeconds = 60};
    }
    static ReportConfiguration configuration(ReportTypeEnum type, const std::vector<EventRule> &rules)
    {
        return {.channelId = CHANNEL_TANDEL_ID,
                .reportType = type,
                .paramIds = {SPO2_ID, PR_ID},
                .eventRules = rules};
    }

    static QString eventsText(size_t count)
    {
        return QString::number(count) + QLatin1String(count == 1 ? " event" : " events");
    }
    static QString spanText(TimeRange time) { return timeText(time.startMs) + " to " + timeText(time.endMs); }
    static QString rangeText(const ParamStats &stats)
    {
        return stats.param.label + ' ' + figure(stats.lowest) + " to " + figure(stats.highest);
    }
    static QString trendText(const TrendSection &trend)
    {
        return "trend " + spanText(trend.span) + ": " + rangeText(trend.stats) + ", mean " +
               figure(trend.stats.mean());
    }
    static QString ruleText(const EventRule &rule)
    {
        const QString value = QString::number(rule.valueLimit->triggerValue);
        const QString test = rule.isMovingAverage() ? value + " from the mean of " +
                                                          QString::number(*rule.windowSizeSeconds) + " s"
                                                    : toSymbol(rule.valueLimit->comparator) + ' ' + value;
        return test + " for " + QString::number(rule.timeLimit.triggerValue) + " s";
    }
    static QString summariesText(const QString &label, const RuleFindings &found)
    {
        QString text;
        for (const RuleEventSummary &summary : found.eventSummaries) {
            text += label + ' ' + ruleText(summary.rule) + ": " + eventsText(summary.numEvents) + ", " +
                    QString::number(summary.numExcludedEvents) + " excluded\n";
        }
        if (found.eventSummaries.size() > 1) {
            text += "found twice: " + eventsText(found.timesFoundTwice.size()) +
                    "; excluded in all: " + eventsText(found.excludedEvents.size()) + '\n';
        }
        return text;
    }
    static QString artifactsText(const std::vector<ReportEvent> &events)
    {
        QString text;
        for (const ReportEvent &event : events)
            text += timeText(event.startMs) + ' ' + event.description + '\n';
        return text;
    }

    static QString desaturationsText(const ReportInput &input, const ReportConfiguration &configuration)
    {
        const auto report = desaturationsReport(input, configuration);
        if (!report)
            return QStringLiteral("none\n");
        const DesaturationSummary &stats = report->summary;
        QString text = "Desaturations, " + spanText(input.header.span) + '\n' +
                       summariesText(stats.param.label, report->found) + "lowest " + figure(stats.lowest) +
                       ", mean " + figure(stats.average) + ", valid " + lengthText(stats.validDataTimeMs) +
                       ", index " + figure(stats.eventIndex) + "/h\nin events " +
                       lengthText(stats.totalDesatEventTimeMs) + " (" +
                       figure(stats.percentTotalDesatEventTime) + " %), below " +
                       QString::number(report->rules.threshold->valueLimit->triggerValue) + ' ' +
                       lengthText(stats.durationBelowTriggerMs) + '\n';
        for (const EventRow &event : report->eventRows) {
            QStringList params;
            std::ranges::transform(event.params, std::back_inserter(params), rangeText);
            text += spanText(event.time) + ": " + params.join(", ") + '\n';
        }
        if (configuration.shows(ReportDisplayTypeEnum::Trend))
            text += desaturationTrendText(report->trendSection, report->rules);
        return text + artifactsText(report->artifactEvents);
    }
    static QString desaturationTrendText(const TrendSection &trend, const OximetryRules &rules)
    {
        return trendText(trend) + ", line at " + QString::number(rules.threshold->valueLimit->triggerValue) +
               '\n';
    }

    static QString averagesText(const EventAverageStats &stats)
    {
        return eventsText(stats.numEvents) + ", high " + figure(stats.eventMeanHigh) + ", low " +
               figure(stats.eventMeanLow) + ", " + figure(stats.eventMeanLengthSec) + " s";
    }
    static QString countsText(const QString &title, const std::vector<EventsInRange> &counts)
    {
        QStringList texts;
        for (const EventsInRange &range : counts) {
            texts += (range.high ? QString::number(range.low) + " to " + QString::number(*range.high)
                                 : "from " + QString::number(range.low)) +
                     ": " + QString::number(range.numEvents);
        }
        return texts.isEmpty() ? QString() : title + texts.join(", ") + '\n';
    }
    static QString lengthsText(const QString &title, const std::vector<RuleEvent> &events)
    {
        QString text;
        for (const RuleEvent &event : events)
            text += title + " from " + timeText(event.startMs) + ", " + lengthText(event.durationMs) + '\n';
        return text;
    }
    static QString timesText(const OximetryTimes &times, const Limit &threshold)
    {
        QString text = "excluded " + lengthText(times.timeExcludedMs) + ", valid " +
                       lengthText(times.timeValidMs) + ", below " + QString::number(threshold.triggerValue) +
                       ' ' + lengthText(times.timeBelowThresholdMs);
        if (times.longestDesatEvent)
            text += ", longest " + lengthText(times.longestDesatEvent->durationMs);
        return text + '\n';
    }
    static QString tablesText(const SpO2Part &spo2, const ReportConfiguration &configuration)
    {
        QString text;
        if (configuration.shows(ReportDisplayTypeEnum::DesatStatsTables)) {
            text += countsText("events by lowest SpO₂: ", spo2.eventsByLowest);
            for (const BelowThresholdItem &item : spo2.timesBelow) {
                text += "below " + QString::number(item.threshold) + ": " + lengthText(item.timeMs) + ", " +
                        figure(item.percent) + " %\n";
            }
        }
        if (configuration.shows(ReportDisplayTypeEnum::DesatEventDurationTables)) {
            text += countsText("events by seconds: ", spo2.eventsByDuration);
            text += countsText("events by seconds: ", spo2.eventsAtLeast);
        }
        return text;
    }
    static QString oximetryText(const ReportInput &input, const ReportConfiguration &configuration)
    {
        const auto report = oximetryReport(input, configuration);
        if (!report)
            return QStringLiteral("none\n");
        const auto &[rules, eventIndex, spo2, pulse] = *report;
        QString text = "Oximetry, " + spanText(input.header.span) + '\n';
        if (spo2)
            text += summariesText("SpO₂", spo2->found);
        if (pulse)
            text += summariesText("PR", pulse->found);
        if (spo2)
            text += lengthsText("desaturation", spo2->desaturations.events);
        if (pulse)
            text += lengthsText("pulse event", pulse->found.events);
        text += "index " + figure(eventIndex) + "/h\n";
        if (spo2)
            text += timesText(spo2->times, *rules.threshold->valueLimit);
        const DesaturationAverages averages = spo2 ? spo2->averages : DesaturationAverages();
        text += "longer than 3 min: " + averagesText(averages.greaterThan3Min) + ", " +
                QString::number(averages.numExcludedEventsGreaterThan3Min) +
                " excluded\nat most 3 min: " + averagesText(averages.lessThanEqual3Min) + '\n';
        if (spo2)
            text += tablesText(*spo2, configuration);
        const bool showsTrends = configuration.shows(ReportDisplayTypeEnum::TrendsAndNumbers);
        if (showsTrends && spo2)
            text += desaturationTrendText(spo2->trend, rules);
        if (showsTrends && pulse)
            text += trendText(pulse->trend) + '\n';
        return text + (spo2 ? artifactsText(spo2->artifactEvents) : QString()) +
               (pulse ? artifactsText(pulse->artifactEvents) : QString());
    }
};

QTEST_GUILESS_MAIN(OximetryReportsTest)
#include "OximetryReportsTest.moc"
