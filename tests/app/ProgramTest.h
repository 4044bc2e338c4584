// What tests of the whole program share: each opens its window anew, over a library as a first start makes
// it.
#pragma once

#include "app/Application.h"
#include "support/Views.h"

#include <QTemporaryDir>

class ProgramTest : public ViewTest {
protected:
    // For init() and cleanup().
    void begin()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        qputenv("APPDATA", QFile::encodeName(m_folder->path()));
        ViewTest::begin();
    }
    void end()
    {
        m_program.reset();
        ViewTest::end();
    }

    void open()
    {
        if (!m_program)
            m_program = std::make_unique<Application>();
        QSignalSpy isReady(&m_program->startUp, &StartUp::finished);
        QVERIFY(m_program->openWindow());
        m_window = qobject_cast<QQuickWindow *>(QGuiApplication::topLevelWindows().constFirst());
        m_window->requestActivate();
        QVERIFY(QTest::qWaitForWindowActive(m_window));
        QVERIFY(isReady.size() || isReady.wait());
    }

    DataLibrary &library() { return m_program->model.library; }

    void settle() { ::settle(*m_window); }
    void press(const QString &text, Qt::MouseButton button = Qt::LeftButton)
    {
        if (QTest::currentTestFailed())
            return;
        QTRY_VERIFY2(find(text), qPrintable(text));
        click(find(text), button);
        settle();
    }
    QQuickItem *find(const QString &text) const { return findText(*m_window, text); }
    // No other overlay covers it.
    bool isOnTop(const QString &text) const
    {
        const QQuickItem *found = find(text);
        if (!found)
            return false;
        const auto covers = [place = QPointF(centre(found))](const QQuickItem *item) {
            return item->parentItem() && item->parentItem()->inherits("QQuickOverlay") &&
                   item->contains(item->mapFromScene(place));
        };
        const QQuickItem *overlay = findItem(*m_window, covers);
        return overlay && overlay->isAncestorOf(found);
    }
    // On a large screen, on one of 1920 x 1080 that is magnified twice, and in the window's first size, which
    // it keeps.
    void look(const QString &name) { lookAt(*m_window, name, {{1920, 1080}, {940, 440}, {1024, 800}}); }

    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<Application> m_program;
    QQuickWindow *m_window = nullptr;
};
