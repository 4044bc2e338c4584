// Crop and cut with the mouse and the keyboard.
#include "TrendFixture.h"
#include "TrendPart.h"
#include "support/FullRecording.h"

// Drives the editing surface of the trend page with mouse and key events and reads the outcome
// from the view model behind it. All tests share one recording and one window: init() opens the
// surface for each test and cleanup() cancels it, so a test must not accept its edits, or the next
// would find them. Places are given as parts of the charts' width, which pointAt() turns into
// pixels and timeAt() into times.
class EditSurfaceTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        registerTrendTypes();
        m_fixture = std::make_unique<TrendFixture>();
        m_fixture->model.library.settings.saveSetting(
            Settings::DATE_TIME_FORMAT,
            {DateFormatEnum::DD_B_YYYY, TimeFormatEnum::TwelveHour}); // the widest
        m_fixture->record(fullRecording({}));
        m_view = std::make_unique<PageView>();
        QVERIFY(m_view->open("TrendView/TrendDisplayView.qml",
                             {{"trendViewModel", QVariant::fromValue(&m_fixture->screen)}}, {1024, 800}));
    }
    void cleanupTestCase()
    {
        // The page was given a pointer to the fixture's view model, so it has to go first.
        m_view.reset();
        m_fixture.reset();
    }

    void init()
    {
        begin();
        editing().open();
        settle(*m_view);
    }
    void cleanup()
    {
        editing().cancel();
        end();
    }

    void itFitsLowWindows()
    {
        editing().select(timeAt(0.3), timeAt(0.95));
        // The last size is the one the page was opened with. The other tests need it back, as
        // pointAt() uses a fixed height in the window.
        for (const QSize size : {QSize(1920, 1080), {940, 440}, {1024, 800}}) {
            m_view->resize(size);
            QTRY_COMPARE(m_view->contentItem()->height(), size.height());
            settle(*m_view);
            takePicture(*m_view, QStringLiteral("edit %1").arg(size.width()));
            const QRectF charts = placeOf("Trend");
            QVERIFY(charts.height() > 120);
            for (const char *time : {"Start minute", "End minute"})
                QVERIFY(QRectF(0, 0, size.width(), charts.top()).contains(placeOf(time)));
        }
        for (const char *action : {"Crop", "Cut"}) {
            QTest::mouseMove(m_view.get(), centre(findText(*m_view, QLatin1String(action))));
            settle(*m_view);
            takePicture(*m_view, QStringLiteral("edit would %1").arg(QLatin1String(action)));
        }
    }

    void theMouseSelectsCropsAndStepsBack()
    {
        // Taken before the crop, which moves the axis. The checks below match parts of the width
        // with parts of this span, so the charts have to show the whole of it at first.
        const double start = axis().start();
        const double whole = axis().end() - start;
        drag(0.25, 0.5);
        QVERIFY(isNear(editing().selectionStart(), start + whole / 4));
        QVERIFY(isNear(editing().selectionEnd(), start + whole / 2));
        // The press lands 12 px beside the end of the selection, on its handle, and the release 12
        // px beside 3/4. The end still has to arrive at 3/4 itself, as isNear() allows only two
        // pixels and 2 s.
        drag(0.5, 0.75, HANDLE_PX / 2);
        QVERIFY(isNear(editing().selectionStart(), start + whole / 4));
        QVERIFY(isNear(editing().selectionEnd(), start + whole * 3 / 4));

        click(findText(*m_view, QStringLiteral("Crop")));
        QVERIFY(isNear(axis().start(), start + whole / 4));
        QVERIFY(!editing().hasSelection());
        drag(0.25, 0.5);
        click(findText(*m_view, QStringLiteral("Cut")));
        const QPoint revert = centre(findText(*m_view, QStringLiteral("Revert")));
        QTest::mouseDClick(m_view.get(), Qt::LeftButton, {}, revert); // two steps
        QCOMPARE(axis().start(), start);

        pressKeys(*m_view, {Qt::Key_Space});
        drag(0.25, 0.5); // over the selection
        QVERIFY(isNear(editing().selectionStart(), start + whole / 4));
        QVERIFY(isNear(editing().selectionEnd(), start + whole / 2));
        // A click without a drag keeps the selection if it falls inside, as 0.4 does between 0.25
        // and 0.5, and drops it if it falls outside.
        QTest::mouseClick(m_view.get(), Qt::LeftButton, {}, pointAt(0.4));
        QVERIFY(editing().hasSelection());
        QTest::mouseClick(m_view.get(), Qt::LeftButton, {}, pointAt(0.75));
        QVERIFY(!editing().hasSelection());
    }

    void anArrowRestsUnderThePointer()
    {
        editing().select(timeAt(0.2), timeAt(0.9));
        settle(*m_view);
        const double start = editing().selectionStart();
        // Just inside the upper right corner of the field, on the arrow that adds a minute. The
        // point is computed once: if the field moved or grew while its number changes, some of the
        // 15 clicks would miss and the sum would fall short.
        const QPoint up = placeOf("Start minute").topRight().toPoint() + QPoint(-12, 6);
        QTest::mouseMove(m_view.get(), up);
        for (int minutes = 0; minutes < 15; ++minutes)
            QTest::mouseClick(m_view.get(), Qt::LeftButton, {}, up);
        QCOMPARE(editing().selectionStart(), start + 15 * 60'000);
    }

    void theWheelTurnsTheCharts()
    {
        // Found by its class name, since Qt has no public header for this type.
        const QQuickItem *charts =
            findItem(*m_view, [](const QQuickItem *item) { return item->inherits("QQuickListView"); });
        turnWheel(charts);
        QVERIFY(charts->property("contentY").toDouble() > 0);
    }

    void theKeyboardStaysInIt()
    {
        pressKeys(*m_view, {Qt::Key_Space});
        QCOMPARE(editing().selectionEnd(), axis().end());
        pressKeys(*m_view, {Qt::Key_Tab, Qt::Key_Right});
        QVERIFY(editing().selectionStart() > axis().start());

        const QQuickItem *first = m_view->activeFocusItem();
        for (const Qt::Key direction : {Qt::Key_Tab, Qt::Key_Backtab}) {
            // Counts the stops other than the first one: the press that returns there ends the
            // loop before the count goes up, so 16 means a ring of 17. The limit of 30 ends a walk
            // that does not return, and the comparison then fails.
            int controls = 0;
            do {
                pressKeys(*m_view, {direction});
                QVERIFY(isInSurface(m_view->activeFocusItem()));
            } while (m_view->activeFocusItem() != first && ++controls < 30);
            QCOMPARE(controls, 16);
        }
        const QStringList spoken = pressableBySpeech(*m_view);
        for (const char *covered : {"Available data", "COMMENTS", "Events", "Generate Reports"})
            QVERIFY2(!spoken.contains(covered), covered);

        // Both walks ended on the control they began with, so these keys count from there.
        pressKeys(*m_view, {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Return}); // "Crop"
        QVERIFY(editing().isEdited());
        settle(*m_view);
        pressKeys(*m_view, {Qt::Key_Return}); // it is disabled, and the next button is not pressed instead
        QVERIFY(editing().isEdited() && editing().isOpen());
        pressKeys(*m_view, {Qt::Key_Backtab, Qt::Key_Space});
        QVERIFY(editing().hasSelection());

        // Escape drops the selection and leaves the crop alone. Only "Cancel" then closes the
        // surface, and the focus has to leave it as well.
        pressKeys(*m_view, {Qt::Key_Escape});
        QVERIFY(!editing().hasSelection());
        QVERIFY(editing().isEdited());
        pressKeys(*m_view, {Qt::Key_Backtab, Qt::Key_Backtab, Qt::Key_Return}); // "Cancel"
        QVERIFY(!editing().isOpen());
        QVERIFY(!isInSurface(m_view->activeFocusItem()));
    }

private:
    static constexpr int HANDLE_PX = 25;

    TrendEditing &editing() { return *m_fixture->screen.editing(); }
    TimeAxis &axis() { return *m_fixture->screen.timeAxis(); }

    // Parts of the charts' width.
    double timeAt(double part) { return axis().from() + part * (axis().to() - axis().from()); }
    QPoint pointAt(double part, int besidePx = 0)
    {
        return {PLOT_LEFT + qRound(part * m_fixture->screen.plotWidth()) + besidePx, 400};
    }
    // In the window, of what screen readers call so.
    QRectF placeOf(const char *name) const
    {
        // The spoken name may go on after the given text. Items without an accessible interface
        // are passed over. If nothing fits, the result is a null rectangle; its height is 0 and
        // contains() is false for it, so the checks in itFitsLowWindows() fail.
        const QQuickItem *found = findItem(*m_view, [name](QQuickItem *item) {
            const QAccessibleInterface *spoken = QAccessible::queryAccessibleInterface(item);
            return spoken && spoken->text(QAccessible::Name).startsWith(QLatin1String(name));
        });
        return found ? found->mapRectToScene(found->boundingRect()) : QRectF();
    }
    // Allows two pixels of the charts and 2 s more. If 8 h were shown on 960 px, a pixel would be
    // 30'000 ms and the tolerance 62'000 ms. It shrinks with the range shown, as after a crop.
    bool isNear(double ms, double expectedMs)
    {
        return std::abs(ms - expectedMs) <
               2 * (axis().to() - axis().from()) / m_fixture->screen.plotWidth() + 2000;
    }
    void drag(double from, double to, int besidePx = 0)
    {
        QTest::mousePress(m_view.get(), Qt::LeftButton, {}, pointAt(from, besidePx));
        QTest::mouseMove(m_view.get(), pointAt((from + to) / 2, besidePx));
        QTest::mouseMove(m_view.get(), pointAt(to, besidePx));
        QTest::mouseRelease(m_view.get(), Qt::LeftButton, {}, pointAt(to, besidePx));
    }

    // Only the nearest focus scope, from the item upwards, counts; an "editing" property marks it
    // as the surface. Null, as when nothing has the focus, gives false.
    static bool isInSurface(const QQuickItem *item)
    {
        while (item && !item->inherits("QQuickFocusScope"))
            item = item->parentItem();
        return item && item->property("editing").isValid();
    }

    std::unique_ptr<TrendFixture> m_fixture;
    std::unique_ptr<PageView> m_view;
};

QTEST_MAIN(EditSurfaceTest)
#include "EditSurfaceTest.moc"
