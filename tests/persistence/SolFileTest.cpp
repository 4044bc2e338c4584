/*
 * Builds small files byte by byte, in versions 0 and 3, and checks what readSolFile makes of them.
 * The notation of digits and quoted texts becomes bytes, solFile puts a header with a matching
 * length in front, and read stores the result in a temporary folder and parses it. Other tests
 * read back what writeSolFile wrote, or feed in content that is cut short, altered or nested too
 * deeply, where a FileError is the accepted way to fail.
 */
#include "persistence/formergeneration/SolFile.h"

#include "foundation/FileError.h"

#include <QtTest>

namespace {

// "0003 'one' 00": hexadecimal digits, and texts between quotes.
QByteArray bytes(const QByteArray &notation)
{
    QByteArray result;
    const QList<QByteArray> parts = notation.split('\'');
    // The split leaves digits at even places and texts at odd ones: "'s' 00" gives "", "s" and "
    // 00", where the empty first part keeps the count right. fromHex skips the spaces. A text
    // cannot itself hold a quote.
    for (int i = 0; i < parts.size(); ++i)
        result += i % 2 == 0 ? QByteArray::fromHex(parts[i]) : parts[i];
    return result;
}

QByteArray solFile(int version, const QByteArray &entries)
{
    const QByteArray body = bytes("'TCSO' 000400000000 0001 's' 000000") + char(version) + entries;
    QByteArray length(4, '\0');
    // The length counts the body alone, without the two bytes before it and its own four. It is
    // worked out for whatever entries are passed, so altered entries do not fail for a wrong
    // length.
    qToBigEndian<quint32>(static_cast<quint32>(body.size()), length.data());
    return bytes("00BF") + length + body;
}

// Each value with its name, and the zero that ends an entry.
const QByteArray AMF0 =
    bytes("0001 'a' 00 3FF8000000000000 00" // 1.5
          "0001 'b' 01 01 00"
          "0001 'c' 02 0003 'C:/' 00"
          "0001 'd' 03 0001 'x' 0A 00000002 05 06 0001 'y' 01 00 000009 00" // objects 0, 1
          "0001 'e' 07 0001 00"
          "0001 'f' 08 000000FF 0001 'x' 07 0002 000009 00" // object 2, which holds itself
          "0001 'g' 0B 4277000000000000 0000 00"
          "0001 'h' 0C 00000002 C3A9 00"
          "0001 'i' 10 0003 'Tag' 0000 09 00");

// A text's length is written doubled plus one, so 03 is one byte and 07 three; an even number
// refers to an earlier text. Names count as texts too: a is 0, C:/ is 1, b 2, c 3 and x 4, which
// makes 02 mean C:/ and 08 mean x. An entry added in the middle would shift these numbers.
const QByteArray AMF3 = bytes("03 'a' 06 07 'C:/' 00"           // texts 0, 1
                              "03 'b' 06 02 00"                 // text 2 names text 1
                              "03 'c' 0A 13 01 03 'x' 04 05 00" // object 0 of the class with member x
                              "03 'd' 0A 01 04 FFFFFFFF 00"     // object 1 of the same class
                              "03 'e' 0A 00 00"
                              "03 'f' 0A 0B 01 08 02 03 'y' 04 8100 01 00" // x (text 4, by reference) and y
                              "03 'g' 09 05 01 03 09 06 00"                // object 3, which holds itself
                              "03 'h' 09 03 03 'z' 02 01 01 00"
                              "03 'i' 08 01 4277000000000000 00"
                              "03 'j' 0C 05 0102 00"
                              "03 'k' 0D 05 00 00000007 FFFFFFFF 00"
                              "03 'l' 10 03 00 01 05 3FF8000000000000 00"
                              "03 'm' 11 03 00 06 03 'n' 0B 09 '<a/>' 00");

} // namespace

class SolFileTest : public QObject {
    Q_OBJECT

    const QTemporaryDir m_folder;

