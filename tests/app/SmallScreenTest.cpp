// The window on a screen that is smaller than the window would like to be.
#include "ProgramTest.h"

#include <QScreen>

namespace {
// Read when the application object is made: the screen is 1120 x 700 now.
const bool isMagnified = qputenv("QT_SCALE_FACTOR", "2.57");
} // namespace

class SmallScreenTest : public ProgramTest {
    Q_OBJECT

private slots:
    void init() { begin(); }
    void cleanup() { end(); }

    void theFrameAndTheDesktopsBarsHaveRoom()
    {
        QVERIFY(isMagnified);
        open();
        constexpr int TITLE_BAR = 37;
        constexpr int TASK_BAR = 48;
        QVERIFY(m_window->height() + TITLE_BAR + TASK_BAR <= m_window->screen()->size().height());
        QCOMPARE(m_window->width(), 1024);
    }

    void anImportIsStartedWithoutScrolling()
    {
        open();
        click(find("Start Imports"));
        settle();
        constexpr int FOOTER = 50;
        const QQuickItem *button = find("Import")->parentItem();
        QVERIFY(button->mapToScene({0, button->height()}).y() <= m_window->height() - FOOTER);
    }
};

QTEST_MAIN(SmallScreenTest)
#include "SmallScreenTest.moc"
