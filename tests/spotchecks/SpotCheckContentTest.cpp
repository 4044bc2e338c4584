// What a check of each kind shows, and how it looks beside the charts and on a card.
#include "spotchecks/SpotCheckContent.h"
#include "Desaturation.h"
#include "support/Views.h"

using enum TrendDBDataTypeEnum;

namespace {

template <class Content> Content shown(const SpotCheck &check)
{
    return contentOf(check).value<Content>();
}

QString textOf(const QVariantList &values)
{
    QStringList texts;
    for (const QVariant &variant : values) {
        const auto value = variant.value<MeasuredValue>();
        texts += value.label + QLatin1Char(' ') + value.value;
    }
    return texts.join(QStringLiteral(", "));
}

} // namespace

class SpotCheckContentTest : public ViewTest {
    Q_OBJECT

private slots:
    void init() { begin(); }
    void cleanup() { end(); }

    void vitalSigns()
    {
        const std::vector<StoredVitalSignChannel> channels{
            {"Temp", {temperature(37.5)}},
            {"NIBP", {meanPressure(93), diastolic(120), systolic(200), cuffPulse(71)}},
            {"Tandel", {spO2(98), pulse(72), {29220, 4722, 81, UFIXED32_10}}},
            {"Manual", {{65283, 512, 2}, {65282, 512, 54, UFIXED32_10}}},
            {"EWS", {warningRisk(1), warningScore(3)}}};
        const auto check = decodedSpotCheck(VITAL_SIGN_SPOTCHECK_INFO_TYPE, vitalSignsPayload(channels));
        const auto content = shown<VitalSignContent>(*check);
        QCOMPARE(content.score.value<MeasuredValue>().value, QStringLiteral("3"));
        QCOMPARE(content.riskColor, QColor("#FF8C00"));
        QStringList texts;
        for (const QVariant &variant : content.channels) {
            const auto channel = variant.value<MeasuredChannel>();
            texts += channel.label + QStringLiteral(": ") + textOf(channel.pressure + channel.values);
        }
        QCOMPARE(texts.join(QLatin1Char('\n')),
                 QStringLiteral("Tandel: SpO₂ % 98, PR bpm 72, Zorb mmol/L 8.1\n"
                                "Temperature: Temp °C 37.5\n"
                                "NiBP: SYS 200, DIA mmHg 120, MAP mmHg 93, PR bpm 71\n"
                                "Manual: Glucose mmol/L 5.4, Level of Consciousness Responds to Voice"));
        look("vital signs", *check);
    }

    void emergencyHasItsOwnColourAndPressureMayLackAPart()
    {
        const auto check = decodedSpotCheck(
            VITAL_SIGN_SPOTCHECK_INFO_TYPE,
            vitalSignsPayload({{"EWS", {emergencyScore(), warningRisk(2)}}, {"NIBP", {systolic(120)}}}));
        const auto content = shown<VitalSignContent>(*check);
        QCOMPARE(content.score.value<MeasuredValue>().value, QStringLiteral("E"));
        QCOMPARE(content.riskColor, QColor("#DF59FB"));
        QCOMPARE(textOf(content.channels.first().value<MeasuredChannel>().pressure),
                 QStringLiteral("SYS 120, DIA mmHg --"));
        look("vital signs of an emergency", *check);
    }

