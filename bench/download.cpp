/*
 * Times a complete download from a scripted connection, so that neither a device nor a cable takes
 * part. The answers are built once and played by a new connection in each run. The bare work
 * beside it writes the frames of the same answers to a plain file.
 */
#include "Bench.h"
#include "instruments/DownloadOverProtocol.h"
#include "instruments/iap/IapRequests.h"
#include "support/ScriptedConnection.h"
#include "support/ZipArchive.h"

#include <QTemporaryDir>

namespace {

constexpr int FILE_BYTES = 35'000'000;
constexpr int BLOCK_BYTES = 4080;

// An Arbel with a tiny trend, and a policy as large as a full archive: so next to nothing is unpacked.
ScriptedConnection::Script answersWithFile()
{
    ScriptedConnection::Script answers;
    const auto answer = [&answers](quint8 command, const QByteArray &payload) {
        // Each answer is a list with exactly one frame. The bare copy below relies on that when it
        // writes only the first of each.
        answers.push_back({IAP_CODEC.build(command, payload)});
    };
    constexpr quint8 READ_FILE = 0x73;
    answer(0x10, Iap::payload(0x1033));
    answer(0x20, hexBytes("29") + QByteArray(12, '\0') + hexBytes("02") + QByteArray(20, '\0'));
    answer(0x02, hexBytes("02")); // no time zone
    answer(READ_FILE, hexBytes("04 01 05 02"));
    const QByteArray trend = zipArchive({{"trend"}});
    answer(READ_FILE, hexBytes("02 01 00") + Iap::payload(trend.size()) + "Trend.zip");
    answer(READ_FILE, hexBytes("08 01 00") + trend);
    answer(READ_FILE, hexBytes("0B 04 01 00")); // no more
    answer(READ_FILE, hexBytes("0A 01"));
    answer(READ_FILE, hexBytes("04 02 09 01"));
    answer(READ_FILE, hexBytes("02 02 00") + Iap::payload(FILE_BYTES) + "Large");
    QByteArray block(BLOCK_BYTES, '\0');
    for (int i = 0; i < BLOCK_BYTES; ++i)
        block[i] = static_cast<char>(i * 37);
    // The last block has another first byte than those before it, even if it is a full one.
    // 35,000,000 bytes make 8,578 blocks of 4,080 and a last one of 1,760, which left() cuts to
    // size.
    for (int left = FILE_BYTES; left > 0; left -= BLOCK_BYTES)
        answer(READ_FILE, hexBytes(left > BLOCK_BYTES ? "06 02 00" : "08 02 00") + block.left(left));
    answer(READ_FILE, hexBytes("0B 04 02 00"));
    return answers;
}

} // namespace

void benchDownload()
{
    const ScriptedConnection::Script answers = answersWithFile();
    const QTemporaryDir directory;
    const ProtocolTimings timings;
    const double download = measure([&] {
        ScriptedConnection monitor(answers);
        DownloadFolder folder(directory.path());
        downloadOverIAP(monitor,
                        {*findInstrument(QStringLiteral("Arbel")), folder, [](const auto &) {}, timings});
        // A download that stopped early would otherwise pass for a fast one.
        if (QFileInfo(folder.path() + QStringLiteral("/Large")).size() != FILE_BYTES)
            qFatal("The download is incomplete");
    });
    const double copy = measure([&] {
        QFile file(directory.filePath(QStringLiteral("copy")));
        file.open(QIODevice::WriteOnly);
        for (const QByteArrayList &answer : answers)
            file.write(answer.first());
    });
    // How fast a bare copy is depends on the machine, and 60 ms are nothing beside any cable.
    printBeside("Download 35 MB in 4 KB frames", download, copy, "ms", 5.0);
}
