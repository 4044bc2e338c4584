/*
 * Checks how decodeSpotCheck() turns the payload bytes of one record into a typed check with its
 * parameters. Builders such as vitalSignsPayload() make the bytes, decode() adds a fixed record
 * header and casts the result to the expected check, and shown() reduces a parameter to the text
 * to compare. The tests go through vital signs, Zorb, newborn screening and Zazudav in turn,
 * covering scaling, invalid values, derived limits and times out of range. At the end each kind of
 * payload is cut byte by byte to prove that it is refused.
 */
#include "trenddb/SpotCheckPayloads.h"
#include "foundation/ByteReader.h"
#include "foundation/NumberText.h"
#include "support/SessionRecordFile.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>
#include <cmath>

using namespace ChannelConstants;
using namespace SpotCheckConstants;
using namespace TandelConstants;
using enum TrendDBDataTypeEnum;

namespace {
constexpr qint64 TIME = 1'600'000'000'000;

// Returns null if the decoder makes a check of another type than Check; most callers dereference
// the result directly, so such a mismatch would crash the test. An exception from the decoder
// passes through, which shortPayloadsAreRefused() relies on.
template <class Check>
std::shared_ptr<const Check> decode(quint32 infoType, const QByteArray &payload,
                                    const std::vector<CustomManualParameter> &manualParameters = {})
{
    const SpotCheckHeader record{{infoType, 0x10206000, SPOTCHECK_PAYLOAD_VER}, TIME, {}};
    // The bytes are viewed as unsigned, so that 0xFF reads as 255 and not as a negative char. The
    // span owns nothing and relies on the payload to outlive the call.
    const std::span bytes(reinterpret_cast<const uchar *>(payload.constData()), size_t(payload.size()));
    return std::dynamic_pointer_cast<const Check>(decodeSpotCheck(record, bytes, manualParameters));
}

// "--", or the one value of a parameter as screens write it.
QString shown(const Parameter *param)
{
    // The order of the tests matters: a missing parameter differs from one that is there without a
    // value, and an invalid one may have no sample to look at.
    if (!param)
        return QStringLiteral("absent");
    if (param->hasInvalidPoints)
        return QStringLiteral("--");
    // Trends with several samples, or a sample at another time, end here, so a wrong time shows up
    // as a failed comparison even if the value is right.
    if (param->samples.size() != 1 || param->samples.front().ms != TIME)
        return QStringLiteral("not one value at the time of the check");
    const double value = param->samples.front().value;
    // A text value, such as the "E" of a character, goes before the number. Whole values are
    // written without decimals.
    return param->textValue.value_or(param->hasWholeValues ? QString::number(value, 'f', 0)
                                                           : numberText(value));
}
} // namespace

class SpotCheckPayloadsTest : public QObject {
    Q_OBJECT

private slots:
    void vitalSignIsScaledByItsType_data()
    {
        QTest::addColumn<QByteArray>("payload");
        QTest::addColumn<QString>("value");
        // Stores the same parameter under different types, so that only the scaling differs
        // between the rows: 375 in tenths becomes 37.5, and 1234 in thousandths becomes 1.234.
        const auto score = [](TrendDBDataTypeEnum type, double stored) {
            return vitalSignsPayload({{"EWS", {storedAs(type, warningScore(stored))}}});
        };
        QTest::newRow("whole") << score(UINT16, 98) << "98";
        QTest::newRow("negative") << score(INT8, -3) << "-3";
        QTest::newRow("tenths") << score(UFIXED32_10, 375) << "37.5";
        QTest::newRow("thousandths") << score(UFIXED32_1000, 1234) << "1.234";
        // 36.5 is exact in binary, so this is a true tie between 36 and 37, and the even number
        // wins.
        QTest::newRow("real, tie to even") << score(FLOAT, 36.5) << "36";
        QTest::newRow("real without a value") << score(FLOAT, std::nan("")) << "--";
        QTest::newRow("character") << score(CHAR, 'E') << "E";
        QTest::newRow("no character") << score(CHAR, 0) << "--";
        QTest::newRow("not measured") << score(ERROR, 0) << "--";
        QByteArray flagged = score(UFIXED32_10, 375);
        // With a single sign in the payload, its type is the last byte. Setting bits 4 and 7 must
        // not change how the type is read.
        flagged.back() = static_cast<char>(flagged.back() | 0x90);
        QTest::newRow("upper bits beside the type") << flagged << "37.5";
        const StoredVitalSign nothing = storedAs(ERROR, warningScore(0));
        // An empty try must neither block the value that follows it nor wipe out the one before
        // it.
        QTest::newRow("measured at the second try")
            << vitalSignsPayload({{"EWS", {nothing, warningScore(3), nothing}}}) << "3";
    }
    void vitalSignIsScaledByItsType()
    {
        QFETCH(QByteArray, payload);
        const auto check = decode<VitalSignSpotCheck>(VITAL_SIGN_SPOTCHECK_INFO_TYPE, payload);
        QTEST(shown(check->findParam(CHANNEL_EWS_ID, EwsConstants::SCORE_ID)), "value");
    }

