/*
 * Turns a TavrekDirectory into the binary files of a device. The sessions are gathered first,
 * since their sums give the header its counters and all channels the one write index at which
 * their sample rings end. Each channel then gets a directory with a ring file for each parameter
 * and, if wanted, the event files. ByteWriter takes a field's width from the type of its argument,
 * so the casts and variable types here make up the file layout.
 */
#include "support/TavrekFolder.h"

#include "foundation/NumberText.h"
#include "support/TestFiles.h"

#include <QCryptographicHash>
#include <algorithm>

using namespace TrendDBConstants;

namespace {

// The zero that withStoredType() passes in only tells the C++ type to store. The cast drops
// fractions: 37.5 in an integer type would become 37.
void putStored(ByteWriter &out, const ValueType &type, double value)
{
    withStoredType(type, [&](auto zero) { out.put(static_cast<decltype(zero)>(value)); });
}

struct EventKind {
    quint32 infoType;
    TrendDBDataTypeEnum payloadType;

    bool operator==(const EventKind &) const = default;
};

void writeEvents(const QString &path, const TavrekChannel &channel)
{
    std::vector<EventKind> kinds;
    ByteWriter events;
    for (const TavrekEvent &event : channel.events) {
        const EventKind kind{event.infoType, event.payloadType};
        const auto known = std::find(kinds.begin(), kinds.end(), kind);
        // For a new kind, find() gives the end, whose distance is the index the kind is about to
        // get: A, B, A are written as 0, 1, 0. The index is taken before push_back(), which
        // invalidates `known`.
        events.put(static_cast<quint8>(known - kinds.begin()));
        if (known == kinds.end())
            kinds.push_back(kind);
        // With the index, a record has 16 bytes. The payload takes four of them, whatever payload
        // type its kind declares.
        events.put(event.counterSec)
            .put(static_cast<quint8>(event.state))
            .put(static_cast<quint8>(event.type))
            .put(static_cast<quint8>(event.status))
            .put(event.payload)
            .put(event.previousRepeat)
            .put(qint16(0));
    }
    ByteWriter infos;
    for (const EventKind &kind : kinds)
        infos.put(kind.infoType).put(static_cast<quint32>(kind.payloadType)).put(quint32(0));
    ByteWriter payloads;
    for (const QByteArray &text : channel.payloadTexts)
        payloads.put(text, PAYLOAD_TEXT_BYTES);

    writeBytesToFile(path + QLatin1Char('/') + QLatin1String(FILE_NAME_CHANNEL_EVENTS_INFO), infos.bytes);
    writeBytesToFile(path + QLatin1Char('/') + QLatin1String(FILE_NAME_CHANNEL_EVENTS), events.bytes);
    writeBytesToFile(path + QLatin1Char('/') + QLatin1String(FILE_NAME_CHANNEL_PAYLOAD), payloads.bytes);
}

void writeChannel(const QString &path, const TavrekChannel &channel, int writeIndex)
{
    ByteWriter params;
    for (const TavrekParam &param : channel.params) {
        const ValueType &type = *findValueType(param.type);
        ByteWriter invalid;
        putStored(invalid, type, param.invalidValue);
        // The invalid value is stored in the parameter's own width, then filled with zeros to four
        // bytes: 65535 as UINT16 becomes FF FF 00 00.
        params.put(param.infoType).put(invalid.bytes, 4).put(static_cast<quint32>(param.type));

        std::vector<double> ring(MAX_TREND_SAMPLES, param.invalidValue);
        const int count = static_cast<int>(param.samples.size());
        // The newest sample lands just before writeIndex, the others before that, across the start
        // of the ring if need be: three samples with writeIndex 2 take the last slot, then 0 and
        // 1. Adding MAX_TREND_SAMPLES keeps the index from going negative there.
        for (int i = 0; i < count; ++i)
            ring[(writeIndex + MAX_TREND_SAMPLES - count + i) % MAX_TREND_SAMPLES] = param.samples[i];
        ByteWriter samples;
        samples.bytes.reserve(MAX_TREND_SAMPLES * type.byteWidth);
        for (const double value : ring)
            putStored(samples, type, value);
        writeBytesToFile(path + QLatin1Char('/') + hexText(param.infoType) + QLatin1String(FILE_FORMAT_DAT),
                         samples.bytes);
    }
    writeBytesToFile(path + QLatin1Char('/') + QLatin1String(FILE_NAME_CHANNEL_PARAMETERS), params.bytes);
    if (channel.hasEventFiles)
        writeEvents(path, channel);
}

} // namespace

