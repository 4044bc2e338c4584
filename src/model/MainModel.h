// The application model: what all screens work on. `Application` owns the one object and hands every screen
// the parts that it needs. Used from the GUI thread; what a worker needs of it is given to the worker.
#pragma once

#include "model/LoadedTrend.h"
#include "persistence/DataLibrary.h"

struct MainModel {
    DataLibrary library;
    std::optional<qint64> currentImportId;    // the import that is open
    std::shared_ptr<const LoadedTrend> trend; // the last download that was loaded, or null
};