    QVariantMap read(const QByteArray &content)
    {
        const QString path = m_folder.filePath(QStringLiteral("app_settings.sol"));
        QFile::remove(path); // overwriting it would wait for the disk, thousands of times
        QFile file(path);
        // QVERIFY returns without a value, which a function with a result cannot do, hence qFatal.
        if (!file.open(QIODevice::WriteOnly) || file.write(content) != content.size())
            qFatal("No file");
        file.close();
        return readSolFile(path);
    }

private slots:
    void valuesOfBothVersions()
    {
        const QVariant date = 1580547964928.0;
        const QVariantList nothing{{}, {}};
        // A reference to an object that is still being read comes back as an empty value: x in f
        // here, and the second element of g in version 3. A reference to a finished one repeats
        // it, as e repeats the list in d.
        const QVariantMap expected0{{"a", 1.5},          {"b", true},
                                    {"c", "C:/"},        {"d", QVariantMap{{"x", nothing}, {"y", false}}},
                                    {"e", nothing},      {"f", QVariantMap{{"x", QVariant()}}},
                                    {"g", date},         {"h", QStringLiteral("é")},
                                    {"i", QVariantMap()}};
        QCOMPARE(read(solFile(0, AMF0)), expected0);

        const QVariantMap expected3{{"a", "C:/"},
                                    {"b", "C:/"},
                                    {"c", QVariantMap{{"x", 5}}},
                                    {"d", QVariantMap{{"x", -1}}},
                                    {"e", QVariantMap{{"x", 5}}},
                                    {"f", QVariantMap{{"x", false}, {"y", 128}}},
                                    {"g", QVariantList{true, QVariant()}},
                                    {"h", QVariantMap{{"0", QVariant()}, {"z", false}}},
                                    {"i", date},
                                    {"j", QByteArray("\1\2")},
                                    {"k", QVariantList{7, -1}},
                                    {"l", QVariantList{1.5}},
                                    {"m", QVariantMap{{"n", "<a/>"}}}};
        QCOMPARE(read(solFile(3, AMF3)), expected3);
    }

    void whatIsWrittenReadsTheSame()
    {
        const QString path = m_folder.filePath(QStringLiteral("new/app_settings.sol"));
        // The folder "new" does not exist yet, so writing has to create it. The 70,000 characters
        // of c are more than a length of two bytes can count, which ends at 65,535.
        const QVariantMap entries{
            {"a", 1.5},
            {"b", true},
            {"c", QString(70'000, QChar(u'é'))},
            {"d", QVariantMap{{"x", QVariantList{QVariant(), "C:/"}}, {"y", QVariantMap()}}}};
        writeSolFile(path, entries);
        QCOMPARE(readSolFile(path), entries);
        // Without IfPresent::Replace the call throws and the file that is there stays as it was.
        QVERIFY_EXCEPTION_THROWN(writeSolFile(path, {}), FileError);
        QCOMPARE(readSolFile(path), entries);
        writeSolFile(path, {{"a", 1}}, IfPresent::Replace);
        QCOMPARE(readSolFile(path), (QVariantMap{{"a", 1.0}}));
    }

    void damagedFiles()
    {
        // The default seed gives the same numbers in every run, so a failure can be repeated.
        std::minstd_rand random;
        for (const auto &[version, entries] : {std::pair(0, AMF0), std::pair(3, AMF3)}) {
            const QByteArray whole = solFile(version, entries);
            for (int length = 0; length < whole.size(); ++length)
                QVERIFY_EXCEPTION_THROWN(read(whole.left(length)), FileError);
            for (int i = 0; i < 5000; ++i) {
                // The + 1 keeps at least one byte; with none, the remainder in the next statement
                // would divide by zero.
                QByteArray changed = entries.left(static_cast<int>(random() % entries.size()) + 1);
                changed[static_cast<int>(random() % changed.size())] = static_cast<char>(random());
                // Altered bytes may still make sense, so a normal return is accepted too.
                try {
                    read(solFile(version, changed));
                } catch (const FileError &) {
                }
            }
        }
    }

    void nestingIsBounded_data()
    {
        QTest::addColumn<int>("version");
        QTest::addColumn<QByteArray>("entries");

        constexpr int MANY = 200000;
        QTest::newRow("AMF0") << 0 << bytes("0001 'a'") + bytes("0A 00000001").repeated(MANY);
        QTest::newRow("AMF3") << 3 << bytes("03 'a'") + bytes("09 03 01").repeated(MANY);

        // Lists that each hold the one before: flat in the file, deep in memory.
        QByteArray chain = bytes("03 'a' 09 01 01 00");
        // Round i adds object i + 1, a list whose one element refers to object i. The reference is
        // i doubled, with seven bits in each byte: for i = 100 that is 200, written as 81 48. The
        // largest, 15,998 for i = 7999, still fits the 14 bits of two bytes.
        for (int i = 0; i < 8000; ++i)
            chain += bytes("00 09 03 01 09") + char(0x80 | i >> 6) + char(i << 1 & 0x7F) + bytes("00");
        QTest::newRow("references") << 3 << chain;
    }

    void nestingIsBounded()
    {
        QFETCH(int, version);
        QFETCH(QByteArray, entries);
        QVERIFY_EXCEPTION_THROWN(read(solFile(version, entries)), FileError);
    }
};

QTEST_GUILESS_MAIN(SolFileTest)
#include "SolFileTest.moc"
