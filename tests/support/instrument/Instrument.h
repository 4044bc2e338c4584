// What a simulated instrument answers. Monitors and handhelds have nothing in common but this.
#pragma once

#include "HostFrames.h"

#include <QByteArrayList>
#include <QString>
#include <memory>

struct Model {
    const char *name; // as the program offers it
    int type;         // as the instrument reports itself
    int revision;     // of the protocol; of the trend's format for handhelds
    quint32 features = 0;
    bool isHandheld = false;
};
const Model *findModel(const QString &name); // null for an unknown one

struct ServedFile {
    QByteArray name;
    QByteArray bytes;
};

struct AttachedInstrument {
    int type;
    QByteArray serialNumber;
};

struct InstrumentSettings {
    Model model;
    int revision;
    QByteArray serialNumber;
    int baudRate;      // at which it listens; 0: any
    int blockSize = 0; // of a file in one answer

    QByteArray dump{}; // of handhelds

    // Of monitors.
    quint32 features = 0;
    QByteArray timeZone{};
    QList<AttachedInstrument> attached{};
    QList<ServedFile> trendFiles{};
    ServedFile policy{};
};

class PlayedInstrument {
public:
    virtual ~PlayedInstrument() = default;

    virtual FrameMarks marks() const = 0;
    virtual int baudRate() const = 0; // the present one, as in the settings
    virtual void begin() {}           // a new host has come

    // Takes the content of a frame and gives that of each frame with which it answers. Empty: nothing yet.
    virtual QByteArrayList answer(const QByteArray &request) = 0;
};
std::unique_ptr<PlayedInstrument> monitor(const InstrumentSettings &settings);
std::unique_ptr<PlayedInstrument> handheld(const InstrumentSettings &settings);
