// Writes what the program's former generation left behind: its database and its settings.
#pragma once

#include <QStringList>
#include <vector>

struct FormerPatientRow {
    int patient_id;
    QString full_name;
    double creation_date_milliseconds = 1400000000000;
    QString identification_number{};
};

struct FormerRecordingRow {
    int oximetry_data_id;
    int patient_id;
    QString filesystem_directory_path;
    double full_start_date_milliseconds;
    double full_end_date_milliseconds;
    double trimmed_start_date_milliseconds = full_start_date_milliseconds;
    double trimmed_end_date_milliseconds = full_end_date_milliseconds;
    QString comment{};
};

struct FormerEventRow {
    int oximetry_data_id;
    int event_type_id;
    int event_category_id;
    int event_id;
    double timeMs;
};

struct FormerContent {
    int schema_version = 6;
    std::vector<FormerPatientRow> patients{};
    std::vector<FormerRecordingRow> recordings{};
    std::vector<FormerEventRow> events{};
    QStringList changes{}; // statements for what the rows above cannot say
};
void writeFormerDatabase(const QString &path, const FormerContent &content);

// An "app_settings.sol" that names the folder of database and downloads.
void writeFormerSettings(const QString &path, const QString &dataStorageLocation);