    void zorb()
    {
        constexpr quint8 TENTHS = 1 << 1;
        constexpr quint8 HUNDREDTHS = 2 << 1;
        const auto pair = [](quint32 lower, quint32 upper) { return lower | upper << 16; };
        const auto check =
            decodedSpotCheck(ZORB_SPOTCHECK_INFO_TYPE, zorbPayload(90, {{7, 131, TENTHS},
                                                                        {22, pair(10, 12), TENTHS},
                                                                        {23, pair(6, 17)},
                                                                        {12, 25, HUNDREDTHS},
                                                                        {10, 50, HUNDREDTHS},
                                                                        {11, 90, HUNDREDTHS},
                                                                        {13, 0, 1},
                                                                        {18, pair(1, 2)},
                                                                        {21, 0x4000},
                                                                        {1, 98},
                                                                        {2, 72},
                                                                        {3, 215, HUNDREDTHS}}));
        const auto content = shown<ZorbContent>(*check);
        QCOMPARE(textOf({QVariant::fromValue(content.zorb)}), QStringLiteral("Zorb g/dL 13.1"));
        QCOMPARE(textOf(content.values), QStringLiteral("SpO₂ % 98, PR bpm 72, Pi 2.15"));
        QCOMPARE(content.exception, QStringLiteral("Zorb out of validated range"));
        QVERIFY(content.isOutOfRange);
        QCOMPARE(content.pregnancy + content.kidneyDisease, QStringLiteral("YesNo"));
        const auto unknown = decodedSpotCheck(ZORB_SPOTCHECK_INFO_TYPE, zorbPayload(90, {{1, 98}}));
        QCOMPARE(shown<ZorbContent>(*unknown).pregnancy, QStringLiteral("--"));
        QStringList gauges;
        for (const QVariant &variant : content.gauges) {
            const auto gauge = variant.value<GaugeContent>();
            gauges += QStringLiteral("%1 %2").arg(gauge.label).arg(gauge.head * 100, 0, 'f', 0);
            if (gauge.hasMarks)
                gauges.last() += QStringLiteral(" of %1 to %2, %3 at %4, %5 at %6")
                                     .arg(gauge.lowest, gauge.highest, gauge.lowerMarkLabel)
                                     .arg(gauge.lowerMark * 100, 0, 'f', 0)
                                     .arg(gauge.upperMarkLabel)
                                     .arg(gauge.upperMark * 100, 0, 'f', 0);
        }
        QCOMPARE(gauges.join(QLatin1Char('\n')),
                 QStringLiteral("LoA 65 of 6 to 17, -1.0 at 55, +1.2 at 75\nPI Quality 50\n"
                                "Signal Stability 90\nInterference 75\nSensor Placement 0"));
        look("zorb", *check);
    }

    void screening()
    {
        constexpr quint8 FAILED = 1 << static_cast<int>(CCHDScreenResultEnum::SPO2_DIFF_FAIL) |
                                  1 << static_cast<int>(CCHDScreenResultEnum::POSTDUCTAL_SPO2_FAIL);
        const auto check =
            decodedSpotCheck(CCHD_SPOTCHECK_INFO_TYPE,
                             cchdPayload({.results = FAILED, .postductalSpo2 = 910, .postductalPi = 65535}),
                             "Jane Featherstonehaugh\nFeatherstonehaugh, Twin B");
        const auto content = shown<CCHDContent>(*check);
        QCOMPARE(content.warning, QStringLiteral("protocol criteria not met."));
        QCOMPARE(content.result, QStringLiteral("SpO₂ difference > 3 \nPostductal SpO₂ % < 95"));
        QCOMPARE(content.resultColor.hslHue(), QColor(Qt::red).hslHue());
        QStringList sites;
        for (const QVariant &variant : content.sites) {
            const auto site = variant.value<MeasuredChannel>();
            sites += site.label + QStringLiteral(": ") + textOf(site.values);
        }
        QCOMPARE(sites.join(QLatin1Char('\n')),
                 QStringLiteral("Right Hand: SpO₂ % 98.0, Pi 2.1\nFoot: SpO₂ % 91.0, Pi --\n"
                                "SpO₂ Difference: SpO₂ 7.0"));
        look("screening", *check);
        const auto passed = decodedSpotCheck(CCHD_SPOTCHECK_INFO_TYPE, cchdPayload({}));
        QCOMPARE(shown<CCHDContent>(*passed).warning, QString());
        look("screening that passed", *passed);
    }

    void zazudav()
    {
        const auto check = desaturation();
        const auto content = shown<ZazudavContent>(*check);
        QCOMPARE(
            textOf(content.minutes),
            QStringLiteral("1 - 2 min 10, 2 - 3 min 0, 3 - 4 min 0, 4 - 5 min 0, 5 - 6 min 0, 6 - 7 min 0, "
                           "7 - 8 min 0, 8 - 9 min 0, 9 - 10 min 0"));
        QCOMPARE(textOf(content.pulse), QStringLiteral("RANGE 128 - 140, AVG 140.0"));
        look("zazudav", *check);
    }

private:
    // As wide as beside the charts and as on a card.
    static void look(const char *name, const SpotCheck &check)
    {
        PageView view;
        const auto kind = static_cast<int>(*spotCheckType(check.header.key.eventInfoType));
        QVERIFY(view.open("SpotChecksView/SpotCheckContent.qml",
                          {{"kind", kind}, {"content", contentOf(check)}}, {345, 560}));
        settle(view);
        lookAt(view, QStringLiteral("content of ") + QLatin1String(name), {{345, 560}, {310, 560}});
    }
};

QTEST_MAIN(SpotCheckContentTest)
#include "SpotCheckContentTest.moc"
