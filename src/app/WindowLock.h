// The settings screen, and the lock that leaves the user nothing else while the data library cannot be used.
#pragma once

#include "model/MainModel.h"
#include "settings/SettingsMenu.h"

class WindowLock : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isLocked READ isLocked NOTIFY isLockedChanged)
    Q_PROPERTY(QObject *settingsMenu READ settingsMenu NOTIFY settingsMenuChanged)

public:
    WindowLock(MainModel &model, IOverlays &overlays) : m_model(model), m_overlays(overlays) {}

    bool isLocked() const { return m_isLocked; }
    SettingsMenu *settingsMenu() const { return m_menu.get(); } // null until it was asked for

    // Lasts until the user has chosen a library that can be used.
    void lock();

public slots:
    void openSettingsMenu() { makeMenu(false); }

signals:
    void isLockedChanged();
    void showAppSettingView();
    void settingsMenuChanged();

private:
    void makeMenu(bool isLocked);
    void onLibraryChanged();

    MainModel &m_model;
    IOverlays &m_overlays;
    std::unique_ptr<SettingsMenu> m_menu;
    bool m_isLocked = false;
};
