/*
 * Holds the connection settings of each instrument for a new import and tells what still keeps the
 * import from starting. The constructor reads the stored settings; after that the setters change
 * m_configs alone and emit changed(), and the settings file is written again only through store(),
 * from saveConnectionConfig() or the destructor. m_known keeps the state as last read or stored,
 * so that store() can tell the user's changes from the rest. setInstrument() has to run before the
 * other accessors, because it fills the serial and TCP parts that they read.
 */
#include "imports/ConnectionConfigViewModel.h"

#include "foundation/Configuration.h"
#include "persistence/SettingsErrors.h"

#include <QDir>
#include <QHostAddress>
#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "imports.connection")

QString localImportFolder;

// Needs a row for each connection type that can be selected, since importType() dereferences what
// it finds without comparing it to the end.
constexpr std::pair<ConnectionTypeEnum, ImportType::Enum> IMPORT_TYPES[] = {
    {ConnectionTypeEnum::Tcp, ImportType::Enum::TCP},
    {ConnectionTypeEnum::Serial, ImportType::Enum::Serial},
    {ConnectionTypeEnum::Local, ImportType::Enum::File}};

bool isIpAddress(const QString &text)
{
    const QHostAddress address(text);
    // One IPv6 address can be written in several ways, so its text is not compared. One with a
    // scope, such as "fe80::1%eth0", is refused.
    if (address.protocol() == QAbstractSocket::IPv6Protocol)
        return address.scopeId().isEmpty();
    return !address.isNull() && address.toString() == text; // Qt also reads "192.168.1" and octal numbers
}

// What the user changed. Another window may have stored the rest.
void takeOver(ConnectionConfigs &stored, const ConnectionConfigs &shown, const ConnectionConfigs &known)
{
    if (shown.selectedInstrument != known.selectedInstrument)
        stored.selectedInstrument = shown.selectedInstrument;
    if (shown.connectionType != known.connectionType)
        stored.connectionType = shown.connectionType;
    // The unit is the whole config of an instrument: a changed port takes this page's baud rate
    // and TCP part along. Instruments that the user left alone keep what is stored.
    for (const auto &[instrument, config] : shown.instrumentToConfigMap) {
        const auto former = known.instrumentToConfigMap.find(instrument);
        if (former == known.instrumentToConfigMap.end() || former->second != config)
            stored.instrumentToConfigMap[instrument] = config;
    }
}

} // namespace

ConnectionConfigViewModel::ConnectionConfigViewModel(ListPorts listPorts)
    : m_settings(userAppSettingsFilePath()), m_listPorts(std::move(listPorts))
{
    const QString first = QLatin1String(m_instrument->name);
    // Stands in until the settings are read, and stays when that fails, so config() finds an entry
    // in either case.
    m_configs = {first, ConnectionTypeEnum::Serial, {{first, defaultConnectionConfig(*m_instrument)}}};
    try {
        const auto stored = m_settings.getSetting(Settings::CONNECTION_CONFIGS);
        // Set between reading and the first saving: after a failed read store() must not overwrite
        // settings it has never seen, while a failed first save may be tried again later.
        m_isRead = true;
        if (stored)
            m_configs = *stored;
        else
            m_settings.saveSetting(Settings::CONNECTION_CONFIGS, m_configs);
    } catch (const SettingsError &error) {
        qCWarning(logger, "%s", error.what());
        m_failure = error.message;
    }
    setInstrument(m_configs.selectedInstrument);
    // Comes after setInstrument(), so that the gaps it filled and the values it corrected do not
    // count as changes by the user.
    m_known = m_configs;
}

ConnectionConfigViewModel::~ConnectionConfigViewModel()
{
    // Writes the user's changes alone. The returned message is dropped, as the page that could
    // show it is going.
    store(false);
}

