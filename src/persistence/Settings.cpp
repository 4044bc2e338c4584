/*
 * Keeps all settings as one CBOR map in a single file and converts typed values to CBOR and back.
 * A read takes the mutex and picks one key from the map; a change also locks out other programs,
 * reads the map anew, alters it and writes it whole, so the other keys survive. In both, a
 * SettingsError reaches the caller as it is, while other standard exceptions are logged and become
 * an AppSettingsPersistenceError. Stored values of the wrong type or out of range are answered
 * with nothing or a default, not cast blindly.
 */
#include "persistence/Settings.h"

#include "foundation/FileError.h"
#include "foundation/RecordFile.h"
#include "persistence/SettingsErrors.h"

#include <QFile>
#include <limits>
#include <mutex>

#ifdef Q_OS_WIN
#include <io.h>
#include <windows.h>
#else
#include <sys/file.h>
#endif

namespace {

// These names stand in the files of users; with another spelling here, what is already stored
// would not be found.
const QString SELECTED_INSTRUMENT = QStringLiteral("selectedInstrument");
const QString CONNECTION_TYPE = QStringLiteral("connectionType");
const QString INSTRUMENT_CONFIGS = QStringLiteral("instrumentToConfigMap");
const QString SERIAL_CONFIG = QStringLiteral("serialConfig");
const QString TCP_CONFIG = QStringLiteral("tcpConfig");
const QString PORT = QStringLiteral("port");
const QString BAUD_RATE = QStringLiteral("baudRate");
const QString TIMEOUT = QStringLiteral("timeout");
const QString IP = QStringLiteral("ip");
const QString SSL_OPTION = QStringLiteral("sslOption");
const QString DATE_FORMAT = QStringLiteral("dateFormat");
const QString TIME_FORMAT = QStringLiteral("timeFormat");

// Upper bound for stored integers that are cast to int, which keeps the cast from losing digits.
constexpr int HIGHEST = std::numeric_limits<int>::max();

// Shared by all stores of the process, whatever their path. It is not recursive: readFields relies
// on its caller to hold it, and a change given to rewrite must not read or save settings itself.
std::mutex settingsFile;

// A value is saved by reading the file and writing it anew. No other thread and no other program may do so
// meanwhile. The system takes the lock from a program that has crashed.
class SavingAlone {
public:
    explicit SavingAlone(const QString &settingsPath)
        : m_thread(settingsFile), m_program(settingsPath + QStringLiteral(".lock"))
    {
        if (!m_program.open(QIODevice::ReadWrite))
            return; // a full disk perhaps: whoever saves will see
#ifdef Q_OS_WIN
        OVERLAPPED start{};
        // Waits until the lock is free. One byte is enough, and it may lie beyond the end of the
        // file, so the lock file can stay empty.
        LockFileEx(reinterpret_cast<HANDLE>(_get_osfhandle(m_program.handle())), LOCKFILE_EXCLUSIVE_LOCK, 0,
                   1, 0, &start);
#else
        // Waits as well. The lock ends when the file is closed, which the destructor of QFile
        // does.
        flock(m_program.handle(), LOCK_EX);
#endif
    }

private:
    // The order of these members matters. The mutex is taken before the file is opened, and
    // released only after the file has been closed.
    const std::lock_guard<std::mutex> m_thread;
    QFile m_program;
};

int secondsField(const QCborMap &fields, int otherwise)
{
    return static_cast<int>(integerField(fields, TIMEOUT, 0, HIGHEST).value_or(otherwise));
}

// A part that is not configured leaves out its key, and connectionConfig reads the missing key as
// an absent part again.
QCborMap toStored(const ConnectionConfig &config)
{
    QCborMap fields;
    if (const auto &serial = config.serialConfig) {
        fields[SERIAL_CONFIG] = QCborMap{
            {PORT, serial->port}, {BAUD_RATE, serial->baudRate}, {TIMEOUT, qint64(serial->timeout.count())}};
    }
    if (const auto &tcp = config.tcpConfig) {
        fields[TCP_CONFIG] =
            QCborMap{{IP, tcp->ip}, {TIMEOUT, qint64(tcp->timeout.count())}, {SSL_OPTION, tcp->sslOption}};
    }
    return fields;
}

// A part counts as present when its map is there, even if fields in it are missing or unusable.
// Serial fields then become empty or 0.
ConnectionConfig connectionConfig(const QCborMap &fields)
{
    ConnectionConfig config;
    if (const QCborValue stored = fields.value(SERIAL_CONFIG); stored.isMap()) {
        const QCborMap serial = stored.toMap();
        config.serialConfig =
            SerialConfig{textField(serial, PORT).value_or(QString()),
                         static_cast<int>(integerField(serial, BAUD_RATE, 0, HIGHEST).value_or(0)),
                         std::chrono::seconds(secondsField(serial, 0))};
    }
    if (const QCborValue stored = fields.value(TCP_CONFIG); stored.isMap()) {
        const QCborMap tcp = stored.toMap();
        // Made only to supply the defaults of TcpConfig for the timeout and the SSL option.
        TcpConfig otherwise;
        config.tcpConfig =
            TcpConfig{textField(tcp, IP).value_or(QString()),
                      std::chrono::seconds(secondsField(tcp, static_cast<int>(otherwise.timeout.count()))),
                      boolField(tcp, SSL_OPTION).value_or(otherwise.sslOption)};
    }
    return config;
}

} // namespace

