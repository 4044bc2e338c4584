// The chosen spot checks on screen: one after the other with every value, as charts, or side by side as
// cards.
#pragma once

#include "foundation/Configuration.h"
#include "model/MainModel.h"
#include "spotchecks/SpotCheckChartList.h"
#include "spotchecks/SpotCheckList.h"
#include "ui/IPatientDialogs.h"
#include "ui/PatientHeading.h"
#include "ui/ShowSessions.h"
#include "ui/TimeAxis.h"

class SpotChecksViewModel : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isOpen READ isOpen NOTIFY isOpenChanged)
    Q_PROPERTY(bool hasCharts READ hasCharts NOTIFY opened) // all are of one kind and patient
    Q_PROPERTY(bool areCardsShown READ areCardsShown WRITE showCards NOTIFY areCardsShownChanged) // or charts
    Q_PROPERTY(bool areReportsOffered READ areReportsOffered CONSTANT)
    Q_PROPERTY(SpotCheckList *checks READ checks CONSTANT)
    Q_PROPERTY(SpotCheckChartList *charts READ charts CONSTANT)
    Q_PROPERTY(TimeAxis *timeAxis READ timeAxis CONSTANT)
    // The check that details, comment and read-outs speak of. The arrows and a click on a chart set it.
    Q_PROPERTY(int currentCheck READ currentCheck WRITE setCurrentCheck NOTIFY currentCheckChanged)
    Q_PROPERTY(int patientCount READ patientCount NOTIFY patientsChanged)
    Q_PROPERTY(PatientHeading patient READ patient NOTIFY patientsChanged) // of the first check

public:
    SpotChecksViewModel(MainModel &model, IOverlays &overlays, IPatientDialogs &patients);

    // Reads the folders of the checks; then one of the two pages can be shown. The user is told when there is
    // nothing to show.
    void open(const SelectedSpotChecks &selection);
    bool isOpen() const { return m_isOpen; }
    bool hasCharts() const { return m_hasCharts; }
    bool areCardsShown() const { return m_areCardsShown; }
    void showCards(bool areShown);
    bool areReportsOffered() const { return FF_SPOT_CHECK_REPORTS_ENABLED; }

    SpotCheckList *checks() { return &m_checks; }
    SpotCheckChartList *charts() { return &m_charts; }
    TimeAxis *timeAxis() { return &m_timeAxis; }
    int currentCheck() const { return m_currentCheck; }
    void setCurrentCheck(int index);
    int patientCount() const;
    PatientHeading patient() const;
    // Answers those that could not be stored: the user was told, and they stay to be stored.
    QStringList storeComments();
    // For a report, with their patients of now, whom the page names, too. Nothing when some are gone: the
    // user was told.
    std::optional<SpotChecksByType> checksForReport();

public slots:
    void close();                  // on every way out; stores the comments
    void chooseNearest(double ms); // the check that is nearest to this time, of two the later one
    void setComment(int index, const QString &text); // endEdit() follows
    // Stores the comment, once: the message about a failure takes the focus away, and ends the edit again.
    void endEdit();
    void unassociate(int index);
    void takeOut(int index); // of the selection; the library keeps it
    void editPatient();
    void deletePatient();

signals:
    void opened(); // the page follows
    void areCardsShownChanged();
    void isOpenChanged(); // when it closes, before anything else: the page goes first
    void currentCheckChanged();
    void patientsChanged();
    void unassociated(); // the checks no longer belong together
    void patientDeleted();

private:
    void show(const SelectedSpotChecks &selection, std::vector<SpotCheckEntry> entries);
    void showCharts();
    void setOpen(bool isOpen);
    std::optional<qint64> firstPatientId() const;
    void enterComment(int row);
    void leaveComment(int row); // it goes out of sight

    MainModel &m_model;
    IOverlays &m_overlays;
    IPatientDialogs &m_patientDialogs;
    SpotCheckList m_checks;
    TimeAxis m_timeAxis{TimeAxis::Clock::Device, false};
    SpotCheckChartList m_charts{m_timeAxis};
    bool m_isOpen = false;
    bool m_hasCharts = false;
    bool m_areCardsShown = false;
    int m_currentCheck = 0;
    bool m_isCommentEdited = false;
    std::unique_ptr<BackgroundJob> m_loading;
};
