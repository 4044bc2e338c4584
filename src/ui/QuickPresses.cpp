#include "ui/QuickPresses.h"

#include <QGuiApplication>
#include <QMouseEvent>
#include <QQuickWindow>
#include <QStyleHints>

namespace {
constexpr int REACTION_MS = 150; // nobody answers sooner to what he sees
}

bool QuickPresses::eventFilter(QObject *receiver, QEvent *event)
{
    switch (event->type()) {
    case QEvent::KeyPress:
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonRelease:
    case QEvent::MouseButtonDblClick: // it follows the second press
        break;
    default:
        return false;
    }
    const auto *window = qobject_cast<QQuickWindow *>(receiver);
    if (!window)
        return false;
    const bool isWithheld = event->type() == QEvent::KeyPress
                                ? withholdsKey(*window, static_cast<const QKeyEvent &>(*event))
                                : withholdsMouse(*window, *event);
    if (!isWithheld)
        beginWork();
    return isWithheld;
}

bool QuickPresses::withholdsKey(const QQuickWindow &window, const QKeyEvent &press)
{
    const int key = press.key();
    const bool isAnswer = key == Qt::Key_Return || key == Qt::Key_Enter || key == Qt::Key_Space;
    if (isQuick({key, {}, press.timestamp()}) && isAnswer && !(m_met && m_met->hasActiveFocus()))
        return true;
    m_met = window.activeFocusItem();
    const QQuickItem *rows = m_met ? m_met->parentItem() : nullptr;
    if (rows && rows->parentItem() && rows->parentItem()->inherits("QQuickListView"))
        m_met = rows->parentItem(); // which may make its rows anew
    return false;
}

bool QuickPresses::withholdsMouse(const QQuickWindow &window, const QEvent &event)
{
    const QEvent::Type type = event.type();
    if (type == QEvent::MouseButtonPress) {
        const auto &press = static_cast<const QMouseEvent &>(event);
        m_isIgnored = isQuick({static_cast<int>(press.button()), press.screenPos(), press.timestamp()}) &&
                      !(m_met && m_met->isVisible() && m_met->isEnabled());
    }
    if (type == QEvent::MouseButtonPress || m_isIgnored)
        return m_isIgnored;

    QQuickItem *pressed = window.mouseGrabberItem();
    if (type == QEvent::MouseButtonRelease) {
        m_met = pressed;
        m_metArea = pressed ? QRectF(pressed->mapToGlobal(QPointF()), pressed->size()) : QRectF();
        return false;
    }
    m_isIgnored = pressed != m_met; // which something covers now
    if (m_isIgnored && pressed)
        pressed->ungrabMouse();
    const bool countsEachClick = pressed && pressed->property("countsEachClick").toBool();
    return m_isIgnored || countsEachClick; // to Qt, these were two clicks then
}

bool QuickPresses::isQuick(const Press &press)
{
    const QStyleHints &hints = *QGuiApplication::styleHints();
    const Press last = std::exchange(m_last, press);
    if (press.what != last.what)
        return false;
    const bool isSoon = press.ms - last.ms < static_cast<ulong>(hints.mouseDoubleClickInterval());
    const bool isOnSpot = (press.at - last.at).manhattanLength() < hints.mouseDoubleClickDistance();
    return hadToWait() ? isOnSpot || m_metArea.contains(press.at) : isOnSpot && isSoon;
}

void QuickPresses::beginWork()
{
    m_work.start();
    m_turn.start();
    m_waiting.start(REACTION_MS, this);
}

void QuickPresses::timerEvent(QTimerEvent *)
{
    const bool stoodStill = m_turn.restart() > 2 * REACTION_MS; // what was pressed then is still to come
    if (!stoodStill)
        m_waiting.stop();
}

bool QuickPresses::hadToWait() const
{
    // Where the work is short, the time between two presses tells enough.
    return m_waiting.isActive() &&
           m_work.hasExpired(QGuiApplication::styleHints()->mouseDoubleClickInterval());
}
