// What QML knows as "MainWindowModel": the names by which the window reaches the workflows. No logic and no
// state lives here.
#pragma once

#include "app/Download.h"
#include "app/OverlayRequests.h"
#include "app/StartUp.h"
#include "app/WindowLock.h"

// Calls from QML go through the slots to the member that does the work, and its answers come back
// as signals, which the constructor connects to those declared here. Several of these signals are
// also the NOTIFY of a property, so that QML reads the value again from the member when they
// arrive. The start waits for homeLoaded(), and closingApp() must come before the end, so that a
// running download is finished first.
class MainWindowVM : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString nelvarVersion READ nelvarVersion CONSTANT)
    Q_PROPERTY(QString nelvarBuildNumber READ nelvarBuildNumber CONSTANT)
    Q_PROPERTY(QString nelvarDatabaseSchemaVersion READ nelvarDatabaseSchemaVersion NOTIFY
                   nelvarDatabaseSchemaVersionChanged)
    Q_PROPERTY(QString reportConfigSetSchemaVersion READ reportConfigSetSchemaVersion CONSTANT)
    Q_PROPERTY(bool windowLock READ windowLock NOTIFY windowLockChanged)
    Q_PROPERTY(QObject *editAppSettingsMenuViewModel READ editAppSettingsMenuViewModel NOTIFY
                   editAppSettingsMenuViewModelChanged)
    Q_PROPERTY(QObject *shortCutDataListViewModel READ shortCutDataListViewModel NOTIFY shortCutMenuShow)

public:
    // The model is kept by reference and must outlive this object.
    explicit MainWindowVM(MainModel &model);

    OverlayRequests &overlays() { return m_overlays; } // for the screens
    const StartUp &startUp() const { return m_startUp; }
    Download &download() { return m_download; }

    static QString nelvarVersion();
    static QString nelvarBuildNumber();
    QString nelvarDatabaseSchemaVersion() const { return m_startUp.databaseSchemaVersion(); }
    static QString reportConfigSetSchemaVersion() { return QStringLiteral("UNKNOWN"); } // there is none yet
    bool windowLock() const { return m_lock.isLocked(); }
    QObject *editAppSettingsMenuViewModel() const { return m_lock.settingsMenu(); }
    // Its NOTIFY is shortCutMenuShow, so QML fetches the menu again each time one is to be shown.
    QObject *shortCutDataListViewModel() const { return m_overlays.shortCutMenu(); }

public slots:
    // QML may call it more than once: StartUp::run() returns at once from the second call on.
    void homeLoaded() { m_startUp.run(); }
    void accepted() { m_overlays.accepted(); }
    void rejected() { m_overlays.rejected(); }
    void prepareForEditingAppSettings() { m_lock.prepareForEditingAppSettings(); }
    void prepareForImportingTrend() { m_download.prepareForImportingTrend(); }
    void prepareForLoadingTrend(const QString &folder) { m_download.prepareForLoadingTrend(folder); }
    // Drops only the trend; currentImportId keeps its value.
    void clearAllData() { m_model.trend.reset(); }
    void disableBusyIndicator() { m_overlays.closeBusyIndicator(); }
    void closingApp()
    {
        qInfo("closing application");
        m_download.finish();
    }

signals:
    void messageOverlayShow(const QString &title, const QString &message, int type);
    void questionOverlayShow(const QString &title, const QString &message, int type);
    void formShow(const QString &view, const QVariantMap &properties);
    void openBusyIndicator(const QString &message);
    void closeBusyIndicator();
    void shortCutMenuShow(double x, double y);
    void showAppSettingView();
    void windowLockChanged();
    void editAppSettingsMenuViewModelChanged();
    void nelvarDatabaseSchemaVersionChanged();

private:
    MainModel &m_model;
    // The order matters. The members below are given a reference to it in the constructor, and as
    // members are destroyed in reverse, it also outlives them.
    OverlayRequests m_overlays;
    WindowLock m_lock;
    StartUp m_startUp;
    Download m_download;
};
