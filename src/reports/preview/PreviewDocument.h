// From the chosen reports to the document that people look at, print and save. This may take seconds: a
// worker does it, from values of its own.
#pragma once

#include "reports/layout/LayReport.h"

#include <stop_token>

struct ChosenReport {
    ReportConfiguration configuration;
    QString title; // as its panel calls it
};
struct ChosenChannel {
    QString label;
    std::vector<ChosenReport> reports; // may be none
};
struct ChosenReports {
    std::shared_ptr<const ReportInput> input;
    std::vector<ChosenChannel> channels;
};
struct ChosenSpotChecks {
    SpotChecksByType sessions;
    Grouping grouping;
    QString hospital;
};

struct PreviewRequest {
    std::variant<ChosenReports, ChosenSpotChecks> chosen;
    DateTimeFormatter formatter;
    QString waterMark; // empty: none
};

// Others may read it in the queue of a printer: whose reports they are stands on the pages alone.
inline constexpr char DOCUMENT_TITLE[] = "Reports";

struct PreviewDocument {
    std::vector<ReportPage> pages{}; // none when there is nothing to tell
    QByteArray pdf{};
    // "4 reports, 9 pages (2 Tandel, 2 Capnography)", and "1 reports, 2 pages (1 Tandel, 0 Capnography)". A
    // report of positions in slices is that many reports, but one of its channel.
    QString description{};
    QStringList missing{}; // chosen reports for which the recording has no data
};

// Throws JobCancelled.
PreviewDocument makeDocument(const PreviewRequest &request, const std::stop_token &stop = {});
