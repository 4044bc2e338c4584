/*
 * Runs the gallery program once for each of three screen scales and passes when it ends within a
 * minute with exit code 0. Each run is a process of its own, because Qt reads QT_SCALE_FACTOR when
 * an application starts.
 */
#include <QProcess>
#include <QtTest>

class GalleryTest : public QObject {
    Q_OBJECT

private slots:
    void everyControlFitsAtEveryScale_data()
    {
        QTest::addColumn<QString>("scale");
        for (const char *scale : {"1", "1.25", "1.5"})
            QTest::newRow(scale) << scale;
    }
    void everyControlFitsAtEveryScale()
    {
        QFETCH(QString, scale);
        auto environment = QProcessEnvironment::systemEnvironment();
        environment.insert(QStringLiteral("QT_SCALE_FACTOR"), scale);
        QProcess gallery;
        gallery.setProcessEnvironment(environment);
        // Its messages then appear in the log of this test.
        gallery.setProcessChannelMode(QProcess::ForwardedChannels);
        gallery.start(QStringLiteral(NELVAR_GALLERY), {QStringLiteral("gallery_") + scale});
        QVERIFY(gallery.waitForFinished(60000));
        QCOMPARE(gallery.exitCode(), 0);
    }
};

QTEST_MAIN(GalleryTest)
#include "GalleryTest.moc"
