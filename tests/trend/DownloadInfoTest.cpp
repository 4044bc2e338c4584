/*
 * Writes the file with the facts of a download into a temporary folder and reads it back, in its
 * present form, with wrong fields, and in older or broken forms. Reading returns a state along
 * with the facts: the state tells about the file as a whole, while a single bad field only falls
 * back to its default. Each run has a folder of its own, which is removed at the end.
 */
#include "trend/DownloadInfo.h"

#include <QtTest>

class DownloadInfoTest : public QObject {
    Q_OBJECT

private slots:
    void whatIsWrittenIsRead()
    {
        const QTemporaryDir folder;
        DownloadInfo info{1700000000123,
                          QStringLiteral("1000012345"),
                          QStringLiteral("Europe/Berlin"),
                          QStringLiteral("2000"),
                          {}};
        writeDownloadInfo(folder.path(), info);
        const auto [state, read] = readDownloadInfo(folder.path());
        QCOMPARE(state, RecordState::Read);
        QCOMPARE(read.downloadTimeMs, info.downloadTimeMs);
        QCOMPARE(read.serialNumber, info.serialNumber);
        QCOMPARE(read.deviceTimeZone, info.deviceTimeZone);
        QCOMPARE(read.attachedCorvin4SerialNumber, info.attachedCorvin4SerialNumber);
        // A serial number that was not given stays absent and doesn't come back as an empty text.
        QVERIFY(!read.attachedZmSerialNumber);
    }

    void fieldsThatAreMissingOrWrongTakeTheirDefaults()
    {
        const QTemporaryDir folder;
        // Written field by field, since writeDownloadInfo() could not produce such contents. The
        // fraction of the time is dropped, and a serial number stored as a number instead of a
        // text is not converted but ignored.
        writeRecordFile(folder.filePath(QStringLiteral("TrendDatabase.info")),
                        {{QStringLiteral("downloadTimeMS"), 1700000000000.5},
                         {QStringLiteral("serialNumber"), 1000012345}});
        const DownloadInfo info = readDownloadInfo(folder.path()).info;
        QCOMPARE(info.downloadTimeMs, std::optional(1700000000000LL));
        QCOMPARE(info.serialNumber, QString());
        QCOMPARE(info.deviceTimeZone, QStringLiteral("GMT"));
        QVERIFY(!info.attachedCorvin4SerialNumber);
    }

    void timesThatAreNoneStayAbsent()
    {
        const QTemporaryDir folder;
        // 1e18 would fit into 64 bits, so guarding against overflow is not enough: reading also
        // needs an upper limit for times.
        for (const double time : {0.0, -1.0, qQNaN(), qInf(), 1e18}) {
            writeRecordFile(folder.filePath(QStringLiteral("TrendDatabase.info")),
                            {{QStringLiteral("downloadTimeMS"), time}});
            const auto [state, info] = readDownloadInfo(folder.path());
            // A useless time doesn't spoil the file; the caller has to look at the optional and
            // not at the state alone.
            QCOMPARE(state, RecordState::Read);
            QVERIFY2(!info.downloadTimeMs, qPrintable(QString::number(time)));
        }
    }

    // An invalid QDateTime in the last column stands for "no time".
    void filesOfOtherKinds_data()
    {
        QTest::addColumn<QByteArray>("bytes");
        QTest::addColumn<RecordState>("state");
        QTest::addColumn<QDateTime>("time");
        const QDateTime time(QDate(2023, 11, 14), QTime(22, 13, 20), Qt::UTC);
        const QByteArray olderForm = QByteArray::fromHex("4278bcfe56800000");
        QTest::newRow("older form") << olderForm << RecordState::Read << time;
        // The time is taken from the last eight bytes, whatever comes before them.
        QTest::newRow("older form with a head") << "head" + olderForm << RecordState::Read << time;
        QTest::newRow("older form without a time")
            << QByteArray::fromHex("7ff8000000000000") << RecordState::Read << QDateTime();
        // One byte short of a time, the content is taken for that of another program and not for a
        // damaged file.
        QTest::newRow("too short") << olderForm.left(7) << RecordState::Foreign << QDateTime();
        QTest::newRow("empty") << QByteArray() << RecordState::Empty << QDateTime();
        QTest::newRow("damaged") << QByteArray::fromHex("d9d9f7a563616263") << RecordState::Damaged
                                 << QDateTime();
    }
    void filesOfOtherKinds()
    {
        QFETCH(QByteArray, bytes);
        QFETCH(QDateTime, time);
        const QTemporaryDir folder;
        // Has to come before the file is created, as it checks the answer for a folder without
        // one.
        QCOMPARE(readDownloadInfo(folder.path()).state, RecordState::Missing);

        QFile file(folder.filePath(QStringLiteral("TrendDatabase.info")));
        QVERIFY(file.open(QIODevice::WriteOnly));
        file.write(bytes);
        // Closing flushes the bytes to the disk; before that, reading could find an empty file.
        file.close();
        const auto [state, info] = readDownloadInfo(folder.path());
        QTEST(state, "state");
        QCOMPARE(info.downloadTimeMs,
                 time.isValid() ? std::optional(time.toMSecsSinceEpoch()) : std::nullopt);
        // The older form bears no time zone, and neither do files that can't be read, so the
        // default applies to all rows.
        QCOMPARE(info.deviceTimeZone, QStringLiteral("GMT"));
    }
};

Q_DECLARE_METATYPE(RecordState)

QTEST_GUILESS_MAIN(DownloadInfoTest)
#include "DownloadInfoTest.moc"
