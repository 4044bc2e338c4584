/*
 * Decodes a Flash local shared object into a map of its entries. decode checks the envelope and
 * picks the reader for the file's AMF version; readEntries then lets that one reader take names
 * and values in turn until the bytes run out. The readers gather earlier objects, and in AMF3 also
 * texts and class layouts, in tables that later bytes refer to by position. So bytes have to be
 * read strictly in order, and even a name that nobody needs must go through readName. Anything
 * malformed throws, and readSolFile adds the path.
 */
#include "persistence/formergeneration/SolFile.h"

#include "foundation/ByteReader.h"
#include "foundation/FileError.h"
#include "foundation/FileHelper.h"

#include <utility>

namespace {

// Bounds both the objects being read at one time and the height of finished ones that are referred
// to.
constexpr int MAX_NESTING = 64;

QString readText(ByteReader &bytes, size_t length)
{
    const auto text = bytes.readBytes(length);
    return QString::fromUtf8(reinterpret_cast<const char *>(text.data()), static_cast<int>(text.size()));
}

// Values that later ones may refer to, by their order in the file. References let a flat file build values
// nested without end, whose destruction would exhaust the stack: so they count as nesting.
class Objects {
public:
    // `readContent` answers with the value, which may hold further objects.
    template <class Read> QVariant add(Read readContent)
    {
        if (m_nesting == MAX_NESTING)
            throw std::runtime_error("values are nested too deeply");
        // The place is taken before the content is read, because references count objects by where
        // they begin: an outer object comes before those inside it.
        const size_t index = m_objects.size();
        m_objects.emplace_back(); // an object that holds itself finds null there
        // The height is measured afresh for this object, and that of its earlier siblings put
        // aside. An array that holds one empty array shows it: the inner one gets height 0 + 1 =
        // 1, the outer one 1 + 1 = 2.
        const int heightBeside = std::exchange(m_height, 0);
        ++m_nesting;
        QVariant value = readContent();
        --m_nesting;
        // Goes by index, as reading the content may have made the vector grow and move.
        m_objects[index] = {value, m_height + 1};
        m_height = std::max(heightBeside, m_height + 1);
        return value;
    }

    QVariant get(size_t index)
    {
        // at() throws for a place that has not been reached yet.
        const Object &object = m_objects.at(index);
        // With four objects open, a value of height 60 just fits; with five, 5 + 60 = 65 is
        // refused.
        if (m_nesting + object.height > MAX_NESTING)
            throw std::runtime_error("values are nested too deeply");
        // A reference adds to the height of the object around it as if the value stood there
        // itself. Without this, a chain of references would stay at height 1.
        m_height = std::max(m_height, object.height);
        return object.value;
    }

private:
    struct Object {
        QVariant value;
        int height = 0;
    };
    std::vector<Object> m_objects;
    int m_nesting = 0;
    int m_height = 0; // of the highest object so far in the one being read
};

class Amf0Reader {
public:
    explicit Amf0Reader(ByteReader &bytes) : m_bytes(bytes) {}

    QString readName() { return readText(m_bytes, m_bytes.readBigEndian<quint16>()); }
    QVariant readValue() { return readValue(m_bytes.read<quint8>()); }

private:
    enum Marker : quint8 {
        Number = 0x00,
        Boolean = 0x01,
        String = 0x02,
        Object = 0x03,
        Null = 0x05,
        Undefined = 0x06,
        Reference = 0x07,
        NamedArray = 0x08,
        ObjectEnd = 0x09,
        Array = 0x0A,
        Date = 0x0B,
        LongString = 0x0C,
        Unsupported = 0x0D,
        Xml = 0x0F,
        ClassObject = 0x10
    };

    // Apart from the public overload because readMembers has already taken the marker to see
    // whether the object ends.
    QVariant readValue(quint8 marker)
    {
        switch (marker) {
        case Number:
            return m_bytes.readBigEndian<double>();
        case Boolean:
            return m_bytes.read<quint8>() != 0;
        case String:
            return readName();
        case LongString:
        case Xml:
            return readText(m_bytes, m_bytes.readBigEndian<quint32>());
        case Null:
        case Undefined:
        case Unsupported:
            return {};
        // Handed on as the bare number, not as a date type.
        case Date: {
            const auto time = m_bytes.readBigEndian<double>();
            m_bytes.skip(sizeof(qint16)); // a time zone that nobody fills in
            return time;
        }
        case Reference:
            return m_objects.get(m_bytes.readBigEndian<quint16>());
        case ClassObject:
            readName();
            return readMembers();
        case NamedArray:
            m_bytes.skip(sizeof(quint32)); // the number of members is only a hint
            return readMembers();
        case Object:
            return readMembers();
        case Array:
            return readItems();
        default:
            throw std::runtime_error("a value of unknown type");
        }
    }

