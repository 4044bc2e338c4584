// What QML needs before it can be loaded: the type faces, the modules of all rooms and the enumerations.
#pragma once

class QQmlEngine;

// Once, when the application object stands.
void addFonts();

void prepareForQml(QQmlEngine &engine);
