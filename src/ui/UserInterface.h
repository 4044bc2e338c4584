// What QML needs before it can be loaded: the modules of all rooms and the enumerations.
#pragma once

#include <initializer_list>

class QQmlEngine;
struct QMetaObject;

void prepareForQml(QQmlEngine &engine);

// For rooms that have enumerations of their own. QML finds them in the module Enums, each under the name of
// its namespace.
void registerEnumerations(std::initializer_list<const QMetaObject *> enumerations);
