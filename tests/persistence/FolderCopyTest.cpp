/*
 * Copies small folder trees, with links, hidden files and later changes among them, and checks the
 * copy, the comparison and the removal of the original. Each test gets a new temporary folder with
 * a tree to copy in "from" and a file outside it in "elsewhere", which links can lead to. Contents
 * are one byte long, so that a change need not show in the size.
 */
#include "persistence/FolderCopy.h"

#include "foundation/FileError.h"
#include "foundation/FileHelper.h"

#include <QtTest>

class FolderCopyTest : public QObject {
    Q_OBJECT

private slots:
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        writeBytesToFile(in("from/a/.hidden"), "1");
        writeBytesToFile(in("elsewhere/file"), "2");
    }

    void copiesDoNotHangOnTheirOriginals()
    {
        // A link to a folder, one to a file and one that leads nowhere. The first two have to
        // arrive as real content, while the last has none to copy and stays a link.
        QVERIFY(QFile::link(in("elsewhere"), in("from/a/folder")));
        QVERIFY(QFile::link(in("elsewhere/file"), in("from/a/file")));
        QVERIFY(QFile::link(in("missing"), in("from/nowhere")));
        QFile file(in("elsewhere/file"));
        const QDateTime time(QDate(2020, 2, 29), QTime(12, 0));
        QVERIFY(file.open(QIODevice::ReadWrite) && file.setFileTime(time, QFileDevice::FileModificationTime));
        file.close();

        copyFolder(in("from"), in("to"));
        QVERIFY(isStillCopied(in("from"), in("to")));
        QCOMPARE(QFileInfo(in("to/a/file")).lastModified(), time);
        // Both originals go before the copy is read; a link copied as a link would lead nowhere by
        // now.
        QVERIFY(QDir(in("from")).removeRecursively());
        QVERIFY(QDir(in("elsewhere")).removeRecursively());

        QCOMPARE(readBytesFromFile(in("to/a/.hidden")), QByteArray("1"));
        QCOMPARE(readBytesFromFile(in("to/a/folder/file")), QByteArray("2"));
        QCOMPARE(readBytesFromFile(in("to/a/file")), QByteArray("2"));
        QVERIFY(QFileInfo(in("to/nowhere")).isSymLink());
    }

    void whatChangedSinceIsNotDeleted()
    {
        writeBytesToFile(in("from/a/other"), "2");
        copyFolder(in("from"), in("to"));
        QFile file(in("from/a/.hidden"));
        // Again one byte, so only the time or the content can give the change away. It is flushed
        // first, because writing at close would set the time anew.
        QVERIFY(file.open(QIODevice::WriteOnly) && file.write("3") == 1 && file.flush());
        // Ten seconds ahead, so that the time differs even where a file system keeps it only
        // coarsely.
        QVERIFY(
            file.setFileTime(QDateTime::currentDateTime().addSecs(10), QFileDevice::FileModificationTime));
        file.close();
        QVERIFY(!isStillCopied(in("from"), in("to")));
        // Decides file by file: the changed one stays, the unchanged one next to it goes.
        removeCopied(in("from"), in("to"));
        QCOMPARE(readBytesFromFile(in("from/a/.hidden")), QByteArray("3"));
        QVERIFY(!QFileInfo::exists(in("from/a/other")));
    }

    void aLinkThatLeadsBackEndsTheCopy()
    {
        // Leads to a folder that contains the link itself, so following it would have no end.
        QVERIFY(QFile::link(in("from"), in("from/a/back")));
        QVERIFY_EXCEPTION_THROWN(copyFolder(in("from"), in("to")), FileError);
        QVERIFY(!QFileInfo::exists(in("to/a/back")));
    }

    void errorsNameNoPath()
    {
        try {
            copyFolder(in("Ada Lovelace"), in("to"));
            QFAIL("There is no such folder");
        } catch (const FileError &error) {
            // Folders can bear a patient's name, and the text of an error must not carry it
            // further.
            QVERIFY(!QByteArray(error.what()).contains("Ada"));
        }
    }

private:
    QString in(const char *path) const { return m_folder->filePath(QString::fromUtf8(path)); }

    std::unique_ptr<QTemporaryDir> m_folder;
};

QTEST_GUILESS_MAIN(FolderCopyTest)
#include "FolderCopyTest.moc"