    void manualParametersComeFromTheManualChannel()
    {
        // Three signs have identifiers of custom parameters, while the last two are ordinary ones
        // that were entered by hand. The same list is decoded twice, first under the manual
        // channel and then under a measuring one.
        const std::vector<StoredVitalSign> signs{
            {65281, 0, 2}, {65282, 0, 7.35, FLOAT}, {65283, 0, 3, FLOAT}, spO2(97), temperature(36.6)};
        // The definition is matched by its identifier, kept here as text, to the number 65281 in
        // the payload. The other two custom signs have no definition and must still be decoded.
        const CustomManualParameter pain{.name = QStringLiteral("Pain Score"),
                                         .shortName = {},
                                         .identifier = QStringLiteral("65281"),
                                         .unit = {},
                                         .device = {},
                                         .valueToLabelMap = {}};
        const auto check = decode<VitalSignSpotCheck>(VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                                                      vitalSignsPayload({{"Manual", signs}}), {pain});
        const Parameter *manual = check->findParam(CHANNEL_CUSTOM_ID, 65281);
        QCOMPARE(shown(manual), QStringLiteral("2"));
        QCOMPARE(manual->customManualParam.value().name, pain.name);
        QCOMPARE(shown(check->findParam(CHANNEL_CUSTOM_ID, 65282)), QStringLiteral("7.35"));
        QCOMPARE(shown(check->findParam(CHANNEL_CUSTOM_ID, 65283)), QStringLiteral("3"));
        // An ordinary parameter goes to its usual channel even when entered by hand, and carries
        // no custom definition.
        const Parameter *spo2 = check->findParam(CHANNEL_TANDEL_ID, SPO2_ID);
        QCOMPARE(shown(spo2), QStringLiteral("97"));
        QVERIFY(!spo2->customManualParam);
        QCOMPARE(shown(check->findParam(CHANNEL_TEMP_ID, TemperatureConstants::TEMP_ID)),
                 QStringLiteral("36.6"));

        // Under a measuring channel the identifier 65281 has no custom meaning, even though the
        // definition is passed again. The ordinary sign beside it is still found.
        const auto measured = decode<VitalSignSpotCheck>(VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                                                         vitalSignsPayload({{"Tandel", signs}}), {pain});
        QVERIFY(!measured->findParam(CHANNEL_CUSTOM_ID, 65281));
        QCOMPARE(shown(measured->findParam(CHANNEL_TANDEL_ID, SPO2_ID)), QStringLiteral("97"));
    }

