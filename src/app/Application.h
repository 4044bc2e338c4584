// The whole program: its model, its window and what connects them, destroyed in reverse order. What still
// runs in the background is asked to stop and waited for.
#pragma once

#include "app/MainWindowVM.h"
#include "imports/ImportsViewModel.h"
#include "model/shared/WaterMark.h"
#include "patients/PatientDialogs.h"
#include "patients/PatientsViewModel.h"

#include <QQmlApplicationEngine>

class Application {
public:
    Application();

    // False when the window cannot be made.
    bool openWindow();

    MainModel model;
    NelvarWaterMarkController waterMark;
    MainWindowVM window;
    PatientDialogs patientDialogs;
    ImportsViewModel imports;
    PatientsViewModel patients;

private:
    QQmlApplicationEngine m_engine;
};
