// What tests of the data library start from: one with recordings, a spot check and report configurations.
#pragma once

#include "foundation/FileHelper.h"
#include "persistence/LibraryMove.h"

#include <QStorageInfo>
#include <QtTest>
#include <future>

inline constexpr int IMPORTS = 3;

// In memory where there is room: hundreds of moves wait for the disk otherwise.
inline const QString FOLDER_PATTERN =
    (QStorageInfo(QStringLiteral("/dev/shm")).bytesAvailable() > 1'000'000'000 ? QStringLiteral("/dev/shm")
                                                                               : QDir::tempPath()) +
    QStringLiteral("/nelvar-XXXXXX");

// What the user sees of a library: imports and spot checks that open, and the report configurations.
inline bool isWhole(DataLibrary &library)
{
    const auto opens = [&](const QString &stored, qint64 importId) {
        return readBytesFromFile(library.placeOfDownload(stored) + QStringLiteral("/trend.prn")) ==
               QByteArray::number(importId);
    };
    const auto imports = library.database.getAllItems<ImportRow>();
    const auto checks = library.database.getAllItems<SpotCheckRow>();
    const QString reports = *library.settings.getSetting(Settings::REPORT_CONFIG_DIR_PATH);
    return imports.size() == IMPORTS && checks.size() == 1 && opens(checks.front().download_directory, 1) &&
           std::all_of(imports.begin(), imports.end(),
                       [&](const ImportRow &row) { return opens(row.download_directory, row.import_id); }) &&
           readBytesFromFile(reports + QStringLiteral("/set")) == "reports";
}

inline void start(DataLibrary &library)
{
    library.openSettings();
    library.openDatabase();
}

inline QString folderOf(const DataLibrary &library)
{
    return *library.settings.getSetting(Settings::LIBRARY_FOLDER);
}

// As the settings screen does.
inline void finish(LibraryMove &move, DataLibrary &library)
{
    library.database.releaseFile();
    std::async(std::launch::async, [&] { move.finish(); }).get();
    library.goOnWith(libraryPaths(folderOf(library)));
}

inline void move(DataLibrary &library, const QString &folder)
{
    LibraryMove move(library, folder);
    std::async(std::launch::async, [&] { move.copy(); }).get();
    finish(move, library);
}

class LibraryTest : public QObject {
protected:
    // A library at the place that a first start gives it. One recording lies elsewhere, in a folder with the
    // name of another one.
    void begin()
    {
        m_folder = std::make_unique<QTemporaryDir>(FOLDER_PATTERN);
        qputenv("APPDATA", QFile::encodeName(in("appdata")));
        for (const QString &name : {QStringLiteral("new"), QStringLiteral("other")})
            QVERIFY(QDir(m_folder->path()).mkdir(name));

        DataLibrary library;
        start(library);
        const QString downloads = *library.settings.getSetting(Settings::DATA_TRANSFERS_PATH);
        for (int i = 0; i < IMPORTS; ++i) {
            const QString folder =
                i < 2 ? QStringLiteral("%1/Müller %2").arg(downloads).arg(i) : in("outside/Müller 1");
            const ImportRow import = library.importRepo.createImport({.download_directory = folder});
            writeBytesToFile(folder + QStringLiteral("/trend.prn"), QByteArray::number(import.import_id));
            if (i == 0)
                library.spotCheckRepo.createSpotCheckSession(
                    {.spot_check_id = 1, .download_directory = folder});
        }
        writeBytesToFile(*library.settings.getSetting(Settings::REPORT_CONFIG_DIR_PATH) +
                             QStringLiteral("/set"),
                         "reports");
        QVERIFY(isWhole(library));
    }

    QString in(const char *path) const { return m_folder->filePath(QString::fromUtf8(path)); }

    std::unique_ptr<QTemporaryDir> m_folder;
};
