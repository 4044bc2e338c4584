#include "trenddb/TavrekFiles.h"

#include "trend/PositionSensor.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trenddb/DeviceLabel.h"
#include "trenddb/ParseStatus.h"

#include <QStringList>
#include <algorithm>

using namespace TrendDBConstants;

namespace {

ParserError damaged(const char *reason)
{
    return {ParseStatusEnum::TREND_DB_DIRECTORY_PARSING_FAILED, reason};
}

ParserError unsynchronized()
{
    return {ParseStatusEnum::SESSION_AND_INFO_TREND_FILES_UNSYNCHRONIZED,
            "Sessions.dat counts other samples than InfoTrend.dat"};
}

// Where the device lost a session, its record is blank. The short records of older versions are judged with
// those that follow.
bool isBlank(ByteReader reader)
{
    const auto record = reader.readBytes(std::min<size_t>(reader.remaining(), SESSION_LENGTH_BYTES));
    return std::ranges::all_of(record, [](uchar byte) { return byte == 0; });
}

QString readLabel(ByteReader &reader, size_t size, const QString &serialNumber)
{
    const auto label = reader.readBytes(size);
    return serialNumber.isEmpty() ? QString() : decryptLabel(serialNumber, label);
}

// Fields may be quoted, and a quote in them is doubled then.
std::vector<QStringList> csvRows(const QString &text)
{
    std::vector<QStringList> rows(1);
    QString field;
    bool isQuoted = false;
    QChar previous;
    for (const QChar character : text) {
        if (character == QLatin1Char('"')) {
            if (!isQuoted && previous == character)
                field += character;
            isQuoted = !isQuoted;
        } else if (isQuoted || (character != QLatin1Char(',') && character != QLatin1Char('\n'))) {
            field += character;
        } else {
            rows.back().append(field.trimmed());
            field.clear();
            if (character == QLatin1Char('\n'))
                rows.emplace_back();
        }
        previous = character;
    }
    rows.back().append(field.trimmed());
    return rows;
}

// "#00FF00", "0x00FF00" or a decimal number. Without a colour the parameter is blue.
quint32 colorFromText(QString text)
{
    bool isNumber = false;
    const quint32 color = text.replace(QLatin1Char('#'), QLatin1String("0x")).toUInt(&isNumber, 0);
    return isNumber ? color & 0xFFFFFF : 0x0000FF;
}

std::optional<ParamUnit> temperatureUnit(quint32 infoType)
{
    if (infoType == INFOTYPE_PARAM_TEMPERATURE_CEL)
        return ParamUnit::DEGREES_CELSIUS;
    if (infoType == INFOTYPE_PARAM_TEMPERATURE_FAH)
        return ParamUnit::DEGREES_FARENHEIT;
    return std::nullopt;
}

// Calls `use` with the time and the stored number of each slot that holds a sample.
template <class Raw, class Use>
void forEachSample(const QByteArray &file, const DeviceParameter &stored, const RingSamples &samples, Use use)
{
    const bool canBeInvalid = stored.invalidValue.has_value();
    const Raw invalid = static_cast<Raw>(stored.invalidValue.value_or(0));
    const qint64 *time = samples.times.data();
    const auto readSlots = [&](size_t first, size_t count) {
        ByteReader ring(file);
        ring.seek(first * sizeof(Raw));
        const auto bytes = ring.readBytes(count * sizeof(Raw));
        for (size_t i = 0; i < count; ++i, ++time) {
            const Raw number = ByteReader(bytes.subspan(i * sizeof(Raw), sizeof(Raw))).read<Raw>();
            if (!canBeInvalid || number != invalid)
                use(*time, number);
        }
    };
    const size_t beforeEnd = std::min(samples.times.size(), MAX_TREND_SAMPLES - samples.firstSlot);
    readSlots(samples.firstSlot, beforeEnd);
    readSlots(0, samples.times.size() - beforeEnd);
}

} // namespace

TrendSummary readInfoTrend(const QByteArray &file)
{
    ByteReader reader(file);
    TrendSummary info;
    info.trendVersion = reader.read<quint16>();
    if (std::ranges::find(TREND_DB_SUPPORTED_VERSIONS_ARRAY, info.trendVersion) ==
        std::end(TREND_DB_SUPPORTED_VERSIONS_ARRAY))
        throw ParserError(ParseStatusEnum::TREND_DB_VERSION_NOT_SUPPORTED, "Unknown trend version");
    info.writeIndex = reader.read<qint32>();
    info.timeIndex = reader.read<qint32>();
    info.lastCaptureMs = reader.read<qint32>() * qint64(1000);
    reader.skip(4); // microseconds of the last capture
    info.currentOnlineSampleCount = reader.read<qint32>();
    info.totalOnlineSampleCount = reader.read<qint32>();
    const auto periods = reader.read<qint32>();
    info.numOfChannels = reader.read<quint8>();
    if (std::min({info.writeIndex, info.timeIndex, info.totalOnlineSampleCount, periods}) < 0)
        throw damaged("InfoTrend.dat has a negative count");
    setPeriodCount(info, periods);
    return info;
}

