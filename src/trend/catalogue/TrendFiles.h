// Names, versions and sizes of the files in which instruments keep a trend. For parsers and downloads.
#pragma once

namespace TrendDBConstants {

// A download: its own record, the device's policy and a directory for each device.
inline constexpr char TREND_DATA_INFO_FILE_NAME[] = "TrendDatabase.info";
inline constexpr char FILE_NAME_DEVICE_POLICY[] = "ADTPolicy.json";
inline constexpr char TREND_FILE_NAME_DEVICE_ARBEL[] = "Trend";          // the hub
inline constexpr char TREND_FILE_NAME_DEVICE_CORVIN_4[] = "TrendRemote"; // the monitor docked in it
inline constexpr const char *TREND_FILE_NAMES[] = {TREND_FILE_NAME_DEVICE_ARBEL,
                                                   TREND_FILE_NAME_DEVICE_CORVIN_4};

// A device's directory.
inline constexpr char FILE_NAME_INFO_TREND[] = "InfoTrend.dat";
inline constexpr char FILE_NAME_INFOTYPE_MAP[] = "InfoTypeMap.dat";
inline constexpr char FILE_NAME_SESSIONS[] = "Sessions.dat";
inline constexpr char FILE_NAME_CHANNELS[] = "Channels.dat";
inline constexpr char FILE_NAME_SESSION_RECORDS[] = "sessionRecords.dat";
inline constexpr char FILE_NAME_ZRA_PARAMETERS[] = "ZRAParameters.csv";

// A channel's directory. The samples of a parameter stand in a file named after its info type.
inline constexpr char FILE_NAME_CHANNEL_PARAMETERS[] = "Parameters.dat";
inline constexpr char FILE_NAME_CHANNEL_EVENTS_INFO[] = "EventsInfo.dat";
inline constexpr char FILE_NAME_CHANNEL_EVENTS[] = "Events.dat";
inline constexpr char FILE_NAME_CHANNEL_PAYLOAD[] = "Payload.dat";
inline constexpr char FILE_FORMAT_DAT[] = ".dat";

// A download from the QZ board family: one file of records, and the summary that the parser writes beside it.
inline constexpr char QZ_TREND_FILE_NAME[] = "trend.prn";
inline constexpr char QZ_TREND_INFO_FILE_NAME[] = "trend_info.pkl";

// Versions are numbered in hexadecimal digits: 1010 follows 1009.
inline constexpr int TREND_VERSION_1006 = 0x1006;
inline constexpr int TREND_VERSION_1007 = 0x1007;
inline constexpr int TREND_VERSION_1008 = 0x1008;
inline constexpr int TREND_VERSION_1009 = 0x1009;
inline constexpr int TREND_VERSION_1010 = 0x1010;
inline constexpr int TREND_DB_SUPPORTED_VERSIONS_ARRAY[] = {
    TREND_VERSION_1006, TREND_VERSION_1007, TREND_VERSION_1008, TREND_VERSION_1009, TREND_VERSION_1010};

// Later versions mask their labels, keep them in longer session records, and may leave out a channel's event
// files.
constexpr bool isPost1007(int version)
{
    return version > TREND_VERSION_1007;
}

// Bytes of a record.
inline constexpr int PARAMETERS_DATA_FILE_STRUCTURE_LENGTH = 12;
inline constexpr int EVENT_INFO_FILE_STRUCTURE_LENGTH = 12;
inline constexpr int EVENT_FILE_STRUCTURE_LENGTH = 16;
inline constexpr int SESSION_LENGTH_BYTES = 170; // after version 1007
inline constexpr int SESSION_LABEL_LENGTH = 80;
inline constexpr int PATIENT_LABEL_LENGTH = 80;

// Places in the rings that a device writes, and in its pool of event texts.
inline constexpr int MAX_TREND_SAMPLES = 172800; // 96 hours
inline constexpr int MAX_EVENT_RECORD_INDEX = 60000;
inline constexpr int MAX_EVENT_PAYLOAD_MAX_ENTRIES = 1000;

// Events that began before a trend may be repeated this long after its start.
inline constexpr int LATEST_REPEAT_MS = 600000;

} // namespace TrendDBConstants
