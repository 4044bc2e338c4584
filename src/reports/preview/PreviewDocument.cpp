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

struct Counts {
    int reports = 0;
    QStringList parts{};

    void add(size_t count, const QString &label) { parts += QStringLiteral("%1 %2").arg(count).arg(label); }
};

// Each interval is a report of its own.
int countOf(const Report &report)
{
    const auto *trends = std::get_if<TrendIntervalReport>(&report.figures);
    return trends ? static_cast<int>(trends->timeIntervals.size()) : 1;
}

class Layout {
public:
    Layout(const PreviewRequest &request, const std::stop_token &stop) : m_request(request), m_stop(stop) {}

    PreviewDocument document() { return std::visit(*this, m_request.chosen); }

    PreviewDocument operator()(const ChosenReports &chosen) const
    {
        PreviewDocument document;
        Counts counts;
        ReportPages pages = begin(pageHeader(*chosen.input), PageKind::Session);
        for (const ChosenChannel &channel : chosen.channels) {
            int ofChannel = 0;
            for (const ChosenReport &report : channel.reports) {
                giveWay(m_stop);
                const std::vector<Report> parts = computeReport(chosen.input, report.configuration);
                if (parts.empty())
                    document.missing += QStringLiteral("%1 (%2)").arg(report.title, channel.label);
                else
                    ofChannel +=
                        countOf(parts.front()); // positions count once, however many slices they have
                for (const Report &part : parts) {
                    giveWay(m_stop);
                    layReport(pages, part);
                    counts.reports += countOf(part);
                }
            }
            counts.add(ofChannel, channel.label);
        }
        finish(document, pages, counts);
        return document;
    }

    PreviewDocument operator()(const ChosenSpotChecks &chosen) const
    {
        PreviewDocument document;
        Counts counts;
        PageHeader header;
        header.hospital = chosen.hospital;
        ReportPages pages = begin(header, PageKind::SpotChecks);
        if (const std::optional<SpotCheckReport> report = spotCheckReport(chosen.sessions)) {
            laySpotChecks(pages, *report, chosen.grouping);
            const auto count = [&counts](const auto &checks, const char *label) {
                counts.reports += static_cast<int>(checks.size());
                if (!checks.empty())
                    counts.add(checks.size(), QLatin1String(label));
            };
            count(report->vitalSigns, "Vital Signs Spot Checks");
            count(report->zorb, "Zorb Spot Checks");
            count(report->cchd, "CCHD Spot Checks");
        }
        finish(document, pages, counts);
        return document;
    }

private:
    ReportPages begin(const PageHeader &header, PageKind kind) const
    {
        return {header, m_request.formatter, m_request.waterMark, kind};
    }

    void finish(PreviewDocument &document, ReportPages &pages, const Counts &counts) const
    {
        if (counts.reports == 0)
            return;
        document.pages = pages.finish();
        document.pdf = paintPdf(document.pages, QLatin1String(DOCUMENT_TITLE), m_stop);
        document.description =
            QStringLiteral("%1 reports, %2 (%3)")
                .arg(counts.reports)
                .arg(countText(static_cast<qint64>(document.pages.size()), QStringLiteral("page")),
                     counts.parts.join(QStringLiteral(", ")));
    }

    const PreviewRequest &m_request;
    const std::stop_token &m_stop;
};

} // namespace

PreviewDocument makeDocument(const PreviewRequest &request, const std::stop_token &stop)
{
    return Layout(request, stop).document();
}
