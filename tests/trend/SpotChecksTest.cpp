/*
 * Checks how records of spot checks are gathered into groups, how a check creates its channels and
 * parameters on request, and how flags, exception bits, screening results and target bands are
 * evaluated. The tests build checks in memory, call the creating or decoding function, and then
 * read the containers back, so that order and content are compared together. No slot leaves state
 * behind for another.
 */
#include "trend/SpotChecks.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

using namespace ChannelConstants;
using namespace SpotCheckConstants;

namespace {
// Type and version are fixed here, so that two records differ in group by the key argument alone.
// The patient text is also the label by which a test recognises which record was kept.
std::shared_ptr<ZorbSpotCheck> zorbCheck(quint32 tavrekKey, qint64 time, const QString &patient)
{
    const auto check = std::make_shared<ZorbSpotCheck>();
    check->header = {{ZORB_SPOTCHECK_INFO_TYPE, tavrekKey, SPOTCHECK_PAYLOAD_VER}, time, patient};
    check->patientLabel = patient;
    return check;
}
} // namespace

class SpotChecksTest : public QObject {
    Q_OBJECT

private slots:
    void recordsAreGroupedByKindChannelAndVersion()
    {
        DeviceSpotChecks records;
        records.add(zorbCheck(0x10501010, 5000, QStringLiteral("first")));
        records.add(zorbCheck(0x10206000, 9000, QStringLiteral("other channel")));
        records.add(zorbCheck(0x10501010, 3000, QStringLiteral("earlier")));
        // This has the key and time of the first record and takes its place: the group ends with
        // two sessions, at 3000 and 5000, and the one at 5000 is labelled "again".
        records.add(zorbCheck(0x10501010, 5000, QStringLiteral("again")));
        const SpotCheckKey key = {ZORB_SPOTCHECK_INFO_TYPE, 0x10501010, SPOTCHECK_PAYLOAD_VER};
        // A record that cannot be decoded counts for the time range alone.
        QVERIFY(records.getOrCreateGroup({key, 8000, {}}));

        QCOMPARE(records.groups.size(), size_t(2));
        const SpotCheckGroup &group = records.groups.front();
        QVERIFY(group.key == key);
        // The range starts at 3000, although that record was added after the one at 5000, so
        // adding has to lower the minimum as well as raise the maximum.
        QCOMPARE(group.minTimeMs, 3000);
        QCOMPARE(group.maxTimeMs, 8000);
        QCOMPARE(group.sessions.size(), size_t(2));
        // Sessions are read in order of time, not of arrival.
        QCOMPARE(group.sessions.begin()->second->patientLabel, QStringLiteral("earlier"));
        QCOMPARE(group.sessions.at(5000)->patientLabel, QStringLiteral("again"));

        // A record of this type gets no group, and the list must stay as it was.
        QVERIFY(!records.getOrCreateGroup({{0x81600000, 0x10206000, 1}, 1000, {}}));
        QCOMPARE(records.groups.size(), size_t(2));
    }

    void hexKeysArePaddedAndUpperCase()
    {
        QCOMPARE(makeHexKey(VITAL_SIGN_SPOTCHECK_INFO_TYPE, 8), QStringLiteral("0x81640600"));
        QCOMPARE(makeHexKey(255, 8), QStringLiteral("0x000000FF"));
        // The width is a minimum: three digits are kept whole, not cut to two.
        QCOMPARE(makeHexKey(0xABC, 2), QStringLiteral("0xABC"));
    }