    // The third number of an item holds its flags: bit 0 marks the value as invalid, and the bits
    // above it give the decimals, 0b010 for one and 0b100 for two. So 9750 with 0b100 is 97.50.
    void zorbItems()
    {
        // PR invalid, interference -0.25, Zorb first in g/L and then in mmol/L, an item from the future.
        const auto check =
            decode<ZorbSpotCheck>(ZORB_SPOTCHECK_INFO_TYPE, zorbPayload(75, {{1, 9750, 0b100},
                                                                             {2, 6100, 0b101},
                                                                             {12, quint32(-25), 0b100},
                                                                             {9, 131},
                                                                             {8, 815, 0b100},
                                                                             {7, 0, 0b101},
                                                                             {18, 2 << 16 | 0b11},
                                                                             {21, 163880, 0b010},
                                                                             {99, 1}}));
        const auto value = [&check](int id) { return shown(check->findParam(CHANNEL_TANDEL_ID, id)); };
        QCOMPARE(check->duration, 75);
        QCOMPARE(value(SPO2_ID), QStringLiteral("98")); // a tie, to even
        QCOMPARE(value(PR_ID), QStringLiteral("--"));
        // The item's value is an unsigned number, so -25 arrives as its two's complement and must
        // be read back as signed before it is scaled.
        QCOMPARE(value(INTERFERENCE_ID), QStringLiteral("-0.25"));
        // Items 9, 8 and 7 all tell the same parameter. The later valid one wins, 8.15 rounded to
        // one decimal, and the invalid item 7 after it does not take it away. The unknown item 99
        // is passed over without an error.
        QCOMPARE(value(ZORB_ID), QStringLiteral("8.2"));
        // Without the items for offsets and range there is no gauge at all, not even an empty one.
        QCOMPARE(value(ZORB_LOA_ID), QStringLiteral("absent"));
        QCOMPARE(check->gender, std::optional(GenderEnum::FEMALE));
        QVERIFY(check->has(DemographicEnum::PREGNANT) == true);
        QVERIFY(check->has(DemographicEnum::KIDNEY_DISEASE) == true);
        using enum ZorbScoreCardExceptionEnum;
        QCOMPARE(check->scoreCardExceptions,
                 (std::vector<ZorbScoreCardExceptionEnum>{INVALID_ZORB, OUT_OF_VALID_RANGE}));
    }

    void limitsOfAgreementNeedARangeAndAValue_data()
    {
        QTest::addColumn<QByteArray>("payload");
        QTest::addColumn<QString>("ticks");
        QTest::addColumn<bool>("showToggle");
        QTest::addColumn<bool>("showTicks");
        const auto add = [](const char *name, const std::vector<StoredZorbItem> &items, const char *ticks,
                            bool showToggle = true, bool showTicks = true) {
            QTest::newRow(name) << zorbPayload(60, items) << ticks << showToggle << showTicks;
        };
        // Both halves of one number are used: the low 16 bits are the distance down, 10 or 1.0,
        // and the high 16 bits the distance up, 12 or 1.2.
        const StoredZorbItem offsets{22, 12 << 16 | 10, 0b010}; // -1.0 and +1.2
        const StoredZorbItem range{23, 170 << 16 | 60, 0b010};  // 6 to 17
        // 13.1 - 1.0 gives 12.1 and 13.1 + 1.2 gives 14.3, both within 6 to 17. Here the value
        // follows its offsets and in the next rows it precedes them, so the gauge cannot be built
        // before the items are all read.
        add("in range", {offsets, range, {7, 131, 0b010}}, "12.1 (-1.0), 14.3 (+1.2)");
        // The value 16.0 is in range, but its upper mark, 17.2, lies beyond 17. The toggle stays
        // and the ticks are hidden.
        add("mark outside", {{7, 160, 0b010}, offsets, range}, "15.0 (-1.0), 17.2 (+1.2)", true, false);
        // Now the value itself, 5.0, is below 6, which takes away the toggle as well. The ticks
        // are still worked out.
        add("value outside", {{7, 50, 0b010}, offsets, range}, "4.0 (-1.0), 6.2 (+1.2)", false, false);
        // Without decimals the same numbers count as they are: 131 - 10 and 131 + 12, within 60 to
        // 170.
        add("whole numbers", {{9, 131}, {22, 12 << 16 | 10}, {23, 170 << 16 | 60}},
            "121.0 (-10), 143.0 (+12)");
        // Bit 0 makes the range invalid, so no gauge is made, while both show flags stay true.
        add("no range", {{7, 131, 0b010}, offsets, {23, 0, 0b011}}, "");
        add("no value", {offsets, range, {7, 131, 0b011}}, "");
    }
    void limitsOfAgreementNeedARangeAndAValue()
    {
        QFETCH(QByteArray, payload);
        const auto check = decode<ZorbSpotCheck>(ZORB_SPOTCHECK_INFO_TYPE, payload);
        const auto *gauge =
            dynamic_cast<const GaugeParameter *>(check->findParam(CHANNEL_TANDEL_ID, ZORB_LOA_ID));
        const QString ticks = !gauge ? QString()
                                     : QStringLiteral("%1 (%2), %3 (%4)")
                                           .arg(numberText(*gauge->lowerTick), gauge->lowerTickLabel,
                                                numberText(*gauge->upperTick), gauge->upperTickLabel);
        QTEST(ticks, "ticks");
        QTEST(check->showLoaToggle, "showToggle");
        QTEST(check->showLoaTicks, "showTicks");
        // True in each row, even where no gauge could be built.
        QVERIFY(check->loaIncluded);
    }

