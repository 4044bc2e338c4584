// The application model over a library as a first start makes it, in a folder of its own.
#pragma once

#include "model/MainModel.h"

#include <QFile>
#include <QTemporaryDir>

struct TestAppData {
    TestAppData() { qputenv("APPDATA", QFile::encodeName(folder.path())); }
    QTemporaryDir folder;
};

class TestModel : public TestAppData, public MainModel {
public:
    TestModel()
    {
        library.openSettings();
        library.openDatabase();
    }
};
