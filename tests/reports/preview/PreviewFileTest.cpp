#include "reports/preview/PreviewFile.h"
#include "foundation/FileHelper.h"

#include <QTemporaryDir>
#include <QtTest>

class PreviewFileTest : public QObject {
    Q_OBJECT

private slots:
    void noOneElseReadsOrRedirectsIt()
    {
        const QTemporaryDir folder;
        qputenv("TMPDIR", QFile::encodeName(folder.path()));
        const QString others = folder.filePath("others.txt");
        const QString path = folder.filePath("Report_March_05_2024_14_03_09.pdf");
        writeBytesToFile(others, "theirs");
        QVERIFY(QFile::link(others, path));

        auto file = writePreviewFile("report", QDateTime({2024, 3, 5}, {14, 3, 9}));
        QCOMPARE(file->fileName(), path);
        QCOMPARE(readBytesFromFile(path), QByteArray("report"));
        QCOMPARE(readBytesFromFile(others), QByteArray("theirs"));
        QCOMPARE(QFileInfo(path).permissions() & ~(QFile::ReadUser | QFile::WriteUser),
                 QFile::ReadOwner | QFile::WriteOwner);
        file.reset();
        QCOMPARE(QDir(folder.path()).entryList(QDir::Files), QStringList("others.txt"));
    }
};

QTEST_GUILESS_MAIN(PreviewFileTest)
#include "PreviewFileTest.moc"
