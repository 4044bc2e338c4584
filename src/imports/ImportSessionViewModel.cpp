/*
 * Runs the page of one import: it opens both session lists, lets only one of them have a
 * selection, and derives from it what can be shown, associated or combined. A changed selection or
 * a reset list leads to updateSelectedStatus(), which renews m_isCombinable and emits
 * selectionChanged() for the properties. The actions pass the selected ids to dialogs, and their
 * callbacks reload the list, because the library has changed by then.
 */
#include "imports/ImportSessionViewModel.h"

#include "foundation/DurationText.h"
#include "imports/CombineDialogs.h"
#include "model/SessionCombiner.h"

namespace {

std::vector<qint64> toVector(const std::set<qint64> &ids)
{
    return {ids.begin(), ids.end()};
}

// Row ids alone repeat in another data library.
bool isSameImport(const ImportRow &a, const ImportRow &b)
{
    return a.import_id == b.import_id && a.import_date_milliseconds == b.import_date_milliseconds;
}

// Spot checks of one kind and patient bring all others of theirs in the import along. Nothing when the chosen
// ones are gone.
std::optional<SelectedSpotChecks> readSelectedSpotChecks(DataLibrary &library, qint64 importId,
                                                         const std::set<qint64> &ids)
{
    // Read from the library and not from the list, which may not have loaded all of its pages.
    const std::vector<SpotCheckSession> all = library.spotCheckRepo.list({.importId = importId}).rows;
    const auto choose = [&all](const auto &isChosen) {
        std::vector<SpotCheckSession> chosen;
        std::ranges::copy_if(all, std::back_inserter(chosen), isChosen);
        return chosen;
    };

    SelectedSpotChecks selection;
    selection.sessions =
        choose([&](const SpotCheckSession &check) { return ids.contains(check.spot_check_id); });
    if (selection.sessions.empty())
        return std::nullopt;
    // A copy, because selection.sessions is replaced below. It is the first in the library's
    // order, not the one that was clicked first, as the ids are only a set.
    const SpotCheckSession first = selection.sessions.front();
    selection.selectedSessionId = first.spot_check_id;
    if (selection.canBeTrended()) {
        selection.sessions = choose([&first](const SpotCheckSession &check) {
            return check.type == first.type && check.patient_id == first.patient_id;
        });
    }
    return selection;
}

} // namespace

ImportSessionViewModel::ImportSessionViewModel(MainModel &model, IOverlays &overlays,
                                               IPatientDialogs &patients, ShowSessions show)
    : m_library(model.library), m_overlays(overlays), m_patientDialogs(patients), m_show(std::move(show)),
      m_continuous(m_library, overlays), m_spotChecks(m_library, overlays)
{
    // Each call covers one direction, so both are needed.
    keepApart(m_continuous, m_spotChecks);
    keepApart(m_spotChecks, m_continuous);
}

// Sessions of both kinds are never selected together.
void ImportSessionViewModel::keepApart(ImportSessionList &list, ImportSessionList &other)
{
    connect(&list, &ImportSessionList::selectionChanged, this, [this, &list, &other] {
        // A list that has just been emptied must leave the other alone. Otherwise clearing one
        // list could come back as its own signal and clear the new selection too.
        if (!list.selectedIds().empty())
            other.clearSelection();
        updateSelectedStatus();
    });
    // Other rows may allow other things although the same ones are selected.
    connect(&list, &ImportSessionList::modelReset, this, &ImportSessionViewModel::updateSelectedStatus);
}

void ImportSessionViewModel::updateSelectedStatus()
{
    // Reset first, so that a failing library leaves combining disabled instead of keeping the
    // answer for a former selection.
    m_isCombinable = false;
    attempt(m_overlays,
            [this] { m_isCombinable = canBeCombined(m_library, toVector(m_continuous.selectedIds())); });
    emit selectionChanged();
}

void ImportSessionViewModel::open(const ImportRow &import)
{
    // Must be found out before m_import is overwritten.
    const bool wasOpen = isSameImport(import, m_import);
    m_import = import;
    // Precedes importChanged(), since the date properties are formatted with it when they are read
    // again.
    attempt(m_overlays, [this] { m_formatter = DateTimeFormatter(m_library.dateTimeFormat()); });
    emit importChanged();
    for (ImportSessionList *list : {continuousSessions(), spotChecks()}) {
        if (wasOpen)
            list->reopen(m_formatter);
        else
            list->open(import.import_id, m_formatter);
    }
}

