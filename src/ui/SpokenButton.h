// What screen readers are told of a PushButton: what it says, which role it plays, and that it can be
// pressed. QML alone can give a control no role but Qt's own.
#pragma once

#include <QAccessible>

// For QAccessible::installFactory().
QAccessibleInterface *speakButton(const QString &className, QObject *object);
