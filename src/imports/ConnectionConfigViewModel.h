// Which instrument a new import reads and how it is reached. The page for a new import makes one for itself;
// the choice is stored when an import starts, and what the user changed when the page goes.
#pragma once

#include "instruments/InstrumentCatalogue.h"
#include "instruments/SerialConnection.h"
#include "persistence/Settings.h"

#include <QUrl>
#include <functional>

namespace ImportType { // the ways to an import
Q_NAMESPACE
enum class Enum { File = 0, Serial = 1, TCP = 2 };
Q_ENUM_NS(Enum)
} // namespace ImportType

class ConnectionConfigViewModel : public QObject {
    Q_OBJECT
    Q_PROPERTY(QVariantList instruments READ instruments CONSTANT) // name and buttonText of each
    Q_PROPERTY(QString instrument READ instrument WRITE setInstrument NOTIFY changed) // its name
    Q_PROPERTY(int importType READ importType WRITE setImportType NOTIFY changed)     // ImportType
    Q_PROPERTY(bool networkEnabled READ isNetworkEnabled NOTIFY changed)
    Q_PROPERTY(bool localImportEnabled READ isLocalImportEnabled WRITE setLocalImportEnabled NOTIFY changed)

    // Of the selected instrument.
    Q_PROPERTY(QStringList portList READ portList NOTIFY changed)
    Q_PROPERTY(QString comPort READ comPort WRITE setComPort NOTIFY changed)
    Q_PROPERTY(QStringList baudRateList READ baudRateList NOTIFY changed)
    Q_PROPERTY(QString baudRate READ baudRate WRITE setBaudRate NOTIFY changed)
    Q_PROPERTY(QString ipAddress READ ipAddress WRITE setIpAddress NOTIFY changed)
    Q_PROPERTY(bool sslOption READ sslOption WRITE setSslOption NOTIFY changed)
    Q_PROPERTY(bool sslForced READ isSslForced NOTIFY changed)

    // Remembered until the program ends. Empty when it is not there any more.
    Q_PROPERTY(QString folderPath READ folderPath NOTIFY changed)
    Q_PROPERTY(QUrl folderUrl READ folderUrl WRITE setFolderUrl NOTIFY changed)

    Q_PROPERTY(QString missing READ missing NOTIFY changed) // empty when an import can be tried
    Q_PROPERTY(QString failure READ failure NOTIFY changed) // why the choice was not stored

public:
    using ListPorts = std::function<QStringList()>;

    explicit ConnectionConfigViewModel(ListPorts listPorts = enumerateSerialPorts);
    ~ConnectionConfigViewModel() override;

    QVariantList instruments() const;
    QString instrument() const { return m_configs.selectedInstrument; }
    void setInstrument(const QString &name); // the first one for an unknown name

    int importType() const;
    void setImportType(int type);
    bool isNetworkEnabled() const { return m_instrument->sslByDefault.has_value(); }
    bool isLocalImportEnabled() const { return m_isLocalImportEnabled; }
    void setLocalImportEnabled(bool isEnabled);

    QStringList portList() const { return m_ports; }
    QString comPort() const { return config().serialConfig->port; }
    void setComPort(const QString &port);
    QStringList baudRateList() const;
    QString baudRate() const { return QString::number(config().serialConfig->baudRate); }
    void setBaudRate(const QString &baudRate);

    QString ipAddress() const { return config().tcpConfig ? config().tcpConfig->ip : QString(); }
    void setIpAddress(const QString &address);
    bool sslOption() const { return config().tcpConfig && config().tcpConfig->sslOption; }
    void setSslOption(bool isOn);
    bool isSslForced() const { return m_instrument->requiresSsl; }

    QString folderPath() const;
    QUrl folderUrl() const; // where to look for one
    void setFolderUrl(const QUrl &url);

    QString missing() const;
    QString failure() const { return m_failure; }

public slots:
    void refreshPorts(); // selects the port when there is only one
    // An import reads what is stored, so it may start only when this succeeds.
    bool saveConnectionConfig();

signals:
    void changed();

private:
    const ConnectionConfig &config() const
    {
        return m_configs.instrumentToConfigMap.at(m_configs.selectedInstrument);
    }
    ConnectionConfig &config() { return m_configs.instrumentToConfigMap[m_configs.selectedInstrument]; }
    void readPorts();
    // What the user changed, or also what else the page shows. Answers why it failed.
    QString store(bool withAllShown);

    SettingsStore m_settings;
    const std::vector<const Instrument *> m_instruments = offeredInstruments();
    const Instrument *m_instrument = m_instruments.front(); // the selected one
    ConnectionConfigs m_configs;
    ConnectionConfigs m_known; // as stored when the page read them
    const ListPorts m_listPorts;
    QStringList m_ports;
    bool m_isLocalImportEnabled = true;
    bool m_isRead = false; // else what is stored stays as it is
    QString m_failure;
};
