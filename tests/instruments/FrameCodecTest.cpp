/*
 * Checks how frames are built and how they are found again in a stream of bytes. A frame is a
 * start byte, a length, the command, the payload, a checksum and an end byte; IAP_CODEC and
 * QZ_CODEC differ in the start and end bytes. FrameDecoder collects pieces through append(), and
 * next() is called until it has no whole frame left.
 */
#include "instruments/FrameCodec.h"
#include "support/ScriptedConnection.h"

#include <QtTest>

class FrameCodecTest : public QObject {
    Q_OBJECT

private slots:
    void buildsWhatInstrumentsRead_data()
    {
        QTest::addColumn<QByteArray>("built");
        QTest::addColumn<QByteArray>("expected");
        QTest::newRow("bare") << IAP_CODEC.build(0x10) << hexBytes("C3 01 10 10 C6");
        QTest::newRow("payload") << QZ_CODEC.build(0x23, hexBytes("06")) << hexBytes("A1 02 23 06 29 AF");
        // The checksum keeps the lowest byte of the sum of command and payload: three times F0 is
        // 2D0, so D0 is sent.
        QTest::newRow("sum beyond 255")
            << IAP_CODEC.build(0xF0, hexBytes("F0 F0")) << hexBytes("C3 03 F0 F0 F0 D0 C6");
        // The length counts the command too: 248 + 1 is F9, which still fits the short form. One
        // byte more makes 250, and from there FF announces a length of two bytes, 00 FA.
        QTest::newRow("last short") << IAP_CODEC.build(0, QByteArray(248, '\0')).left(3)
                                    << hexBytes("C3 F9 00");
        QTest::newRow("first long") << IAP_CODEC.build(0, QByteArray(249, '\0')).left(5)
                                    << hexBytes("C3 FF 00 FA 00");
    }
    void buildsWhatInstrumentsRead()
    {
        QFETCH(QByteArray, built);
        QTEST(built, "expected");
    }

    // Whatever stands between them, and wherever the stream is cut.
    void findsEveryFrame()
    {
        // The payload is full of start bytes and ends with an end byte, so a decoder that looks
        // for these instead of counting gets lost.
        const QByteArray big = QByteArray(1000, '\xC3') + '\xC6';
        // Two false starts stand before the big frame. C3 00 has no room for a command. C3 02 01
        // takes the real C3 as its payload, and finds 03 from the long length where C6 should be.
        // The search must then go on right behind the false start, or the big frame is lost.
        const QByteArray stream = hexBytes("00 C6 FF") + IAP_CODEC.build(1) + hexBytes("C3 00 C3 02 01") +
                                  IAP_CODEC.build(0x73, big) + hexBytes("C6") +
                                  IAP_CODEC.build(2, QByteArray(1, '\x0B'));
        for (int piece = 1; piece <= stream.size(); ++piece) {
            FrameDecoder decoder(IAP_CODEC);
            QByteArrayList frames;
            for (int start = 0; start < stream.size(); start += piece) {
                decoder.append(stream.mid(start, piece));
                while (const std::optional<Frame> frame = decoder.next()) {
                    QVERIFY(frame->hasValidChecksum);
                    const auto *payload = reinterpret_cast<const char *>(frame->payload.data());
                    frames.append(static_cast<char>(frame->command) +
                                  QByteArray(payload, static_cast<int>(frame->payload.size())));
                }
            }
            QCOMPARE(frames, (QByteArrayList{"\x01", '\x73' + big, "\x02\x0B"}));
        }
    }

    void tellsADamagedFrame()
    {
        FrameDecoder decoder(QZ_CODEC);
        // 58 + 04 is 5C, not 5D. The damaged frame is handed out with its mark, not dropped, and
        // the good one behind it is still found.
        decoder.append(hexBytes("A1 02 58 04 5D AF A1 01 01 01 AF"));
        QVERIFY(!decoder.next()->hasValidChecksum);
        QVERIFY(decoder.next()->hasValidChecksum);
        QVERIFY(!decoder.next());
    }
};

QTEST_GUILESS_MAIN(FrameCodecTest)
#include "FrameCodecTest.moc"
