#include "trend/catalogue/EventKinds.h"

#include <QSet>
#include <QtTest>

Q_DECLARE_METATYPE(EventKind)

using enum EventFamily;
using enum EventMember;

namespace {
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

        const auto row = [](EventFamily family, EventMember member, int value, const char *label,
                            int priority = 0, quint32 color = COLOR_YELLOW, bool viewable = true) {
            QTest::newRow(label) << eventKind(family, member) << value << QString::fromUtf8(label) << priority
                                 << color << viewable;
        };
        row(ExceptionTypeEnum, LOW_CONFIDENCE, 101, "Low Confidence", 0, 0xCCCC00);
        row(ExceptionTypeEnum, INVALID, 102, "Invalid", 0, COLOR_RED);
        row(ExceptionTypeEnum, ALARM_HIGH, 105, "Alarm High", 0, COLOR_WHITE);
        row(ExceptionTypeEnum, SYSTEM_EVENT, 0, "System Event", 0, COLOR_WHITE, false);
        row(SystemExceptionEnum, SYSTEM_MODE, 1, "System Mode", 0, COLOR_WHITE, false);
        row(QZPulseOxExceptionEnum, OSTRANA_HALDEN, 102, "PulseOx: Ostrana Halden", 0, COLOR_WHITE);
        row(OrvaneExceptionEnum, TURN_DUE_ACKNOWLEDGE, 138, "Turn Due Acknowledged");
        row(OrvaneExceptionEnum, SENSOR_OFF, 114, "Sensor Off/Disconnected", 0, COLOR_YELLOW, false);
        row(SpO2ExceptionEnum, LOW_CONFIDENCE, 101, "Low SpO₂ VQS", 12);
        row(SpO2ExceptionEnum, INVALID, 102, "Invalid Functional SpO₂");
        row(SORRITExceptionEnum, TRENDING_DOWN, 106, "Sorrit Trending Down");
        row(BrennExceptionEnum, LOW_CONFIDENCE, 101, "Low Brenn VQS", 4);
        row(BrennExceptionEnum, STARTUP, 103, "Startup State");
        row(PIExceptionEnum, STARTUP, 103, "Pi Startup State");
        row(PIExceptionEnum, SMOOTH_STARTUP_STATE, 5, "Smooth Pi Startup State");
        row(CapnographyEtAA2ExceptionEnum, LOW_CONFIDENCE, 101, "Low EtAA₂ VQS");
        row(RegOxRSO2BaselineDeltaExceptionEnum, ALARM_HIGH, 105, "Δbase Alarm High");
        row(NiBPHRExceptionEnum, ALARM_LOW, 104, "PR Alarm Low");
        row(EcgHRExceptionEnum, ALARM_LOW, 104, "HR Alarm Low");
        row(TempExceptionEnum, LOW_BATTERY, 0, "Temperature Low Battery");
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
        const EventKind alarm = eventKind(RegOxRSO2ExceptionEnum, ALARM_LOW, 3);
        QCOMPARE(alarm.label, QStringLiteral("rSO₂ Alarm Low Sensor3"));
        QCOMPARE(alarm, eventKind(ExceptionTypeEnum, ALARM_LOW));
    }

    void exportsTreatSystemKindsApart()
    {
        const EventKind mode = eventKind(SystemExceptionEnum, SYSTEM_MODE);
        const EventKind admitted = eventKind(SystemExceptionEnum, PATIENT_ADMIT_STATE);
        QVERIFY(mode.isExportColumn && !mode.excludePayloadParentheses);
        QVERIFY(!admitted.isExportColumn && admitted.excludePayloadParentheses);
    }

    // A filter holds generic kinds and finds events by their number alone.
    void genericKindsSelectTheEventsOfEveryParameter()
    {
        const QSet<EventKind> filter{eventKind(ExceptionTypeEnum, ALARM_LOW),
                                     eventKind(ExceptionTypeEnum, SYSTEM_EVENT),
                                     eventKind(ExceptionTypeEnum, TEMP_FAH_ALARM_HIGH_SUSPENDABLE)};
        QVERIFY(filter.contains(eventKind(CapnographyEtCO2ExceptionEnum, ALARM_LOW)));
        QVERIFY(filter.contains(eventKind(TempExceptionEnum, FAH_ALARM_LOW_SUSPENDABLE)));
        QVERIFY(filter.contains(eventKind(NiBPTempExceptionEnum, FAH_ALARM_HIGH_SUSPENDABLE)));
        QVERIFY(filter.contains(eventKind(OrvaneExceptionEnum, LOW_BATTERY)));
        QVERIFY(!filter.contains(eventKind(TempExceptionEnum, FAH_ALARM_HIGH_SUSPENDABLE)));

        const EventKind admitted = eventKind(SystemExceptionEnum, PATIENT_ADMIT_STATE);
        QCOMPARE(eventKind(ZORBExceptionEnum, LOW_PERFUSION_INDEX), admitted);
        QVERIFY(!eventKind(ZORBExceptionEnum, LOW_PERFUSION_INDEX).equals(admitted));
    }

    void choicesComeInTheirOwnOrder()
    {
        QCOMPARE(numbers(list(ExceptionTypeEnum)), (std::vector<qint64>{300, 101, 102, 103, 104, 105, 106}));
        QCOMPARE(numbers(list(EcgHRExceptionEnum)),
                 (std::vector<qint64>{104, 105, 118, 120, 121, 124, 125, 123, 122, 126}));
        QCOMPARE(numbers(list(EcgRRExceptionEnum)), (std::vector<qint64>{104, 105, 119}));

        QCOMPARE(getByValue(ExceptionTypeEnum, 104)->label, QStringLiteral("Alarm Low"));
        QVERIFY(!getByValue(ExceptionTypeEnum, 134));
        QVERIFY(!getByValue(EcgHRExceptionEnum, 119));
        QCOMPARE(getByValue(EcgRRExceptionEnum, 119)->label, QStringLiteral("Apnea"));
    }

    void storedNamesLeadBackToTheirFamily()
    {
        for (int number = 0; number <= static_cast<int>(EcgRRExceptionEnum); ++number) {
            const auto family = static_cast<EventFamily>(number);
            QVERIFY2(familyFromName(familyName(family)) == family, qPrintable(familyName(family)));
        }
        QCOMPARE(familyName(ManualEvent), QStringLiteral("ManualEventEnum"));
        QVERIFY(!familyFromName(QStringLiteral("Anything")));
    }
};

QTEST_GUILESS_MAIN(EventKindsTest)
#include "EventKindsTest.moc"
