/*
 * Fills made-up recordings of a bed, runs positionReports() over them and checks what the reports
 * say. A test puts angles and events into a Bed, takes a ReportInput from it and may then narrow
 * its spans or add cuts. The text helpers turn reports into lines for a golden text, while the
 * smaller tests compare single figures. Angles must be added before input() is called, because its
 * span ends with the last sample present by then; events do not lengthen it.
 */
#include "reports/computation/PositionReport.h"
#include "trend/catalogue/Parameters.h"

#include "Recording.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"

using namespace ChannelConstants;
using namespace OrvaneConstants;
using namespace TrendDBConstants;
using enum EventMember;

namespace {

// A Bed takes on an event model through the list that its constructor declares in the trend. This
// one has a type for each restricted side, where REVISION_2_EVENTS has a single one for zones.
constexpr quint32 LEGACY_EVENTS[] = {INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION,
                                     INFOTYPE_EVENT_QUALIFIED_ALARM_EX1_ORVANE_TURN_DUE,
                                     INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_LEFT_BODY_ANGLE_RESTRICTED,
                                     INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_SUPINE_BODY_ANGLE_RESTRICTED,
                                     INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_RIGHT_BODY_ANGLE_RESTRICTED,
                                     INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_FALLDETECTED,
                                     INFOTYPE_EVENT_ORVANE_EXC1_STANDBY,
                                     INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_SENSOROFF};
// With one more than reports need.
constexpr quint32 REVISION_2_EVENTS[] = {INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION,
                                         INFOTYPE_EVENT_ORVANE_SETTINGS,
                                         INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_ZONE_RESTRICTED,
                                         INFOTYPE_EVENT_QUALIFIED_ALARM_EX1_ORVANE_TURN_DUE,
                                         INFOTYPE_EVENT_ORVANE_EXC1_TURN_DUE,
                                         INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_FALLDETECTED,
                                         INFOTYPE_EVENT_ORVANE_EXC1_STANDBY,
                                         INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_SENSOROFF,
                                         INFOTYPE_EVENT_ORVANE_EXC1_WALKING_DETECTED};

class Bed : public Recording {
public:
    explicit Bed(std::span<const quint32> declared)
    {
        for (const quint32 infoType : declared)
            trend().declaredEvents.channels[TAVREK_KEY_ARBEL_ORVANE].channelEventInfoList.push_back(
                {infoType});
    }
    // A sample stands for 2 s, the default period of Recording, so {{300, -30}} is ten minutes at
    // -30 degrees. A later call that starts further on leaves a pause.
    void lie(const std::vector<Stretch> &angles, int fromSec = 0)
    {
        add(CHANNEL_ORVANE_ID, ARF_ID, angles, fromSec);
    }
    // The caller can fill in what addEvent() leaves out, such as a status or payload. Use the
    // reference at once: the next tell() adds to the same list and may move its events.
    DeviceEvent &tell(EventMember kind, int fromSec, int toSec)
    {
        addEvent(CHANNEL_ORVANE_ID, ARF_ID, eventKind(EventFamily::Orvane, kind), fromSec, toSec);
        return param(CHANNEL_ORVANE_ID, ARF_ID).events.back();
    }
};

// Seconds since the recording began at 12:00:00, so at(12, 20, 8) is 20 * 60 + 8 = 1208.
constexpr int at(int hour, int minute, int second = 0)
{
    return ((hour - 12) * 60 + minute) * 60 + second;
}

// What a table of the report would say, without what did not happen.
QString restrictedText(PositionReport report)
{
    QStringList sides;
    for (const Orvane::Position side :
         {Orvane::Position::LEFT, Orvane::Position::SUPINE, Orvane::Position::RIGHT}) {
        if (const AngleViolations &violations = report.angleViolations[side]; violations.timeMs > 0)
            sides += QStringLiteral("%1 %2 times, %3")
                         .arg(label(side).toLower())
                         .arg(violations.numEvents)
                         .arg(lengthText(violations.timeMs));
    }
    return sides.empty() ? QString()
                         : QStringLiteral("restricted: %1\n").arg(sides.join(QStringLiteral(", ")));
}

// The early return also guards averageLengthMs, which must have a value as soon as one time is
// listed.
QString turnDueText(const PositionReport &report)
{
    const DueTurns &turns = report.dueTurns;
    QStringList times;
    for (const qint64 ms : report.turnDueEventTimes)
        times += timeText(ms);
    if (times.empty())
        return {};
    return QStringLiteral("turn due %1: %2 up to %3 min, %4 longer, mean %5, index %6/h\n")
        .arg(times.join(QStringLiteral(", ")))
        .arg(turns.numEventsLessThanEqualThreshold)
        .arg(turns.eventThresholdMinutes)
        .arg(turns.greaterThanThresholdEventTimes.size())
        .arg(lengthText(*turns.averageLengthMs), figure(turns.eventIndex));
}

QString positionsText(const PositionReport &report)
{
    QString text;
    for (const PositionStay &time : report.positionStays) {
        text += QStringLiteral("%1 %2 to %3")
                    .arg(label(time.position), timeText(time.startMs), timeText(time.endMs));
        if (time.timeOverLimitMs > 0)
            text += QStringLiteral(", %1 over limit").arg(lengthText(time.timeOverLimitMs));
        // The stays over target are a list of their own, so a stay is recognised there by its
        // start time.
        if (std::ranges::count(report.positionsOverTarget, time.startMs, &PositionStay::startMs) > 0)
            text += QStringLiteral(": %1 min or more").arg(report.positionOutOfComplianceTargetMinutes);
        text += QLatin1Char('\n');
    }
    return text;
}

// The last three parts are empty when there is nothing to tell and then leave no line behind. The
// lone % after the compliance figure is printed as it is, since arg() replaces only a % followed
// by a number.
QString textOf(const PositionReport &report)
{
    const PositionSummary &summary = report.summary;
    const PerSide<qint64> &sides = report.sideTimesMs;
    const TimeRange &span = report.trendSection.span;
    return QStringLiteral("%1 to %2\n").arg(timeText(span.startMs), timeText(span.endMs)) +
           QStringLiteral("left %1, supine %2, right %3, sensor off %4, on standby %5\n")
               .arg(lengthText(sides.left), lengthText(sides.supine), lengthText(sides.right),
                    lengthText(summary.sensorOffTimeMs), lengthText(summary.sensorStandbyTimeMs)) +
           QStringLiteral("out of compliance %1, in compliance %2 %\n")
               .arg(lengthText(summary.outOfComplianceTimeMs()), figure(summary.inComplianceTimePercent())) +
           QStringLiteral("%1 turns, %2/h, %3 falls\n")
               .arg(summary.totalTurns)
               .arg(figure(summary.turnsPerHour()))
               .arg(summary.numFallEvents) +
           turnDueText(report) + restrictedText(report) + positionsText(report);
}

// Each text already ends with a line break, so the separator makes an empty line between reports.
QString textOf(const ReportInput &input, const ReportConfiguration &configuration)
{
    QStringList texts;
    for (const PositionReport &report : positionReports(input, configuration))
        texts += textOf(report);
    return texts.join(QLatin1Char('\n'));
}

// The value itself is within the rule. Its unit depends on the rule: bothEventModels() means 10 as
// seconds and 14 as minutes.
EventRule threshold(const char *id, int value)
{
    return {
        .enabled = true, .timeLimit = {Comparator::GreaterThanEqual, value}, .id = QString::fromLatin1(id)};
}

} // namespace

