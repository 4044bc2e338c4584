// Separators and the summary at the beginning of a report.
#pragma once

#include "reports/painting/ReportPages.h"

// Left out at the end of a page, where nothing would follow it.
void laySeparator(ReportPages &pages);

struct SummaryText {
    QString title;
    QString text{};
    QString besideTitle{};
    double titlePoints = 12;
    double textPoints = 9;
};

struct SummaryFigure {
    QString description;
    QString value{};
    bool bold = false; // the description
};

struct SummaryFigures {
    QString title; // may be empty
    std::vector<SummaryFigure> rows;
};

using SummaryColumn = std::vector<std::variant<SummaryText, SummaryFigures>>;

void laySummary(ReportPages &pages, const std::vector<SummaryColumn> &columns);
