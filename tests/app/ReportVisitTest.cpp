// From a recording or from spot checks to their reports: one document on screen, in a file and on paper.
#include "../reports/painting/Paper.h"
#include "ProgramTest.h"
#include "foundation/FileHelper.h"
#include "support/FullRecording.h"
#include "support/Night.h"
#include "support/SimulatedInstrument.h"
#include "support/StoredDownload.h"
#include "trend/catalogue/InfoTypes.h"

#include <QApplication>
#include <QPrinter>
#include <QStyleHints>
#include <unistd.h>

namespace {
// What the web engine wants before the application object is made, the second for root alone.
const bool isPrepared = [] {
    // This runs while static objects are initialised, before QTEST_MAIN makes the application,
    // because the attribute has no effect later. For other users the || stops at the first
    // operand; for root the result tells whether the variable could be set. initTestCase() checks
    // it.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    return geteuid() != 0 || qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1");
}();
} // namespace

// init() only prepares the folder, and the tests open the window themselves, since one of them has
// to set up the program first. m_window is the window being worked on: openReportsBy() turns it to
// the reports window, takeMainWindow() back to the main one, and the helpers act on whichever it
// is.
class ReportVisitTest : public ProgramTest {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        QVERIFY(isPrepared);
        QLoggingCategory::setFilterRules("reports.warning=false");
    }
    void init() { begin(); }
    void cleanup() { end(); }

    void aNightsReports()
    {
        openNight();
        openReports("Generate Reports");
        look("report selection");
        // Nothing is chosen yet, so there is nothing to preview.
        QVERIFY(!find("Preview Reports")->isEnabled());
        tick("Generate Desaturations");
        tick("Generate % times");
        press("Capnography");
        tick("Generate Trends Report");
        press("Trends Report");
        tick("1hr");
        makePreview();
        lookAtPreview("report preview");

        const QString path = reports().pdfUrl().toLocalFile();
        QVERIFY(QFileInfo(path).path() == QDir::tempPath());
        const Pdf pdf(readBytesFromFile(path));
        // Takes what stands between "Pages:" and the end of that line, as the number that the
        // texts on screen have to agree with.
        const QString pages = pdf.ask("pdfinfo").section("Pages:", 1).section('\n', 0, 0).trimmed();
        const QString text = pdf.text();
        // The choices made above give Desaturations and % times for Tandel, and the trends over
        // the full duration and by the hour for Capnography.
        QVERIFY(find(QStringLiteral("4 reports, %1 pages (2 Tandel, 2 Capnography)").arg(pages)));
        // The figures fit together: 9 events in about 4.55 hours are 1.978 per hour, and 0:06:32,
        // which is 392 seconds, is 2.39% of that same time.
        for (const QString &expected :
             {QStringLiteral("page %1 of %1").arg(pages), QStringLiteral("9 Events: SpO₂ < 89%"),
              QStringLiteral("1.978/h"), QStringLiteral("0:06:32 (2.39%)"), QStringLiteral("40.17%"),
              QStringLiteral("97.12%"), QStringLiteral("2.88%"),
              QStringLiteral("FULL DURATION REPORT CAPNOGRAPHY"), QStringLiteral("1HR REPORT CAPNOGRAPHY")})
            QVERIFY2(text.contains(expected), qPrintable(expected));

        const auto printer = std::make_shared<QPrinter>(QPrinter::HighResolution);
        const QString printed = m_folder->filePath("printed.pdf");
        printer->setOutputFileName(printed);
        printer->setPageSize(QPageSize(QPageSize::Letter));
        // find() gives the text of the button. Its parent is the button, which is what gets
        // disabled.
        const QQuickItem *print = find("Print")->parentItem();
        // Returns before the pages are printed and shares the printer meanwhile. isPrinting()
        // tells when the output can be read.
        reports().printOn(printer);
        QVERIFY(!print->isEnabled()); // a second press would wait for the first
        QTRY_VERIFY(!reports().isPrinting());
        QVERIFY(print->isEnabled());
        // The paper has to carry the same words as the document on screen. Spaces and line breaks
        // are evened out before the comparison.
        QCOMPARE(Pdf(readBytesFromFile(printed)).text().simplified(), text.simplified());
        QCOMPARE(printer->docName(), QStringLiteral("Reports"));

        const QString saved = m_folder->filePath("dots.v1.2.pdf");
        // The name is typed without ".pdf". What follows its last dot is no such ending, so ".pdf"
        // is added, and the question about replacing names the file that would really be written.
        const QUrl typed = QUrl::fromLocalFile(m_folder->filePath("dots.v1.2"));
        writeBytesToFile(saved, "an earlier report");
        for (const char *answer : {"Cancel", "OK"}) {
            // Checked before each answer: the second time round it shows that Cancel has left the
            // earlier file alone.
            QCOMPARE(readBytesFromFile(saved), QByteArray("an earlier report"));
            reports().savePdf(typed);
            settle();
            QVERIFY(find("There is already a file dots.v1.2.pdf.\nIt will be replaced."));
            press(answer);
        }
        QCOMPARE(readBytesFromFile(saved), readBytesFromFile(path));
        QVERIFY(find("PDF file saved successfully."));
        press("OK");
        // A path below a plain file cannot be created, so this save has to fail.
        reports().savePdf(QUrl::fromLocalFile(saved + "/below a file.pdf"));
        settle();
        QVERIFY(find("Failed to save report."));
        press("OK");

        press("Back to Report Selection");
        QVERIFY(find("Currently"));
        // The document on screen is a temporary file, removed when the preview is left.
        QVERIFY(!QFile::exists(path));

        // The choices are there again, and follow the settings.
        click(find("Close Window"));
        takeMainWindow();
        library().settings.saveSetting(Settings::REPORT_THRESHOLD_COMPARATOR,
                                       ThresholdComparator::GREATER_LESS_THAN_OR_EQUAL);
        // Another Nelvar has given the recording to somebody else.
        const PatientRow roe = library().patientRepo.createPatient({.label = "Roe, Baby"});
        library().continuousRepo.associateSessions(m_program->trend.shown().sessions.sessionIds,
                                                   roe.patient_id);
        openReports("Generate Reports");
        QVERIFY(find("4"));
        makePreview();
        // The setting now counts values equal to the threshold too. Dips that just reach 89% are
        // added, and the 9 events become 13.
        QVERIFY(previewText().contains("13 Events: SpO₂ ≤ 89%"));
        QVERIFY(previewText().contains(roe.label));
        const QString kept = reports().pdfUrl().toLocalFile();
        // Saves the temporary document under its own name. The first OK answers the question about
        // replacing it, the second the message of success.
        reports().savePdf(reports().pdfUrl()); // it is the user's now
        settle();
        press("OK");
        press("OK");
        m_window->close();
        takeMainWindow();
        // Removing the file succeeds only if it still exists: closing must not have deleted what
        // the user has saved.
        QVERIFY(QFile::remove(kept));
    }

    void whoOnlyLooksChangesNoChoice()
    {
        openNight();
        openReports("Generate Reports");
        ReportConfigurationStore other(library()); // of another Nelvar
        ReportConfigurationSet theirs = other.load();
        // Makes the stored choices differ from those the open window has read. If closing wrote
        // them back unchanged, the comparison at the end would fail.
        for (ReportConfiguration &report : theirs.configurations)
            report.enabled = true;
        other.save(theirs);
        m_window->close();
        takeMainWindow();
        QVERIFY(other.load().configurations == theirs.configurations);
    }

    void whatTheRecordingDoesNotTellIsNamed()
    {
        using namespace TrendDBConstants;
        // The 300 samples have a plain value, but the alarm that declares SpO₂ invalid starts with
        // them and has no end. Desaturations then find no valid data, while the actual times can
        // still be reported.
        constexpr int SAMPLES = 300;
        const quint32 invalid = INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_INVALID;
        open();
        storeDownload(
            library(),
            TavrekDirectory{.sessions = {{SAMPLES}},
                            .channels = {{.key = TAVREK_KEY_CORVIN_4_TANDEL,
                                          .params = {{INFOTYPE_PARAM_SPO2, std::vector<double>(SAMPLES, 97)}},
                                          .events = {{invalid, 0, EventStateEnum::ACTIVE}}}}});
        openRecording();
        openReports("Generate Reports");
        tick("Generate Desaturations");
        tick("Generate Actual times");
        press("Preview Reports");
        QTRY_VERIFY(find("There is no valid data for:\nDesaturations (Tandel)"));
        settle();
        takePicture(*m_window, "report missing");
        press("OK");
        // The report without data is named and left out, and the other one is still made.
        QTRY_VERIFY(find("1 reports, 1 page (1 Tandel)"));

        press("Back to Report Selection");
        // A second tick takes the choice back. Desaturations alone remain, so no document can be
        // made at all.
        tick("Generate Actual times");
        press("Preview Reports");
        QTRY_VERIFY(find("No Preview"));
        settle();
        press("OK");
        QVERIFY(find("REPORTS SELECTION"));
        // After the message the focus is back on the button that led to it, which matters to
        // whoever works by keys.
        QCOMPARE(m_window->activeFocusItem()->property("text"), "Preview Reports");
        QVERIFY(reports().pdfUrl().isEmpty());
        press("Preview Reports");
        QTRY_VERIFY(find("No Preview"));
        // Closes the window while the message is still open. The reports have to open again
        // afterwards and give the same answer.
        m_window->close(); // without an answer
        takeMainWindow();
        openReports("Generate Reports");
        press("Preview Reports");
        QTRY_VERIFY(find("No Preview"));
        settle();
        press("OK");
        // Swaps the two choices, from the report without data to the one that has some, and the
        // preview works again.
        tick("Generate Desaturations");
        tick("Generate Actual times");
        makePreview();
    }

    void leftWhileTheyAreMade()
    {
        open();
        storeDownload(library(), fullRecording({}));
        openRecording();
        openReports("Generate Reports");
        lookAt(*m_window, QStringLiteral("report selection of everything"), {{800, 500}, {1000, 990}});
        // Switches the report of every panel in every channel on or off by the given test,
        // directly in the choices and without clicks.
        const auto choose = [this](const std::function<bool(const ReportPanel &)> &isWanted) {
            for (const ReportChannel &channel :
                 qobject_cast<ReportChoices *>(reports().choices())->channels()) {
                for (ReportPanel *panel : channel.panels)
                    panel->setReportEnabled(isWanted(*panel));
            }
        };
        choose([](const ReportPanel &) { return true; });
        reports().makePreview();
        // Goes back while the reports are still being made. The unfinished work must not turn up
        // later: the next preview holds one report, not all of them.
        reports().goBack();
        settle();
        QVERIFY(find("REPORTS SELECTION"));
        choose([](const ReportPanel &panel) { return panel.title() == "Desaturations"; });
        makePreview();
        QVERIFY(reports().description().startsWith("1 reports, "));
        press("Back to Report Selection");
        choose([](const ReportPanel &) { return true; });
        makePreview();
        lookAtPreview("report preview of everything");
        press("Back to Report Selection");
        reports().makePreview();
        // Closing begins in the middle of the work. The reports window has to go, and no document
        // may be left.
        m_program->closing();
        takeMainWindow();
        QVERIFY(reports().pdfUrl().isEmpty());
    }

    void spotChecks()
    {
        // Made here and not by open(), because the watermark is set before the window opens.
        // open() keeps a program that already exists.
        m_program = std::make_unique<Application>();
        m_program->waterMark.setType(WaterMarkType::InternalUseOnly);
        open();
        // Writes the night and the spot checks into one folder, so that they arrive as a single
        // import.
        storeDownload(library(), [](const QString &folder) {
            writeTavrekDownload(folder, nightOnMonitor({}));
            writeSessionRecords(folder + QStringLiteral("/Trend"), checksOfNight({}));
        });
        press("Previous Imports");
        SelectedSpotChecks selection;
        // The library is new, so its first import has the id 1.
        selection.sessions = library().spotCheckRepo.list({.importId = 1}).rows;
        m_program->spotChecks.open(selection);
        QTRY_VERIFY(m_program->spotChecks.isOpen());
        settle();
        openReports("generate report");
        look("report selection of spot checks");
        makePreview();
        lookAtPreview("report preview of spot checks");
        QVERIFY(
            find("9 reports, 3 pages (5 Vital Signs Spot Checks, 3 Zorb Spot Checks, 1 CCHD Spot Checks)"));
        QCOMPARE(previewText().count("FO\n"), 3); // the watermark, as read from one side
    }

    // Leads from the simulated monitor through import, patient, editing, events and reports to a
    // saved file without a click on any of these steps. The helpers find each control by the name
    // that screen readers get, so a control that Tab does not reach or that has no name fails the
    // test.
    void theKeyboardAloneLeadsFromAMonitorToAReport()
    {
        // Has to live until the import is done, and as a local object it lasts to the end of the
        // test.
        const SimulatedInstrument monitor({"--choose-in-nelvar"});
        open();
        pressKeys(*m_window, {Qt::Key_Right, Qt::Key_Right, Qt::Key_Return}); // "Start Imports"
        settle();
        enterAt("Import");
        QTRY_VERIFY_WITH_TIMEOUT(find("Import Successful"), 20'000);
        settle();
        enterAt("OK");

        pressKeys(*m_window, {Qt::Key_Space}); // the first recording
        enterAt("Associate");
        enterAt("NEW PATIENT");
        typeText(*m_window, "Bed 7");
        enter();
        QTest::qWait(QGuiApplication::styleHints()->mouseDoubleClickInterval()); // as who reads what follows
        enter();
        enterAt("Show");
        QTRY_VERIFY(m_program->trend.isOpen());
        settle();
        QVERIFY(find("Bed 7"));

        enterAt("Edit");
        pressKeys(*m_window, {Qt::Key_Space, Qt::Key_Tab, Qt::Key_Right, Qt::Key_Right});
        enterAt("Cut");
        enterAt("Ok");
        QVERIFY(m_program->trend.editing()->isModified());

        enterAt("Events");
        enterAt("Add event");
        enterAt("ICU");
        enterAt("Routine");
        enterAt("Miscellaneous");
        enter();
        QVERIFY(find("ICU Routine Miscellaneous"));

        openReportsBy([this] { enterAt("Generate Reports"); });
        goTo("Generate Oximetry");
        pressKeys(*m_window, {Qt::Key_Space});
        enterAt("Preview Reports");
        waitForPreview();
        enterAt("Save pdf", Qt::Key_Backtab); // the other way leads through the web engine
        // The dialog for the file name is made of widgets, unlike the Qt Quick windows. A widget
        // with the focus therefore shows that it is open, and the keys below go to it.
        QTRY_VERIFY(QApplication::focusWidget());
        const QString path = m_folder->filePath("night.pdf");
        QTest::keyClicks(QApplication::focusWidget(), path);
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Return);
        QTRY_VERIFY(find("PDF file saved successfully."));
        QVERIFY(Pdf(readBytesFromFile(path)).text().contains("Bed 7"));
    }

