#include "imports/ImportEnums.h"

#include "imports/ConnectionConfigVM.h"
#include "ui/UserInterface.h"

#include <QQmlEngine>

void registerImportTypes()
{
    registerEnumerations({&ImportViewType::staticMetaObject, &ImportType::staticMetaObject});
    qmlRegisterType<ConnectionConfigVM>("ConnectionConfigModel", 1, 0, "ConnectionConfig");
}
