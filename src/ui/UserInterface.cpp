#include "ui/UserInterface.h"

#include "persistence/PatientRepository.h"
#include "persistence/SessionRepositories.h"
#include "ui/ChartLines.h"
#include "ui/FileDialogs.h"
#include "ui/QuickPresses.h"
#include "ui/SpokenButton.h"
#include "ui/ViewEnums.h"

#include <QGuiApplication>
#include <QQmlEngine>
#include <QWindow>

namespace {

// Qt keeps clicks from a window that waits for a dialog, but not the keys that follow.
void returnToDialog(const QWindow *clicked)
{
    for (QWindow *window : QGuiApplication::topLevelWindows()) {
        const bool isDialog = window->isVisible() && window->modality() != Qt::NonModal;
        if (clicked && isDialog && window->transientParent() == clicked)
            window->requestActivate();
    }
}

} // namespace

void prepareForQml(QQmlEngine &engine)
{
    QAccessible::installFactory(speakButton);
    QCoreApplication::instance()->installEventFilter(new QuickPresses(&engine));
    QObject::connect(qGuiApp, &QGuiApplication::focusWindowChanged, &engine, returnToDialog);
    engine.addImportPath(QStringLiteral("qrc:/"));
    qmlRegisterType<FolderDialog>("CustomUiComponent", 1, 0, "FolderDialog");
    qmlRegisterType<SaveDialog>("CustomUiComponent", 1, 0, "SaveDialog");
    qmlRegisterType<ChartLines>("Charts", 1, 0, "ChartLines");

    registerEnumerations({
        // clang-format off
        &TrendSessionType::staticMetaObject,
        &MessageOverlayType::staticMetaObject,
        &SpotCheckType::staticMetaObject,
        &PatientColumn::staticMetaObject,
        &ContinuousSessionColumn::staticMetaObject,
        &SpotCheckSessionColumn::staticMetaObject,
        // clang-format on
    });
}

void registerEnumerations(std::initializer_list<const QMetaObject *> enumerations)
{
    for (const QMetaObject *enumeration : enumerations)
        qmlRegisterUncreatableMetaObject(*enumeration, "Enums", 1, 0, enumeration->className(), QString());
}
