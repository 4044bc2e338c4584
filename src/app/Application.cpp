#include "app/Application.h"

#include "ui/UserInterface.h"

#include <QQmlContext>

Application::Application()
    : waterMark(FF_INTERNAL_USE_ONLY ? WaterMarkType::InternalUseOnly : WaterMarkType::NoWaterMark),
      window(model)
{
    prepareForQml(m_engine);
    m_engine.rootContext()->setContextProperties({
        {QStringLiteral("MainWindowModel"), QVariant::fromValue(&window)},
        {QStringLiteral("WaterMarkController"), QVariant::fromValue(&waterMark)},
    });
}

bool Application::openWindow()
{
    m_engine.load(QStringLiteral("qrc:/main.qml"));
    return !m_engine.rootObjects().isEmpty();
}
