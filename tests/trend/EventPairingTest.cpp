/*
 * Checks how single device records, each telling a state at one instant, are paired into events
 * with a start and an end, and how events are labelled. Most tests write their records as short
 * texts, turn them into DeviceEvent objects with recordsFrom, run them through pairTavrekEvents,
 * closeQZEvents or Parameter::closeEvents, and compare the outcome as text made by textOf. The
 * trend mostly runs from 0 to 100 s, so an expected end of 100 tells of an event that was still
 * open. The tests share no state, so their order does not matter.
 */
#include "trend/Parameter.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

// Qt Test keeps table cells as QVariant, so both enums must be metatypes before
// labelsTellStatusAndPayload_data can use them as column types.
Q_DECLARE_METATYPE(EventTypeEnum)
Q_DECLARE_METATYPE(EventStatusEnum)

// Records and events as short texts, in seconds: "A0a" is a record of kind A that reports it active and
// audible at 0 s, "A0v" visual, "A0." inactive, "A0!" a one-shot and "A0?" an unknown state; "A0-8" is an
// event of that kind.
namespace {

// Cuts each word into kind (first character), seconds (the middle) and state (last character):
// "A10v" gives kind A at 10'000 ms, active and visual, and "A-5a" gives -5000 ms. The last
// character is cut off whatever it is, so a word without a state would lose a digit of its time.
// Words that do not end in v get the audible status, those that report an end included.
std::vector<DeviceEvent> recordsFrom(const QString &text)
{
    std::vector<DeviceEvent> records;
    for (const QString &word : text.split(QLatin1Char(' '), Qt::SkipEmptyParts)) {
        const char how = word.back().toLatin1();
        DeviceEvent record{.timeMs = word.midRef(1, word.size() - 2).toLongLong() * 1000,
                           .stateEnum = how == '.'   ? EventStateEnum::INACTIVE
                                        : how == '!' ? EventStateEnum::ONE_SHOT
                                        : how == '?' ? EventStateEnum::UNKNOWN
                                                     : EventStateEnum::ACTIVE,
                           .typeEnum = EventTypeEnum::ALARM,
                           .statusEnum = how == 'v' ? EventStatusEnum::VISUAL : EventStatusEnum::AUDIO};
        record.kind.value = word.front().unicode();
        records.push_back(std::move(record));
    }
    return records;
}

// Takes the end from durationMs(), so an event without length shows the same second twice, as in
// "C13-13". Times are cut to whole seconds.
QString textOf(const std::vector<DeviceEvent> &events)
{
    QStringList words;
    for (const DeviceEvent &event : events) {
        words << QStringLiteral("%1%2-%3")
                     .arg(QChar(static_cast<ushort>(event.kind.value)))
                     .arg(event.timeMs / 1000)
                     .arg((event.timeMs + event.durationMs()) / 1000);
    }
    return words.join(QLatin1Char(' '));
}

} // namespace

