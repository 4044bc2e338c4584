// The patients from whom the user picks the one to whom data belongs.
#pragma once

#include "patients/ListedPatient.h"
#include "persistence/DataLibrary.h"
#include "ui/PagedListModel.h"

class PatientPickerList : public PagedListModel<ListedPatient> {
    Q_OBJECT
    Q_PROPERTY(QString filterText READ filterText NOTIFY queryChanged)
    Q_PROPERTY(QString dateOfBirthExample READ dateOfBirthExample NOTIFY queryChanged)

public:
    PatientPickerList(DataLibrary &library, IOverlays &overlays);

    void beginAnew(); // back to the order by labels, too
    void reloadFiltered();
    // Wherever it stands in the list.
    void selectPatient(qint64 patientId);
    std::optional<ListedPatient> getSelectedItem() const;

    void sort(int column, Qt::SortOrder order) override; // by a PatientColumn
    QString filterText() const { return m_filterText; }
    // How the filter reads one. Its day cannot be taken for the month.
    QString dateOfBirthExample() const { return m_formatter.formatDateOfBirth(QDate(1951, 3, 27)); }

public slots:
    void setFilter(const QString &text);

signals:
    void newPatient();             // the user wants to make one
    void patientSelected(int row); // by the program: the view scrolls to it

private:
    bool selectsOneAlone() const override { return true; }
    PatientColumn::Enum column() const { return static_cast<PatientColumn::Enum>(sortColumn()); }

    DataLibrary &m_library;
    DateTimeFormatter m_formatter; // of the rows that are shown
    QString m_filterText;
    QString m_appliedFilter; // what the rows were fetched with
};
