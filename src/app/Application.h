// The whole program: its model, the workflows behind the window and the screens, destroyed in reverse order.
// QML reaches each of them by the name of its class, and this object as "Nelvar".
#pragma once

#include "app/Importer.h"
#include "app/SettingsScreen.h"
#include "app/StartUp.h"
#include "imports/ImportsViewModel.h"
#include "patients/PatientDialogs.h"
#include "patients/PatientsViewModel.h"
#include "reports/preview/ReportsViewModel.h"
#include "spotchecks/SpotChecksViewModel.h"
#include "trendview/TrendViewModel.h"
#include "ui/OverlayRequests.h"
#include "ui/WaterMark.h"

#include <QQmlApplicationEngine>

namespace MainViewType { // the window's pages
Q_NAMESPACE
enum class Enum { Patient = 0, Imports = 1, Trend = 2, SpotCheck = 3, SpotCheckCards = 4 };
Q_ENUM_NS(Enum)
} // namespace MainViewType

class Application : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString version READ version CONSTANT)
    Q_PROPERTY(QString buildNumber READ buildNumber CONSTANT)

public:
    Application();

    // False when the window cannot be made.
    bool openWindow();

    static QString version();
    static QString buildNumber();

    MainModel model;
    WaterMark waterMark;
    OverlayRequests overlays;
    SettingsScreen settingsScreen;
    StartUp startUp;
    Importer importer;
    PatientDialogs patientDialogs;
    TrendViewModel trend;
    SpotChecksViewModel spotChecks;
    ImportsViewModel imports;
    PatientsViewModel patients;
    ReportsViewModel reports;

public slots:
    void leaveRecording(); // its download stays loaded, for the next session of it
    void unloadDownload(); // leaves its recording, too
    // The window closes: whatever still runs comes to its end. False when a comment cannot be stored or edit
    // mode has steps; the user is asked then whether to go without them.
    bool closing();

    // Of what is on screen.
    void generateReports()
    {
        if (trend.heading()->readPatient()) // whom the report names, the page names, too
            reports.open(trend.shown());
    }
    void generateSpotCheckReports()
    {
        if (const std::optional<SpotChecksByType> checks = spotChecks.checksForReport())
            reports.open(*checks);
    }

private:
    ShowSessions showSessions();   // for each list of them
    QStringList storeBeforeExit(); // what would be lost, in sentences

    enum class Exit { Unasked, Asked, Confirmed } m_exit = Exit::Unasked;
    QQmlApplicationEngine m_engine;
};
