// How the tables of the local database changed from version to version.
#pragma once

#include "persistence/Database.h"

inline constexpr int DATABASE_SCHEMA_VERSION = 12;

// The stored version; nothing when the file has none.
std::optional<int> getDatabaseVersionInfo(DatabaseManager &database);

// To the current version, in one transaction. Refuses files that are newer or another program's, before it
// changes anything. Throws DatabaseError.
void upgradeDatabaseSchema(DatabaseManager &database);
