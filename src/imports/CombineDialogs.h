// Asks the user before recordings are joined, or taken apart again. `done` gets the ids of the sessions that
// stand in the list instead; after a Cancel nothing follows. The question names the edits that are lost by
// it, and the events that nobody sees then.
#pragma once

#include "persistence/DataLibrary.h"
#include "ui/Overlays.h"

using CombineDone = std::function<void(const std::vector<qint64> &sessionIds)>;

void askToCombine(IOverlays &overlays, DataLibrary &library, const std::vector<qint64> &sessionIds,
                  const CombineDone &done);
void askToUncombine(IOverlays &overlays, DataLibrary &library, qint64 combinedSessionId,
                    const CombineDone &done);
