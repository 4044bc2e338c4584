/*
 * Turns the workshop's requests into commands for a VeltoK and decodes the answers into plain
 * structs. Each reader relies on sendCommand to refuse an answer below the command's answerSize,
 * and then takes the fields strictly in the order in which they arrive. The functions that program
 * a value write it, read it back and throw if the two differ, by which time the instrument has
 * already been sent the new value. openPort supplies the connection that the VeltoK needs first.
 */
#include "instruments/qz/VeltoKService.h"

#include "foundation/ByteReader.h"
#include "foundation/NumberText.h"
#include "foundation/SettingsTypes.h"
#include "instruments/SerialConnection.h"
#include "instruments/qz/VeltoK.h"

#include <QStringList>

namespace {

// 16 bytes are the four of the serial number and six words of two.
constexpr VeltoKCommand REQUEST_BOARD_INFO{
    .code = 0x70, .answerSize = 16, .failureText = "Unable to read board information: ", .waits = false};
// 5 bytes are the group, two for the firmware version and at least one word.
constexpr VeltoKCommand REQUEST_PARAMETER{
    .code = 0x10, .answerSize = 5, .failureText = "Unable to read version information: ", .waits = false};
constexpr char VERSION_PARAMETER_GROUP = 0x0F;

// answerSize excludes the sequence number and the status, which VeltoK strips before it checks the
// size.
constexpr VeltoKCommand sequenced(quint8 subCommand, int answerSize, const char *failureText)
{
    return {.code = QZ_PROTOCOL_CMD,
            .subCommand = subCommand,
            .answerSize = answerSize,
            .failureText = failureText};
}
constexpr auto WRITE_PRODUCT_SERIAL = sequenced(1, 0, "Unable to write ProductSerialNumber: ");
constexpr auto WRITE_COEF = sequenced(3, 0, "Unable to write coefficients: ");
// One flag byte and four floats: 1 + 4 * 4 = 17.
constexpr auto READ_COEF = sequenced(4, 17, "Unable to read coefficients: ");
constexpr auto START_IR_TEMP_MEASUREMENT = sequenced(5, 0, "Unable to start temperature measurement: ");
// 1 for the identifier, 4 for the exceptions, 4 floats, three groups of 5 floats and a last float:
// 1 + 4 + 16 + 60 + 4 = 85. A change to IRTemperature's layout must keep to this.
constexpr auto READ_IR_TEMP_MEASUREMENT = sequenced(6, 85, "Unable to read temperature: ");
constexpr auto READ_IR_CHIP_UNIQUE_ID = sequenced(7, 8, "Unable to read IrChipUid: ");

[[noreturn]] void fail(const std::string &reason)
{
    throw ProtocolError(ProtocolErrorKind::TransferError, reason);
}

// Moves the reader on by 20 bytes, so the order of its calls decides which group is which.
std::array<float, 5> readFive(ByteReader &reader)
{
    std::array<float, 5> values{};
    for (float &value : values)
        value = reader.readBigEndian<float>();
    return values;
}

// Looks at two of the exception bits only: 6 gives "T01, TA", while 16 gives an empty text and so
// counts as stable.
std::string unstableValues(const IRTemperature &reading)
{
    QStringList names;
    if (reading.exceptions & TemperatureExceptions::TEMP_EXC_TO1_UNSTABLE)
        names.append(QStringLiteral("T01"));
    if (reading.exceptions & TemperatureExceptions::TEMP_EXC_TA_UNSTABLE)
        names.append(QStringLiteral("TA"));
    return names.join(QLatin1String(", ")).toStdString();
}

QStringList registerTexts(const IrChipUIDInfo &chip)
{
    return {QString::number(chip.reg1C), QString::number(chip.reg1D), QString::number(chip.reg1E),
            QString::number(chip.reg1F)};
}

} // namespace

