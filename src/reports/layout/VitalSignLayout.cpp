/*
 * Fills the box of a vital signs check. Each channel becomes a table of rows, and the tables are
 * sorted into narrow and wide ones before columnsOf spreads them over columns. A table's title is
 * kept apart from its rows, so that it can be repeated where a column ends in the middle of the
 * table.
 */
#include "reports/layout/SpotCheckLayouts.h"
#include "trend/catalogue/Channels.h"

#include <algorithm>

using namespace ChannelConstants;

namespace {

using Item = CheckColumn::value_type;

// Of one channel. Whoever splits it repeats the title.
struct CheckTable {
    QString title; // may be empty
    std::vector<Item> rows;
};

Item labelledValue(const QString &label, const SpotCheckValue &value, TableColumnSpec labelStyle,
                   TableColumnSpec valueStyle)
{
    labelStyle.textColor = PaperColor::GREY;
    valueStyle.textColor = QColor::fromRgb(value.param.color);
    LabelledValue item{label.toUpper(), value.value, labelStyle, valueStyle};
    item.risk = value.ewsRisk;
    return item;
}

CheckTable tableOf(const VitalSignCheck::Channel &channel)
{
    CheckTable table;
    for (const SpotCheckValue &value : sorted(channel.values)) {
        if (channel.id == CHANNEL_EWS_ID) {
            table.rows.push_back(labelledValue(channel.label, value, {32, 3.6, 7, false}, {32, 6, 8, false}));
        } else if (channel.id == CHANNEL_TEMP_ID) {
            table.rows.push_back(
                labelledValue(channel.label, value, {32, 3.6, 7, false}, {32, 4.5, 8, false}));
        } else if (channel.id == CHANNEL_CUSTOM_ID) {
            table.rows.push_back(
                labelledValue(value.param.label, value, {49, 3.6, 7, false}, {49, 5, 9, false}));
        } else {
            // The double width for blood pressure matches its place among the wide tables in
            // boxOf.
            const double width = channel.id == CHANNEL_NIBP_ID ? 34 : 17;
            table.title = channel.label;
            table.rows.emplace_back(CheckCells{{value.param.label, value.value},
                                               QColor::fromRgb(value.param.color),
                                               {{15, 5.4, 7, false}, {width, 5.4, 9, true}}});
        }
    }
    // Labelled values are not CheckCells, so tables made of them get no closing line.
    if (auto *last = std::get_if<CheckCells>(&table.rows.back()))
        last->hasLineBelow = true;
    return table;
}

size_t rowCount(const std::vector<CheckTable> &tables)
{
    size_t count = 0;
    for (const CheckTable &table : tables)
        count += table.rows.size();
    return count;
}

// As many columns as it takes, of so many rows.
std::vector<CheckColumn> columnsOf(const std::vector<CheckTable> &tables, size_t rowsInColumn)
{
    std::vector<CheckColumn> columns;
    // As if a column had just been filled, so that the first row opens one.
    size_t rows = rowsInColumn;
    for (const CheckTable &table : tables) {
        for (const Item &row : table.rows) {
            const bool isNewColumn = rows == rowsInColumn;
            if (isNewColumn) {
                columns.emplace_back();
                rows = 0;
            }
            // Comparing addresses finds the first row of the table even if a later row looks the
            // same. Titles are not counted in `rows`.
            if (!table.title.isEmpty() && (isNewColumn || &row == &table.rows.front()))
                columns.back().emplace_back(CheckTitle{table.title});
            columns.back().push_back(row);
            ++rows;
        }
    }
    // A table may close with a line right at the foot of a column, where it would separate
    // nothing.
    std::ranges::for_each(columns, removeLastLine);
    return columns;
}

} // namespace

SpotCheckBox boxOf(const VitalSignCheck &check, const DateTimeFormatter &formatter)
{
    std::vector<VitalSignCheck::Channel> channels = check.channels;
    std::ranges::sort(channels, {}, [](const VitalSignCheck::Channel &channel) {
        // The early warning score gives false and so comes first; the rest follow by id.
        return std::pair(channel.id != CHANNEL_EWS_ID, channel.id);
    });
    std::vector<CheckTable> narrow;
    std::vector<CheckTable> wide;
    for (const VitalSignCheck::Channel &channel : channels) {
        const bool isWide = channel.id == CHANNEL_NIBP_ID || channel.id == CHANNEL_CUSTOM_ID;
        (isWide ? wide : narrow).push_back(tableOf(channel));
    }
    const size_t narrowRows = rowCount(narrow);
    // Its own number of rows is the limit, so nothing narrow is split.
    std::vector<CheckColumn> columns = columnsOf(narrow, narrowRows);
    // Half of the wide rows, rounded up, is the least limit, so there are never more than two wide
    // columns: 7 rows beside 3 narrow ones give max(3, 4) = 4, hence 4 and 3.
    for (CheckColumn &column : columnsOf(wide, std::max(narrowRows, (rowCount(wide) + 1) / 2)))
        columns.push_back(std::move(column));
    return {patientOf(check.spotCheckInfo, CheckedPatient::VitalSigns{check.clinicianId}, formatter),
            std::move(columns)};
}
