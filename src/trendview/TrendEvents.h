// The events of the recording: their list, the flags along the time axis, and adding, changing and deleting
// those of the user.
#pragma once

#include "model/shared/Overlays.h"
#include "trendview/ShownRecording.h"

class TrendEvents : public QObject {
    Q_OBJECT

public:
    TrendEvents(ShownRecording &recording, DataLibrary &library, IOverlays &overlays)
        : m_recording(recording), m_library(library), m_overlays(overlays)
    {}

private:
    ShownRecording &m_recording;
    DataLibrary &m_library;
    IOverlays &m_overlays;
};