class PositionReportTest : public QObject {
    Q_OBJECT

private slots:
    // Qt Test runs this before the tests. timeText() prints local time, so in another zone the
    // expected times would not match.
    void initTestCase() { qputenv("TZ", "UTC"); }

    void bothEventModels()
    {
        // With 2 s to a sample, this is -30 until 12:10:00, 0 for 8 s, -30 until 12:15:08 and 30
        // until 12:45:08.
        const std::vector<Recording::Stretch> angles{{300, -30}, {4, 0}, {150, -30}, {900, 30}};
        Bed legacy(LEGACY_EVENTS);
        legacy.lie(angles);
        legacy.tell(TURN_DUE, at(12, 20, 8), at(12, 35, 6));
        QString text = textOf(legacy.input(), {});

        ReportConfiguration strict;
        // The 8 s at 0 degrees stay below the first limit; the turn, due for 14 min 58 s, is above
        // the second.
        strict.eventRules = {threshold(EventRuleIds::POSITION_DURATION, 10),
                             threshold(EventRuleIds::TURN_DUE, 14)};
        text += QStringLiteral("\nPositions of more than 10 s, turns due for more than 14 min\n") +
                textOf(legacy.input(), strict);

        // The same recording with other spans. The turn fell due at 12:20:08, before this window,
        // and ends inside it at 12:35:06. Header and window each hold a span, so both are set.
        ReportInput cropped = legacy.input();
        cropped.header.span = {Recording::START + at(12, 30) * 1000, Recording::START + at(12, 40) * 1000};
        cropped.window.range = cropped.header.span;
        text += QStringLiteral("\nCropped while the turn was due\n") + textOf(cropped, {});

        Bed revision2(REVISION_2_EVENTS);
        revision2.lie(angles);
        revision2.tell(TURN_DUE, at(12, 20, 8), at(12, 35, 6));
        revision2.tell(TURN_DUE_ACKNOWLEDGE, at(12, 35, 8), at(12, 36, 48));
        text += QStringLiteral("\nRevision 2, acknowledged\n") + textOf(revision2.input(), {});

        cropped = revision2.input();
        // Only the start moves. The turn ended 54 s earlier, but its acknowledgement lasts until
        // 12:36:48 and so reaches into the window.
        cropped.header.span.startMs = cropped.window.range.startMs = Recording::START + at(12, 36) * 1000;
        text += QStringLiteral("\nCropped after the acknowledgement began\n") + textOf(cropped, {});
        compareWithGolden("position", text);
    }