    void screeningTellsWhatDecidedIt_data()
    {
        QTest::addColumn<int>("results");
        QTest::addColumn<int>("preductalSpo2");
        QTest::addColumn<int>("postductalSpo2");
        QTest::addColumn<QString>("told");
        const QString passed = QStringLiteral("Protocol criteria met");
        QTest::newRow("passed") << 0x80 << 980 << 970 << passed;
        // The stored values are in tenths. This row and the next have the same result bits, so the
        // value alone decides the text: 88.0 is under 90 and stands by itself, whereas 94.0 is
        // only under 95 and leaves the criteria met.
        QTest::newRow("below the positive threshold") << 0x88 << 880 << 970 << "Preductal SpO₂ % < 90";
        QTest::newRow("below the minimum alone") << 0x88 << 940 << 970 << "Preductal SpO₂ % < 95, " + passed;
        // Only 88.0 is under 90, so the shared text names 95, the limit that both values miss, and
        // the postductal one is told again.
        QTest::newRow("both, one of them far below")
            << 0x06 << 880 << 940 << "Preductal and Postductal SpO₂ % < 95, Postductal SpO₂ % < 95";
        // With 88.0 and 87.0 both are under 90, and a single text covers them.
        QTest::newRow("both far below") << 0x06 << 880 << 870 << "Preductal and Postductal SpO₂ % < 90";
        // The difference is 98.0 - 90.0 = 8. Four bits are set but only three texts are expected,
        // as the reserved one must add nothing.
        QTest::newRow("difference and Pi, one bit reserved")
            << 0x71 << 980 << 900 << "SpO₂ difference > 3 , Postductal Pi < 0.7, Preductal Pi < 0.7";
    }
    void screeningTellsWhatDecidedIt()
    {
        QFETCH(int, results);
        QFETCH(int, preductalSpo2);
        QFETCH(int, postductalSpo2);
        const auto check = decode<CCHDSpotCheck>(CCHD_SPOTCHECK_INFO_TYPE,
                                                 cchdPayload({.results = quint8(results),
                                                              .preductalSpo2 = quint16(preductalSpo2),
                                                              .postductalSpo2 = quint16(postductalSpo2)}));
        QStringList told;
        for (const auto &result : check->screenResult)
            told << result.label;
        QTEST(told.join(QStringLiteral(", ")), "told");
    }