QVariantList ConnectionConfigViewModel::instruments() const
{
    QVariantList buttons;
    for (const Instrument *instrument : m_instruments)
        buttons += QVariantMap{{QStringLiteral("name"), QLatin1String(instrument->name)},
                               {QStringLiteral("buttonText"), QLatin1String(instrument->buttonText)}};
    return buttons;
}

void ConnectionConfigViewModel::setInstrument(const QString &name)
{
    // An instrument that is known but not offered also ends at the first one.
    const auto chosen = std::ranges::find(m_instruments, findInstrument(name));
    m_instrument = chosen == m_instruments.end() ? m_instruments.front() : *chosen;
    m_configs.selectedInstrument = QLatin1String(m_instrument->name);

    const ConnectionConfig initial = defaultConnectionConfig(*m_instrument);
    ConnectionConfig &known = m_known.instrumentToConfigMap[m_configs.selectedInstrument];
    // Must be compared before the gaps are filled below. For an instrument that is selected for
    // the first time both map lookups create an empty entry, so it counts as untouched and its
    // defaults go into m_known too.
    const bool isUntouched = config() == known;
    if (!config().serialConfig)
        config().serialConfig = initial.serialConfig;
    if (!config().tcpConfig)
        config().tcpConfig = initial.tcpConfig;
    // Overrules a stored "off" as well, not only the default.
    if (isSslForced())
        config().tcpConfig->sslOption = true;
    if (isUntouched) // by the user
        known = config();

    // The type is shared by all instruments, so Tcp may come from the one selected before, and
    // this one may have no network.
    if (m_configs.connectionType == ConnectionTypeEnum::Tcp && !isNetworkEnabled())
        m_configs.connectionType = ConnectionTypeEnum::Serial;
    // The chosen port belongs to the instrument, so the list may need another extra entry now.
    readPorts();
    emit changed();
}

int ConnectionConfigViewModel::importType() const
{
    const auto *const row =
        std::find_if(std::begin(IMPORT_TYPES), std::end(IMPORT_TYPES),
                     [this](const auto &each) { return each.first == m_configs.connectionType; });
    return static_cast<int>(row->second);
}

void ConnectionConfigViewModel::setImportType(int type)
{
    // A number without a row leaves the type as it was.
    for (const auto &[connection, importType] : IMPORT_TYPES) {
        if (static_cast<int>(importType) == type)
            m_configs.connectionType = connection;
    }
    readPorts();
    emit changed();
}

void ConnectionConfigViewModel::setLocalImportEnabled(bool isEnabled)
{
    m_isLocalImportEnabled = isEnabled;
    if (!isEnabled && m_configs.connectionType == ConnectionTypeEnum::Local)
        m_configs.connectionType = ConnectionTypeEnum::Serial;
    emit changed();
}

// The system lists hardware alone, but a chosen port may be one that another program offers.
void ConnectionConfigViewModel::readPorts()
{
    m_ports = m_listPorts();
    const QString chosen = comPort();
    // "pts/3" is looked up as "/dev/pts/3"; an absolute path is taken as it stands. A port that is
    // added here is not reported as gone by missing().
    if (!chosen.isEmpty() && !m_ports.contains(chosen) &&
        QFileInfo::exists(QDir(QStringLiteral("/dev")).filePath(chosen)))
        m_ports += chosen;
}

void ConnectionConfigViewModel::refreshPorts()
{
    readPorts();
    // The only port replaces a former choice that has vanished. If the chosen one was added by
    // readPorts() beside one from the system, there are two and the choice stays.
    if (m_ports.size() == 1)
        config().serialConfig->port = m_ports.front();
    emit changed();
}

void ConnectionConfigViewModel::setComPort(const QString &port)
{
    config().serialConfig->port = port;
    emit changed();
}

QStringList ConnectionConfigViewModel::baudRateList() const
{
    QStringList rates;
    for (const int rate : m_instrument->baudRates)
        rates += QString::number(rate);
    return rates;
}

void ConnectionConfigViewModel::setBaudRate(const QString &baudRate)
{
    // Text that is no number becomes 0, which missing() refuses unless the instrument lists that
    // rate.
    config().serialConfig->baudRate = baudRate.toInt();
    emit changed();
}

