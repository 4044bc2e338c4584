#include "app/Application.h"

#include "imports/ConnectionConfigVM.h"
#include "ui/UserInterface.h"

#include <QQmlContext>

Application::Application()
    : waterMark(FF_INTERNAL_USE_ONLY ? WaterMarkType::InternalUseOnly : WaterMarkType::NoWaterMark),
      window(model), patientDialogs(model.library, window.overlays()),
      imports(model, window.overlays(), patientDialogs, ShowSessions()),
      patients(model.library, window.overlays(), patientDialogs, ShowSessions())
{
    QObject::connect(&imports, &ImportsViewModel::reParseRequired, &window.download(), &Download::reParse);
    QObject::connect(&window.download(), &Download::imported, &imports, &ImportsViewModel::openImport);

    prepareForQml(m_engine);
    registerConnectionTypes();
    m_engine.rootContext()->setContextProperties({
        {QStringLiteral("MainWindowModel"), QVariant::fromValue(&window)},
        {QStringLiteral("ImportViewModel"), QVariant::fromValue(&imports)},
        {QStringLiteral("PatientViewModel"), QVariant::fromValue(&patients)},
        {QStringLiteral("WaterMarkController"), QVariant::fromValue(&waterMark)},
    });
}

bool Application::openWindow()
{
    m_engine.load(QStringLiteral("qrc:/main.qml"));
    return !m_engine.rootObjects().isEmpty();
}
