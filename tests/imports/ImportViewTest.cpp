// The imports screen as a user works with it.
#include "ImportsFixture.h"
#include "support/Views.h"

// Each test fills the library, calls show() and then drives the QML screen with real clicks and
// keys. Rows and buttons are looked up by their text at the moment of use, since a change of page
// or a scroll can replace the items. Expectations are checked against the fixture's list and the
// model's current import.
class ImportViewTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        registerImportTypes();
        QLoggingCategory::setFilterRules(
            "imports.warning=false"); // most imports here have no download to read
    }
    void init()
    {
        begin();
        m_fixture = std::make_unique<ImportsFixture>();
    }
    void cleanup()
    {
        // The screen holds a pointer to the fixture's view model, so it has to go before the
        // fixture does.
        m_view.reset();
        m_fixture.reset();
        end();
    }

    void oneSelectedImportCanBeOpened()
    {
        storeNights();
        show();
        // "Ok" needs exactly one selected import: it is off with none, on with row 0 and off again
        // with rows 0 and 1. The second click on row 0 takes that row out, which is why row 1 is
        // the one opened.
        QQuickItem *ok = button("Ok");
        QVERIFY(!ok->isEnabled());
        click(row(0));
        QVERIFY(ok->isEnabled());
        click(row(1));
        QVERIFY(!ok->isEnabled());
        look("imports");
        click(row(0));
        click(ok);
        QCOMPARE(m_fixture->model.currentImportId, m_fixture->list.rows()[1].id);
        QVERIFY(button("Show"));
        QVERIFY(!button("Ok"));

        // Coming back to the list drops the selection, so "Ok" is off again. The double click then
        // opens row 2 without it.
        changeStackView(ImportViewType::Enum::AllImports);
        QVERIFY(!button("Ok")->isEnabled());
        QTest::mouseDClick(m_view.get(), Qt::LeftButton, {}, centre(row(2)));
        QCOMPARE(m_fixture->model.currentImportId, m_fixture->list.rows()[2].id);
    }

    void theMenuIsForWhatWasClicked()
    {
        storeNights();
        show();
        click(row(1));
        // A right click outside the selection selects that row alone, and a single import gets two
        // menu entries. Several selected imports get one.
        click(row(2), Qt::RightButton);
        QVERIFY(m_fixture->list.isSelected(2) && m_fixture->list.selectedCount() == 1);
        QCOMPARE(m_fixture->overlays.menu.size(), 2U);
        // Row 2 is still selected from the right click, yet it has to be selected after this pair
        // too. So the first left click must begin a new selection; if it added to the old one, the
        // click on row 2 would take that row out.
        click(row(1));
        click(row(2));
        click(row(2), Qt::RightButton);
        QVERIFY(m_fixture->list.isSelected(1) && m_fixture->list.isSelected(2));
        QCOMPARE(m_fixture->overlays.menu.size(), 1U);
        click(row(0), Qt::RightButton); // those two must not be deleted in its place
        QVERIFY(m_fixture->list.isSelected(0) && m_fixture->list.selectedCount() == 1);
    }

    void aCaptureTimeIsCalculatedInItsRow()
    {
        m_fixture->storeDownload(1);
        show();
        // The button lies inside the row, and its click must not reach the row as well: nothing
        // may be selected afterwards.
        click(button("CALCULATE"));
        QVERIFY(!findText(*m_view, QStringLiteral("CALCULATE")));
        QCOMPARE(m_fixture->list.selectedCount(), 0);
        QTRY_VERIFY(findText(*m_view, QStringLiteral("10sec")));
    }

    void scrollingBringsAllImports()
    {
        // The 30 hours between imports give each row a date text of its own, which row() needs to
        // tell them apart.
        for (int i = 0; i < 230; ++i)
            m_fixture->store(i * 30);
        show();
        QCOMPARE(m_fixture->list.rowCount(), 100);
        // Goes 50 rows down per attempt, so that the list loads on the way from 100 to 230 rows.
        // The count is tested before row(229), because that position does not exist in the list
        // until everything is loaded.
        const auto isAtEnd = [&] {
            for (int i = 0; i < 50; ++i)
                QTest::keyClick(m_view.get(), Qt::Key_Down);
            return m_fixture->list.rowCount() == 230 && row(229);
        };
        QTRY_VERIFY(isAtEnd());
        QTRY_VERIFY(isInSight(row(229)));
        QTest::keyClick(m_view.get(), Qt::Key_Space);
        QVERIFY(m_fixture->list.isSelected(229));
        look("imports_end");

        // Made anew in another size, a row gets the focus a little later.
        QTRY_VERIFY(!m_view->activeFocusItem()->inherits("QQuickListView"));
        QTest::keyClick(m_view.get(), Qt::Key_Tab);
        QTest::keyClick(m_view.get(), Qt::Key_Return);
        QCOMPARE(m_fixture->model.currentImportId, m_fixture->list.rows()[229].id);
        changeStackView(ImportViewType::Enum::AllImports);
        QVERIFY(isInSight(row(229))); // where the user was
        // Space toggles, so row 229 ends up selected only if coming back had cleared the selection
        // while keeping the position.
        QTest::keyClick(m_view.get(), Qt::Key_Space);
        QVERIFY(m_fixture->list.isSelected(229));
        QTest::keyClick(m_view.get(), Qt::Key_Return);
        QTRY_VERIFY(!button("Ok"));
    }

    void whoScrollsStaysWhereHeIsWhenAnotherProgramImports()
    {
        for (int i = 0; i < 230; ++i)
            m_fixture->store(i * 30);
        show();
        // Stored after the list was loaded, this import becomes the newest and moves the others
        // down by one. Loading more rows must take that in without throwing the user back to the
        // top.
        m_fixture->store(0);
        QQuickItem *list =
            findItem(*m_view, [](const QQuickItem *item) { return item->inherits("QQuickListView"); });
        QMetaObject::invokeMethod(list, "positionViewAtEnd");
        QTRY_COMPARE(m_fixture->list.rowCount(), 150);
        QTRY_VERIFY(isInSight(row(99)));
    }

    void aClickOnAPageThatStillAppearsChoosesNoInstrument()
    {
        show();
        click(button("New Import"));
        // There is no settle() before this click, so it arrives while the page is still moving in.
        click(button("Velto 23"));
        QVERIFY(!button("Velto 23")->property("checked").toBool());
    }

    void anEmptyLibraryOffersANewImportAndCancelReturns()
    {
        show();
        look("imports_none");
        // Created after show(), so the change to AllImports made there is not counted. The signal
        // belongs to the QML root, hence the connection by text. Cancelling leads back to where
        // the user came from: first to AllImports, later to Session.
        QSignalSpy changes(m_view->rootObject(), SIGNAL(viewChanged(int)));
        click(button("New Import"));
        cancelNewImport();
        m_fixture->imports->openImport(m_fixture->store(1).import_id);
        look("imports_session");
        changeStackView(ImportViewType::Enum::NewImport);
        look("imports_new");
        cancelNewImport();
        using enum ImportViewType::Enum;
        QList<int> views;
        for (const QVariantList &change : changes)
            views += change[0].toInt();
        QCOMPARE(views,
                 (QList<int>{int(NewImport), int(AllImports), int(Session), int(NewImport), int(Session)}));
    }

    void whoComesBackFromANewImportSelectsAnew()
    {
        const ContinuousSessionRow recording{.import_id = m_fixture->store(1).import_id};
        for (int i = 0; i < 2; ++i)
            m_fixture->model.library.continuousRepo.createContinuousSession(recording);
        show();
        m_fixture->imports->openImport(recording.import_id);
        ImportSessionList &sessions = *m_fixture->imports->importPage()->continuousSessions();
        sessions.click(0);
        changeStackView(ImportViewType::Enum::NewImport);
        cancelNewImport();
        // If the click on row 0 had outlived the visit to the other page, two recordings would be
        // selected now.
        sessions.click(1);
        QCOMPARE(sessions.selectedCount(), 1);
    }

