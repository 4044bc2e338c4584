/*
 * Reads the trend of the chosen instrument and turns success and failure alike into a
 * DownloadResult. downloadTrend() checks the instrument and the destination first; readTrendData()
 * then opens the serial or TCP connection and runs the protocol that fits. Errors travel up as
 * exceptions and get their status, outcome and hint in the handlers at the end. A requested stop
 * outweighs whatever error was caught. The folder of a monitor is removed unless the reading
 * succeeds, while that of a handheld stays.
 */
#include "instruments/DownloadTrend.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "foundation/LabelledEnum.h"
#include "instruments/DownloadOverProtocol.h"
#include "instruments/ProtocolError.h"
#include "instruments/SerialConnection.h"
#include "instruments/TcpConnection.h"

#include <QDir>
#include <QLoggingCategory>
#include <QScopeGuard>

namespace {
Q_LOGGING_CATEGORY(logger, "instruments")

enum class CommunicationErrorStatusEnum {
    NO_TREND = 200, // as of a folder without one
    TREND_DB_VERSION_NOT_SUPPORTED = 208,
    CONNECTION_FAILED = 400,
    DEVICE_PROREV_NOT_RECEIVED = 401,
    DEVICE_PROREV_NOT_SUPPORTED = 402,
    TREND_FILE_DOWNLOAD_NOT_STARTED = 407,
    TREND_FILE_DOWNLOAD_INTERRUPTED = 408,
    TRANSFER_CANCELED = 409,
    DOWNLOAD_PATH_INVALID_ACCESS_LOCATION = 410,
    DOWNLOAD_PATH_NOT_ENOUGH_STORAGE = 411,
    INCORRECT_INSTRUMENT_TYPE = 500
};
} // namespace

// Stands between the two unnamed namespaces, because a template can be specialized only in a
// namespace that encloses it.
template <> struct LabelledEnum<CommunicationErrorStatusEnum> {
    using enum CommunicationErrorStatusEnum;
    // Three statuses share the text "Unable to communicate to device"; only their numbers 400, 401
    // and 407 tell them apart.
    static constexpr LabelledRow<CommunicationErrorStatusEnum> rows[] = {
        {NO_TREND, "The device answered that it has no recording."},
        {TREND_DB_VERSION_NOT_SUPPORTED, "Trend Database Version not supported"},
        {CONNECTION_FAILED, "Unable to communicate to device"},
        {DEVICE_PROREV_NOT_RECEIVED, "Unable to communicate to device"},
        {DEVICE_PROREV_NOT_SUPPORTED, "Device protocol version not supported"},
        {TREND_FILE_DOWNLOAD_NOT_STARTED, "Unable to communicate to device"},
        {TREND_FILE_DOWNLOAD_INTERRUPTED, "Lost communication to device"},
        {TRANSFER_CANCELED, "Data transfer canceled"},
        {DOWNLOAD_PATH_INVALID_ACCESS_LOCATION,
         "You don't have access to current data location.\nPlease change location."},
        {DOWNLOAD_PATH_NOT_ENOUGH_STORAGE,
         "The selected location doesn’t have enough space.\nPlease change location."},
        {INCORRECT_INSTRUMENT_TYPE, "Please setup connection to communicate with %1"},
    };
};

