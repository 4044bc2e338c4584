#include "ui/TimeAxis.h"

#include <cmath>

namespace {

constexpr double NARROWEST_TICKS = 81.75; // pixels from one to the next
constexpr double MINUTE_MS = 60'000;

qint64 lengthMs(const TimeRange &range)
{
    return range.endMs - range.startMs;
}

} // namespace

TimeAxis::TimeAxis(Clock clock, bool hasShortLengths) : m_clock(clock), m_hasShortLengths(hasShortLengths) {}

void TimeAxis::setLimits(TimeRange limits)
{
    m_limits = {limits.startMs, std::max(limits.endMs, limits.startMs + SAMPLE_PERIOD_MS)};
    m_span = m_limits;
    m_chosenMs.reset();
    m_lengths = zoomLengths(m_limits, m_hasShortLengths);
    emit limitsChanged();
    emit spanChanged();
}

void TimeAxis::choose(qint64 ms)
{
    m_chosenMs = ms;
    reveal(ms);
}

void TimeAxis::reveal(qint64 ms)
{
    if (ms < m_span.startMs || ms > m_span.endMs)
        showAround(static_cast<double>(ms), lengthMs(m_span));
}

bool TimeAxis::isWhole() const
{
    return m_span.startMs - m_limits.startMs <= 1000 && m_limits.endMs - m_span.endMs <= 1000;
}

QString TimeAxis::lengthText() const
{
    const qint64 minutes = lengthMs(m_span) / 60'000;
    return QStringLiteral("%1:%2")
        .arg(minutes / 60, 2, 10, QLatin1Char('0'))
        .arg(minutes % 60, 2, 10, QLatin1Char('0'));
}

void TimeAxis::show(double fromMs, double toMs)
{
    if (!std::isfinite(fromMs) || !std::isfinite(toMs))
        return;
    const qint64 length = std::clamp(std::llround(toMs - fromMs), SAMPLE_PERIOD_MS, lengthMs(m_limits));
    const qint64 start = std::clamp<qint64>(std::llround(fromMs), m_limits.startMs, m_limits.endMs - length);
    if (start == m_span.startMs && start + length == m_span.endMs)
        return;
    m_span = {start, start + length};
    emit spanChanged();
}

void TimeAxis::move(double byMs)
{
    show(from() + byMs, to() + byMs);
}

void TimeAxis::scaleAround(double ms, double factor)
{
    show(ms - (ms - from()) * factor, ms + (to() - ms) * factor);
}

void TimeAxis::zoomBy(int step)
{
    const int next = lengthIndex() + step;
    if (next >= static_cast<int>(m_lengths.size()))
        return;
    if (next <= 0) {
        show(start(), end());
        return;
    }
    showAround(m_chosenMs ? static_cast<double>(*m_chosenMs) : (from() + to()) / 2,
               m_lengths[next] * qint64(60'000));
}

void TimeAxis::showAround(double ms, qint64 length)
{
    const double half = static_cast<double>(length) / 2;
    show(ms - half, ms + half);
}

std::vector<TimeTick> TimeAxis::ticksBetween(double fromMs, double toMs, double width, int fewest) const
{
    if (!(toMs > fromMs) || !(width > 0))
        return {};
    int count = fewest;
    while (width / (count + 3) >= NARROWEST_TICKS)
        count += 2;

    const double spacing = width / (count + 1);
    const bool needsSeconds = (toMs - fromMs) * 2 / (count + 1) < MINUTE_MS;
    std::vector<TimeTick> ticks;
    QString lastDate;
    for (int i = 0; i <= count + 1; ++i) {
        TimeTick &tick = ticks.emplace_back(TimeTick{.x = i * spacing, .isTall = i % 2 == 0});
        if (!tick.isTall)
            continue;
        const QDateTime time = dateTime(fromMs + (toMs - fromMs) * i / (count + 1));
        const bool isEnd = i == 0 || i == count + 1;
        tick.time =
            isEnd || needsSeconds ? m_formatter.formatTime(time) : m_formatter.formatTimeNoSeconds(time);
        if (const QString date = m_formatter.formatDate(time); date != lastDate)
            tick.date = lastDate = date;
    }
    return ticks;
}

QVariantList TimeAxis::ticks(double fromMs, double toMs, double width, int fewest) const
{
    QVariantList ticks;
    for (const TimeTick &tick : ticksBetween(fromMs, toMs, width, fewest))
        ticks += QVariant::fromValue(tick);
    return ticks;
}

QDateTime TimeAxis::dateTime(double ms) const
{
    return QDateTime::fromMSecsSinceEpoch(std::llround(ms),
                                          m_clock == Clock::Local ? Qt::LocalTime : Qt::UTC);
}

QString TimeAxis::timeText(double ms) const
{
    return m_formatter.formatTime(dateTime(ms));
}

QString TimeAxis::dateTimeText(double ms) const
{
    return m_formatter.formatDatetime(dateTime(ms));
}
