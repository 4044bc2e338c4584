/*
 * Drops one index by its name and creates those of a fixed list that the database lacks, all in
 * one transaction. Names and columns are put into the SQL text itself, so they must stay constants
 * of the program. IF NOT EXISTS looks at the name alone: an index that gets other columns here
 * needs a new name too, or existing files keep the former columns.
 */
#include "persistence/Indexes.h"

namespace {

struct Index {
    const char *name;
    // Table and columns, as they follow ON. Their order counts: the first column finds the rows,
    // the second then has them in order of time.
    const char *columns;
};
// clang-format off
constexpr Index INDEXES[] = {
    {"patient_by_label",              "patient (label)"},
    {"download_by_date",              "download (import_date_milliseconds)"},
    {"continuous_session_by_import",  "continuous_session (import_id)"},
    {"continuous_session_by_patient", "continuous_session (patient_id, start_date_milliseconds)"},
    {"spot_check_by_import_and_time", "spot_check (import_id, spot_check_time_milliseconds)"},
    {"spot_check_by_patient",         "spot_check (patient_id, spot_check_time_milliseconds)"},
    {"combined_session_by_part",      "combined_session (continuous_session_id)"},
    {"modification_by_session",       "modification (continuous_session_id)"},
    {"manual_event_by_session",       "manual_event (continuous_session_id)"},
    {"regox_config_by_session",       "regox_config (continuous_session_id)"},
};
// clang-format on

// Of earlier versions; another one does its work.
constexpr const char *FORMER_INDEX = "spot_check_by_import";

} // namespace

void createIndexes(Database &database)
{
    database.transaction([&] {
        database.execute(QStringLiteral("DROP INDEX IF EXISTS ") + QLatin1String(FORMER_INDEX));
        for (const Index &index : INDEXES) {
            database.execute(QStringLiteral("CREATE INDEX IF NOT EXISTS %1 ON %2")
                                 .arg(QLatin1String(index.name), QLatin1String(index.columns)));
        }
    });
}