    // Each member is a name, a marker and a value. The end is a marker as well and has a name
    // before it, which is read and dropped; the name alone, even an empty one, does not end the
    // object.
    QVariant readMembers()
    {
        return m_objects.add([&] {
            QVariantMap members;
            for (;;) {
                const QString name = readName();
                const auto marker = m_bytes.read<quint8>();
                if (marker == ObjectEnd)
                    return members;
                members.insert(name, readValue(marker));
            }
        });
    }

    QVariant readItems()
    {
        return m_objects.add([&] {
            QVariantList items;
            for (auto left = m_bytes.readBigEndian<quint32>(); left > 0; --left)
                items.append(readValue());
            return items;
        });
    }

    ByteReader &m_bytes;
    Objects m_objects;
};

class Amf3Reader {
public:
    explicit Amf3Reader(ByteReader &bytes) : m_bytes(bytes) {}

    // The low bit of the header tells a new text from an earlier one: a first byte of 7 announces
    // 3 bytes of text, a 2 stands for the text at place 1. Empty texts are not entered in the
    // table, as that would shift the places of the later ones.
    QString readName()
    {
        const Header header = readHeader();
        if (header.isReference)
            return m_texts.at(header.number);
        QString text = readText(m_bytes, header.number);
        if (!text.isEmpty())
            m_texts.push_back(text);
        return text;
    }

    QVariant readValue()
    {
        const auto marker = m_bytes.read<quint8>();
        switch (marker) {
        case Undefined:
        case Null:
            return {};
        case False:
            return false;
        case True:
            return true;
        // Numbers from 2^28 on stand for negative ones: 536870911 - 536870912 gives -1, while
        // 268435455 stays as it is.
        case Integer: {
            const auto number = static_cast<int>(readNumber());
            return number < 1 << 28 ? number : number - (1 << 29); // 29 bits with a sign
        }
        case Double:
            return m_bytes.readBigEndian<double>();
        case String:
            return readName();
        default:
            break;
        }

        // The remaining types all begin with a header, a date too, although it has no use for the
        // number. A marker of unknown type is refused in readContent.
        const Header header = readHeader();
        if (header.isReference)
            return m_objects.get(header.number);
        return m_objects.add([&] { return readContent(marker, header.number); });
    }

private:
    enum Marker : quint8 {
        Undefined = 0x00,
        Null = 0x01,
        False = 0x02,
        True = 0x03,
        Integer = 0x04,
        Double = 0x05,
        String = 0x06,
        XmlDocument = 0x07,
        Date = 0x08,
        Array = 0x09,
        Object = 0x0A,
        Xml = 0x0B,
        Bytes = 0x0C,
        IntVector = 0x0D,
        UnsignedVector = 0x0E,
        DoubleVector = 0x0F,
        ObjectVector = 0x10,
        Dictionary = 0x11
    };

    // The place of an earlier value, or a length or count.
    struct Header {
        bool isReference;
        quint32 number;
    };

    // What objects of one class have in common.
    struct Traits {
        std::vector<QString> members;
        bool hasMoreMembers; // which each object names itself
    };

    // Seven bits in each of up to three bytes, eight in the fourth.
    quint32 readNumber()
    {
        // A high bit announces a further byte: 0x81 0x00 gives 1 << 7 | 0 = 128. The fourth byte
        // needs no such bit and gives all eight, which makes 3 * 7 + 8 = 29 bits.
        quint32 number = 0;
        for (int i = 0; i < 3; ++i) {
            const auto byte = m_bytes.read<quint8>();
            number = number << 7 | (byte & 0x7Fu);
            if (byte < 0x80)
                return number;
        }
        return number << 8 | m_bytes.read<quint8>();
    }

    Header readHeader()
    {
        const quint32 number = readNumber();
        return {(number & 1) == 0, number >> 1};
    }

    QVariant readContent(quint8 marker, quint32 count)
    {
        // Relies on the order of the markers: the vectors and the dictionary are the highest. The
        // byte stands after the count and before the items or the name of their class.
        if (marker >= IntVector)
            m_bytes.skip(1); // whether a vector's length is fixed, or a dictionary keeps its keys alive
        switch (marker) {
        case Date:
            return m_bytes.readBigEndian<double>();
        case XmlDocument:
        case Xml:
            return readText(m_bytes, count);
        case Bytes: {
            const auto bytes = m_bytes.readBytes(count);
            return QByteArray(reinterpret_cast<const char *>(bytes.data()), static_cast<int>(bytes.size()));
        }
        case Array:
            return readArray(count);
        case Object:
            return readObject(count);
        case IntVector:
            return readItems(count, [&] { return m_bytes.readBigEndian<qint32>(); });
        case UnsignedVector:
            return readItems(count, [&] { return m_bytes.readBigEndian<quint32>(); });
        case DoubleVector:
            return readItems(count, [&] { return m_bytes.readBigEndian<double>(); });
        case ObjectVector:
            // Cannot be skipped, since the name may enter the table of texts.
            readName(); // the class of the items
            return readItems(count, [&] { return readValue(); });
        case Dictionary:
            return readDictionary(count);
        default:
            throw std::runtime_error("a value of unknown type");
        }
    }

