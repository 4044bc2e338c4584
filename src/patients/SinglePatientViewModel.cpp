/*
 * Holds the page of one patient: open reads him and his sessions into m_shown and the lists, and
 * the other methods act on him or on what is selected. The lists hold a reference to m_shown, so
 * it is declared before them and is filled before they are refreshed. Handlers on the lists keep
 * continuous sessions and spot checks from being selected together, which selectedIds and
 * showSelected rely on. Changes made through the menu or the edit dialog end in refresh, which
 * opens the same patient again.
 */
#include "patients/SinglePatientViewModel.h"

SinglePatientViewModel::SinglePatientViewModel(DataLibrary &library, IOverlays &overlays,
                                               IPatientDialogs &patients, ShowSessions show)
    : m_overlays(overlays), m_patientDialogs(patients), m_show(std::move(show)), m_shown{library},
      m_continuous(m_shown, overlays)
{
    connect(&m_continuous, &ContinuousSessionList::selectionChanged, this, [this] {
        // Clearing the other lists makes them report a change as well. Their count is then zero,
        // so their handlers clear nothing in turn and the two sides do not call each other
        // endlessly.
        if (m_continuous.selectedCount()) {
            for (const auto &checks : m_spotChecks)
                checks->clearSelection();
        }
        emit selectionChanged();
    });
    for (const SpotCheckTypeEnum type : list<SpotCheckTypeEnum>()) {
        auto checks = std::make_unique<SpotCheckSessionList>(type, m_shown, overlays);
        // The raw pointer stays valid after the move into m_spotChecks, since only the ownership
        // moves and not the list.
        connect(checks.get(), &SpotCheckSessionList::selectionChanged, this, [this, changed = checks.get()] {
            if (changed->selectedCount())
                m_continuous.clearSelection();
            emit selectionChanged();
        });
        // Every list after the first is joined to the first, so that spot checks of several kinds
        // can be selected together.
        if (!m_spotChecks.empty())
            checks->selectTogetherWith(*m_spotChecks.front());
        m_spotChecks.push_back(std::move(checks));
    }
}

bool SinglePatientViewModel::open(qint64 patientId)
{
    // The exchange stands first so that it always runs: the flag is used up by this call, even if
    // the patient is another one anyway.
    if (std::exchange(m_isForgotten, false) || patientId != m_shown.patient.patient_id)
        clear();
    // Declared outside so that it tells afterwards whether the patient was found, whatever became
    // of the read.
    std::optional<PatientRow> patient;
    const auto read = [&] {
        patient = m_shown.library.patientRepo.getPatient(patientId);
        if (!patient)
            return;
        // Has to precede the refreshes, because the lists take the patient's id from m_shown when
        // they fetch.
        m_shown.patient = *patient;
        m_continuous.refresh();
        for (const auto &checks : m_spotChecks)
            checks->refresh();
    };
    const bool isRead = attempt(m_overlays, [&] {
        // Set before the lists are read, for their rows are written out with it during the fetch.
        m_shown.formatter = DateTimeFormatter(m_shown.library.dateTimeFormat());
        m_shown.library.database.readTogether(read);
    });
    if (!patient) {
        // A read that succeeded without finding him means that he is no longer stored, so the page
        // is emptied. After a failed read nothing is known about him, and the page is not cleared
        // for that.
        if (isRead)
            clear();
        return false;
    }
    emit patientChanged();
    return true;
}

void SinglePatientViewModel::clear()
{
    // The id becomes 0, which isNothingFound takes for nobody.
    m_shown.patient = {};
    m_continuous.beginAnew();
    for (const auto &checks : m_spotChecks)
        checks->clearRows();
    emit patientChanged();
}

QList<QObject *> SinglePatientViewModel::spotCheckLists() const
{
    QList<QObject *> lists;
    for (const auto &checks : m_spotChecks)
        lists += checks.get();
    return lists;
}

bool SinglePatientViewModel::hasSpotChecks() const
{
    return std::ranges::any_of(m_spotChecks, [](const auto &checks) { return checks->rowCount() > 0; });
}

bool SinglePatientViewModel::isNothingFound() const
{
    return !m_shown.patient.patient_id ||
           (m_continuous.isNothingFound() &&
            std::ranges::all_of(m_spotChecks, [](const auto &checks) { return checks->isNothingFound(); }));
}

void SinglePatientViewModel::editPatient()
{
    m_patientDialogs.editPatient(m_shown.patient.patient_id, [this] { refresh(); });
}

