/*
 * Lays out the three kinds of spot check, from the measured values to the boxes that go on pages.
 * laySpotChecks calls kindOf for each kind, and the type of the check selects the boxOf that fills
 * a box with the patient's details and columns of items. Vital signs first become a table per
 * channel, which columnsOf then spreads over columns; the other two kinds have a fixed set of
 * columns. Lines between items are set while tables are built and taken away at the foot of a
 * column, so endColumn has to run once a column is complete.
 */
#include "reports/layout/LayReport.h"
#include "reports/painting/SpotCheckBoxes.h"
#include "trend/catalogue/Channels.h"

#include <algorithm>

using namespace ChannelConstants;

namespace {

constexpr QColor LABEL_COLOR(0x7F, 0x7F, 0x7F);
using Item = CheckColumn::value_type;

// By the order in which screens list parameters.
template <class Value> std::vector<Value> sorted(std::vector<Value> values)
{
    // Values with the same index keep the order they came in. The list is a copy, so the check
    // itself stays unsorted.
    std::ranges::stable_sort(values, {}, [](const Value &value) { return value.param.orderIndex; });
    return values;
}

CheckedPatient patientOf(const SpotCheckInfo &info, decltype(CheckedPatient::kind) kind,
                         const DateTimeFormatter &formatter)
{
    const QDateTime time = QDateTime::fromMSecsSinceEpoch(info.checkTimeMs, Qt::UTC); // as the device's clock
    return {info.patientName,           info.doctorName, info.patientId, formatter.formatDate(time),
            formatter.formatTime(time), info.comments,   std::move(kind)};
}

// Vital signs

// Of one channel. Whoever splits it repeats the title.
struct CheckTable {
    QString title; // may be empty
    std::vector<Item> rows;
};

Item labelledValue(const QString &label, const SpotCheckValue &value, TableColumnSpec labelStyle,
                   TableColumnSpec valueStyle)
{
    // The colours are set here, so callers pass only sizes; the value takes the colour of its
    // parameter.
    labelStyle.textColor = LABEL_COLOR;
    valueStyle.textColor = QColor::fromRgb(value.param.color);
    LabelledValue item{label.toUpper(), value.value, labelStyle, valueStyle};
    item.risk = value.ewsRisk;
    return item;
}

// Early warning score, temperature and custom channels give labelled values and no title. Other
// channels give rows of cells under the channel's label.
CheckTable tableOf(const VitalSignCheck::Channel &channel)
{
    CheckTable table;
    for (const SpotCheckValue &value : sorted(channel.values)) {
        if (channel.id == CHANNEL_EWS_UUID) {
            table.rows.push_back(labelledValue(channel.label, value, {32, 3.6, 7, false}, {32, 6, 8, false}));
        } else if (channel.id == CHANNEL_TEMP_UUID) {
            table.rows.push_back(
                labelledValue(channel.label, value, {32, 3.6, 7, false}, {32, 4.5, 8, false}));
        } else if (channel.id == CHANNEL_CUSTOM_UUID) {
            // A custom channel can hold unrelated parameters, so each value carries its own
            // parameter's label, not that of the channel.
            table.rows.push_back(
                labelledValue(value.param.label, value, {49, 3.6, 7, false}, {49, 5, 9, false}));
        } else {
            // Blood pressure gets a value cell twice as wide, which is why boxOf puts it among the
            // wide tables.
            const double width = channel.id == CHANNEL_NIBP_UUID ? 34 : 17;
            table.title = channel.label;
            table.rows.emplace_back(CheckCells{{value.param.label, value.value},
                                               QColor::fromRgb(value.param.color),
                                               {{15, 5.4, 7, false}, {width, 5.4, 9, true}}});
        }
    }
    // Only tables of cells are closed with a line; for labelled values get_if returns null and
    // nothing changes.
    if (auto *last = std::get_if<CheckCells>(&table.rows.back()))
        last->hasLineBelow = true;
    return table;
}

void endColumn(CheckColumn &column) // nothing follows the last line
{
    // Not every type of item has a line below, so the member is tested for at compile time and
    // other types pass through untouched.
    const auto removeLine = [](auto &item) {
        if constexpr (requires { item.hasLineBelow; })
            item.hasLineBelow = false;
    };
    if (!column.empty())
        std::visit(removeLine, column.back());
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
    // Starting with a full count makes the first row open the first column. Without rows no column
    // is made, even when rowsInColumn is 0.
    size_t rows = rowsInColumn;
    for (const CheckTable &table : tables) {
        for (const Item &row : table.rows) {
            const bool isNewColumn = rows == rowsInColumn;
            if (isNewColumn) {
                columns.emplace_back();
                rows = 0;
            }
            // The title stands above the first row of a table and again wherever the table goes on
            // in a new column. Titles do not count as rows: with 3 rows to a column, tables A and
            // B of 2 rows each give "A, a1, a2, B, b1" and then "B, b2".
            if (!table.title.isEmpty() && (isNewColumn || &row == &table.rows.front()))
                columns.back().emplace_back(CheckTitle{table.title});
            columns.back().push_back(row);
            ++rows;
        }
    }
    std::ranges::for_each(columns, endColumn);
    return columns;
}

SpotCheckBox boxOf(const VitalSignCheck &check, const DateTimeFormatter &formatter)
{
    std::vector<VitalSignCheck::Channel> channels = check.channels;
    // False sorts before true, so the early warning score comes first and the other channels
    // follow by id.
    std::ranges::sort(channels, {}, [](const VitalSignCheck::Channel &channel) {
        return std::pair(channel.id != CHANNEL_EWS_UUID, channel.id);
    });
    std::vector<CheckTable> narrow;
    std::vector<CheckTable> wide;
    for (const VitalSignCheck::Channel &channel : channels) {
        const bool isWide = channel.id == CHANNEL_NIBP_UUID || channel.id == CHANNEL_CUSTOM_UUID;
        (isWide ? wide : narrow).push_back(tableOf(channel));
    }
    const size_t narrowRows = rowCount(narrow);
    // The limit equals the number of rows, so the narrow tables share a single column, or none if
    // there are no rows.
    std::vector<CheckColumn> columns = columnsOf(narrow, narrowRows);
    // The wide tables take two columns at most, and are made no shorter than the narrow one. With
    // 2 narrow and 5 wide rows the limit is max(2, 3) = 3, giving columns of 3 and 2 rows; with 6
    // narrow rows the same 5 fit into one.
    for (CheckColumn &column : columnsOf(wide, std::max(narrowRows, (rowCount(wide) + 1) / 2)))
        columns.push_back(std::move(column));
    return {patientOf(check.spotCheckInfo, CheckedPatient::VitalSigns{check.clinicianId}, formatter),
            std::move(columns)};
}

// Total haemoglobin

CheckedPatient::Haemoglobin haemoglobinOf(const ZorbCheck &check)
{
    CheckedPatient::Haemoglobin zorb;
    // Without a measured value the label, value and unit keep their defaults, but a badge can
    // still be set below.
    if (check.zorb)
        zorb = {check.zorb->param.label, check.zorb->value, check.zorb->param.unit,
                QColor::fromRgb(check.zorb->param.color)};
    // The box has room for one badge, so the first exception that is recognised decides and ends
    // the search. NONE ends it without a badge; other exceptions are passed over.
    for (const ZorbScoreCardExceptionEnum exception : check.session->scoreCardExceptions) {
        if (exception == ZorbScoreCardExceptionEnum::NONE)
            break;
        if (exception == ZorbScoreCardExceptionEnum::OUT_OF_VALID_RANGE) {
            zorb.badge = Picture::OutOfValidRange;
            zorb.badgeLabel = label(exception);
            break;
        }
        if (exception == ZorbScoreCardExceptionEnum::INVALID_ZORB) {
            zorb.badge = Picture::LowSignalQuality;
            zorb.badgeLabel = QStringLiteral("Low Zorb VQS");
            break;
        }
    }
    return zorb;
}

SpotCheckBox boxOf(const ZorbCheck &check, const DateTimeFormatter &formatter)
{
    CheckColumn values;
    for (const SpotCheckValue &value : sorted(check.values))
        values.emplace_back(CheckCells{{value.param.label, value.value},
                                       QColor::fromRgb(value.param.color),
                                       {{15, 5.4, 9, false}, {17, 5.4, 9, false}}});
    // The session must be there, here as in haemoglobinOf; only the measured value may be missing.
    const ZorbSpotCheck &session = *check.session;
    CheckColumn gauges;
    for (const ZorbCheck::Gauge &gauge : sorted(check.gauges))
        gauges.emplace_back(
            CheckGauge{gauge.measured, gauge.param.label, session.showLoaToggle, session.showLoaTicks});

    const auto fact = [](const QString &label, const QString &value) {
        return LabelledValue{.label = label, .value = value, .valueStyle = {49, 4.5, 9, true}};
    };
    const auto yesOrNo = [](bool isSo) { return isSo ? QStringLiteral("yes") : QStringLiteral("no"); };
    // An unknown gender is shown as "--", while pregnancy and kidney disease always read yes or
    // no.
    CheckColumn person{
        fact(QStringLiteral("GENDER"), session.gender ? label(*session.gender) : QStringLiteral("--")),
        fact(QStringLiteral("PREGNANCY"), yesOrNo(session.hasPregnancy())),
        fact(QStringLiteral("KIDNEY DISEASE"), yesOrNo(session.hasKidneyDisease()))};
    endColumn(person);
    return {patientOf(check.spotCheckInfo, haemoglobinOf(check), formatter), {values, gauges, person}};
}

// Newborn screening

using enum CCHDScreenResultEnum;

CheckCells verdictOn(const CCHDSpotCheck &screening)
{
    // There are three cases: no result yet is black, a failed screening red, a passed one in the
    // colour of PASS. An empty result must not count as failed, hence the first test.
    const bool isFailed = !screening.screenResult.empty() && !screening.isPassingCriteria();
    const QColor color = screening.screenResult.empty() ? Qt::black
                         : isFailed                     ? Qt::red
                                                        : QColor::fromRgb(textColor(PASS));
    // The verdict of a failed screening is set smaller, 8 instead of 10.
    return {{screening.verdict()}, color, {{36, 5.4, isFailed ? 8.0 : 10.0, false}}, true};
}

CheckColumn resultOf(const CCHDSpotCheck &screening)
{
    // The verdict is always there, so the column is never empty; the reasons for a failure follow
    // it.
    CheckColumn column{verdictOn(screening)};
    const TableColumnSpec small{36, 3.6, 6, false, Qt::red};
    for (const auto &[failure, text] : screening.screenResult) {
        // These outcomes give no reason for a failure, so they add no line of their own.
        if (failure == PASS || failure == RESERVED || failure == UNKNOWN)
            continue;
        const QString both = QStringLiteral("Preductal and Postductal ");
        // The common beginning becomes the label and the rest the value: "Preductal and Postductal
        // X" is split into "Preductal and Postductal" and "X". A text that begins otherwise stays
        // whole, in one cell.
        if (failure == PRE_AND_POST_DUCTAL_SPO2_FAIL && text.startsWith(both))
            column.emplace_back(LabelledValue{both.trimmed(), text.mid(both.size()), small, small, false});
        else
            column.emplace_back(CheckCells{{text.trimmed()}, Qt::red, {small}});
    }
    return column;
}

struct Place {
    int channelId;
    Picture icon;
    const char *description; // "%1" is SpO₂
};
// This order is the order on paper, whatever the order of the locations in the check.
constexpr Place PLACES[] = {
    {CCHDSpotCheckConstants::CHANNEL_RIGHT_HAND_UUID, Picture::RightHand, "Right\nHand"},
    {CCHDSpotCheckConstants::CHANNEL_FOOT_UUID, Picture::RightFoot, "Foot"},
    {CCHDSpotCheckConstants::CHANNEL_SPO2_DIFFERENCE_UUID, Picture::Delta, "%1\nDifference"}};

CheckedPlace placeOf(const Place &place, const CCHDCheck::Location &location)
{
    // A parameter that was not measured gives "--" in black, so a missing value does not look like
    // a failed one.
    const auto figure = [](const Parameter *param, const QString &label) {
        return CheckedPlace::Figure{param ? measuredText(*param) : QStringLiteral("--"), label,
                                    param && hasFailed(*param) ? Qt::red : Qt::black};
    };
    const QString spo2 = location.spo2 ? location.spo2->dataLabel : QStringLiteral("SpO₂");
    const QString unit = location.spo2 ? location.spo2->unitLabel : QString();
    // The name comes from the measured parameter where there is one. Without it the unit is empty
    // too, and trimming removes the blank that would be left after "SpO₂".
    CheckedPlace checked{place.icon, QString::fromUtf8(place.description).replace(QLatin1String("%1"), spo2),
                         figure(location.spo2, (spo2 + QLatin1Char(' ') + unit).trimmed())};
    // The second figure stays unset where no PI was measured.
    if (location.pi)
        checked.second = figure(location.pi, location.pi->dataLabel);
    return checked;
}

SpotCheckBox boxOf(const CCHDCheck &check, const DateTimeFormatter &formatter)
{
    const CCHDSpotCheck &screening = *check.session;
    CheckColumn measured;
    // Both trends exist from the start, so the last column is there even when neither has samples.
    CheckedTrends trends{{Picture::RightHand, {}}, {Picture::RightFoot, {}}};
    for (const Place &place : PLACES) {
        const auto location =
            std::ranges::find(check.locations, place.channelId, &CCHDCheck::Location::channelId);
        // A place that was not measured is left out, not shown with dashes.
        if (location == check.locations.end())
            continue;
        measured.emplace_back(placeOf(place, *location));
        const Parameter *trend = location->spo2Trend;
        // The figures of this place are already in the column; without samples only its trend
        // stays empty.
        if (!trend || trend->samples.empty())
            continue;
        // The right hand is drawn above, anything else below.
        CheckedTrend &drawn = place.icon == Picture::RightHand ? trends.upper : trends.lower;
        drawn.samples = {trend->samples};
        // The stretch is worked out from this trend's own samples, so the two trends may mark
        // different ones.
        drawn.compared = comparedStretch(screening, *trend);
    }
    return {patientOf(check.spotCheckInfo, CheckedPatient::Newborn{check.babyLabel, check.motherLabel},
                      formatter),
            {resultOf(screening), measured, {trends}}};
}

template <class Check>
SpotCheckKind kindOf(const char *title, const std::vector<Check> &checks, const DateTimeFormatter &formatter)
{
    SpotCheckKind kind{QLatin1String(title), {}};
    for (const Check &check : checks)
        kind.checks.push_back(boxOf(check, formatter));
    return kind;
}

} // namespace

void laySpotChecks(ReportPages &pages, const SpotCheckReport &report, Grouping grouping)
{
    const DateTimeFormatter &formatter = pages.formatter();
    // A kind without checks is passed on as well, with an empty list.
    laySpotChecks(pages,
                  {kindOf("VITAL SIGNS SPOT CHECKS REPORTS", report.vitalSigns, formatter),
                   kindOf("ZORB SPOT CHECKS REPORTS", report.zorb, formatter),
                   kindOf("CCHD SPOT CHECKS REPORTS", report.cchd, formatter)},
                  grouping == Grouping::SEPARATE);
}
