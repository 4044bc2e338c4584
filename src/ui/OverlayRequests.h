// Modal dialogs and what else lies over the pages of a window: questions, messages and forms, the busy
// indicator and the menu of a right click. Each request is answered for itself: the newest is on top and is
// answered first, those below wait. QML shows them by an OverlayHost.
#pragma once

#include "ui/Overlays.h"

class OverlayRequests : public QObject, public IOverlays {
    Q_OBJECT

public:
    void showQuestionOverlay(MessageOverlayType::Enum type, const QString &title, const QString &text,
                             std::function<void()> accepted, std::function<void()> rejected) override;
    void showMessageOverlay(MessageOverlayType::Enum type, const QString &title, const QString &text,
                            std::function<void()> closed) override;
    void showForm(const QString &view, const QVariantMap &properties, std::function<void()> accepted,
                  std::function<void()> rejected) override;
    void openMenu(double x, double y, std::vector<MenuEntry> entries) override;
    void showBusyIndicator(const QString &text) override { emit openBusyIndicator(text); }

public slots:
    // The user answered the one on top.
    void accepted() { answer(&Request::accepted); }
    void rejected() { answer(&Request::rejected); }
    void chooseInMenu(int place);

signals:
    void messageOverlayShow(const QString &title, const QString &message, int type);
    void questionOverlayShow(const QString &title, const QString &message, int type);
    void formShow(const QString &view, const QVariantMap &properties);
    void openBusyIndicator(const QString &message);
    void closeBusyIndicator() override;
    void menuShow(double x, double y, const QStringList &entries);

private:
    struct Request {
        std::function<void()> accepted;
        std::function<void()> rejected;
        QString message{}; // its text, when it is one that nothing follows
    };
    void answer(std::function<void()> Request::*action);

    std::vector<Request> m_open;
    std::vector<MenuEntry> m_menu;
};
