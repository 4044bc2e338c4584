// Why settings or the data library cannot be used, in the words in which start-up and the settings screens
// tell the user.
#pragma once

#include <QString>
#include <stdexcept>

struct ErrorText {
    const char *title;
    const char *message;
};

// Why a place does not serve as data library.
namespace LibraryProblems {
// clang-format off
inline constexpr ErrorText NOT_FOUND{"LOCATION CANNOT BE FOUND", "The selected location cannot be found.\nPlease change location."};
inline constexpr ErrorText AMONG_ITS_DATA{"ACCESS DENIED", "Invalid location: Selected directory is not empty or cannot be written to"};
inline constexpr ErrorText NO_ACCESS{"ACCESS DENIED", "You don’t have access to selected file location.\nPlease choose a different location."};
inline constexpr ErrorText NO_ACCESS_TO_MOVE{"ACCESS DENIED", "You don’t have access to selected location.\nPlease choose a different location or cancel to keep data at current location."};
inline constexpr ErrorText TOO_SMALL{"INSUFFICIENT STORAGE SIZE", "The selected location doesn’t have enough space.\nPlease change location."};
inline constexpr ErrorText TOO_SMALL_TO_MOVE{"INSUFFICIENT STORAGE SIZE", "The selected location doesn’t have enough space.\nYour data cannot be moved."};
inline constexpr ErrorText IN_USE{"APP DATA LIBRARY USED BY ANOTHER USER", "The selected location cannot be loaded\n because it is being used by another user."};
inline constexpr ErrorText HOLDS_DATA{"DATA ALREADY EXIST", "Data already exists in this location.\n Your data cannot be moved."};
// clang-format on
} // namespace LibraryProblems

struct SettingsError : std::runtime_error {
    explicit SettingsError(const QString &text) : std::runtime_error(text.toStdString()), message(text) {}
    explicit SettingsError(const ErrorText &text)
        : std::runtime_error(text.message), title(QString::fromUtf8(text.title)),
          message(QString::fromUtf8(text.message))
    {}

    QString title; // empty where the user is told elsewhere
    QString message;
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
