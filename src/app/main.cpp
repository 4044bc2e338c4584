/*
 * Starts the program in a fixed order: logging, Qt attributes, application object, fonts, splash
 * screen, then the Application object with its window. The attributes must be set before the
 * QApplication is built, because they take effect at that moment.
 */
#include "app/Application.h"
#include "fonts/Fonts.h"
#include "foundation/Logging.h"

#include <QApplication>
#include <QIcon>
#include <QSplashScreen>

int main(int argc, char *argv[])
{
    startLogging();
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts); // the preview of reports needs it
    QCoreApplication::setAttribute(Qt::AA_EnableHighDpiScaling);
    QGuiApplication::setHighDpiScaleFactorRoundingPolicy(Qt::HighDpiScaleFactorRoundingPolicy::PassThrough);
    const QApplication application(argc, argv);
    QApplication::setApplicationName(QLatin1String(OstranaNelvarConstants::appTitle));
    QApplication::setWindowIcon(QIcon(QStringLiteral(":/Images/Icons/nelvar_LOGO_256_alt2.svg")));
    addFonts();

    QSplashScreen splash(QPixmap(QStringLiteral(":/Images/Extra/splash_screen.svg")),
                         Qt::WindowStaysOnTopHint);
    splash.show();
    // The event loop is not running yet; without this the splash might not be painted while the
    // Application object is built.
    QApplication::processEvents();

    Application nelvar;
    QObject::connect(&nelvar.startUp, &StartUp::finished, &splash, &QWidget::close);
    QObject::connect(&nelvar.overlays, &OverlayRequests::openBusyIndicator, &splash, &QWidget::close);
    constexpr int NO_WINDOW = -1;
    return nelvar.openWindow() ? QApplication::exec() : NO_WINDOW;
}
