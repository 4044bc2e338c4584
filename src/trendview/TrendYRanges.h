// The Y ranges of the charts, and their dialogs.
#pragma once

#include "model/shared/Overlays.h"
#include "trendview/ShownRecording.h"

class TrendYRanges : public QObject {
    Q_OBJECT

public:
    TrendYRanges(ShownRecording &recording, DataLibrary &library, IOverlays &overlays)
        : m_recording(recording), m_library(library), m_overlays(overlays)
    {}

private:
    ShownRecording &m_recording;
    DataLibrary &m_library;
    IOverlays &m_overlays;
};
