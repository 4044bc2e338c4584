// A library as a first start makes it.
#pragma once

#include "foundation/Configuration.h"
#include "persistence/DataLibrary.h"
#include "support/RememberedOverlays.h"

#include <QDir>
#include <QTemporaryDir>

class SettingsFixture {
public:
    SettingsFixture()
    {
        // The library finds its files through APPDATA, so this must come before start(). The
        // variable holds for the whole process: later calls of start() meet the folder of the
        // latest fixture.
        qputenv("APPDATA", QFile::encodeName(in("appdata")));
        library = start();
    }

    // What the next start of the program finds.
    static std::unique_ptr<DataLibrary> start()
    {
        auto started = std::make_unique<DataLibrary>();
        // The settings come first, as they name the folder of the database.
        started->openSettings();
        started->openDatabase();
        return started;
    }

    QString in(const char *name) const { return folder.filePath(QString::fromUtf8(name)); }
    QString newFolder(const char *name) const
    {
        QDir().mkpath(in(name));
        return in(name);
    }

    QTemporaryDir folder;
    RememberedOverlays overlays;
    // Declared last, hence released before the temporary folder is removed.
    std::unique_ptr<DataLibrary> library;
};
