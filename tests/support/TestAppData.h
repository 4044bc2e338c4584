// A place of its own for all that the program keeps for a user, his settings first.
#pragma once

#include <QFile>
#include <QTemporaryDir>

struct TestAppData {
    TestAppData() { qputenv("APPDATA", QFile::encodeName(folder.path())); }
    QTemporaryDir folder;
};
