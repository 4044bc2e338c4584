// The page of one import as a user works with it.
#include "SessionsFixture.h"
#include "imports/ImportsViewModel.h"
#include "model/SessionCombiner.h"
#include "support/Views.h"

// Each test gets a fresh fixture with one import and one patient, lets show() load the page over
// it and then works with clicks and keys. The results are read mainly from the fixture's lists,
// not from the page.
class ImportSessionViewTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase() { registerImportTypes(); }
    void init()
    {
        begin();
        m = std::make_unique<SessionsFixture>();
        m_import = m->addImport();
        m_ada = m->addPatient("Ada Lovelace");
    }
    void cleanup()
    {
        // The view goes first because its page was given a pointer to m->page, which dies with the
        // fixture.
        m_view.reset();
        m.reset();
        end();
    }

    void everythingIsLegible()
    {
        using enum SpotCheckTypeEnum;
        // Saved before the page is shown, as press() below looks for dates in exactly this form.
        m->model.library.settings.saveSetting(Settings::DATE_TIME_FORMAT,
                                              {DateFormatEnum::DD_B_YYYY, TimeFormatEnum::TwelveHour});
        // Hours 0, 4 and 8 have no patient, the others have Ada.
        for (int hour = 0; hour < 9; ++hour)
            m->addRecording(m_import, hour, hour % 4 ? std::optional(m_ada) : std::nullopt, hour == 5);
        const qint64 empty = m->addRecording(m_import, 10, {}, true);
        const qint64 other = m->addRecording(m_import, 11, {}, true);
        combineTrendSessions(m->model.library, {empty, other});
        show();
        takePicture(*m_view, QStringLiteral("sessions_without_spot_checks"));
        // The types take turns, and hours divisible by three have no patient: hour 6 is a CCHD
        // without one.
        for (int hour = 0; hour < 20; ++hour) {
            m->addSpotCheck(m_import, hour, std::array{VitalSign, Zorb, CCHD, Zazudav}[hour % 4],
                            hour % 3 ? std::optional(m_ada) : std::nullopt);
        }
        show();
        press("05-Mar-2024 07:59:58 PM");
        press("05-Mar-2024 08:59:58 PM");
        lookAt(*m_view, "sessions", {{1024, 646}, {1920, 930}});
    }

    void clicksSelect()
    {
        for (int hour = 0; hour < 3; ++hour)
            m->addRecording(m_import, hour, m_ada);
        m->addSpotCheck(m_import, 9, SpotCheckTypeEnum::Zorb, m_ada);
        show();
        const auto pressRow = [this](int row) {
            click(findText(*m_view, m->continuous.rows()[row].startDateTime));
            QTest::qWait(0);
        };
        QTest::keyClick(m_view.get(), Qt::Key_Space); // the keys work on the sessions at once
        QVERIFY(m->continuous.isSelected(0));
        // Space has selected row 0. Two clicks take it out and put it back, two more put row 1 in
        // and take it out, so row 0 alone remains. Neither pair may count as a double click, which
        // would add to m->shown.
        pressRow(0);
        pressRow(0);
        pressRow(1);
        pressRow(1);
        QVERIFY(m->continuous.isSelected(0));
        QCOMPARE(m->continuous.selectedIds().size(), 1u);
        // Down goes from row 1, clicked last, to row 2, where the second Space undoes the first.
        // Two Ups then lead back to row 0, which Return opens.
        QTest::keyClick(m_view.get(), Qt::Key_Down);
        QTest::keyClick(m_view.get(), Qt::Key_Space);
        QVERIFY(m->continuous.isSelected(2));
        QTest::keyClick(m_view.get(), Qt::Key_Space);
        QCOMPARE(m->shown.size(), 0u);
        for (const Qt::Key key : {Qt::Key_Up, Qt::Key_Up, Qt::Key_Return}) // of the one that is chosen alone
            QTest::keyClick(m_view.get(), key);
        QCOMPARE(m->shown.size(), 1u);

        // One list at a time holds a selection: choosing in the lower one drops row 0 of the
        // upper.
        press("SELECT ALL"); // of the lower list
        QVERIFY(m->continuous.selectedIds().empty());
        QVERIFY(m->checks.isAllSelected());
        press("UNSELECT ALL");
        QVERIFY(m->checks.selectedIds().empty());
        press("Zorb Spot Check");
        QTest::mouseClick(m_view.get(), Qt::LeftButton, {}, {500, 600}); // below the rows
        QVERIFY(m->checks.selectedIds().empty());
        QTest::mouseDClick(m_view.get(), Qt::LeftButton, {}, centre(findText(*m_view, "Zorb Spot Check")));
        QCOMPARE(m->shown.size(), 2u);

        press("PATIENT");
        QCOMPARE(m->checks.sortColumn(), 3);
        QCOMPARE(m->checks.sortOrder(), 0);
        QCOMPARE(m->continuous.sortOrder(), 1);
    }

    void whatWasCombinedIsInSight()
    {
        for (int hour = 0; hour < 300; ++hour)
            m->addRecording(m_import, hour);
        show();
        m->continuous.selectAll();
        m->continuous.clearSelection();
        m->continuous.click(250);
        m->continuous.click(251);
        m->page.combineSelected();
        m->overlays.questions.back().accepted();
        // Rows count from zero, so the pair at 250 and 251 becomes the 251st row. It lies far
        // below the first screenful, so its text is there to find only once the page has scrolled
        // to it.
        QTRY_VERIFY(findText(*m_view, "251"));
        settle(*m_view);
        press("UN-COMBINE");
        QCOMPARE(m->overlays.questions.size(), 2u);
        m->overlays.questions.back().accepted();
        QTRY_VERIFY(!findText(*m_view, "UN-COMBINE"));
        QVERIFY(findText(*m_view, "251"));
        QTRY_COMPARE(m->continuous.rowCount(), 300);
    }

private:
    // Calling this again replaces the page, so that what was stored since then is shown.
    void show()
    {
        m->open(m_import);
        m_view = std::make_unique<PageView>();
        QVERIFY(m_view->open("ImportingView/ImportSessionView.qml",
                             {{"importPage", QVariant::fromValue(&m->page)}}, {1024, 646}));
    }
    void press(const char *text) { click(findText(*m_view, QString::fromUtf8(text))); }

    std::unique_ptr<SessionsFixture> m;
    std::unique_ptr<PageView> m_view;
    qint64 m_import = 0;
    qint64 m_ada = 0;
};

QTEST_MAIN(ImportSessionViewTest)
#include "ImportSessionViewTest.moc"
