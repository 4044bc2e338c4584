/*
 * Plays whole downloads against written conversations and checks the requests, the files, the
 * device information and the progress that people see. A Conversation is a list of turns, each a
 * request and the pieces that answer it; answersOf feeds the ScriptedConnection and requestsOf
 * gives what must have been sent. The helpers at the top build turns for newer instruments, which
 * use sessions and command 73, and for older ones with command 71. The order of turns is part of
 * the test. Later tests go below the download, to the waiting of IapExchange and the decoding of
 * single replies.
 */
#include "foundation/FileHelper.h"
#include "instruments/DownloadOverProtocol.h"
#include "instruments/FrameCodec.h"
#include "instruments/ProtocolError.h"
#include "instruments/iap/IapDeviceInfo.h"
#include "instruments/iap/IapExchange.h"
#include "support/Endings.h"
#include "support/IapConversation.h"

#include <QTemporaryDir>
#include <QtTest>

using Key = ProgressRecord::Key;
using namespace std::chrono_literals;

namespace {

// An archive without members; its comment tells every block from the others.
QByteArray archive(int size)
{
    // The end record of a ZIP archive is 22 bytes long: the signature, 16 zeros, which say that
    // there are no members, and the size of the comment. Size must therefore be at least 22.
    QByteArray bytes = "PK\x05\x06" + QByteArray(16, '\0');
    const int commentSize = size - 22;
    // Lowest byte first, as ZIP wants it. For 4096 bytes the comment has 4074, or 0FEA, and is
    // written as EA 0F.
    bytes.append(static_cast<char>(commentSize & 0xFF)).append(static_cast<char>(commentSize >> 8));
    // Fills the comment with its own offsets as text. A block that is lost, doubled or moved thus
    // changes the file.
    while (bytes.size() < size)
        bytes.append(QByteArray::number(bytes.size()) + ' ');
    // The last number may go beyond the end and is cut.
    return bytes.left(size);
}

const QByteArray POLICY = R"({"SysConfigAttribute:SystemPolicyVersion":"1001"})";

constexpr int BLOCK_SIZE = 1024;

// The turns in which a file is read, without a session in the way of older instruments.
Conversation fileBlocks(const QByteArray &content, std::optional<char> session)
{
    const quint8 command = session ? 0x73 : 0x71;
    // The length is given because the text contains a zero, at which QByteArray would otherwise
    // stop.
    const QByteArray request = session ? QByteArray{"\5"} + *session : QByteArray("\1\0", 2);
    const QByteArray block = session ? QByteArray{"\6"} + *session + '\0' : QByteArray("\1\0", 2);
    const QByteArray lastBlock = session ? QByteArray{"\10"} + *session + '\0' : QByteArray("\2\0", 2);
    Conversation conversation;
    // For 4096 bytes the offsets are 0, 1024, 2048 and 3072. The last is marked as such because
    // 3072 + 1024 reaches the end, even though the block is full.
    for (int offset = 0; offset < content.size(); offset += BLOCK_SIZE) {
        QByteArray position(4, '\0');
        // The offset goes out with the highest byte first: 1024 is 00 00 04 00.
        qToBigEndian(offset, position.data());
        const bool isLast = offset + BLOCK_SIZE >= content.size();
        conversation.push_back(
            {IAP_CODEC.build(command, request + position),
             {IAP_CODEC.build(command, (isLast ? lastBlock : block) + content.mid(offset, BLOCK_SIZE))}});
    }
    return conversation;
}

constexpr char ATTACHED_ZM[] =
    "C3 25 20 4E 56322E300000000000000000 03 00000000002A 01 01 00000000 5A4D3030303030303432 B0 C6";
constexpr char KEEP_ALIVE[] = "C3 01 11 11 C6";
constexpr char FILE_REQUEST[] = "C3 03 73 01 01 75 C6";
constexpr char STATUS_OK[] = "C3 05 73 0B 00 01 00 7F C6";
// Session 1, a size of 00 00 10 00, which is 4096, and the name Trend.zip. The size must fit the
// archive that the tests send.
constexpr char FILE_INFO[] = "C3 11 73 02 01 00 00 00 10 00 54 72 65 6E 64 2E 7A 69 70 04 C6";

Turn timeZone(const char *name)
{
    // The request is 46 but the reply comes as 48, with the name filled up to 80 bytes with zeros.
    return {hexBytes("C3 01 46 46 C6"), {IAP_CODEC.build(0x48, QByteArray(name).leftJustified(80, '\0'))}};
}

// An Arbel at revision 1037 that has a ZM attached.
Conversation arbel()
{
    // The program must ask in this order: the revision, the device, its time zone, command 2B, and
    // the attached ZM.
    return {turn("C3 01 10 10 C6", {"C3 05 10 00 00 10 37 57 C6"}), turn("C3 02 20 29 49 C6", {DEVICE_INFO}),
            timeZone("America/Los_Angeles"),
            turn("C3 08 2B 02 10 37 00 00 00 00 74 C6", {"C3 08 2B 01 10 37 00 00 00 10 83 C6"}),
            turn("C3 02 20 4E 6E C6", {ATTACHED_ZM})};
}

const Turn NO_MORE_FILES = turn(FILE_REQUEST, {"C3 05 73 0B 04 01 00 83 C6"});
// The instrument chooses the number of the session: the 01 behind 73 04. All that follows in this
// session carries it.
const Turn TREND_SESSION = turn("C3 04 73 03 05 02 7D C6", {"C3 05 73 04 01 05 02 7F C6"});

// It gives its file after the second sign of life.
Conversation preparation(std::initializer_list<const char *> firstAnswer,
                         std::initializer_list<const char *> secondAnswer)
{
    // The file request itself stays without an answer. The program must then send signs of life
    // until the file is announced.
    return {turn(FILE_REQUEST, {}), turn(KEEP_ALIVE, firstAnswer), turn(KEEP_ALIVE, secondAnswer)};
}

// An instrument older than sessions.
Conversation oldCorvin()
{
    // Takes the device information of the newer instrument and changes one byte. The checksum,
    // last but one, must be changed with it, or the frame would count as damaged.
    QByteArray info = hexBytes(DEVICE_INFO);
    info[16] = 1;
    info[info.size() - 2] = '\x5A';
    return {turn("C3 01 10 10 C6", {"C3 05 10 00 00 10 27 47 C6"}),
            {hexBytes("C3 02 20 29 49 C6"), {info}},
            turn("C3 01 46 46 C6", {"C3 02 02 02 04 C6"})};
}

const Turn LEGACY_SESSION = turn("C3 02 71 03 74 C6", {"C3 07 71 03 05 00 00 10 07 90 C6"});
constexpr char LEGACY_FILE_REQUEST[] = "C3 02 71 02 73 C6";
// The same name and size as in FILE_INFO, but here the name comes first and the size is at the
// end.
constexpr char LEGACY_FILE_INFO[] = "C3 10 71 00 00 54 72 65 6E 64 2E 7A 69 70 00 00 10 00 FF C6";

} // namespace

