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

void appendRow(QByteArray &lines, const ExportTable &table, qint64 rowMs)
{
    for (const ExportColumn &column : table.columns)
        std::visit([&lines](const auto &cell) { append(lines, cell); }, column.cellAt(rowMs));
    lines.chop(1); // the comma behind the last cell
    lines += "\r\n";
}

} // namespace

qint64 expectedBytesOfCSV(const ExportTable &table)
{
    constexpr qint64 STRETCHES = 100;
    constexpr qint64 ROWS = 100; // of each
    const auto &[window, stepMs] = table.rows;
    const qint64 count = table.rows.count();
    const qint64 apart = std::max(count / STRETCHES, ROWS);
    QByteArray lines;
    int asked = 0;
    for (qint64 first = 0; first < count; first += apart) {
        const int formerSize = lines.size();
        for (qint64 row = first; row < std::min(first + ROWS, count); ++row) {
            appendRow(lines, table, window.startMs + row * stepMs);
            if (row == first && first > 0) // it tells of all events since the former stretch
                lines.resize(formerSize);
            else
                ++asked;
        }
    }
    return static_cast<qint64>(static_cast<double>(lines.size()) / asked * static_cast<double>(count));
}

void exportDataToCSV(const ExportTable &table, QIODevice &file, const std::stop_token &stop)
{
    constexpr int PIECE_BYTES = 1'000'000; // a network drive takes as long for a single line
    QByteArray lines;
    lines.reserve(PIECE_BYTES + PIECE_BYTES / 4); // kept from piece to piece
    for (const ExportColumn &column : table.columns)
        append(lines, column.header);
    lines.chop(1);
    lines += "\r\n";
    table.forEachRow(stop, [&](qint64 rowMs) {
        appendRow(lines, table, rowMs);
        if (lines.size() >= PIECE_BYTES) {
            write(file, lines);
            lines.resize(0);
        }
    });
    write(file, lines);
}