void setPeriodCount(TrendSummary &info, qint32 count)
{
    info.totalOnlineAndOfflineSampleCount = count;
    info.totalDurationSec = (qint64(count) - 1) * SAMPLE_PERIOD_SEC;
    info.startMs = info.lastCaptureMs - info.totalDurationSec * 1000;
}

std::map<quint32, QString> readInfoTypeMap(const QByteArray &file)
{
    if (file.isEmpty())
        throw ParserError(ParseStatusEnum::INFO_TYPE_MAP_MISSING, "InfoTypeMap.dat is empty");
    std::map<quint32, QString> names;
    for (int start = 0; start < file.size();) {
        const int end = file.indexOf('\n', start);
        const QByteArray line = file.mid(start, end < 0 ? -1 : end - start);
        start += line.size() + 1;
        if (line.count(' ') != 1)
            throw damaged("InfoTypeMap.dat has a line without key and name");
        const int blank = line.indexOf(' ');
        QByteArray name = line.mid(blank + 1).trimmed();
        if (name.contains(INFOTYPE_EVENT_PREFIX))
            name.remove(0, qstrlen(INFOTYPE_EVENT_PREFIX));
        bool isKey = false;
        const quint32 key = line.left(blank).toUInt(&isKey, 16);
        if (isKey)
            names.insert_or_assign(key, QString::fromUtf8(name));
    }
    return names;
}

std::vector<DeviceSession> readSessions(const QByteArray &file, const TavrekDevice &device)
{
    std::vector<DeviceSession> sessions;
    qint64 timeMs = device.info.startMs + device.clockOffsetMs;
    qint64 periodsLeft = device.info.totalOnlineAndOfflineSampleCount;
    ByteReader reader(file);
    do {
        // The last of the short records may be that of a session without a sample yet.
        const bool mayBeLost = device.isPost1007() || reader.remaining() > 2 * sizeof(qint32);
        const bool isLost = mayBeLost && isBlank(reader);
        const auto on = reader.read<qint32>();
        const auto off = reader.read<qint32>();
        periodsLeft -= qint64(on) + off;
        if (on < 0 || off < 0 || periodsLeft < 0)
            throw unsynchronized();

        DeviceSession session{
            .numOfRecords = on, .pausePeriods = off, .startTimeMs = timeMs, .isLostSession = isLost};
        if (device.isPost1007()) {
            session.trendMode = trendModeFromValue(reader.read<quint8>());
            session.trendFlag = reader.read<quint8>();
            session.patientLabel = readLabel(reader, PATIENT_LABEL_LENGTH, device.serialNumber);
            session.sessionLabel = readLabel(reader, SESSION_LABEL_LENGTH, device.serialNumber);
        }
        sessions.push_back(session);
        timeMs += on * SAMPLE_PERIOD_MS + off * SAMPLE_PERIOD_MS;
    } while (!reader.atEnd());
    if (periodsLeft != 0)
        throw unsynchronized();
    return sessions;
}

std::vector<ZraParameter> readZraParameters(const QByteArray &file)
{
    const std::vector<QStringList> rows = csvRows(QString::fromUtf8(file));
    const QStringList &columns = rows.front();
    std::vector<ZraParameter> devices;
    for (size_t i = 1; i < rows.size(); ++i) {
        if (rows[i] == QStringList(QString())) // an empty line
            continue;
        const auto field = [&](const char *column) {
            return rows[i].value(columns.indexOf(QLatin1String(column)));
        };
        bool isKey = false;
        const quint32 key = field("Key").toUInt(&isKey, 16);
        if (!isKey)
            throw damaged("ZRAParameters.csv has a device without key");
        devices.push_back({.key = key,
                           .infotype = field("#InfoType").toUInt(nullptr, 16),
                           .manufacturer = field("Manufacturer"),
                           .modelNumber = field("ModelNumber"),
                           .channelLabel = field("ChannelLabel"),
                           .paramLabel = field("MetricLabel"),
                           .paramUnit = field("UnitLabel"),
                           .paramPrecision = std::clamp(field("DisplayPrecision").toInt(), 0, 6),
                           .paramColor = colorFromText(field("Color"))});
    }
    return devices;
}

