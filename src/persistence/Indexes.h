// What SQLite needs to answer the repositories without reading whole tables. Indexes are no part of the
// schema's version: they are made wherever they are missing, and programs that do not know them keep them up
// to date.
#pragma once

#include "persistence/Database.h"

// For a file whose tables are at the current version.
void createIndexes(Database &database);
