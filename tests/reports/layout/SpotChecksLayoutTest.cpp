/*
 * Builds stored spot checks from payloads, lays them out as report pages and examines the marks on
 * the finished pages. Each test passes its checks through one helper that sorts them by type,
 * makes the report, lays it and finishes the pages. What follows reads the result only: the text
 * of the boxes against a golden file, the colour of failed values, the number of pages, or how
 * often a text occurs. The payload helpers take raw stored numbers, so a value of 880 goes in
 * where 88.0 is printed.
 */
#include "../computation/StoredChecks.h"
#include "Layouts.h"

using namespace SpotCheckConstants;
using enum TrendDBDataTypeEnum;

namespace {

// The report made from the checks is a temporary that lives until the end of its statement, so it
// is laid within that statement. Only then does finish() hand over the pages. The page header is
// left empty.
std::vector<ReportPage> pagesOf(const std::vector<ReportedSpotCheck> &checks,
                                Grouping grouping = Grouping::TOGETHER)
{
    ReportPages pages({}, DateTimeFormatter(), {}, PageKind::SpotChecks);
    laySpotChecks(pages, *spotCheckReport(SpotChecksByType(checks)), grouping);
    return pages.finish();
}

// Box after box, as each is drawn: the patient, then column by column.
QString boxTextOf(const ReportPage &page)
{
    QString text;
    for (const Mark &mark : page) {
        const auto *word = std::get_if<TextMark>(&mark);
        const auto *box = std::get_if<BoxMark>(&mark);
        // A mark that is no text gets 0 and so fails the range check, which leaves it to the
        // branch for boxes. The range itself keeps the page's header and footer out of the text.
        const double y = word ? word->box.center().y() : 0;
        // Each word adds itself and a separator. A box as wide as the page closes a row: it turns
        // the last separator into a line break, so the golden file has one line for each such row.
        if (y > contentStart(PageKind::SpotChecks) && y < CONTENT_END)
            text += word->text + QStringLiteral("; ");
        else if (box && box->box.width() == PAGE_WIDTH)
            text.replace(text.size() - 2, 2, QStringLiteral("\n"));
    }
    return text;
}

ReportedSpotCheck saturation(int minute)
{
    return check(VITAL_SIGN_SPOTCHECK_INFO_TYPE, vitalSignsPayload({{"Tandel", {spO2(97), pulse(72)}}}),
                 minute);
}

// Both feet of the comparison get the same trend, and no postductal value is set. Minute 20 is
// what grouping() later finds as 12:20:00.
ReportedSpotCheck screening(quint8 results, const QByteArray &trend)
{
    return check(
        CCHD_SPOTCHECK_INFO_TYPE,
        cchdPayload(
            {.results = results, .preductalSpo2 = 880, .preductalTrend = trend, .postductalTrend = trend}),
        20, "Ada\nBaby");
}

} // namespace

class SpotChecksLayoutTest : public QObject {
    Q_OBJECT

private slots:
    void everyKind()
    {
        const std::vector<StoredVitalSign> manual{
            {65281, 0, 2}, {65282, 0, 55, UFIXED32_10}, emergencyScore(), warningRisk(2), temperature(37.5)};
        ReportedSpotCheck visit =
            check(VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                  vitalSignsPayload({{"Tandel", {spO2(97), pulse(72), perfusionIndex(3.25)}},
                                     {"NIBP", {meanPressure(93), diastolic(80), systolic(120)}},
                                     {"Manual", manual}}),
                  10, "Nurse Hill\nWARD 3");
        // Puts a new patient in place, which the next lines fill, so it has to come before them.
        visit.patient.emplace();
        visit.patient->full_name = QStringLiteral("Ada Miller");
        visit.patient->identification_number = QStringLiteral("4711");
        visit.comment = QStringLiteral("after surgery");
        // Some values pack two 16-bit halves into one number: 200 << 16 | 60 carries 200 in the
        // upper half and 60 in the lower.
        const ReportedSpotCheck zorb =
            check(ZORB_SPOTCHECK_INFO_TYPE, zorbPayload(75, {{9, 131},
                                                             {2, 61},
                                                             {10, 50, 0b100},
                                                             {13, 20, 0b100},
                                                             {18, 2 << 16 | 1},
                                                             {21, 1 << 14},
                                                             {22, 10 << 16 | 10},
                                                             {23, 200 << 16 | 60}}));
        // The enumerator is the position of a bit, not a mask, so it must be shifted before it
        // goes into the results.
        const auto failed = [](CCHDScreenResultEnum result) { return 1 << static_cast<int>(result); };
        const std::vector<ReportPage> pages =
            pagesOf({visit, zorb, saturation(5),
                     screening(failed(CCHDScreenResultEnum::PREDUCTAL_SPO2_FAIL),
                               QByteArray(100, 70) + QByteArray(100, 88))});
        Pdf(paintPdf(pages)).look("spot-checks");
        for (const ReportPage &page : pages)
            QCOMPARE(collisions(page).join('\n'), "");
        // The golden text is read from the first page alone, so this also makes sure that nothing
        // ran on to a second.
        QCOMPARE(pages.size(), size_t(1));
        compareWithGolden("spotChecks", boxTextOf(pages.front()));
    }

