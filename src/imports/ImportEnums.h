// What the imports screen and QML call by number, and the menu of its right click.
#pragma once

#include "foundation/LabelledEnum.h"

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

enum class ImportsShortCutMenuType { ViewImport = 0, DeleteImport = 1 };
template <> struct LabelledEnum<ImportsShortCutMenuType> {
    using enum ImportsShortCutMenuType;
    static constexpr LabelledRow<ImportsShortCutMenuType> rows[] = {
        {ViewImport, "View import"},
        {DeleteImport, "Delete import"},
    };
};

// Makes this room's types known to QML, ConnectionConfig of the module ConnectionConfigModel included.
void registerImportTypes();
