// What is fixed for the whole program: where its data lies, what this release offers, and its name and
// version.
#pragma once

#include "foundation/LabelledEnum.h"

// The environment variable APPDATA moves these on every system. Asking for a path creates nothing.
QString appDataDir();        // settings, logs and, until the user chooses another place, the data library
QString appProgramDataDir(); // on Windows the machine-wide one, whatever APPDATA says
QString appLogDir();
QString appConfigDir();
QString userAppSettingsFilePath();
QString formerAppDataDir(); // what the former generation of the product left

// Makes one of these folders and those around it. A new "com.ostrana.nelvar" is for its owner alone, unless
// APPDATA names its place: then whoever did so decides who reads it.
bool makeProgramFolder(const QString &path);

// Inside a data library.
inline constexpr const char *RELATIVE_LOCAL_DB_PATH = "ostrana_pellum.db";
inline constexpr const char *RELATIVE_DATA_TRANSFERS_PATH = "data_transfers";
inline constexpr const char *RELATIVE_REPORT_CONFIG_DIR_PATH = "config/report_configuration_set";

// The log is off for users; developers switch it on with the environment variable NELVAR_LOG=1.
bool isLoggingEnabled();

inline constexpr bool FF_OLD_DATA_MIGRATION_ENABLED = true;
inline constexpr bool FF_SPOT_CHECK_REPORTS_ENABLED = true;
inline constexpr bool FF_INTERNAL_USE_ONLY = false; // shows a watermark over the main window

// As the log lists them.
struct FeatureFlag {
    const char *key;
    bool enabled;
};
inline constexpr FeatureFlag FEATURE_FLAGS[] = {
    {"FF_OLD_DATA_MIGRATION_ENABLED", FF_OLD_DATA_MIGRATION_ENABLED},
    {"FF_SPOT_CHECK_REPORTS_ENABLED", FF_SPOT_CHECK_REPORTS_ENABLED},
    {"FF_APP_INTERNAL_USE_ONLY", FF_INTERNAL_USE_ONLY},
};

namespace OstranaNelvarConstants {
inline constexpr const char *appTitle = "Ostrana Nelvar";
inline constexpr const char *appVersion = "V3025";
inline constexpr const char *buildNumber = "028";
} // namespace OstranaNelvarConstants