Q_DECLARE_METATYPE(ProtocolErrorKind)

class IapReadTest : public QObject {
    Q_OBJECT

    // One download into a folder of its own.
    struct Download {
        // The members are built in the order of their declaration, not of this list. The directory
        // is declared first because the folder needs its path.
        Download(const char *instrument, const Conversation &conversation)
            : connection(answersOf(conversation)), folder(directory.path()),
              name(QString::fromLatin1(instrument))
        {}

        DeviceInformation run()
        {
            return downloadOverIAP(connection, {*findInstrument(name), folder, progress, timings});
        }

        QByteArray file(const char *fileName) const
        {
            return readBytesFromFile(folder.path() + QLatin1Char('/') + QLatin1String(fileName));
        }

        QTemporaryDir directory;
        ScriptedConnection connection;
        DownloadFolder folder;
        QString name;
        ProtocolTimings timings{};
        QStringList told{};
        // Holds a pointer to this object, so a Download must not be copied or moved. Each report
        // becomes one line of text, such as "value 24".
        ProgressSink progress = [this](const ProgressRecord &record) {
            // Stands in the order of the values of ProgressRecord::Key, which are used as the
            // index.
            static const char *const KEYS[] = {"title ", "value ", "description ", "fileName "};
            const QString text = record.key == Key::value ? QString::number(record.value) : record.text;
            told.append(QLatin1String(KEYS[static_cast<int>(record.key)]) + text);
        };
    };

private slots:
    void readsTrendAndPolicy_data()
    {
        // Just the way to the first file announcement differs between the rows; what follows is
        // the same for all.
        QTest::addColumn<Conversation>("preparing");
        const std::initializer_list<const char *> ack = {ACK};
        QTest::newRow("file after the ACK") << preparation(ack, {ACK, FILE_INFO});
        QTest::newRow("file without an ACK") << preparation(ack, {FILE_INFO});
        // A status says that something has changed but not what the file is, so the program has to
        // ask again.
        const Turn again = turn(FILE_REQUEST, {FILE_INFO});
        QTest::newRow("a status first") << Conversation{turn(FILE_REQUEST, {STATUS_OK}), again};
        QTest::newRow("a status in place of the ACK")
            << Conversation{turn(FILE_REQUEST, {}), turn(KEEP_ALIVE, {STATUS_OK}), again};
        // The status arrives behind the announcement and must not be taken for the first block.
        QTest::newRow("a status beside the file") << preparation(ack, {ACK, FILE_INFO, STATUS_OK});
        // The announcement has 00 where the session belongs. It must be accepted, and the blocks
        // are still asked for in session 1.
        QTest::newRow("without a session's number")
            << preparation(ack, {ACK, "C3 11 73 02 00 00 00 00 10 00 54 72 65 6E 64 2E 7A 69 70 03 C6"});
        QTest::newRow("prepared already") << Conversation{turn(FILE_REQUEST, {FILE_INFO})};
    }
    void readsTrendAndPolicy()
    {
        QFETCH(Conversation, preparing);
        const QByteArray trend = archive(4096);
        // Two files in the first session, then the status that there are no more, and the end of
        // the session. The policy follows in a session of its own with the number 2. The second
        // archive is announced at once, so no signs of life are sent for it. A stray status
        // follows the end of the first session, and the end of the second is not answered; neither
        // may spoil the download.
        const Conversation conversation =
            arbel() + Conversation{TREND_SESSION} + preparing + fileBlocks(trend, 1) +
            Conversation{{hexBytes(FILE_REQUEST),
                          {IAP_CODEC.build(0x73, hexBytes("02 01 00 00 00 10 00") + "b.zip")}}} +
            fileBlocks(trend, 1) +
            Conversation{NO_MORE_FILES,
                         turn("C3 03 73 09 01 7D C6", {"C3 03 73 0A 01 7E C6", STATUS_OK}),
                         turn("C3 04 73 03 09 01 80 C6", {"C3 05 73 04 02 09 01 83 C6"}),
                         {hexBytes("C3 03 73 01 02 76 C6"),
                          {IAP_CODEC.build(0x73, hexBytes("02 02 00 00 00 00 31") + "ADTPolicy.json")}}} +
            fileBlocks(POLICY, 2) +
            Conversation{turn("C3 03 73 01 02 76 C6", {"C3 05 73 0B 04 02 00 84 C6"}),
                         turn("C3 03 73 09 02 7E C6", {})};

        Download download("Arbel", conversation);
        const DeviceInformation device = download.run();

        // Compares the whole sequence, so one request too many fails as well as one that is left
        // out.
        QCOMPARE(download.connection.sent, requestsOf(conversation));
        QCOMPARE(download.file("Trend.zip"), trend);
        QCOMPARE(download.file("b.zip"), trend);
        QCOMPARE(download.file("ADTPolicy.json"), POLICY);
        // The archive has no members, but a folder with its name must still appear beside it.
        QVERIFY(QFileInfo(download.folder.path() + QStringLiteral("/Trend")).isDir());
        QCOMPARE(device.serialNumber, QStringLiteral("1234567"));
        QCOMPARE(device.timeZone, QStringLiteral("America/Los_Angeles"));
        QCOMPARE(device.attachedZmSerialNumber.value(), QStringLiteral("ZM00000042"));
        // The values fit a scale that ends at 99: after 1024 of 4096 bytes, 1024 * 99 / 4096 gives
        // 24. The policy fits in one block and goes to 99 at once.
        const QStringList expected = {"value 0",
                                      "title Downloading Trend File",
                                      "description Preparing to download trend files",
                                      "description Trend.zip",
                                      "value 24",
                                      "value 49",
                                      "value 74",
                                      "value 99",
                                      "value 100",
                                      "description b.zip",
                                      "value 24",
                                      "value 49",
                                      "value 74",
                                      "value 99",
                                      "fileName ",
                                      "value 0",
                                      "title Downloading Policy File",
                                      "description Preparing to download policy file",
                                      "description ADTPolicy.json",
                                      "value 99",
                                      "value 100",
                                      "fileName "};
        QCOMPARE(download.told, expected);
    }

