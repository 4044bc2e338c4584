#include "ui/TimeAxis.h"

#include <cmath>

namespace {

constexpr qint64 SECOND_MS = 1000;
constexpr qint64 MINUTE_MS = 60 * SECOND_MS;
constexpr qint64 HOUR_MS = 60 * MINUTE_MS;
constexpr qint64 DAY_MS = 24 * HOUR_MS;

// From one tall tick to the next, as people count time, and from one short tick to the next.
struct TickStep {
    qint64 tallMs;
    qint64 shortMs;
};
constexpr TickStep TICK_STEPS[] = {
    {SECOND_MS, SECOND_MS},          {2 * SECOND_MS, SECOND_MS},      {5 * SECOND_MS, SECOND_MS},
    {10 * SECOND_MS, 5 * SECOND_MS}, {15 * SECOND_MS, 5 * SECOND_MS}, {30 * SECOND_MS, 10 * SECOND_MS},
    {MINUTE_MS, 30 * SECOND_MS},     {2 * MINUTE_MS, MINUTE_MS},      {5 * MINUTE_MS, MINUTE_MS},
    {10 * MINUTE_MS, 5 * MINUTE_MS}, {15 * MINUTE_MS, 5 * MINUTE_MS}, {30 * MINUTE_MS, 10 * MINUTE_MS},
    {HOUR_MS, 30 * MINUTE_MS},       {2 * HOUR_MS, HOUR_MS},          {3 * HOUR_MS, HOUR_MS},
    {4 * HOUR_MS, 2 * HOUR_MS},      {6 * HOUR_MS, 2 * HOUR_MS},      {12 * HOUR_MS, 6 * HOUR_MS},
    {DAY_MS, 12 * HOUR_MS}};

// The texts of the tall ticks need room.
TickStep tickStep(double msPerPixel)
{
    constexpr double WIDEST_TEXT = 100;
    const auto fits = [&](const TickStep &step) {
        return static_cast<double>(step.tallMs) >= WIDEST_TEXT * msPerPixel;
    };
    const auto *step = std::ranges::find_if(TICK_STEPS, fits);
    if (step != std::end(TICK_STEPS))
        return *step;
    TickStep days{DAY_MS, DAY_MS};
    while (!fits(days))
        days = {2 * days.tallMs, 2 * days.tallMs};
    return days;
}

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
    const qint64 minutes = lengthMs(m_span) / MINUTE_MS;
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
               m_lengths[next] * MINUTE_MS);
}

void TimeAxis::showAround(double ms, qint64 length)
{
    const double half = static_cast<double>(length) / 2;
    show(ms - half, ms + half);
}

// On the clock that people read: it may be set forward or back on the way.
qint64 TimeAxis::nextRoundTime(qint64 ms, qint64 stepMs) const
{
    const QDateTime now = dateTime(static_cast<double>(ms));
    if (stepMs > DAY_MS) {
        const qint64 days = stepMs / DAY_MS;
        const qint64 next = (now.date().toJulianDay() / days + 1) * days;
        return QDateTime(QDate::fromJulianDay(next), QTime(0, 0), now.timeSpec()).toMSecsSinceEpoch();
    }
    const auto beyondStep = [stepMs](const QDateTime &time) {
        return time.time().msecsSinceStartOfDay() % stepMs;
    };
    const qint64 next = ms + stepMs - beyondStep(now);
    const qint64 beyond = beyondStep(dateTime(static_cast<double>(next)));
    const qint64 corrected = next + (2 * beyond < stepMs ? -beyond : stepMs - beyond);
    return corrected > ms ? corrected : next;
}

std::vector<TimeTick> TimeAxis::ticksBetween(double fromMs, double toMs, double width) const
{
    if (!(toMs > fromMs) || !(width > 0))
        return {};
    const TickStep step = tickStep((toMs - fromMs) / width);
    const bool hasSeconds = toMs - fromMs < static_cast<double>(HOUR_MS);
    std::vector<TimeTick> ticks;
    QString lastDate;
    const auto addTall = [&](double ms, bool isEnd) {
        const QDateTime time = dateTime(ms);
        TimeTick tick{ms, true,
                      isEnd || hasSeconds ? m_formatter.formatTime(time)
                                          : m_formatter.formatTimeNoSeconds(time)};
        if (const QString date = m_formatter.formatDate(time); date != lastDate)
            tick.date = lastDate = date;
        ticks.push_back(tick);
    };

    addTall(fromMs, true);
    const QString firstDate = lastDate;
    qint64 lastTallMs = std::llround(fromMs) - step.tallMs;
    for (qint64 ms = nextRoundTime(std::llround(fromMs), step.shortMs); static_cast<double>(ms) < toMs;
         ms = nextRoundTime(ms, step.shortMs)) {
        const auto time = static_cast<double>(ms);
        const bool isTall = dateTime(time).time().msecsSinceStartOfDay() % std::min(step.tallMs, DAY_MS) == 0;
        if (isTall && ms - lastTallMs > step.tallMs / 2) { // in autumn an hour comes twice
            addTall(time, false);
            lastTallMs = ms;
        } else {
            ticks.push_back({time});
        }
    }
    if (lastDate != firstDate)
        lastDate.clear(); // the text where it changed may have found no room
    addTall(toMs, true);
    return ticks;
}

QVariantList TimeAxis::ticks(double fromMs, double toMs, double width) const
{
    QVariantList ticks;
    for (const TimeTick &tick : ticksBetween(fromMs, toMs, width))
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