    void screeningMarksWhatFailed()
    {
        using namespace CCHDSpotCheckConstants;
        // Adds "!" to a value in the colour of a failed result. The parameter must exist, because
        // its colour is read without a test for null.
        const auto text = [](const CCHDSpotCheck &check, int channel, int id) {
            const Parameter *param = check.findParam(channel, id);
            return shown(param) + (param->color == FAIL_RESULT_COLOR ? QStringLiteral("!") : QString());
        };
        // In binary, 64.4 - 61.4 is a little more than the allowed 3.
        const auto check = decode<CCHDSpotCheck>(
            CCHD_SPOTCHECK_INFO_TYPE, cchdPayload({.results = 0x28,
                                                   .preductalSpo2 = 644,
                                                   .postductalSpo2 = 614,
                                                   .preductalPi = 65535,
                                                   .preductalTrend = QByteArray("\x60\xFF\x61", 3),
                                                   .postductalTrend = QByteArray("\x5F\x5E\x5D", 3)}));
        // The result bits 0x28 mark the preductal saturation and Pi as failed, and no others, so
        // the postductal values and the difference stay without a mark.
        QCOMPARE(text(*check, CHANNEL_RIGHT_HAND_ID, PREDUCTAL_SPO2_ID), QStringLiteral("64.4!"));
        QCOMPARE(text(*check, CHANNEL_FOOT_ID, POSTDUCTAL_SPO2_ID), QStringLiteral("61.4"));
        // 65535 stands for no value, yet the failure is still marked.
        QCOMPARE(text(*check, CHANNEL_RIGHT_HAND_ID, PREDUCTAL_PI_ID), QStringLiteral("--!"));
        QCOMPARE(text(*check, CHANNEL_FOOT_ID, POSTDUCTAL_PI_ID), QStringLiteral("1.5"));
        QCOMPARE(text(*check, CHANNEL_SPO2_DIFFERENCE_ID, SPO2_DIFFERENCE_ID), QStringLiteral("3.0"));

        const Parameter *trend = check->findParam(CHANNEL_RIGHT_HAND_ID, TREND_PREDUCTAL_SPO2_ID);
        QVERIFY(trend->hasInvalidPoints);
        QCOMPARE(trend->gaps, std::vector{1});
        QCOMPARE(trend->samples.size(), size_t(2));
        // A byte of 0xFF is a second without a value. It yields no sample but keeps its place, so
        // 97 stays at two seconds after the start instead of moving up to one.
        QCOMPARE(trend->samples[1].ms, TIME + 2000);
        QCOMPARE(trend->samples[1].value, 97.0);
        QCOMPARE(check->findParam(CHANNEL_FOOT_ID, TREND_POSTDUCTAL_SPO2_ID)->samples.size(), size_t(3));
        QCOMPARE(check->postductalCorrelationWindowSize, 6);
    }