    void readsAnOlderInstrument()
    {
        const QByteArray trend = archive(4096);
        // An older instrument has no status for the end of its files. It refuses the sign of life
        // with 02 0B, and this must count as the end and not as an error. No policy is asked for.
        const Conversation conversation =
            oldCorvin() +
            Conversation{LEGACY_SESSION, turn(LEGACY_FILE_REQUEST, {}), turn(KEEP_ALIVE, {ACK}),
                         turn(KEEP_ALIVE, {ACK, LEGACY_FILE_INFO})} +
            fileBlocks(trend, std::nullopt) +
            Conversation{turn(LEGACY_FILE_REQUEST, {}),
                         turn(KEEP_ALIVE, {"C3 02 02 0B 0D C6", "C3 02 02 0B 0D C6"})}; // twice

        Download download("Corvin-4", conversation);
        const DeviceInformation device = download.run();

        QCOMPARE(download.connection.sent, requestsOf(conversation));
        QCOMPARE(download.file("Trend.zip"), trend);
        // What is reported when the instrument does not tell its time zone.
        QCOMPARE(device.timeZone, QStringLiteral("GMT"));
        const QStringList expected = {"title Downloading Trend File",
                                      "value 0",
                                      "description Preparing to download trend files",
                                      "description Trend.zip",
                                      "value 24",
                                      "value 49",
                                      "value 74",
                                      "value 99",
                                      "description "};
        QCOMPARE(download.told, expected);
    }

