// Overlays that only remember what they were to show.
#pragma once

#include "ui/Overlays.h"

#include <vector>

// Stands in for the real overlays and stores what it is given, so that a test can read the texts
// and play the user by calling the stored callbacks. Nothing is called on its own: code that waits
// for an answer gets none until the test gives it. Questions, messages and forms pile up in order,
// the newest at the back.
struct Overlay {
    QString title;
    QString text;
    std::function<void()> accepted; // or read
    std::function<void()> rejected{};
};

struct Form {
    QString view;
    QVariantMap properties;
    std::function<void()> accepted;
    std::function<void()> rejected;
};

class RememberedOverlays : public IOverlays {
public:
    void showQuestionOverlay(MessageOverlayType::Enum, const QString &title, const QString &text,
                             std::function<void()> accepted, std::function<void()> rejected) override
    {
        questions.push_back({title, text, std::move(accepted), std::move(rejected)});
    }
    void showMessageOverlay(MessageOverlayType::Enum, const QString &title, const QString &text,
                            std::function<void()> closed) override
    {
        // `rejected` stays empty for a message, and calling an empty std::function throws.
        messages.push_back({title, text, std::move(closed)});
    }
    void showForm(const QString &view, const QVariantMap &properties, std::function<void()> accepted,
                  std::function<void()> rejected) override
    {
        forms.push_back({view, properties, std::move(accepted), std::move(rejected)});
    }
    void openMenu(double, double, std::vector<MenuEntry> entries) override { menu = std::move(entries); }
    // Counts instead of setting a flag, so nested indicators are back at 0 only when as many were
    // closed as shown.
    void showBusyIndicator(const QString &) override { ++busy; }
    void closeBusyIndicator() override { --busy; }
    // On a busy machine, too, what ran behind them is done when the call returns.
    std::chrono::milliseconds patience() const override { return std::chrono::minutes(5); }

    // A callback that asks another question may make this vector move its entries, so copy the
    // callback out before calling it.
    std::vector<Overlay> questions;
    std::vector<Overlay> messages;
    std::vector<Form> forms;
    std::vector<MenuEntry> menu; // the last one
    int busy = 0;
};
