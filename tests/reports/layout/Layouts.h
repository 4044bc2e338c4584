// Reports of a recording as pages, for the tests of their layouts.
#pragma once

#include "../painting/Paper.h"
#include "model/TrendLoader.h"
#include "reports/configuration/DefaultConfigurations.h"
#include "reports/layout/LayReport.h"
#include "support/TavrekFolder.h"

// One session of a download.
inline std::shared_ptr<const ReportInput> readSession(const TavrekDirectory &monitor, size_t session = 0)
{
    const QTemporaryDir folder;
    writeTavrekDownload(folder.path(), monitor, {monitor.lastCaptureSec * qint64(1000), {}, {}, {}, {}});
    auto input = std::make_shared<ReportInput>();
    input->trend = parseTrendDBDir(folder.path()).trend;
    std::vector<TrendSBSessionVM> sessions = input->trend->sessions;
    std::erase_if(sessions, [](const TrendSBSessionVM &candidate) { return !candidate.isOn; });
    const TrendSBSessionVM &recorded = sessions.at(session);
    const qint64 endMs = recorded.startTimeMS + recorded.numOfRecords * input->periodMs();
    input->header.span = {recorded.startTimeMS, endMs};
    input->window.range = {recorded.startTimeMS, endMs - 1};
    return input;
}

inline ReportConfiguration defaultChoices(int channelUUID, ReportTypeEnum reportType)
{
    return *defaultReportConfigurationSet().find(channelUUID, reportType);
}

// All that the user chose.
inline std::vector<ReportPage> pagesOf(const std::shared_ptr<const ReportInput> &input,
                                       const std::vector<ReportConfiguration> &choices,
                                       const LayoutOptions &options = {})
{
    ReportPages pages(pageHeader(*input), DateTimeFormatter());
    for (const ReportConfiguration &configuration : choices) {
        for (const Report &report : computeReport(input, configuration))
            layReport(pages, report, options);
    }
    return pages.finish();
}