    // A block does not tell where it belongs. The policy is not answered at all, which spoils nothing.
    void keepsBlocksInOrder_data()
    {
        QTest::addColumn<Conversation>("secondBlock");
        // The block at offset 1024. It stands in the middle, so a copy taken for the next block
        // would spoil what follows.
        const Turn good = fileBlocks(archive(4096), 1)[1];
        const QByteArray block = good.answer.first();
        const Turn lost{good.request, {}};
        QByteArray damaged = block;
        // One bit changes the sum by one, so the checksum no longer fits, while length and end
        // byte stay right.
        damaged[500] = static_cast<char>(damaged[500] ^ 1);
        QTest::newRow("lost") << Conversation{lost, good};
        // Three losses in a row must be survived. A fourth ends the download, as "lost link" shows
        // below.
        QTest::newRow("lost three times") << Conversation{lost, lost, lost, good};
        // The repeated request is answered twice. The second copy must not be saved as the block
        // at 2048.
        QTest::newRow("late") << Conversation{lost, {good.request, {block, block}}};
        QTest::newRow("twice") << Conversation{{good.request, {block + block}}};
        // The second copy is half there when the first is complete. Its remainder comes later and
        // has to be dropped too.
        QTest::newRow("twice, cut") << Conversation{{good.request, {block + block.left(9), block.mid(9)}}};
        QTest::newRow("damaged") << Conversation{{good.request, {damaged}}, good};
        QTest::newRow("cut off") << Conversation{{good.request, {block.left(500)}}, good};
        QTest::newRow("after an ACK") << Conversation{{good.request, {hexBytes(ACK), block}}};
    }
    void keepsBlocksInOrder()
    {
        QFETCH(Conversation, secondBlock);
        const QByteArray trend = archive(4096);
        Conversation blocks = fileBlocks(trend, 1);
        // Takes the good second turn out and puts the turns of the row in its place; the other
        // blocks stay as they are.
        blocks.erase(blocks.begin() + 1);
        blocks.insert(blocks.begin() + 1, secondBlock.begin(), secondBlock.end());
        Download download("Arbel", arbel() + Conversation{TREND_SESSION, turn(FILE_REQUEST, {FILE_INFO})} +
                                       blocks + Conversation{NO_MORE_FILES});
        download.run();
        QCOMPARE(download.file("Trend.zip"), trend);
    }

