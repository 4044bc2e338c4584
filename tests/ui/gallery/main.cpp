// Shows every shared control in every state: nelvar_gallery [picture]. With a name it takes that picture, tells
// what is wrong with it, and ends.
#include "support/Views.h"
#include "ui/UserInterface.h"

#include <QApplication>
#include <QQmlApplicationEngine>

int main(int argc, char *argv[])
{
    QGuiApplication::setHighDpiScaleFactorRoundingPolicy(Qt::HighDpiScaleFactorRoundingPolicy::PassThrough);
    const QApplication application(argc, argv);
    addFonts();
    const Complaints complaints;
    QQmlApplicationEngine engine;
    prepareForQml(engine);
    const QStringList sections = QDir(QStringLiteral(":/Gallery")).entryList({QStringLiteral("*Section.qml")});
    engine.setInitialProperties({{QStringLiteral("sections"), sections}});
    engine.load(QStringLiteral("qrc:/Gallery/Gallery.qml"));
    if (engine.rootObjects().isEmpty())
        return 1;
    if (argc == 1)
        return QApplication::exec();

    auto *window = qobject_cast<QQuickWindow *>(engine.rootObjects().constFirst());
    if (!QTest::qWaitForWindowExposed(window))
        return 1;
    takePicture(*window, QString::fromLocal8Bit(argv[1]));
    const QStringList clipped = clippedTexts(*window);
    for (const QString &text : clipped)
        qWarning("Clipped: %s", qPrintable(text));
    return Complaints::texts().isEmpty() ? 0 : 1;
}
