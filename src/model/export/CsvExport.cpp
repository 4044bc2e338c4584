#include "foundation/FileError.h"
#include "model/export/ExportTable.h"

#include <array>
#include <charconv>
#include <string_view>

namespace {

// Spreadsheets take a CSV file for text in the system's own encoding.
QByteArray encoded(const QString &text)
{
#ifdef Q_OS_WIN
    const QByteArray bytes = text.toLocal8Bit();
    if (QString::fromLocal8Bit(bytes) != text)
        throw FileError({},
                        QStringLiteral("The trend has text that CSV files of this computer cannot hold."));
    return bytes;
#else
    return text.toUtf8();
#endif
}

void append(QByteArray &line, const QString &text)
{
    const bool needsQuotes = std::any_of(text.begin(), text.end(), [](QChar character) {
        return character == u',' || character == u'"' || character == u'\r' || character == u'\n';
    });
    line += needsQuotes ? '"' + encoded(text).replace('"', "\"\"") + "\"," : encoded(text) + ',';
}

void append(QByteArray &line, qint64 number)
{
    line += QByteArray::number(number) + ',';
}

// In the shortest text that reads back as the same number, with one decimal at least.
void append(QByteArray &line, double number)
{
    std::array<char, 400> text;
    char *end = std::to_chars(text.begin(), text.end(), number, std::chars_format::fixed).ptr;
    if (std::find(text.begin(), end, '.') == end) {
        *end++ = '.';
        *end++ = '0';
    }
    *end++ = ',';
    line.append(text.data(), static_cast<int>(end - text.data()));
}

void append(QByteArray &, std::monostate) {}

void write(QIODevice &file, const QByteArray &lines)
{
    if (file.write(lines) != lines.size()) // nobody else notices a piece that found no room for its end
        throw FileError({}, file.errorString());
}

} // namespace

qint64 leastBytesOfCSV(const ExportTable &table)
{
    constexpr std::string_view TIMES = "1600000000000,Sep.13.2020,12:26:40\r\n";
    constexpr size_t COLUMNS = 3;
    return table.rows.count() * static_cast<qint64>(TIMES.size() + table.columns.size() - COLUMNS);
}

void exportDataToCSV(const ExportTable &table, QIODevice &file, const std::stop_token &stop)
{
    constexpr int PIECE_BYTES = 1'000'000; // a network drive takes as long for a single line
    QByteArray lines;
    lines.reserve(PIECE_BYTES + PIECE_BYTES / 4); // kept from piece to piece
    const auto endLine = [&] {
        lines.chop(1); // the comma behind the last cell
        lines += "\r\n";
        if (lines.size() >= PIECE_BYTES) {
            write(file, lines);
            lines.resize(0);
        }
    };
    for (const ExportColumn &column : table.columns)
        append(lines, column.header);
    endLine();
    table.forEachRow(stop, [&](qint64 rowMs) {
        for (const ExportColumn &column : table.columns)
            std::visit([&lines](const auto &cell) { append(lines, cell); }, column.cellAt(rowMs));
        endLine();
    });
    write(file, lines);
}
