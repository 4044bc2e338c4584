// The Y ranges of the charts, and their dialogs.
#pragma once

#include "model/shared/Overlays.h"
#include "trendview/Chart.h"

class TrendYRanges : public QObject {
    Q_OBJECT

public:
    TrendYRanges(ShownRecording &recording, DataLibrary &library, IOverlays &overlays)
        : m_recording(recording), m_library(library), m_overlays(overlays)
    {}

    ValueRange rangeOf(const Chart &chart) const
    {
        return {chart.main().trendViewMin, chart.main().trendViewMax};
    }

signals:
    void changed();

private:
    ShownRecording &m_recording;
    DataLibrary &m_library;
    IOverlays &m_overlays;
};
