// What screens ask of the window: to put a question, a message or a form before the user, to open the menu of
// a right click, or to show that something takes its time. The texts stand in OverlayTexts.h.
#pragma once

#include "ui/ViewEnums.h"

#include <QStringList>
#include <chrono>
#include <functional>
#include <stdexcept>
#include <vector>

// A line of the menu that a right click opens.
struct MenuEntry {
    QString text;
    std::function<void()> chosen;
};

class IOverlays {
public:
    virtual ~IOverlays() = default;

    // One of the two is called, once; either may be empty.
    virtual void showQuestionOverlay(MessageOverlayType::Enum type, const QString &title, const QString &text,
                                     std::function<void()> accepted, std::function<void()> rejected) = 0;
    virtual void showMessageOverlay(MessageOverlayType::Enum type, const QString &title, const QString &text,
                                    std::function<void()> closed) = 0;
    // `view` is the QML of a PanelPopup, as a path among the program's resources. `properties` are what it
    // begins with; their objects outlive the form.
    virtual void showForm(const QString &view, const QVariantMap &properties, std::function<void()> accepted,
                          std::function<void()> rejected) = 0;

    // At a point of the window.
    virtual void openMenu(double x, double y, std::vector<MenuEntry> entries) = 0;

    virtual void showBusyIndicator(const QString &text = QStringLiteral("Loading..")) = 0;
    virtual void closeBusyIndicator() = 0;
    // How long the window may stand still before it has to show that something takes its time.
    virtual std::chrono::milliseconds patience() const { return std::chrono::milliseconds(200); }
};

// Does what the user asked of the library. It may fail: the disk is full, or a network drive is gone. Then
// the user is told and the answer is false.
bool attempt(IOverlays &overlays, const std::function<void()> &action);

// Another Nelvar on the same library deleted what the user acts on. It ends the message of attempt(), which
// names the data library: GoneFromLibrary("The patient is").
struct GoneFromLibrary : std::runtime_error {
    explicit GoneFromLibrary(const std::string &what) : std::runtime_error(what + " no longer in it.") {}
};

// Somebody else has changed what the user would replace. attempt() tells what is `stored` now; whoever throws
// this shows what the user entered again, and lets the next OK pass.
struct ChangedMeanwhile : std::runtime_error {
    explicit ChangedMeanwhile(const QStringList &stored)
        : std::runtime_error(stored.join(QLatin1Char('\n')).toStdString())
    {}
};

// Its page is left, and the library could not take it: the user sees once more what he wrote.
void tellOfLostComment(IOverlays &overlays, const QString &comment, const std::exception &reason);
