// Pages with what stands around every report's content, and on the way to a reader: as a PDF and from a
// printer.
#include "Paper.h"
#include "reports/painting/Ruler.h"
#include "reports/painting/TextBlocks.h"
#include "support/Places.h"

#include <QPainter>
#include <QPrintEngine>
#include <QPrinter>
#include <QSvgRenderer>

namespace {

// The times read as in the comment only in UTC, which the test's main sets before anything is
// formatted. The recording lasts exactly one day, and hardTexts() counts on that when it makes it
// longer.
PageHeader adele()
{
    constexpr qint64 EVENING = 1709668800000; // 3/5/24 20:00:00
    constexpr qint64 DAY = 86400000;
    return {"St. Mary", "Adele Andersson", "MRN-12345", "Dr. Nunez", "Slept well", EVENING, EVENING + DAY};
}

// The page is begun but not finished, so callers still have to call finish() to get at its marks.
ReportPages begin(const PageHeader &header, const QString &waterMark = {})
{
    ReportPages pages(header, DateTimeFormatter(), waterMark);
    pages.newPage("Desaturation report");
    return pages;
}

// Takes the page's current height and the full width. It is called once for each page, right after
// newPage(), so that no two lines share a place.
void write(ReportPages &pages, const char *text)
{
    pages.fittedText({0, pages.y(), PAGE_WIDTH, 14}, text, {12, Face::Bold}, Qt::AlignLeft);
}

// Three reports in one document: pages 1 and 2, page 3, and pages 4 to 6. A call of newPage() with
// a title starts a report, one without continues it. Tests rely on the total of six and on the
// titles.
std::vector<ReportPage> sixPages()
{
    ReportPages pages(adele(), DateTimeFormatter());
    for (const int count : {2, 1, 3}) {
        pages.newPage(QStringLiteral("Report of %1").arg(count));
        write(pages, "Steffi's office");
        for (int page = 1; page < count; ++page) {
            pages.newPage();
            write(pages, "continued");
        }
    }
    return pages.finish();
}

// Prints into a file, and remembers what CUPS would do with it.
class CupsPrinter : public QPrinter, private QPrintEngine {
public:
    // Keeps a reference to the file printer's engine, so that printer must outlive this one.
    CupsPrinter(QPrinter &file, const QStringList &options) : m_file(*file.printEngine()), m_options(options)
    {
        // Painting goes straight to the file's paint engine, while properties, new pages and
        // metrics pass through this class. That lets it keep the options of CUPS to itself and
        // hand on the rest.
        setEngines(this, file.paintEngine());
    }
    const QStringList &options() const { return m_options; }

private:
    static constexpr int CUPS_OPTIONS = 0xfe00;

    // The options are replaced as a whole. They are a flat list in which names and values take
    // turns, such as "media", "A4", "page-ranges", "1-2,5".
    void setProperty(PrintEnginePropertyKey key, const QVariant &value) override
    {
        if (key == CUPS_OPTIONS)
            m_options = value.toStringList();
        else
            m_file.setProperty(key, value);
    }
    QVariant property(PrintEnginePropertyKey key) const override
    {
        // Whoever asks the engine gets the current list, including what was changed through
        // setProperty(), and a test reads the same list from options().
        return key == CUPS_OPTIONS ? m_options : m_file.property(key);
    }
    bool newPage() override { return m_file.newPage(); }
    bool abort() override { return m_file.abort(); }
    int metric(QPaintDevice::PaintDeviceMetric which) const override { return m_file.metric(which); }
    QPrinter::PrinterState printerState() const override { return m_file.printerState(); }

    QPrintEngine &m_file;
    QStringList m_options;
};

} // namespace

// Some tests look at the marks of a page before it is painted, others at the finished PDF through
// poppler's command line tools, which must be installed: Pdf::ask() fails the test if a tool does
// not run or reports an error.
class PagesTest : public QObject {
    Q_OBJECT

private slots:
    void page();
    void pagesAreCounted();
    void looksTheSameFromEveryThread();
    void hardTexts_data();
    void hardTexts();
    void arabicLettersAreJoined();
    void japaneseAndChineseNamesPrint();
    void waterMark();
    void printsOnOtherPaper();
    void printsTheChosenPages_data();
    void printsTheChosenPages();
    void aPictureOfEachPage();
};

