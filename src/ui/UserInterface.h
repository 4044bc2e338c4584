// What QML needs before it can be loaded: the type faces, the modules of all rooms and the enumerations.
#pragma once

#include <initializer_list>

class QQmlEngine;
struct QMetaObject;

// Once, when the application object stands.
void addFonts();

void prepareForQml(QQmlEngine &engine);

// For rooms that have enumerations of their own. QML finds them in the module Enums, each under the name of
// its namespace.
void registerEnumerations(std::initializer_list<const QMetaObject *> enumerations);