// XORs the label with the MD5 hash of the serial number, whose 16 bytes start over at byte 16.
// Masking the result again gives back the label, cut or filled with zeros to `size`.
QByteArray maskedLabel(const QString &serialNumber, const QString &label, int size)
{
    const QByteArray mask = QCryptographicHash::hash(serialNumber.toUtf8(), QCryptographicHash::Md5);
    QByteArray masked = label.toLatin1().leftJustified(size, '\0', true);
    for (int i = 0; i < size; ++i)
        masked[i] = static_cast<char>(masked[i] ^ mask[i % mask.size()]);
    return masked;
}

void writeTavrekDirectory(const QString &path, const TavrekDirectory &device)
{
    qint32 online = 0;
    qint32 total = 0;
    ByteWriter sessions;
    for (const TavrekSession &session : device.sessions) {
        if (session.isLost) {
            // A lost session keeps its place as zeros, as long as a real record of this version:
            // the 8 bytes are those of `on` and `off`. It adds nothing to the sums.
            sessions.put(QByteArray(), isPost1007(device.version) ? SESSION_LENGTH_BYTES : 8);
            continue;
        }
        online += session.on;
        total += session.on + session.off;
        sessions.put(session.on).put(session.off);
        if (isPost1007(device.version)) {
            sessions.put(static_cast<quint8>(session.mode)).put(quint8(0));
            sessions.bytes += maskedLabel(device.serialNumber, session.patientLabel, PATIENT_LABEL_LENGTH);
            sessions.bytes += maskedLabel(device.serialNumber, session.sessionLabel, SESSION_LABEL_LENGTH);
        }
    }
    // The slot after the newest sample, if the rings were filled from slot 0 on. Header and
    // channels must get the same value, or the samples would be read from the wrong slot.
    const qint32 writeIndex = device.writeIndex.value_or(online % MAX_TREND_SAMPLES);

    ByteWriter header;
    header.put(static_cast<quint16>(device.version))
        .put(writeIndex)
        .put(device.timeIndex.value_or(total))
        .put(device.lastCaptureSec)
        .put(qint32(0))
        .put(device.sessions.empty() ? 0 : device.sessions.back().on)
        .put(online)
        .put(total)
        .put(static_cast<quint8>(device.channels.size()));

    ByteWriter channels;
    QByteArray names = "0 NONE\n"; // devices always name something
    // Called for channel keys and events, not for parameters, whose names come from device.names.
    // A kind with three events gets three equal lines.
    const auto name = [&names](const QString &key) {
        names += key.toLatin1() + " NAME_" + key.toLatin1() + '\n';
    };
    for (const TavrekChannel &channel : device.channels) {
        channels.put(channel.key)
            .put(quint32(0))
            .put(channel.eventRecordIndex.value_or(static_cast<quint32>(channel.events.size())))
            .put(quint32(0))
            .put(static_cast<quint8>(channel.params.size()))
            .put(quint8(0));
        name(hexText(channel.key, 8));
        for (const TavrekEvent &event : channel.events)
            name(hexText(event.infoType));
        writeChannel(path + QLatin1Char('/') + hexText(channel.key, 8), channel, writeIndex);
    }
    for (const auto &[infoType, text] : device.names)
        names += hexText(infoType).toLatin1() + ' ' + text + '\n';

    writeBytesToFile(path + QLatin1Char('/') + QLatin1String(FILE_NAME_INFO_TREND), header.bytes);
    writeBytesToFile(path + QLatin1Char('/') + QLatin1String(FILE_NAME_SESSIONS), sessions.bytes);
    writeBytesToFile(path + QLatin1Char('/') + QLatin1String(FILE_NAME_CHANNELS), channels.bytes);
    writeBytesToFile(path + QLatin1Char('/') + QLatin1String(FILE_NAME_INFOTYPE_MAP), names);
    if (!device.zraParameters.isEmpty())
        writeBytesToFile(path + QLatin1Char('/') + QLatin1String(FILE_NAME_ZRA_PARAMETERS),
                         device.zraParameters);
}

void writeTavrekDownload(const QString &folder, const TavrekDirectory &hub)
{
    DownloadInfo info;
    // Widened before multiplying: 1600000000 s are 1600000000000 ms, too many for 32 bits.
    info.downloadTimeMs = hub.lastCaptureSec * qint64(1000);
    info.serialNumber = hub.serialNumber;
    writeTavrekDownload(folder, hub, info);
}

void writeTavrekDownload(const QString &folder, const TavrekDirectory &hub, const DownloadInfo &info)
{
    writeTavrekDirectory(folder + QLatin1Char('/') + QLatin1String(TREND_FILE_NAME_DEVICE_ARBEL), hub);
    writeDownloadInfo(folder, info);
}
