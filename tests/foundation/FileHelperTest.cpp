/*
 * Tries the file helpers on a real file system: names, writability, locks, sizes, free space,
 * reading and presence. Each test that needs files makes temporary folders of its own, which go
 * when it returns, so the tests share no state and may run in any order. Files are made through
 * write(), which ends the whole run when it fails, so no check judges a file that was never made.
 */
#include "foundation/FileHelper.h"
#include "foundation/FileError.h"

#include <QtTest>
#include <limits>

#ifdef Q_OS_LINUX
#include <fcntl.h>
#endif

class FileHelperTest : public QObject {
    Q_OBJECT

private slots:
    void fileNamesSuitWindows()
    {
        // A colon and a slash side by side leave one dash, not two, while the star leaves nothing.
        QCOMPARE(validFileName(QStringLiteral("a:/b*c")), QStringLiteral("a-bc"));
        // Control characters such as \n and \t vanish without a space in their place, so "Ro\nom"
        // reads "Room"; a single slash or colon becomes a dash, as in 10-32.
        QCOMPARE(validFileName(QStringLiteral("\\Ro\nom <1>|\"?\" 3/5/24 10:32\t")),
                 QStringLiteral("-Room 1 3-5-24 10-32"));
    }

    void askingWhetherAPlaceIsWritableChangesNothing()
    {
        const QTemporaryDir folder;
        const QString userFile = write(folder, "testfile", "mine");
        QVERIFY(isWritable(folder.path()));
        QVERIFY(isWritable(userFile));
        // A file that does not exist yet counts as writable when its folder would take it; a
        // missing folder, as in the next check, does not.
        QVERIFY(isWritable(folder.filePath(QStringLiteral("new file"))));
        QVERIFY(!isWritable(folder.filePath(QStringLiteral("no such folder/new file"))));
        QVERIFY(!isWritable(userFile + QStringLiteral("/below a file")));
        QVERIFY(!isWritable({}));

        // A probe that opened the file for writing could have emptied it, and one that tried the
        // new name could have left a file behind. Content and listing, hidden entries included,
        // show that neither happened.
        QCOMPARE(readBytesFromFile(userFile), QByteArray("mine"));
        QCOMPARE(QDir(folder.path()).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot),
                 QStringList(QStringLiteral("testfile")));
    }

    void readOnlyPlacesAreNotWritable()
    {
        const QTemporaryDir folder;
        const QString file = write(folder, "settings", "");
        QFile::setPermissions(file, QFile::ReadOwner);
        QFile::setPermissions(folder.path(), QFile::ReadOwner | QFile::ExeOwner);
        // Permissions do not bind every user, root for one, so a real attempt to create a file
        // tells whether the answers below mean anything.
        const bool isBound = !QFile(folder.filePath(QStringLiteral("other"))).open(QIODevice::WriteOnly);
        const bool isAnyWritable = isWritable(file) || isWritable(folder.path());
        // The answers are taken before this line and judged after it: QSKIP and a failed QVERIFY
        // both leave the test, and a folder still without write permission could not be emptied by
        // QTemporaryDir.
        QFile::setPermissions(folder.path(), QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        if (!isBound)
            QSKIP("This user may write everywhere");
        QVERIFY(!isAnyWritable);
    }

    void aFileInUseIsTold()
    {
        const QTemporaryDir folder;
        const QString path = write(folder, "library.db", "data");
        QVERIFY(!isInUseElsewhere(path));
        QVERIFY(!isInUseElsewhere(folder.filePath(QStringLiteral("missing.db"))));

        QFile user(path);
        QVERIFY(user.open(QIODevice::ReadWrite));
#ifdef Q_OS_LINUX
        struct flock lock {}; // this kind of lock counts as another process's even within this one
        // A shared lock is enough to count as use. The zeroed fields matter: start 0 and length 0
        // cover the whole file, and l_pid has to be 0 for F_OFD_SETLK.
        lock.l_type = F_RDLCK;
        QCOMPARE(fcntl(user.handle(), F_OFD_SETLK, &lock), 0);
#endif
        QVERIFY(isInUseElsewhere(path));
        // Closing the only handle releases the lock as well, so the file is free again without an
        // explicit unlock.
        user.close();
        QVERIFY(!isInUseElsewhere(path));
    }

    void sizesCountEachFileOnceAndNoLinks()
    {
        const QTemporaryDir elsewhere;
        const QString large = write(elsewhere, "large", QByteArray(1000, 'x'));

        const QTemporaryDir folder;
        QVERIFY(isEmptyDir(folder.path()));
        // A name with a leading dot is hidden on Unix, and such a file must still keep the folder
        // from passing as empty.
        write(folder, ".hidden", "12");
        QVERIFY(!isEmptyDir(folder.path()));
        QVERIFY(QDir(folder.path()).mkpath(QStringLiteral(".a/b")));
        write(folder, ".a/b/file", "345");
        // Both links lead to the 1000 bytes in the other folder, once directly and once through a
        // folder.
        QFile::link(large, folder.filePath(QStringLiteral("file.lnk")));
        QFile::link(elsewhere.path(), folder.filePath(QStringLiteral("folder.lnk")));

        // The 2 bytes of .hidden and the 3 of .a/b/file make 5; following either link would add
        // 1000.
        QCOMPARE(treeSizeBytes(folder.path()), 5);
        QCOMPARE(treeSizeBytes(large), 1000);
        QCOMPARE(treeSizeBytes(folder.filePath(QStringLiteral("missing"))), 0);
        QCOMPARE(treeSizeBytes({}), 0);
        // A missing folder has the size 0 but is not an empty folder, so a caller cannot take the
        // one answer for the other.
        QVERIFY(!isEmptyDir(folder.filePath(QStringLiteral("missing"))));
        QVERIFY(!isEmptyDir({}));
    }

    void freeSpaceIsThatOfTheVolume()
    {
        const QTemporaryDir folder;
        const QString file = write(folder, "file", "1");
        constexpr qint64 more = std::numeric_limits<qint64>::max() - 1;
        QVERIFY(hasFreeSpaceForCopy({file, file}, folder.path(), 1));
        QVERIFY(!hasFreeSpace(folder.path(), more));
        // A place that is not there throws, because a plain false would read as a full volume.
        QVERIFY_EXCEPTION_THROWN(hasFreeSpace(folder.filePath(QStringLiteral("missing")), 1), FileError);
    }

    void filesThatCannotBeReadSaySo()
    {
        const QTemporaryDir folder;
        QVERIFY_EXCEPTION_THROWN(readBytesFromFile(folder.filePath(QStringLiteral("missing"))), FileError);
        QVERIFY_EXCEPTION_THROWN(readBytesFromFile(folder.path()), FileError);
    }

    void whatCannotBeAskedForIsNotMissing()
    {
        const QTemporaryDir folder;
        // 300 characters are more than the 255 that common file systems allow in a name, so the
        // system refuses the question itself and does not say that the file is missing.
        const QString refusedBySystem = folder.filePath(QString(300, QLatin1Char('x')));
        // Here the parent folder is missing too, and that must not pass as proof that the file is
        // gone: Missing needs a parent that is there, as for the path two lines further down.
        const QString onShareThatIsGone = folder.filePath(QStringLiteral("gone/missing"));
        QCOMPARE(presenceOf(write(folder, "file", "1")), Presence::There);
        QCOMPARE(presenceOf(folder.filePath(QStringLiteral("missing"))), Presence::Missing);
        QCOMPARE(presenceOf(refusedBySystem), Presence::NoAnswer);
        QCOMPARE(presenceOf(onShareThatIsGone), Presence::NoAnswer);
        QVERIFY_EXCEPTION_THROWN(isMissing(refusedBySystem), FileError);
        QVERIFY_EXCEPTION_THROWN(isMissing(onShareThatIsGone), FileError);
        // A folder that is already gone counts as removed only when its parent is there to show
        // it; without an answer the result is false.
        QVERIFY(!removeFolder(folder.filePath(QStringLiteral("gone/missing"))));
        QVERIFY(removeFolder(folder.path() + QStringLiteral("/missing")));
    }

private:
    // The name may lead through folders, as ".a/b/file" does, but they must exist already. The
    // file is closed when the method returns, so the content is on its way to the system before
    // the caller uses the path.
    static QString write(const QTemporaryDir &folder, const char *name, const QByteArray &content)
    {
        QFile file(folder.filePath(QString::fromUtf8(name)));
        if (!file.open(QIODevice::WriteOnly) || file.write(content) != content.size())
            qFatal("Cannot write %s", name);
        return file.fileName();
    }
};

QTEST_GUILESS_MAIN(FileHelperTest)
#include "FileHelperTest.moc"
