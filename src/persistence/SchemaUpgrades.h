// Migrations: how the tables of the local database changed from version to version.
#pragma once

#include "persistence/Database.h"

inline constexpr int DATABASE_SCHEMA_VERSION = 12;

// The stored version; nothing when the file has none.
std::optional<int> getDatabaseVersionInfo(Database &database);

// To the current version, in one transaction; an empty file gets all tables. Files that are newer or another
// program's are left as they are, for verifyDatabaseSchemaVersion() to refuse. Throws DatabaseError.
void upgradeDatabaseSchema(Database &database);

// For a file at the current version. Earlier releases made its tables so that the id of a deleted row is
// given again; they are made anew, with all that they hold. Earlier releases go on using them. When it cannot
// be done now, the next start tries again.
void giveIdsOnce(Database &database);

// Back to the tables of an earlier version, for developers. What they have no place for is lost.
void downgradeDatabaseSchema(Database &database, int targetVersion);

// Throws DatabaseError unless the file is at the current version.
void verifyDatabaseSchemaVersion(Database &database);
