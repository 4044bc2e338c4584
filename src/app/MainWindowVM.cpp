/*
 * Wires the window's parts together and passes their signals on to QML under the names of this
 * class. The parts report to the user through the one m_overlays, whose requests leave here as
 * signals.
 */
#include "app/MainWindowVM.h"

// The parts take m_overlays by reference, so the header must declare it before them. The lambda
// touches m_lock only when StartUp calls it, which is after a failed start that does not end the
// program.
MainWindowVM::MainWindowVM(MainModel &model)
    : m_model(model), m_lock(model, m_overlays),
      m_startUp(model.library, m_overlays, [this] { m_lock.lock(); }), m_download(model, m_overlays)
{
    connect(&m_overlays, &OverlayRequests::messageOverlayShow, this, &MainWindowVM::messageOverlayShow);
    connect(&m_overlays, &OverlayRequests::questionOverlayShow, this, &MainWindowVM::questionOverlayShow);
    connect(&m_overlays, &OverlayRequests::formShow, this, &MainWindowVM::formShow);
    connect(&m_overlays, &OverlayRequests::openBusyIndicator, this, &MainWindowVM::openBusyIndicator);
    connect(&m_overlays, &OverlayRequests::closeBusyIndicator, this, &MainWindowVM::closeBusyIndicator);
    connect(&m_overlays, &OverlayRequests::shortCutMenuShow, this, &MainWindowVM::shortCutMenuShow);
    connect(&m_lock, &WindowLock::showAppSettingView, this, &MainWindowVM::showAppSettingView);
    connect(&m_lock, &WindowLock::windowLockChanged, this, &MainWindowVM::windowLockChanged);
    connect(&m_lock, &WindowLock::settingsMenuChanged, this,
            &MainWindowVM::editAppSettingsMenuViewModelChanged);
    // The version is read anew from the database on each call, so both a change of library and the
    // end of the start must announce it.
    connect(&m_lock, &WindowLock::libraryChanged, this, &MainWindowVM::nelvarDatabaseSchemaVersionChanged);
    connect(&m_startUp, &StartUp::finished, this, &MainWindowVM::nelvarDatabaseSchemaVersionChanged);
}

QString MainWindowVM::nelvarVersion()
{
    return QStringLiteral("%1 %2").arg(QLatin1String(OstranaNelvarConstants::appTitle),
                                       QLatin1String(OstranaNelvarConstants::appVersion));
}

QString MainWindowVM::nelvarBuildNumber()
{
    return QStringLiteral("Build Number %1").arg(QLatin1String(OstranaNelvarConstants::buildNumber));
}
