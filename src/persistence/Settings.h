// What the user chose and where the program keeps its data: one file of keys and values. Every call reads or
// writes the file, so all objects over it agree, on whatever thread and in whatever program of the user they
// are.
#pragma once

#include "foundation/Configuration.h"
#include "foundation/DateTimeFormatter.h"
#include "foundation/SettingsTypes.h"

#include <QCborArray>
#include <QCborMap>
#include <array>
#include <functional>

template <class T> struct Setting {
    const char *key;
    T (*initial)() = [] { return T(); }; // what holds until the user chooses
};

namespace Settings {
inline constexpr Setting<QString> LIBRARY_FOLDER{"user_defined_app_data_path",
                                                 appDataDir}; // the data library
inline constexpr Setting<QString> LOCAL_DB_PATH{"local_db_path"};
inline constexpr Setting<QString> DATA_TRANSFERS_PATH{"data_transfers_path"}; // downloads
inline constexpr Setting<QString> REPORT_CONFIG_DIR_PATH{"report_config_dir_path"};
inline constexpr Setting<QString> UNFINISHED_MOVE{"unfinished_move"}; // where the library is being copied to
// What is still to be deleted once it has moved there: the old library, and its downloads unless they stay.
inline constexpr Setting<QStringList> MOVED_FROM{"moved_from"};
inline constexpr Setting<QStringList> UNFINISHED_DELETION{"unfinished_deletion"}; // downloads without rows
inline constexpr Setting<QString> REPORT_PDF_DIR_PATH{"report_pdf_dir_path"}; // where reports and exports go
inline constexpr Setting<QString> HOSPITAL_INFORMATION{"hospital_information"};
inline constexpr Setting<DateTimeFormat> DATE_TIME_FORMAT{"date_time_format"};
inline constexpr Setting<bool> SHOW_TREND_EVENT_SERIES{"show_trend_event_series"};
inline constexpr Setting<ConnectionConfigs> CONNECTION_CONFIGS{"connection_configs"};
inline constexpr Setting<ExportType> DATA_EXPORT_FORMAT{"data_export_format"};
inline constexpr Setting<ThresholdComparator> REPORT_THRESHOLD_COMPARATOR{
    "report_threshold_comparator", [] { return ThresholdComparator::GREATER_LESS_THAN; }};
// The former generation's folders were taken over, and its recordings.
inline constexpr Setting<bool> FORMER_PATHS_TAKEN_OVER{"former_paths_taken_over"};
inline constexpr Setting<bool> DATA_MIGRATION_RAN{"data_migration_ran"};
// The user knows that there is nothing at this place.
inline constexpr Setting<QString> FORMER_DATA_MISSED{"former_data_missed"};
// The settings began anew, and the user does not know yet.
inline constexpr Setting<bool> SETTINGS_LOST{"settings_lost"};
} // namespace Settings

// All operations throw AppDataPermissionsError when the file cannot be read or changed at present, and
// AppSettingsPersistenceError when it is damaged or the disk is full.
class SettingsStore {
public:
    explicit SettingsStore(QString settingsFilePath) : m_path(std::move(settingsFilePath)) {}

    // Absent when the file has no such key, or a value that this program cannot use.
    template <class T> std::optional<T> getSetting(const Setting<T> &setting) const
    {
        return fromStored(read(setting.key), static_cast<T *>(nullptr));
    }
    // What the user chose, or else what holds until then.
    template <class T> T valueOf(const Setting<T> &setting) const
    {
        const std::optional<T> value = getSetting(setting);
        return value ? *value : setting.initial();
    }
    // Where there is no value.
    template <class T> void storeDefault(const Setting<T> &setting)
    {
        if (!getSetting(setting))
            changeSetting(setting,
                          [&](std::optional<T> &value) { value = value.value_or(setting.initial()); });
    }
    template <class T> void saveSetting(const Setting<T> &setting, const T &value)
    {
        saveSettings(std::pair(setting, value));
    }
    // The file has all of them or none.
    template <class... T> void saveSettings(const std::pair<Setting<T>, T> &...values)
    {
        const std::array keys{values.first.key...};
        rewrite(keys.front(), [&](QCborMap &fields) {
            (fields.insert(QLatin1String(values.first.key), toStored(values.second)), ...);
        });
    }
    template <class T> void removeSetting(const Setting<T> &setting)
    {
        rewrite(setting.key, [&](QCborMap &fields) { fields.remove(QLatin1String(setting.key)); });
    }
    // `change` gets what is stored and leaves what shall be; either may be absent. Nobody else saves
    // meanwhile.
    template <class T, class Change> void changeSetting(const Setting<T> &setting, const Change &change)
    {
        rewrite(setting.key, [&](QCborMap &fields) {
            const QLatin1String key(setting.key);
            std::optional<T> value = fromStored(fields.value(key), static_cast<T *>(nullptr));
            change(value);
            if (value)
                fields.insert(key, toStored(*value));
            else
                fields.remove(key);
        });
    }

    // Begins a file that holds SETTINGS_LOST alone. The former one stays beside it as ".bad".
    void resetSettings();

private:
    QCborValue read(const char *key) const;
    void rewrite(const char *key, const std::function<void(QCborMap &)> &change); // errors name the key
    QCborMap readFields() const;

    static QCborValue toStored(const QString &value) { return value; }
    static QCborValue toStored(bool value) { return value; }
    static QCborValue toStored(const QStringList &value) { return QCborArray::fromStringList(value); }
    static QCborValue toStored(const DateTimeFormat &value);
    static QCborValue toStored(const ConnectionConfigs &value);
    static QCborValue toStored(ExportType value);
    static QCborValue toStored(ThresholdComparator value);

    // The pointer only names the type.
    static std::optional<QString> fromStored(const QCborValue &value, QString *);
    static std::optional<bool> fromStored(const QCborValue &value, bool *);
    static std::optional<QStringList> fromStored(const QCborValue &value, QStringList *);
    static std::optional<DateTimeFormat> fromStored(const QCborValue &value, DateTimeFormat *);
    static std::optional<ConnectionConfigs> fromStored(const QCborValue &value, ConnectionConfigs *);
    static std::optional<ExportType> fromStored(const QCborValue &value, ExportType *);
    static std::optional<ThresholdComparator> fromStored(const QCborValue &value, ThresholdComparator *);

    QString m_path;
};