    void readNamedMembers(QVariantMap &members)
    {
        // An empty name ends the list and has no value after it.
        for (QString name = readName(); !name.isEmpty(); name = readName())
            members.insert(name, readValue());
    }

    // Named members stand before the counted ones. An array with names is a map.
    QVariant readArray(quint32 count)
    {
        QVariantMap members;
        readNamedMembers(members);
        const QVariantList items = readItems(count, [&] { return readValue(); });
        if (members.isEmpty())
            return items;
        // Items get their position as name: a member "a" and two items give the keys "a", "0" and
        // "1". An item replaces a member that already has its number as name.
        for (int i = 0; i < items.size(); ++i)
            members.insert(QString::number(i), items[i]);
        return members;
    }

    // The values of the class's own members come first, without names and in the order of the
    // traits; only then come those that the object names itself.
    QVariant readObject(quint32 header)
    {
        const Traits traits = readTraits(header);
        QVariantMap members;
        for (const QString &name : traits.members)
            members.insert(name, readValue());
        if (traits.hasMoreMembers)
            readNamedMembers(members);
        return members;
    }

    Traits readTraits(quint32 header)
    {
        // readHeader has already removed the lowest bit. A number of 21, binary 10101, thus means:
        // traits follow here, no format of its own, more members by name, and 21 >> 3 = 2 members
        // of the class.
        if ((header & 1) == 0)
            return m_traits.at(header >> 1);
        // Only the class itself knows how long such content is, so there is no way to read past
        // it.
        if ((header & 2) != 0)
            throw std::runtime_error("an object in a format of its own");
        readName(); // the class
        Traits traits{{}, (header & 4) != 0};
        for (quint32 left = header >> 3; left > 0; --left)
            traits.members.push_back(readName());
        // Entered before the values are read, so that an object inside this one can already refer
        // to the traits of the same class.
        m_traits.push_back(traits);
        return traits;
    }

    template <class Read> QVariantList readItems(quint32 count, Read readItem)
    {
        QVariantList items;
        for (quint32 i = 0; i < count; ++i)
            items.append(readItem());
        return items;
    }

    QVariant readDictionary(quint32 count)
    {
        QVariantMap members;
        for (quint32 i = 0; i < count; ++i) {
            // Keys may be of any type but become texts here. Of keys with the same text the last
            // one wins, and objects as keys all become an empty text.
            const QString name = readValue().toString();
            members.insert(name, readValue());
        }
        return members;
    }

    ByteReader &m_bytes;
    Objects m_objects;
    std::vector<QString> m_texts;
    std::vector<Traits> m_traits;
};

template <class Reader> QVariantMap readEntries(ByteReader &bytes)
{
    // One reader for all entries, since an entry may refer to objects and texts of those before
    // it.
    Reader reader(bytes);
    QVariantMap entries;
    while (!bytes.atEnd()) {
        const QString name = reader.readName();
        entries.insert(name, reader.readValue());
        // A zero byte closes each entry. Anything else shows that the value was not read to its
        // proper end, and the following names would be nonsense.
        if (bytes.read<quint8>() != 0)
            throw std::runtime_error("an entry does not end where it should");
    }
    return entries;
}

QVariantMap decode(const QByteArray &file)
{
    ByteReader envelope(file);
    if (envelope.readBigEndian<quint16>() != 0x00BF)
        throw std::runtime_error("no shared object");
    // The second reader sees only the length that the envelope states, so atEnd means the end of
    // that content and not of the file.
    ByteReader bytes(envelope.readBytes(envelope.readBigEndian<quint32>()));
    if (bytes.readText(4) != QLatin1String("TCSO"))
        throw std::runtime_error("no shared object");
    bytes.skip(6);
    bytes.skip(bytes.readBigEndian<quint16>()); // its name
    switch (bytes.readBigEndian<quint32>()) {
    case 0:
        return readEntries<Amf0Reader>(bytes);
    case 3:
        return readEntries<Amf3Reader>(bytes);
    default:
        throw std::runtime_error("a shared object of unknown version");
    }
}

} // namespace

QVariantMap readSolFile(const QString &path)
{
    // Stands outside the try block, so errors of the file itself pass through unchanged and only
    // those of decoding are given the path here.
    const QByteArray file = readBytesFromFile(path);
    try {
        return decode(file);
    } catch (const std::exception &error) {
        throw FileError(path, QString::fromLatin1(error.what()));
    }
}
