// Gives a double click to what both clicks met. Qt gives it to whatever lies under the second one, such as a
// row of the page that the first one opened.
#pragma once

#include <QPointer>
#include <QQuickItem>

// An event filter for the application. A control with the property `countsEachClick` is told of two clicks.
class DoubleClicks : public QObject {
public:
    using QObject::QObject;

    bool eventFilter(QObject *receiver, QEvent *event) override;

private:
    bool isForWhatIsGone(const QMouseEvent &press); // as the second click of a double click

    QPointer<QQuickItem> m_clicked;
    Qt::MouseButton m_button = Qt::NoButton; // of the last press
    ulong m_pressedMs = 0;
    QPointF m_pressedAt;
    bool m_isIgnored = false; // until the button is released
};
