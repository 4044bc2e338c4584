// The tables of the local database, each as a struct for its rows and one list of its columns, from which
// Database.h makes every statement. Times are in milliseconds since the epoch, ids are 0 until a row is
// stored, and a null QString stands for NULL.
#pragma once

#include <QDate>
#include <QDateTime>
#include <QString>
#include <optional>
#include <tuple>

struct PatientRow {
    qint64 patient_id = 0;
    QString label{}; // the name that monitors record, or one that the user gave
    qint64 created_date_milliseconds = QDateTime::currentMSecsSinceEpoch();
    QString identification_number{}; // medical record number
    QString physician_name{};
    QString full_name{};
    std::optional<QDate> date_of_birth{};
    qint64 last_viewed_milliseconds = created_date_milliseconds;
    std::optional<qint64> most_recent_import_milliseconds{}; // among the patient's sessions
    qint64 count_continuous_sessions = 0;
    qint64 count_spotcheck_sessions = 0;
};

// One download.
struct ImportRow {
    qint64 import_id = 0;
    qint64 import_date_milliseconds = 0;
    qint64 start_date_milliseconds = 0; // of the recorded data
    qint64 end_date_milliseconds = 0;
    qint64 duration_sec = 0;
    QString download_directory{}; // as its computer knew it: placeOfDownload() tells where it lies
    qint64 count_continuous_sessions = 0;
    qint64 count_spotcheck_sessions = 0;
    bool isFromMigration = false; // taken over from the program's former generation
    bool isReParsed = false;      // and read again since
    std::optional<qint64> data_capture_time_milliseconds{};
};

struct ContinuousSessionRow {
    qint64 continuous_session_id = 0;
    std::optional<qint64> patient_id{};
    qint64 import_id = 0;
    qint64 start_date_milliseconds = 0;
    qint64 end_date_milliseconds = 0;
    qint64 duration_sec = 0;
    qint64 last_viewed_milliseconds = QDateTime::currentMSecsSinceEpoch();
    QString comment{};
    QString download_directory{};
    bool isEmpty = false;   // holds no valid data
    bool isVisible = true;  // false: stands behind a combined session
    bool isOriginal = true; // false: a combined session
};

// One link for each session that a combined session joins.
struct CombinedSession {
    qint64 combined_session_id = 0;
    qint64 continuous_session_id = 0;
};

struct SpotCheckRow {
    qint64 spot_check_id = 0; // made from the check itself, so that no download stores it twice
    std::optional<qint64> patient_id{};
    qint64 import_id = 0;
    std::optional<int> type{}; // SpotCheckTypeEnum; absent for a kind that this program does not know
    QString download_directory{};
    QString comment{};
    qint64 spot_check_time_milliseconds = 0;
};

// A spot check among the files of an import. Monitors keep theirs, so that several imports hold each, and one
// of them has stored it.
struct HeldSpotCheckRow {
    qint64 import_id = 0;
    qint64 record = 0;        // the same in each download, whatever the device's clock said
    qint64 spot_check_id = 0; // that the check has when it is stored from this import
    qint64 spot_check_time_milliseconds = 0;
};

struct YAxisConfigRow {
    qint64 config_id = 0;
    int channel_uuid = 0;
    int parameter_uuid = 0;
    double current_min_value = 0;
    double current_max_value = 0;
};

enum class ModificationType {
    Crop = 0, // the range of the session that is kept
    Cut = 1   // a range that is left out of one channel
};
struct ModificationRow {
    qint64 modification_id = 0;
    qint64 continuous_session_id = 0;
    qint64 start_date_milliseconds = 0;
    qint64 end_date_milliseconds = 0;
    std::optional<int> modification_channel_uuid{}; // absent for a crop
    ModificationType modification_type = ModificationType::Crop;
};

