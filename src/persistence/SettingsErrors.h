// Why settings or the data library cannot be used. Start-up and the settings screens show the message, and
// the status as its title.
#pragma once

#include <QString>
#include <stdexcept>

struct SettingsError : std::runtime_error {
    explicit SettingsError(const QString &text, QString title = {})
        : std::runtime_error(text.toStdString()), message(text), status(std::move(title))
    {}

    QString message;
    QString status;
};

// The settings file, or a proposed place for the library, cannot be written.
struct AppDataPermissionsError : SettingsError {
    using SettingsError::SettingsError;
};
// A setting cannot be read or written for another reason.
struct AppSettingsPersistenceError : SettingsError {
    using SettingsError::SettingsError;
};
// The program's own directories or its settings file cannot be made.
struct SystemAppDataPermissionsError : SettingsError {
    using SettingsError::SettingsError;
};
struct AppDataInsufficientStorageSize : SettingsError {
    using SettingsError::SettingsError;
};
// Another process works with the database of the proposed library.
struct AppDataFileBeingUsed : SettingsError {
    using SettingsError::SettingsError;
};
// The place of the library does not exist, or lies among data that moves or is deleted.
struct AppDataInsufficientDataLibraryLocation : SettingsError {
    using SettingsError::SettingsError;
};
// The library's database, downloads or report configurations cannot be written.
struct DataLibraryPermissionsError : SettingsError {
    using SettingsError::SettingsError;
};
// The target of a move holds data already.
struct DataAlreadyExist : SettingsError {
    using SettingsError::SettingsError;
};