namespace {
using enum CommunicationErrorStatusEnum;

// All others are CONNECTION_FAILED.
constexpr std::pair<ProtocolErrorKind, CommunicationErrorStatusEnum> PROTOCOL_ERRORS[] = {
    {ProtocolErrorKind::IncorrectInstrumentType, INCORRECT_INSTRUMENT_TYPE},
    {ProtocolErrorKind::InstrumentSystemFaultError, TREND_FILE_DOWNLOAD_INTERRUPTED},
    {ProtocolErrorKind::Nak, TREND_FILE_DOWNLOAD_INTERRUPTED},
    {ProtocolErrorKind::NothingRecorded, NO_TREND},
    {ProtocolErrorKind::ParserError, TREND_FILE_DOWNLOAD_INTERRUPTED},
    {ProtocolErrorKind::ProtocolRevisionNotReceived, DEVICE_PROREV_NOT_RECEIVED},
    {ProtocolErrorKind::ProtocolRevisionNotSupported, DEVICE_PROREV_NOT_SUPPORTED},
    {ProtocolErrorKind::TransferError, TREND_FILE_DOWNLOAD_INTERRUPTED},
    {ProtocolErrorKind::TransferInterruptedError, TREND_FILE_DOWNLOAD_INTERRUPTED},
    {ProtocolErrorKind::TransferNotStarted, TREND_FILE_DOWNLOAD_NOT_STARTED},
    {ProtocolErrorKind::TrendVersionNotSupported, TREND_DB_VERSION_NOT_SUPPORTED},
};

CommunicationErrorStatusEnum statusOf(ProtocolErrorKind kind)
{
    // NotConnected, which open() and readTrendData() throw, is not in the table and so ends as
    // 400.
    for (const auto &[error, status] : PROTOCOL_ERRORS) {
        if (error == kind)
            return status;
    }
    return CONNECTION_FAILED;
}

DownloadResult failure(CommunicationErrorStatusEnum status, TransferOutcome outcome = TransferOutcome::Failed)
{
    // The text is taken as it stands, so the %1 of INCORRECT_INSTRUMENT_TYPE is still in it;
    // `failed` in downloadTrend() fills it in.
    return {{static_cast<int>(status), label(status)}, outcome};
}

ConnectionConfig configOf(const ConnectionConfigs &settings)
{
    const auto found = settings.instrumentToConfigMap.find(settings.selectedInstrument);
    // An instrument without settings gets a default configuration and no error here;
    // readTrendData() checks whether there is a port or an address.
    return found == settings.instrumentToConfigMap.end() ? ConnectionConfig() : found->second;
}

std::optional<CommunicationErrorStatusEnum> destinationError(const QString &path)
{
    constexpr qint64 NEEDED_BYTES = 150'000'000;
    // mkpath() makes missing parents too and also succeeds when the folder exists, so a first
    // download needs no preparation.
    if (path.isEmpty() || !QDir().mkpath(path))
        return DOWNLOAD_PATH_INVALID_ACCESS_LOCATION;
    try {
        if (!hasFreeSpace(path, NEEDED_BYTES)) // first: a full disk refuses every new file
            return DOWNLOAD_PATH_NOT_ENOUGH_STORAGE;
    } catch (const FileError &error) {
        // Turned into a status here because downloadTrend() calls this function from its FileError
        // handler too: what is thrown inside a handler is not caught by the handlers next to it
        // and would leave downloadTrend().
        qCWarning(logger, "The drive of the downloads does not answer: %s", error.what());
        return DOWNLOAD_PATH_INVALID_ACCESS_LOCATION;
    }
    return isWritable(path) ? std::nullopt : std::optional(DOWNLOAD_PATH_INVALID_ACCESS_LOCATION);
}

void open(BaseConnection &connection, const Instrument &instrument)
{
    try {
        // A stop during the opening is converted as well, but `failed` asks the stop token first
        // and still reports it as canceled.
        connection.connectionOpen(instrument);
    } catch (const TransportError &error) {
        // People are told that there is no connection, not that it was lost.
        throw ProtocolError(ProtocolErrorKind::NotConnected, error.what(), error.hint);
    }
}

DeviceInformation readTrendData(const ConnectionConfigs &settings, const TrendDownload &download,
                                const std::stop_token &stop)
{
    const ConnectionConfig config = configOf(settings);
    const bool isHandheld = download.instrument.protocol == InstrumentProtocol::QZ;

    // An empty port name counts as no setup, and control goes on to the error at the end.
    if (settings.connectionType == ConnectionTypeEnum::Serial && config.serialConfig &&
        !config.serialConfig->port.isEmpty()) {
        // Lives only in this block, so the port is closed on return and also when the protocol
        // throws.
        SerialConnection connection(stop, download.timings, config.serialConfig->port,
                                    config.serialConfig->baudRate);
        open(connection, download.instrument);
        return isHandheld ? downloadOverQZ(connection, download) : downloadOverIAP(connection, download);
    }
    // Handhelds are kept out, since downloadOverQZ() takes a SerialConnection; one that is set to
    // TCP ends in the error below.
    if (settings.connectionType == ConnectionTypeEnum::Tcp && config.tcpConfig &&
        !config.tcpConfig->ip.isEmpty() && !isHandheld) {
        TcpConnection connection(stop, download.timings, config.tcpConfig->ip, config.tcpConfig->sslOption);
        open(connection, download.instrument);
        return downloadOverIAP(connection, download);
    }
    throw ProtocolError(ProtocolErrorKind::NotConnected, "The connection is not set up",
                        QStringLiteral("The connection of this instrument is not set up."));
}

// A monitor keeps its trend and sends all of it again. What came of a handheld's dump stays until the next
// start.
bool goesUnlessRead(const Instrument &instrument)
{
    return instrument.protocol == InstrumentProtocol::IAP;
}

DownloadResult success(const DeviceInformation &device, const DownloadFolder &folder)
{
    // The enumeration above holds no value for success, so the number stands here.
    constexpr int TRANSFER_SUCCESS = 100;
    const QString text = QStringLiteral("Trend Files were successfully read from %1.");
    // The name is that of the instrument that answered, which may differ from the chosen one. The
    // download time is the one in the folder's name, so the two agree.
    return {{TRANSFER_SUCCESS, text.arg(QLatin1String(device.instrument.fullName))},
            TransferOutcome::Success,
            {},
            folder.path(),
            goesUnlessRead(device.instrument),
            {.downloadTimeMs = folder.timeMs(),
             .serialNumber = device.serialNumber,
             .deviceTimeZone = device.timeZone,
             .attachedCorvin4SerialNumber = device.attachedCorvin4SerialNumber,
             .attachedZmSerialNumber = device.attachedZmSerialNumber}};
}

} // namespace

