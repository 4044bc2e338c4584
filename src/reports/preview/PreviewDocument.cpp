/*
 * Computes the chosen reports, lays them on pages and paints these as a PDF. makeDocument visits
 * the request's variant, and the draftOf for recordings or the one for spot checks fills a Draft
 * with pages, counts and, for recordings, the names of reports that came out empty. The PDF is
 * painted only if a report was counted. For recordings, a stop request is noticed before each
 * report and each slice, and ends the work with JobCancelled.
 */
#include "reports/preview/PreviewDocument.h"

#include "foundation/BackgroundJob.h"
#include "foundation/DurationText.h"
#include "reports/painting/Paint.h"

namespace {

void giveWay(const std::stop_token &stop)
{
    if (stop.stop_requested())
        throw JobCancelled();
}

// What was laid, and what is to be said of it.
struct Draft {
    ReportPages pages;
    int reports = 0;
    QStringList parts{}; // "2 Tandel"
    QStringList missing{};

    void addPart(size_t count, const QString &label)
    {
        // The count goes in first, so a %1 or %2 within a label is not taken for a place to fill.
        parts += QStringLiteral("%1 %2").arg(count).arg(label);
    }
};

// Each interval is a report of its own.
int countOf(const Report &report)
{
    const auto *trends = std::get_if<TrendIntervalReport>(&report.figures);
    return trends ? static_cast<int>(trends->timeIntervals.size()) : 1;
}

Draft draftOf(const ChosenReports &chosen, const PreviewRequest &request, const std::stop_token &stop)
{
    Draft draft{{pageHeader(*chosen.input), request.formatter, request.waterMark, PageKind::Session}};
    for (const ChosenChannel &channel : chosen.channels) {
        int ofChannel = 0;
        for (const ChosenReport &report : channel.reports) {
            giveWay(stop);
            const std::vector<Report> slices = computeReport(chosen.input, report.configuration);
            if (slices.empty())
                draft.missing += QStringLiteral("%1 (%2)").arg(report.title, channel.label);
            else
                ofChannel += countOf(slices.front()); // positions count once, however many slices they have
            // draft.reports grows with each slice: a position report in 3 slices adds 3 here but 1
            // to ofChannel, while a single slice with 4 trend intervals adds 4 to both.
            for (const Report &slice : slices) {
                giveWay(stop);
                layReport(draft.pages, slice);
                draft.reports += countOf(slice);
            }
        }
        // Added even at 0, unlike the kinds of spot checks below.
        draft.addPart(ofChannel, channel.label);
    }
    return draft;
}

Draft draftOf(const ChosenSpotChecks &chosen, const PreviewRequest &request, const std::stop_token &)
{
    PageHeader header;
    header.hospital = chosen.hospital;
    Draft draft{{header, request.formatter, request.waterMark, PageKind::SpotChecks}};
    // Without a report draft.reports stays 0, and makeDocument returns a document without pages.
    const std::optional<SpotCheckReport> report = spotCheckReport(chosen.sessions);
    if (!report)
        return draft;
    laySpotChecks(draft.pages, *report, chosen.grouping);
    const auto count = [&draft](const auto &checks, const char *label) {
        draft.reports += static_cast<int>(checks.size());
        if (!checks.empty())
            draft.addPart(checks.size(), QLatin1String(label));
    };
    count(report->vitalSigns, "Vital Signs Spot Checks");
    count(report->zorb, "Zorb Spot Checks");
    count(report->cchd, "CCHD Spot Checks");
    return draft;
}

} // namespace

PreviewDocument makeDocument(const PreviewRequest &request, const std::stop_token &stop)
{
    Draft draft =
        std::visit([&](const auto &chosen) { return draftOf(chosen, request, stop); }, request.chosen);
    // Set before the early return, so the names of empty reports arrive even when there are no
    // pages.
    PreviewDocument document{.missing = draft.missing};
    if (draft.reports == 0)
        return document;
    document.pages = draft.pages.finish();
    document.pdf = paintPdf(document.pages, QLatin1String(DOCUMENT_TITLE), stop);
    document.description =
        QStringLiteral("%1 reports, %2 (%3)")
            .arg(draft.reports)
            .arg(countText(static_cast<qint64>(document.pages.size()), QStringLiteral("page")),
                 draft.parts.join(QStringLiteral(", ")));
    return document;
}
