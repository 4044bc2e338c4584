/*
 * Runs the pages for the chosen spot checks, from reading them to closing. open reads in the
 * background and hands the entries to show, which closes what was open, fills the list and charts,
 * and only then announces the page. The list holds the state that details, cards, charts and
 * reports share; m_currentCheck is an index into it and has to be kept within its rows. Comments
 * are edited in the list first and reach the library through enterComment, whether an edit ends, a
 * row is taken out or the page closes.
 */
#include "spotchecks/SpotChecksViewModel.h"

#include "ui/OverlayTexts.h"

SpotChecksViewModel::SpotChecksViewModel(MainModel &model, IOverlays &overlays, IPatientDialogs &patients)
    : m_model(model), m_overlays(overlays), m_patientDialogs(patients)
{}

void SpotChecksViewModel::open(const SelectedSpotChecks &selection)
{
    if (m_loading && m_loading->isRunning())
        return; // a second double click
    LibraryPaths open;
    if (!attempt(m_overlays, [&] { open = m_model.library.openPaths(); }))
        return;
    // Meant for a background job, so it holds copies of the paths and sessions and opens a
    // DataLibrary of its own instead of using the model's.
    const auto read = [open, stored = selection.sessions] {
        DataLibrary library(open);
        return loadSpotChecks(library, stored);
    };
    m_loading = readAndShow(m_overlays, read, [this, selection](const SpotChecksOutcome &outcome) {
        show(selection, findEntries(selection.sessions, outcome.spotChecks));
    });
}

void SpotChecksViewModel::show(const SelectedSpotChecks &selection, std::vector<SpotCheckEntry> entries)
{
    if (entries.empty()) {
        tellOfNothingToShow(m_overlays);
        return;
    }
    DateTimeFormat format;
    // Read before close(), so that a failure here leaves the page that is open, and its checks, as
    // they were.
    if (!attempt(m_overlays, [&] { format = m_model.library.dateTimeFormat(); }))
        return;
    close();
    const auto chosen =
        std::ranges::find(entries, selection.selectedSessionId,
                          [](const SpotCheckEntry &entry) { return entry.stored.spot_check_id; });
    // A chosen id that was not found falls back to the first check. Index and m_hasCharts are set
    // before showCharts(), which uses both.
    m_currentCheck = chosen == entries.end() ? 0 : static_cast<int>(chosen - entries.begin());
    m_hasCharts = selection.canBeTrended();
    showCards(selection.areCardsFirst);
    m_checks.setEntries(entries, format);
    m_timeAxis.setFormat(format);
    showCharts();
    emit currentCheckChanged();
    emit patientsChanged();
    setOpen(true);
    emit opened();
}

void SpotChecksViewModel::showCharts()
{
    if (m_hasCharts)
        m_charts.show(m_checks.entries(), m_currentCheck);
}

void SpotChecksViewModel::showCards(bool areShown)
{
    if (std::exchange(m_areCardsShown, areShown) != areShown)
        emit areCardsShownChanged();
}

void SpotChecksViewModel::setOpen(bool isOpen)
{
    m_isOpen = isOpen;
    emit isOpenChanged();
}

void SpotChecksViewModel::close()
{
    if (!m_isOpen)
        return;
    // The comments have to be stored while the rows still exist; they are emptied last.
    for (int row = 0; row < m_checks.rowCount(); ++row)
        leaveComment(row);
    m_isCommentEdited = false; // the page goes, and with it the focus
    setOpen(false);
    m_charts.show({}, 0);
    m_checks.setRows({});
}

void SpotChecksViewModel::setCurrentCheck(int index)
{
    if (index == m_currentCheck || !m_checks.isRow(index))
        return;
    m_currentCheck = index;
    if (m_hasCharts)
        m_charts.setCurrent(index);
    emit currentCheckChanged();
}

void SpotChecksViewModel::chooseNearest(double ms)
{
    const std::vector<ListedSpotCheck> &rows = m_checks.rows();
    const auto distance = [&](int row) {
        return std::abs(static_cast<double>(rows[row].entry.timeMs()) - ms);
    };
    int nearest = 0;
    for (int row = 1; row < m_checks.rowCount(); ++row) {
        // With <= the later row wins a tie: for checks at 1000 and 3000 and a time of 2000, both
        // are 1000 away and row 1 is taken. In an empty list the loop does not run, and
        // setCurrentCheck ignores the 0.
        if (distance(row) <= distance(nearest))
            nearest = row;
    }
    setCurrentCheck(nearest);
}

void SpotChecksViewModel::setComment(int index, const QString &text)
{
    if (!m_checks.isRow(index) || m_checks.rows()[index].entry.comment.text == text)
        return;
    EditedComment edited = m_checks.rows()[index].entry.comment;
    edited.text = text;
    m_checks.setComment(index, edited);
    m_isCommentEdited = true;
}

void SpotChecksViewModel::endEdit()
{
    if (std::exchange(m_isCommentEdited, false))
        storeComments();
}

QStringList SpotChecksViewModel::storeComments()
{
    QStringList refused;
    for (int row = 0; row < m_checks.rowCount(); ++row) {
        // Each row has its own attempt, so one failure does not keep the others from being stored.
        if (!attempt(m_overlays, [&] { enterComment(row); }))
            refused += m_checks.rows()[row].entry.comment.text;
    }
    return refused;
}

