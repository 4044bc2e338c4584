// Cropping the recording and cutting stretches out of a channel, step by step, until the user accepts or
// cancels.
#pragma once

#include "model/shared/Overlays.h"
#include "trendview/ShownRecording.h"

class TrendEditing : public QObject {
    Q_OBJECT

public:
    TrendEditing(ShownRecording &recording, DataLibrary &library, IOverlays &overlays)
        : m_recording(recording), m_library(library), m_overlays(overlays)
    {}

private:
    ShownRecording &m_recording;
    DataLibrary &m_library;
    IOverlays &m_overlays;
};
