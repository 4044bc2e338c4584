// What the imports screen and QML call by number.
#pragma once

#include <QObject>

namespace ImportViewType {
Q_NAMESPACE
enum class Enum { AllImports = 0, NewImport = 1, Session = 2 };
Q_ENUM_NS(Enum)
} // namespace ImportViewType

namespace ImportType { // the ways to an import
Q_NAMESPACE
enum class Enum { File = 0, Serial = 1, TCP = 2 };
Q_ENUM_NS(Enum)
} // namespace ImportType

// Makes this room's types known to QML, the ConnectionConfigViewModel included.
void registerImportTypes();