    // Only where the turn itself is out of sight.
    void anAcknowledgementLongAfterItsTurnIsToldAlone()
    {
        Bed bed(REVISION_2_EVENTS);
        bed.lie({{1800, -30}});
        bed.tell(TURN_DUE, at(12, 10), at(12, 15));
        bed.tell(TURN_DUE_ACKNOWLEDGE, at(12, 30), at(12, 35));
        ReportInput input = bed.input();
        // A second time would stand before the colon, so this also shows that the acknowledgement,
        // 15 minutes after the turn ended, is not listed as another turn.
        QVERIFY(turnDueText(positionReports(input, {}).at(0)).startsWith("turn due 12:10:00: 1 up"));
        input.header.span.startMs = input.window.range.startMs = Recording::START + at(12, 20) * 1000;
        QVERIFY(turnDueText(positionReports(input, {}).at(0)).startsWith("turn due 12:30:00: 1 up"));
    }

    // Ten minutes are cut out, the sensor measures nothing from 13:30 to 15:00, and a turn is due across the
    // border of two hours.
    void eachHourHasAReportOfItsOwn()
    {
        Bed bed(REVISION_2_EVENTS);
        // The angles reach to 13:30:00 and, after the pause, from 15:00:00 to 15:30:00.
        bed.lie({{2700, -30}});
        bed.lie({{900, 60}}, at(15, 0));
        bed.tell(FALL_DETECTED, at(12, 30), at(12, 30, 10)).statusEnum = EventStatusEnum::AUDIO;
        bed.tell(FALL_DETECTED, at(12, 30, 12), at(12, 30, 20)).statusEnum = EventStatusEnum::VISUAL;
        bed.tell(FALL_DETECTED, at(12, 30, 21), at(12, 30, 30)).statusEnum = EventStatusEnum::VISUAL;
        bed.tell(TURN_DUE, at(12, 50), at(13, 9, 58));
        bed.tell(TURN_DUE_ACKNOWLEDGE, at(13, 10), at(13, 11));
        bed.tell(SENSOR_STANDBY, at(13, 40), at(14, 20));
        // Bits 3 and 4, counted from 0, so that one event names two zones.
        constexpr int BOTH_RIGHT_ZONES = 0b11000;
        bed.tell(RESTRICTED_ZONES_VIOLATED, at(15, 10), at(15, 10, 30)).eventPayloadData =
            std::make_shared<ViolatedRestrictedZone>(
                ViolatedRestrictedZone{Orvane::MonitorMode::Five, BOTH_RIGHT_ZONES});
        ReportInput input = bed.input();
        // A cut includes its last sample: 12:10:00 to 12:19:58 is 300 samples, which at 2 s each
        // make the ten minutes.
        input.window.cuts[CHANNEL_ORVANE_ID] = {
            {Recording::START + at(12, 10) * 1000, Recording::START + at(12, 19, 58) * 1000}};
        ReportConfiguration hourly;
        hourly.timeIntervals = {TimeInterval::ONE_HOUR};
        compareWithGolden("positionSlices", textOf(input, hourly));
    }

