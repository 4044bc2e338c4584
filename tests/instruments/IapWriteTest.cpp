/*
 * Checks how files are sent to an instrument over IAP by playing scripted conversations. A test
 * lists turns, pairing a request frame with its answers; the connection is given just the answers,
 * and the frames it was sent are compared with the listed requests afterwards. The opening turns
 * are shared, so a test adds those that belong to its own file. Failures are checked the same way,
 * with the kind of error in place of the closing message.
 */
#include "foundation/FileHelper.h"
#include "instruments/FrameCodec.h"
#include "instruments/ProtocolError.h"
#include "instruments/iap/IapFileWrite.h"
#include "support/Endings.h"
#include "support/IapConversation.h"

#include <QTemporaryDir>
#include <QtTest>

namespace {

// Up to the question whether the instrument has a fault.
Conversation introduction(const char *revision, const char *deviceInfo = DEVICE_INFO)
{
    // The device information is asked for twice. The first answer is fixed and the parameter
    // replaces the second, so a fault put there shows up in the last turn of the introduction.
    return {turn("C3 01 10 10 C6", {revision}), turn("C3 02 20 29 49 C6", {DEVICE_INFO}),
            turn("C3 01 46 46 C6", {"C3 02 02 02 04 C6"}), turn("C3 02 20 29 49 C6", {deviceInfo})};
}
constexpr char REVISION_1031[] = "C3 05 10 00 00 10 31 51 C6";
constexpr char REVISION_1028[] = "C3 05 10 00 00 10 28 48 C6";
constexpr char STATUS_OK[] = "C3 05 72 0B 00 03 00 80 C6";

QString write(ScriptedConnection &connection, const SentFile &file)
{
    return writeOverIAP(connection, *findInstrument(QStringLiteral("Arbel")), file, {});
}

} // namespace

// Lets the error kind travel as a test data column. The macro has to stand at global scope,
// outside the unnamed namespace.
Q_DECLARE_METATYPE(ProtocolErrorKind)

class IapWriteTest : public QObject {
    Q_OBJECT

private slots:
    void sendsAPolicy()
    {
        const QTemporaryDir directory;
        const QString path = directory.filePath(QStringLiteral("ADTPolicy.json"));
        // Two bytes more than one block holds: 4089 is 0F F9, the block size in the first request
        // below, and the total of 4091 is announced as 00 00 0F FB.
        const QByteArray content = QByteArray(4089, 'a') + "bc";
        writeBytesToFile(path, content);
        // The full block starts with 05 and offset 0, the last one with 07 and offset 0F F9, where
        // the first ended. The closing 72 09 frame gets no answer, so the writer must not wait for
        // one.
        const Conversation conversation =
            introduction(REVISION_1031) +
            Conversation{
                turn("C3 06 72 03 0A 01 0F F9 88 C6", {"C3 05 72 04 03 0A 01 84 C6"}),
                {IAP_CODEC.build(0x72, hexBytes("01 03") + "ADTPolicy.json" + hexBytes("00 00 0F FB")),
                 {hexBytes(STATUS_OK)}},
                {IAP_CODEC.build(0x72, hexBytes("05 03 00 00 00 00") + content.left(4089)),
                 {hexBytes(STATUS_OK)}},
                {IAP_CODEC.build(0x72, hexBytes("07 03 00 00 0F F9") + "bc"), {hexBytes(STATUS_OK)}},
                turn("C3 03 72 09 03 7E C6", {})};
        ScriptedConnection connection(answersOf(conversation));
        QCOMPARE(write(connection, loadPolicy(path)),
                 QStringLiteral("The policy file was successfully sent to Ostrana Arbel."));
        QCOMPARE(connection.sent, requestsOf(conversation));
    }

    void sendsANetworkConfigurationToAnOlderInstrument()
    {
        const QByteArray end = hexBytes("00 00 00 02");
        const Conversation conversation =
            introduction(REVISION_1028) +
            Conversation{{IAP_CODEC.build(0x70, hexBytes("00 00") + "wifi.cfg" + end), {hexBytes(ACK)}},
                         {IAP_CODEC.build(0x70, hexBytes("03 00 00 00 00 00") + "ab"), {hexBytes(ACK)}}};
        // Both texts must give the same frames with a length of 2, so a trailing zero byte is not
        // sent. The explicit size 3 keeps that byte in the array.
        for (const QByteArray &text : {QByteArray("ab"), QByteArray("ab\0", 3)}) {
            ScriptedConnection connection(answersOf(conversation));
            QCOMPARE(write(connection, loadNetworkConfiguration(text)),
                     QStringLiteral("Please restart Ostrana Arbel to establish new setting."));
            QCOMPARE(connection.sent, requestsOf(conversation));
        }
    }

    void saysWhatWentWrong_data()
    {
        using enum ProtocolErrorKind;
        QTest::addColumn<Conversation>("conversation");
        QTest::addColumn<ProtocolErrorKind>("kind");
        const auto row = [](const char *name, const Conversation &conversation, ProtocolErrorKind kind) {
            QTest::newRow(name) << conversation << kind;
        };
        row("old revision", {turn("C3 01 10 10 C6", {REVISION_1028})}, ProtocolRevisionNotSupported);
        QByteArray faulty = hexBytes(DEVICE_INFO);
        // Writes the bytes 80 00 0A 00 into the last device information. The checksum before the
        // end byte must grow by the same amounts, 5B + 80 + 0A = E5, or the frame would no longer
        // add up.
        qToBigEndian(0x80000A00, faulty.data() + 29);
        faulty[faulty.size() - 2] = static_cast<char>(0x5B + 0x80 + 0x0A);
        row("speaker fault", introduction(REVISION_1031, faulty.toHex().constData()),
            InstrumentSystemFaultError);
        // The refusal differs from STATUS_OK in the byte after 0B, 01 instead of 00, and in the
        // checksum that follows from it.
        row("write error",
            introduction(REVISION_1031) +
                Conversation{turn("C3 06 72 03 0A 01 0F F9 88 C6", {"C3 05 72 04 03 0A 01 84 C6"}),
                             turn("C3 08 72 01 03 70 00 00 00 01 E7 C6", {"C3 05 72 0B 01 03 00 81 C6"})},
            TransferError);
    }
    void saysWhatWentWrong()
    {
        QFETCH(Conversation, conversation);
        QFETCH(ProtocolErrorKind, kind);
        ScriptedConnection connection(answersOf(conversation));
        const SentFile file{SentFileType::Policy, QStringLiteral("p"), "x"};
        QVERIFY(errorKind<ProtocolError>([&] { write(connection, file); }) == kind);
        // Also proves that no further frame goes out once the error has occurred.
        QCOMPARE(connection.sent, requestsOf(conversation));
    }
};

QTEST_GUILESS_MAIN(IapWriteTest)
#include "IapWriteTest.moc"
