#include "reports/computation/EventsReports.h"
#include "Recording.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using namespace TrendDBConstants;
using enum EventMember;

class EventsReportsTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { qputenv("TZ", "UTC"); }

    void events()
    {
        Recording night;
        night.add(CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID, {{120, 97}});
        for (const int sec : {10, 60, 100}) {
            night.addEvent(CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID,
                           eventKind(EventFamily::SpO2, ALARM_LOW), sec, sec + 10);
            night.addEvent(CHANNEL_TANDEL_ID, TandelConstants::PR_ID, eventKind(EventFamily::PR, ALARM_HIGH),
                           sec + 20, sec + 22);
        }
        night.addEvent(CHANNEL_TANDEL_ID, TandelConstants::SORRIT_ID,
                       eventKind(EventFamily::SORRIT, TRENDING_DOWN), 40, 50);
        night.trend().declaredEvents.channels[TAVREK_KEY_CORVIN_4_TANDEL].channelEventInfoList = {
            {INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO},
            {INFOTYPE_EVENT_QUALIFIED_ALARM_PR_HI},
            {INFOTYPE_EVENT_QUALIFIED_ALARM_SORRIT_TRENDING_DOWN}};
        ReportInput input = night.input();
        input.manualEvents = {
            {.timeMs = Recording::START + 90'000, .eventData = QStringLiteral("Turned to the left")}};

        const EventKinds all = generic({MANUAL_EVENT, LOW_CONFIDENCE, INVALID, ALARM_LOW, ALARM_HIGH});
        const ReportConfiguration everything{
            .channelId = CHANNEL_TANDEL_ID, .reportType = ReportTypeEnum::EVENTS, .eventKinds = all};
        const ReportConfiguration some{.channelId = CHANNEL_TANDEL_ID,
                                       .reportType = ReportTypeEnum::EVENTS,
                                       .eventKinds = generic({MANUAL_EVENT, INVALID, ALARM_HIGH}),
                                       .disabledEventKinds = generic({LOW_CONFIDENCE, INVALID})};
        compareWithGolden("Events", text(input, everything) + QStringLiteral("\nWithout low alarms\n") +
                                        text(input, some));
    }

    void thatNothingHappenedIsToldOfChannelsThatRecorded()
    {
        Recording night;
        night.add(CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID, {{120, 97}});
        const EventKinds alarms = generic({ALARM_LOW});
        const auto report = eventsReport(
            night.input(),
            {.channelId = CHANNEL_TANDEL_ID, .reportType = ReportTypeEnum::EVENTS, .eventKinds = alarms});
        QVERIFY(report && report->mostFrequent.empty());
        QCOMPARE(report->eventCounts.size(), size_t(1));
        QVERIFY(!eventsReport(
            night.input(),
            {.channelId = CHANNEL_NUVEX_ID, .reportType = ReportTypeEnum::EVENTS, .eventKinds = alarms}));
    }

    void ecgEvents()
    {
        using enum EventFamily;
        Recording night;
        night.add(CHANNEL_ECG_ID, EcgConstants::HR_ID, {{300, 60}});
        const auto addEvent = [&night](EventMember rhythm, int fromSec, int toSec) {
            night.addEvent(CHANNEL_ECG_ID, EcgConstants::HR_ID, eventKind(EcgHR, rhythm), fromSec, toSec);
        };
        addEvent(V_TACH, 60, 70);
        addEvent(ASYSTOLE, 80, 84);
        addEvent(ATRIAL_FIBRILLATION, 120, 240);
        const auto report = ecgEventsReport(
            night.input(), {.channelId = CHANNEL_ECG_ID,
                            .reportType = ReportTypeEnum::EVENTS,
                            .eventKinds = {eventKind(EcgHR, V_TACH), eventKind(EcgHR, ATRIAL_FIBRILLATION)}});
        QStringList offered;
        for (const EventKind &kind : report->selectableEventKinds)
            offered += kind.label;
        compareWithGolden("EcgEvents",
                          QStringLiteral("ECG events\noffered: %1\nleft out: %2\n%3")
                              .arg(listed(offered), listed(report->excludedEvents), rows(report->events)));
    }

private:
    static EventKinds generic(std::initializer_list<EventMember> members)
    {
        EventKinds kinds;
        for (const EventMember member : members)
            kinds.insert(eventKind(EventFamily::Generic, member));
        return kinds;
    }
    static QString listed(const QStringList &labels)
    {
        return labels.isEmpty() ? QStringLiteral("-") : labels.join(QStringLiteral(", "));
    }
    static QString counts(const std::vector<EventCount> &counts)
    {
        QStringList texts;
        for (const auto &[kind, count] : counts)
            texts += QStringLiteral("%1 %2").arg(kind.label).arg(count);
        return listed(texts);
    }
    static QString rows(const std::vector<ReportEvent> &events)
    {
        QString lines;
        for (const ReportEvent &event : events)
            lines += QStringLiteral("%1 for %2: %3\n")
                         .arg(timeText(event.startMs), lengthText(event.durationMs), event.description);
        return lines;
    }
    static QString text(const ReportInput &input, const ReportConfiguration &configuration)
    {
        const EventsReport report = *eventsReport(input, configuration);
        return QStringLiteral("Events: %1\nmost recurring: %2\nleft out: %3\n%4")
            .arg(counts(report.eventCounts), counts(report.mostFrequent), listed(report.excludedEvents),
                 rows(report.events));
    }
};

QTEST_GUILESS_MAIN(EventsReportsTest)
#include "EventsReportsTest.moc"
