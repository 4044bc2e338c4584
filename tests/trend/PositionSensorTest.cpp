/*
 * Checks the parameter of the position sensor, whose samples pack an angle and a risk into one
 * number and whose device records become settings, zones, violations and acknowledgements. Samples
 * go through takeSample, which returns the angle and keeps the risk under the sample's time for
 * riskAt and the colours. Records are written as short texts, put into param.events and sorted out
 * by pairEvents, which has to run before settings, zones or decoded payloads can be read.
 * pairEvents moves settings and zones out of the event list into lists of their own, so what is
 * left there are the alarms.
 */
#include "trend/PositionSensor.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

using Orvane::Position;
// Lets violatedZonesAreNamedByTheMonitorMode_data use the vector as a column type.
Q_DECLARE_METATYPE(std::vector<Position>)

namespace {

// The end of the trend given to pairEvents; what is still open there ends at 100 s in the expected
// texts.
constexpr qint64 LAST_MS = 100'000;

// Ties the parameter to its catalogue entry so that each test can create a fresh one without
// arguments. The entry must exist, as the result of findSpec is dereferenced.
struct PositionParam : PositionParameter {
    PositionParam()
        : PositionParameter(*findSpec(ChannelConstants::CHANNEL_ORVANE_ID, OrvaneConstants::ARF_ID))
    {}
};

// Records as short texts: "S10:3" is a record of kind S at 10 s with the payload 3, and "S10." one that ends
// it, "S10?" one of an unknown state, which ends it too. S: a setting with this monitor mode, Z: restricted
// zones, V: restricted zone violated, T: turn due, A: turn due acknowledged, M: monitor presentation.
std::vector<DeviceEvent> recordsFrom(const QString &text)
{
    using namespace ExceptionConstants;
    // A letter that is missing here makes KINDS.at() below throw, so a mistyped record cannot pass
    // unnoticed.
    static const std::map<char, int> KINDS = {
        {'S', ORVANE_SETTINGS_ID}, {'Z', RESTRICTED_ZONES_ID},     {'V', RESTRICTED_ZONES_VIOLATED_ID},
        {'T', TURN_DUE_ID},        {'A', TURN_DUE_ACKNOWLEDGE_ID}, {'M', MONITOR_PRESENTATION_ID},
    };
    std::vector<DeviceEvent> records;
    for (const QString &word : text.split(QLatin1Char(' '), Qt::SkipEmptyParts)) {
        const bool isUnknown = word.endsWith(QLatin1Char('?'));
        const bool isEnd = word.endsWith(QLatin1Char('.'));
        // Splitting at the mark gives two parts in all three forms: "10:3" becomes "10" and "3",
        // "10." becomes "10" and an empty text. That is why parts[1] can be read without a check.
        const QStringList parts = word.mid(1).split(QLatin1Char(isUnknown ? '?' : isEnd ? '.' : ':'));
        const char kind = word.front().toLatin1();
        // A setting carries its monitor mode from bit 16 upwards, so "S10:3" gets the payload 3 <<
        // 16 = 196608. The other kinds take the payload as written.
        DeviceEvent record{.timeMs = parts[0].toLongLong() * 1000,
                           .stateEnum = isUnknown ? EventStateEnum::UNKNOWN
                                        : isEnd   ? EventStateEnum::INACTIVE
                                                  : EventStateEnum::ACTIVE,
                           .typeEnum = QByteArray("SZM").contains(kind) ? EventTypeEnum::MODIFIER
                                                                        : EventTypeEnum::ALARM,
                           .payload = kind == 'S' ? QString::number(parts[1].toInt() << 16) : parts[1],
                           .hasExtendedPayload = kind == 'V'};
        record.kind.value = KINDS.at(kind);
        records.push_back(record);
    }
    return records;
}

// A template because settings and restricted zones are different types that both have startTimeMs
// and endTimeMs.
template <class Period> QString periodText(const Period &period)
{
    return QStringLiteral("%1-%2").arg(period.startTimeMs / 1000).arg(period.endTimeMs / 1000);
}

} // namespace

