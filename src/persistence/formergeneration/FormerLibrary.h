// Where the program's former generation kept its database and downloads, and how the first start makes that
// place its own.
#pragma once

#include "persistence/Settings.h"

struct FormerLibrary {
    QString path; // the folder
    bool hasSettings = false;
    bool isReachable = true; // false: the settings cannot be read, or name a folder that is not there
};

FormerLibrary findFormerLibrary();

// Its downloads; empty when there are none.
QString findFormerDataTransfers(const FormerLibrary &library);

// Moves the data library of a first start beside the former downloads, and goes on with these. When this
// answers with true, settings and folders have to be initialised again before the database is opened. Happens
// once.
bool takeOverFormerPaths(SettingsStore &settings);