std::unique_ptr<BaseConnection> openPort(const ConnectionConfig &settings, const ProtocolTimings &timings)
{
    if (!settings.serialConfig)
        fail("VeltoK device only supports Serial connection");
    const auto &[port, baudRate, timeout] = *settings.serialConfig;
    // A copy, so that the port's own timeout does not alter the caller's timings. A timeout of
    // zero keeps the general one.
    ProtocolTimings ours = timings;
    if (timeout > timeout.zero())
        ours.serialTimeout = timeout;
    // A default stop_token can never be asked to stop, so nothing cancels this connection through
    // it.
    auto connection = std::make_unique<SerialConnection>(std::stop_token(), ours, port, baudRate);
    connection->connectionOpen(*findInstrument(int(DeviceTypeEnum::VELTOK)));
    return connection;
}

BoardInfo readProductInfo(VeltoK &handheld)
{
    const QByteArray data = handheld.sendCommand(REQUEST_BOARD_INFO);
    ByteReader reader(data);
    const auto serialNumber = reader.readBigEndian<quint32>();
    const auto word = [&reader] { return reader.readBigEndian<quint16>(); };
    // Braces evaluate their elements from left to right, which is what puts each word into its
    // member. Parentheses would not promise that order.
    return {serialNumber, word(), word(), word(), word(), word(), word()};
}

VersionInfo readVersionInfo(VeltoK &handheld)
{
    const QByteArray data = handheld.sendCommand(REQUEST_PARAMETER, QByteArray(1, VERSION_PARAMETER_GROUP));
    ByteReader reader(data);
    reader.skip(1); // the group
    // Its hexadecimal digits are those of a decimal number.
    VersionInfo info{QByteArray::fromRawData(data.constData() + 1, 2).toHex().toInt(), {}};
    reader.skip(2);
    constexpr size_t MOST_WORDS = 25;
    // An odd byte at the end is left unread, and words beyond the 25th are ignored.
    while (reader.remaining() >= 2 && info.words.size() < MOST_WORDS)
        info.words.push_back(reader.readBigEndian<quint16>());
    return info;
}

void writeProductSerialNumber(VeltoK &handheld, const QString &serialNumber)
{
    handheld.sendCommand(WRITE_PRODUCT_SERIAL, serialNumber.toLatin1());
}

// At most 10 characters are read back, so a longer number fails here although it has been sent.
void programSerialNumber(VeltoK &handheld, const QString &serialNumber)
{
    writeProductSerialNumber(handheld, serialNumber);
    if (handheld.readProductSerialNumber() != serialNumber)
        fail("Instrument Serial number is not updated from device.");
}

// Rounds both sides before comparing: 0.123456 and 0.123459 both become 0.12346 and are equal,
// whereas 0.123454 becomes 0.12345 and differs. The != in programCoefValue is derived from this
// operator.
bool CoefficientData::operator==(const CoefficientData &other) const
{
    const auto isSame = [](float left, float right) {
        constexpr int DECIMALS = 5;
        return roundedTo(left, DECIMALS) == roundedTo(right, DECIMALS);
    };
    return isSame(a, other.a) && isSame(b, other.b) && isSame(c, other.c) && isSame(d, other.d);
}

QString CoefficientData::toString() const
{
    QStringList texts;
    for (const float value : {a, b, c, d})
        texts.append(numberText(roundedTo(value, 5)));
    return texts.join(QLatin1Char(' '));
}

// The coefficients are returned even when the flag says that the instrument is not calibrated, so
// callers have to look at isCalibrated.
Calibration readCoefValues(VeltoK &handheld)
{
    const QByteArray data = handheld.sendCommand(READ_COEF);
    ByteReader reader(data);
    const bool isCalibrated = reader.read<quint8>() != 0;
    const auto value = [&reader] { return reader.readBigEndian<float>(); };
    return {isCalibrated, {value(), value(), value(), value()}};
}