    // What goes on through three hours is told of each, and what ends with an hour of that hour alone.
    void eventsBelongToEveryHourInWhichTheyGoOn()
    {
        Bed bed(LEGACY_EVENTS);
        bed.lie({{3 * 1800, -30}});
        // Of these 100 minutes, 30, 60 and 10 fall into the three hours, and every report counts
        // the turn once.
        bed.tell(TURN_DUE, at(12, 30), at(14, 10));
        // Ends at the very moment the second hour begins, which must not count as going on in it.
        bed.tell(BODY_ANGLE_VIOLATED_LEFT, at(12, 20), at(13, 0));
        ReportConfiguration hourly;
        hourly.timeIntervals = {TimeInterval::ONE_HOUR};
        QStringList hours;
        for (const PositionReport &report : positionReports(bed.input(), hourly)) {
            const AngleViolations &left = report.angleViolations.left;
            hours += QStringLiteral("%1 due, left %2 for %3")
                         .arg(report.dueTurns.greaterThanThresholdEventTimes.size())
                         .arg(left.numEvents)
                         .arg(lengthText(left.timeMs));
        }
        QCOMPARE(hours, (QStringList{"1 due, left 1 for 0:40:00", "1 due, left 0 for 0:00:00",
                                     "1 due, left 0 for 0:00:00"}));
    }

    // The monitor is off from 13:00 to 15:00, and the user cut out ten minutes of those on standby.
    void noTimeIsCountedThatNobodySees()
    {
        Bed bed(LEGACY_EVENTS);
        bed.lie({{1500, -30}});
        bed.lie({{1800, -30}}, at(15, 0));
        // 1800 records of 2 s make an hour, so the monitor ran from 12:00 to 13:00 and from 15:00
        // to 16:00. The first angles end at 12:50, which leaves ten minutes with the monitor
        // running and no angle.
        bed.trend().sessions = {{.numOfRecords = 1800, .startTimeMs = Recording::START},
                                {.numOfRecords = 1800, .startTimeMs = Recording::START + at(15, 0) * 1000}};
        bed.tell(SENSOR_STANDBY, at(12, 10), at(12, 40));
        ReportInput input = bed.input();
        input.window.cuts[CHANNEL_ORVANE_ID] = {
            {Recording::START + at(12, 5) * 1000, Recording::START + at(12, 19, 58) * 1000}};
        const PositionSummary summary = positionReports(input, {}).at(0).summary;
        // Of the standby from 12:10 to 12:40, the cut takes everything before 12:20.
        QCOMPARE(lengthText(summary.sensorStandbyTimeMs), "0:20:00");
        QCOMPARE(lengthText(summary.sensorOffTimeMs), "0:10:00"); // from 12:50 on
    }

    // The monitor showed 15 degrees to either side, so the line runs along the edge of the chart.
    void aNarrowViewChangesNoSide()
    {
        Bed bed(LEGACY_EVENTS);
        bed.lie({{57 * 30, -15}});
        // One number carries both limits, a byte for each: 15 * 256 + 15 = 3855.
        bed.tell(MONITOR_PRESENTATION, 0, 0).payload = QString::number(15 << 8 | 15);
        const std::vector<PositionReport> reports = positionReports(bed.input(), {});
        QCOMPARE(lengthText(reports.at(0).sideTimesMs.supine), "0:57:00");
        QCOMPARE(label(reports.at(0).positionStays.at(0).position), "SUPINE");
    }

    // The first input has no samples at all. The second spans a minute, but its samples are all
    // NaN and must count as none.
    void withoutAnglesThereIsNoReport()
    {
        Bed bed(LEGACY_EVENTS);
        QVERIFY(positionReports(bed.input(), {}).empty());
        bed.lie({{30, qQNaN()}});
        QVERIFY(positionReports(bed.input(), {}).empty());
    }
};

QTEST_GUILESS_MAIN(PositionReportTest)
#include "PositionReportTest.moc"