std::map<quint32, DeviceChannel> readChannels(const QByteArray &file, int count)
{
    std::map<quint32, DeviceChannel> channels;
    ByteReader reader(file);
    for (int i = 0; i < count; ++i) {
        DeviceChannel channel;
        channel.channelInfoType = reader.read<quint32>();
        reader.skip(4); // info type of the channel's non-clinical part
        channel.eventRecordIndex = reader.read<quint32>();
        reader.skip(6); // place in the pool of event texts, numbers of parameters and event kinds
        // An index of exactly the ring's size is that of a ring filled for the first time.
        channel.eventsHaveWrapped = channel.eventRecordIndex > MAX_EVENT_RECORD_INDEX;
        if (channel.eventsHaveWrapped)
            channel.eventRecordIndex %= MAX_EVENT_RECORD_INDEX;
        channels.insert_or_assign(channel.channelInfoType, channel);
    }
    return channels;
}

std::vector<DeviceParameter> readParameters(const QByteArray &file)
{
    constexpr int MOST = std::numeric_limits<quint8>::max(); // Channels.dat counts them in one byte
    const int count = file.size() / PARAMETERS_DATA_FILE_STRUCTURE_LENGTH;
    if (count > MOST)
        throw damaged("Parameters.dat lists more parameters than a channel can have");

    std::vector<DeviceParameter> params(count);
    ByteReader reader(file);
    for (DeviceParameter &param : params) {
        param.parameterInfoType = reader.read<quint32>();
        ByteReader invalidValue(reader.readBytes(4));
        param.trendDBDataType = static_cast<TrendDBDataTypeEnum>(reader.read<quint32>());
        const ValueType *type = findValueType(param.trendDBDataType);
        if (!type)
            throw damaged("Parameters.dat has an unknown value type");
        // Characters mark no slot as invalid.
        if (type->member != TrendDBDataTypeEnum::CHAR && type->member != TrendDBDataTypeEnum::STRING)
            param.invalidValue = readStoredNumber(invalidValue, *type);
    }
    return params;
}

RingSamples findRingSamples(const TrendSummary &info, const std::vector<DeviceSession> &sessions)
{
    qint64 online = 0;
    for (const DeviceSession &session : sessions)
        online += session.numOfRecords;

    // The rings keep the newest samples.
    const int held = std::min(info.totalOnlineSampleCount, MAX_TREND_SAMPLES);
    qint64 overwritten = std::max<qint64>(online - MAX_TREND_SAMPLES, 0);
    RingSamples samples;
    samples.firstSlot = (info.writeIndex % MAX_TREND_SAMPLES + MAX_TREND_SAMPLES - held) % MAX_TREND_SAMPLES;
    samples.times.reserve(std::min<qint64>(online, held));
    for (const DeviceSession &session : sessions) {
        const qint64 first = std::min<qint64>(overwritten, session.numOfRecords);
        overwritten -= first;
        for (qint64 i = first; i < session.numOfRecords && samples.times.size() < size_t(held); ++i)
            samples.times.push_back(session.startTimeMs + i * SAMPLE_PERIOD_MS);
    }
    return samples;
}

std::vector<RingSamples> samplesOf(const std::vector<PatientStay> &stays, const RingSamples &samples)
{
    std::vector<RingSamples> parts;
    for (const PatientStay &stay : stays) {
        const auto first = std::ranges::lower_bound(samples.times, stay.startMs);
        const auto end = std::ranges::upper_bound(samples.times, stay.lastSampleMs);
        const size_t place = samples.firstSlot + (first - samples.times.begin());
        if (first < end)
            parts.push_back({place % MAX_TREND_SAMPLES, {first, end}});
    }
    return parts;
}

void readSampleRing(const QByteArray &file, const DeviceParameter &stored, const RingSamples &samples,
                    Parameter &param)
{
    const ValueType &type = *findValueType(stored.trendDBDataType);
    const double divisor = type.divisor;
    // What devices behind the connectivity interface measure, and in which range, only they know.
    constexpr double ANY_NUMBER = std::numeric_limits<double>::max();
    const bool hasRange = !isZraChannelId(param.channelId);
    const double lowest = hasRange ? param.smallestPossibleValue : -ANY_NUMBER;
    const double highest = hasRange ? param.largestPossibleValue : ANY_NUMBER;
    auto *position = dynamic_cast<PositionParameter *>(&param);
    const size_t first = param.samples.size();
    withStoredType(type, [&](auto zero) {
        using Raw = decltype(zero);
        size_t count = first;
        forEachSample<Raw>(file, stored, samples, [&count](qint64, Raw) { ++count; });
        param.samples.reserve(count); // few parameters are measured all the time
        forEachSample<Raw>(file, stored, samples, [&](qint64 timeMs, Raw number) {
            double value = number / divisor;
            if (position)
                value = position->takeSample(timeMs, value);
            if (lowest <= value && value <= highest)
                param.samples.push_back({timeMs, value});
        });
    });
    if (const std::optional<ParamUnit> unit = temperatureUnit(stored.parameterInfoType)) {
        for (size_t i = first; i < param.samples.size(); ++i)
            param.samples[i].value = temperatureInUnitOf(param, param.samples[i].value, *unit);
    }
}