    // As on screen, each value has its own judgement. The device told no result of the second screening.
    void failedValuesOfANewborn()
    {
        // Stored numbers are tenths: 880 is printed as 88.0 and a Pi of 4 as 0.4. The 9.0 expected
        // below is the difference 97.0 - 88.0. The postductal 97.0 and 1.5 are not expected in
        // red.
        const std::vector<ReportPage> pages =
            pagesOf({check(CCHD_SPOTCHECK_INFO_TYPE, cchdPayload({.results = 1 << 3 | 1 << 5,
                                                                  .preductalSpo2 = 880,
                                                                  .postductalSpo2 = 970,
                                                                  .preductalPi = 4,
                                                                  .postductalPi = 15}))});
        QStringList red;
        for (const Mark &mark : pages.front()) {
            const auto *word = std::get_if<TextMark>(&mark);
            // Pure red has hue 0. Black and grey have no hue, for which Qt returns -1, so ordinary
            // text is not caught.
            if (word && word->style.color.hue() == 0)
                red += word->text;
        }
        QCOMPARE(red.join(QStringLiteral("; ")),
                 "protocol criteria not met.; Preductal SpO₂ % < 90; 88.0; SpO₂ %; "
                 "0.4; Pi; 9.0; SpO₂");
        // With no bit set the page may claim neither that the criteria were met nor that they were
        // not.
        const ReportPage page =
            pagesOf({check(CCHD_SPOTCHECK_INFO_TYPE, cchdPayload({.results = 0}))}).front();
        QVERIFY(!boxTextOf(page).contains("protocol criteria"));
    }

    // Pages are shared or not, and times are those of the device's clock.
    void grouping()
    {
        // Three checks of two kinds. Separate grouping gives a page to each kind, not to each
        // check, so the two saturations still share one.
        const std::vector<ReportedSpotCheck> checks = {saturation(5), saturation(10),
                                                       screening(1 << 7, "\x62\x62")};
        QCOMPARE(pagesOf(checks).size(), size_t(1));
        const std::vector<ReportPage> separate = pagesOf(checks, Grouping::SEPARATE);
        QCOMPARE(separate.size(), size_t(2));
        QCOMPARE(findTexts(separate[0], "VITAL SIGNS SPOT CHECKS REPORTS").size(), size_t(1));
        QCOMPARE(findTexts(separate[1], "CCHD SPOT CHECKS REPORTS").size(), size_t(1));
        QCOMPARE(findTexts(separate[1], "12:20:00").size(), size_t(1));
    }

    // Hospitals add quantities of their own, and none may be lost between the columns.
    void manyRows()
    {
        std::vector<StoredVitalSign> manual;
        // The values run from 100 to 108 and differ from the pressures 93, 80 and 120, so each can
        // be found by its number alone.
        for (int i = 0; i < 9; ++i)
            manual.push_back({65300 + i, 0, 100.0 + i});
        const std::vector<ReportPage> pages =
            pagesOf({check(VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                           vitalSignsPayload({{"NIBP", {meanPressure(93), diastolic(80), systolic(120)}},
                                              {"Manual", manual}}))});
        Pdf(paintPdf(pages)).look("spot-many-rows");
        QCOMPARE(collisions(pages.front()).join('\n'), "");
        // Exactly one hit rules out both a quantity that was dropped and one that was printed in
        // two columns.
        for (const StoredVitalSign &quantity : manual)
            QCOMPARE(findTexts(pages.front(), QString::number(quantity.value)).size(), size_t(1));
    }
};

PAPER_TEST_MAIN(SpotChecksLayoutTest)
#include "SpotChecksLayoutTest.moc"
