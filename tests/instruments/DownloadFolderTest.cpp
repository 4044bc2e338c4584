/*
 * Checks that each download gets a folder of its own, that file names and archive members cannot
 * lead out of it, and that a bad archive ends in a FileError. Each test starts in init() with a
 * new temporary library that holds the folder 1000. Names and archives come as rows of data, and
 * one test body per table writes them through DownloadFolder and then lists the whole tree, so
 * that a stray file is noticed wherever it lands. The archives are built in memory, and some have
 * their bytes altered afterwards.
 */
#include "instruments/DownloadFolder.h"
#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "instruments/ProtocolError.h"
#include "support/ZipArchive.h"

#include <QtTest>
#include <optional>

namespace {

// Changes only what the directory of the archive announces.
QByteArray withAnnouncedSizes(QByteArray archive, quint32 size)
{
    // Counted from the signature of an entry in the central directory of a ZIP file, where the
    // uncompressed size stands. Local headers have another signature and keep their sizes.
    constexpr int SIZE_POSITION = 24;
    // Each round goes on behind the signature just found, or it would find the same one again.
    // indexOf() gives -1 after the last entry and ends the loop.
    for (int entry = 0; (entry = archive.indexOf("PK\x01\x02", entry)) >= 0; entry += SIZE_POSITION)
        qToLittleEndian(size, archive.data() + entry + SIZE_POSITION);
    return archive;
}

void writeFile(const DownloadFolder &folder, const char *name, const QByteArray &bytes)
{
    IncomingFile file = folder.newFile(QString::fromLatin1(name));
    file.append({reinterpret_cast<const uchar *>(bytes.constData()), static_cast<size_t>(bytes.size())});
    file.finish();
}

// Lists folders as well as files, hidden ones too. The order of QDirIterator is not defined, hence
// the sorting.
QStringList filesBelow(const QString &folder)
{
    QStringList files;
    QDirIterator all(folder, QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot,
                     QDirIterator::Subdirectories);
    while (all.hasNext())
        files.append(QDir(folder).relativeFilePath(all.next()));
    files.sort();
    return files;
}

} // namespace

class DownloadFolderTest : public QObject {
    Q_OBJECT

    std::optional<QTemporaryDir> library;
    // Declared after the library, so that it is destroyed before the directory is removed.
    std::optional<DownloadFolder> folder;

private slots:
    void init()
    {
        library.emplace();
        folder.emplace(library->path());
        folder->create(1000);
    }

    void neverSharesAFolder()
    {
        // The second create() must change nothing: if it made a folder of its own, the name would
        // begin with 2000.
        const auto nextName = [this] {
            DownloadFolder next(library->path());
            next.create(1000);
            next.create(2000);
            return QDir(library->path()).relativeFilePath(next.path());
        };
        QCOMPARE(folder->path(), library->filePath(QStringLiteral("1000")));
        QCOMPARE(nextName(), QStringLiteral("1000_1"));
        QCOMPARE(nextName(), QStringLiteral("1000_2"));
        QVERIFY(QDir(library->path()).rmdir(QStringLiteral("1000_1")));
        // 1000_1 is free again but 1000_2 exists. The number goes on from the highest one, so the
        // gap is not filled.
        QCOMPARE(nextName(), QStringLiteral("1000_3"));
        QVERIFY_EXCEPTION_THROWN(DownloadFolder(library->filePath(QStringLiteral("none"))).create(),
                                 FileError);
    }

    void keepsFilesInside_data()
    {
        QTest::addColumn<QString>("name");
        QTest::addColumn<QString>("written"); // empty: refused
        QTest::newRow("plain") << "Trend.zip"
                               << "Trend.zip";
        QTest::newRow("upwards") << "../../evil.zip"
                                 << "evil.zip";
        QTest::newRow("absolute") << "/tmp/evil.zip"
                                  << "evil.zip";
        QTest::newRow("Windows") << "C:\\Windows\\..\\evil.zip"
                                 << "evil.zip";
        QTest::newRow("device-like") << "Console.zip"
                                     << "Console.zip";
        // Refused are names with nothing left behind the last separator, dots alone, a colon, a
        // control character, and the device names of Windows in any case, with an extension or a
        // space. Console.zip above only begins like one.
        for (const char *name : {"", "a/", "..", "..\\..", ". .", "a:b", "a\nb", "NUL", "con.zip", "Com1 .x"})
            QTest::newRow(qPrintable(QStringLiteral("'%1'").arg(QLatin1String(name)))) << name << "";
    }
    void keepsFilesInside()
    {
        QFETCH(QString, name);
        QFETCH(QString, written);
        try {
            // The number is the position of the piece and must equal the size so far: "12" at 0,
            // then "3" at 2. The file is then 3 bytes long, so another piece at 2 is refused.
            folder->appendToFile(name, 0, "12");
            folder->appendToFile(name, 2, "3");
            QVERIFY_EXCEPTION_THROWN(folder->appendToFile(name, 2, "4"), FileError); // of another's file
            QCOMPARE(readBytesFromFile(folder->path() + QLatin1Char('/') + written), QByteArray("123"));
            // A new file under the same name replaces the old content and does not extend it.
            writeFile(*folder, qPrintable(name), "4");
            QCOMPARE(readBytesFromFile(folder->path() + QLatin1Char('/') + written), QByteArray("4"));
        } catch (const ProtocolError &error) {
            QCOMPARE(error.kind, ProtocolErrorKind::TransferInterruptedError);
            // Only rows meant to be refused may end up here; a good name that throws fails on this
            // line.
            QCOMPARE(written, QString());
        }
        QCOMPARE(filesBelow(folder->path()), written.isEmpty() ? QStringList() : QStringList(written));
        // The folder 1000 alone, or the folder and its one file.
        QCOMPARE(filesBelow(library->path()).size(), written.isEmpty() ? 1 : 2);
    }

#ifdef Q_OS_LINUX
    void tellsAFullDisk()
    {
        // Linux answers every write to /dev/full as a disk without space does.
        QVERIFY(QFile::link(QStringLiteral("/dev/full"), folder->path() + QStringLiteral("/trend.prn")));
        QVERIFY_EXCEPTION_THROWN(folder->appendToFile(QStringLiteral("trend.prn"), 0, "1"), FileError);
    }
#endif