    void zazudavIsComparedWithItsTargets()
    {
        // Nothing counts in the first minute. Then the band rises from 88 to 92 by 2 in a minute.
        StoredZazudav stored{.targets = {{88, 92}, {90, 94}},
                             .samples = std::vector(30, std::pair(80, 120)),
                             .piHighLimit = 50,
                             .piLowLimit = 150};
        // A sample covers two seconds, so the 30 before these fill the first minute and these six
        // begin at 60, 62, 64, 66, 68 and 70 seconds. The 255 at 64 is a missing saturation.
        for (const int spo2 : {85, 90, 255, 95, 85, 90})
            stored.samples.emplace_back(spo2, 150);
        const auto check = decode<ZazudavSpotCheck>(ZAZUDAV_SPOTCHECK_INFO_TYPE, zazudavPayload(stored));

        // 36 samples of two seconds; the one without a saturation still takes up its time.
        QCOMPARE(check->durationSec, 72);
        QVERIFY(!check->PiHighLimit && !check->Spo2HighLimit);
        QCOMPARE(check->PiLowLimit, std::optional(1.5));
        QCOMPARE(check->spo2Stats.lowest, 80.0);
        // The first minute is left out of the range check but not of the statistics. The missing
        // saturation is, hence 35 values, while the pulse stored beside it counts: (30 x 120 + 6 x
        // 150) / 36 = 125.
        QCOMPARE(check->spo2Stats.mean(), (30 * 80 + 85 + 90 + 95 + 85 + 90) / 35.0);
        QCOMPARE(check->prStats.mean(), 125.0);
        // 85 at 60 seconds, 95 at 66 and 85 at 68 lie outside the band, two seconds each. The
        // missing sample adds nothing.
        QCOMPARE(check->Spo2MinuteTargets.at(1).timeOutOfRangeSec, 6);

        QStringList outOfRange;
        for (const TimeRange &range : check->Spo2OutOfRangeTimes)
            outOfRange << QStringLiteral("%1-%2")
                              .arg((range.startMs - TIME) / 1000)
                              .arg((range.endMs - TIME) / 1000);
        // Ranges go by whole samples, not by the points where the line crosses the band. The
        // neighbours at 66 and 68 merge into one range although one is above the band and the
        // other below.
        QCOMPARE(outOfRange.join(QLatin1Char(' ')), QStringLiteral("60-62 66-70"));

        // The first point is where the band begins; the others lie on one of its edges.
        const std::vector<Sample> &crossings = check->Spo2RangeIntersectionPoints;
        // 85 to 90 crosses the lower edge, 90 to 95 the upper one across the missing sample, 95 to
        // 85 both, and 85 to 90 the lower one again. These five and the starting point make six.
        QCOMPARE(crossings.size(), size_t(6));
        QCOMPARE(crossings[0].ms, TIME + 60'000);
        for (size_t i = 1; i < crossings.size(); ++i) {
            // The line takes milliseconds since the start of the check, whereas a crossing has an
            // absolute time. The edges move with time, so each point is compared with the band of
            // its own moment, within a small tolerance for the interpolation.
            const auto band = check->funcSpo2TargetLine(crossings[i].ms - TIME);
            const double value = crossings[i].value;
            QVERIFY(std::min(std::abs(value - band->targetMin.value),
                             std::abs(value - band->targetMax.value)) < 0.01);
        }
    }

    void aConstantBandCounts()
    {
        // Equal targets give a band without a slope, which must not be mistaken for no band.
        StoredZazudav stored{.targets = std::vector(10, std::pair(90, 94)),
                             .samples = std::vector(30, std::pair(80, 120))};
        for (const int spo2 : {85, 92, 95})
            stored.samples.emplace_back(spo2, 150);
        const auto check = decode<ZazudavSpotCheck>(ZAZUDAV_SPOTCHECK_INFO_TYPE, zazudavPayload(stored));
        // 85 is below 90 and 95 above 94, two seconds each, while 92 is inside.
        QCOMPARE(check->Spo2MinuteTargets.at(1).timeOutOfRangeSec, 4);
    }

    void shortPayloadsAreRefused_data()
    {
        QTest::addColumn<quint32>("infoType");
        QTest::addColumn<QByteArray>("payload");
        // Each payload is built so that its last byte is needed, otherwise the first cut would
        // still decode and the test would fail.
        QTest::newRow("vital signs") << VITAL_SIGN_SPOTCHECK_INFO_TYPE
                                     << vitalSignsPayload({{"Tandel", {pulse(61)}}});
        QTest::newRow("total haemoglobin") << ZORB_SPOTCHECK_INFO_TYPE << zorbPayload(60, {{1, 97}, {2, 61}});
        QTest::newRow("screening") << CCHD_SPOTCHECK_INFO_TYPE
                                   << cchdPayload({.preductalTrend = "ab", .postductalTrend = "cd"});
        QTest::newRow("Zazudav") << ZAZUDAV_SPOTCHECK_INFO_TYPE
                                 << zazudavPayload({.targets = {}, .samples = {{97, 120}}});
    }
    void shortPayloadsAreRefused()
    {
        QFETCH(quint32, infoType);
        QFETCH(QByteArray, payload);
        // The whole payload must decode first, or the refusals below would prove nothing.
        QVERIFY(decode<SpotCheck>(infoType, payload));
        // The cut comes before the decoding, so the last round tries the empty payload.
        while (!payload.isEmpty()) {
            payload.chop(1);
            QVERIFY_EXCEPTION_THROWN(decode<SpotCheck>(infoType, payload), ShortDataError);
        }
    }
};

QTEST_APPLESS_MAIN(SpotCheckPayloadsTest)
#include "SpotCheckPayloadsTest.moc"
