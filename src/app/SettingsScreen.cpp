/*
 * Opens the settings menu and reacts when another library is chosen in it. In the locked state the
 * choice also completes the start in a background job, and the lock falls only when that has
 * succeeded.
 */
#include "app/SettingsScreen.h"

#include "app/StartUp.h"
#include "reports/configuration/ReportConfigurationStore.h"
#include "ui/WorkBehindOverlay.h"

void SettingsScreen::openLocked()
{
    m_isLocked = true;
    emit isLockedChanged();
    open();
}

void SettingsScreen::open()
{
    auto menu = std::make_unique<SettingsMenu>(m_model.library, m_overlays, m_isLocked);
    connect(menu.get(), &SettingsMenu::libraryChanged, this, &SettingsScreen::onLibraryChanged);
    // After the swap the local pointer holds the former menu. It is deleted later, when QML has
    // been told of the new one.
    m_menu.swap(menu);
    emit menuChanged();
    emit opened();
    if (menu)
        menu.release()->deleteLater(); // its view may still be on screen
}

void SettingsScreen::onLibraryChanged()
{
    // They are of the former library.
    m_model.currentImportId.reset();
    m_model.trend.reset();

    if (!m_isLocked) {
        ReportConfigurationStore(m_model.library).load();
        return;
    }
    // The start did not come so far.
    m_completing = workBehindOverlay(
        m_overlays, QStringLiteral("Loading.."),
        [paths = m_model.library.openPaths()](const std::stop_token &) {
            // The worker opens its own library from copied paths.
            DataLibrary library(paths);
            return completeLibrary(library);
        },
        [this](const QString &missed) {
            tellOfMissedData(m_overlays, missed);
            m_isLocked = false;
            emit isLockedChanged();
        });
}