void writeCoefValues(VeltoK &handheld, const CoefficientData &coefficients)
{
    const auto &[a, b, c, d] = coefficients;
    QByteArray data;
    for (const float value : {a, b, c, d}) {
        // The bytes are swapped in an integer that holds the float's bits: 1.0 is sent as 3F 80 00
        // 00. The four values make 16 bytes, without the flag that reading returns.
        const auto bits = qToBigEndian(std::bit_cast<quint32>(value));
        data.append(reinterpret_cast<const char *>(&bits), sizeof bits);
    }
    handheld.sendCommand(WRITE_COEF, data);
}

void programCoefValue(VeltoK &handheld, const CoefficientData &coefficients)
{
    writeCoefValues(handheld, coefficients);
    // The read-back compares to five decimals, so a smaller deviation passes.
    if (readCoefValues(handheld).coefficients != coefficients)
        fail("Coefficient values are not updated to requested values");
}

void startIRTemperatureMeasurement(VeltoK &handheld)
{
    handheld.sendCommand(START_IR_TEMP_MEASUREMENT);
}

IRTemperature readIRTemperatureMeasurement(VeltoK &handheld, int exceptionRetry)
{
    const QByteArray data = handheld.sendCommand(READ_IR_TEMP_MEASUREMENT);
    ByteReader reader(data);
    const auto value = [&reader] { return reader.readBigEndian<float>(); };
    // Designated initializers run in the order of the members, which has to be the order of the
    // answer.
    const IRTemperature reading{.dataIdentifier = reader.read<quint8>(),
                                .exceptions = reader.readBigEndian<quint32>(),
                                .surfaceCelsius = value(),
                                .surfaceFahrenheit = value(),
                                .bodyCelsius = value(),
                                .bodyFahrenheit = value(),
                                .t01Values = readFive(reader),
                                .taValues = readFive(reader),
                                .t02Values = readFive(reader),
                                .ta = value()};
    const std::string unstable = unstableValues(reading);
    if (unstable.empty())
        return reading;
    // Reads again without starting a new measurement. The default of 1 allows two readings in all,
    // and the last one throws if it is still unstable.
    if (exceptionRetry > 0)
        return readIRTemperatureMeasurement(handheld, exceptionRetry - 1);
    fail("Temperature Reading unstable due to unstable " + unstable + " value");
}

QString IrChipUIDInfo::toString() const
{
    return registerTexts(*this).join(QLatin1Char(' '));
}

QString IrChipUIDInfo::formatUuid() const
{
    return registerTexts(*this).join(QLatin1Char('-'));
}

// Reverses formatUuid, not toString: "1-2-3-4" is accepted, "1 2 3 4" is not. An empty part, a
// number above 65535 or any count of parts other than four gives nullopt.
std::optional<IrChipUIDInfo> IrChipUIDInfo::fromString(const QString &uuid)
{
    std::vector<quint16> registers;
    for (const QString &text : uuid.split(QLatin1Char('-'))) {
        bool isNumber = false;
        registers.push_back(text.toUShort(&isNumber));
        if (!isNumber)
            return std::nullopt;
    }
    if (registers.size() != 4)
        return std::nullopt;
    return IrChipUIDInfo{registers[0], registers[1], registers[2], registers[3]};
}

IrChipUIDInfo readIrChipUID(VeltoK &handheld)
{
    const QByteArray data = handheld.sendCommand(READ_IR_CHIP_UNIQUE_ID);
    ByteReader reader(data);
    // Unlike everything else in this protocol, the registers are little-endian.
    const auto word = [&reader] { return reader.read<quint16>(); };
    const IrChipUIDInfo chip{word(), word(), word(), word()};
    // One register of zero is enough to reject the whole identifier; the caller decides whether to
    // ask again.
    if (chip.reg1C == 0 || chip.reg1D == 0 || chip.reg1E == 0 || chip.reg1F == 0)
        fail("IrChipUid Not Ready");
    return chip;
}
