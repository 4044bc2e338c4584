/*
 * Checks the catalogue of events that people place by hand: its numbering, its texts, the choices
 * offered by care area and category, and the event kind made from an entry. The catalogue is read
 * through free functions and nothing is changed, so the tests do not depend on each other. Several
 * expectations are exact counts or positions, so adding, removing or moving an entry means
 * adapting them.
 */
#include "trend/catalogue/ManualEvents.h"

#include <QtTest>
#include <algorithm>

class ManualEventsTest : public QObject {
    Q_OBJECT

private slots:
    void numbersAndLabelsRunWithoutGap()
    {
        using namespace ExceptionConstants;
        const std::vector<ManualEventEnum> events = list<ManualEventEnum>();
        QCOMPARE(events.size(), size_t(119));
        QCOMPARE(events.front(), ManualEventEnum::UNKNOWN);
        // UNKNOWN takes index 0, so the event with the first number sits at index 1 and each later
        // one a place further.
        for (int number = MANUAL_EXCEPTION_START_ID; number <= MANUAL_EXCEPTION_END_ID; ++number)
            QCOMPARE(static_cast<int>(events[number - MANUAL_EXCEPTION_START_ID + 1]), number);
    }

    // The name of a row is also its expected text, read back by currentDataTag(), so renaming a
    // row changes what is tested.
    void textsNameCareAreaCategoryAndEvent_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<int>("category");
        QTest::addColumn<int>("event");
        QTest::newRow("OR Routine Miscellaneous") << 100 << 200 << 300;
        QTest::newRow("Vascular Interventional IAB Catheter Out / Off") << 102 << 202 << 389;
        // 342 and 398 are two events with different spellings, and each keeps its own.
        QTest::newRow("ICU Routine Enternal Feeding") << 101 << 200 << 342;
        QTest::newRow("NICU Routine Enteral Feeding") << 103 << 200 << 398;
        QTest::newRow("OR Interventional Decrease FiO2") << 100 << 202 << 417;
        // Numbers outside the catalogue still give a text: a care area reads "UNKNOWN", a category
        // or event "Unknown".
        QTest::newRow("UNKNOWN Routine Miscellaneous") << 104 << 200 << 300;
        QTest::newRow("ICU Unknown Unknown") << 101 << 203 << 418;
    }
    void textsNameCareAreaCategoryAndEvent()
    {
        QFETCH(int, type);
        QFETCH(int, category);
        QFETCH(int, event);
        QCOMPARE(getFormattedEventData(type, category, event), QString::fromUtf8(QTest::currentDataTag()));
    }

    void choicesComeByCareAreaAndCategory()
    {
        using enum ManualEventEnum;
        std::vector<size_t> sizes;
        std::vector<ManualEventEnum> offered;
        for (const ManualEventType &type : getManualEventTypeList()) {
            for (const ManualEventCategory &category : type.manualEventCategoryList) {
                const std::vector<ManualEventEnum> &events = category.manualEventEnumList;
                sizes.push_back(events.size());
                offered.insert(offered.end(), events.begin(), events.end());
            }
        }
        // One size for each category, listed care area by care area.
        QCOMPARE(sizes, (std::vector<size_t>{15, 7, 20, 7, 9, 24, 12, 9, 20, 10, 7, 23}));

        // Three events come from monitors only.
        std::vector<ManualEventEnum> neverOffered;
        // Goes through the enum in its own order, so UNKNOWN comes first in the result.
        for (const ManualEventEnum event : list<ManualEventEnum>()) {
            if (std::find(offered.begin(), offered.end(), event) == offered.end())
                neverOffered.push_back(event);
        }
        QCOMPARE(neverOffered, (std::vector{UNKNOWN, ENTERNAL_FEEDING, HEPARIN, DECREASE_FIO2}));

        const ManualEventType &operatingRoom = getManualEventTypeList().front();
        const std::vector<ManualEventEnum> &routine =
            operatingRoom.manualEventCategoryList.front().manualEventEnumList;
        QCOMPARE(operatingRoom.manualEventTypeEnum, ManualEventTypeEnum::OR);
        QCOMPARE(routine[7], OFF_CPB); // not in the order of the numbers
    }

    void manualEventsAreKindsOfEvent()
    {
        const EventKind kind = eventKind(ManualEventEnum::MISCELLANEOUS);
        // A manual event counts as the same kind as the generic one, although its label and family
        // are its own.
        QCOMPARE(kind, eventKind(EventFamily::Generic, EventMember::MANUAL_EVENT));
        QCOMPARE(kind.label, QStringLiteral("Miscellaneous"));
        QVERIFY(kind.family == EventFamily::ManualEvent);
        QVERIFY(!kind.isViewableOnScreen);
    }
};

QTEST_GUILESS_MAIN(ManualEventsTest)
#include "ManualEventsTest.moc"
