/*
 * Exercises the temporary file that holds a report for preview: who may read it, which name it
 * gets, and when it disappears. Each test points TMPDIR at a folder of its own before it creates a
 * PreviewFile, and cleanup() puts the old value back.
 */
#include "reports/preview/PreviewFile.h"
#include "foundation/FileHelper.h"
#include "support/DisturbedProcess.h"

#include <QTemporaryDir>
#include <QtTest>

class PreviewFileTest : public QObject {
    Q_OBJECT

    const QByteArray m_place = qgetenv("TMPDIR");

private slots:
    void cleanup() { qputenv("TMPDIR", m_place); } // the folder that a test named has gone with it

    void noOneElseReadsOrRedirectsIt()
    {
        const QTemporaryDir folder;
        qputenv("TMPDIR", QFile::encodeName(folder.path()));
        const QString others = folder.filePath("others.txt");
        const QString path = folder.filePath("Report_March_05_2024_14_03_59.pdf");
        writeBytesToFile(others, "theirs");
        QVERIFY(QFile::link(others, path));

        {
            // The link already occupies the name for 14:03:59, so the file moves on to 14:04:00
            // instead of writing through the link.
            const PreviewFile file("report", QDateTime({2024, 3, 5}, {14, 3, 59}));
            QCOMPARE(file.path(), folder.filePath("Report_March_05_2024_14_04_00.pdf"));
            QCOMPARE(readBytesFromFile(file.path()), QByteArray("report"));
            QCOMPARE(readBytesFromFile(path), QByteArray("theirs"));
            // Qt also reports the rights of the current user; masked out, they leave just those of
            // the owner, with none for group or others.
            QCOMPARE(QFileInfo(file.path()).permissions() & ~(QFile::ReadUser | QFile::WriteUser),
                     QFile::ReadOwner | QFile::WriteOwner);
        }
        // The preview went with its scope; the text file and the link remain.
        QCOMPARE(QDir(folder.path()).entryInfoList(QDir::Files).size(), 2);
    }

    void theNextStartRemovesWhatAnEndedProgramLeft()
    {
        const QTemporaryDir folder;
        qputenv("TMPDIR", QFile::encodeName(folder.path()));
        const QDateTime time({2024, 3, 5}, {14, 0});
        // The object is never deleted, so no destructor tidies up and each run leaves its file.
        const auto codes = runTwice([&time] { // and ends without a word
            new PreviewFile("report", time);
            return 0;
        });
        if (!codes[0])
            QSKIP("Not on this system");
        QCOMPARE(QDir(folder.path()).entryList({"*.pdf"}).size(), 2);

        // Still open during the removal below, so it has to survive together with its lock.
        const PreviewFile open("of this program", time);
        QString saved;
        {
            PreviewFile kept("the user's own", time);
            kept.keep();
            saved = kept.path();
        }
        removeAbandonedPreviews();
        // Of the kept file no lock is left, and both abandoned files are gone.
        QCOMPARE(QDir(folder.path()).entryList(QDir::Files),
                 (QStringList{QFileInfo(open.path()).fileName(), QFileInfo(open.path()).fileName() + ".lock",
                              QFileInfo(saved).fileName()}));
    }
};

QTEST_GUILESS_MAIN(PreviewFileTest)
#include "PreviewFileTest.moc"
