// Events on the trend screen: listed, flagged, and those of the user added, changed and deleted.
#include "TrendFixture.h"
#include "support/FullRecording.h"

// Drives the event list, the flags and the event editor of the trend screen without a window. One
// recording serves the whole run; before a test the remembered messages and forms are emptied and
// the list is opened, and afterwards the user's events are deleted and the recording is opened
// again, so that the screen reads the emptied tables. A test asks TrendEvents to add or edit,
// fills in the editor carried by the newest remembered form, calls that form's accepted function,
// and then reads list, flags and tables. The tests of sections and of times use a list or an
// editor of their own.
class TrendEventsTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        m_fixture.record(fullRecording({}));
        m_fixture.screen.setPlotWidth(600);
    }
    void init()
    {
        m_fixture.overlays.messages.clear();
        m_fixture.overlays.forms.clear();
        events().setListOpen(true);
    }
    void cleanup()
    {
        library().database.execute(QStringLiteral("DELETE FROM manual_event"));
        library().database.execute(QStringLiteral("DELETE FROM custom_event"));
        m_fixture.open();
    }

    void aTextOfTheUsersOwnIsAddedAtThePointer()
    {
        // Ten minutes and half a second into the recording. The odd 500 ms must come through the
        // editor into event_date_milliseconds unrounded.
        const qint64 time = start() + 600'500;
        // Two rounds with the same text and time: manual_event gets two rows, while the text
        // enters the custom events once and without its trailing blank.
        for (int i = 0; i < 2; ++i) {
            events().setListOpen(false);
            events().openMenu(1, 2, static_cast<double>(time));
            QCOMPARE(m_fixture.overlays.menu.at(0).text, QStringLiteral("Add Manual Event"));
            m_fixture.overlays.menu.at(0).chosen();
            QVERIFY(!editor().isReady());
            editor().setKind(static_cast<int>(ManualEventSourceEnum::Custom));
            editor().setText(" ");
            QVERIFY(!editor().isReady());
            editor().setText("Turned ");
            QVERIFY(editor().isReady());
            accept();
            QVERIFY(events().isListOpen());
        }
        const auto rows = library().database.getAllItems<ManualEventRow>();
        QCOMPARE(rows.size(), 2u);
        QCOMPARE(rows[1].event_id, std::optional<qint64>(418));
        QCOMPARE(rows[1].event_date_milliseconds, time);
        QCOMPARE(library().customEventRepo.getCustomEvents().size(), 1u);

        QCOMPARE(timesOf("Turned"), (std::vector<qint64>{time, time}));
        QCOMPARE(events().manualEventsAt(static_cast<double>(time)), (QStringList{"Turned", "Turned"}));
        QCOMPARE(flagsAt(time), 1);
        // Of two equal rows select() leaves the later one chosen, so the edit below moves one
        // event and the other stays behind with its flag.
        select("Turned");
        QCOMPARE(events().chosenFlag().toDouble(), static_cast<double>(time));
        QVERIFY(!events().highlighted().isValid());

        // One of the two moves, and takes a flag with it.
        events().editEvent();
        editor().change(static_cast<int>(PartOfTimeEnum::Minute), 5);
        accept();
        QCOMPARE(timesOf("Turned"), (std::vector<qint64>{time, time + 300'000}));
        QCOMPARE(flagsAt(time), 1);
        QCOMPARE(flagsAt(time + 300'000), 1);
        QCOMPARE(events().chosenFlag().toDouble(), static_cast<double>(time + 300'000)); // still chosen
        events().deleteEvent();
        QCOMPARE(flagsAt(time + 300'000), 0);
        QCOMPARE(flagsAt(time), 1);
        QVERIFY(!events().canChange());
    }

    void anEventOutOfSightComesIntoSight()
    {
        TimeAxis &axis = *m_fixture.screen.timeAxis();
        // Only the first minute is in sight, so an event thirty minutes on lies outside. Storing
        // it must move the axis there and choose its row.
        axis.show(axis.from(), axis.from() + 60'000);
        events().addEvent();
        editor().change(static_cast<int>(PartOfTimeEnum::Minute), 30);
        editor().setKind(static_cast<int>(ManualEventSourceEnum::Custom));
        editor().setText("Turned");
        accept();
        const qint64 time = start() + 1'800'000;
        QVERIFY(axis.span().startMs < time && time < axis.span().endMs);
        QVERIFY(events().canChange());
        QCOMPARE(events().list()->selected()->timeMs, time);
    }

    void whatWasEnteredSurvivesAFailure()
    {
        events().addEvent();
        QCOMPARE(editor().enteredEvent().timeMs, start());
        editor().setTypeIndex(1);
        editor().setCategoryIndex(0);
        // A type and a category are not enough; the form can be accepted once an event is picked
        // from them.
        QVERIFY(!editor().isReady());
        editor().setEventIndex(2);
        const QString event = editor().enteredEvent().label();
        // Without its table the event cannot be stored. accept() then leaves one message and a
        // second form, and as editor() reads the newest form, the label compared below is the one
        // handed on to it.
        library().database.execute(QStringLiteral("ALTER TABLE manual_event RENAME TO gone"));
        accept();
        QCOMPARE(m_fixture.overlays.messages.size(), 1u);
        QCOMPARE(m_fixture.overlays.forms.size(), 2u);
        library().database.execute(QStringLiteral("ALTER TABLE gone RENAME TO manual_event"));
        QCOMPARE(editor().enteredEvent().label(), event);
        accept();
        QCOMPARE(timesOf(event), std::vector<qint64>{start()});

        select(event);
        events().editEvent();
        QCOMPARE(editor().eventIndex(), 2);
        // The row disappears while its form is open. Storing the change and deleting the event
        // must both be answered with a message, which takes the count from 1 to 2 and then to 3.
        library().database.execute(QStringLiteral("DELETE FROM manual_event"));
        accept();
        QCOMPARE(m_fixture.overlays.messages.size(), 2u);
        events().deleteEvent();
        QCOMPARE(m_fixture.overlays.messages.size(), 3u);
        QCOMPARE(timesOf(event), std::vector<qint64>());
    }

    void theListHoldsTheChannelsEventsAndTheManualOnesInSight()
    {
        // Rows without an event are the headings of days and are not counted. A null ofDevice
        // marks an event that was placed by hand.
        const auto countOf = [this](bool areOfDevice) {
            return std::ranges::count_if(events().list()->rows(), [=](const EventListRow &row) {
                return row.event && (row.event->ofDevice != nullptr) == areOfDevice;
            });
        };
        const auto alarms = countOf(true);
        QCOMPARE(alarms, 6);
        QCOMPARE(countOf(false), 2); // placed on the device
        QCOMPARE(events().flags()->rowCount(), 2);

        // Row 0 is the heading of the day, so the first event is in row 1.
        select(events().list()->rows()[1].event->description);
        const auto highlighted = events().highlighted().value<HighlightedEvent>();
        const Channel *channel =
            m_fixture.model.trend->channelDataMap.channels.find(m_fixture.screen.charts()->channelId());
        QVERIFY(channel->findParam(highlighted.paramId));
        QVERIFY(!events().canChange());
        // For an event of the device both calls must do nothing at all: no form opens and no
        // message appears.
        events().editEvent();
        events().deleteEvent();
        QVERIFY(m_fixture.overlays.forms.empty() && m_fixture.overlays.messages.empty());

        // The spy has to exist before the axis moves. The list is compared only after
        // chosenChanged has arrived, because it does not follow the axis at once.
        QSignalSpy rested(&events(), &TrendEvents::chosenChanged);
        const auto from = static_cast<double>(start());
        m_fixture.screen.timeAxis()->show(from, from + 60'000);
        QVERIFY(rested.wait());
        QCOMPARE(countOf(true), alarms);
        QCOMPARE(countOf(false), 0);
        QVERIFY(events().hasChosen());

        TimeAxis &axis = *m_fixture.screen.timeAxis();
        select(events().list()->rows()[1].event->description);
        const qint64 alarm = events().list()->selected()->timeMs;
        QVERIFY(axis.span().startMs < alarm && alarm < axis.span().endMs); // it came into sight
        // Bringing the alarm into sight shifts the span but keeps the zoom of one minute.
        QCOMPARE(axis.span().endMs - axis.span().startMs, 60'000);

        m_fixture.screen.setCurrentChannel(1);
        QVERIFY(!events().hasChosen());
        m_fixture.screen.editing()->open();
        QVERIFY(!events().isListOpen());
        m_fixture.screen.editing()->cancel();

        events().setListOpen(true);
        m_fixture.screen.close();
        QVERIFY(!events().isListOpen());
        QCOMPARE(events().list()->rowCount() + events().flags()->rowCount(), 0);
    }

    // An alarm of four minutes, and the crop begins in its second.
    void whatWentOnWhenTheCropBeganIsListed()
    {
        TrendEditing &editing = *m_fixture.screen.editing();
        const qint64 cropMs = start() + 38 * 60'000;
        editing.open();
        editing.select(static_cast<double>(cropMs), static_cast<double>(cropMs + 600'000));
        editing.crop();
        // Opening the editing closes the list, so it has to be opened again to show the events of
        // the cropped range.
        events().setListOpen(true);
        const ListedEvent &alarm = *events().list()->rows().at(1).event;
        QVERIFY2(alarm.description.startsWith("SpO₂ Alarm Low"), qPrintable(alarm.description));
        QVERIFY(alarm.timeMs < cropMs);
        select(alarm.description);
        const auto highlighted = events().highlighted().value<HighlightedEvent>();
        // The alarm's own time lies before the crop and has no place on the charts, so the
        // highlight is held at the first millisecond of the crop.
        QCOMPARE(highlighted.time, static_cast<double>(cropMs)); // at the edge of the charts
        editing.cancel();
    }

    void linesStayAsTheUserChose()
    {
        QVERIFY(!events().areLinesShown());
        events().showLines(true);
        m_fixture.open();
        QVERIFY(events().areLinesShown());
        // The choice outlives a reopening, and the fixture is shared, so the test puts it back
        // itself.
        events().showLines(false);
    }

    void sectionsAreDaysInTheOrderOfTheList()
    {
        const auto event = [](int day, int second, const char *text) {
            return ListedEvent(PlacedEvent{.timeMs = datetimeMillis(QDate(2024, 3, day), QTime(0, 0, second)),
                                           .eventData = text});
        };
        TrendEventList list;
        // Writes the rows as one line: a heading as date and number of events, an event as its
        // text. A closed section keeps its number but shows no texts.
        const auto shown = [&list] {
            QStringList texts;
            for (const EventListRow &row : list.rows())
                texts += row.event ? row.event->description
                                   : QStringLiteral("%1:%2").arg(row.date).arg(row.eventCount);
            return texts.join(' ');
        };
        list.setEvents({event(6, 1, "c"), event(5, 2, "b"), event(5, 1, "d"), event(5, 3, "a")},
                       DateTimeFormatter());
        QCOMPARE(shown(), QStringLiteral("3/5/24:3 d b a 3/6/24:1 c"));
        // Rows include headings: 0 is March 5th, then come d, b and a, so row 2 is b.
        // toggleSection() counts sections instead; closing section 1, March 6th, changes rows
        // below b only, and the selection stays at 2.
        list.select(2);
        list.toggleSection(1);
        QCOMPARE(shown(), QStringLiteral("3/5/24:3 d b a 3/6/24:1"));
        QCOMPARE(list.selectedRow(), 2);
        list.toggleSection(0);
        QCOMPARE(shown(), QStringLiteral("3/5/24:3 3/6/24:1"));
        QVERIFY(!list.selected()); // out of sight
        // A section is a run of neighbours of the same day. By text the order is a, b of the 5th,
        // c of the 6th and d of the 5th, so the 5th gets two headings with counts of their own.
        // The sections closed before are open again.
        list.sortBy(TrendEventList::Description, 0);
        QCOMPARE(shown(), QStringLiteral("3/5/24:2 a b 3/6/24:1 c 3/5/24:1 d"));
        list.toggleSection(2);
        QCOMPARE(shown(), QStringLiteral("3/5/24:2 a b 3/6/24:1 c 3/5/24:1"));
        // With equal durations the time decides, here the latest first: c on the 6th, then a, b
        // and d at seconds 3, 2 and 1.
        list.sortBy(TrendEventList::Duration, 1); // all have none
        QCOMPARE(shown(), QStringLiteral("3/6/24:1 c 3/5/24:3 a b d"));
    }

    void theTimeStaysWithinTheRecording()
    {
        using enum PartOfTime::Enum;
        const auto at = [](int day, int hour, int minute = 0, int second = 0) {
            return datetimeMillis(QDate(2024, 3, day), QTime(hour, minute, second));
        };
        ManualEventEditor form(library(), m_fixture.overlays);
        const auto change = [&](PartOfTimeEnum part, int steps) {
            form.change(static_cast<int>(part), steps);
            return form.enteredEvent().timeMs;
        };
        const auto values = [&](PartOfTimeEnum part) { return form.values(static_cast<int>(part)); };
        const auto choose = [&](PartOfTimeEnum part, const QString &value) {
            // A text that is not offered gives the index -1, and setValue() must then leave the
            // time alone, as "none" shows below.
            form.setValue(static_cast<int>(part), values(part).indexOf(value));
            return form.enteredEvent().timeMs;
        };
        // Three hours around midnight.
        form.edit({.timeMs = at(5, 23, 10, 30) + 500}, {at(5, 23, 5), at(6, 2, 4, 58)},
                  DateTimeFormatter({DateFormatEnum::MM_DD_YYYY, TimeFormatEnum::TwelveHour}));
        QCOMPARE(values(Date), (QStringList{"03/05/2024", "03/06/2024"}));
        QCOMPARE(values(Hour), QStringList{"11 PM"});
        QCOMPARE(values(Minute).first(), QStringLiteral("05"));
        QCOMPARE(values(Minute).last(), QStringLiteral("59"));
        QCOMPARE(values(Second).size(), 60);
        QCOMPARE(choose(Minute, "07"), at(5, 23, 7, 30) + 500);
        // The time of day is kept where it can be: 23:07:30.5 on the 6th would be past the end, so
        // the result is held at 2:04:58.
        QCOMPARE(choose(Date, "03/06/2024"), at(6, 2, 4, 58)); // the last sample
        QCOMPARE(values(Hour), (QStringList{"12 AM", "1 AM", "2 AM"}));
        QCOMPARE(values(Minute).last(), QStringLiteral("04"));
        QCOMPARE(values(Second).last(), QStringLiteral("58"));
        QCOMPARE(choose(Hour, "1 AM"), at(6, 1, 4, 58));
        QCOMPARE(choose(Hour, "none"), at(6, 1, 4, 58));
        // Five hours on would be 6:04:58, which is held at the end again.
        QCOMPARE(change(Hour, 5), at(6, 2, 4, 58));
        // Steps carry into the larger parts: 59 seconds before 2:04:58 is 2:03:59.
        QCOMPARE(change(Second, -59), at(6, 2, 3, 59));
        // 2:03:59 on the 5th lies before the recording, so its start at 23:05 is taken.
        QCOMPARE(change(Date, -1), at(5, 23, 5));

        const qint64 endOfCrop = at(6, 2, 5);
        form.edit({.timeMs = endOfCrop, .manualEventId = 1}, {at(5, 23, 5), endOfCrop - 2000},
                  DateTimeFormatter());
        // This stored event lies two seconds after the range. Merely opening it must not pull it
        // to 2:04:58.
        QCOMPARE(form.enteredEvent().timeMs, endOfCrop);
    }

    void daysAreThoseOfTheCalendar()
    {
        qputenv("TZ", "Europe/Berlin"); // its clocks went forward on the 31st
        // Makes the C library take up the changed variable.
        tzset();
        const auto noon = [](int day) { return datetimeMillis(QDate(2024, 3, day), QTime(12, 0)); };
        ManualEventEditor form(library(), m_fixture.overlays);
        form.edit({.timeMs = noon(30)}, {noon(29), noon(31) + 3'600'000}, DateTimeFormatter());
        QCOMPARE(form.values(0).size(), 3);
        // The night to the 31st is an hour short. Adding 24 hours would give 13:00, still inside
        // the range and so not corrected by it; a step of one calendar day gives noon.
        form.change(0, 1);
        QCOMPARE(form.enteredEvent().timeMs, noon(31));

        // They went back on October 27th at 3:00. The recording began at 2:10, the second time.
        const qint64 three = datetimeMillis(QDate(2024, 10, 27), QTime(3, 0));
        form.edit({.timeMs = three + 1'800'000}, {three - 3'000'000, three + 7'200'000}, DateTimeFormatter());
        form.setValue(static_cast<int>(PartOfTimeEnum::Hour), 0);
        // From 3:30 the hour goes to 2, and 2:30 happened twice that night. The first lies 90
        // minutes before three and precedes the recording, so the second, 30 minutes before three,
        // is meant.
        QCOMPARE(form.enteredEvent().timeMs, three - 1'800'000);
        qunsetenv("TZ");
        tzset();
    }

private:
    TrendEvents &events() { return *m_fixture.screen.events(); }
    DataLibrary &library() { return m_fixture.model.library; }
    // Belongs to the newest form. A failed accept() adds another form, so the editor has to be
    // asked for anew afterwards.
    ManualEventEditor &editor()
    {
        return *qobject_cast<ManualEventEditor *>(
            m_fixture.overlays.forms.back().properties["editor"].value<QObject *>());
    }
    // The function is copied out first, because a failure adds a form to the same container while
    // it is still running.
    void accept()
    {
        const std::function<void()> accepted = m_fixture.overlays.forms.back().accepted;
        accepted();
    }
    // The beginning of the whole recording, whatever part of it the axis shows.
    qint64 start() { return m_fixture.screen.timeAxis()->limits().startMs; }

    // Finds listed rows only: an event placed by hand that is out of sight is missing here.
    std::vector<qint64> timesOf(const QString &description)
    {
        std::vector<qint64> times;
        for (const EventListRow &row : events().list()->rows()) {
            if (row.event && row.event->description == description)
                times.push_back(row.event->timeMs);
        }
        return times;
    }
    // Goes on after a match, so later ones replace earlier ones. Without a match the former choice
    // stays.
    void select(const QString &description) // the last one
    {
        for (int row = 0; row < events().list()->rowCount(); ++row) {
            const ListedEvent *event = events().list()->rows()[row].event;
            if (event && event->description == description)
                events().list()->select(row);
        }
    }
    // Compares the exact millisecond. Events at the same time share one flag, hence 1 for two of
    // them.
    qint64 flagsAt(qint64 ms)
    {
        return std::ranges::count(events().flags()->rows(), ms, &ManualEventFlag::timeMs);
    }

    TrendFixture m_fixture;
};

// No window is opened, so an application without a GUI is enough.
QTEST_GUILESS_MAIN(TrendEventsTest)
#include "TrendEventsTest.moc"