void PagesTest::page()
{
    const Pdf pdf(paintPdf(begin(adele()).finish()));
    pdf.look("page");
    // US Letter, 8.5 by 11 inches at 72 points each.
    QVERIFY(pdf.ask("pdfinfo").contains("612 x 792 pts"));

    // The first two lines of the answer are the table's headings.
    QStringList fonts = pdf.ask("pdffonts").trimmed().split('\n').mid(2);
    for (QString &font : fonts)
        font = font.simplified().section(' ', 0, 4);
    fonts.sort();
    QCOMPARE(fonts, QStringList({"Roboto-Bold CID TrueType Identity-H yes",
                                 "Roboto-Light CID TrueType Identity-H yes",
                                 "Roboto-Regular CID TrueType Identity-H yes"}));

    const std::vector<Word> words = pdf.words();
    struct Place {
        const char *word;
        double x;
        double y;
    };
    for (const Place &place : {Place{"St.", 22.7, 41.9},
                               {"Adele", 36.9, 77.2},
                               {"MRN-12345", 36.9, 93.3},
                               {"Dr.", 178.6, 77.2},
                               {"1", 374.2, 62.4},
                               {"3/5/24", 323.2, 77.2},
                               {"Slept", 467.7, 77.2}}) {
        // Takes the first word that reads so, in the order in which pdftotext lists them.
        const auto word = std::find_if(words.begin(), words.end(),
                                       [&](const Word &each) { return each.text == place.word; });
        QVERIFY2(word != words.end(), place.word);
        // The upper left corner of the word may be up to half a point off in a straight line, not
        // half a point each way.
        QVERIFY2(std::hypot(word->box.x() - place.x, word->box.y() - place.y) < 0.5, place.word);
    }
    QCOMPARE(qRound(10 * words.back().box.right()), 5953);
    QVERIFY(pdf.text().contains("DATA SAMPLE RESOLUTION: 2 seconds"));

    // Pictures have 300 pixels per inch, so the column at 1200 is 4 inches from the left. The four
    // dark rows are a rule of about 0.96 points, close to 37 points below the top.
    const QImage picture = pdf.picture(1);
    QStringList dark;
    for (int row = 140; row < 170; ++row) {
        if (qGray(picture.pixel(1200, row)) < 128)
            dark += QString::number(row);
    }
    QCOMPARE(dark.join(' '), "154 155 156 157");
}

void PagesTest::pagesAreCounted()
{
    // Numbers run through all three reports, and each page names the total of the whole document,
    // not that of its report.
    const QString text = Pdf(paintPdf(sixPages())).text();
    for (int page = 1; page <= 6; ++page)
        QVERIFY(text.contains(QStringLiteral("page %1 of 6").arg(page)));
    QVERIFY(text.contains("REPORT OF 3"));
}

void PagesTest::looksTheSameFromEveryThread()
{
    const auto placesOf = [](const QByteArray &pdf) {
        const QString text = Pdf(pdf).ask("pdftotext", {"-bbox"}, {"-"});
        return text.mid(text.indexOf("<body>")); // above it stands when the file was made
    };
    const QString here = placesOf(paintPdf(sixPages()));
    QByteArray painted;
    // Pages are laid out as well as painted in the worker. It writes to a variable of this
    // function, which is read only after wait() has seen the thread end, so no lock is needed.
    const std::unique_ptr<QThread> worker(QThread::create([&] { painted = paintPdf(sixPages()); }));
    worker->start();
    QVERIFY(worker->wait(60000));
    QCOMPARE(placesOf(painted), here);
}

void PagesTest::hardTexts_data()
{
    QTest::addColumn<QString>("name");
    QTest::addColumn<QString>("comments");
    QTest::addColumn<QString>("shown"); // whole, on one line
    QTest::newRow("accents") << "Östra Ångström"
                             << "Steffi's office"
                             << "Östra Ångström";
    // Just the second name is looked for, so a line break after "Peggy" would be allowed.
    QTest::newRow("two names") << "Peggy Lindholm-Østergaard"
                               << ""
                               << "Lindholm-Østergaard";
    QTest::newRow("too wide for large letters") << "Wilhelmina Wintermantel-Wagner"
                                                << "Wilhelmina Wintermantel-Wagner"
                                                << "Wilhelmina Wintermantel-Wagner";
    // Letters this wide are not expected whole anywhere; what has to survive is the label of a
    // field.
    QTest::newRow("wide letters") << QString(60, 'W') << QString(300, 'W') << "DOCTOR";
    QTest::newRow("long comment") << "Steffi" << QString("slept badly ").repeated(25) << "Steffi";
    // The last word stands at the very end of 172 characters, so finding it shows that the comment
    // was not cut.
    QTest::newRow("comments of three nights")
        << "Steffi"
        << QString("Slept badly, woke up twice and asked for water at dawn; ").repeated(3) + "NICU"
        << "NICU";
    // These are 600000 characters, which have to be laid out without holding up the test or
    // pushing the name away.
    QTest::newRow("a book as comment") << "Steffi" << QString("slept badly ").repeated(50000) << "Steffi";
    QTest::newRow("lines") << "Adele\nAndersson"
                           << "one\ntwo"
                           << "Adele Andersson";
}

