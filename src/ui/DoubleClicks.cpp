/*
 * Filters the mouse events of a window so that the second click of a pair cannot hit what appeared
 * in place of the item clicked first. A press sets m_isIgnored, a double click may set it again,
 * and the release after them is swallowed or let through accordingly.
 */
#include "ui/DoubleClicks.h"

#include <QGuiApplication>
#include <QMouseEvent>
#include <QQuickWindow>
#include <QStyleHints>

bool DoubleClicks::eventFilter(QObject *receiver, QEvent *event)
{
    const QEvent::Type type = event->type();
    const bool isDoubleClick = type == QEvent::MouseButtonDblClick; // it follows the second press
    if (!isDoubleClick && type != QEvent::MouseButtonPress && type != QEvent::MouseButtonRelease)
        return false;
    const auto *window = qobject_cast<QQuickWindow *>(receiver);
    if (!window)
        return false;
    if (type == QEvent::MouseButtonPress)
        m_isIgnored = isForWhatIsGone(static_cast<const QMouseEvent &>(*event));
    if (type == QEvent::MouseButtonPress || m_isIgnored)
        return m_isIgnored;

    QQuickItem *pressed = window->mouseGrabberItem();
    if (!isDoubleClick) {
        // The filter runs before the window handles the release, so the grabber is still the item
        // that was pressed.
        m_clicked = pressed;
        return false;
    }
    m_isIgnored = pressed != m_clicked; // which something covers now
    if (m_isIgnored && pressed)
        pressed->ungrabMouse();
    const bool countsEachClick = pressed && pressed->property("countsEachClick").toBool();
    return m_isIgnored || countsEachClick; // to Qt, these were two clicks then
}

bool DoubleClicks::isForWhatIsGone(const QMouseEvent &press)
{
    const QStyleHints &hints = *QGuiApplication::styleHints();
    // Compared before the fields below take over this press, which is the former one for the next.
    const bool isSecond =
        press.button() == m_button &&
        press.timestamp() - m_pressedMs < static_cast<ulong>(hints.mouseDoubleClickInterval()) &&
        (press.screenPos() - m_pressedAt).manhattanLength() < hints.mouseDoubleClickDistance();
    m_button = press.button();
    m_pressedMs = press.timestamp();
    m_pressedAt = press.screenPos();
    return isSecond && !(m_clicked && m_clicked->isVisible() && m_clicked->isEnabled());
}