struct ManualEventRow {
    qint64 manual_event_id = 0;
    qint64 continuous_session_id = 0;
    std::optional<qint64> event_id{}; // see trend/catalogue/ManualEvents.h
    std::optional<qint64> event_type_id{};
    std::optional<qint64> event_category_id{};
    std::optional<qint64> event_creation_date_milliseconds = QDateTime::currentMSecsSinceEpoch();
    qint64 event_date_milliseconds = 0;
    bool is_user_added = false; // false: placed on the device
    bool is_custom = false;     // in the user's own words
    QString event_data{};       // as shown
};

// What the user set for one sensor of regional oximetry.
struct RegOxConfigRow {
    qint64 regox_config_id = 0;
    qint64 continuous_session_id = 0;
    int sensor_id = 0;
    std::optional<int> base_line_value{};
    std::optional<int> auc_limit_value{};

    bool operator==(const RegOxConfigRow &) const = default;
};

// The user's own event texts, offered again.
struct CustomEvent {
    qint64 custom_event_id = 0;
    qint64 created_date_milliseconds = QDateTime::currentMSecsSinceEpoch();
    QString description{};
};

struct DatabaseInfoRow {
    qint64 id = 0;
    qint64 created_date_milliseconds = QDateTime::currentMSecsSinceEpoch();
};

struct DatabaseVersionRow {
    qint64 version = 0;
};

template <class Row, class Value> struct Column {
    const char *name;
    Value Row::*member;
    const char *sqlType;
};
template <class Row, class Value> Column(const char *, Value Row::*, const char *) -> Column<Row, Value>;

// Otherwise SQLite gives the id of a deleted row to the next one, and whoever still shows the deleted one
// would change the other: the comment on one patient's recording would stand at another's.
inline constexpr char ID_GIVEN_ONCE[] = "INTEGER PRIMARY KEY AUTOINCREMENT";

// `columns` begin with the primary key; `constraint` closes the table's definition.
template <class Row> struct Table;
template <class RowType> struct TableOf {
    using Row = RowType;
    static constexpr const char *constraint = "";
};

// clang-format off
template <> struct Table<DatabaseInfoRow> : TableOf<DatabaseInfoRow> {
    static constexpr const char *name = "db_info";
    static constexpr std::tuple columns{
        Column{"id", &Row::id, "INTEGER PRIMARY KEY"},
        Column{"created_date_milliseconds", &Row::created_date_milliseconds, "BIGINT"},
    };
};

template <> struct Table<DatabaseVersionRow> : TableOf<DatabaseVersionRow> {
    static constexpr const char *name = "version_info";
    static constexpr std::tuple columns{
        Column{"version", &Row::version, "INTEGER PRIMARY KEY"},
    };
};

template <> struct Table<PatientRow> : TableOf<PatientRow> {
    static constexpr const char *name = "patient";
    static constexpr std::tuple columns{
        Column{"patient_id", &Row::patient_id, ID_GIVEN_ONCE},
        Column{"label", &Row::label, "VARCHAR"},
        Column{"created_date_milliseconds", &Row::created_date_milliseconds, "BIGINT"},
        Column{"identification_number", &Row::identification_number, "VARCHAR"},
        Column{"physician_name", &Row::physician_name, "VARCHAR"},
        Column{"full_name", &Row::full_name, "VARCHAR"},
        Column{"date_of_birth", &Row::date_of_birth, "DATETIME"},
        Column{"last_viewed_milliseconds", &Row::last_viewed_milliseconds, "BIGINT"},
        Column{"most_recent_import_milliseconds", &Row::most_recent_import_milliseconds, "BIGINT"},
        Column{"count_continuous_sessions", &Row::count_continuous_sessions, "BIGINT"},
        Column{"count_spotcheck_sessions", &Row::count_spotcheck_sessions, "BIGINT"},
    };
};

