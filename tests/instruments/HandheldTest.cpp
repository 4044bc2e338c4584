/*
 * Lets VeltoK and the functions built on it talk to a ScriptedConnection, which gives prepared
 * answers to the requests in turn and records what was sent. Some tests check when a command is
 * repeated and which answers are accepted. Others check how numbers, versions and measured values
 * are read from the bytes. Commands sent as QZ_PROTOCOL_CMD carry a sequence number that runs on
 * through the life of one VeltoK, so the answers must be listed in the order of the calls.
 */
#include "instruments/qz/VeltoK.h"
#include "instruments/qz/VeltoKService.h"
#include "support/ScriptedConnection.h"

#include <QtTest>

namespace {

const ProtocolTimings NO_WAITS{.commandWait = ProtocolTimings::Duration(0)};

// A good answer to the command with this sequence number.
QByteArrayList answer(int number, const QByteArray &data = {})
{
    // The payload is the sequence number, 01 for success, and the data. A refusal has another byte
    // in place of the 01.
    return {QZ_CODEC.build(QZ_PROTOCOL_CMD, QByteArray(1, static_cast<char>(number)) + '\x01' + data)};
}

// The first of the 20 values is 37, the last 25.
QByteArray temperature(int exceptions)
{
    // Floats come with the highest byte first: 42 14 00 00 is 37, 41 C8 00 00 is 25. The 18 values
    // between them are zero, so reading at a wrong offset shows.
    return hexBytes("07 00 00 00") + static_cast<char>(exceptions) + hexBytes("42 14 00 00") +
           QByteArray(18 * sizeof(float), '\0') + hexBytes("41 C8 00 00");
}

} // namespace

class HandheldTest : public QObject {
    Q_OBJECT

private slots:
    void repeatsWhatGetsNoAnswer()
    {
        const QByteArray initiate = hexBytes("A1 01 54 54 AF");
        ScriptedConnection silent({});
        VeltoK handheld(silent, NO_WAITS);
        QVERIFY_EXCEPTION_THROWN(handheld.initiateTrendDump(), ProtocolError);
        QVERIFY_EXCEPTION_THROWN(handheld.trendDumpAck(), ProtocolError);
        // The request for the dump is sent once and repeated three times. The acknowledgement is
        // sent once and not repeated.
        QCOMPARE(silent.sent,
                 (QByteArrayList{initiate, initiate, initiate, initiate, hexBytes("A1 01 56 56 AF")}));
    }

    void takesNoOtherAnswerForItsOwn()
    {
        // The checksum should be 5D, so this counts as no answer and the request is repeated. The
        // repetition is answered in two pieces and then once more in full. That extra copy must
        // not be taken for the size of the dump, which is 00 00 00 66, or 102.
        const QByteArray damaged = hexBytes("A1 02 58 05 5C AF");
        ScriptedConnection connection(
            {{damaged},
             {hexBytes("A1 02"), hexBytes("58 04 5C AF"), hexBytes("A1 02 58 04 5C AF")},
             {hexBytes("A1 05 53 00 00 00 66 B9 AF")}});
        VeltoK handheld(connection, NO_WAITS);
        QCOMPARE(handheld.readTrendFormatRevision(), 4);
        QCOMPARE(handheld.readTrendDumpSize(), 102U);
    }

    // A repeated command is answered twice. The first piece of a dump must not stand in place of the second.
    void takesNoLateAnswerForTheNextOne()
    {
        const QByteArray first = QZ_CODEC.build(0x54, "first");
        // Silence first, then the answer to the repetition, then its late copy in front of the
        // next answer. The copy carries command 54 and must be passed over while 56 is awaited.
        ScriptedConnection connection({{}, {first}, {first, QZ_CODEC.build(0x56, "second")}});
        VeltoK handheld(connection, NO_WAITS);
        QCOMPARE(handheld.initiateTrendDump(), QByteArray("first"));
        QCOMPARE(handheld.trendDumpAck(), QByteArray("second"));
    }

    void waitsAsLongAsTheAnswerComes()
    {
        // Two gaps of 30 ms add up to more than the 50 ms allowed. The limit must therefore start
        // anew with each piece, not cover the whole answer.
        ScriptedConnection connection({{hexBytes("A1 05 53"), hexBytes("00 00"), hexBytes("00 66 B9 AF")}});
        connection.untilNextPiece = std::chrono::milliseconds(30);
        ProtocolTimings timings = NO_WAITS;
        timings.handheldReply = std::chrono::milliseconds(50);
        QCOMPARE(VeltoK(connection, timings).readTrendDumpSize(), 102U);
    }

    void tellsWhyThereIsNoData_data()
    {
        QTest::addColumn<QByteArray>("answer");
        QTest::addColumn<QString>("reason");
        QTest::newRow("refused") << hexBytes("A1 02 02 04 06 AF") << "Board Locked";
        // Sequence number 0 is right here; 02 in place of 01 refuses, and 0C is the reason.
        QTest::newRow("refused in sequence") << hexBytes("A1 04 F0 00 02 0C FE AF") << "Invalid Data";
        QTest::newRow("acknowledged") << hexBytes("A1 01 01 01 AF") << "no data";
        // A complete serial number, but under sequence number 1, while the first command carries
        // 0.
        QTest::newRow("another's answer")
            << hexBytes("A1 0D F0 01 01 31 32 33 34 35 36 37 00 00 00 5E AF") << "Invalid Sequence Number";
    }
    void tellsWhyThereIsNoData()
    {
        QFETCH(QByteArray, answer);
        QFETCH(QString, reason);
        ScriptedConnection connection({QByteArrayList{answer}});
        try {
            VeltoK(connection, NO_WAITS).readProductSerialNumber();
            QFAIL("read a serial number");
        } catch (const ProtocolError &error) {
            QCOMPARE(error.kind, ProtocolErrorKind::InstrumentSystemFaultError);
            QVERIFY2(QString(error.what()).endsWith(reason), error.what());
        }
        // A refusal is an answer, so the command must not be repeated.
        QCOMPARE(connection.sent.size(), 1);
    }

