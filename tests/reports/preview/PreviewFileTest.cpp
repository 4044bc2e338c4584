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
        const QString path = folder.filePath("Report_March_05_2024_14_03_59.pdf");
        writeBytesToFile(others, "theirs");
        QVERIFY(QFile::link(others, path));

        {
            const PreviewFile file("report", QDateTime({2024, 3, 5}, {14, 3, 59}));
            QCOMPARE(file.path(), folder.filePath("Report_March_05_2024_14_04_00.pdf"));
            QCOMPARE(readBytesFromFile(file.path()), QByteArray("report"));
            QCOMPARE(readBytesFromFile(path), QByteArray("theirs"));
            QCOMPARE(QFileInfo(file.path()).permissions() & ~(QFile::ReadUser | QFile::WriteUser),
                     QFile::ReadOwner | QFile::WriteOwner);
        }
        QCOMPARE(QDir(folder.path()).entryInfoList(QDir::Files).size(), 2);
    }
};

QTEST_GUILESS_MAIN(PreviewFileTest)
#include "PreviewFileTest.moc"
