/*
 * Times the start of the program in phases, in a process of its own. benchStart() fills a library
 * in a temporary folder and starts that process, where startWindow() builds the application as
 * usual. The benchmarks of the screens then run there too, after the start is complete.
 */
#include "Bench.h"
#include "app/Application.h"
#include "fonts/Fonts.h"
#include "ui/UserInterface.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QLoggingCategory>
#include <QTemporaryDir>

void startWindow(int argc, char *argv[])
{
    QLoggingCategory::setFilterRules(QStringLiteral("*=false"));
    QElapsedTimer phase;
    phase.start();
    double total = 0;
    // The clock restarts before the line is printed, so the phases follow each other without a gap
    // and their sum is the total.
    const auto endPhase = [&](const char *name) {
        const double elapsed = static_cast<double>(phase.nsecsElapsed()) / 1e6;
        phase.start();
        total += elapsed;
        print(name, {{elapsed, "ms"}});
    };

    const QApplication qt(argc, argv);
    addFonts();
    endPhase("  Qt and the type faces");
    Application nelvar;
    endPhase("  View models");
    if (!nelvar.openWindow())
        qFatal("The window does not open");
    endPhase("  QML of the window");
    // Connected before exec(), which then runs until the start-up reports its end.
    QObject::connect(&nelvar.startUp, &StartUp::finished, &QCoreApplication::quit);
    QApplication::exec();
    endPhase("  First frame, and opening the library");
    print("Start with a library of 5,000 imports", {{total, "ms", 1000}});
    benchScrolling(nelvar);
    benchTrendView();
    benchSpotChecks();
}

// The second window of a process would cost much less than the first.
void benchStart()
{
    const QTemporaryDir appData;
    // The process started below inherits this variable. The folder goes when this function
    // returns, which is after that process has ended.
    qputenv("APPDATA", QFile::encodeName(appData.path()));
    DataLibrary library;
    library.openSettings();
    library.openDatabase();
    fillLibrary(library.database);
    library.closeDatabase();
    runApart(START_WINDOW);
}
