// Cropping the recording and cutting stretches out of a channel, step by step. The screen follows each step;
// the library has them once the user accepts.
#pragma once

#include "trendview/ClockTime.h"
#include "trendview/ShownRecording.h"
#include "ui/Overlays.h"

class TrendEditing : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isOpen READ isOpen NOTIFY changed)
    Q_PROPERTY(bool isEdited READ isEdited NOTIFY changed)     // since it was opened
    Q_PROPERTY(bool isModified READ isModified NOTIFY changed) // there is something to revert
    Q_PROPERTY(bool hasSelection READ hasSelection NOTIFY changed)
    Q_PROPERTY(double selectionStart READ selectionStart NOTIFY changed) // ms since the epoch
    Q_PROPERTY(double selectionEnd READ selectionEnd NOTIFY changed)

public:
    // Cuts are those of the channel on screen.
    TrendEditing(ShownRecording &recording, DataLibrary &library, IOverlays &overlays,
                 std::function<int()> channelId);

    bool isOpen() const { return m_isOpen; }
    bool isEdited() const { return !m_formerSteps.empty(); }
    bool isModified() const;
    bool hasSelection() const { return m_selection.has_value(); }
    double selectionStart() const { return m_selection ? static_cast<double>(m_selection->startMs) : 0; }
    double selectionEnd() const { return m_selection ? static_cast<double>(m_selection->endMs) : 0; }

public slots:
    void open();
    void accept();
    void cancel();

    // It lies in sight, and goes when another part comes into sight.
    void select(double oneMs, double otherMs);
    void moveStart(double ms);
    void moveEnd(double ms);
    void clearSelection() { setSelection(std::nullopt); }

    void crop(); // to the selection
    void cut();  // the selection out of the channel
    void stepBack();

    // Asks first, then discards what was ever edited, and the sensors' baselines and limits.
    void revert();

    QString dateText(double ms) const;
    ClockTime clockTime(double ms) const;
    double addDays(double ms, int days) const; // at the same time of the day

signals:
    void changed();

private:
    struct Step {
        TrendEdits edits;
        TimeRange inSight;
    };

    void setSelection(std::optional<TimeRange> selection);
    void take(TrendEdits edits);
    void goBackTo(const Step &step);
    TrendEdits storedEdits();
    void store();
    void requireKnownCrop(std::optional<TimeRange> stored);
    bool discardIfKnown();
    void close();

    ShownRecording &m_recording;
    DataLibrary &m_library;
    IOverlays &m_overlays;
    const std::function<int()> m_channelId;
    bool m_isOpen = false;
    std::vector<Step> m_formerSteps; // the first one is what the library holds
    std::optional<TimeRange> m_selection;
};
