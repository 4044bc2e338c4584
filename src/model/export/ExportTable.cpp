#include "model/export/ExportTable.h"

#include "charts/PositionSide.h"
#include "foundation/NumberText.h"
#include "trend/ChannelLabel.h"
#include "trend/PositionSensor.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trend/catalogue/Parameters.h"

#include <QDateTime>
#include <QLocale>
#include <cmath>

namespace {

using Events = std::vector<ExportEvent>;

QString noValue()
{
    return QStringLiteral("-");
}

// Local time is worked out once a minute: clocks change between whole minutes only.
auto eachMinute(const char *pattern)
{
    return [pattern, minute = qint64(-1), text = QString()](qint64 ms) mutable {
        if (ms / 60'000 != minute) {
            minute = ms / 60'000;
            text = QLocale::c().toString(QDateTime::fromMSecsSinceEpoch(ms), QLatin1String(pattern));
        }
        return text;
    };
}

std::vector<ExportColumn> timeColumns()
{
    const auto timeCell = [minuteText = eachMinute("HH:mm:ss")](qint64 ms) mutable {
        QString time = minuteText(ms);
        const auto second = static_cast<char16_t>(ms / 1000 % 60);
        time[6] = QChar(u'0' + second / 10);
        time[7] = QChar(u'0' + second % 10);
        return time;
    };
    return {{QStringLiteral(" Epoch Time"), [](qint64 ms) { return ms; }},
            {QStringLiteral(" Date"), eachMinute("MMM.dd.yyyy")},
            {QStringLiteral(" Time"), timeCell}};
}

// Finds the sample that belongs in a row. Each is met once, so one that lies between the rows holds up none
// behind it.
template <class Entry> class Cursor {
public:
    Cursor(std::vector<std::span<const Entry>> runs, qint64 reachMs)
        : m_runs(std::move(runs)), m_reachMs(reachMs)
    {}

    const Entry *at(qint64 rowMs)
    {
        for (; m_run < m_runs.size(); ++m_run, m_next = 0) {
            for (const auto run = m_runs[m_run]; m_next < run.size(); ++m_next) {
                if (run[m_next].ms > rowMs + m_reachMs)
                    return nullptr;
                if (run[m_next].ms >= rowMs - m_reachMs)
                    return &run[m_next++];
            }
        }
        return nullptr;
    }

private:
    std::vector<std::span<const Entry>> m_runs;
    qint64 m_reachMs;
    size_t m_run = 0;
    size_t m_next = 0; // in this run
};

ExportCell valueCell(double value)
{
    return std::isfinite(value) ? ExportCell(value) : noValue();
}

ExportCell mergedCell(const std::vector<double> &values)
{
    if (values.size() == 1)
        return valueCell(values.front());
    QStringList texts;
    for (const double value : values)
        texts << (std::isfinite(value) ? numberText(value) : noValue());
    return texts.join(QLatin1Char(';'));
}

ExportCell positionCell(const PositionParameter &sensor, const Sample &sample)
{
    if (!std::isfinite(sample.value))
        return noValue();
    const QString name = label(sideOf(sample.value, sensor.settingAt(sample.ms)));
    return QString(name.left(1) + name.mid(1).toLower());
}

std::function<ExportCell(qint64)> valueCells(const Parameter &param, const SampleRuns &samples,
                                             qint64 reachMs)
{
    if (param.id == TemperatureConstants::TEMP_ID) {
        const auto merged =
            std::make_shared<const std::vector<MergedMeasurement>>(mergedMeasurements(samples));
        return [merged, cursor = Cursor<MergedMeasurement>({*merged}, reachMs)](qint64 rowMs) mutable {
            const MergedMeasurement *entry = cursor.at(rowMs);
            return entry ? mergedCell(entry->values) : noValue();
        };
    }
    const auto *sensor = dynamic_cast<const PositionParameter *>(&param);
    return [sensor, cursor = Cursor<Sample>(samples, reachMs)](qint64 rowMs) mutable -> ExportCell {
        const Sample *sample = cursor.at(rowMs);
        if (!sample)
            return noValue();
        return sensor ? positionCell(*sensor, *sample) : valueCell(sample->value);
    };
}

QString labelInHeaders(const ChannelDataMap &channels, int channelId)
{
    return withoutSpecialCharacters(channelLabel(channels, channelId));
}

// Those that are shown.
template <class Event>
Events exportEvents(const std::vector<Event> &events, TimeRange window, std::span<const TimeRange> cuts = {})
{
    Events converted;
    for (const Event &event : events) {
        if (isShown(event.time(), window, cuts))
            converted.push_back(exportEvent(event));
    }
    return converted;
}

struct EventColumn {
    QString header;
    Events events;
};

// Adds a column for each parameter, and answers the events of all.
Events addValues(ExportTable &table, const ChannelDataMap &channels, const Channel &channel,
                 const TrendWindow &window)
{
    Events events = exportEvents(channel.ownEvents, window.range, window.cutsOf(channel.id));
    for (const Parameter *param : channel.allParams()) {
        const QString name = withoutSpecialCharacters(param->label());
        const SampleRuns samples = window.samplesOf(*param, channel.id);
        if (!samples.empty())
            table.columns.push_back(
                {QStringLiteral("%1 (%2) Value").arg(name, labelInHeaders(channels, param->channelId)),
                 valueCells(*param, samples, table.rows.reachMs())});
        if (param->samples.empty())
            continue; // no chart has its events either
        for (const DeviceEvent *event : window.eventsOf(*param, channel.id)) {
            if (event->kind.isViewableOnScreen)
                events.push_back(exportEvent(*event));
        }
    }
    return events;
}

// Adds the values of all channels, and answers their events by id.
std::vector<EventColumn> addChannels(ExportTable &table, const TrendExport &data)
{
    const ChannelDataMap &channels = data.trend->channelDataMap;
    std::map<int, Events> events;
    for (const auto &[channelId, ofChannel] : data.trend->eventsOfEmptyChannels)
        events[channelId] = exportEvents(ofChannel, data.window.range);
    for (const Channel &channel : channels.channels)
        events[channel.id] = addValues(table, channels, channel, data.window);

    std::vector<EventColumn> columns;
    columns.reserve(events.size());
    for (const auto &[channelId, ofChannel] : events)
        columns.push_back({labelInHeaders(channels, channelId) + QStringLiteral(" Events"), ofChannel});
    return columns;
}

bool isSystemMode(const DeviceEvent &event)
{
    const auto kind = eventKind(EventFamily::System, EventMember::SYSTEM_MODE);
    const std::vector<SystemMode> modes = list<SystemMode>();
    return event.kind.equals(kind) &&
           std::ranges::any_of(modes, [&](SystemMode mode) { return label(mode) == event.payload; });
}

// Handhelds report as events whether an alarm could be seen or heard. These get a column of their own.
void separateAlarmStatus(std::vector<EventColumn> &columns, const ExportRows &rows)
{
    Events statuses;
    for (EventColumn &column : columns) {
        std::erase_if(column.events, [&statuses](const ExportEvent &event) {
            const bool isVisual = event.text == QLatin1String("VisuallyAlarming");
            if (!isVisual && event.text != QLatin1String("AudiblyAlarming"))
                return false;
            statuses.push_back(event);
            statuses.back().text = QLatin1String(isVisual ? "Visual" : "Audible");
            return true;
        });
    }
    if (!ExportEvents(rows, statuses).isEmpty())
        columns.insert(columns.end() - 2, {QStringLiteral("Alarm Status"), statuses});
}

// People write what a spreadsheet that opens a CSV file takes for a formula and works out. The apostrophe
// tells it that this is text.
QString notFormula(const QString &text)
{
    const bool looksLikeFormula = QStringLiteral("=+-@").contains(text.front());
    bool isNumber = false;
    if (looksLikeFormula)
        text.toDouble(&isNumber);
    return looksLikeFormula && !isNumber ? QLatin1Char('\'') + text : text;
}

void addEvents(ExportTable &table, const EventColumn &column, const ExportCell &withoutEvent, bool isCSV)
{
    const auto cellAt = [withoutEvent, isCSV,
                         events = ExportEvents(table.rows, column.events)](qint64 ms) mutable -> ExportCell {
        const QString &text = events.textAt(ms);
        if (text.isEmpty())
            return withoutEvent;
        return isCSV ? notFormula(text) : text;
    };
    table.columns.push_back({column.header, cellAt});
}

} // namespace

