// Tables down the pages, beside each other and in groups, and the summary above them.
#include "reports/painting/Tables.h"
#include "Paper.h"
#include "reports/painting/TextBlocks.h"

namespace {

// Returns pages with one page begun and still fresh, so the tests start at the same height, which
// tableWithoutRowsIsNotPrinted gives as 41.
ReportPages begin()
{
    ReportPages pages({}, DateTimeFormatter());
    pages.newPage("Events report");
    return pages;
}

std::vector<TableRow> rowsOf(int count, const QStringList &cells)
{
    return std::vector<TableRow>(count, TableRow{cells});
}

// Each row holds "0:00:42" once, so counting this text counts the rows on a page. In the same way
// "DURATION" counts the headers.
ReportTable eventTable(int rows)
{
    return {"Desaturation ≤ 88%",
            "(for minimum of 10 seconds)",
            {"START", "DURATION"},
            {{34}, {20}},
            rowsOf(rows, {"3/5/24 20:00:00", "0:00:42"})};
}

// The columns of 17 and 15 make each table 32 wide, which groups() relies on for its distances.
TableGroup groupOf(const QString &title, int tables)
{
    const TableGroup::Member member{"", rowsOf(10, {"98", "00:12:30"}), "02:05:00"};
    return {title,
            "",
            {"Value", "Time"},
            {{17, 3.6, 9, true, Qt::black, Qt::AlignRight | Qt::AlignBottom}, {15, 3.6}},
            std::vector<TableGroup::Member>(tables, member)};
}

} // namespace

// Most tests count or measure the marks on finished pages. Where the printed result matters, they
// read the words back from the PDF.
class TablesTest : public QObject {
    Q_OBJECT

private slots:
    void longTable();
    void secondTableBeginsWhereItFits();
    void rowHigherThanAPage();
    void tableWithoutRowsIsNotPrinted();
    void groups();
    void nothingReachesBeyondThePage();
    void sideBySide();
    void summary();
};

// A table that goes over the page must repeat its title and header once on each page and lose no
// row: 36, 36 and 28 make the 100.
void TablesTest::longTable()
{
    ReportPages pages = begin();
    layTable(pages, eventTable(100));
    const std::vector<ReportPage> finished = pages.finish();
    QCOMPARE(finished.size(), size_t(3));
    QList<size_t> rows;
    for (const ReportPage &page : finished) {
        rows += findTexts(page, "0:00:42").size();
        QCOMPARE(findTexts(page, "Desaturation ≤ 88%").size(), size_t(1));
        QCOMPARE(findTexts(page, "DURATION").size(), size_t(1));
        QCOMPARE(collisions(page).join('\n'), "");
    }
    QCOMPARE(rows, QList<size_t>({36, 36, 28}));

    const Pdf pdf(paintPdf(finished));
    pdf.look("table");
    const std::vector<Word> words = pdf.words();
    // Checks in the PDF itself where the first row of a page stands, to half a unit. The words are
    // searched from the start, so the first match is the uppermost row.
    for (const auto &[page, top] : {std::pair(1, 194.4), {2, 183.1}}) {
        const auto first = std::find_if(words.begin(), words.end(), [page = page](const Word &word) {
            return word.page == page && word.text == "0:00:42";
        });
        QVERIFY(first != words.end());
        QVERIFY2(std::abs(first->box.top() - top) < 0.5, qPrintable(QString::number(first->box.top())));
    }
}

void TablesTest::secondTableBeginsWhereItFits()
{
    // The limit between fitting and not: after 31 rows there is still room for the title, header
    // and row of a second table, after 32 it moves on as a whole. A page takes 36 rows, so a
    // heading is never left alone at its foot.
    for (const auto &[rows, onFirstPage] : {std::pair(31, size_t(2)), {32, 1}}) {
        ReportPages pages = begin();
        layTable(pages, eventTable(rows));
        layTable(pages, eventTable(1));
        QCOMPARE(findTexts(pages.finish()[0], "DURATION").size(), onFirstPage);
    }
}

// A note of 500 words in a narrow column can't fit on a page, so the row itself has to be divided.
// The table before it makes it begin further down. Counting the words shows that none is lost or
// printed twice at the breaks.
void TablesTest::rowHigherThanAPage()
{
    ReportPages pages = begin();
    layTable(pages, eventTable(3));
    layTable(pages,
             {"Notes", "", {"DATE", "NOTE"}, {{34}, {40}}, {{{"3/5/24", QString("turned ").repeated(500)}}}});
    const std::vector<ReportPage> finished = pages.finish();
    for (const ReportPage &page : finished)
        QCOMPARE(collisions(page).join('\n'), "");
    QCOMPARE(Pdf(paintPdf(finished)).text().count("turned"), 500);
}

// Without rows not even the title is laid, and a summary with two empty columns takes no space
// either. The page stays fresh and its height is where newPage left it.
void TablesTest::tableWithoutRowsIsNotPrinted()
{
    ReportPages pages = begin();
    layTable(pages, eventTable(0));
    laySummary(pages, {{}, {}});
    QVERIFY(pages.isFresh());
    QCOMPARE(pages.y(), 41.0);
}

