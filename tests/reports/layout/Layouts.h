// Reports of a recording as pages, for the tests of their layouts.
#pragma once

#include "../painting/Paper.h"
#include "model/TrendLoader.h"
#include "reports/configuration/DefaultConfigurations.h"
#include "reports/configuration/ReportOptions.h"
#include "reports/layout/LayReport.h"
#include "support/TavrekFolder.h"

// One session of a download.
inline std::shared_ptr<const ReportInput> readSession(const TavrekDirectory &monitor, size_t session = 0)
{
    const QTemporaryDir folder;
    writeTavrekDownload(folder.path(), monitor);
    auto input = std::make_shared<ReportInput>();
    input->trend = loadTrend(folder.path()).trend;
    const DeviceSession &recorded = input->trend->sessions.at(session);
    const qint64 endMs = recorded.startTimeMs + recorded.numOfRecords * input->periodMs();
    input->header.span = {recorded.startTimeMs, endMs};
    input->window.range = {recorded.startTimeMs, endMs - 1};
    input->manualEvents = input->trend->deviceAddedManualEventList;
    return input;
}

inline ReportConfiguration defaultChoices(int channelId, ReportTypeEnum reportType)
{
    return *defaultReportConfigurationSet().find(channelId, reportType);
}

// With all parts that the report offers, and all its rules.
inline ReportConfiguration allChoices(int channelId, ReportTypeEnum reportType)
{
    ReportConfiguration choices = defaultChoices(channelId, reportType);
    const std::optional<ReportOptions> options = ReportOptions::fromConfig(choices);
    if (options && options->displayTypes)
        choices.displayTypes = {options->displayTypes->selectable.begin(),
                                options->displayTypes->selectable.end()};
    choices.displayTypes.erase(ReportDisplayTypeEnum::IncludeArtifactEvents); // no part, but a way to count
    for (EventRule &rule : choices.eventRules)
        rule.enabled = true;
    return choices;
}

// All that the user chose.
inline std::vector<ReportPage> pagesOf(const std::shared_ptr<const ReportInput> &input,
                                       const std::vector<ReportConfiguration> &choices)
{
    ReportPages pages(pageHeader(*input), DateTimeFormatter());
    for (const ReportConfiguration &configuration : choices) {
        for (const Report &report : computeReport(input, configuration))
            layReport(pages, report);
    }
    return pages.finish();
}

// What stands between header and footer, line by line.
inline QString textOf(const std::vector<ReportPage> &pages)
{
    constexpr double TITLE = 34;
    QString text;
    for (const ReportPage &page : pages) {
        std::map<int, std::map<double, QString>> lines; // by the place of the middle, in mm
        for (const TextMark &mark : marksOf<TextMark>(page)) {
            const double middle = mark.box.center().y();
            if (middle > TITLE && middle < CONTENT_END)
                lines[qRound(middle)][mark.box.left()] = mark.text.simplified();
        }
        for (const auto &[middle, marks] : lines) {
            QStringList line;
            for (const auto &[left, mark] : marks)
                line += mark;
            text += line.join(QStringLiteral(" | ")) + QLatin1Char('\n');
        }
    }
    return text;
}