ExportTable makeExportTable(const TrendExport &data, ExportType type)
{
    const LoadedTrend &trend = *data.trend;
    const TimeRange &window = data.window.range;
    ExportTable table{{window, trend.samplePeriodSec * 1000LL}, timeColumns()};

    Events systemEvents;
    Events systemModes;
    for (const DeviceEvent &event : trend.systemEventList) {
        if (!isShown(event.time(), window))
            continue;
        if (isSystemMode(event))
            systemModes.push_back({event.timeMs, event.time().endMs, true, event.payload});
        else
            systemEvents.push_back(exportEvent(event));
    }
    std::ranges::copy(exportEvents(trend.deviceAddedManualEventList, window),
                      std::back_inserter(systemEvents));

    std::vector<EventColumn> columns = addChannels(table, data);
    columns.push_back({QStringLiteral("System Events"), systemEvents});
    columns.push_back({QStringLiteral("Manual Events"),
                       exportEvents(allManualEvents(trend, data.userAddedEvents), window)});
    separateAlarmStatus(columns, table.rows);

    const bool isCSV = type == ExportType::CSV;
    for (const EventColumn &column : columns)
        addEvents(table, column, isCSV ? QString() : noValue(), isCSV);
    if (!systemModes.empty())
        addEvents(table, {QStringLiteral("System Mode"), systemModes}, isCSV ? ExportCell() : noValue(),
                  isCSV);
    return table;
}
