/*
 * Lets the user crop and cut the shown recording, step by step, and stores the result when he
 * accepts. Between open and close the edits live on screen alone: take() keeps the former edits
 * and span as a step, then hands the new ones to ShownRecording. Stepping back returns to the last
 * step, cancelling to the first. Storing and reverting read the library again within a
 * transaction, because it may have changed since the recording was opened. The first step also
 * tells which crop the user started from, and so whether somebody else has replaced it.
 */
#include "trendview/TrendEditing.h"

#include "trendview/TimeSelection.h"
#include "ui/OverlayTexts.h"

#include <QLoggingCategory>
#include <cmath>

namespace {

Q_LOGGING_CATEGORY(logger, "trend editing")

QDateTime localTime(double ms)
{
    return QDateTime::fromMSecsSinceEpoch(std::llround(ms));
}

} // namespace

TrendEditing::TrendEditing(ShownRecording &recording, DataLibrary &library, IOverlays &overlays,
                           std::function<int()> channelId)
    : m_recording(recording), m_library(library), m_overlays(overlays), m_channelId(std::move(channelId))
{
    connect(&recording, &ShownRecording::recordingChanged, this, &TrendEditing::close);
    connect(&recording, &ShownRecording::contentChanged, this, &TrendEditing::changed);
    // A selection belongs to the span in which it was made, and goes when that moves.
    connect(&recording.axis(), &TimeAxis::spanChanged, this, &TrendEditing::clearSelection);
}

bool TrendEditing::isModified() const
{
    const TrendEdits &edits = m_recording.shown().sessions.edits;
    // A channel may have an entry with no cuts in it, so the entries alone prove nothing.
    return edits.crop ||
           std::ranges::any_of(edits.cuts, [](const auto &channel) { return !channel.second.empty(); });
}

void TrendEditing::open()
{
    if (m_isOpen || !m_recording.isOpen())
        return;
    m_isOpen = true;
    const TimeAxis &axis = m_recording.axis();
    // When the user has zoomed in, the part in sight is offered as the first selection. With all
    // in sight there is none.
    if (!axis.isWhole())
        m_selection = selectBetween(axis.from(), axis.to(), axis.span());
    emit changed();
}

void TrendEditing::accept()
{
    if (!isEdited() || attempt(m_overlays, [this] { store(); }))
        close(); // else the user may try again when the library's drive is back
}

void TrendEditing::cancel()
{
    if (isEdited())
        goBackTo(m_formerSteps.front());
    close();
}

void TrendEditing::close()
{
    m_isOpen = false;
    m_formerSteps.clear();
    m_selection.reset();
    emit changed();
}

// Sessions that are shown together are cropped on screen alone: each has its own crop.
TrendEdits TrendEditing::storedEdits()
{
    const SelectedContinuousSessions &sessions = m_recording.shown().sessions;
    TrendEdits edits = m_library.editRepo.getTrendEdits(sessions.sessionIds);
    // The crop on screen takes the place of the stored one, so that comparing the result with the
    // shown edits finds no difference in a crop that isn't stored.
    if (!sessions.cropSaveEnabled())
        edits.crop = sessions.edits.crop;
    return edits;
}

// What somebody else has stored since stays and comes on screen, too, but for a crop that the user replaces.
void TrendEditing::store()
{
    const SelectedContinuousSessions &sessions = m_recording.shown().sessions;
    const int channel = m_channelId();
    // Reading, adding and writing share one transaction, so nobody else's edit can fall between
    // them. The edits are read once more at the end, and that is what the screen gets.
    TrendEdits edits = m_library.database.transaction([&] {
        requireSessions(m_library, sessions.sessionIds);
        TrendEdits stored = storedEdits();
        std::optional<TimeRange> crop;
        // `crop` stays absent unless it may be stored and differs from the one the user began
        // with. One who has only made cuts is thus never stopped by somebody else's crop.
        if (sessions.cropSaveEnabled() && sessions.edits.crop != m_formerSteps.front().edits.crop) {
            requireKnownCrop(stored.crop);
            crop = sessions.edits.crop;
        }
        // The user's cuts are added to the stored ones, not written over them.
        for (const TimeRange &cut : m_recording.window().cutsOf(channel))
            addCut(stored.cuts[channel], cut);
        m_library.editRepo.saveTrendEdits(sessions.sessionIds, channel, stored.cuts[channel], crop);
        return storedEdits();
    });
    if (edits != sessions.edits)
        m_recording.setEdits(std::move(edits));
}

// There is one for each recording. The user may accept his own once more, or cancel and see the stored one.
void TrendEditing::requireKnownCrop(std::optional<TimeRange> stored)
{
    const std::optional<TimeRange> known = m_formerSteps.front().edits.crop;
    const SelectedContinuousSessions &sessions = m_recording.shown().sessions;
    // No conflict if the stored crop is still the one the user began with, or if somebody else has
    // chosen the very same one.
    if (stored == known || stored == sessions.edits.crop)
        return;
    // Steps from before the user's own crop take over the stored one. If he began with crop A and
    // chose B while C was stored, the first step now has C: accepting again finds C as known and
    // stores B, and cancelling shows C.
    for (Step &step : m_formerSteps) {
        if (step.edits.crop == known)
            step.edits.crop = stored;
    }
    // Without a stored crop the message names the whole recording, from its start to its end.
    const auto [startMs, endMs] =
        stored.value_or(TimeRange{sessions.startDateTimeMs, sessions.endDateTimeMs});
    const DateTimeFormatter &formatter = m_recording.formatter();
    throw ChangedMeanwhile({QStringLiteral("A crop from %1 to %2")
                                .arg(formatter.fromMillis(startMs), formatter.fromMillis(endMs))});
}

