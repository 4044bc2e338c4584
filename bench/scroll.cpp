/*
 * Times how long long lists take to draw their next rows while they are scrolled. For each page,
 * scroll() shows the view, finds its list and moves it by a fixed distance until the end, handling
 * the pending events after each move within the clock.
 */
#include "ViewBench.h"
#include "app/Application.h"

#include <QQuickItem>

namespace {

constexpr int TEN_ROWS = 400;
constexpr double FRAME_MS = 16.7;

// Searches depth first and gives the first list it meets. It goes by the class name, as Qt has no
// public header for this class.
QQuickItem *findList(QQuickItem *item)
{
    if (item->inherits("QQuickListView"))
        return item;
    for (QQuickItem *child : item->childItems()) {
        if (QQuickItem *list = findList(child))
            return list;
    }
    return nullptr;
}

double number(QQuickItem *list, const char *property)
{
    return list->property(property).toDouble();
}

// Turns the wheel until the last row is seen. Each turn has to be ready for the next frame.
void scroll(const char *what, const char *page, const char *viewModelName, QObject &viewModel)
{
    BenchView view(page, viewModelName, viewModel);
    view.show();
    QMetaObject::invokeMethod(view.rootObject(), "changeStackView", Q_ARG(QVariant, 0));
    QCoreApplication::processEvents();

    QQuickItem *list = findList(view.rootObject());
    std::vector<double> steps;
    QElapsedTimer timer;
    // The height is asked for again each turn, because a list view estimates it from the rows made
    // so far. With a list 600 high and a content of 1,400, two moves reach the end.
    while (number(list, "contentY") + list->height() < number(list, "contentHeight") - 1) {
        timer.start();
        list->setProperty("contentY", number(list, "contentY") + TEN_ROWS);
        QCoreApplication::processEvents();
        steps.push_back(static_cast<double>(timer.nsecsElapsed()) / 1e6);
    }
    if (steps.empty())
        qFatal("%s: the list has no rows to scroll to", what);
    printSteps(what, steps, FRAME_MS);
}

} // namespace

void benchScrolling(Application &nelvar)
{
    scroll("Scroll by ten imports", "ImportingView/ImportView.qml", "importsViewModel", nelvar.imports);
    scroll("Scroll by ten patients", "PatientView/PatientView.qml", "patientsViewModel", nelvar.patients);
}