template <> struct Table<ImportRow> : TableOf<ImportRow> {
    static constexpr const char *name = "download";
    static constexpr std::tuple columns{
        Column{"import_id", &Row::import_id, ID_GIVEN_ONCE},
        Column{"import_date_milliseconds", &Row::import_date_milliseconds, "BIGINT"},
        Column{"start_date_milliseconds", &Row::start_date_milliseconds, "BIGINT"},
        Column{"end_date_milliseconds", &Row::end_date_milliseconds, "BIGINT"},
        Column{"duration_sec", &Row::duration_sec, "BIGINT"},
        Column{"download_directory", &Row::download_directory, "VARCHAR"},
        Column{"count_continuous_sessions", &Row::count_continuous_sessions, "BIGINT"},
        Column{"count_spotcheck_sessions", &Row::count_spotcheck_sessions, "BIGINT"},
        Column{"isFromMigration", &Row::isFromMigration, "BOOLEAN"},
        Column{"isReParsed", &Row::isReParsed, "BOOLEAN"},
        Column{"data_capture_time_milliseconds", &Row::data_capture_time_milliseconds, "BIGINT"},
    };
};

template <> struct Table<ContinuousSessionRow> : TableOf<ContinuousSessionRow> {
    static constexpr const char *name = "continuous_session";
    static constexpr std::tuple columns{
        Column{"continuous_session_id", &Row::continuous_session_id, ID_GIVEN_ONCE},
        Column{"patient_id", &Row::patient_id, "INTEGER REFERENCES patient (patient_id)"},
        Column{"import_id", &Row::import_id, "INTEGER REFERENCES download (import_id)"},
        Column{"start_date_milliseconds", &Row::start_date_milliseconds, "BIGINT"},
        Column{"end_date_milliseconds", &Row::end_date_milliseconds, "BIGINT"},
        Column{"duration_sec", &Row::duration_sec, "BIGINT"},
        Column{"last_viewed_milliseconds", &Row::last_viewed_milliseconds, "BIGINT"},
        Column{"comment", &Row::comment, "VARCHAR"},
        Column{"download_directory", &Row::download_directory, "VARCHAR"},
        Column{"isEmpty", &Row::isEmpty, "BOOLEAN"},
        Column{"isVisible", &Row::isVisible, "BOOLEAN"},
        Column{"isOriginal", &Row::isOriginal, "BOOLEAN"},
    };
};

template <> struct Table<CombinedSession> : TableOf<CombinedSession> {
    static constexpr const char *name = "combined_session";
    static constexpr const char *constraint = ", PRIMARY KEY (combined_session_id, continuous_session_id)";
    static constexpr std::tuple columns{
        Column{"combined_session_id", &Row::combined_session_id,
               "INTEGER NOT NULL REFERENCES continuous_session (continuous_session_id) ON DELETE CASCADE"},
        Column{"continuous_session_id", &Row::continuous_session_id,
               "INTEGER NOT NULL REFERENCES continuous_session (continuous_session_id) ON DELETE CASCADE"},
    };
};

template <> struct Table<SpotCheckRow> : TableOf<SpotCheckRow> {
    static constexpr const char *name = "spot_check";
    static constexpr std::tuple columns{
        Column{"spot_check_id", &Row::spot_check_id, "BIGINT NOT NULL PRIMARY KEY"},
        Column{"patient_id", &Row::patient_id, "INTEGER REFERENCES patient (patient_id)"},
        Column{"import_id", &Row::import_id, "INTEGER REFERENCES download (import_id)"},
        Column{"type", &Row::type, "INTEGER"},
        Column{"download_directory", &Row::download_directory, "VARCHAR"},
        Column{"comment", &Row::comment, "VARCHAR"},
        Column{"spot_check_time_milliseconds", &Row::spot_check_time_milliseconds, "BIGINT"},
    };
};

template <> struct Table<HeldSpotCheckRow> : TableOf<HeldSpotCheckRow> {
    static constexpr const char *name = "held_spot_check";
    static constexpr const char *constraint = ", PRIMARY KEY (import_id, record)";
    static constexpr std::tuple columns{
        Column{"import_id", &Row::import_id, "INTEGER NOT NULL"},
        Column{"record", &Row::record, "INTEGER NOT NULL"},
        Column{"spot_check_id", &Row::spot_check_id, "INTEGER NOT NULL"},
        Column{"spot_check_time_milliseconds", &Row::spot_check_time_milliseconds, "INTEGER NOT NULL"},
    };
};

