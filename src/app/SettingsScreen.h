// The settings screen. While the data library cannot be used, the user reaches nothing else.
#pragma once

#include "foundation/BackgroundJob.h"
#include "model/MainModel.h"
#include "settings/SettingsMenu.h"

class SettingsScreen : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isLocked READ isLocked NOTIFY isLockedChanged) // it cannot be left
    Q_PROPERTY(QObject *menu READ menu NOTIFY menuChanged)

public:
    SettingsScreen(MainModel &model, IOverlays &overlays) : m_model(model), m_overlays(overlays) {}

    bool isLocked() const { return m_isLocked; }
    SettingsMenu *menu() const { return m_menu.get(); } // null until it was opened

    // Lasts until the user has chosen a library that can be used.
    void openLocked();

public slots:
    void open();

signals:
    void opened();
    void isLockedChanged();
    void menuChanged();

private:
    void onLibraryChanged();

    MainModel &m_model;
    IOverlays &m_overlays;
    std::unique_ptr<SettingsMenu> m_menu;
    bool m_isLocked = false;
    std::unique_ptr<BackgroundJob> m_completing;
};
