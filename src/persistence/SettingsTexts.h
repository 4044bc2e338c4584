// What settings screens and start-up tell the user: questions and results, reasons why a place does not serve
// as data library, and the titles above them.
#pragma once

namespace AppSettingMsgConstants {
// clang-format off
inline constexpr const char *ConfirmNewDatabase = "Selected file location doesn’t have data. Create new location here?";
inline constexpr const char *ConfirmChangeDataMsg = "This process may take a while. Please wait after clicking OK.";
inline constexpr const char *ConfirmMovingDataMsg = "Moving data to new location may take a while.\nPlease wait after clicking OK.";
// Word for word the message of LibraryProblems::AMONG_ITS_DATA. Other texts below have such a twin
// there too, and a change to one side alone leaves two wordings for one reason.
inline constexpr const char *InvalidDirectorySelectedMsg = "Invalid location: Selected directory is not empty or cannot be written to";
// Speaks of the library in use at present, not of a place just selected, and has no twin in
// LibraryProblems.
inline constexpr const char *AccessDeniedMsg = "You don't have access to current data location.\nPlease change location.";
// The ’ is not ASCII, so the bytes have to be decoded as UTF-8, as SettingsError does with
// QString::fromUtf8(). Read as Latin-1 it would turn into several wrong characters.
inline constexpr const char *InsufficientStorageSize = "The selected location doesn’t have enough space.\nPlease change location.";
inline constexpr const char *InsufficientStorageSize_DataMove = "The selected location doesn’t have enough space.\nYour data cannot be moved.";
inline constexpr const char *LocationCannotBeFoundMsg = "The selected location cannot be found.\nPlease change location.";
inline constexpr const char *FileBeingUsedOtherUser = "The selected location cannot be loaded\n because it is being used by another user.";
inline constexpr const char *DataAlreadyExist = "Data already exists in this location.\n Your data cannot be moved.";
inline constexpr const char *InsufficientUserAccessMsg = "You don’t have access to selected file location.\nPlease choose a different location.";
inline constexpr const char *InsufficientUserAccessMsg_DataMove = "You don’t have access to selected location.\nPlease choose a different location or cancel to keep data at current location.";
// clang-format on
} // namespace AppSettingMsgConstants

namespace AppSettingStatusConstants {
// One title for several reasons: LibraryProblems puts the same words above AMONG_ITS_DATA,
// NO_ACCESS and NO_ACCESS_TO_MOVE, so only the message tells them apart.
inline constexpr const char *AccessDeniedStatus = "ACCESS DENIED";
inline constexpr const char *LocationCannotBeFound = "LOCATION CANNOT BE FOUND";
inline constexpr const char *InsufficientStorageSizeStatus = "INSUFFICIENT STORAGE SIZE";
inline constexpr const char *FileBeingUsedOtherUserStatus = "APP DATA LIBRARY USED BY ANOTHER USER";
inline constexpr const char *DataAlreadyExistStatus = "DATA ALREADY EXIST";
} // namespace AppSettingStatusConstants
