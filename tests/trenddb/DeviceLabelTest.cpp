/*
 * Checks that label bytes from a device become text, masked ones through decryptLabel and plain
 * ones through parseLabel. The mask is the MD5 hash of the serial number, repeated over the bytes;
 * masked() puts it on a readable label, and decryptLabel has to take it off again.
 */
#include "trenddb/DeviceLabel.h"

#include <QCryptographicHash>
#include <QtTest>

class DeviceLabelTest : public QObject {
    Q_OBJECT

private slots:
    void masksAreTakenOff_data()
    {
        QTest::addColumn<QByteArray>("bytes");
        QTest::addColumn<QString>("text");
        // Fixed bytes that did not pass through masked(), so a mistake made alike in masked() and
        // decryptLabel would show here.
        QTest::newRow("from a device") << QByteArray::fromHex("7370f2d667f6c216") << "ROOM 12";
        QTest::newRow("cut short") << QByteArray::fromHex("7370f2d6") << "ROOM";
        QTest::newRow("empty") << masked(QByteArray(3, '\0') + "left over") << "";
        QTest::newRow("blank") << masked("  \n ") << "";
        // Raw zeros without a mask: taking the mask off would turn them into the hash itself, so
        // they have to be recognised as empty.
        QTest::newRow("never written") << QByteArray(80, '\0') << "";
        QTest::newRow("Latin-1") << masked("Zo\xeb") << "Zoë";
        QTest::newRow("longer than the mask") << masked("Hernandez, Maria Luisa") << "Hernandez, Maria Luisa";
        QTest::newRow("two names") << masked("J. Montgomery-Smith\nPATIENT-0017")
                                   << "J. Montgomery-Smith\nPATIENT-0017";
        QTest::newRow("with the device's id")
            << masked("Bed 4 by the-0123abCD-4|67-89ab-cdef-0123456789ab door") << "Bed 4 by the door";
        QTest::newRow("with another id") << masked("B-0123-45") << "B-0123-45";
    }
    void masksAreTakenOff()
    {
        QFETCH(QByteArray, bytes);
        QTEST(decryptLabel(QStringLiteral("1000012345"), view(bytes)), "text");
    }

    void plainLabelsEndAtTheFirstZero()
    {
        // The length of 8 is given because the constructor would otherwise stop at the zero and
        // drop the rest.
        QCOMPARE(parseLabel(view(QByteArray("Zo\xeb\0rest", 8))), QStringLiteral("Zoë"));
        QCOMPARE(parseLabel({}), QString());
        QCOMPARE(parseLabel(view(QByteArray("  "))), QString());
    }

private:
    static std::span<const uchar> view(const QByteArray &bytes)
    {
        return {reinterpret_cast<const uchar *>(bytes.constData()), static_cast<size_t>(bytes.size())};
    }

    static QByteArray masked(QByteArray label)
    {
        const QByteArray mask = QCryptographicHash::hash("1000012345", QCryptographicHash::Md5);
        // XOR with the same mask undoes itself. The hash has 16 bytes, so byte 16 of the label
        // meets mask[0] again.
        for (int i = 0; i < label.size(); ++i)
            label[i] = static_cast<char>(label[i] ^ mask[i % 16]);
        return label;
    }
};

QTEST_GUILESS_MAIN(DeviceLabelTest)
#include "DeviceLabelTest.moc"
