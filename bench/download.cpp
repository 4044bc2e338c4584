#include "Bench.h"
#include "instruments/BaseConnection.h"
#include "instruments/FrameCodec.h"
#include "instruments/TrendDownload.h"

#include <QTemporaryDir>
#include <QtEndian>

namespace {

constexpr int FILE_BYTES = 35'000'000;
constexpr int BLOCK_BYTES = 4080;

// A monitor whose answers are all there already, so that only this program's own work is measured.
class ReadyMonitor : public BaseConnection {
public:
    explicit ReadyMonitor(const std::vector<QByteArray> &answers)
        : BaseConnection({}, Duration(1000)), m_answers(answers)
    {}

    void connectionOpen(const QString &) override {}
    void send(const QByteArray &) override { m_isAsked = true; }
    QByteArray recv(Duration) override
    {
        if (!std::exchange(m_isAsked, false) || m_next == m_answers.size())
            throw TransportError(TransportErrorKind::ConnectionTimeOutError, "");
        return m_answers[m_next++];
    }

private:
    const std::vector<QByteArray> &m_answers;
    size_t m_next = 0;
    bool m_isAsked = false;
};

QByteArray numberBytes(quint32 number)
{
    QByteArray bytes(sizeof number, '\0');
    qToBigEndian(number, bytes.data());
    return bytes;
}

// An Arbel that has no trend, and a policy as large as a full archive: so nothing is unpacked.
std::vector<QByteArray> answersWithFile()
{
    constexpr quint8 READ_FILE = 0x73;
    const auto bytes = [](const char *hex) { return QByteArray::fromHex(hex); };
    std::vector<QByteArray> answers = {
        IAP_CODEC.build(0x10, numberBytes(0x1033)),
        IAP_CODEC.build(0x20, bytes("29") + QByteArray(12, '\0') + bytes("02") + QByteArray(20, '\0')),
        IAP_CODEC.build(0x02, bytes("02")), // no time zone
        IAP_CODEC.build(READ_FILE, bytes("04 01 05 02")),
        IAP_CODEC.build(READ_FILE, bytes("0B 04 01 00")),
        IAP_CODEC.build(READ_FILE, bytes("04 02 09 01")),
        IAP_CODEC.build(READ_FILE, bytes("02 02 00") + numberBytes(FILE_BYTES) + "Large")};
    QByteArray block(BLOCK_BYTES, '\0');
    for (int i = 0; i < BLOCK_BYTES; ++i)
        block[i] = static_cast<char>(i * 37);
    for (int left = FILE_BYTES; left > 0; left -= BLOCK_BYTES) {
        answers.push_back(IAP_CODEC.build(READ_FILE, bytes(left > BLOCK_BYTES ? "06 02 00" : "08 02 00") +
                                                         block.left(left)));
    }
    answers.push_back(IAP_CODEC.build(READ_FILE, bytes("0B 04 02 00")));
    return answers;
}

} // namespace

void benchDownload()
{
    const std::vector<QByteArray> answers = answersWithFile();
    const QTemporaryDir directory;
    const ProtocolTimings timings;
    const double download = measure([&] {
        ReadyMonitor monitor(answers);
        DownloadFolder folder(directory.path());
        downloadOverIAP(monitor,
                        {*findInstrument(QStringLiteral("Arbel")), folder, [](const auto &) {}, timings});
        if (QFileInfo(folder.path() + QStringLiteral("/Large")).size() != FILE_BYTES)
            qFatal("The download is incomplete");
    });
    const double copy = measure([&] {
        QFile file(directory.filePath(QStringLiteral("copy")));
        file.open(QIODevice::WriteOnly);
        for (const QByteArray &answer : answers)
            file.write(answer);
    });
    print("Download 35 MB in 4 KB frames", download, copy, "ms", 3.0);
}
