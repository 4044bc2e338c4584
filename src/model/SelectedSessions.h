// The sessions that the user chose: what the screens with the lists tell the window and the screens that show
// recordings, and what those tell a report.
#pragma once

#include "model/EditedComment.h"
#include "model/TrendWindow.h"
#include "persistence/DataLibrary.h"
#include "trend/SpotChecks.h"

#include <QStringList>
#include <set>
#include <variant>

// Continuous sessions, shown as one recording.
struct SelectedContinuousSessions {
    std::vector<qint64> sessionIds;
    qint64 startDateTimeMs = 0;
    qint64 endDateTimeMs = 0; // one sampling period after the last sample
    EditedComment comment;
    int commentLength = 60; // the most that can be typed
    TrendEdits edits;
    QString folder;                   // of the download
    std::vector<TimeRange> recording; // the ranges of its sessions as devices recorded them
    std::optional<qint64> patientId;  // absent also when the sessions have different ones

    qint64 durationSec() const { return (endDateTimeMs - startDateTimeMs) / 1000; }
    bool cropSaveEnabled() const { return sessionIds.size() == 1; }
    // What lies along the time axis: the crop, or all up to one sampling period after the last sample.
    TimeRange croppedSpan() const { return edits.crop.value_or(TimeRange{startDateTimeMs, endDateTimeMs}); }
    // Of the samples: where the time axis ends, another session may begin, perhaps another patient's.
    TimeRange recordedRange() const { return {startDateTimeMs, endDateTimeMs - 1}; }
    TrendWindow trendWindow() const
    {
        const auto [startMs, endMs] = croppedSpan();
        return {{startMs, std::min(endMs, recordedRange().endMs)}, edits.cuts};
    }
};
// As they are stored now. Nothing when one of them is gone.
std::optional<SelectedContinuousSessions>
readSelectedContinuousSessions(DataLibrary &library, const std::vector<qint64> &sessionIds);
// From the first sample of all to the last.
TimeRange wholeRange(const std::vector<ContinuousSession> &sessions);
qint64 latestEndMs(const std::vector<ContinuousSession> &sessions); // one sampling period later
std::optional<qint64> commonPatient(const std::vector<ContinuousSession> &sessions);

struct SelectedSpotChecks {
    std::vector<SpotCheckSession> sessions; // by time
    qint64 selectedSessionId = 0;           // which of them to show first
    bool areCardsFirst = false;             // rather than charts

    std::optional<SpotCheckTypeEnum> sessionType() const; // absent when there are several
    bool canBeTrended() const;                            // of one type and one patient
};

using SelectedSessions = std::variant<SelectedContinuousSessions, SelectedSpotChecks>;

// A spot check as a report lists it.
struct ReportedSpotCheck {
    std::shared_ptr<const SpotCheck> measured;
    std::optional<PatientRow> patient;
    QString comment;
};

// The spot checks for a report: by type, and those of one type by time.
struct SpotChecksByType {
    explicit SpotChecksByType(std::vector<ReportedSpotCheck> sessions);

    std::map<SpotCheckTypeEnum, std::vector<ReportedSpotCheck>> sessionDataMap;

    int spotCheckCount(SpotCheckTypeEnum type) const;
};