    // DownloadTest shows what people are told.
    void saysWhatWentWrong_data()
    {
        using enum ProtocolErrorKind;
        QTest::addColumn<Conversation>("conversation");
        QTest::addColumn<ProtocolErrorKind>("kind");
        // Puts the turn that fails behind the conversation that leads to it, so a row shows both
        // apart.
        const auto row = [](const char *name, const Conversation &conversation, const Turn &last,
                            ProtocolErrorKind kind) {
            QTest::newRow(name) << conversation + Conversation{last} << kind;
        };
        row("silence", {}, turn("C3 01 10 10 C6", {}), TransferError);
        row("no revision", {}, turn("C3 01 10 10 C6", {ACK}), ProtocolRevisionNotReceived);
        // The opening of a session is answered with 73 0A, which belongs to the end of one.
        row("odd session", arbel(), turn("C3 04 73 03 05 02 7D C6", {"C3 03 73 0A 01 7E C6"}),
            TransferInterruptedError);
        const Conversation opened = arbel() + Conversation{TREND_SESSION};
        // The announced size is 40 00 00 01, one byte more than a gibibyte. It must be refused
        // before any block is asked for.
        row("huge file", opened, turn(FILE_REQUEST, {"C3 09 73 02 01 00 40 00 00 01 54 0B C6"}),
            TransferInterruptedError);
        const Conversation announced = opened + Conversation{turn(FILE_REQUEST, {FILE_INFO})};
        constexpr char BLOCK_REQUEST[] = "C3 07 73 05 01 00 00 00 00 79 C6";
        // A block without content would leave the offset where it is, so going on would ask for
        // the same block again.
        row("empty block", announced, turn(BLOCK_REQUEST, {"C3 04 73 06 01 00 7A C6"}),
            TransferInterruptedError);
        const Turn lost = turn(BLOCK_REQUEST, {});
        // The first request and three repetitions stay without an answer, and that is the end.
        row("lost link", announced + Conversation{lost, lost, lost}, lost, TransferInterruptedError);
        // After a complete file a frame begins and never ends. This must be told apart from
        // silence.
        row("noise", announced + fileBlocks(archive(4096), 1), turn(FILE_REQUEST, {"C3 05 73"}),
            ParserTimeoutForInvalidMessage);
    }
    void saysWhatWentWrong()
    {
        QFETCH(Conversation, conversation);
        QFETCH(ProtocolErrorKind, kind);
        Download download("Arbel", conversation);
        QVERIFY(errorKind<ProtocolError>([&] { download.run(); }) == kind);
        // After the failure nothing more may be sent, not even the end of the session or the
        // request for the policy.
        QCOMPARE(download.connection.sent, requestsOf(conversation));
    }

