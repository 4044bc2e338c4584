// Copies the patients, recordings and manual events of the program's former generation into the data library.
#pragma once

#include "persistence/Database.h"
#include "persistence/formergeneration/FormerLibrary.h"

struct UnexpectedSchemaError : std::runtime_error {
    UnexpectedSchemaError(const std::string &reason, std::vector<int> expected, qint64 actual)
        : std::runtime_error(reason), expectedVersions(std::move(expected)), actualVersion(actual)
    {}

    std::vector<int> expectedVersions;
    qint64 actualVersion;
};

// Everything arrives or nothing. The former database stays as it was and is renamed to ".bak" at the end.
// Does nothing when there is none to copy; throws when it cannot be found or holds what cannot be copied.
void migrateData(const FormerLibrary &former, Database &database);

// For each start, once the library is open. The next start tries again what failed. Answers with the folder
// of such data when the user is to hear of it: each time, but only once of a folder that is not there.
QString runDataMigration(SettingsStore &settings, Database &database);