void PagesTest::hardTexts()
{
    QFETCH(QString, name);
    QFETCH(QString, comments);
    QFETCH(QString, shown);
    PageHeader header = adele();
    // The same text has to fit into two fields at once.
    header.patientName = header.doctor = name;
    header.patientId = "MRN-123456789012345678901234567890";
    header.comments = comments;
    // The recording of one day grows by 300 days, which gives the 301 days looked for below.
    header.endMs += 300 * (header.endMs - header.startMs);
    const std::vector<ReportPage> pages = begin(header).finish();
    QCOMPARE(collisions(pages[0]).join('\n'), "");
    QVERIFY(boxOfText(pages[0], "301 days, 0:00:00").right() < 150.1); // short of the next field
    const Pdf pdf(paintPdf(pages));
    pdf.look(QString("hard-") + QTest::currentDataTag());
    QVERIFY(pdf.text().contains(shown));
    QVERIFY(pdf.text().contains("Confidential Patient Information"));
    // Text may be shortened with an ellipsis in the line at the top, but a field further down that
    // ends in one fails the test.
    for (const TextMark &mark : marksOf<TextMark>(pages[0])) {
        if (mark.text.endsWith(QChar(0x2026)))
            QVERIFY(mark.start.y() < 33.5); // above the rule
    }
}

void PagesTest::arabicLettersAreJoined()
{
    const QString name = QStringLiteral("الأندلسي");
    double apart = 0;
    // Measured one by one, letters take their isolated forms. Joined ones are narrower, so a word
    // as wide as the sum of its letters was not shaped. All letters of this name are single
    // QChars, so the loop splits none.
    for (const QChar letter : name)
        apart += textWidth(letter, {});
    QVERIFY(textWidth(name, {}) < 0.95 * apart);
}

// Where no font has them, all letters are the same box.
void PagesTest::japaneseAndChineseNamesPrint()
{
    const auto print = [](const QString &name) {
        PageHeader header = adele();
        header.patientName = name;
        return Pdf(paintPdf(begin(header).finish())).picture(1);
    };
    // Both names have two characters and all else on the page is equal, so two boxes each would
    // give the same picture.
    QVERIFY(print(QStringLiteral("山田")) != print(QStringLiteral("李雷")));
}

void PagesTest::waterMark()
{
    const QString text = "FOR INTERNAL USE ONLY";
    const ReportPage page = begin(adele(), text).finish()[0];
    const QRectF box = boxOfText(page, text);
    QVERIFY(box.top() > 30 && box.bottom() < 259 && box.left() > 0 && box.right() < PAGE_WIDTH);
    // Without the argument the text is empty, and a page must then be free of it.
    QVERIFY(findTexts(begin(adele()).finish()[0], text).empty());
}

void PagesTest::printsOnOtherPaper()
{
    const std::vector<ReportPage> pages = sixPages();
    const QTemporaryDir folder;
    QPrinter printer(QPrinter::HighResolution);
    printer.setOutputFormat(QPrinter::PdfFormat);
    printer.setOutputFileName(folder.filePath("printed.pdf"));
    printer.setResolution(600);
    // A4 is 210 mm wide, so 190 mm are left between the margins.
    printer.setPageLayout(QPageLayout(QPageSize(QPageSize::A4), QPageLayout::Portrait,
                                      QMarginsF(10, 10, 10, 10), QPageLayout::Millimeter));
    QVERIFY(printPages(pages, printer));

    // The printer still exists here, so printPages() must have ended its painting for the file to
    // be complete.
    QFile file(printer.outputFileName());
    QVERIFY(file.open(QIODevice::ReadOnly));
    const Pdf printed(file.readAll());
    printed.look("printed");
    // Spaces are evened out, since pdftotext spreads words by their place and the pages differ in
    // scale.
    QCOMPARE(printed.text().simplified(), Pdf(paintPdf(pages)).text().simplified());

    const QImage picture = printed.picture(1);
    int longest = 0;
    for (int row = 0; row < picture.height(); ++row) {
        int dark = 0;
        for (int x = 0; x < picture.width(); ++x)
            dark += qGray(picture.pixel(x, row)) < 128;
        // The row with the most dark pixels is the longest rule, which spans the page's content.
        longest = std::max(longest, dark);
    }
    // From pixels at 300 per inch to millimetres: about 2244 pixels make 190 mm, so the page was
    // scaled to the full width between the margins.
    QCOMPARE(qRound(longest / 300.0 * 25.4), 190);
}

