// A data library that is a new database and nothing else.
#pragma once

#include "persistence/DataLibrary.h"
#include "support/OldDatabase.h"
#include "support/TestDatabase.h"

class TestLibrary : TestDatabaseFolder, public DataLibrary {
public:
    TestLibrary()
    {
        Database created(folder.filePath(QStringLiteral("a.db")));
        created.openOrCreate();
        database.swap(created);
    }

    QStringList content() const { return allRows(database.path()); }
};
