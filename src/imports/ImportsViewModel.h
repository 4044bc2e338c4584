// The imports screen, with the list of all imports, the page of one, and the way to a new one.
#pragma once

#include "foundation/BackgroundJob.h"
#include "imports/AllImportsList.h"
#include "imports/ImportSessionViewModel.h"

namespace ImportViewType { // the pages of the screen
Q_NAMESPACE
enum class Enum { AllImports = 0, NewImport = 1, Session = 2 };
Q_ENUM_NS(Enum)
} // namespace ImportViewType

class ImportsViewModel : public QObject {
    Q_OBJECT
    Q_PROPERTY(QObject *allImports READ allImports CONSTANT)
    Q_PROPERTY(QObject *importPage READ importPage CONSTANT)

public:
    ImportsViewModel(MainModel &model, IOverlays &overlays, IPatientDialogs &patients, ShowSessions show);

    AllImportsList *allImports() { return &m_allImports; }
    ImportSessionViewModel *importPage() { return &m_importPage; }

    // As it is stored: its download is not read again, even where reParseRequired() would ask for it.
    void openImport(qint64 importId);

public slots:
    void refreshAllImports();     // when the list is shown
    int currentImportRow() const; // of the import that was opened last, or -1
    void viewSelectedImport();    // when it is one alone
    bool reopenImport();          // on the way back to it; false when it is gone
    void openMenu(double x, double y);

signals:
    void importOpened();
    // Its download has to be read again, and openImport() follows.
    void reParseRequired(qint64 importId);

private:
    // Absent when it is gone, which the list shows then, or cannot be read, which the user is told.
    std::optional<ImportRow> importToOpen(qint64 importId);
    void open(const ImportRow &import);
    void askToDelete();
    void deleteImports(const std::vector<ImportRow> &named);
    void showDeleted(const std::set<qint64> &importIds, const QStringList &foldersLeft);

    MainModel &m_model;
    IOverlays &m_overlays;
    DataCaptureTimes m_captureTimes{m_model.library};
    AllImportsList m_allImports{m_model.library, m_overlays, m_captureTimes};
    ImportSessionViewModel m_importPage;
    std::unique_ptr<BackgroundJob> m_deletion;
};

// Makes this room's types known to QML.
void registerImportTypes();
