/*
 * Drives the imports screen: which import is open, which are selected, and how they are deleted.
 * Opening goes through importToOpen(), which reads the stored row afresh, and then open(), which
 * notes the id in the model and fills the page. Deleting starts with a question that names the
 * imports, runs as a background job on a library object of its own, and ends in showDeleted(),
 * which brings the model and the list in line again. Since others may change the same library
 * meanwhile, rows are read again before they are used, and the list is refreshed when some turn
 * out to be gone.
 */
#include "imports/ImportsViewModel.h"

#include "foundation/DurationText.h"
#include "imports/ConnectionConfigViewModel.h"
#include "model/ImportDeletion.h"
#include "model/ImportStore.h"
#include "model/ListedNames.h"
#include "ui/OverlayTexts.h"
#include "ui/UserInterface.h"
#include "ui/WorkBehindOverlay.h"

#include <QDir>
#include <QQmlEngine>

namespace {

// Somebody else may have deleted an import: then its spot checks went to another that holds them, too.
void requireAsNamed(DataLibrary &library, const std::vector<ImportRow> &named)
{
    // An import that is gone is passed over, as nothing of it is left to delete. One whose counts
    // differ stops the deletion: if the question named 3 spot checks and 5 are stored now, the
    // user would lose 2 that were never mentioned.
    for (const ImportRow &import : named) {
        const std::optional<ImportRow> stored = library.importRepo.getImport(import.import_id);
        if (stored && (stored->count_continuous_sessions != import.count_continuous_sessions ||
                       stored->count_spotcheck_sessions != import.count_spotcheck_sessions))
            throw DatabaseError(QStringLiteral("The imports hold other data now. Please try again."));
    }
}

} // namespace

ImportsViewModel::ImportsViewModel(MainModel &model, IOverlays &overlays, IPatientDialogs &patients,
                                   ShowSessions show)
    : m_model(model), m_overlays(overlays), m_importPage(model, overlays, patients, std::move(show))
{
    // The calculation that open() starts delivers its result by this signal, and the page learns
    // of it in no other way here.
    connect(&m_captureTimes, &DataCaptureTimes::calculated, &m_importPage,
            &ImportSessionViewModel::showCaptureTime);
}

std::optional<ImportRow> ImportsViewModel::importToOpen(qint64 importId)
{
    std::optional<ImportRow> import;
    // Two kinds of absence are kept apart: after a failed read nothing is known about the row, so
    // the list stays as it is; a read that finds no row proves that the list is out of date.
    const bool isRead = attempt(m_overlays, [&] { import = m_model.library.importRepo.getImport(importId); });
    if (isRead && !import)
        m_allImports.refresh(); // another Nelvar on the same library deleted it
    return import;
}

// Nothing stays selected: it might be out of sight by now, and still be deleted or given to a patient.
void ImportsViewModel::refreshAllImports()
{
    m_allImports.clearSelection();
    // The page's own lists lose their selection too, though only the list of all imports is read
    // again here.
    m_importPage.continuousSessions()->clearSelection();
    m_importPage.spotChecks()->clearSelection();
    m_allImports.refresh();
}

int ImportsViewModel::currentImportRow() const
{
    // Without a current import the id 0 is looked up, so this relies on no listed import having
    // that id.
    return m_allImports.positionOf(m_model.currentImportId.value_or(0));
}

void ImportsViewModel::viewSelectedImport()
{
    if (m_allImports.selectedCount() != 1)
        return;
    // Exactly one is selected here, so begin() may be dereferenced.
    const std::optional<ImportRow> import = importToOpen(*m_allImports.selectedIds().begin());
    if (!import)
        return;
    // An import that needs a new reading is not opened here: the id goes out by the signal, and
    // the model keeps its former import until openImport() is called.
    if (isReParseRequired(*import))
        emit reParseRequired(import->import_id);
    else
        open(*import);
}

void ImportsViewModel::openImport(qint64 importId)
{
    // isReParseRequired() is not asked here, else an import that still fails it after the new
    // reading would be sent round again instead of being shown.
    if (const std::optional<ImportRow> import = importToOpen(importId))
        open(*import);
}

bool ImportsViewModel::reopenImport()
{
    // The row goes straight to the page and not through open(): the current id is set already, and
    // importOpened() is not emitted for a return.
    const std::optional<ImportRow> import =
        m_model.currentImportId ? importToOpen(*m_model.currentImportId) : std::nullopt;
    if (import)
        m_importPage.open(*import);
    return import.has_value();
}

void ImportsViewModel::open(const ImportRow &import)
{
    // Set before the page is read, so after a failed read this import is the current one all the
    // same, though importOpened() is not emitted.
    m_model.currentImportId = import.import_id;
    m_allImports.clearSelection();
    const auto show = [&] { m_importPage.open(import); };
    if (!attempt(m_overlays, [&] { m_model.library.database.readTogether(show); }))
        return;
    emit importOpened();
    // Calculated only for a row that holds no capture time yet; the page is open by then and can
    // take the result when it comes.
    if (!import.data_capture_time_milliseconds)
        m_captureTimes.calculate(import.import_id, import.download_directory);
}

