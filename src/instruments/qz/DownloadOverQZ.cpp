#include "instruments/DownloadOverProtocol.h"
#include "instruments/ProtocolTimings.h"
#include "instruments/SerialConnection.h"
#include "instruments/qz/VeltoK.h"
#include "trend/catalogue/TrendFiles.h"
#include "trenddb/ParseStatus.h"
#include "trenddb/QZFormat.h"

#include <QElapsedTimer>
#include <QScopeGuard>

namespace {

using Key = ProgressRecord::Key;

constexpr QZBaudRate TRANSFER_BAUD_RATE = QZBaudRate::BAUD_230400;

bool agreeOnTransferRate(VeltoK &handheld, int maxRetry)
{
    try {
        handheld.configureBaudRate(TRANSFER_BAUD_RATE, maxRetry);
        return true;
    } catch (const ProtocolError &error) {
        qWarning("%s", error.what());
        return false;
    }
}

// Without the instrument's consent both sides keep their rate, and the download takes longer.
void raiseBaudRate(SerialConnection &connection, VeltoK &handheld)
{
    const int baudRate = connection.baudRate();
    const bool isAgreed = agreeOnTransferRate(handheld, 3);
    if (!isAgreed && !handheld.isSilent())
        return;
    connection.reconfigureBaudRate(toBps(TRANSFER_BAUD_RATE));
    // A silent one may have been left at the higher rate, when the cable was pulled during a download.
    if (!isAgreed && !agreeOnTransferRate(handheld, 0))
        connection.reconfigureBaudRate(baudRate);
}

// The next download speaks at this rate, and the instrument must understand it.
void restoreBaudRate(SerialConnection &connection, VeltoK &handheld, QZBaudRate baudRate)
{
    constexpr int NO_RETRIES = 0;
    try {
        handheld.configureBaudRate(baudRate, NO_RETRIES);
    } catch (const ProtocolError &error) {
        qWarning("%s", error.what());
    } catch (const TransportError &error) {
        if (error.kind != TransportErrorKind::ConnectionCanceled)
            throw;
        // Stopped, perhaps when the instrument had raised its rate and this side had not. If it did not raise
        // it, it ignores what comes at this rate.
        connection.reconfigureBaudRate(toBps(TRANSFER_BAUD_RATE));
        connection.sendFarewell(baudRateRequest(baudRate));
    }
    connection.reconfigureBaudRate(toBps(baudRate));
}

// The first question that needs an answer.
QString readSerialNumber(const SerialConnection &connection, VeltoK &handheld)
{
    try {
        return handheld.readProductSerialNumber();
    } catch (ProtocolError &error) {
        if (error.hint.isEmpty())
            error.hint = handheld.isSilent() ? connection.silenceHint() : connection.noiseHint();
        throw;
    }
}

QByteArray packHeader(int trendRevision, quint32 dumpSize)
{
    QByteArray header;
    try {
        packIntoBuffer({static_cast<quint32>(trendRevision), dumpSize}, header);
    } catch (const ParserError &error) {
        throw ProtocolError(ProtocolErrorKind::TransferInterruptedError, error.what());
    }
    return header;
}

void readDump(VeltoK &handheld, int trendRevision, const TrendDownload &download)
{
    const auto fileName = QLatin1String(TrendDBConstants::QZ_TREND_FILE_NAME);
    const quint32 dumpSize = handheld.readTrendDumpSize();
    qInfo("TrendDumpSize: %u", dumpSize);
    download.folder.create();

    const qint64 fileSize = qint64{dumpSize} + TrendHeader::SIZE_BYTES;
    qint64 processed = 0;
    const auto append = [&](const QByteArray &bytes) {
        download.folder.appendToFile(fileName, processed, bytes);
        processed += bytes.size();
        download.progress({Key::value, progressValue(processed, fileSize)});
    };
    append(packHeader(trendRevision, dumpSize));
    download.progress({.key = Key::description, .text = fileName});
    append(handheld.initiateTrendDump());
    while (processed < fileSize)
        append(handheld.trendDumpAck());

    try {
        handheld.trendDumpAck();
    } catch (const std::exception &) {
        // It closes the dump. Nothing more comes, and all data is here.
    }
    qInfo("Finished reading file, wrote(%lld) bytes", processed);
}

} // namespace

DeviceInformation downloadOverQZ(SerialConnection &connection, const TrendDownload &download)
{
    QElapsedTimer timer;
    timer.start();
    download.progress({.key = Key::title, .text = QStringLiteral("Downloading Trend File")});
    download.progress({.key = Key::description, .text = QStringLiteral("Preparing to download trend files")});

    const QZBaudRate baudRate = fromBps(connection.baudRate());
    VeltoK handheld(connection, download.timings);
    const auto restore = qScopeGuard([&] {
        try {
            restoreBaudRate(connection, handheld, baudRate);
        } catch (const TransportError &error) {
            qWarning("%s", error.what()); // the port is gone
        }
    });
    raiseBaudRate(connection, handheld);

    DeviceInformation device{.instrument = download.instrument};
    device.serialNumber = readSerialNumber(connection, handheld);
    device.protocolRevisionVersion = handheld.readTrendFormatRevision();
    readDump(handheld, device.protocolRevisionVersion, download);
    download.progress({.key = Key::description});
    qInfo("%s QZ File Transfer Done : %lld seconds", download.instrument.name, timer.elapsed() / 1000);
    return device;
}
