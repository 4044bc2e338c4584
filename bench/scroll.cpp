#include "Bench.h"
#include "app/Application.h"
#include "ui/UserInterface.h"

#include <QElapsedTimer>
#include <QQuickItem>
#include <QQuickView>

namespace {

constexpr int TEN_ROWS = 400;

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

double median(std::vector<double> steps)
{
    std::ranges::nth_element(steps, steps.begin() + steps.size() / 2);
    return steps[steps.size() / 2];
}

template <class Work> double timeToShow(Work work)
{
    QElapsedTimer timer;
    timer.start();
    work();
    QCoreApplication::processEvents();
    return static_cast<double>(timer.nsecsElapsed()) / 1e6;
}

// Turns the wheel until the last row is seen. Bare is a frame in which nothing moves.
void scroll(const char *what, const QString &page, const char *viewModelName, QObject &viewModel)
{
    QQuickView view;
    prepareForQml(*view.engine());
    view.setResizeMode(QQuickView::SizeRootObjectToView);
    view.resize(1920, 980);
    view.setInitialProperties({{QString::fromLatin1(viewModelName), QVariant::fromValue(&viewModel)}});
    view.setSource(QUrl(QStringLiteral("qrc:/") + page));
    view.show();
    QMetaObject::invokeMethod(view.rootObject(), "changeStackView", Q_ARG(QVariant, 0));
    QCoreApplication::processEvents();

    QQuickItem *list = findList(view.rootObject());
    std::vector<double> steps;
    std::vector<double> frames; // that show the same once more
    while (number(list, "contentY") + list->height() < number(list, "contentHeight") - 1) {
        steps.push_back(
            timeToShow([list] { list->setProperty("contentY", number(list, "contentY") + TEN_ROWS); }));
        frames.push_back(timeToShow([&view] { view.update(); }));
    }
    print(what, median(steps), median(frames), "ms", 2.0);
}

} // namespace

void benchScrolling(Application &nelvar)
{
    scroll("Scroll by ten imports", QStringLiteral("ImportingView/ImportViewItem.qml"), "importViewModel",
           nelvar.imports);
    scroll("Scroll by ten patients", QStringLiteral("PatientView/PatientViewItem.qml"), "patientViewModel",
           nelvar.patients);
}