void ImportsViewModel::openMenu(double x, double y)
{
    std::vector<MenuEntry> entries{{QStringLiteral("Delete import"), [this] { askToDelete(); }}};
    // Viewing comes first in the menu, and only under the condition that viewSelectedImport()
    // checks itself.
    if (m_allImports.selectedCount() == 1)
        entries.insert(entries.begin(), {QStringLiteral("View import"), [this] { viewSelectedImport(); }});
    m_overlays.openMenu(x, y, std::move(entries));
}

void ImportsViewModel::askToDelete()
{
    std::vector<qint64> selected; // in the order of the list
    std::ranges::transform(m_allImports.selectedRows(), std::back_inserter(selected), &ListedImport::id);
    std::vector<ImportRow> imports;
    DateTimeFormatter formatter;
    if (!attempt(m_overlays, [&] {
            imports = m_model.library.importRepo.getImports(selected);
            formatter = DateTimeFormatter(m_model.library.dateTimeFormat());
        }))
        return;
    // With 3 selected and 2 found, the list is refreshed and the question below names just these
    // 2. The rows are copies, so the refresh does not change them.
    if (imports.size() < selected.size())
        m_allImports.refresh(); // another Nelvar on the same library deleted the others
    if (imports.empty())
        return;

    QStringList dates;
    qint64 sessions = 0;
    qint64 spotChecks = 0;
    for (const ImportRow &import : imports) {
        dates += formatter.formatDatetime(QDateTime::fromMSecsSinceEpoch(import.import_date_milliseconds));
        sessions += import.count_continuous_sessions;
        spotChecks += import.count_spotcheck_sessions;
    }
    const QString amounts = QStringLiteral("%1 with %2 and %3")
                                .arg(countText(std::ssize(imports), QStringLiteral("import")),
                                     countText(sessions, QStringLiteral("continuous session")),
                                     countText(spotChecks, QStringLiteral("spot check")));
    // The answer may come after this method has returned, so the lambda holds its own copy of the
    // rows. Their counts are the ones that the user has seen, and requireAsNamed() compares the
    // stored ones with them.
    m_overlays.showQuestionOverlay(
        MessageOverlayType::Deletion, QLatin1String(OverlayTexts::IMPORTS_DELETE_TITLE),
        OverlayTexts::IMPORTS_DELETE_MSG + QStringLiteral("\n\n%1:\n%2").arg(amounts, listNames(dates)),
        [=, this] { deleteImports(imports); }, nullptr);
}

void ImportsViewModel::deleteImports(const std::vector<ImportRow> &named)
{
    LibraryPaths open;
    if (!attempt(m_overlays, [&] { open = m_model.library.openPaths(); }))
        return;
    std::set<qint64> importIds;
    for (const ImportRow &import : named)
        importIds.insert(import.import_id);
    // The job opens its own library from the copied paths and uses nothing of this object. [=]
    // also copies the vector behind the reference `named`, so it outlives the call. The stop token
    // is ignored: a stop request does not end a deletion that has begun.
    const auto remove = [=](const std::stop_token &) {
        DataLibrary library(open);
        return ::deleteImports(library, importIds, [&] { requireAsNamed(library, named); });
    };
    m_deletion =
        workBehindOverlay(m_overlays, QStringLiteral("Deleting.."), remove,
                          [=, this](const QStringList &foldersLeft) { showDeleted(importIds, foldersLeft); });
}

void ImportsViewModel::showDeleted(const std::set<qint64> &importIds, const QStringList &foldersLeft)
{
    // Folders that could not be removed are only reported; the imports count as deleted, and the
    // steps below follow all the same.
    if (!foldersLeft.isEmpty()) {
        m_overlays.showMessageOverlay(MessageOverlayType::Caution,
                                      QLatin1String(OverlayTexts::IMPORTS_DELETE_TITLE),
                                      QLatin1String(OverlayTexts::IMPORTS_FILES_LEFT_MSG) +
                                          QDir::toNativeSeparators(foldersLeft.join(QLatin1Char('\n'))),
                                      {});
    }
    // Before the refresh, so that currentImportRow() and reopenImport() no longer look for a
    // deleted import.
    if (m_model.currentImportId && importIds.contains(*m_model.currentImportId))
        m_model.currentImportId.reset();
    m_allImports.refresh();
}

void registerImportTypes()
{
    // To be called before QML is loaded that imports these types.
    registerEnumerations({&ImportViewType::staticMetaObject, &ImportType::staticMetaObject});
    qmlRegisterType<ConnectionConfigViewModel>("ConnectionConfigModel", 1, 0, "ConnectionConfigViewModel");
}