void TrendEditing::setSelection(std::optional<TimeRange> selection)
{
    // An unchanged selection sends no signal, so a drag within the same second stays quiet.
    if (!m_isOpen || selection == m_selection)
        return;
    m_selection = selection;
    emit changed();
}

void TrendEditing::select(double oneMs, double otherMs)
{
    setSelection(selectBetween(oneMs, otherMs, m_recording.axis().span()));
}

void TrendEditing::moveStart(double ms)
{
    if (m_selection)
        setSelection(withStart(*m_selection, ms, m_recording.axis().span()));
}

void TrendEditing::moveEnd(double ms)
{
    if (m_selection)
        setSelection(withEnd(*m_selection, ms, m_recording.axis().span()));
}

void TrendEditing::crop()
{
    if (!m_selection)
        return;
    TrendEdits edits = m_recording.shown().sessions.edits;
    edits.crop = m_selection;
    qCInfo(logger, "Trend Data Crop %lld %lld", m_selection->startMs, m_selection->endMs);
    // A crop to what is already shown makes no step, since stepping back from it would change
    // nothing. The selection goes in either case.
    if (*m_selection != m_recording.shown().sessions.croppedSpan())
        take(std::move(edits));
    clearSelection();
}

void TrendEditing::cut()
{
    if (!m_selection)
        return;
    TrendEdits edits = m_recording.shown().sessions.edits;
    std::vector<TimeRange> &cuts = edits.cuts[m_channelId()];
    const std::vector<TimeRange> former = cuts;
    addCut(cuts, *m_selection);
    // Likewise, a cut that leaves the list as it was makes no step.
    if (cuts != former)
        take(std::move(edits));
    clearSelection();
}

void TrendEditing::take(TrendEdits edits)
{
    // Kept before setEdits(), which replaces the edits and, with another crop, the span as well.
    m_formerSteps.push_back({m_recording.shown().sessions.edits, m_recording.axis().span()});
    m_recording.setEdits(std::move(edits));
}

void TrendEditing::stepBack()
{
    if (!isEdited())
        return;
    // The step is taken out of the list before pop_back() destroys it there.
    const Step step = std::move(m_formerSteps.back());
    m_formerSteps.pop_back();
    goBackTo(step);
    clearSelection();
}

void TrendEditing::goBackTo(const Step &step)
{
    m_recording.setEdits(step.edits, step.inSight);
}

void TrendEditing::revert()
{
    const auto accepted = [this, sessionIds = m_recording.shown().sessions.sessionIds] {
        // The answer may come after another recording was opened; a yes that was meant for the
        // former one must not discard its edits.
        if (m_recording.shown().sessions.sessionIds != sessionIds)
            return;
        attempt(m_overlays, [this] {
            if (!discardIfKnown())
                throw DatabaseError(
                    QStringLiteral("Somebody else has edited the recording. You see it now as it is."));
        });
    };
    m_overlays.showQuestionOverlay(MessageOverlayType::Normal, OverlayTexts::TREND_REVERT_TITLE,
                                   OverlayTexts::TREND_REVERT_MSG, accepted, {});
}

// False when the user has not seen all that would go. Then it comes on screen.
bool TrendEditing::discardIfKnown()
{
    const ShownTrend &shown = m_recording.shown();
    const std::vector<qint64> &sessionIds = shown.sessions.sessionIds;
    TrendEdits edits;
    std::vector<RegOxConfigRow> sensors;
    const bool isKnown = m_library.database.transaction([&] {
        requireSessions(m_library, sessionIds);
        edits = storedEdits();
        sensors = m_library.editRepo.getRegOxConfigs(sessionIds.front());
        // Settings of the sensors count, too, as they are deleted along with the edits. On a
        // difference nothing is deleted, and both variables keep what was just read.
        if (edits != shown.sessions.edits || sensors != shown.sensorSettings)
            return false;
        m_library.editRepo.deleteTrendEdits(sessionIds);
        m_library.editRepo.deleteRegOxConfigs(sessionIds);
        // Emptied so that the lines after the transaction serve both outcomes: they show either
        // the bare recording or what somebody else has stored. If the transaction throws, the
        // screen stays as it is.
        edits = {};
        sensors = {};
        return true;
    });
    m_recording.setSensorSettings(std::move(sensors));
    m_recording.setEdits(std::move(edits));
    return isKnown;
}

QString TrendEditing::dateText(double ms) const
{
    return m_recording.formatter().formatDate(localTime(ms));
}

ClockTime TrendEditing::clockTime(double ms) const
{
    return {m_recording.formatter().getSeparatedTime(localTime(ms))};
}

double TrendEditing::addDays(double ms, int days) const
{
    // Days are added on the local calendar, so the time of day is kept when the clocks change.
    // From 08:00 to 08:00 over the change in spring is 23 hours, 82800000 ms; adding 24 hours
    // would give 09:00.
    return static_cast<double>(localTime(ms).addDays(days).toMSecsSinceEpoch());
}
