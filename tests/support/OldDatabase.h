// Writes local databases as other versions of this program left them, and looks into any SQLite file without
// the program's own code.
#pragma once

#include <QStringList>

// `version` is 7 or later, also one that is still to come. The tables are empty but for what the
// statements put in: "INSERT INTO patient (first_name) VALUES ('Ada')".
void writeOldDatabase(const QString &path, int version, const QStringList &statements = {});

// The rows, with their values joined by "|": "1|Ada|NULL".
QStringList runSql(const QString &path, const QString &statement);

// Of all tables.
QStringList allRows(const QString &path);
