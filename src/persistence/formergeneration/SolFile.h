// The settings of the program's former generation: Flash local shared objects.
#pragma once

#include "foundation/FileHelper.h"

#include <QVariantMap>

// The object's entries by name: null, booleans, numbers (dates are milliseconds since the epoch), texts,
// bytes, lists and maps of such values. Throws FileError.
QVariantMap readSolFile(const QString &path);

// An object of the file's own name, with entries of the same kinds but for bytes. Creates missing folders.
// Throws FileError.
void writeSolFile(const QString &path, const QVariantMap &entries, IfPresent ifPresent = IfPresent::Fail);