void SinglePatientViewModel::deletePatient()
{
    // The id is handed over by value. The page itself is not cleared here; whoever listens to
    // patientDeleted leaves it.
    m_patientDialogs.deletePatients({m_shown.patient.patient_id}, [this] { emit patientDeleted(); });
}

void SinglePatientViewModel::openMenu(double x, double y)
{
    if (!isItemSelected())
        return;
    // Copied into both entries, as this local is gone when one of them is chosen. The ids, in
    // contrast, are collected only at that moment.
    const auto done = [this] { refresh(); };
    m_overlays.openMenu(x, y,
                        {{QStringLiteral("Associate to another patient"),
                          [=, this] { m_patientDialogs.associateSessions(selectedIds(), done); }},
                         {QStringLiteral("Unassociate from this patient"),
                          [=, this] { m_patientDialogs.unassociateSessions(selectedIds(), done); }}});
}

void SinglePatientViewModel::showSelected()
{
    if (!isItemSelected())
        return;
    selectAndShow(m_overlays, m_show, [this]() -> std::optional<SelectedSessions> {
        // At most one side has a selection, so an empty continuous one leaves the spot checks.
        if (const std::set<qint64> &ids = m_continuous.selectedIds(); !ids.empty())
            return readSelectedContinuousSessions(m_shown.library, {ids.begin(), ids.end()});
        return readSelectedSpotChecks();
    });
}

void SinglePatientViewModel::showAllSpotChecks()
{
    // Through the handlers of the constructor this also clears a selected continuous session.
    for (const auto &checks : m_spotChecks)
        checks->selectAll();
    // Marked on the first list, to which the others were joined. There has to be at least one kind
    // of spot check.
    m_spotChecks.front()->setSelectedBy(SelectedBy::Program);
    selectAndShow(m_overlays, m_show, [this]() -> std::optional<SelectedSessions> {
        auto selection = readSelectedSpotChecks();
        if (selection)
            selection->areCardsFirst = true;
        return selection;
    });
}

bool SinglePatientViewModel::isItemSelected() const
{
    return !selectedIds().ids.empty();
}

std::set<qint64> SinglePatientViewModel::selectedSpotCheckIds() const
{
    std::set<qint64> ids;
    for (const auto &checks : m_spotChecks)
        ids.insert(checks->selectedIds().begin(), checks->selectedIds().end());
    return ids;
}

SessionIds SinglePatientViewModel::selectedIds() const
{
    const std::set<qint64> &continuous = m_continuous.selectedIds();
    // Without continuous sessions the answer is of the spot check type even if nothing is
    // selected; callers look at whether the ids are empty.
    if (!continuous.empty())
        return {TrendSessionType::ContinuousData, {continuous.begin(), continuous.end()}};
    const std::set<qint64> spotChecks = selectedSpotCheckIds();
    return {TrendSessionType::SpotCheckData, {spotChecks.begin(), spotChecks.end()}};
}

std::optional<SelectedSpotChecks> SinglePatientViewModel::readSelectedSpotChecks() const
{
    const std::set<qint64> selected = selectedSpotCheckIds();
    // Two sets are kept: `shown` is what gets displayed, `selected` is what the user chose. If a
    // list holds 1, 2 and 3 and only 2 is selected, all three are shown and 2 becomes the selected
    // session. With 1 and 2 selected, just those two are shown.
    std::set<qint64> shown = selected;
    if (selected.size() == 1) { // it is shown among all of its kind, unless it was singled out for the menu
        for (const auto &checks : m_spotChecks) {
            if (!checks->selectedIds().empty() && !checks->isForMenu())
                shown = checks->allIds();
        }
    }

    SelectedSpotChecks selection;
    // Read anew from the library, so checks that were deleted since the list was filled drop out.
    selection.sessions = m_shown.library.spotCheckRepo.list({.patientId = m_shown.patient.patient_id}).rows;
    std::erase_if(selection.sessions,
                  [&](const auto &check) { return !shown.contains(check.spot_check_id); });
    // Where several are selected, the first in the library's order counts.
    const auto first = std::ranges::find_if(
        selection.sessions, [&](const auto &check) { return selected.contains(check.spot_check_id); });
    // None of the selected checks is stored any more, so there is nothing to show.
    if (first == selection.sessions.end())
        return std::nullopt;
    selection.selectedSessionId = first->spot_check_id;
    if (!selection.canBeTrended())
        selection.areCardsFirst = true;
    return selection;
}