void SpotChecksViewModel::enterComment(int row)
{
    const SpotCheckEntry &entry = m_checks.rows()[row].entry;
    EditedComment edited = entry.comment;
    if (!edited.isEdited())
        return;
    // Works on the copy: if this fails, the row keeps its comment as edited and can be tried
    // again. entry points into the list, so it is not to be used after setComment has replaced the
    // row.
    if (!edited.enterInto(m_model.library.spotCheckRepo, entry.stored.spot_check_id))
        throw GoneFromLibrary("The spot check is");
    m_checks.setComment(row, edited);
}

void SpotChecksViewModel::leaveComment(int row)
{
    try {
        enterComment(row);
    } catch (const std::exception &error) {
        // The row is about to vanish and cannot be tried again, so the message is given the text
        // itself.
        tellOfLostComment(m_overlays, m_checks.rows()[row].entry.comment.text, error);
    }
}

void SpotChecksViewModel::unassociate(int index)
{
    if (!m_checks.isRow(index))
        return;
    const qint64 checkId = m_checks.rows()[index].entry.stored.spot_check_id;
    const auto done = [this, index] {
        // While charts are on screen, or when this is the only check, the rows stay untouched and
        // the signal leaves the rest to its receiver. Otherwise only this row loses its patient,
        // and opened() also tells QML that hasCharts has changed.
        if (m_hasCharts && (!m_areCardsShown || m_checks.rowCount() == 1)) {
            emit unassociated();
            return;
        }
        m_checks.setPatient(index, std::nullopt);
        emit patientsChanged();
        if (std::exchange(m_hasCharts, false)) // the checks are no longer one patient's
            emit opened();
    };
    m_patientDialogs.unassociateSessions({TrendSessionType::SpotCheckData, {checkId}}, done,
                                         OverlayTexts::TREND_UNASSOCIATE_TITLE);
}

void SpotChecksViewModel::takeOut(int index)
{
    if (!m_checks.isRow(index))
        return;
    leaveComment(index);
    m_checks.eraseRow(index);
    // Keeps the same check current where possible. Of five checks with 3 current, taking out 1
    // gives 2; with 4 current, taking out 4 gives 3, the new last row. When none is left, the
    // result is 0.
    m_currentCheck =
        std::max(0, std::min(m_currentCheck - (index < m_currentCheck), m_checks.rowCount() - 1));
    showCharts();
    emit currentCheckChanged();
    emit patientsChanged();
}

int SpotChecksViewModel::patientCount() const
{
    std::set<qint64> ids;
    for (const ListedSpotCheck &row : m_checks.rows()) {
        // Checks without a patient do not count, so the result can be 0 even with rows in the
        // list.
        if (const std::optional<PatientRow> &patient = row.entry.stored.patient)
            ids.insert(patient->patient_id);
    }
    return static_cast<int>(ids.size());
}

PatientHeading SpotChecksViewModel::patient() const
{
    if (m_checks.rows().empty())
        return headingOf({}, DateTimeFormatter());
    const auto &[first, formatter] = m_checks.rows().front();
    return headingOf(first.stored.patient.value_or(PatientRow()), formatter);
}

std::optional<qint64> SpotChecksViewModel::firstPatientId() const
{
    return m_checks.rows().empty() ? std::nullopt : m_checks.rows().front().entry.stored.patient_id;
}

void SpotChecksViewModel::editPatient()
{
    const std::optional<qint64> patientId = firstPatientId();
    if (!patientId)
        return;
    m_patientDialogs.editPatient(*patientId, [this, patientId] {
        std::optional<PatientRow> patient;
        if (!attempt(m_overlays, [&] { patient = m_model.library.patientRepo.getPatient(*patientId); }))
            return;
        for (int row = 0; row < m_checks.rowCount(); ++row) {
            // Several rows can belong to the edited patient, and each holds a copy of the record.
            if (m_checks.rows()[row].entry.stored.patient_id == patientId)
                m_checks.setPatient(row, patient);
        }
        emit patientsChanged();
    });
}

void SpotChecksViewModel::deletePatient()
{
    if (const std::optional<qint64> patientId = firstPatientId())
        m_patientDialogs.deletePatients({*patientId}, [this] { emit patientDeleted(); });
}

std::optional<SpotChecksByType> SpotChecksViewModel::checksForReport()
{
    std::vector<ReportedSpotCheck> sessions;
    const auto read = [&] {
        for (int row = 0; row < m_checks.rowCount(); ++row) {
            // A copy, because setPatient replaces the row while the entry is still needed for the
            // report.
            const SpotCheckEntry entry = m_checks.rows()[row].entry;
            const auto stored = m_model.library.spotCheckRepo.getSpotCheckSession(entry.stored.spot_check_id);
            if (!stored)
                throw GoneFromLibrary("The spot check is");
            m_checks.setPatient(row, stored->patient);
            sessions.push_back({entry.check, stored->patient, entry.comment.text});
        }
    };
    const bool isRead = attempt(m_overlays, read);
    // Emitted after a failure, too: rows before the one that failed already have their newly read
    // patients.
    emit patientsChanged();
    return isRead ? std::optional(SpotChecksByType(std::move(sessions))) : std::nullopt;
}
