// The settings screen, and the lock that leaves the user nothing else while the data library cannot be used.
#pragma once

#include "model/MainModel.h"
#include "settings/AppSettingsMenuVM.h"

class WindowLock : public QObject {
    Q_OBJECT

public:
    WindowLock(MainModel &model, IOverlays &overlays) : m_model(model), m_overlays(overlays) {}

    bool isLocked() const { return m_isLocked; }
    AppSettingsMenuVM *settingsMenu() const { return m_menu.get(); } // null until it was asked for

    void prepareForEditingAppSettings() { makeMenu(false); }
    // Lasts until the user has chosen a library that can be used.
    void lock();

signals:
    void windowLockChanged();
    void showAppSettingView();
    void settingsMenuChanged();
    void libraryChanged();

private:
    void makeMenu(bool isLocked);
    void onLibraryChanged();

    MainModel &m_model;
    IOverlays &m_overlays;
    std::unique_ptr<AppSettingsMenuVM> m_menu;
    bool m_isLocked = false;
};
