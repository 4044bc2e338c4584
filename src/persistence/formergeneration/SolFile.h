// The settings of the program's former generation: Flash local shared objects, which are only read.
#pragma once

#include <QVariantMap>

// The object's entries by name: null, booleans, numbers (dates are milliseconds since the epoch), texts,
// bytes, lists and maps of such values. Throws FileError.
QVariantMap readSolFile(const QString &path);
