/*
 * Turns a computed report into pages. The type of its figures decides twice: Title picks the
 * heading of the first page, and an overload of lay() then fills it. Both go through std::visit,
 * so a new type of figures needs a Title operator and a lay() of its own before the program
 * compiles. pageHeader() separately collects what surrounds the pages from the input of the
 * report.
 */
#include "reports/layout/LayReport.h"

#include "reports/layout/ReportLayouts.h"
#include "trend/catalogue/Channels.h"

using namespace ChannelConstants;

namespace {

// Holds references only, so it must not outlive the report; layReport() uses it within one
// expression. `report` has to be declared before `configuration`, whose initializer reads it.
struct Title { // of the first page
    const Report &report;
    const ReportConfiguration &configuration = report.configuration;

    QString operator()(const BinnedTimesReport &) const
    {
        // Both reports have figures of the same type, so only the configured report type can tell
        // them apart.
        return titleWithChannel(configuration.reportType == ReportTypeEnum::PERCENTTIMES
                                    ? QStringLiteral("PERCENT TIMES")
                                    : QStringLiteral("ACTUAL TIMES"),
                                report);
    }
    QString operator()(const DesaturationsReport &) const { return QStringLiteral("DESATURATION REPORT"); }
    QString operator()(const EcgEventsReport &) const { return QStringLiteral("ECG EVENT REPORT"); }
    QString operator()(const EcgSummaryReport &) const { return QStringLiteral("ECG SUMMARY REPORT"); }
    QString operator()(const EventsReport &) const
    {
        return titleWithChannel(QStringLiteral("EVENTS"), report);
    }
    QString operator()(const EwsReport &) const { return QStringLiteral("EWS REPORT"); }
    QString operator()(const NiBPTempReport &) const
    {
        return configuration.reportType == ReportTypeEnum::NIBP ? QStringLiteral("NIBP REPORT")
                                                                : QStringLiteral("NIBP & TEMPERATURE REPORT");
    }
    QString operator()(const OximetryReport &) const { return QStringLiteral("OXIMETRY REPORT"); }
    QString operator()(const PositionReport &figures) const
    {
        // The interval is named only if it divides the recording; for the full duration the plain
        // title is enough.
        return figures.timeInterval == TimeInterval::FULL_DURATION
                   ? QStringLiteral("POSITION REPORT")
                   : QStringLiteral("POSITION REPORT (%1 interval)").arg(label(figures.timeInterval));
    }
    QString operator()(const RegOxComprehensiveReport &) const
    {
        return QStringLiteral("Kx COMPREHENSIVE REPORT");
    }
    QString operator()(const RegOxSummaryReport &) const { return QStringLiteral("Kx SUMMARY REPORT"); }
    QString operator()(const RespiratoryReport &) const
    {
        // The same figures can come from different channels, and the two with a title of their own
        // are told apart by id. Others get the general title.
        switch (configuration.channelId) {
        case CHANNEL_CAPNOGRAPHY_ID:
            return QStringLiteral("CAPNOGRAPHY RESPIRATORY EVENTS REPORT");
        case CHANNEL_ECG_ID:
            return QStringLiteral("ECG RESPIRATORY EVENTS REPORT");
        default:
            return QStringLiteral("RESPIRATORY EVENTS REPORT");
        }
    }
    QString operator()(const TemperatureReport &) const { return QStringLiteral("TEMPERATURE REPORT"); }
    QString operator()(const TrendIntervalReport &figures) const
    {
        // Named after the first interval, even if there are several. The list must not be empty.
        return titleWithChannel(label(figures.timeIntervals.front().interval), report);
    }
};

} // namespace

QString titleWithChannel(const QString &subject, const Report &report)
{
    // The configured channel must be among those of the input, as the result is used without a
    // test for null.
    const Channel &channel = *report.input->findChannel(report.configuration.channelId);
    // For the subject "EVENTS" and a channel labelled X this gives "EVENTS REPORT X" for
    // capnography and "EVENTS REPORT (X)" for others.
    const QString title = channel.id == CHANNEL_CAPNOGRAPHY_ID ? QStringLiteral("%1 REPORT %2")
                                                               : QStringLiteral("%1 REPORT (%2)");
    return title.arg(subject, channel.dataLabel);
}

PageHeader pageHeader(const ReportInput &input)
{
    const ReportHeader &header = input.header;
    // Without patient information an empty row stands in, so the fields below can be read without
    // asking each time.
    const PatientRow patient = header.patientInfo.value_or(PatientRow());
    return {.hospital = header.hospitalInfo,
            .patientName = nameOnPaper(patient),
            .patientId = patient.identification_number,
            .doctor = patient.physician_name,
            .comments = header.reportComments,
            .startMs = header.span.startMs,
            .endMs = header.span.endMs,
            .samplePeriodSec = input.trend->samplePeriodSec,
            .longestPeriodSec = input.trend->longestPeriodSec};
}

void layReport(ReportPages &pages, const Report &report)
{
    // The page has to be there before any block is laid, so the title is found first.
    pages.newPage(std::visit(Title{report}, report.figures));
    // The lambda is generic, so the overload of lay() is chosen at compile time for each type the
    // figures can have.
    std::visit([&](const auto &figures) { lay(pages, report, figures); }, report.figures);
}
