/*
 * Checks how the catalogue's enums are looked up by number, listed, labelled and coloured. A
 * number without a member must yield a fallback, and which member that is depends on the enum:
 * NONE, UNKNOWN or UNDEFINED.
 */
#include "trend/catalogue/TrendEnums.h"

#include <QtTest>

class TrendEnumsTest : public QObject {
    Q_OBJECT

private slots:
    void unknownNumbersMeanTheFallback()
    {
        QVERIFY(getByValue<EventStatusEnum>(6) == EventStatusEnum::VISUAL_AND_SUSPENDED);
        // 5 lies below the known number 6, so a check against the largest number would not be
        // enough to find the unknown ones.
        QVERIFY(getByValue<EventStatusEnum>(5) == EventStatusEnum::NONE);
        QVERIFY(getByValue<EventStateEnum>(4) == EventStateEnum::UNKNOWN);
        QVERIFY(getByValue<ParamUnit>(1) == ParamUnit::NONE);
        QVERIFY(getByValue<ZorbScoreCardExceptionEnum>(8) == ZorbScoreCardExceptionEnum::NONE);
        QVERIFY(trendModeFromValue(3) == TrendMode::CONTINUOUS_AND_SESSION_RECORDS);
        QVERIFY(trendModeFromValue(7) == TrendMode::UNDEFINED);
    }

    void someMembersAreNoChoice()
    {
        QCOMPARE(list<EventStatusEnum>().size(), size_t(4));
        QCOMPARE(list<CCHDScreenResultEnum>().front(), CCHDScreenResultEnum::SPO2_DIFF_FAIL);
        QCOMPARE(label(CCHDScreenResultEnum::UNKNOWN), QStringLiteral("Unknown"));
    }

    void resultsAndRisksHaveColours()
    {
        QCOMPARE(getRiskColorByValue(254), 0xDF59FBu);
        // 0 is a risk with a colour of its own, whereas a returned colour of 0 is the answer for
        // numbers without one, such as 255 and 7.
        QCOMPARE(getRiskColorByValue(0), 0x026928u);
        QCOMPARE(getRiskColorByValue(255), 0u);
        QCOMPARE(getRiskColorByValue(7), 0u);
        QCOMPARE(textColor(CCHDScreenResultEnum::PASS), 0x58AA00u);
        QCOMPARE(textColor(CCHDScreenResultEnum::PREDUCTAL_PI_FAIL), 0xE30100u);
        QCOMPARE(textColor(CCHDScreenResultEnum::RESERVED), 0xFFFFFFu);
    }
};

QTEST_GUILESS_MAIN(TrendEnumsTest)
#include "TrendEnumsTest.moc"
