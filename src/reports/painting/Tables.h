// Tables: row after row over as many pages as they need, several side by side, or in groups of short ones.
#pragma once

#include "reports/painting/ReportPages.h"

#include <QStringList>

struct TableColumnSpec {
    double width;
    double height = 5.4;
    double textPointSize = 9;
    bool textBold = true;
    QColor textColor = Qt::black;
    Qt::Alignment textAlignment = Qt::AlignLeft | Qt::AlignBottom;
};

struct TableRow {
    QStringList cells;                // those that do not fit wrap, and the row grows
    std::vector<QColor> cellColors{}; // in place of the columns' own
    std::vector<bool> cellsBold{};
    std::optional<double> height{};
};

struct TableSpec {
    double topMargin = 4;
    double marginBetweenTitleAndTable = 2;
    bool titleSeparator = false;
    bool columnSeparator = true;
    bool separatorAfterHeader = true;
    bool fillWidth = false; // the line below the header runs across the page
};

struct ReportTable {
    QString title;
    QString subTitle{};
    QStringList header{}; // a text may have several lines
    std::vector<TableColumnSpec> columns{};
    std::vector<TableRow> rows{}; // without any, nothing is printed
    TableSpec spec{};
};

// Each page that it reaches has its title and header.
void layTable(ReportPages &pages, const ReportTable &table);

// Short tables beside each other, between vertical lines.
void layTablesSideBySide(ReportPages &pages, const std::vector<ReportTable> &tables);

// Equally shaped short tables, up to six beside each other. All get as many rows as the longest.
struct TableGroup {
    struct Member {
        QString title{};
        std::vector<TableRow> rows{};
        QString total{}; // without one, no line for it
    };

    QString title; // with none, nothing separates the group from what stands above
    QString subTitle{};
    QStringList header{};
    std::vector<TableColumnSpec> columns{};
    std::vector<Member> tables{};
    TableSpec spec{};
};

// `beside` draws what stands to the left of the first tables, such as a histogram with a title of its own,
// leaves the cursor where they begin and returns its own lower edge; both stay on one page.
void layTableGroup(ReportPages &pages, const TableGroup &group, const std::function<double()> &beside = {});