    void zorbTakesItsUnitFromTheItem()
    {
        ZorbSpotCheck check;
        check.header.timeStamp = 1'000'000;
        check.duration = 60;
        // The header's time marks the end of the check and the duration is in seconds: 1,000,000 -
        // 60 * 1000 = 940,000 ms.
        QCOMPARE(check.startDateMs(), 940'000);

        const Parameter *zorb = getOrCreateZorbParam(check, *findZorbItem(8));
        QCOMPARE(zorb->label(), QStringLiteral("Zorb mmol/L"));
        QCOMPARE(zorb->trendViewMax, 16.0);
        QCOMPARE(zorb->decimals, 1);
        // Both items share one parameter. The second call returns the same object and rewrites its
        // label, range and decimals in place, so the pointer from the first call shows the new
        // unit.
        QVERIFY(getOrCreateZorbParam(check, *findZorbItem(9)) == zorb);
        QCOMPARE(zorb->label(), QStringLiteral("Zorb g/L"));
        QCOMPARE(zorb->largestPossibleValue, 250.0);
        QCOMPARE(zorb->decimals, 0);
    }

    void zorbParametersKeepTheOrderOfTheDevice()
    {
        ZorbSpotCheck check;
        for (const int item : {10, 7, 1})
            getOrCreateZorbParam(check, *findZorbItem(item));
        QVERIFY(!getOrCreateTandelParam(check, EcgConstants::HR_ID));

        QStringList labels;
        // The result of find is dereferenced unchecked, which relies on the calls above having
        // created the channel.
        for (const Parameter &param : check.channels.find(CHANNEL_TANDEL_ID)->params)
            labels << param.label();
        QCOMPARE(labels, (QStringList{QStringLiteral("PI Quality"), QStringLiteral("Zorb g/dL"),
                                      QStringLiteral("SpO₂ %")}));
        const Parameter *quality = check.findParam(CHANNEL_TANDEL_ID, TandelConstants::PI_QUALITY_ID);
        // The cast yields null for a missing parameter as well as for one of another type, so this
        // one check covers both.
        QVERIFY(dynamic_cast<const GaugeParameter *>(quality));
        QVERIFY(!check.findParam(CHANNEL_TANDEL_ID, TandelConstants::PR_ID));
        // The refused request above must not have left a parameter behind in the ECG channel
        // either.
        QVERIFY(!check.findParam(CHANNEL_ECG_ID, EcgConstants::HR_ID));
    }

    void zorbItemFlags_data()
    {
        QTest::addColumn<int>("flag");
        QTest::addColumn<bool>("valid");
        QTest::addColumn<int>("divisor");
        QTest::newRow("plain") << 0x00 << true << 1;
        // The rows fit a layout in which bit 0 marks the item invalid and bits 1 and 2 hold the
        // power of ten. 0xFA ends in binary 010, so it is valid with exponent 1 and divisor 10.
        // 0x05 is 101, so it is invalid with exponent 2 and divisor 100. The bits above these must
        // be ignored.
        QTest::newRow("tenths, higher bits set") << 0xFA << true << 10;
        QTest::newRow("invalid hundredths") << 0x05 << false << 100;
        QTest::newRow("thousandths") << 0x06 << true << 1000;
    }
    void zorbItemFlags()
    {
        QFETCH(int, flag);
        const auto itemFlag = static_cast<quint8>(flag);
        QTEST(ZorbSpotCheckHelper::isParameterValid(itemFlag), "valid");
        QTEST(ZorbSpotCheckHelper::getDivisorFromFlag(itemFlag), "divisor");
    }

    void scoreCardTellsTwoExceptions()
    {
        using enum ZorbScoreCardExceptionEnum;
        using Exceptions = std::vector<ZorbScoreCardExceptionEnum>;
        using ZorbSpotCheckHelper::getScoreCardExceptionFromPayload;
        // 16388 is 16384 + 4, so two bits are set and two exceptions come back.
        QCOMPARE(getScoreCardExceptionFromPayload(16388), (Exceptions{INVALID_ZORB, OUT_OF_VALID_RANGE}));
        // The single bit of 2 stands for no exception, and the result is then a list holding NONE,
        // not an empty list.
        QCOMPARE(getScoreCardExceptionFromPayload(2), Exceptions{NONE});
    }

    void cchdParametersLiveInTheirOwnChannels()
    {
        using namespace CCHDSpotCheckConstants;
        CCHDSpotCheck check;
        // The difference is requested first but its channel is expected last, so channels must not
        // simply be appended in the order of the requests.
        getOrCreateCCHDParam(check, SPO2_DIFFERENCE_ID);
        getOrCreateCCHDParam(check, TREND_PREDUCTAL_SPO2_ID);
        getOrCreateCCHDParam(check, PREDUCTAL_SPO2_ID);
        // A foreign id is refused, and the text compared below shows that no channel was added for
        // it.
        QVERIFY(!getOrCreateCCHDParam(check, EcgConstants::HR_ID));

        QStringList content;
        for (const SpotCheckChannel &channel : check.channels) {
            content << channel.dataLabel;
            for (const Parameter &param : channel.params)
                content << QStringLiteral("%1 %2").arg(param.id).arg(param.label());
        }
        QCOMPARE(content.join(QStringLiteral(", ")),
                 QStringLiteral("Right Hand, 100 SpO₂ %, 105 SpO₂, SpO₂ Difference, 104 SpO₂"));

        check.screenResult = {{CCHDScreenResultEnum::SPO2_DIFF_FAIL, {}}};
        QVERIFY(!check.isPassingCriteria());
        // The failed entry stays in the list, and the check passes nevertheless once PASS is
        // added.
        check.screenResult.push_back({CCHDScreenResultEnum::PASS, {}});
        QVERIFY(check.isPassingCriteria());
    }

    void zazudavBandRunsBetweenTheTargets_data()
    {
        QTest::addColumn<qint64>("time");
        QTest::addColumn<double>("lower"); // 0: no band
        QTest::addColumn<double>("upper");
        QTest::newRow("before the first minute") << qint64(59'999) << 0.0 << 0.0;
        QTest::newRow("at the first target") << qint64(60'000) << 88.0 << 92.0;
        // 90,000 lies midway between the targets at 60,000 and 120,000, so the limits are (88 +
        // 90) / 2 = 89 and (92 + 94) / 2 = 93.
        QTest::newRow("halfway to the next") << qint64(90'000) << 89.0 << 93.0;
        // A band needs a target for its own minute and one for the minute after. Minute 2 has a
        // target but minute 3 has none, 200,000 falls into minute 3 itself, and nothing follows
        // minute 10.
        QTest::newRow("no target follows") << qint64(120'000) << 0.0 << 0.0;
        QTest::newRow("minute without a target") << qint64(200'000) << 0.0 << 0.0;
        QTest::newRow("last target") << qint64(600'000) << 0.0 << 0.0;
    }
    void zazudavBandRunsBetweenTheTargets()
    {
        ZazudavSpotCheck check;
        // Without targets there is no minimum, which is why this is asked before they are set.
        QVERIFY(!check.spo2TargetMin());
        check.Spo2MinuteTargets = {{1, {60'000, 88, 92}}, {2, {120'000, 90, 94}}, {10, {600'000, 89, 93}}};
        // The extremes are taken over all targets: the least of 88, 90 and 89, and the greatest of
        // 92, 94 and 93.
        QCOMPARE(check.spo2TargetMin(), std::optional(88.0));
        QCOMPARE(check.spo2TargetMax(), std::optional(94.0));

        QFETCH(qint64, time);
        QFETCH(double, lower);
        const auto band = check.funcSpo2TargetLine(time);
        QCOMPARE(band.has_value(), lower > 0);
        if (band) {
            QCOMPARE(band->targetMin.value, lower);
            QTEST(band->targetMax.value, "upper");
        }
    }
};

QTEST_APPLESS_MAIN(SpotChecksTest)
#include "SpotChecksTest.moc"