// What the print dialog asks of CUPS is there for whoever opens the printer's engine.
void PagesTest::printsTheChosenPages_data()
{
    QTest::addColumn<QStringList>("options");
    QTest::addColumn<int>("first");
    QTest::addColumn<bool>("isReversed");
    QTest::addColumn<QString>("printed");
    // Ranges are given as CUPS writes them, in one string with commas.
    const QStringList ranges{"media", "A4", "page-ranges", "1-2,5"};
    const QStringList odd{"page-set", "odd"};
    QTest::newRow("from the second on") << QStringList() << 2 << false << "2 3 4 5 6";
    QTest::newRow("from the second on, reversed") << QStringList() << 2 << true << "6 5 4 3 2";
    QTest::newRow("ranges") << ranges << 0 << false << "1 2 5";
    QTest::newRow("ranges, reversed") << ranges << 0 << true << "5 2 1";
    QTest::newRow("odd ones, reversed") << odd << 0 << true << "5 3 1";
    QTest::newRow("every other from the second on") << odd << 2 << false << "2 4 6"; // Qt swaps the sets
}
void PagesTest::printsTheChosenPages()
{
    QFETCH(QStringList, options);
    QFETCH(int, first);
    QFETCH(bool, isReversed);
    QFETCH(QString, printed);
    const QTemporaryDir folder;
    QPrinter pdf(QPrinter::HighResolution);
    pdf.setOutputFormat(QPrinter::PdfFormat);
    pdf.setOutputFileName(folder.filePath("printed.pdf"));
    CupsPrinter printer(pdf, options);
    // From 0 to 0 means that no range is set, and all pages are to be printed.
    printer.setFromTo(first, first ? 6 : 0);
    printer.setPageOrder(isReversed ? QPrinter::LastPageFirst : QPrinter::FirstPageFirst);
    QVERIFY(printPages(sixPages(), printer));
    // The pages are already chosen when they reach the printer. If the options stayed, CUPS would
    // choose again: of the three pages printed for "1-2,5" it would keep the first two. Other
    // options, such as the paper, must remain.
    QVERIFY(!printer.options().contains("page-ranges") && !printer.options().contains("page-set"));
    QCOMPARE(printer.options().contains("media"), options.contains("media"));

    QFile file(pdf.outputFileName());
    QVERIFY(file.open(QIODevice::ReadOnly));
    QStringList pages;
    // Each footer holds the page's number in the whole document, so the matches tell which pages
    // were printed and in which order. One digit is enough for six pages.
    auto footers = QRegularExpression("page (\\d) of 6").globalMatch(Pdf(file.readAll()).text());
    while (footers.hasNext())
        pages += footers.next().captured(1);
    QCOMPARE(pages.join(' '), printed);
}

void PagesTest::aPictureOfEachPage()
{
    const QTemporaryDir folder;
    // The folder does not exist yet and has to be made. The file's name is put in small letters,
    // the folder's is kept, and numbers start at 0.
    const QStringList files = writeSvgFiles(sixPages(), folder.filePath("New/Night.SVG"));
    QCOMPARE(files.size(), 6);
    QCOMPARE(files.last(), folder.filePath("New/night_5.svg"));
    // A single page gets a number too, and a name without an ending gets one.
    QCOMPARE(writeSvgFiles({{}}, folder.filePath("Night")), {folder.filePath("night_0.svg")});

    QSvgRenderer page(files.first());
    QImage picture(page.viewBox().size() / 3, QImage::Format_RGB32);
    QCOMPARE(picture.size(), QSize(803, 1055));
    // A new QImage has undefined pixels, so without this the count of dark ones below would mean
    // nothing.
    picture.fill(Qt::white);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    page.render(&painter);
    // The painter has to let go of the picture before it is saved and read.
    painter.end();
    const QString pictures = QString::fromUtf8(PICTURES_FOLDER);
    QDir().mkpath(pictures);
    QVERIFY(picture.save(pictures + "/paper-svg.png"));
    int dark = 0; // above the content
    for (int x = 0; x < picture.width(); ++x) {
        for (int y = 0; y < 200; ++y)
            dark += qGray(picture.pixel(x, y)) < 128;
    }
    QVERIFY(dark > 1000);
}

PAPER_TEST_MAIN(PagesTest)

#include "PagesTest.moc"