class PositionSensorTest : public QObject {
    Q_OBJECT

private slots:
    void aSampleIsAnAngleAndARisk()
    {
        PositionParam param;
        // The low byte is the angle as a signed number and the next byte the risk: 0xEC is 236 -
        // 256 = -20, and 0x32 is 50.
        param.samples = {{2000, param.takeSample(2000, 0x32EC)}};
        QCOMPARE(param.samples[0].value, -20.0);
        QCOMPARE(param.riskAt(2000), std::optional(50));
        QCOMPARE(param.getColorPoints({param.samples})[0].color, quint32(220 << 16 | 211 << 8 | 43));

        // A value that does not fit 16 bits is not taken apart but returned as it is.
        QCOMPARE(param.takeSample(4000, 70'000), 70'000.0);
    }

    void risksStayWithTheirSamples()
    {
        PositionParam param;
        // A second sample of the same time replaces the risk of the first, so 12 and not 0 is
        // expected at 12 s.
        param.takeSample(12'000, 0); // replaced by another sensor's
        // The times are out of order on purpose: risks must be found however the samples came in.
        // The seconds go into the risk byte, so 12'000 gives 12 << 8, risk 12 at an angle of 0.
        for (const qint64 ms : {10'000, 12'000, 14'000, 20'000, 2000, 4000})
            param.takeSample(ms, static_cast<double>(ms / 1000 << 8));
        for (const qint64 ms : {2000, 4000, 10'000, 12'000, 14'000, 20'000})
            QCOMPARE(param.riskAt(ms), std::optional(static_cast<int>(ms / 1000)));
        // A risk holds for the exact time of its sample only; before, between and after the
        // samples there is none.
        for (const qint64 ms : {0, 6000, 16'000, 22'000})
            QCOMPARE(param.riskAt(ms), std::optional<int>());
        // A sample for which no risk is known gets the parameter's own colour.
        param.samples = {{6000, 0}};
        QCOMPARE(param.getColorPoints({param.samples})[0].color, param.color);
    }

    void risksHaveColours_data()
    {
        QTest::addColumn<int>("risk");
        QTest::addColumn<quint32>("color");
        QTest::newRow("none") << 0 << quint32(0x75CD24);
        QTest::newRow("end of green") << 35 << quint32(0x75CD24);
        // The colours blend between fixed points. From green at 35 to 220, 211, 43 at 50, a risk
        // of 45 is two thirds of the way: red is 117 + 103 * 2 / 3 = 186, rounded.
        QTest::newRow("green to yellow") << 45 << quint32(186 << 16 | 209 << 8 | 41);
        QTest::newRow("yellow to red") << 85 << quint32(216 << 16 | 106 << 8 | 23);
        QTest::newRow("highest") << 100 << quint32(178 << 16);
        // The risk is a whole byte and can exceed 100; it then keeps the colour of 100.
        QTest::newRow("beyond the scale") << 255 << quint32(178 << 16);
    }
    void risksHaveColours()
    {
        QFETCH(int, risk);
        QTEST(riskColor(risk), "color");
    }

    void theMonitorPresentationScalesTheChart()
    {
        PositionParam param;
        // 30 degrees to the left and 40 to the right, then no width to the left and 20 to the right.
        param.events = recordsFrom(QStringLiteral("M10:7720 M20. M20:20"));
        param.pairEvents({0, LAST_MS});
        param.samples = {{0, -15}, {16'000, -15}, {18'000, 10}, {20'000, -45}, {22'000, 10}};
        QStringList places;
        for (const Sample &point : param.calculatedPoints({param.samples}))
            places << QString::number(point.value);
        // Points are percentages of the width on their side. -15 of 30 is -50, also at 0 s, before
        // the first presentation; 10 is 25 of 40 degrees and later 50 of 20. -45 exceeds either
        // left width and is held at -100.
        QCOMPARE(places.join(QLatin1Char(' ')), QStringLiteral("-50 -50 25 -100 50"));
    }

    // Expected texts read mode@start-end, followed in square brackets by the zones within that
    // setting, each as bits@start-end.
    void settingsHoldTheirZones_data()
    {
        QTest::addColumn<QString>("records");
        QTest::addColumn<QString>("settings");
        QTest::newRow("the same setting goes on") << "S10:3 S20:3"
                                                  << "3@10-100";
        // An end followed by the same setting is bridged, so 3 runs on until 4 replaces it at 40
        // s.
        QTest::newRow("it goes on after an end") << "S10:3 S20. S30:3 S40:4"
                                                 << "3@10-40 4@40-100";
        // With no other setting to follow, the end record is passed over and the setting lasts to
        // the end of the trend.
        QTest::newRow("the last one stays") << "S10:3 S20."
                                            << "3@10-100";
        QTest::newRow("another one ends it") << "S10:3 S20:3 S30:4"
                                             << "3@10-30 4@30-100";
        // Here the end counts because another setting follows, which leaves the time from 20 to 30
        // s without one.
        QTest::newRow("unless it has ended") << "S10:3 S20. S30:4"
                                             << "3@10-20 4@30-100";
        QTest::newRow("an end without a start") << "S10. Z10. S20:3"
                                                << "3@20-100";
        // Equal zones in a row are joined, and unlike the last setting they do end at their end
        // record. A payload of 0 is an entry too, not a gap.
        QTest::newRow("zones") << "S10:3 Z20:1 Z30:1 Z40:5 Z50. Z60:0"
                               << "3@10-100[1@20-40 5@40-50 0@60-100]";
        // Zones older than the first setting are attached to it with their own times, even where
        // these lie before its start.
        QTest::newRow("zones before the first setting") << "Z0:1 Z5:2 S10:3"
                                                        << "3@10-100[1@0-5 2@5-100]";
        // A zone record that spans two settings is cut at the change, at 30 s, and appears under
        // both.
        QTest::newRow("zones go on under another setting") << "S10:3 Z20:1 S30:4 Z40:2"
                                                           << "3@10-30[1@20-30] 4@30-100[1@30-40 2@40-100]";
        // When both change at 30 s the old zones end with the old setting; the new one gets no
        // empty remainder of them.
        QTest::newRow("both change at once") << "S10:3 Z10:1 S30:4 Z30:2"
                                             << "3@10-30[1@10-30] 4@30-100[2@30-100]";
    }
    void settingsHoldTheirZones()
    {
        QFETCH(QString, records);
        PositionParam param;
        param.events = recordsFrom(records);
        param.pairEvents({0, LAST_MS});
        // Settings and zones have lists of their own, so nothing may be left among the events.
        QVERIFY(param.events.empty());

        QStringList settings;
        for (const OrvaneSetting &setting : param.orvaneSettingList) {
            QStringList zones;
            for (const RestrictedZones &record : setting.restrictedZones)
                zones << QStringLiteral("%1@%2").arg(record.zones.to_ulong()).arg(periodText(record));
            settings << QStringLiteral("%1@%2")
                            .arg(static_cast<int>(setting.monitorMode))
                            .arg(periodText(setting));
            if (!zones.empty())
                settings.back() += QStringLiteral("[%1]").arg(zones.join(QLatin1Char(' ')));
        }
        QTEST(settings.join(QLatin1Char(' ')), "settings");
    }

    void theLatestSettingIsInForce()
    {
        PositionParam param;
        param.events = recordsFrom(QStringLiteral("S10:3 S30:4"));
        param.pairEvents({0, LAST_MS});
        QVERIFY(!param.settingAt(9'000));
        QCOMPARE(param.settingAt(10'000), &param.orvaneSettingList[0]);
        // At 30 s the first setting ends and the second starts; the later one wins. Before the
        // first setting the result is null.
        QCOMPARE(param.settingAt(30'000), &param.orvaneSettingList[1]);
        QCOMPARE(param.settingAt(LAST_MS), &param.orvaneSettingList[1]);
    }

    void settingPayloadsAreDecoded()
    {
        PositionParam param;
        param.events = recordsFrom(QStringLiteral("S10:0 Z20:0"));
        // The two low bytes are the upright angle, 0x05 = 5, and the supine width, 0x14 = 20. Risk
        // duration and monitor mode come from the upper half.
        param.events[0].payload = QString::number(0x045B1405);
        // recordsFrom has no letter for this kind, so a zone record is turned into one.
        param.events[1].kind.value = ExceptionConstants::ORVANE_PRESENTATION_ZONE_ARRAY_1_ID;
        // As 32 bits, -2 is 0xFFFFFFFE, and the bytes are expected with the highest first.
        param.events[1].payload = QStringLiteral("-2"); // these are read as signed numbers
        param.pairEvents({0, LAST_MS});

        const OrvaneSetting &setting = param.orvaneSettingList.at(0);
        QCOMPARE(setting.riskFactorDuration, Orvane::RiskFactorDecayRate::OneHour);
        QCOMPARE(setting.monitorMode, Orvane::MonitorMode::HeatMap);
        QCOMPARE(setting.supineWidth, 20);
        QCOMPARE(setting.uprightAngle, 5);
        QCOMPARE(param.presentationArray1DataList.at(0).data,
                 (std::array<quint8, 4>{0xFF, 0xFF, 0xFF, 0xFE}));
    }

    void violatedZonesAreNamedByTheMonitorMode_data()
    {
        QTest::addColumn<QString>("records");
        QTest::addColumn<QString>("letters");
        QTest::addColumn<std::vector<Position>>("positions");
        using enum Position;
        // 5 sets bits 0 and 2. Without a setting these are L and R; with four sectors, further
        // down, bit 2 is SR, which counts as supine. The same payload thus means different zones
        // in different modes.
        QTest::newRow("no setting") << "V10:5 V20."
                                    << "LR" << std::vector{LEFT, RIGHT};
        QTest::newRow("ended by an unknown state") << "V10:5 V20?"
                                                   << "LR" << std::vector{LEFT, RIGHT};
        QTest::newRow("four sectors") << "S0:4 V10:5 V20."
                                      << "LSR" << std::vector{LEFT, SUPINE};
        QTest::newRow("six sectors, to the end")
            << "S0:6 V10:63"
            << "L2L1SLSRR1R2" << std::vector{LEFT, LEFT, SUPINE, SUPINE, RIGHT, RIGHT};
        // The mode in force up to the alarm's end decides, not the one at its start (6) nor the
        // one that begins just as it ends (6 again).
        QTest::newRow("set to four sectors until the alarm ends") << "S0:6 V10:5 S15:4 S20:6 V20."
                                                                  << "LSR" << std::vector{LEFT, SUPINE};
        QTest::newRow("unknown mode") << "S0:7 V10:5"
                                      << "" << std::vector<Position>();
    }
    void violatedZonesAreNamedByTheMonitorMode()
    {
        QFETCH(QString, records);
        PositionParam param;
        param.events = recordsFrom(records);
        param.pairEvents({0, LAST_MS});
        const DeviceEvent &event = param.events.at(0);
        // pairEvents has replaced the number in the payload by the letters of the zones; the
        // positions are kept beside it.
        QTEST(event.payload, "letters");
        QTEST(event.eventPayloadData->violatedPositions(), "positions");
    }

    void acknowledgementsFollowTheirAlarm_data()
    {
        QTest::addColumn<QString>("records");
        QTest::addColumn<QString>("acknowledgements");
        // An acknowledgement that starts while its alarm lasts is moved to 2 s after the alarm's
        // end: 20 + 2 = 22.
        QTest::newRow("moved behind the alarm") << "T10: A20: T20. A40."
                                                << "22-40";
        QTest::newRow("ended by an unknown state") << "T10: A15: T20. A40?"
                                                   << "22-40";
        // Moved to 22 s, only 2 s would be left until 24 s, so the acknowledgement is dropped.
        QTest::newRow("too little left") << "T10: A15: T20. A24."
                                         << "";
        // It ends at 18 s while the alarm lasts until 50 s, so nothing remains to be moved.
        QTest::newRow("over before the alarm") << "T10: A12: A18. T50."
                                               << "";
        // No alarm is on at 5 s, so the times stay as recorded.
        QTest::newRow("without an alarm") << "A5: A8. T10: T20."
                                          << "5-8";
    }
    void acknowledgementsFollowTheirAlarm()
    {
        QFETCH(QString, records);
        PositionParam param;
        param.events = recordsFrom(records);
        param.pairEvents({0, LAST_MS});
        QStringList acknowledgements;
        qint64 previousMs = 0;
        for (const DeviceEvent &event : param.events) {
            // Moving an acknowledgement changes its start, so this checks that the events are
            // still in order of time afterwards.
            QVERIFY(event.timeMs >= previousMs);
            previousMs = event.timeMs;
            if (event.kind.value == ExceptionConstants::TURN_DUE_ACKNOWLEDGE_ID)
                acknowledgements
                    << QStringLiteral("%1-%2").arg(event.timeMs / 1000).arg(*event.endDateMs / 1000);
        }
        QTEST(acknowledgements.join(QLatin1Char(' ')), "acknowledgements");
    }
};

QTEST_GUILESS_MAIN(PositionSensorTest)
#include "PositionSensorTest.moc"
