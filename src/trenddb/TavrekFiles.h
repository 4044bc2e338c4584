// The files of a Tavrek device's directory, from bytes to records; the parser puts them together. A file that
// is cut short or makes no sense ends in an exception: ParserError where a status says why.
#pragma once

#include "trenddb/TavrekDevice.h"

// Throws ParserError for versions that this program does not know.
TrendSummary readInfoTrend(const QByteArray &file);
// Places the trend in time: its last sample is known, so its start follows from the count of periods.
void setPeriodCount(TrendSummary &info, qint32 count);

// The device's names for its channels, parameters and events.
std::map<quint32, QString> readInfoTypeMap(const QByteArray &file);

// On the computer's clock. With the pauses after them they hold exactly the periods that the header counts.
std::vector<DeviceSession> readSessions(const QByteArray &file, const TavrekDevice &device);

// Devices behind the connectivity interface.
std::vector<ZraParameter> readZraParameters(const QByteArray &file);

std::map<quint32, DeviceChannel> readChannels(const QByteArray &file, int count);
std::vector<DeviceParameter> readParameters(const QByteArray &file);

// Every parameter has a ring of its own; their samples stand in the same slots and were taken together.
struct RingSamples {
    size_t firstSlot = 0;
    std::vector<qint64> times; // one for each sample, oldest first
};
// `sessions` are all that the device lists, lost ones too.
RingSamples findRingSamples(const TrendSummary &info, const std::vector<DeviceSession> &sessions);

// Those taken in one of the stays, in unbroken parts.
std::vector<RingSamples> samplesOf(const std::vector<PatientStay> &stays, const RingSamples &samples);

// Appends what the ring holds for the parameter, without values that it cannot have.
void readSampleRing(const QByteArray &file, const DeviceParameter &stored, const RingSamples &samples,
                    Parameter &param);
