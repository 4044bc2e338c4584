// How fast a page draws what changes on it.
#pragma once

#include "Bench.h"
#include "ui/UserInterface.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QQuickView>

// A window as large as a page on a large screen.
class BenchView : public QQuickView {
public:
    BenchView(const char *page, const char *viewModelName, QObject &viewModel)
    {
        prepareForQml(*engine());
        setResizeMode(QQuickView::SizeRootObjectToView);
        resize(1920, 980);
        setInitialProperties({{QString::fromLatin1(viewModelName), QVariant::fromValue(&viewModel)}});
        setSource(QUrl(QStringLiteral("qrc:/") + QLatin1String(page)));
        if (!rootObject())
            qFatal("%s does not open", page);
    }
};

// Until the next picture is on screen.
template <class Change> double timeToShow(QQuickWindow &window, Change change)
{
    bool isShown = false;
    const QObject listener; // with it goes what the thread that draws has yet to tell
    QObject::connect(&window, &QQuickWindow::frameSwapped, &listener, [&isShown] { isShown = true; });
    QElapsedTimer timer;
    timer.start();
    change();
    while (!isShown)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    return static_cast<double>(timer.nsecsElapsed()) / 1e6;
}

inline void printSteps(const char *what, std::vector<double> steps, double allowedMs = 50)
{
    std::ranges::sort(steps);
    print(what, {{steps[steps.size() / 2], "ms"},
                 {steps[steps.size() * 99 / 100], "ms in the slowest hundredth", allowedMs}});
}
