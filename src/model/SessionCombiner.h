// Joins recordings that belong together, and takes them apart again. Each call does all of it or nothing, and
// throws DatabaseError.
#pragma once

#include "persistence/DataLibrary.h"

// Several sessions, all listed and of one import, between which no other lies.
bool canBeCombined(DataLibrary &library, const std::vector<qint64> &sessionIds);

// One session over the whole time of the others, which are hidden behind it. It takes over their events and
// cuts, and their patient when they all had the same one; their crops and sensor settings go. It begins with
// their comments. Nothing when they cannot be combined.
std::optional<ContinuousSession> combineTrendSessions(DataLibrary &library,
                                                      const std::vector<qint64> &sessionIds);

// Answers the sessions that are back, without their patients. Each has its own comment with what was written
// since, and the events and cuts of its time. None when the session joins no others; it stays then.
std::vector<qint64> uncombineTrendSessions(DataLibrary &library, qint64 combinedSessionId);
