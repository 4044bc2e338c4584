// The application model over a library as a first start makes it, in a folder of its own.
#pragma once

#include "model/MainModel.h"
#include "support/TestAppData.h"

class TestModel : public TestAppData, public MainModel {
public:
    TestModel()
    {
        library.openSettings();
        library.openDatabase();
    }
};