    void unpacksBesideTheArchive()
    {
        const QByteArray large(1'000'000, 'x');
        writeFile(*folder, "Trend.1.zip",
                  zipArchive({{"/./InfoTrend.dat"},
                              {"log 12:30"},
                              {"10101000//"},
                              {"10101000/80200100.dat", large},
                              {"a\\b\\empty", ""}}));
        // The target is the name up to its first dot, so Trend.1.zip goes to Trend. Leading
        // slashes and dots are dropped, backslashes separate folders, and the colon in "log 12:30"
        // becomes an underscore.
        folder->unzipTrendFile(QStringLiteral("Trend.1.zip"));
        QCOMPARE(
            filesBelow(folder->path()).join(QLatin1Char(' ')),
            QStringLiteral("Trend Trend.1.zip Trend/10101000 Trend/10101000/80200100.dat Trend/InfoTrend.dat "
                           "Trend/a Trend/a/b Trend/a/b/empty Trend/log 12_30"));
        QCOMPARE(readBytesFromFile(folder->path() + QStringLiteral("/Trend/10101000/80200100.dat")), large);
    }

    void refusesHostileArchives_data()
    {
        QTest::addColumn<QByteArray>("archive");
        const auto row = [](const char *name, const std::vector<ZipMember> &members) {
            QTest::newRow(name) << zipArchive(members);
        };
        row("upwards", {{"good"}, {"../evil"}});
        row("upwards later", {{"a/../../evil"}});
        row("folder", {{"../evil/"}});
        row("Windows", {{"a\\..\\..\\evil"}});
        row("device", {{"a/NUL.dat"}});
        // The first member is a link to the parent folder and the second one would be written
        // through it.
        row("link", {{"link", "..", true}, {"link/evil"}});

        const QByteArray good = zipArchive({{"good", QByteArray(1'000'000, 'x')}});
        // Announces 1000 bytes and holds a million, so the limit has to work while the data are
        // unpacked.
        QTest::newRow("more than announced") << withAnnouncedSizes(good, 1000);
        // An end record without a comment is 22 bytes long.
        QTest::newRow("many ends") << good + good.right(22).repeated(100); // libzip would look at each
        std::vector<ZipMember> many;
        for (int i = 0; i < 10'000; ++i)
            many.push_back({QByteArray::number(i), ""});
        // 10,000 members of 4,000,000,000 bytes each make 40 TB, though each size fits into 32
        // bits. The number of members is still allowed here; the next row goes one beyond it.
        QTest::newRow("40 TB") << withAnnouncedSizes(zipArchive(many), 4'000'000'000);
        many.push_back({"one more", ""});
        row("too many members", many);
        QTest::newRow("cut") << good.left(good.size() - 1);
        QTest::newRow("empty") << QByteArray();
        QByteArray damaged = zipArchive({{"good"}});
        // The replacement has the same length, so only the checksum no longer fits.
        QTest::newRow("checksum") << damaged.replace("content", "c0ntent");
    }
    void refusesHostileArchives()
    {
        QFETCH(QByteArray, archive);
        writeFile(*folder, "Trend.zip", archive);
        QVERIFY_EXCEPTION_THROWN(folder->unzipTrendFile(QStringLiteral("Trend.zip")), FileError);
        // What a refused archive may leave behind; everything called evil is missing from the
        // list.
        const QString mayBeThere = QStringLiteral("1000 1000/Trend.zip 1000/Trend 1000/Trend/good");
        for (const QString &file : filesBelow(library->path()))
            QVERIFY2(mayBeThere.split(QLatin1Char(' ')).contains(file), qPrintable(file));
        QVERIFY(treeSizeBytes(folder->path() + QStringLiteral("/Trend/good")) < 100'000);
    }

    // After a stop a small archive is still unpacked, while one that announces 500 MB is given up.
    void aStopLeavesTimeForATrend()
    {
        std::stop_source stop;
        DownloadFolder stopped(library->path(), stop.get_token());
        stopped.create(2000);
        writeFile(stopped, "Trend.zip", zipArchive({{"good"}}));
        writeFile(stopped, "Huge.zip", withAnnouncedSizes(zipArchive({{"good"}}), 500'000'000));
        stop.request_stop();
        stopped.unzipTrendFile(QStringLiteral("Trend.zip"));
        QCOMPARE(readBytesFromFile(stopped.path() + QStringLiteral("/Trend/good")), QByteArray("content"));
        try {
            stopped.unzipTrendFile(QStringLiteral("Huge.zip"));
            QFAIL("unpacked");
        } catch (const FileError &error) {
            // An archive refused for its content throws a FileError too; only the text tells the
            // two apart.
            QVERIFY2(QByteArray(error.what()).contains("canceled"), error.what());
        }
    }
};

QTEST_GUILESS_MAIN(DownloadFolderTest)
#include "DownloadFolderTest.moc"
