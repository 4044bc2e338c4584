#include "foundation/Configuration.h"
#include "foundation/Logging.h"

#include <QGuiApplication>
#include <QQmlApplicationEngine>

int main(int argc, char *argv[])
{
    loggingSetting();
    const QGuiApplication application(argc, argv);
    QGuiApplication::setApplicationName(QLatin1String(OstranaNelvarConstants::appTitle));

    const QQmlApplicationEngine engine(QUrl(QStringLiteral("qrc:/main.qml")));
    if (engine.rootObjects().isEmpty())
        return -1;
    return QGuiApplication::exec();
}