    void noticesThatTheInstrumentIsGone()
    {
        // The conversation stops after the session is open. The failure must come out as a
        // TransportError, since the link is gone and no reply was wrong.
        Download download("Arbel", arbel() + Conversation{TREND_SESSION});
        QVERIFY_EXCEPTION_THROWN(download.run(), TransportError);
    }

    void waitsAsLongAsTheReplyComes_data()
    {
        QTest::addColumn<QByteArrayList>("pieces");
        QTest::addColumn<bool>("isHeard");
        // Borrows turn() to make bytes of the texts; the request is not used.
        const auto bytes = [](std::initializer_list<const char *> pieces) { return turn("", pieces).answer; };
        // Three gaps of 30 ms are more than the 50 ms allowed, but all pieces belong to the
        // awaited reply, so the wait must go on.
        QTest::newRow("slowly") << bytes({"C3 05 73", "0B 00", "01 00", "7F C6"}) << true;
        // The same pace, but the first pieces complete two other replies. These must not lengthen
        // the wait, which runs out before the status is there.
        QTest::newRow("behind others")
            << bytes({"C3 01 01", "01 C6 C3 01 01", "01 C6 C3 05 73", "0B 00 01 00 7F C6"}) << false;
    }
    void waitsAsLongAsTheReplyComes()
    {
        QFETCH(QByteArrayList, pieces);
        ScriptedConnection connection({pieces});
        connection.untilNextPiece = 30ms;
        const ProtocolTimings timings;
        IapExchange exchange(connection, timings);
        // An empty command is enough to set off the scripted answer.
        exchange.send({});
        QTEST(exchange.waitFor(Iap::is<Iap::TransferStatus>, 50ms).has_value(), "isHeard");
    }

