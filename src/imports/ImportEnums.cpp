/*
 * Registers the enumerations and the connection view model with QML, which must happen before QML
 * that uses them is loaded.
 */
#include "imports/ImportEnums.h"

#include "imports/ConnectionConfigViewModel.h"
#include "ui/UserInterface.h"

#include <QQmlEngine>

void registerImportTypes()
{
    registerEnumerations({&ImportViewType::staticMetaObject, &ImportType::staticMetaObject});
    qmlRegisterType<ConnectionConfigViewModel>("ConnectionConfigModel", 1, 0, "ConnectionConfigViewModel");
}
