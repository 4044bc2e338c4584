// The baseline and the area limit that the user sets for each sensor of regional oximetry: stored for the
// sessions on screen, and shown at once.
#pragma once

#include "trendview/ShownRecording.h"
#include "ui/Overlays.h"

// Of a sensor for which nothing is set, both values are absent.
RegOxConfigRow settingsOf(const ShownTrend &shown, int sensorNumber);

class SensorSettings : public QObject {
    Q_OBJECT

public:
    SensorSettings(ShownRecording &recording, DataLibrary &library, IOverlays &overlays)
        : m_recording(recording), m_library(library), m_overlays(overlays)
    {}

public slots:
    void setBaseline(int sensorNumber, int value);
    void removeBaseline(int sensorNumber);
    void setAreaLimit(int sensorNumber, int value);
    void removeAreaLimit(int sensorNumber);

private:
    void change(int sensorNumber, std::optional<int> RegOxConfigRow::*setting, std::optional<int> value);

    ShownRecording &m_recording;
    DataLibrary &m_library;
    IOverlays &m_overlays;
};
