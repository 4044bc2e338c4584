// The chosen spot checks on screen: one after the other with every value, as charts, or side by side as
// cards. QML knows it as SessionRecordViewModel.
#pragma once

#include "foundation/BackgroundJob.h"
#include "model/MainModel.h"
#include "model/TrendLoader.h"
#include "model/shared/IPatientDialogs.h"
#include "model/shared/Overlays.h"
#include "sessionrecords/SpotCheckChartList.h"
#include "sessionrecords/SpotCheckList.h"
#include "ui/TimeAxis.h"

class SessionRecordVM : public QObject {
    Q_OBJECT
    Q_PROPERTY(SpotCheckList *checks READ checks CONSTANT)
    Q_PROPERTY(SpotCheckChartList *charts READ charts CONSTANT)
    Q_PROPERTY(TimeAxis *timeAxis READ timeAxis CONSTANT)
    // The check that details, comment and read-outs speak of. The arrows and a click on a chart set it.
    Q_PROPERTY(int currentCheck READ currentCheck WRITE setCurrentCheck NOTIFY currentCheckChanged)

public:
    SessionRecordVM(MainModel &model, IOverlays &overlays, IPatientDialogs &patients);

    // Reads the folders of the checks; then one of the two pages can be shown.
    void open(const SelectedSpotCheckSessionInfo &selection);
    void close();

    SpotCheckList *checks() { return &m_checks; }
    SpotCheckChartList *charts() { return &m_charts; }
    TimeAxis *timeAxis() { return &m_timeAxis; }
    int currentCheck() const { return m_currentCheck; }
    void setCurrentCheck(int index);

public slots:
    void chooseNearest(double ms); // the check that is nearest to this time

signals:
    void opened(int startingView); // SessionRecordViewType
    void currentCheckChanged();

private:
    void show(const SelectedSpotCheckSessionInfo &selection, std::vector<SpotCheckEntry> entries);

    MainModel &m_model;
    IOverlays &m_overlays;
    IPatientDialogs &m_patients;
    SpotCheckList m_checks;
    SpotCheckChartList m_charts;
    TimeAxis m_timeAxis{TimeAxis::Clock::Device, false};
    int m_currentCheck = 0;
    std::unique_ptr<BackgroundJob> m_loading;
};