class EventPairingTest : public QObject {
    Q_OBJECT

private slots:
    void anAlarmThatIsSilencedBecomesTwoEvents()
    {
        auto records = recordsFrom(QStringLiteral("A0a A10v A20."));
        for (DeviceEvent &record : records)
            record.kind = eventKind(EventFamily::SpO2, EventMember::ALARM_LOW);
        const auto events = pairTavrekEvents(records, {.firstDateMs = 0, .lastDateMs = 100'000});
        QCOMPARE(events.size(), size_t(2));
        QCOMPARE(events[0].label(), QStringLiteral("SpO₂ Alarm Low Audible"));
        // The audible event ends 2 s before the visual one starts: 10 - 2 = 8 s. The last event
        // runs right up to its end record, 20 - 10 = 10 s.
        QCOMPARE(events[0].durationMs(), qint64(8000));
        QCOMPARE(events[1].label(), QStringLiteral("SpO₂ Alarm Low Visual"));
        QCOMPARE(events[1].durationMs(), qint64(10'000));
    }

    void tavrekRecordsBecomeEvents_data()
    {
        QTest::addColumn<QString>("records");
        QTest::addColumn<QString>("events");
        QTest::newRow("a change of status starts a new event") << "A10a A20v A30."
                                                               << "A10-18 A20-30";
        // Two seconds before the next start would be 9 s, which is before this event began, so its
        // end is held at 10 s.
        QTest::newRow("no event ends before it starts") << "A10a A11v A30."
                                                        << "A10-10 A11-30";
        QTest::newRow("the same status again changes nothing") << "A10a A14a A20."
                                                               << "A10-20";
        QTest::newRow("records out of order") << "A30. A10a"
                                              << "A10-30";
        QTest::newRow("an end without a start") << "A10."
                                                << "";
        // An event from before firstDateMs is dropped when its end is on record. The next row
        // shows that it is kept, with its start at -5 s, when it is still open.
        QTest::newRow("begun before the trend and ended in it") << "A-5a A20."
                                                                << "";
        QTest::newRow("begun before the trend and never ended") << "A-5a"
                                                                << "A-5-100";
        // The trend ends at 100 s, before this start, so the event gets no length instead of a
        // negative one.
        QTest::newRow("begun after the end of the trend") << "A101a"
                                                          << "A101-101";
        // The first unknown state closes the event at 20 s; the second finds nothing open and is
        // ignored.
        QTest::newRow("an unknown state ends") << "A10a A20? A30?"
                                               << "A10-20";
        // The result is ordered by start, so B comes before A. The one-shot needs no end record
        // and has no length.
        QTest::newRow("kinds are paired apart, one-shots not at all") << "B10a A12a B14. C13! A15."
                                                                      << "B10-14 A12-15 C13-13";
        // With equal starts the kind decides, which keeps the result independent of the order in
        // which the records came.
        QTest::newRow("open events of equal start by number") << "C10a A10a B10a"
                                                              << "A10-100 B10-100 C10-100";
    }
    void tavrekRecordsBecomeEvents()
    {
        QFETCH(QString, records);
        const auto events = pairTavrekEvents(recordsFrom(records), {.firstDateMs = 0, .lastDateMs = 100'000});
        QTEST(textOf(events), "events");
    }

    // Each by itself, and a docked monitor that recorded the patient for 50 s while the hub went on.
    void whatTwoDevicesReportIsOneEvent_data()
    {
        QTest::addColumn<QString>("docked");
        QTest::addColumn<QString>("hub");
        QTest::addColumn<QString>("events");
        // Taken alone these would be 10-20 and 12-30. They overlap, so they become one event from
        // the earliest start to the latest end.
        QTest::newRow("until both have ended it") << "A10a A20."
                                                  << "A12a A30."
                                                  << "A10-30";
        QTest::newRow("whoever ends it first") << "A10a A30."
                                               << "A12a A20."
                                               << "A10-30";
        // The hub has no start of its own before 20 s, so its end record does not close what the
        // docked monitor still reports.
        QTest::newRow("ended by one that did not report it") << "A10a A30."
                                                             << "A20."
                                                             << "A10-30";
        // Without an end record the event closes at recordingEndMs, here 50 s, and not at the end
        // of the trend.
        QTest::newRow("never ended") << "A10a A20a"
                                     << ""
                                     << "A10-50";
        QTest::newRow("ended after the last sample") << "A10a A51."
                                                     << ""
                                                     << "A10-51";
        // The docked event would close at 50 s, but the hub has reported the same kind since 40 s
        // and carries it on to 60 s.
        QTest::newRow("going on with the other device") << "A10a"
                                                        << "A40a A60."
                                                        << "A10-60";
        // Nothing is open between 50 and 60 s, so the hub's report is a second event. It runs to
        // the end of the trend, as the hub's records are given no recordingEndMs.
        QTest::newRow("begun anew with the other device") << "A10a"
                                                          << "A60a"
                                                          << "A10-50 A60-100";
    }
    void whatTwoDevicesReportIsOneEvent()
    {
        QFETCH(QString, docked);
        QFETCH(QString, hub);
        std::vector<DeviceEvent> records = recordsFrom(docked);
        for (DeviceEvent &record : records)
            record.recordingEndMs = 50'000;
        // The hub's records are appended behind the docked ones, so the list is not in order of
        // time and the pairing has to cope with that.
        for (DeviceEvent &record : recordsFrom(hub)) {
            record.isOfHub = true;
            records.push_back(record);
        }
        QTEST(textOf(pairTavrekEvents(records, {.firstDateMs = 0, .lastDateMs = 100'000})), "events");
    }

    void theLatestStatusOfAnInstantHolds()
    {
        // Of an event of the system. A parameter keeps the first one.
        const auto events = pairTavrekEvents(recordsFrom(QStringLiteral("A10a A10v A30.")),
                                             {.firstDateMs = {}, .lastDateMs = 100'000});
        // Both records are of 10 s, so the audible event ends where it starts and the visual one
        // runs on to 30 s.
        QCOMPARE(textOf(events), QStringLiteral("A10-10 A10-30"));
        QVERIFY(events.back().statusEnum == EventStatusEnum::VISUAL);
    }

    void sensorsThatShareANumberArePairedApart()
    {
        auto records = recordsFrom(QStringLiteral("A10a A20a A30. A600."));
        // All four records have the same number and differ only in this label. Paired by number
        // alone, the record at 20 s would count as a repetition, and the one at 30 s would end the
        // event of the first sensor.
        for (size_t i = 0; i < records.size(); ++i)
            records[i].kind.label = QLatin1String(i == 0 || i == 3 ? "OFF_SENSOR1" : "OFF_SENSOR2");
        QCOMPARE(textOf(pairTavrekEvents(records, {.firstDateMs = 0, .lastDateMs = 700'000})),
                 QStringLiteral("A10-600 A20-30"));
    }

    void qzEventsGetTheirMissingEnd()
    {
        std::vector<DeviceEvent> events = recordsFrom(QStringLiteral("C110a B20a A10a"));
        events[2].endDateMs = 12'000;
        // A keeps the end it was given, B is closed at the last date, and C, which starts after
        // that date, ends where it starts.
        QCOMPARE(textOf(closeQZEvents(events, 100'000)), QStringLiteral("A10-12 B20-100 C110-110"));

        // Of those that start together, a parameter lists the latest record first.
        Parameter param(*findSpec(ChannelConstants::CHANNEL_TANDEL_ID, TandelConstants::SPO2_ID));
        param.events = recordsFrom(QStringLiteral("B20a A10a C20a"));
        param.closeEvents(100'000);
        QCOMPARE(textOf(param.events), QStringLiteral("A10-100 C20-100 B20-100"));
    }

    void labelsTellStatusAndPayload_data()
    {
        QTest::addColumn<EventTypeEnum>("type");
        QTest::addColumn<EventStatusEnum>("status");
        QTest::addColumn<QString>("payload");
        QTest::addColumn<bool>("extended");
        QTest::addColumn<QString>("label");
        using enum EventTypeEnum;
        using enum EventStatusEnum;
        // Only an alarm with a status names it in the label, as this row and the next two show; a
        // payload follows in brackets.
        QTest::newRow("alarm") << ALARM << AUDIO << "85" << false << "SpO₂ Alarm Low Audible (85)";
        QTest::newRow("no status") << ALARM << NONE << "" << false << "SpO₂ Alarm Low";
        QTest::newRow("no alarm") << ALERT << AUDIO << "" << false << "SpO₂ Alarm Low";
        // An extended payload takes the place of the status. The blank at the end belongs to the
        // expected text.
        QTest::newRow("extended payload") << ALARM << AUDIO << "LSR" << true << "SpO₂ Alarm Low (LSR) ";
    }
    void labelsTellStatusAndPayload()
    {
        QFETCH(EventTypeEnum, type);
        QFETCH(EventStatusEnum, status);
        QFETCH(QString, payload);
        QFETCH(bool, extended);
        DeviceEvent event{
            .typeEnum = type, .statusEnum = status, .payload = payload, .hasExtendedPayload = extended};
        event.kind = eventKind(EventFamily::SpO2, EventMember::ALARM_LOW);
        QTEST(event.label(), "label");
    }

    void someKindsAndEventsOfPeopleReadOtherwise()
    {
        DeviceEvent admission{.payload = QStringLiteral("ROOM 12")};
        admission.kind = eventKind(EventFamily::System, EventMember::PATIENT_ADMIT_STATE);
        // This kind puts its payload behind a colon instead of in brackets.
        QCOMPARE(admission.label(), QStringLiteral("Patient Admitted: ROOM 12"));

        PlacedEvent manual{.eventTypeId = 100, .eventCategoryId = 200, .eventId = 302};
        manual.eventData = QStringLiteral("in the user's words");
        QCOMPARE(manual.label(), QStringLiteral("OR Routine Intubated"));
        // Without an event number the label falls back on the user's own text. It follows the
        // fields at each call, so changing the number is enough.
        manual.eventId = 0;
        QCOMPARE(manual.label(), manual.eventData);
    }
};

// Runs the slots under a QCoreApplication, so no display is needed. The .moc file has to be
// included because the Q_OBJECT class is defined in a source file.
QTEST_GUILESS_MAIN(EventPairingTest)
#include "EventPairingTest.moc"
