// What the panels of the settings screen show and change, one class for each setting. A change is stored at
// once. Where that fails the user is told, and the panel shows what is stored.
#pragma once

#include "persistence/Settings.h"
#include "ui/Overlays.h"

#include <QUrl>

struct SettingAccess {
    QString name; // titles messages that have no title of their own
    SettingsStore &settings;
    IOverlays &overlays;
};

class ShownSetting : public QObject {
    Q_OBJECT

public:
    explicit ShownSetting(SettingAccess access) : m_access(std::move(access)) {}

    virtual void showStored() = 0;

signals:
    void changed(); // anything that the panel reads

protected:
    void tell(const std::exception &error) const;

    template <class Call> bool tellOnFailure(Call call) const
    {
        try {
            call();
            return true;
        } catch (const std::exception &error) {
            tell(error);
            return false;
        }
    }

    const SettingAccess m_access;
};

template <class T> class StoredSetting : public ShownSetting {
public:
    StoredSetting(const SettingAccess &access, const Setting<T> &setting)
        : ShownSetting(access), m_setting(setting), m_value(setting.initial())
    {}

    const T &value() const { return m_value; }

    void setValue(const T &value)
    {
        setPart([&value](T &stored) { stored = value; });
    }
    // Of what is stored now: another window may have set another part.
    template <class Set> void setPart(Set set)
    {
        tellOnFailure([&] {
            T value;
            m_access.settings.changeSetting(m_setting, [&](std::optional<T> &stored) {
                value = stored.value_or(m_value);
                set(value);
                stored = value;
            });
            m_value = value;
        });
        emit changed();
    }

    void showStored() override
    {
        tellOnFailure([&] { m_value = m_access.settings.getSetting(m_setting).value_or(m_value); });
        emit changed();
    }

private:
    const Setting<T> m_setting;
    T m_value;
};

class HospitalInformationSetting : public StoredSetting<QString> {
    Q_OBJECT
    Q_PROPERTY(QString textInput READ value WRITE setValue NOTIFY changed)

public:
    using StoredSetting::StoredSetting;
};

class DateTimeFormatSetting : public StoredSetting<DateTimeFormat> {
    Q_OBJECT
    Q_PROPERTY(QStringList dateFormats READ dateFormats CONSTANT)
    Q_PROPERTY(int dateFormat READ dateFormat WRITE setDateFormat NOTIFY changed) // one of them, by position
    Q_PROPERTY(bool is24Hour READ is24Hour WRITE set24Hour NOTIFY changed)

public:
    using StoredSetting::StoredSetting;

    static QStringList dateFormats(); // one day in each format
    int dateFormat() const { return static_cast<int>(value().dateFormat); }
    void setDateFormat(int position);
    bool is24Hour() const { return value().timeFormat != TimeFormatEnum::TwelveHour; }
    void set24Hour(bool is24Hour);
};

class ThresholdSetting : public StoredSetting<ThresholdComparator> {
    Q_OBJECT
    Q_PROPERTY(int selectedThresholdOption READ selectedThresholdOption WRITE setSelectedThresholdOption
                   NOTIFY changed)

public:
    using StoredSetting::StoredSetting;

    int selectedThresholdOption() const { return static_cast<int>(value()); }
    void setSelectedThresholdOption(int option);
};

class ExportFormatSetting : public StoredSetting<ExportType> {
    Q_OBJECT
    Q_PROPERTY(bool isXlsx READ isXlsx WRITE setXlsx NOTIFY changed)

public:
    using StoredSetting::StoredSetting;

    bool isXlsx() const { return value() == ExportType::EXCEL; }
    void setXlsx(bool isXlsx) { setValue(isXlsx ? ExportType::EXCEL : ExportType::CSV); }
};

// A folder. The panel reads its path and writes the URL that a folder dialog gives.
class LocationSetting : public StoredSetting<QString> {
    Q_OBJECT
    Q_PROPERTY(QString folderPath READ folderPath WRITE setFolderPath NOTIFY changed)
    Q_PROPERTY(QUrl folderUrl READ folderUrl NOTIFY changed)

public:
    using StoredSetting::StoredSetting;

    QString folderPath() const;
    void setFolderPath(const QString &url);
    QUrl folderUrl() const { return QUrl::fromLocalFile(shownFolder()); }

protected:
    virtual QString shownFolder() const { return value(); }
    virtual void pick(const QString &folder) = 0;
};

class ReportLocationSetting : public LocationSetting {
    Q_OBJECT

public:
    using LocationSetting::LocationSetting;

private:
    void pick(const QString &folder) override;
};
