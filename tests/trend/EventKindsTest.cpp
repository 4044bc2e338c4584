/*
 * Checks the kinds of events, each made from a family and a member. The family decides on label,
 * priority and colour, while the number is what stored events are matched by: the same number can
 * occur in several families, and == looks at it alone. On this rest the filters, which hold
 * generic kinds and find the events of any parameter. Further tests cover the lists of choices,
 * the lookup by number and the stored names of the families.
 */
#include "trend/catalogue/EventKinds.h"

#include <QSet>
#include <QtTest>

// Lets a kind be the value of a table column, as the first test needs it.
Q_DECLARE_METATYPE(EventKind)

using enum EventFamily;
using enum EventMember;

namespace {
// Reduces kinds to their numbers, so a failed comparison of lists depends on choice and order
// only.
std::vector<qint64> numbers(const std::vector<EventKind> &kinds)
{
    std::vector<qint64> values;
    for (const EventKind &kind : kinds)
        values.push_back(kind.value);
    return values;
}
} // namespace

class EventKindsTest : public QObject {
    Q_OBJECT

private slots:
    void kindsReadAndLookAsTheirFamilyDemands_data()
    {
        QTest::addColumn<EventKind>("kind");
        QTest::addColumn<int>("value");
        QTest::addColumn<QString>("label");
        QTest::addColumn<int>("priority");
        QTest::addColumn<quint32>("color");
        QTest::addColumn<bool>("isViewableOnScreen");

        // The defaults are those of an ordinary parameter alarm: priority 0, yellow and shown on
        // screen. A row spells out only what departs from them. Its label also names it in the
        // output.
        const auto row = [](EventFamily family, EventMember member, int value, const char *label,
                            int priority = 0, quint32 color = COLOR_YELLOW, bool viewable = true) {
            QTest::newRow(label) << eventKind(family, member) << value << QString::fromUtf8(label) << priority
                                 << color << viewable;
        };
        row(Generic, LOW_CONFIDENCE, 101, "Low Confidence", 0, 0xCCCC00);
        row(Generic, INVALID, 102, "Invalid", 0, COLOR_RED);
        row(Generic, ALARM_HIGH, 105, "Alarm High", 0, COLOR_WHITE);
        row(Generic, SYSTEM_EVENT, 0, "System Event", 0, COLOR_WHITE, false);
        row(System, SYSTEM_MODE, 1, "System Mode", 0, COLOR_WHITE, false);
        // The number 102 means "Invalid" in the generic family above, so a number can be read only
        // together with its family.
        row(QZPulseOx, OSTRANA_HALDEN, 102, "PulseOx: Ostrana Halden", 0, COLOR_WHITE);
        row(Orvane, TURN_DUE_ACKNOWLEDGE, 138, "Turn Due Acknowledged");
        row(Orvane, SENSOR_OFF, 114, "Sensor Off/Disconnected", 0, COLOR_YELLOW, false);
        // The same member has another priority in each of these families: 12 here, 4 for Brenn and
        // 0 for EtAA₂.
        row(SpO2, LOW_CONFIDENCE, 101, "Low SpO₂ VQS", 12);
        row(SpO2, INVALID, 102, "Invalid Functional SpO₂");
        row(SORRIT, TRENDING_DOWN, 106, "Sorrit Trending Down");
        row(Brenn, LOW_CONFIDENCE, 101, "Low Brenn VQS", 4);
        row(Brenn, STARTUP, 103, "Startup State");
        row(PI, STARTUP, 103, "Pi Startup State");
        row(PI, SMOOTH_STARTUP_STATE, 5, "Smooth Pi Startup State");
        row(CapnographyEtAA2, LOW_CONFIDENCE, 101, "Low EtAA₂ VQS");
        row(RegOxRSO2BaselineDelta, ALARM_HIGH, 105, "Δbase Alarm High");
        // The label follows the source of the rate: from blood pressure it reads PR, from the ECG
        // it reads HR.
        row(NiBPHR, ALARM_LOW, 104, "PR Alarm Low");
        row(EcgHR, ALARM_LOW, 104, "HR Alarm Low");
        row(Temp, LOW_BATTERY, 0, "Temperature Low Battery");
    }
    void kindsReadAndLookAsTheirFamilyDemands()
    {
        QFETCH(EventKind, kind);
        QTEST(int(kind.value), "value");
        QTEST(kind.label, "label");
        QTEST(kind.priority, "priority");
        QTEST(kind.color, "color");
        QTEST(kind.isViewableOnScreen, "isViewableOnScreen");
    }

