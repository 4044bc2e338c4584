/*
 * Checks the catalogue of stored value types: a code leads to its entry, the entry tells how many
 * bytes to read, and dividing the number read by its divisor gives the real value. Each row
 * supplies five bytes although its type needs four at most, so the reader's position shows whether
 * exactly the right width was consumed.
 */
#include "trend/catalogue/ValueTypes.h"

#include <QtTest>

class ValueTypesTest : public QObject {
    Q_OBJECT

private slots:
    void readsAndScalesAValue_data()
    {
        using enum TrendDBDataTypeEnum;
        QTest::addColumn<int>("code");
        QTest::addColumn<QByteArray>("bytes");
        QTest::addColumn<int>("width");
        QTest::addColumn<double>("value");
        const auto row = [](TrendDBDataTypeEnum type, const char *hex, int width, double value) {
            QTest::newRow(qPrintable(label(type)))
                << static_cast<int>(type) << QByteArray::fromHex(hex) << width << value;
        };
        row(FLOAT, "0000c03fff", 4, 1.5);
        // The lowest byte comes first, so these bytes form 0xFFFFFFFE: 4294967294 unsigned, and -2
        // in the signed row below.
        row(UINT32, "feffffffff", 4, 4294967294);
        row(INT32, "feffffffff", 4, -2);
        row(UINT16, "38ffffffff", 2, 65336);
        row(INT8, "feffffffff", 1, -2);
        row(CHAR, "45ffffffff", 1, 'E');
        // 0x80 must become 1, not 128.
        row(BOOL, "80ffffffff", 1, 1);
        row(STRING, "45ffffffff", 1, 'E');
        // The bytes form 0xFFFFFC18, which is -1000 signed, and -1000 / 1000 = -1.
        row(FIXED32_1000, "18fcffffff", 4, -1);
        row(UFIXED16_100, "38ffffffff", 2, 653.36);
        // 0xFF38 is -200 when signed, hence -2. The unsigned row above reads the same bytes as
        // 65336.
        row(FIXED16_100, "38ffffffff", 2, -2);
    }
    void readsAndScalesAValue()
    {
        QFETCH(int, code);
        QFETCH(QByteArray, bytes);
        const ValueType *type = findValueType(static_cast<TrendDBDataTypeEnum>(code));
        QVERIFY(type);
        ByteReader reader(bytes);
        QTEST(readStoredNumber(reader, *type) / type->divisor, "value");
        QTEST(static_cast<int>(reader.position()), "width");

        // One byte too few must raise an error instead of giving a partial number. For types of
        // one byte this leaves no data at all.
        const QByteArray tooShort = bytes.left(type->byteWidth - 1);
        ByteReader shortReader(tooShort);
        QVERIFY_EXCEPTION_THROWN(readStoredNumber(shortReader, *type), ShortDataError);
    }

    void everyTypeStandsAtItsCode()
    {
        for (int code = 1; code <= 22; ++code) {
            const ValueType *type = findValueType(static_cast<TrendDBDataTypeEnum>(code));
            QVERIFY(type);
            QCOMPARE(static_cast<int>(type->member), code);
            // The lambda receives a zero of the C++ type used for reading, whose size has to agree
            // with the width in the catalogue.
            const int storedWidth = withStoredType(*type, [](auto zero) -> int { return sizeof zero; });
            QCOMPARE(storedWidth, type->byteWidth);
        }
    }

    void unknownCodesHaveNoType()
    {
        // 0 and 23 are the direct neighbours of the valid codes, so both bounds are tested.
        for (const int code : {-1, 0, 23})
            QVERIFY(!findValueType(static_cast<TrendDBDataTypeEnum>(code)));
    }
};

QTEST_GUILESS_MAIN(ValueTypesTest)
#include "ValueTypesTest.moc"
