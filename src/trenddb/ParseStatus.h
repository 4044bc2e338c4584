// How reading a trend database ended: the codes that people report and the texts they see.
#pragma once

#include <QString>
#include <stdexcept>
#include <string_view>

struct ParseStatus {
    int value;
    std::string_view label;

    bool operator==(const ParseStatus &) const = default;
};

namespace ParseStatusEnum {
inline constexpr std::string_view UNABLE_TO_PARSE = "Unable to parse data directory";

inline constexpr ParseStatus UNABLE_TO_INIT_PARSER{100, UNABLE_TO_PARSE};
inline constexpr ParseStatus COMPLETE{110, "Parse complete"};
inline constexpr ParseStatus NO_VALID_TREND_DIRECTORIES_FOUND{
    200, "The supplied directory is not a valid Trend data directory."};
inline constexpr ParseStatus TREND_DB_DIRECTORY_PARSING_FAILED{201, UNABLE_TO_PARSE};
inline constexpr ParseStatus DATA_INFO_FILE_MISSING{202, UNABLE_TO_PARSE};
inline constexpr ParseStatus DATA_INFO_FILE_INVALID{203, UNABLE_TO_PARSE};
inline constexpr ParseStatus DATA_INFO_FILE_EMPTY{204, UNABLE_TO_PARSE};
inline constexpr ParseStatus INFO_TREND_FILE_MISSING{207, UNABLE_TO_PARSE};
inline constexpr ParseStatus TREND_DB_VERSION_NOT_SUPPORTED{208, "Trend Database Version not supported"};
inline constexpr ParseStatus CHANNELS_FILE_MISSING{209, UNABLE_TO_PARSE};
inline constexpr ParseStatus SESSIONS_FILE_MISSING{210, UNABLE_TO_PARSE};
inline constexpr ParseStatus SESSION_AND_INFO_TREND_FILES_UNSYNCHRONIZED{211, UNABLE_TO_PARSE};
inline constexpr ParseStatus PARAMETERS_FILE_MISSING{213, UNABLE_TO_PARSE};
inline constexpr ParseStatus PARAMETER_FILE_MISSING{214, UNABLE_TO_PARSE};
inline constexpr ParseStatus EVENTS_INFO_FILE_MISSING{215, UNABLE_TO_PARSE};
inline constexpr ParseStatus EVENTS_FILE_MISSING{216, UNABLE_TO_PARSE};
inline constexpr ParseStatus INFO_TYPE_MAP_MISSING{217, UNABLE_TO_PARSE};
inline constexpr ParseStatus SESSION_RECORD_VERSION_NOT_VALID{218, UNABLE_TO_PARSE};
} // namespace ParseStatusEnum

// Of QZ dumps.
namespace QZParseStatusEnum {
inline constexpr std::string_view GENERIC_ERROR_MSG = "Unable to parse trend data";

inline constexpr ParseStatus TREND_REVISION_NOT_SUPPORTED{301, "QZ Trend revision not supported"};
inline constexpr ParseStatus TREND_DATA_INFO_INVALID{303, GENERIC_ERROR_MSG};
inline constexpr ParseStatus TREND_DB_INFO_PARSING_FAILED{304, GENERIC_ERROR_MSG};
inline constexpr ParseStatus TREND_INVALID_SENTINEL_VALUE{305, GENERIC_ERROR_MSG};
inline constexpr ParseStatus TREND_DATA_RECORD_PARSING_FAILED{306, GENERIC_ERROR_MSG};
inline constexpr ParseStatus TREND_DATA_RECORD_UNEXPECTED_SAMPLE_RATE{307, GENERIC_ERROR_MSG};
inline constexpr ParseStatus TREND_DATA_RECORD_UNEXPECTED_TIMESTAMP{308, GENERIC_ERROR_MSG};
inline constexpr ParseStatus TREND_DATA_RECORD_UNKNOWN_TIMESTAMP{309, GENERIC_ERROR_MSG};
inline constexpr ParseStatus TREND_DATA_RECORD_CHECKSUM_MISMATCH{310, GENERIC_ERROR_MSG};
inline constexpr ParseStatus NO_RECORDS_FOUND_IN_TREND_FILE{312, GENERIC_ERROR_MSG};
inline constexpr ParseStatus INCOMPLETE_TREND_DATA{313, GENERIC_ERROR_MSG};
} // namespace QZParseStatusEnum

inline QString label(const ParseStatus &status)
{
    return QString::fromUtf8(status.label.data(), static_cast<int>(status.label.size()));
}
// As the log shows it: "(310) Unable to parse trend data".
inline QString statusText(const ParseStatus &status)
{
    return QStringLiteral("(%1) %2").arg(status.value).arg(label(status));
}
// As the user reads it: "Unable to parse trend data (310)".
inline QString userText(const ParseStatus &status)
{
    return QStringLiteral("%1 (%2)").arg(label(status)).arg(status.value);
}

// Ends a parse from wherever its reason is found. The text is for the log.
struct ParserError : std::runtime_error {
    ParserError(const ParseStatus &parseStatus, const std::string &reason)
        : std::runtime_error(reason), status(parseStatus)
    {}

    ParseStatus status;
};