DownloadResult downloadTrend(const ConnectionConfigs &connection, const QString &dataTransfersPath,
                             const ProgressSink &progress, std::stop_token stop,
                             const ProtocolTimings &timings, const FolderListener &willMake)
{
    const Instrument *instrument = findInstrument(connection.selectedInstrument);
    if (!instrument || instrument->protocol == InstrumentProtocol::None) {
        qCWarning(logger, "The selected instrument gives no trend");
        // The outcome stays Failed, the default of failure(), although the status reads as
        // canceled; the hint gives the reason.
        DownloadResult result = failure(TRANSFER_CANCELED);
        result.hint = QStringLiteral("No instrument is chosen.");
        return result;
    }

    // The reason goes to the log only; the user gets the label of the status and the hint.
    const auto failed = [&](const char *reason, CommunicationErrorStatusEnum status,
                            const QString &hint = {}) {
        qCWarning(logger, "Trend Transfer Result: %s", reason);
        // Whatever went wrong after that, it was the wish of the user.
        if (stop.stop_requested())
            return failure(TRANSFER_CANCELED, TransferOutcome::Canceled);
        DownloadResult result = failure(status);
        // A wrong instrument counts as Canceled and not as Failed, and its text names the
        // instrument that was chosen.
        if (status == INCORRECT_INSTRUMENT_TYPE) {
            result.outcome = TransferOutcome::Canceled;
            result.status.label = result.status.label.arg(connection.selectedInstrument);
        }
        result.hint = hint;
        return result;
    };
    try {
        // Checked before a connection is opened, so that a full or locked drive is reported
        // without troubling the instrument.
        if (const auto error = destinationError(dataTransfersPath))
            return failed("The folder of the downloads cannot be used", *error);
        // Nothing is on the disk yet: the folder is made by create(), so its path is empty if the
        // reading fails before that.
        DownloadFolder folder(dataTransfersPath, stop, willMake);
        // Declared after `folder`, so it runs while the path still exists, and before the handler
        // of an exception. The check for an empty path matters: QDir takes an empty path for the
        // current directory, which would be removed.
        auto removeRest = qScopeGuard([&] {
            if (goesUnlessRead(*instrument) && !folder.path().isEmpty())
                QDir(folder.path()).removeRecursively();
        });
        const DeviceInformation device =
            readTrendData(connection, {*instrument, folder, progress, timings}, stop);
        // From here on the files stay, as the result refers to their folder.
        removeRest.dismiss();
        qCInfo(logger, "Trend Transfer Result: Success");
        return success(device, folder);
    } catch (const ProtocolError &error) {
        return failed(error.what(), statusOf(error.kind), error.hint);
    } catch (const TransportError &error) {
        // open() has converted the errors of connecting, so one that arrives here broke a
        // connection that was already open.
        return failed(error.what(), TREND_FILE_DOWNLOAD_INTERRUPTED, error.hint);
    } catch (const DamagedArchive &error) {
        // DamagedArchive derives from FileError and has to be caught before it, else the disk
        // would be blamed for what the device sent.
        return failed(
            error.what(), CONNECTION_FAILED,
            QStringLiteral("The device answered, but sent a damaged file. Please import once more."));
    } catch (const FileError &error) {
        // The library's drive may have gone, or be full now.
        if (const auto reason = destinationError(dataTransfersPath))
            return failed(error.what(), *reason);
        // The destination passes the check now, so the error's own text is all there is to tell.
        return failed(error.what(), CONNECTION_FAILED,
                      QStringLiteral("What the device sent could not be saved: %1.")
                          .arg(QString::fromUtf8(error.what())));
    } catch (const std::exception &error) {
        return failed(error.what(), CONNECTION_FAILED);
    } catch (...) {
        // Takes what is not a std::exception, so that this too ends as a result and not as an
        // exception for the caller.
        return failed("Unknown error", CONNECTION_FAILED);
    }
}
