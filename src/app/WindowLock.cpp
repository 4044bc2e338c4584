#include "app/WindowLock.h"

#include "app/StartUp.h"
#include "reports/configuration/ReportConfigurationStore.h"

void WindowLock::lock()
{
    m_isLocked = true;
    makeMenu(true);
    emit showAppSettingView();
    emit isLockedChanged();
}

void WindowLock::makeMenu(bool isLocked)
{
    auto menu = std::make_unique<SettingsMenu>(m_model.library, m_overlays, isLocked);
    connect(menu.get(), &SettingsMenu::libraryChanged, this, &WindowLock::onLibraryChanged);
    m_menu.swap(menu);
    emit settingsMenuChanged();
    if (menu)
        menu.release()->deleteLater(); // its view may still be on screen
}

void WindowLock::onLibraryChanged()
{
    // They are of the former library.
    m_model.currentImportId.reset();
    m_model.trend.reset();

    if (m_isLocked) // the start did not come so far
        takeOverFormerData(m_model.library, m_overlays);
    ReportConfigurationStore(m_model.library).load();
    m_isLocked = false;
    emit isLockedChanged();
}