    void readsBoardAndVersions()
    {
        ScriptedConnection connection(
            {{QZ_CODEC.build(0x70, hexBytes("00 01 E2 40 00 01 00 02 00 03 00 04 00 05 00 06"))},
             {QZ_CODEC.build(0x10, hexBytes("0F 01 23 01 00 00 07"))}});
        VeltoK handheld(connection, NO_WAITS);
        const BoardInfo board = readProductInfo(handheld);
        QCOMPARE(board.serialNumber, 123456U);
        QCOMPARE(board.enabledBaseParameters, 2);
        QCOMPARE(board.possibleAcousticParameters, 6);
        const VersionInfo versions = readVersionInfo(handheld);
        QCOMPARE(versions.dspFirmwareVersion, 123);
        QCOMPARE(versions.words, (std::vector<quint16>{256, 7}));
        QCOMPARE(connection.sent,
                 (QByteArrayList{hexBytes("A1 01 70 70 AF"), hexBytes("A1 02 10 0F 1F AF")}));
    }

    void programsASerialNumber()
    {
        // Programming takes two commands, one that writes and one that reads back. The first pair
        // returns what was written; the second returns another number, which must throw although
        // the write was accepted.
        ScriptedConnection connection(
            {answer(0), answer(1, "7654321"), answer(2), answer(3, QByteArray("1234567\0", 8))});
        VeltoK handheld(connection, NO_WAITS);
        programSerialNumber(handheld, "7654321");
        QCOMPARE(connection.sent.first(), QZ_CODEC.build(QZ_PROTOCOL_CMD, hexBytes("00 01") + "7654321"));
        QVERIFY_EXCEPTION_THROWN(programSerialNumber(handheld, "7654321"), ProtocolError);
    }

    void programsCoefficients()
    {
        const QByteArray data = hexBytes("3F 80 00 00 C0 00 00 00 3D CC CC CD 00 00 00 00");
        const CoefficientData coefficients{1, -2, 0.1F, 0};
        // Read back, the four values have an 01 in front of them. The same bytes come both times:
        // they fit 0.1 but not 0.1001, so the comparison must notice a difference of a
        // ten-thousandth.
        ScriptedConnection connection(
            {answer(0), answer(1, '\x01' + data), answer(2), answer(3, '\x01' + data)});
        VeltoK handheld(connection, NO_WAITS);
        programCoefValue(handheld, coefficients);
        QCOMPARE(connection.sent.first(), QZ_CODEC.build(QZ_PROTOCOL_CMD, hexBytes("00 03") + data));
        QCOMPARE(coefficients.toString(), "1.0 -2.0 0.1 0.0");
        QVERIFY_EXCEPTION_THROWN(programCoefValue(handheld, {1, -2, 0.1001F, 0}), ProtocolError);
    }

    void measuresATemperature()
    {
        using namespace TemperatureExceptions;
        const QByteArray unstable = temperature(TEMP_EXC_TA_UNSTABLE);
        // The first reading is unstable and asked for again; the second has another exception,
        // which does not keep it from being used. Then two unstable readings in a row end in an
        // error. With the start that makes five commands.
        ScriptedConnection connection({answer(0), answer(1, unstable),
                                       answer(2, temperature(TEMP_EXC_TA_OOR)), answer(3, unstable),
                                       answer(4, unstable)});
        VeltoK handheld(connection, NO_WAITS);
        startIRTemperatureMeasurement(handheld);
        const IRTemperature reading = readIRTemperatureMeasurement(handheld);
        QCOMPARE(reading.dataIdentifier, 7);
        QCOMPARE(reading.surfaceCelsius, 37.0F);
        QCOMPARE(reading.ta, 25.0F);
        QVERIFY_EXCEPTION_THROWN(readIRTemperatureMeasurement(handheld), ProtocolError);
        QCOMPARE(connection.sent.size(), 5);
    }

    void identifiesTheThermometer()
    {
        // Words come with the lowest byte first: 04 01 is 260. In the second answer the third word
        // is zero, and such an identifier must be refused.
        ScriptedConnection connection(
            {answer(0, hexBytes("01 00 02 00 03 00 04 01")), answer(1, hexBytes("01 00 02 00 00 00 04 01"))});
        VeltoK handheld(connection, NO_WAITS);
        const IrChipUIDInfo chip = readIrChipUID(handheld);
        QCOMPARE(chip.formatUuid(), "1-2-3-260");
        QVERIFY(IrChipUIDInfo::fromString("1-2-3-260") == chip);
        QVERIFY(!IrChipUIDInfo::fromString("1-2-3"));
        QVERIFY_EXCEPTION_THROWN(readIrChipUID(handheld), ProtocolError);
    }
};

QTEST_GUILESS_MAIN(HandheldTest)
#include "HandheldTest.moc"
