// What tests of views share: to find and press what a user sees, to notice what went wrong unseen, and to
// take pictures for people to look at.
#pragma once

#include "fonts/Fonts.h"
#include "support/Places.h"
#include "ui/UserInterface.h"

#include <QAccessible>
#include <QDir>
#include <QQmlComponent>
#include <QQmlIncubationController>
#include <QQuickItem>
#include <QQuickView>
#include <QtTest>
#include <optional>

// Everything that Qt and QML complained about since this object was made. One at a time, and made when a test
// function begins: when the test program starts, Qt Test takes over all messages.
class Complaints {
public:
    Complaints()
    {
        texts().clear();
        const QtMessageHandler former = qInstallMessageHandler(note);
        if (former != note) // else a second object would have it call itself for ever
            m_former = former;
    }
    ~Complaints() { qInstallMessageHandler(m_former); }
    Complaints(const Complaints &) = delete;
    Complaints &operator=(const Complaints &) = delete;

    static QStringList &texts()
    {
        static QStringList all;
        return all;
    }

private:
    static void note(QtMsgType type, const QMessageLogContext &context, const QString &text)
    {
        if (type != QtDebugMsg && type != QtInfoMsg)
            texts() +=
                QStringLiteral("%1:%2 %3").arg(QLatin1String(context.file)).arg(context.line).arg(text);
        m_former(type, context, text);
    }

    static inline QtMessageHandler m_former = nullptr;
};

// A test of views fails when Qt or QML complain, or the program warns. One that brings a warning about leaves
// its category out: QLoggingCategory::setFilterRules("overlays.warning=false").
class ViewTest : public QObject {
protected:
    ViewTest() { addFonts(); }

    // For init(), and for cleanup() once the views are gone.
    void begin() { m_complaints.emplace(); }
    void end()
    {
        m_complaints.reset();
        QCOMPARE(Complaints::texts().join(QLatin1Char('\n')), QString());
    }

private:
    std::optional<Complaints> m_complaints;
};

// In the order in which they are drawn, the window's overlays last.
template <class Visit> void forEachVisibleItem(QQuickItem *item, const Visit &visit)
{
    if (!item->isVisible() || item->opacity() == 0)
        return;
    visit(item);
    const QList<QQuickItem *> byAge = item->childItems();
    std::vector<QQuickItem *> children(byAge.begin(), byAge.end());
    std::ranges::stable_sort(children, {}, &QQuickItem::z);
    for (QQuickItem *child : children)
        forEachVisibleItem(child, visit);
}

// The one that lies on top when there are several. Null when there is none.
template <class IsWanted> QQuickItem *findItem(const QQuickWindow &window, const IsWanted &isWanted)
{
    QQuickItem *found = nullptr;
    forEachVisibleItem(window.contentItem(), [&](QQuickItem *item) {
        if (isWanted(item))
            found = item;
    });
    return found;
}
inline QQuickItem *findText(const QQuickWindow &window, const QString &text)
{
    return findItem(window,
                    [&](const QQuickItem *item) { return item->property("text").toString() == text; });
}
inline QQuickItem *findTextField(const QQuickWindow &window)
{
    return findItem(window, [](const QQuickItem *item) { return item->inherits("QQuickTextInput"); });
}

inline QPoint centre(const QQuickItem *item)
{
    return item->mapToScene({item->width() / 2, item->height() / 2}).toPoint();
}

inline void click(QQuickItem *item, Qt::MouseButton button = Qt::LeftButton)
{
    QVERIFY(item);
    QTest::mouseMove(item->window(), centre(item));
    QTest::mouseClick(item->window(), button, {}, centre(item));
}

// Whether pages or overlays still come or go, or a list still rolls.
inline bool isChanging(const QQuickItem *item)
{
    if (!item->isVisible())
        return false;
    const auto is = [](const QObject *object, const char *type, const char *state) {
        return object->inherits(type) && object->property(state).toBool();
    };
    const auto isRunning = [&](const QObject *object) {
        return is(object, "QQmlTimer", "running") || is(object, "QQuickNumberAnimation", "running");
    };
    const QQuickItem *parent = item->parentItem();
    const bool isFading = parent && parent->inherits("QQuickOverlay") && item->opacity() < 1;
    return isFading || is(item, "QQuickStackView", "busy") || is(item, "QQuickFlickable", "moving") ||
           std::ranges::any_of(item->children(), isRunning) ||
           std::ranges::any_of(item->childItems(), isChanging);
}

// Until then clicks may reach nothing, and pictures show what was there before.
inline void settle(QQuickWindow &window)
{
    QTest::qWait(0); // what was put off until later may start a change
    QTRY_VERIFY(!isChanging(window.contentItem()));
    window.grabWindow(); // items get their places when they are drawn
}

// By one notch towards the end.
inline void startTurningWheel(const QQuickItem *item)
{
    static ulong time = 0; // a list takes two turns at one time for one
    const QPoint point = centre(item);
    QWheelEvent event(point, item->window()->mapToGlobal(point), {}, {0, -120}, {}, {}, Qt::NoScrollPhase,
                      false);
    event.setTimestamp(time += 1000);
    QCoreApplication::sendEvent(item->window(), &event);
}
inline void turnWheel(const QQuickItem *item)
{
    startTurningWheel(item);
    settle(*item->window());
}

inline void pressKeys(QWindow &window, std::initializer_list<Qt::Key> keys)
{
    for (const Qt::Key key : keys)
        QTest::keyClick(&window, key);
}

inline void typeText(QWindow &window, const char *text)
{
    for (const char letter : QByteArray(text))
        QTest::keyClick(&window, letter);
}