void ImportSessionViewModel::showCaptureTime(qint64 importId, const QString &folder, std::optional<qint64> ms)
{
    // The result may arrive after another import was opened. Id and folder must both fit, as an id
    // alone can mean a different import in another library.
    if (!ms || importId != m_import.import_id || folder != m_import.download_directory)
        return;
    m_import.data_capture_time_milliseconds = ms;
    emit importChanged();
}

QString ImportSessionViewModel::importDateTime() const
{
    return m_formatter.fromMillis(m_import.import_date_milliseconds);
}

QString ImportSessionViewModel::importRecordingDateRange() const
{
    return m_formatter.formatDateRange(QDateTime::fromMSecsSinceEpoch(m_import.start_date_milliseconds),
                                       m_import.duration_sec);
}

QString ImportSessionViewModel::importDataCaptureTime() const
{
    const std::optional<qint64> ms = m_import.data_capture_time_milliseconds;
    // Whole seconds: 90500 ms gives 90.
    return ms ? durationInWords(*ms / 1000) : QString();
}

bool ImportSessionViewModel::isItemSelectedForDisplay() const
{
    // Several recordings cannot be shown together, while several spot checks can.
    const size_t recordings = m_continuous.selectedIds().size(); // one at a time
    if (recordings > 1)
        return false;
    const std::vector<ImportSessionRow> selected =
        recordings ? m_continuous.selectedRows() : m_spotChecks.selectedRows();
    // The test for empty is needed because all_of() is true for no rows. One row without a patient
    // is enough to refuse.
    return !selected.empty() && std::ranges::all_of(selected, &ImportSessionRow::isAssociated);
}

bool ImportSessionViewModel::isItemSelectedForAssociating() const
{
    return !m_continuous.selectedIds().empty() || !m_spotChecks.selectedIds().empty();
}

std::optional<SelectedSessions> ImportSessionViewModel::getSelectedSessions()
{
    // The order of the two does not matter to the result, because keepApart() leaves at most one
    // list with a selection.
    if (const auto &ids = m_continuous.selectedIds(); !ids.empty())
        return readSelectedContinuousSessions(m_library, toVector(ids));
    return readSelectedSpotChecks(m_library, m_import.import_id, m_spotChecks.selectedIds());
}

void ImportSessionViewModel::showSelected()
{
    // The sessions are read only when selectAndShow() asks for them, and there may be none if the
    // library has lost them meanwhile.
    if (isItemSelectedForDisplay())
        selectAndShow(m_overlays, m_show, [this] { return getSelectedSessions(); });
}

void ImportSessionViewModel::associateSelected()
{
    using enum TrendSessionType::Enum;
    const bool isContinuous = !m_continuous.selectedIds().empty();
    ImportSessionList &list = *(isContinuous ? continuousSessions() : spotChecks());
    if (list.selectedIds().empty())
        return;
    // The dialog gets the ids as they are now, while the callback reloads with those selected when
    // it runs, so that the new patient labels appear. The captured list is a member and outlives
    // this call.
    m_patientDialogs.associateSessions(
        {isContinuous ? ContinuousData : SpotCheckData, toVector(list.selectedIds())},
        [&list] { list.reloadWith(list.selectedIds()); });
}

void ImportSessionViewModel::combineSelected()
{
    // Tested here too, since the slot can be called whatever the button shows.
    if (m_isCombinable)
        askToCombine(m_overlays, m_library, toVector(m_continuous.selectedIds()),
                     [this](const std::vector<qint64> &ids) { selectContinuous(ids); });
}

void ImportSessionViewModel::uncombine(int index)
{
    // Goes through the usual selection signal, so selected spot checks are cleared as well.
    m_continuous.selectOnly(index);
    m_continuous.endChoice(); // it only shows what the question is about
    // Stays empty if the index fits no row, and then nothing is asked.
    if (const auto &ids = m_continuous.selectedIds(); !ids.empty())
        askToUncombine(m_overlays, m_library, *ids.begin(),
                       [this](const std::vector<qint64> &restored) { selectContinuous(restored); });
}

void ImportSessionViewModel::selectContinuous(const std::vector<qint64> &ids)
{
    // The former ids may be gone from the library, so the sessions that replace them become the
    // selection.
    m_continuous.reloadWith({ids.begin(), ids.end()});
}
