// Gives a monitor its policy or its network configuration. No screen offers this yet.
#pragma once

#include "instruments/InstrumentCatalogue.h"

#include <QByteArray>

class BaseConnection;
struct ProtocolTimings;

enum class SentFileType { Policy, NetworkConfiguration };

struct SentFile {
    SentFileType type;
    QString name;
    QByteArray content;
};

// Throws ProtocolError when there is no such file.
SentFile loadPolicy(const QString &path);

// The sign that ends the text, a zero or a line's end, is not sent.
SentFile loadNetworkConfiguration(QByteArray text);

// Returns what people should read then. The connection is open; throws ProtocolError and TransportError.
QString writeOverIAP(BaseConnection &connection, const Instrument &instrument, const SentFile &file,
                     const ProtocolTimings &timings);