// Texts that do not fit where they stand.
inline QStringList clippedTexts(const QQuickWindow &window)
{
    QStringList clipped;
    forEachVisibleItem(window.contentItem(), [&](QQuickItem *item) {
        if (!item->inherits("QQuickText"))
            return;
        constexpr double ROUNDING = 1;
        if (item->property("truncated").toBool() ||
            item->property("contentWidth").toDouble() > item->width() + ROUNDING ||
            item->property("contentHeight").toDouble() > item->height() + ROUNDING)
            clipped += item->property("text").toString();
    });
    return clipped;
}

// As a screen reader walks through the window, or through what lies in one control.
template <class Visit> void forEachSpoken(QAccessibleInterface &parent, const Visit &visit)
{
    for (int i = 0; i < parent.childCount(); ++i) {
        QAccessibleInterface &child = *parent.child(i);
        if (child.state().invisible)
            continue;
        visit(child);
        forEachSpoken(child, visit);
    }
}

// Controls of which a screen reader could only say what kind they are.
inline QStringList namelessControls(QQuickWindow &window)
{
    QAccessible::setActive(true);
    QStringList nameless;
    forEachSpoken(*QAccessible::queryAccessibleInterface(&window), [&](const QAccessibleInterface &control) {
        const QString name = control.text(QAccessible::Name);
        const bool isNamed = !name.isEmpty() && !name.startsWith(QLatin1Char(' ')); // more than its value
        if (control.state().focusable && !isNamed)
            nameless += QLatin1String(control.object()->metaObject()->className()) + name;
    });
    return nameless;
}

// What a screen reader could press. It does so past the mouse, and past whatever lies above.
inline QStringList pressableBySpeech(QQuickWindow &window)
{
    QAccessible::setActive(true);
    QStringList names;
    forEachSpoken(*QAccessible::queryAccessibleInterface(&window), [&](const QAccessibleInterface &control) {
        const auto *item = qobject_cast<QQuickItem *>(control.object());
        if (control.state().focusable && item && item->isEnabled())
            names += control.text(QAccessible::Name);
    });
    return names;
}
inline void pressBySpeech(QQuickItem *item)
{
    QAccessible::setActive(true);
    const auto canBeFocused = [](QQuickItem *part) {
        const QAccessibleInterface *spoken = QAccessible::queryAccessibleInterface(part);
        return spoken && spoken->state().focusable;
    };
    while (item && !canBeFocused(item)) // such as the text in a button
        item = item->parentItem();
    QVERIFY(item);
    QAccessible::queryAccessibleInterface(item)->actionInterface()->doAction(
        QAccessibleActionInterface::pressAction());
}

// To look at, in the folder "pictures" of the build.
inline void takePicture(QQuickWindow &window, const QString &name)
{
    const QDir folder(QString::fromUtf8(PICTURES_FOLDER));
    QVERIFY(folder.mkpath(QStringLiteral(".")));
    QVERIFY(window.grabWindow().save(folder.filePath(name + QStringLiteral(".png"))));
}

// No text is cut off at any of these sizes, and each has its picture. The window keeps the last one. Screen
// readers have a name for each control.
inline void lookAt(QQuickWindow &window, const QString &name, std::initializer_list<QSize> sizes)
{
    for (const QSize size : sizes) {
        window.resize(size);
        QTRY_COMPARE(window.contentItem()->width(), size.width());
        takePicture(window, QStringLiteral("%1 %2").arg(name).arg(size.width()));
        QCOMPARE(clippedTexts(window), QStringList());
    }
    // Lists make the rows beyond their edges bit by bit, and such a control gets its name last.
    QTRY_COMPARE(window.incubationController()->incubatingObjectCount(), 0);
    QCOMPARE(namelessControls(window).join(QStringLiteral(", ")), QString());
}

// A window as the program has them, with what their keyboard needs.
class View : public QQuickView {
protected:
    bool begin()
    {
        QQmlComponent component(engine());
        component.setData("import CustomUiComponent 1.0\nKeyboardFocus {}", {});
        m_keyboard.reset(qobject_cast<QQuickItem *>(component.create()));
        m_keyboard->setParentItem(contentItem());
        show();
        requestActivate();
        return QTest::qWaitForWindowActive(this);
    }

private:
    std::unique_ptr<QQuickItem> m_keyboard;
};

// A window that holds one page of the program.
class PageView : public View {
public:
    // `view` is its QML, as a path among the program's resources.
    bool open(const QString &view, const QVariantMap &properties, QSize size)
    {
        prepareForQml(*engine());
        setColor(QStringLiteral("#3B5368")); // much as behind the pages
        setResizeMode(SizeRootObjectToView);
        resize(size);
        setInitialProperties(properties);
        setSource(QUrl(QStringLiteral("qrc:/") + view));
        return begin();
    }
};

// A window that holds one control, written as QML.
class ControlView : public View {
public:
    explicit ControlView(QSize size) { resize(size); }

    bool open()
    {
        prepareForQml(*engine());
        return begin();
    }

    QQuickItem *show(const QString &control, QPointF position = {})
    {
        QQmlComponent component(engine());
        component.setData("import QtQuick 2.15\nimport CustomUiComponent 1.0\n" + control.toUtf8(), {});
        m_control.reset(qobject_cast<QQuickItem *>(component.create()));
        if (!m_control)
            qFatal("%s", qPrintable(component.errorString()));
        m_control->setParentItem(contentItem());
        m_control->setPosition(position);
        return m_control.get();
    }
    void clear() { m_control.reset(); }

private:
    std::unique_ptr<QQuickItem> m_control;
};
