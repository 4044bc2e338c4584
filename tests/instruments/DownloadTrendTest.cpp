/*
 * Calls downloadTrend with settings or places that cannot lead to a download, and checks the code
 * and the outcome that come back. The table rows pass through read(), which wraps one address in a
 * complete set of settings. On Linux a replacement for statvfs, linked into this program, lets one
 * row pretend that a drive hides its free space. No instrument is needed, since no test here
 * expects a file.
 */
#include "instruments/DownloadTrend.h"
#include "foundation/FileHelper.h"

#include <QtTest>
#ifdef Q_OS_LINUX
#include <sys/statvfs.h>

// In place of the C library's: a drive that takes folders, but does not say how much room it has.
extern "C" int statvfs(const char *path, struct statvfs *space) noexcept
{
    // Sets errno as well, because -1 alone says that the call failed but not why.
    if (QByteArray(path).endsWith("/silent"))
        return errno = EIO, -1;
    // Goes to the 64-bit variant, since a call of statvfs would come back here without end. The
    // cast needs both structures to have the same layout.
    return statvfs64(path, reinterpret_cast<struct statvfs64 *>(space));
}
#endif

using enum ConnectionTypeEnum;

Q_DECLARE_METATYPE(ConnectionTypeEnum)

class DownloadTrendTest : public QObject {
    Q_OBJECT

    QTemporaryDir folder;

    static DownloadResult read(const QString &instrument, ConnectionTypeEnum type, const QString &address,
                               const QString &path, std::stop_token stop = {})
    {
        // The address goes into both settings, so a row chooses with its type alone which of them
        // counts.
        const ConnectionConfig config{SerialConfig{.port = address, .baudRate = 9600},
                                      TcpConfig{.ip = address, .sslOption = false}};
        return downloadTrend(
            {instrument, type, {{instrument, config}}}, path, [](const auto &) {}, std::move(stop));
    }

private slots:
    void explainsWhatIsMissing_data()
    {
        QTest::addColumn<QString>("instrument");
        QTest::addColumn<ConnectionTypeEnum>("type");
        QTest::addColumn<QString>("address");
        QTest::addColumn<QString>("path");
        QTest::addColumn<int>("code");

        // The file is empty but exists, so no folder can be made at its path or below it. Nothing
        // has made the folder "new", and the rows that use it must fail for another reason than
        // the place.
        const QString file = folder.filePath(QStringLiteral("file"));
        writeBytesToFile(file, "");
        const QString fresh = folder.filePath(QStringLiteral("new/data_transfers"));
        QTest::newRow("no instrument") << "" << Tcp << "127.0.0.1" << fresh << 409;
        QTest::newRow("without protocol") << "Brontel-4" << Tcp << "127.0.0.1" << fresh << 409;
        QTest::newRow("no place") << "Arbel" << Tcp << "127.0.0.1"
                                  << "" << 410;
        QTest::newRow("place is a file") << "Arbel" << Tcp << "127.0.0.1" << file << 410;
        QTest::newRow("place below a file") << "Arbel" << Tcp << "127.0.0.1" << file + "/x" << 410;
#ifdef Q_OS_LINUX
        QTest::newRow("full disk") << "Arbel" << Tcp << "127.0.0.1"
                                   << "/proc" << 411; // has no room, and refuses files
        QTest::newRow("silent drive") << "Arbel" << Tcp << "127.0.0.1" << folder.filePath("silent") << 410;
#endif
        QTest::newRow("local") << "Arbel" << Local << "127.0.0.1" << fresh << 400;
        QTest::newRow("no address") << "Arbel" << Tcp << "" << fresh << 400;
        QTest::newRow("no port") << "Arbel" << Serial << "" << fresh << 400;
        QTest::newRow("no such port") << "Velto-31" << Serial << "none" << fresh << 400;
        // A loopback address, so the attempt does not leave this computer.
        QTest::newRow("nobody there") << "Velto-31" << Tcp << "127.0.0.99" << fresh << 400;
        QTest::newRow("handheld in a network") << "VeltoK" << Tcp << "127.0.0.1" << fresh << 400;
    }
    void explainsWhatIsMissing()
    {
        QFETCH(QString, instrument);
        QFETCH(ConnectionTypeEnum, type);
        QFETCH(QString, address);
        QFETCH(QString, path);
        const DownloadResult result = read(instrument, type, address, path);
        QTEST(result.status.value, "code");
        QCOMPARE(result.outcome, TransferOutcome::Failed);
        QCOMPARE(result.folder, QString());
    }

    void acceptsUnknownSettings()
    {
        // No connection is stored for the selected instrument. That must end like any device that
        // cannot be reached, with 400.
        const DownloadResult result =
            downloadTrend({QStringLiteral("Arbel"), Tcp, {}}, folder.path(), [](const auto &) {}, {});
        QCOMPARE(result.status, (DownloadStatus{400, QStringLiteral("Unable to communicate to device")}));
    }

    void cancelsAnywhere()
    {
        // The stop is requested before the call, so the result must be a cancellation and not the
        // failure to connect. A missing instrument gives 409 too; label and outcome tell the two
        // apart.
        std::stop_source stop;
        stop.request_stop();
        const DownloadResult result =
            read(QStringLiteral("Arbel"), Tcp, QStringLiteral("127.0.0.99"), folder.path(), stop.get_token());
        QCOMPARE(result.status, (DownloadStatus{409, QStringLiteral("Data transfer canceled")}));
        QCOMPARE(result.outcome, TransferOutcome::Canceled);
    }
};

QTEST_GUILESS_MAIN(DownloadTrendTest)
#include "DownloadTrendTest.moc"