    void alarmsOfOneSensorNameIt()
    {
        // The third argument is the number of the sensor. It goes into the label only, so the
        // alarm still equals the generic one and is found by the same filter.
        const EventKind alarm = eventKind(RegOxRSO2, ALARM_LOW, 3);
        QCOMPARE(alarm.label, QStringLiteral("rSO₂ Alarm Low Sensor3"));
        QCOMPARE(alarm, eventKind(Generic, ALARM_LOW));
    }

    // The two flags are opposite in these kinds: one has a column of its own in exports, the other
    // has none and its payload is written without parentheses.
    void exportsTreatSystemKindsApart()
    {
        const EventKind mode = eventKind(System, SYSTEM_MODE);
        const EventKind admitted = eventKind(System, PATIENT_ADMIT_STATE);
        QVERIFY(mode.isExportColumn && !mode.excludePayloadParentheses);
        QVERIFY(!admitted.isExportColumn && admitted.excludePayloadParentheses);
    }

    // A filter holds generic kinds and finds events by their number alone.
    void genericKindsSelectTheEventsOfEveryParameter()
    {
        // The set finds a kind only if its hash leaves out the family just as == does. A hash that
        // included the label or family would make the lookups below fail.
        const QSet<EventKind> filter{eventKind(Generic, ALARM_LOW), eventKind(Generic, SYSTEM_EVENT),
                                     eventKind(Generic, TEMP_FAH_ALARM_HIGH_SUSPENDABLE)};
        QVERIFY(filter.contains(eventKind(CapnographyEtCO2, ALARM_LOW)));
        QVERIFY(filter.contains(eventKind(Temp, FAH_ALARM_LOW_SUSPENDABLE)));
        QVERIFY(filter.contains(eventKind(NiBPTemp, FAH_ALARM_HIGH_SUSPENDABLE)));
        // Matched by the generic system event, as both have the number 0.
        QVERIFY(filter.contains(eventKind(Orvane, LOW_BATTERY)));
        // The member of the same name in the NiBPTemp family was found above. Its number differs
        // from the one in this family, so equal names don't mean equal events.
        QVERIFY(!filter.contains(eventKind(Temp, FAH_ALARM_HIGH_SUSPENDABLE)));

        const EventKind admitted = eventKind(System, PATIENT_ADMIT_STATE);
        // Two unrelated kinds that happen to share a number are equal for ==. Code that has to
        // tell them apart needs equals().
        QCOMPARE(eventKind(ZORB, LOW_PERFUSION_INDEX), admitted);
        QVERIFY(!eventKind(ZORB, LOW_PERFUSION_INDEX).equals(admitted));
    }

    void choicesComeInTheirOwnOrder()
    {
        // The order is set by hand and not by number: 300 comes first here, and 123 comes before
        // 122 below. Sorting these lists would change the order of the choices.
        QCOMPARE(numbers(list(Generic)), (std::vector<qint64>{300, 101, 102, 103, 104, 105, 106}));
        QCOMPARE(numbers(list(EcgHR)),
                 (std::vector<qint64>{104, 105, 118, 120, 121, 124, 125, 123, 122, 126}));
        QCOMPARE(numbers(list(EcgRR)), (std::vector<qint64>{104, 105, 119}));

        QCOMPARE(getByValue(Generic, 104)->label, QStringLiteral("Alarm Low"));
        QVERIFY(!getByValue(Generic, 134));
        // The lookup stays within its family: 119 is known to EcgRR, but not to EcgHR.
        QVERIFY(!getByValue(EcgHR, 119));
        QCOMPARE(getByValue(EcgRR, 119)->label, QStringLiteral("Apnea"));
    }

    void storedNamesLeadBackToTheirFamily()
    {
        // Relies on the families being numbered without gaps from 0 to EcgRR. One added behind
        // EcgRR would not be covered until this limit is moved.
        for (int number = 0; number <= static_cast<int>(EcgRR); ++number) {
            const auto family = static_cast<EventFamily>(number);
            QVERIFY2(familyFromName(familyName(family)) == family, qPrintable(familyName(family)));
        }
        // The stored name can differ from the one in the code, so renaming a family in the code
        // must leave this text as it is.
        QCOMPARE(familyName(ManualEvent), QStringLiteral("ManualEventEnum"));
        QVERIFY(!familyFromName(QStringLiteral("Anything")));
    }
};

QTEST_GUILESS_MAIN(EventKindsTest)
#include "EventKindsTest.moc"
