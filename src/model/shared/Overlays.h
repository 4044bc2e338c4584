// What screens ask of the window: to put a question or a message before the user, or to show that something
// takes its time. The texts stand in OverlayTexts.h.
#pragma once

#include "model/shared/ViewEnums.h"

#include <functional>

class IOverlays {
public:
    virtual ~IOverlays() = default;

    // One of the two is called, once; either may be empty.
    virtual void showQuestionOverlay(MessageOverlayViewType type, const QString &title, const QString &text,
                                     std::function<void()> accepted, std::function<void()> rejected) = 0;
    virtual void showMessageOverlay(MessageOverlayViewType type, const QString &title, const QString &text,
                                    std::function<void()> closed) = 0;

    virtual void showBusyIndicator(const QString &text = QStringLiteral("Loading..")) = 0;
    virtual void closeBusyIndicator() = 0;
};