    // What nothing asks for yet. Of each reply the first and the last field.
    void readsWhatMonitorsTellOfThemselves_data()
    {
        QTest::addColumn<quint8>("command");
        QTest::addColumn<QByteArray>("payload");
        QTest::addColumn<QStringList>("fields");
        const auto row = [](const char *name, quint8 command, const char *payload,
                            const QStringList &fields) {
            QTest::newRow(name) << command << hexBytes(payload) << fields;
        };
        row("enhanced feature", 0x2A, "01 00", {"Enhanced Feature=1", "Status=0"});
        row("extended setting", 0x5E, "01", {"Status=1"});
        // The limits stay as they were sent, in hexadecimal digits. The limits of the SpO2 row are
        // turned into decimal numbers: 58 becomes 88.
        row("alarm limits", 0x30, "00 0A 01 0000005F 01 00000058 0001",
            {"Status=00", "High Limit=0000005F", "Precision=0001"});
        row("serial number", 0x20, "01 00000012D687", {"Serial_Number=1234567"});
        row("versions", 0x20, "02 1022 0001 0002 0003 10AF",
            {"Instrument_Firmware_Version=1022", "QZ_Host_Com_Protocol_Revision=10AF"});
        row("status", 0x20, "06 01 00 02 00000003 00000004 0005",
            {"Monitoring_Channels=1", "System_Alarm_Status=5"});
        row("SpO2", 0x20, "0A 00000061 0001 0000 0000 01 00000064 01 00000058 0002",
            {"Parameter Value=97", "Parameter Exceptions =0", "Low Alarm Limit=88", "Dimension=2"});
        // The reply ends after its first field. The others must still be listed, with empty
        // values.
        row("pulse", 0x20, "0B 0000003C", {"Parameter Value=60", "Dimension="}); // cut short
        row("time", 0x20, "27 5F5E1000 000003E8", {"Seconds=1600000000", "Micro Seconds=1000"});
        // The bytes of an address come in reverse: 06 05 04 03 02 01 is shown as
        // 01:02:03:04:05:06.
        row("addresses", 0x20, "28 060504030201 0F0E0D0C0B0A 000000000000",
            {"Wi-Fi_MAC_address=01:02:03:04:05:06", "Ethernet_MAC_address=0A:0B:0C:0D:0E:0F"});
        row("battery", 0x20, "50 0102 01 00FF 0BA5 2EE0 0BB8 0FA0 0001 000C 0078 0005 004B 0060",
            {"Versions=V0102", "Temperature=2981dK", "Voltage=12000mV", "Full Charge Capacity=4000mAh",
             "Time to Full=12 minute", "State of Health=96"});
        // The IP address is reversed as well: 01 00 00 7F is 7F000001, or 2130706433. The other
        // numbers have their highest byte first.
        row("factory test", 0x20,
            "52 01 00 00 01 0002 0103 0000 00000000 0004 0064 0063 0001 0100007F 0200007F",
            {"SELV_device_3_connection_status=1", "IB_MCU_version=V0103",
             "IP_address_of_wired_network_interface=2130706433"});
        // One text is filled up with spaces and the other with zeros; both must lose the filling.
        // The value 00 00 00 32 is 50.
        const QByteArray record = QByteArray("Writing").leftJustified(16, ' ') +
                                  QByteArray("V1 V2").leftJustified(16, '\0') + hexBytes("00000032");
        QTest::newRow("upgrade") << quint8(0x20) << hexBytes("59") + QByteArray(36, 'x') + record
                                 << QStringList{"Progress_Label=Writing", "Progress_Versions=V1 V2",
                                                "Progress_Value=50"};
    }
    void readsWhatMonitorsTellOfThemselves()
    {
        QFETCH(quint8, command);
        QFETCH(QByteArray, payload);
        QFETCH(QStringList, fields);
        FrameDecoder decoder(IAP_CODEC);
        decoder.append(IAP_CODEC.build(command, payload));
        // Throws if the reply is decoded as another kind of message, so a wrong kind fails the
        // test as well.
        const auto information = std::get<Iap::InformationFields>(Iap::decodeReply(*decoder.next()));
        for (const QString &field : fields) {
            const QString name = field.section('=', 0, 0);
            // A name that is not there would give an empty value and so pass where an empty one is
            // expected; hence the check before the comparison.
            QVERIFY2(information.contains(name), qPrintable(name));
            QCOMPARE(information.value(name), field.section('=', 1));
        }
    }

    void asksAZMForItsLongSerialNumber()
    {
        const QByteArray info = hexBytes("29") + QByteArray(12, ' ') + hexBytes("07") + QByteArray(21, '\0') +
                                "ZM00000042" + QByteArray(19, '\0');
        const Conversation conversation = {
            turn("C3 01 10 10 C6", {"C3 05 10 00 00 10 40 60 C6"}),
            turn("C3 04 2A 10 40 01 7B C6", {"C3 03 2A 01 00 2B C6"}),
            {hexBytes("C3 02 20 29 49 C6"), {IAP_CODEC.build(0x20, info)}},
            timeZone("Mars/Olympus"),
            turn("C3 08 2B 02 10 37 00 00 00 00 74 C6", {"C3 04 2B 01 10 37 73 C6"})};
        ScriptedConnection connection(answersOf(conversation));
        const ProtocolTimings timings;
        IapExchange exchange(connection, timings);
        const DeviceInformation device = getDeviceInfo(exchange, *findInstrument(QStringLiteral("ZM")), 0);
        QCOMPARE(connection.sent, requestsOf(conversation));
        // The number stands behind the shorter fields of the device information, and must come out
        // without the zeros that fill its place.
        QCOMPARE(device.serialNumber, QStringLiteral("ZM00000042"));
        QCOMPARE(device.timeZone, QStringLiteral("GMT"));
    }
};

QTEST_GUILESS_MAIN(IapReadTest)
#include "IapReadTest.moc"