QCborMap SettingsStore::readFields() const
{
    const AppDataPermissionsError noAccess(QStringLiteral("Invalid write permissions to AppSettings path: ") +
                                           m_path);
    if (!isWritable(m_path))
        throw noAccess;
    RecordContent content;
    try {
        content = readRecordFile(m_path);
    } catch (const FileError &) { // locked by another program perhaps, and whole: not to be reset
        throw noAccess;
    }
    // A missing file is no error: it gives an empty map, as before the first saving. Anything else
    // that could not be read throws, which also keeps rewrite from overwriting a damaged file with
    // a single setting.
    if (content.state != RecordState::Read && content.state != RecordState::Missing)
        throw std::runtime_error("the file is damaged");
    return content.fields;
}

QCborValue SettingsStore::read(const char *key) const
{
    const std::lock_guard lock(settingsFile);
    try {
        // A key that is not stored gives an undefined value, which is for the caller to interpret.
        return readFields().value(QLatin1String(key));
    } catch (const SettingsError &) {
        throw;
    } catch (const std::exception &error) {
        qWarning("Settings cannot be read: %s", error.what());
    }
    throw AppSettingsPersistenceError(
        QStringLiteral("Unable to get setting (%1) from AppSettings").arg(QLatin1String(key)));
}

void SettingsStore::rewrite(const char *key, const std::function<void(QCborMap &)> &change)
{
    const SavingAlone lock(m_path);
    try {
        // Read under the lock, as an older copy could undo what another program has saved
        // meanwhile. It is kept unchanged for the comparison: saving the value that is already
        // there does not touch the file.
        const QCborMap stored = readFields();
        QCborMap fields = stored;
        change(fields);
        if (fields != stored)
            writeRecordFile(m_path, fields);
        return;
    } catch (const SettingsError &) {
        throw;
    } catch (const std::exception &error) {
        qWarning("Settings cannot be written: %s", error.what());
    }
    throw AppSettingsPersistenceError(
        QStringLiteral("Unable to save setting (%1) to AppSettings").arg(QLatin1String(key)));
}

void SettingsStore::resetSettings()
{
    const SavingAlone lock(m_path);
    const QString kept = m_path + QStringLiteral(".bad");
    // QFile::copy does not overwrite, so the copy of an earlier reset has to go first. Only the
    // latest one is kept.
    QFile::remove(kept);
    QFile::copy(m_path, kept);
    // The new file holds nothing but the mark that settings were lost.
    writeRecordFile(m_path, {{QLatin1String(Settings::SETTINGS_LOST.key), true}});
    qWarning("Settings file has been reset");
}

QCborValue SettingsStore::toStored(const DateTimeFormat &value)
{
    // The enumerators are stored as numbers, so their values have to stay as they are.
    return QCborMap{{DATE_FORMAT, static_cast<int>(value.dateFormat)},
                    {TIME_FORMAT, static_cast<int>(value.timeFormat)}};
}