private:
    void storeNights()
    {
        for (const int hoursAgo : {1, 5, 30, 55, 80, 300, 700, 1200, 1300, 3000, 9000, 12000})
            m_fixture->store(hoursAgo);
        // At 20 hours this one becomes row 2, between those of 5 and 30 hours. It has no capture
        // time, and its folder does not exist.
        m_fixture->store(20, {}, QStringLiteral("/nowhere"));
        // The longest texts.
        const qint64 longest = m_fixture->store(2000, 400 * ImportsFixture::HOUR_MS - 1000).import_id;
        DataLibrary &library = m_fixture->model.library;
        // store() always writes eight hours, so the 20 days are put in afterwards. The capture
        // time above is one second short of 400 hours.
        library.importRepo.updateImport(longest, [](ImportRow &import) { import.duration_sec = 20 * 86400; });
        library.settings.saveSetting(Settings::DATE_TIME_FORMAT,
                                     {DateFormatEnum::DD_B_YYYY, TimeFormatEnum::TwelveHour});
    }
    void show()
    {
        m_view = std::make_unique<PageView>();
        QVERIFY(m_view->open("ImportingView/ImportView.qml",
                             {{"importsViewModel", QVariant::fromValue(m_fixture->imports.get())}},
                             {1024, 696}));
        changeStackView(ImportViewType::Enum::AllImports);
    }
    // Calls the QML function by name and lets the view settle, so that the next click does not
    // meet a page that is still appearing.
    void changeStackView(ImportViewType::Enum view)
    {
        QMetaObject::invokeMethod(m_view->rootObject(), "changeStackView",
                                  Q_ARG(QVariant, static_cast<int>(view)));
        settle(*m_view);
    }
    // The control that carries this text.
    QQuickItem *button(const char *text) const
    {
        // Checking the type as well keeps a plain label with the same text from being taken for
        // the button. Without a match the result is null, which tests use to show that a button is
        // gone.
        return findItem(*m_view, [text](const QQuickItem *item) {
            return item->inherits("QQuickButton") && item->property("text").toString() == QLatin1String(text);
        });
    }
    // The position must already be loaded in the list. The result is null while the view has no
    // item for that row.
    QQuickItem *row(int position) const
    {
        return findText(*m_view, m_fixture->list.rows()[position].downloadDate);
    }
    bool isInSight(const QQuickItem *item) const
    {
        return item && centre(item).y() > 0 && centre(item).y() < m_view->height();
    }
    void cancelNewImport() const
    {
        // The page is recognised by having this signal, whichever page it is; emitting it by name
        // stands for the user's cancelling.
        QQuickItem *page = findItem(*m_view, [](const QQuickItem *item) {
            return item->metaObject()->indexOfSignal("cancelImport()") >= 0;
        });
        QVERIFY(page);
        QMetaObject::invokeMethod(page, "cancelImport");
    }
    void look(const char *name)
    {
        settle(*m_view);
        lookAt(*m_view, name, {{1920, 980}, {1024, 696}});
    }

    std::unique_ptr<ImportsFixture> m_fixture;
    // Declared after the fixture and therefore destroyed before it.
    std::unique_ptr<PageView> m_view;
};

QTEST_MAIN(ImportViewTest)
#include "ImportViewTest.moc"
