// A data library that is a new database, and the settings of a first start.
#pragma once

#include "persistence/DataLibrary.h"
#include "support/OldDatabase.h"
#include "support/TestAppData.h"

class TestLibrary : TestAppData, public DataLibrary {
public:
    TestLibrary()
    {
        openSettings();
        Database created(folder.filePath(QStringLiteral("a.db")));
        created.openOrCreate();
        database.swap(created);
    }

    QStringList content() const { return allRows(database.path()); }
};
