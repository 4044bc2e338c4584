/*
 * Measures what an export of 60 parameters takes in memory and in time. The memory is set beside
 * the size of the file, the time beside bare writers that put out the same values from valueAt().
 * One TrendExport serves all figures: it spans four days at first, and two hours once the XLSX
 * export is timed.
 */
#include "Bench.h"
#include "model/export/TrendExport.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <QFileInfo>
#include <QTemporaryDir>
#include <array>
#include <charconv>
#include <xlsxwriter.h>

namespace {

constexpr int TWO_HOURS = 3600;
constexpr int COLUMNS = 60;

double valueAt(int row, int column)
{
    // From 0 to 99.9 with one decimal: row 3 of column 2 gives (21 + 62) / 10 = 8.3.
    return (row * 7 + column * 31) % 1000 / 10.0;
}

TimeRange firstRows(int count)
{
    // The range ends at the last row, not after it, hence one period less than there are rows.
    return {START_MS, START_MS + (count - 1) * SAMPLE_PERIOD_MS};
}

std::shared_ptr<const LoadedTrend> fullTrend()
{
    auto trend = std::make_shared<LoadedTrend>();
    int columns = 0;
    // Ids without a parameter are skipped and don't count as a column. Only the 60th column ends
    // the loop, so the catalogue must have that many parameters from this id on.
    for (int paramId = TandelConstants::SORRIT_ID; columns < COLUMNS; ++paramId) {
        if (const std::optional<int> channelId = getChannelIdForParamId(paramId))
            trend->channelDataMap.getOrCreateChannel(*channelId);
        Parameter *param = trend->channelDataMap.getOrCreateParam(paramId);
        if (!param)
            continue;
        for (int row = 0; row < FOUR_DAYS; ++row)
            param->samples.push_back({START_MS + row * SAMPLE_PERIOD_MS, valueAt(row, columns)});
        ++columns;
    }
    return trend;
}

void writeBareText(const QString &path)
{
    QFile file(path);
    file.open(QIODevice::WriteOnly);
    // Ample: 60 values of at most four characters, each with a comma, are 300.
    std::array<char, 2000> line;
    for (int row = 0; row < FOUR_DAYS; ++row) {
        char *end = line.begin();
        for (int column = 0; column < COLUMNS; ++column) {
            end = std::to_chars(end, line.end(), valueAt(row, column)).ptr;
            *end++ = ',';
        }
        file.write(line.data(), end - line.data());
    }
}

void writeBareWorkbook(const QString &path)
{
    // With constant_memory the library keeps only the current row and writes it out when the next
    // begins, so cells must come row by row, as they do below.
    lxw_workbook_options options{.constant_memory = LXW_TRUE, .tmpdir = nullptr, .use_zip64 = LXW_FALSE};
    lxw_workbook *workbook = workbook_new_opt(path.toUtf8().constData(), &options);
    lxw_worksheet *sheet = workbook_add_worksheet(workbook, nullptr);
    for (int row = 0; row < TWO_HOURS; ++row) {
        for (int column = 0; column < COLUMNS; ++column)
            worksheet_write_number(sheet, static_cast<lxw_row_t>(row), static_cast<lxw_col_t>(column),
                                   valueAt(row, column), nullptr);
    }
    workbook_close(workbook);
}

} // namespace

void benchExport()
{
    const QTemporaryDir folder;
    const QString path = folder.filePath(QStringLiteral("export"));
    TrendExport data{fullTrend(), {.range = firstRows(FOUR_DAYS)}, {}};
    const auto exportTo = [&](ExportType type) {
        if (!exportToFile(data, path, type).success)
            qFatal("The export failed");
    };
    const auto printMemory = [&](const char *what, ExportType type) {
        const double used = measurePeak([&] { exportTo(type); });
        // The size is read after the export has written the file. The trend itself was loaded
        // before, so its samples are not in the memory measured.
        printBeside(what, used, static_cast<double>(QFileInfo(path).size()) / 1e6, "MB", 0.5);
    };
    printMemory("Memory of an export to CSV, beside the file", ExportType::CSV);
    printMemory("Memory of an export to XLSX", ExportType::EXCEL);

    const auto writeCSV = [&] { exportTo(ExportType::CSV); };
    printBeside("Export 96 hours of 60 parameters to CSV", measure(writeCSV),
                measure([&] { writeBareText(path); }), "ms", 3.0);
    // exportTo() holds `data` by reference, so the exports from here on take the shorter range.
    data.window.range = firstRows(TWO_HOURS);
    const auto writeXLSX = [&] { exportTo(ExportType::EXCEL); };
    printBeside("Export 2 hours of them to XLSX", measure(writeXLSX),
                measure([&] { writeBareWorkbook(path); }), "ms", 2.0);
}
