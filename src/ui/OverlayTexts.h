// Titles and texts of the overlays that ask or tell the user something.
#pragma once

namespace OverlayTexts {
// Holds the wording of overlays as constants, inline so that all files which include them share
// one copy. Some texts are complete, some end in line breaks or a colon because the caller appends
// to them, and some have places such as %1 for QString::arg(). Keep them to ASCII: saveAs() reads
// a title as Latin-1 and a message as UTF-8, which agree only there.
inline constexpr char PATIENT_INFO_TITLE[] = "PATIENT INFO";
inline constexpr char PATIENT_DELETE_TITLE[] = "DELETE PATIENT";
inline constexpr char PATIENT_DELETE_MSG[] = "Removing this patient will render their data as 'unassociated'";
inline constexpr char IMPORTS_DELETE_TITLE[] = "DELETE IMPORT";
// By its text the data itself goes, while deleting a patient only leaves the data without one.
inline constexpr char IMPORTS_DELETE_MSG[] =
    "Removing Import will delete all associated data from the file set.";
// The folders follow.
inline constexpr char IMPORTS_FILES_LEFT_MSG[] =
    "The import was removed, but these files stay: they lie outside\n"
    "the data library, or another program is using them.\n"
    "Delete them yourself when nobody needs them:\n\n";
inline constexpr char TREND_REVERT_TITLE[] = "REVERT DATA";
inline constexpr char TREND_REVERT_MSG[] =
    "Data will be reverted to as it was imported.\nAll edits will be discarded.";
inline constexpr char TREND_COMBINE_TITLE[] = "COMBINE";
// The compiler joins neighbouring literals with nothing between them, so each piece has to bring
// its own space or line break.
inline constexpr char TREND_COMBINE_MSG[] = "Selected sessions will be combined into one session.\n"
                                            "Unless they are all from the same patient, \n"
                                            "any patient association will be removed.";
inline constexpr char TREND_UNCOMBINE_TITLE[] = "UN-COMBINE";
// Here the patient is lost in any case; combining keeps the association when all sessions share
// one patient.
inline constexpr char TREND_UNCOMBINE_MSG[] = "Selected session will be separated into original sessions.\n"
                                              "Any patient association will be removed.";
// Which ones follows.
inline constexpr char TREND_EDITS_DISCARDED_MSG[] = "\n\nThese edits will be discarded: ";
// Begins with a blank line because it is appended to another text, and ends in a line break so
// that the events start on a line of their own.
inline constexpr char TREND_EVENTS_HIDDEN_MSG[] =
    "\n\nThese events lie between the original sessions,\nand are shown only while those are combined:\n";
inline constexpr char TREND_ASSOCIATE_TITLE[] = "ASSOCIATE DATA";
inline constexpr char TREND_ASSOCIATE_MSG[] = "";
// Serves two messages: the first needs the label put in, the second has no place for an argument.
inline constexpr char TREND_UNASSOCIATE_TITLE[] = "UN-ASSOCIATE DATA";
// %1 is the patient's label.
inline constexpr char TREND_UNASSOCIATE_PATIENT_MSG[] =
    "Data is currently associated to patient %1.\n\n\n"
    "After unassociating,\ndata has to be associated to another patient in order to be accessible.";
inline constexpr char TREND_UNASSOCIATE_NO_PATIENT_MSG[] = "Data is not associated to any patient.";
// saveAs() puts in the bare file name: for /a/b/x.pdf the user reads "There is already a file
// x.pdf."
inline constexpr char REPLACE_FILE_TITLE[] = "REPLACE FILE";
// %1 is its name.
inline constexpr char REPLACE_FILE_MSG[] = "There is already a file %1.\nIt will be replaced.";
// Each call of QString::arg() fills the lowest number left, so chained calls must pass length,
// rows and size in this order. The rows are counted in millions: 3,000,000 go in as 3.
inline constexpr char LARGE_EXPORT_TITLE[] = "LARGE EXPORT";
// How long the recording is, and the rows and the size of its file.
inline constexpr char LARGE_EXPORT_MSG[] = "The recording covers %1, most of them without data.\n"
                                           "The file would have %2 million rows and need about %3.\n\n"
                                           "To export less, cancel and crop the recording.";
inline constexpr char TREND_VIEW_ERROR_MSG[] = "Unable to view Trend Session";
// Stands over two messages: the first ends in a blank line for the list that is appended, the
// second is complete.
inline constexpr char EXIT_TITLE[] = "EXIT";
// The comments follow.
inline constexpr char EXIT_COMMENT_MSG[] =
    "This could not be stored, and is lost when the program ends now:\n\n";
inline constexpr char EXIT_EDIT_MSG[] =
    "Edit mode is open. Its steps were not accepted yet, and are lost when the program ends now.";
inline constexpr char APP_INIT_ERROR_MSG[] = "Unhandled error.  Unable to launch Ostrana Nelvar.";
// The first line repeats APP_INIT_ERROR_MSG word for word, so a change there belongs here too.
inline constexpr char DB_INIT_ERROR_MSG[] =
    "Unhandled error.  Unable to launch Ostrana Nelvar.\nUnable to initialize Database.";
} // namespace OverlayTexts
