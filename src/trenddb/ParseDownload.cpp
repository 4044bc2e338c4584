#include "trenddb/ParseDownload.h"

#include "foundation/FileError.h"
#include "trend/catalogue/TrendFiles.h"
#include "trenddb/QZParser.h"
#include "trenddb/TavrekParser.h"

#include <QFileInfo>
#include <QLoggingCategory>

namespace {

Q_LOGGING_CATEGORY(logger, "trenddb")

TrendProtocol protocolOf(const QString &folder)
{
    return QFileInfo::exists(folder + QLatin1Char('/') + QLatin1String(TrendDBConstants::QZ_TREND_FILE_NAME))
               ? TrendProtocol::QZ
               : TrendProtocol::TAVREK;
}

ParseStatus failureOf(RecordState state, TrendProtocol protocol)
{
    if (protocol == TrendProtocol::QZ)
        return QZParseStatusEnum::TREND_DATA_INFO_INVALID;
    switch (state) {
    case RecordState::Missing:
    case RecordState::Foreign:
        return ParseStatusEnum::DATA_INFO_FILE_MISSING;
    case RecordState::Empty:
        return ParseStatusEnum::DATA_INFO_FILE_EMPTY;
    default:
        return ParseStatusEnum::DATA_INFO_FILE_INVALID;
    }
}

// Where nothing more precise is known.
ParseStatus unreadable(TrendProtocol protocol)
{
    return protocol == TrendProtocol::QZ ? QZParseStatusEnum::TREND_DATA_RECORD_PARSING_FAILED
                                         : ParseStatusEnum::TREND_DB_DIRECTORY_PARSING_FAILED;
}

ParsedTrend parse(const QString &folder, TrendProtocol protocol, const ParseOptions &options)
{
    const DownloadInfoContent download = readDownloadInfo(folder);
    if (!download.info.downloadTimeMs) // in place of it a parser would have to guess when the trend was
        throw ParserError(failureOf(download.state, protocol), "Trend Data Info is not valid");
    if (protocol == TrendProtocol::TAVREK)
        return parseTavrekTrend(folder, download.info, options);
    if (!options.onlySpotChecks)
        return parseQZTrend(folder, download.info);
    ParsedTrend withoutSpotChecks; // handhelds keep none
    withoutSpotChecks.protocol = protocol;
    withoutSpotChecks.serialNumber = download.info.serialNumber;
    return withoutSpotChecks;
}

constexpr ParseStatus UNREACHABLE{219, "The data library cannot be reached"};

// What is missing without the folder around it is gone with its drive, and not deleted.
ParseStatus statusOfMissing(const QFileInfo &directory)
{
    return QFileInfo(directory.absolutePath()).isDir() ? ParseStatusEnum::NO_VALID_TREND_DIRECTORIES_FOUND
                                                       : UNREACHABLE;
}

} // namespace

ParseOutcome parseDownload(const QString &folder, const ParseOptions &options)
{
    const QFileInfo directory(folder);
    if (!directory.isDir())
        return {statusOfMissing(directory), nullptr};
    if (!directory.isReadable())
        return {ParseStatusEnum::UNABLE_TO_INIT_PARSER, nullptr};
    const TrendProtocol protocol = protocolOf(folder);
    ParseStatus status = unreadable(protocol);
    try {
        auto trend = std::make_unique<ParsedTrend>(parse(folder, protocol, options));
        // Where the drive went meanwhile, files passed for those that a device leaves out.
        if (QFileInfo::exists(folder))
            return {ParseStatusEnum::COMPLETE, std::move(trend)};
    } catch (const ParserError &error) {
        status = error.status;
        qCWarning(logger, "%s: %s", qUtf8Printable(statusText(status)), error.what());
    } catch (const std::exception &error) {
        qCWarning(logger, "%s: %s", qUtf8Printable(statusText(status)), error.what());
    }
    return {QFileInfo::exists(folder) ? status : UNREACHABLE, nullptr};
}

ParsedTrend readSpotChecks(const QString &folder)
{
    try {
        ParsedTrend trend = parse(folder, protocolOf(folder), {.onlySpotChecks = true});
        if (!trend.isWhole)
            throw FileError(folder, QStringLiteral("A part of it cannot be read now"));
        return trend;
    } catch (const ParserError &error) {
        qCWarning(logger, "No spot checks: %s", error.what());
    } catch (const ShortDataError &error) {
        qCWarning(logger, "No spot checks: %s", error.what());
    }
    return {};
}

TrendSummary readTrendSummary(const QString &folder)
{
    const TrendProtocol protocol = protocolOf(folder);
    try {
        return protocol == TrendProtocol::QZ ? readQZTrendSummary(folder) : readTavrekTrendSummary(folder);
    } catch (const ParserError &) {
        throw;
    } catch (const std::exception &error) {
        throw ParserError(unreadable(protocol), error.what());
    }
}