void ConnectionConfigViewModel::setIpAddress(const QString &address)
{
    if (config().tcpConfig)
        config().tcpConfig->ip = address.trimmed(); // as it comes from other programs
    emit changed();
}

void ConnectionConfigViewModel::setSslOption(bool isOn)
{
    if (config().tcpConfig)
        config().tcpConfig->sslOption = isOn || isSslForced();
    emit changed();
}

QString ConnectionConfigViewModel::folderPath() const
{
    // Looked up at each call, so a folder that was deleted meanwhile reads as empty, and missing()
    // asks for another.
    return QFileInfo(localImportFolder).isDir() ? QDir::toNativeSeparators(localImportFolder) : QString();
}

QUrl ConnectionConfigViewModel::folderUrl() const
{
    const QString folder = folderPath();
    return QUrl::fromLocalFile(folder.isEmpty() ? QDir::homePath() : folder);
}

void ConnectionConfigViewModel::setFolderUrl(const QUrl &url)
{
    localImportFolder = url.toLocalFile();
    emit changed();
}

QString ConnectionConfigViewModel::missing() const
{
    // Without the stored settings nothing can be saved either, so this goes before all checks of
    // the input.
    if (!m_isRead)
        return m_failure;
    switch (m_configs.connectionType) {
    case ConnectionTypeEnum::Serial:
        // Tested before the empty list: when the only cable is pulled out, the message names the
        // port that was chosen.
        if (!comPort().isEmpty() && !m_ports.contains(comPort()))
            return QStringLiteral("%1 is no longer there. Reconnect it and refresh, or select another port.")
                .arg(comPort());
        if (m_ports.isEmpty())
            return QStringLiteral("No serial port was found. Plug in the cable and refresh.");
        if (comPort().isEmpty())
            return QStringLiteral("Select the port that the instrument is connected to.");
        if (!baudRateList().contains(baudRate()))
            return QStringLiteral("Select the baud rate that is set on the instrument.");
        return {};
    case ConnectionTypeEnum::Tcp:
        if (!isIpAddress(ipAddress()))
            return QStringLiteral(
                "Enter the instrument's IP address: four numbers from 0 to 255, without leading zeros.");
        return {};
    case ConnectionTypeEnum::Local:
        if (folderPath().isEmpty())
            return QStringLiteral("Browse for a folder with downloaded data.");
        return {};
    }
    Q_UNREACHABLE();
}

bool ConnectionConfigViewModel::saveConnectionConfig()
{
    m_failure = store(true);
    emit changed();
    return m_failure.isEmpty();
}

QString ConnectionConfigViewModel::store(bool withAllShown)
{
    // Hands back the reason from the constructor, so that saveConnectionConfig() does not clear
    // it.
    if (!m_isRead)
        return m_failure;
    try {
        ConnectionConfigs configs;
        m_settings.changeSetting(Settings::CONNECTION_CONFIGS, [&](std::optional<ConnectionConfigs> &stored) {
            // When nothing is stored any more, all that the page holds is written.
            configs = stored.value_or(m_configs);
            takeOver(configs, m_configs, m_known);
            // The import reads the stored settings, so they must match the page. If the page shows
            // port A unchanged and another window has stored B, takeOver() leaves B and this puts
            // A back.
            if (withAllShown) {
                configs.selectedInstrument = m_configs.selectedInstrument;
                configs.connectionType = m_configs.connectionType;
                configs.instrumentToConfigMap[m_configs.selectedInstrument] = config();
            }
            stored = configs;
        });
        // Takes in what other windows stored and makes it the new base for comparison. After
        // store(true) the selected instrument is still this page's, so m_instrument stays right.
        m_known = m_configs = configs;
        return {};
    } catch (const SettingsError &error) {
        qCWarning(logger, "%s", error.what());
        return error.message;
    }
}
