// Gives quick presses on one spot, or of one key, to what the first of them met. Qt gives each to whatever is
// there by then, such as a row of the page that the first one opened.
#pragma once

#include <QPointer>
#include <QQuickItem>

// An event filter for the application. A control with the property `countsEachClick` is told of two clicks
// where others are told of a double click.
class QuickPresses : public QObject {
public:
    using QObject::QObject;

    bool eventFilter(QObject *receiver, QEvent *event) override;

private:
    struct Press {
        int what = 0; // the key or the mouse's button
        QPointF at;   // of the mouse
        ulong ms = 0;
    };

    bool withholdsKey(const QQuickWindow &window, const QKeyEvent &press);
    bool withholdsMouse(const QQuickWindow &window, const QEvent &event);
    bool isQuick(const Press &press); // after the last one, and the same

    Press m_last;
    QPointer<QQuickItem> m_met;
    bool m_isIgnored = false; // until the mouse's button is released
};
