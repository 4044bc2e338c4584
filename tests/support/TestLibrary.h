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
        created.initDB();
        database.swap(created);
    }

    // All rows of all tables.
    QStringList content() const
    {
        QStringList rows;
        for (const QString &table :
             runSql(database.path(), QStringLiteral("SELECT name FROM sqlite_master WHERE type = 'table'")))
            rows += runSql(database.path(), QStringLiteral("SELECT * FROM ") + table);
        return rows;
    }
};
