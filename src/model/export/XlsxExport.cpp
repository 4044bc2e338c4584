#include "foundation/FileError.h"
#include "foundation/FileHelper.h"
#include "foundation/NumberText.h"
#include "model/export/ExportTable.h"

#include <QDir>
#include <QStringList>
#include <QTemporaryDir>
#include <xlsxwriter.h>
#ifdef Q_OS_UNIX
#include <clocale>
#endif

namespace {

// The library writes numbers as the system's language does, but files need "36.5" everywhere. Only on Unix do
// programs take over the language of the computer.
class DecimalPoint {
#ifdef Q_OS_UNIX
public:
    DecimalPoint()
    {
        uselocale(m_language);
    }
    ~DecimalPoint()
    {
        uselocale(m_former);
        freelocale(m_language);
    }
    DecimalPoint(const DecimalPoint &) = delete;
    DecimalPoint &operator=(const DecimalPoint &) = delete;

private:
    locale_t m_former = uselocale(nullptr); // of this thread
    locale_t m_language = newlocale(LC_NUMERIC_MASK, "C", duplocale(m_former));
#endif
};

void check(lxw_error error)
{
    if (error != LXW_NO_ERROR)
        throw FileError({}, QString::fromUtf8(lxw_strerror(error)));
}

// The library leaves the temporary file of the rows open when a workbook is given up.
void discard(lxw_workbook *workbook)
{
    if (lxw_worksheet *sheet = workbook_get_worksheet_by_name(workbook, "trend-data"))
        std::fclose(sheet->optimize_tmpfile);
    lxw_workbook_free(workbook);
}

[[noreturn]] void throwNoRoom()
{
    throw FileError({}, QStringLiteral("There is not enough free space for temporary files."));
}

// The library writes the rows into one temporary file and copies them into a second one.
void requireRoomForRows(const ExportTable &table)
{
    constexpr qint64 CELL_BYTES = 50;
    const qint64 bytes = table.rows.count() * std::ssize(table.columns) * CELL_BYTES;
    if (!hasFreeSpace(QDir::tempPath(), 2 * bytes))
        throwNoRoom();
}

// Takes the cells of one row after the other, from left to right, as the library demands when it is not to
// keep them all in memory.
class Sheet {
public:
    explicit Sheet(lxw_workbook *workbook)
        : m_sheet(workbook_add_worksheet(workbook, "trend-data")), m_bold(workbook_add_format(workbook)),
          m_whole(workbook_add_format(workbook))
    {
        if (!m_sheet)
            throw FileError({}, QStringLiteral("No temporary files can be made."));
        format_set_bold(m_bold);
        format_set_num_format(m_whole, "0");
    }

    void addHeader(const QString &text)
    {
        m_headers << text;
        m_widths.push_back(0);
        add(text, m_bold);
    }
    void add(QString text, lxw_format *format = nullptr)
    {
        // Of the characters that XML forbids the library knows only some.
        for (const char16_t forbidden : {u'\0', u'\uFFFE', u'\uFFFF'})
            text.replace(QChar(forbidden), QChar::ReplacementCharacter);
        // As a string, whatever it looks like: people's words are no formulas.
        check(worksheet_write_string(m_sheet, m_row, m_column, text.toUtf8().constData(), format));
        endCell(text.size());
    }
    void add(qint64 number)
    {
        check(worksheet_write_number(m_sheet, m_row, m_column, static_cast<double>(number), m_whole));
        endCell(QString::number(number).size());
    }
    void add(double number)
    {
        check(worksheet_write_number(m_sheet, m_row, m_column, number, nullptr));
        endCell(numberText(number).size());
    }
    void add(std::monostate) {}

    void endRow()
    {
        ++m_row;
        m_column = 0;
    }

    void finish()
    {
        constexpr int WIDEST = 255;
        for (int column = 0; column < m_headers.size(); ++column) {
            // Columns of the same name are as wide as the first.
            const int width = m_widths[m_headers.indexOf(m_headers[column])] + 1;
            const auto place = static_cast<lxw_col_t>(column);
            check(worksheet_set_column(m_sheet, place, place, std::min(width, WIDEST), nullptr));
        }
        checkTemporaryFiles();
    }

private:
    void endCell(int length)
    {
        m_widths[m_column] = std::max(m_widths[m_column], length);
        ++m_column;
    }

    // The library does not notice when either finds no room: the sheet would just end early.
    void checkTemporaryFiles() const
    {
        std::FILE *rows = m_sheet->optimize_tmpfile;
        const bool isWritten = std::fflush(rows) == 0 && std::ferror(rows) == 0;
        if (!isWritten || !hasFreeSpace(QDir::tempPath(), 2 * qint64(std::ftell(rows))))
            throwNoRoom();
    }

    lxw_worksheet *m_sheet;
    lxw_format *m_bold;
    lxw_format *m_whole;
    lxw_row_t m_row = 0;
    lxw_col_t m_column = 0;
    QStringList m_headers;
    std::vector<int> m_widths;
};

} // namespace

void exportDataToXLSX(const ExportTable &table, QIODevice &file, const std::stop_token &stop)
{
    static_assert(MOST_ROWS_OF_XLSX == LXW_ROW_MAX);
    requireRoomForRows(table);

    [[maybe_unused]] const DecimalPoint decimalPoint;
    const QTemporaryDir folder;
    QFile draft(folder.filePath(QStringLiteral("trend.xlsx")));
    lxw_workbook_options options{.constant_memory = LXW_TRUE, .tmpdir = nullptr, .use_zip64 = LXW_FALSE};
    std::unique_ptr<lxw_workbook, decltype(&discard)> workbook(
        workbook_new_opt(draft.fileName().toUtf8().constData(), &options), discard);

    Sheet sheet(workbook.get());
    for (const ExportColumn &column : table.columns)
        sheet.addHeader(column.header);
    sheet.endRow();
    table.forEachRow(stop, [&](qint64 rowMs) {
        for (const ExportColumn &column : table.columns)
            std::visit([&sheet](const auto &cell) { sheet.add(cell); }, column.cellAt(rowMs));
        sheet.endRow();
    });
    sheet.finish();
    check(workbook_close(workbook.release())); // frees it

    if (!draft.open(QIODevice::ReadOnly))
        throw FileError({}, draft.errorString());
    for (QByteArray part; !(part = draft.read(1 << 20)).isEmpty();)
        file.write(part);
    if (draft.error() != QFile::NoError)
        throw FileError({}, draft.errorString());
}