private:
    ReportsViewModel &reports() { return m_program->reports; }
    // Reads the temporary document, so it needs a finished preview that has not been left yet.
    QString previewText() { return Pdf(readBytesFromFile(reports().pdfUrl().toLocalFile())).text(); }

    void openNight()
    {
        open();
        storeDownload(library(), nightOnMonitor({}));
        openRecording();
    }
    // Needs a stored recording, as the result is used without a check. Opens the latest session
    // directly, past the list of imports.
    void openRecording()
    {
        press("Previous Imports");
        m_program->trend.open(*readSelectedContinuousSessions(library(), {latestSession(library())}));
        QTRY_VERIFY(m_program->trend.isOpen());
        settle();
    }
    void openReports(const char *button)
    {
        openReportsBy([&] { press(button); });
    }
    // Runs the given way to the reports and waits until another window has the focus. m_window
    // then stands for that one. The rest checks that the main window is blocked for the mouse, for
    // screen readers and for activation alike.
    void openReportsBy(const std::function<void()> &way)
    {
        m_mainWindow = m_window;
        way();
        QTRY_VERIFY(QGuiApplication::focusWindow() && QGuiApplication::focusWindow() != m_window);
        m_window = qobject_cast<QQuickWindow *>(QGuiApplication::focusWindow());
        QCOMPARE(m_window->title(), QStringLiteral("Ostrana Nelvar - Reports"));
        QCOMPARE(m_window->type(), Qt::Dialog); // in front of the main window, which waits meanwhile
        // If the main window took this click, it would leave the recording for the patients.
        click(findText(*m_mainWindow, QStringLiteral("PATIENTS")));
        QVERIFY(m_program->trend.isOpen() || m_program->spotChecks.isOpen());
        QCOMPARE(pressableBySpeech(*m_mainWindow).join(", "), QString());
        const QSignalSpy turns(m_mainWindow, &QWindow::activeChanged);
        m_mainWindow->requestActivate(); // as a click does
        // Two changes: the main window becomes active for a moment and loses that again to the
        // dialog in front of it.
        QTRY_COMPARE(turns.size(), 2);
        QVERIFY(m_window->isActive());
        settle();
    }
    // Needs openReportsBy() before it, which notes the main window. Waits until the reports window
    // is gone and makes the main one active, since keys go to the active window.
    void takeMainWindow()
    {
        QTRY_COMPARE(QGuiApplication::topLevelWindows().size(), 1);
        m_window = m_mainWindow;
        m_window->requestActivate();
        QVERIFY(QTest::qWaitForWindowActive(m_window));
    }
    void makePreview()
    {
        press("Preview Reports");
        waitForPreview();
    }
    // The Print button exists and is enabled once the document is ready. After that, a pixel at
    // the left edge has to turn white, which shows that the page is drawn too.
    void waitForPreview()
    {
        QTRY_VERIFY_WITH_TIMEOUT(find("Print") && find("Print")->parentItem()->isEnabled(), 60'000);
        settle();
        // The engine draws it later than it says. Here is the page's left margin.
        QTRY_COMPARE(m_window->grabWindow().pixelColor(95, m_window->height() / 2), QColor(Qt::white));
    }
    // Turns a choice over, so a second call takes it back. Asking for an item that Tab can reach
    // leaves out plain texts with the same name.
    void tick(const QString &name)
    {
        click(findItem(*m_window, [&name](QQuickItem *item) {
            const QAccessibleInterface *control = QAccessible::queryAccessibleInterface(item);
            return item->activeFocusOnTab() && control && control->text(QAccessible::Name) == name;
        }));
        settle();
    }
    // To what screen readers call so.
    void goTo(const QString &name, Qt::Key way = Qt::Key_Tab)
    {
        const auto isThere = [&] {
            const QAccessibleInterface *control =
                QAccessible::queryAccessibleInterface(m_window->activeFocusItem());
            return control && control->text(QAccessible::Name) == name;
        };
        // Gives up after 80 keys, so that a control out of reach fails the test instead of going
        // round for ever.
        for (int i = 0; !isThere() && i < 80; ++i)
            pressKeys(*m_window, {way});
        QVERIFY2(isThere(), qPrintable(name));
    }
    void enter()
    {
        pressKeys(*m_window, {Qt::Key_Return});
        settle();
    }
    void enterAt(const QString &name, Qt::Key way = Qt::Key_Tab)
    {
        // A failed check leaves only the helper it stands in, and the test goes on to its next
        // line. Without this, each later step would press up to 80 keys in vain.
        if (QTest::currentTestFailed())
            return;
        goTo(name, way);
        enter();
    }
    // Without asking for controls: that way leads into the engine, in which the sanitizers see no types.
    void lookAtPreview(const QString &name)
    {
        takePicture(*m_window, name);
        QCOMPARE(clippedTexts(*m_window), QStringList());
    }
    // Hides the look() of ProgramTest, because the reports window is shown in other sizes.
    void look(const QString &name) { lookAt(*m_window, name, {{1346, 608}, {1000, 990}}); }

    // The main window while m_window stands for the reports. Set by openReportsBy().
    QQuickWindow *m_mainWindow = nullptr;
};

QTEST_MAIN(ReportVisitTest)
#include "ReportVisitTest.moc"
