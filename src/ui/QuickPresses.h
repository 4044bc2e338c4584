// Debounces keys and the mouse: quick presses on one spot, or of one key, belong to what the first of them
// met, and so do all that are made there before its work has ended. Qt gives each to whatever is there by
// then, such as a row of the page that the first one opened.
#pragma once

#include <QBasicTimer>
#include <QElapsedTimer>
#include <QPointer>
#include <QQuickItem>

// An event filter for the application. A control with the property `countsEachClick` is told of two clicks
// where others are told of a double click.
class QuickPresses : public QObject {
public:
    using QObject::QObject;

    bool eventFilter(QObject *receiver, QEvent *event) override;

protected:
    void timerEvent(QTimerEvent *event) override;

private:
    struct Press {
        int what = 0; // the key or the mouse's button
        QPointF at;   // of the mouse
        ulong ms = 0;
    };

    bool withholdsKey(const QQuickWindow &window, const QKeyEvent &press);
    bool withholdsMouse(const QQuickWindow &window, const QEvent &event);
    bool isQuick(const Press &press); // after the last one, and the same
    void beginWork();
    bool hadToWait() const; // a press that comes now, for the work of the last one

    Press m_last;
    QPointer<QQuickItem> m_met;
    QRectF m_metArea;         // on the screen
    bool m_isIgnored = false; // until the mouse's button is released
    QElapsedTimer m_work;     // since it began
    QElapsedTimer m_turn;     // since the event loop was last seen to turn
    QBasicTimer m_waiting;    // until it turns without delay
};