void TablesTest::groups()
{
    ReportPages pages = begin();
    layTableGroup(pages, groupOf("SpO₂ %", 3));
    layTableGroup(pages, groupOf("PR bpm", 8));
    layTableGroup(pages, groupOf("PI", 2));
    const std::vector<ReportPage> finished = pages.finish();
    Pdf(paintPdf(finished)).look("groups");

    QCOMPARE(finished.size(), size_t(2));
    const std::vector<TextMark> headers = findTexts(finished[0], "Time");
    // Three tables of the first group and eight of the second; the third group goes to the next
    // page as a whole.
    QCOMPARE(headers.size(), size_t(11));
    // The width of 32 and a gap of 2.
    QCOMPARE(headers[1].start.x() - headers[0].start.x(), 34.0);
    QVERIFY(qFuzzyCompare(headers[3].start.y(), headers[8].start.y())); // six in a line
    // Headers 3 to 10 belong to the second group. Six of them fill a line, so number 9 begins the
    // next one at the left edge.
    QCOMPARE(headers[9].start.x(), headers[0].start.x());
    QCOMPARE(findTexts(finished[1], "PI").size(), size_t(1));
    for (const ReportPage &page : finished)
        QCOMPARE(collisions(page).join('\n'), "");
}

void TablesTest::nothingReachesBeyondThePage()
{
    QStringList kinds;
    for (int i = 1; i <= 30; ++i)
        kinds += QStringLiteral("Excluded kind %1").arg(i);
    ReportPages pages = begin();
    layTable(pages,
             {"",
              "",
              {},
              {{45}, {200}},
              {{{"EXCLUDED EVENTS:", kinds.join(", ")}}, {{"MOST RECURRING EVENTS:", "Alarm Low (3)"}}}});
    // Text that is hard to fit: a title of 216 characters, a header wider than its column and a
    // number without a space to break at.
    layTable(pages, {QString("A very long title ").repeated(12),
                     "(and more)",
                     {"A header too long", "Value"},
                     {{17}, {17}},
                     {{{"NAN", "123456789012345"}}}}); // somebody's note
    const std::vector<ReportPage> finished = pages.finish();
    const Pdf pdf(paintPdf(finished));
    pdf.look("table-hard");
    QCOMPARE(collisions(finished[0]).join('\n'), "");
    // Line breaks become single spaces, so "kind 30" is found even if it was broken there. As the
    // last of the list it would be the first to go if the text were cut.
    const QString text = pdf.text().simplified();
    for (const char *shown : {"kind 30", "123456789012345", "NAN"})
        QVERIFY2(text.contains(shown), shown);
}

void TablesTest::sideBySide()
{
    ReportPages pages = begin();
    // Tables of unequal height and number of columns, the last one without a header.
    const std::vector<ReportTable> tables = {
        {"Events/ SpO₂ Range",
         "",
         {"SpO₂ (%)", "Events"},
         {{20, 4.8}, {30, 4.8}},
         rowsOf(6, {"99 - 95", "3"})},
        {"Time of SpO₂ Below",
         "",
         {"Below", "Time (min)", "Time (%)"},
         {{20, 4.8}, {25, 4.8}, {25, 4.8}},
         rowsOf(9, {"90", "00:12:30", "1.25"})},
        {"Data Quality", "", {}, {{42, 4.8}, {60, 4.8}}, {{{"Excluded due to artifact:", "00:01:00"}}}}};
    for (int i = 0; i < 4; ++i)
        layTablesSideBySide(pages, tables);
    const std::vector<ReportPage> finished = pages.finish();
    Pdf(paintPdf(finished)).look("side-by-side");
    QCOMPARE(finished.size(), size_t(2));
    QCOMPARE(collisions(finished[0]).join('\n'), "");
    // Titles stand on one line, although one table has nine rows and a header and the other a
    // single row and none.
    QCOMPARE(boxOfText(finished[0], "Time of SpO₂ Below").bottom(),
             boxOfText(finished[0], "Data Quality").bottom());
}

void TablesTest::summary()
{
    ReportPages pages = begin();
    const SummaryFigures figures{
        "Summary Statistics",
        {{"Desaturation Index", "1.250/h"}, {"Time spent in Desat", "0:12:34 (1.25%)"}}};
    laySummary(
        pages,
        {{SummaryText{
              "12 Events: SpO₂ ≤ 88%",
              "Desaturation Event was defined as a decrease of SpO₂\n≤ 88% for a minimum of 10 seconds."},
          SummaryText{"Events excluded due to artifact:  ", {}, "3", 9, 9}},
         {figures, SummaryFigures{"", {{"Total Time", "", true}, {"Monitored:", "8h 2m 5s"}}}}});
    // Has to be read before the table is laid, which moves it on.
    const double end = pages.y();
    layTable(pages, eventTable(2));
    const ReportPage page = pages.finish()[0];
    Pdf(paintPdf({page})).look("summary");
    QCOMPARE(collisions(page).join('\n'), "");
    // What follows must begin below the longer column. "Monitored:" is the last line of the right
    // one, which itself begins in the right half of the page.
    QVERIFY(end > boxOfText(page, "Monitored:").bottom());
    QVERIFY(boxOfText(page, "Summary Statistics").left() > PAGE_WIDTH / 2);
}

PAPER_TEST_MAIN(TablesTest)

#include "TablesTest.moc"
