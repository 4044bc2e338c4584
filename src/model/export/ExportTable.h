// The displayed trend as a table that is never built: each column tells its cell of one row after the other,
// and the writers of both file types take them from here.
#pragma once

#include "foundation/BackgroundJob.h"
#include "model/export/ExportEvents.h"
#include "model/export/TrendExport.h"

#include <QIODevice>
#include <variant>

// Nothing: the row ends before this cell.
using ExportCell = std::variant<std::monostate, qint64, double, QString>;

struct ExportColumn {
    QString header;
    std::function<ExportCell(qint64 rowMs)> cellAt; // asked for every row once, in ascending order
};

struct ExportTable {
    ExportRows rows;
    std::vector<ExportColumn> columns;

    template <class Use> void forEachRow(const std::stop_token &stop, Use use) const
    {
        for (qint64 rowMs = rows.window.startMs; rowMs <= rows.window.endMs; rowMs += rows.stepMs) {
            if (stop.stop_requested())
                throw JobCancelled();
            use(rowMs);
        }
    }
};

inline constexpr qint64 MOST_ROWS_OF_XLSX = 1'048'576;

// `data` must outlive the table.
ExportTable makeExportTable(const TrendExport &data, ExportType type);

// About how large the file gets. Asks only some of the rows, and leaves the table of no further use.
qint64 expectedBytesOfCSV(const ExportTable &table);

// Both leave it to the file to remember that it could not be written, and throw FileError for other reasons.
void exportDataToCSV(const ExportTable &table, QIODevice &file, const std::stop_token &stop);
void exportDataToXLSX(const ExportTable &table, QIODevice &file, const std::stop_token &stop);
