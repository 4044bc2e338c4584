// A new database in a folder of its own, which goes with it.
#pragma once

#include "persistence/Database.h"

#include <QTemporaryDir>

struct TestDatabaseFolder {
    QTemporaryDir folder;
};

// The folder is the first base, so that it outlives the open database.
class TestDatabase : TestDatabaseFolder, public Database {
public:
    TestDatabase() : Database(folder.filePath(QStringLiteral("a.db"))) { openOrCreate(); }
};