// The ids are decimal texts in the file. SQLite turns numbers into texts for these columns, in conditions too.
template <> struct Table<YAxisConfigRow> : TableOf<YAxisConfigRow> {
    static constexpr const char *name = "y_axis_config";
    static constexpr std::tuple columns{
        Column{"config_id", &Row::config_id, "INTEGER PRIMARY KEY"},
        Column{"channel_uuid", &Row::channel_uuid, "VARCHAR"},
        Column{"parameter_uuid", &Row::parameter_uuid, "VARCHAR"},
        Column{"current_min_value", &Row::current_min_value, "FLOAT"},
        Column{"current_max_value", &Row::current_max_value, "FLOAT"},
    };
};

template <> struct Table<ModificationRow> : TableOf<ModificationRow> {
    static constexpr const char *name = "modification";
    static constexpr std::tuple columns{
        Column{"modification_id", &Row::modification_id, "INTEGER PRIMARY KEY"},
        Column{"continuous_session_id", &Row::continuous_session_id,
               "INTEGER REFERENCES continuous_session (continuous_session_id)"},
        Column{"start_date_milliseconds", &Row::start_date_milliseconds, "BIGINT"},
        Column{"end_date_milliseconds", &Row::end_date_milliseconds, "BIGINT"},
        Column{"modification_channel_uuid", &Row::modification_channel_uuid, "VARCHAR"},
        Column{"modification_type", &Row::modification_type, "INTEGER"},
    };
};

template <> struct Table<ManualEventRow> : TableOf<ManualEventRow> {
    static constexpr const char *name = "manual_event";
    static constexpr std::tuple columns{
        Column{"manual_event_id", &Row::manual_event_id, ID_GIVEN_ONCE},
        Column{"continuous_session_id", &Row::continuous_session_id,
               "INTEGER REFERENCES continuous_session (continuous_session_id)"},
        Column{"event_id", &Row::event_id, "INTEGER"},
        Column{"event_type_id", &Row::event_type_id, "INTEGER"},
        Column{"event_category_id", &Row::event_category_id, "INTEGER"},
        Column{"event_creation_date_milliseconds", &Row::event_creation_date_milliseconds, "BIGINT"},
        Column{"event_date_milliseconds", &Row::event_date_milliseconds, "BIGINT"},
        Column{"is_user_added", &Row::is_user_added, "BOOLEAN"},
        Column{"is_custom", &Row::is_custom, "BOOLEAN"},
        Column{"event_data", &Row::event_data, "VARCHAR"},
    };
};

template <> struct Table<RegOxConfigRow> : TableOf<RegOxConfigRow> {
    static constexpr const char *name = "regox_config";
    static constexpr std::tuple columns{
        Column{"regox_config_id", &Row::regox_config_id, "INTEGER PRIMARY KEY"},
        Column{"continuous_session_id", &Row::continuous_session_id,
               "INTEGER REFERENCES continuous_session (continuous_session_id)"},
        Column{"sensor_id", &Row::sensor_id, "INTEGER"},
        Column{"base_line_value", &Row::base_line_value, "INTEGER"},
        Column{"auc_limit_value", &Row::auc_limit_value, "INTEGER"},
    };
};

template <> struct Table<CustomEvent> : TableOf<CustomEvent> {
    static constexpr const char *name = "custom_event";
    static constexpr std::tuple columns{
        Column{"custom_event_id", &Row::custom_event_id, ID_GIVEN_ONCE},
        Column{"created_date_milliseconds", &Row::created_date_milliseconds, "BIGINT"},
        Column{"description", &Row::description, "VARCHAR(20)"},
    };
};
// clang-format on
