/*
 * Checks how the term and unit codes of a vital-signs spot check become channels and parameters
 * with a label, a range and a number of decimals. A pair of codes is looked up with
 * findVitalSignPair, and getOrCreateVitalSignParam then adds its row to a VitalSignSpotCheck;
 * quantities without a pair go in through getOrCreateManualParam. content() turns a whole check
 * into one line of text, so a comparison also catches surplus rows and rows in the wrong order.
 */
#include "trend/SpotChecks.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QtTest>

using namespace ChannelConstants;

namespace {
// "NiBP: SYS mmHg 40-260 (0), DIA ..." for each channel, in display order.
QString content(const VitalSignSpotCheck &check)
{
    QStringList channels;
    for (const SpotCheckChannel &channel : check.channels) {
        QStringList params;
        for (const Parameter &param : channel.params) {
            params << QStringLiteral("%1 %2-%3 (%4)")
                          .arg(param.label())
                          .arg(param.trendViewMin)
                          .arg(param.trendViewMax)
                          .arg(param.decimals);
        }
        channels << channel.dataLabel + QStringLiteral(": ") + params.join(QStringLiteral(", "));
    }
    return channels.join(QStringLiteral("; "));
}
} // namespace

class VitalSignsTest : public QObject {
    Q_OBJECT

private slots:
    void pairGivesParameterWithItsUnit_data()
    {
        QTest::addColumn<int>("termCode");
        QTest::addColumn<int>("unitCode");
        QTest::addColumn<QString>("expected");
        QTest::newRow("Zorb in mmol/L") << 29220 << 4722 << "Tandel: Zorb mmol/L 0-16 (1)";
        QTest::newRow("Zorb in g/dL") << 29220 << 2112 << "Tandel: Zorb g/dL 0-25 (1)";
        QTest::newRow("temperature in °C") << 19272 << 6048 << "Temperature: Temp °C 31-42 (1)";
        QTest::newRow("temperature in °F") << 19272 << 4416 << "Temperature: Temp °F 88-108 (1)";
        QTest::newRow("carbon dioxide in kPa") << 20656 << 3843 << "Capnography: EtCO₂ kPa 0-325 (1)";
        QTest::newRow("pulse rate of the cuff") << 18474 << 2720 << "NiBP: PR bpm 30-220 (0)";
        QTest::newRow("one unit only: the catalogue's") << 20522 << 2784 << "Capnography: RR bpm 0-150 (0)";
    }
    void pairGivesParameterWithItsUnit()
    {
        QFETCH(int, termCode);
        QFETCH(int, unitCode);
        const VitalSignPair *pair = findVitalSignPair(termCode, unitCode);
        QVERIFY(pair);
        VitalSignSpotCheck check;
        getOrCreateVitalSignParam(check, *pair);
        QTEST(content(check), "expected");
    }

    void oneParameterInTwoUnitsIsTwoRows()
    {
        VitalSignSpotCheck check;
        // Created before the Tandel rows, yet the text below lists EWS last: channels do not stand
        // in the order of their creation.
        Parameter *score = getOrCreateVitalSignParam(check, *findVitalSignPair(61456, 512));
        const Parameter *first = getOrCreateVitalSignParam(check, *findVitalSignPair(29220, 4722));
        getOrCreateVitalSignParam(check, *findVitalSignPair(29220, 2048));
        // The same pair again must find its row instead of adding one, and the pointer has to stay
        // valid although another row joined the channel in between.
        QVERIFY(getOrCreateVitalSignParam(check, *findVitalSignPair(29220, 4722)) == first);
        QCOMPARE(content(check), QStringLiteral("Tandel: Zorb mmol/L 0-16 (1), Zorb g/L 0-250 (0); "
                                                "EWS: Score 0-20 (0)"));
        // Both Tandel rows are Zorb; the lookup by ID gives the mmol/L one, which was created
        // first.
        QVERIFY(check.findParam(CHANNEL_TANDEL_ID, TandelConstants::ZORB_ID) == first);
        QVERIFY(check.findParam(CHANNEL_EWS_ID, EwsConstants::SCORE_ID) == score);
    }

    void quantityWithoutPairIsManual()
    {
        // Term 29220 has pairs with other units, so a known term alone is no match.
        QVERIFY(!findVitalSignPair(29220, 9999));
        QVERIFY(!findVitalSignPair(2429, 512)); // site of the thermometer

        VitalSignSpotCheck check;
        // The higher code goes in first and comes out second. The code itself serves as the label,
        // with a range of 0-100 and no decimals.
        getOrCreateManualParam(check, 65280, 0);
        getOrCreateManualParam(check, 2429, 512);
        QCOMPARE(content(check), QStringLiteral("Manual: 2429 0-100 (0), 65280 0-100 (0)"));
        QVERIFY(!check.findParam(CHANNEL_CUSTOM_ID, 2429)->canBeTrended);
    }
};

QTEST_APPLESS_MAIN(VitalSignsTest)
#include "VitalSignsTest.moc"