QCborValue SettingsStore::toStored(const ConnectionConfigs &value)
{
    QCborMap configs;
    // The colons lead to the function for a single configuration, which the methods of the same
    // name hide.
    for (const auto &[instrument, config] : value.instrumentToConfigMap)
        configs.insert(instrument, ::toStored(config));
    return QCborMap{{SELECTED_INSTRUMENT, value.selectedInstrument},
                    {CONNECTION_TYPE, static_cast<int>(value.connectionType)},
                    {INSTRUMENT_CONFIGS, configs}};
}

QCborValue SettingsStore::toStored(ExportType value)
{
    // Stored as the file extension, so fileExtension must keep its answers for stored choices to
    // be recognised.
    return QLatin1String(fileExtension(value));
}

QCborValue SettingsStore::toStored(ThresholdComparator value)
{
    return static_cast<int>(value);
}

// The unnamed pointer here and in the overloads below only selects the type, as overloads cannot
// differ in their result alone. It is never read.
std::optional<QString> SettingsStore::fromStored(const QCborValue &value, QString *)
{
    return value.isString() ? std::optional(value.toString()) : std::nullopt;
}

std::optional<bool> SettingsStore::fromStored(const QCborValue &value, bool *)
{
    return value.isBool() ? std::optional(value.toBool()) : std::nullopt;
}

std::optional<QStringList> SettingsStore::fromStored(const QCborValue &value, QStringList *)
{
    if (!value.isArray())
        return std::nullopt;
    QStringList texts;
    // An entry that is no text becomes an empty one, so the number of entries stays the same.
    for (const auto &text : value.toArray())
        texts += text.toString();
    return texts;
}

std::optional<DateTimeFormat> SettingsStore::fromStored(const QCborValue &value, DateTimeFormat *)
{
    // A value that is no map turns into an empty one and fails below for want of its fields. The
    // upper bounds are particular enumerators; a later one would be refused until the bound is
    // moved.
    const auto date = integerField(value.toMap(), DATE_FORMAT, 0, static_cast<int>(LAST_DATE_FORMAT));
    const auto time = integerField(value.toMap(), TIME_FORMAT, 0,
                                   static_cast<int>(TimeFormatEnum::TwentyfourHourNoSeconds));
    if (!date || !time)
        return std::nullopt;
    return DateTimeFormat{static_cast<DateFormatEnum>(*date), static_cast<TimeFormatEnum>(*time)};
}

std::optional<ConnectionConfigs> SettingsStore::fromStored(const QCborValue &value, ConnectionConfigs *)
{
    const QCborMap fields = value.toMap();
    const auto instrument = textField(fields, SELECTED_INSTRUMENT);
    const auto type = integerField(fields, CONNECTION_TYPE, 0, static_cast<int>(ConnectionTypeEnum::Local));
    // Without instrument or type the whole value is refused, whereas missing configurations just
    // leave the map empty.
    if (!instrument || !type)
        return std::nullopt;
    ConnectionConfigs configs{*instrument, static_cast<ConnectionTypeEnum>(*type), {}};
    for (const auto &[name, config] : fields.value(INSTRUMENT_CONFIGS).toMap())
        configs.instrumentToConfigMap[name.toString()] = connectionConfig(config.toMap());
    return configs;
}

std::optional<ExportType> SettingsStore::fromStored(const QCborValue &value, ExportType *)
{
    // An export type that is not in this list would be stored but not recognised when read.
    for (const ExportType type : {ExportType::CSV, ExportType::EXCEL}) {
        if (value.toString() == QLatin1String(fileExtension(type)))
            return type;
    }
    return std::nullopt;
}

std::optional<ThresholdComparator> SettingsStore::fromStored(const QCborValue &value, ThresholdComparator *)
{
    // Anything but an integer becomes -1 and is refused like any other number outside 0 and 1, so
    // the cast meets only these two.
    const qint64 number = value.isInteger() ? value.toInteger() : -1;
    return number == 0 || number == 1 ? std::optional(static_cast<ThresholdComparator>(number))
                                      : std::nullopt;
}
