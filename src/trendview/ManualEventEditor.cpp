/*
 * Edits one manual event: what it is, either a custom text or a predefined type, category and
 * event, and when it happened. edit() must come first, as it loads the history, the limits and the
 * current choice; the setters then change that state and signal it, and enteredEvent() returns the
 * result. The choice is kept as three indexes, -1 for none, where the deeper ones depend on those
 * above, so choose() checks them together. New times go through setTime(), which keeps them within
 * the limits. values(), currentValue() and setValue() share choiceOf(), so that their indexes mean
 * the same.
 */
#include "trendview/ManualEventEditor.h"

namespace {

// One past the end of the manual ids, so it differs from those up to that end.
constexpr int CUSTOM_EVENT_ID = ExceptionConstants::MANUAL_EXCEPTION_END_ID + 1;

template <class Entry, class E> QStringList labels(const std::vector<Entry> &entries, E Entry::*value)
{
    QStringList texts;
    for (const Entry &entry : entries)
        texts += label(entry.*value);
    return texts;
}

template <class Entries, class Projection>
int indexOf(const Entries &entries, std::optional<int> number, Projection value)
{
    // An empty number equals no entry, which gives -1.
    const auto found = std::ranges::find_if(
        entries, [&](const auto &entry) { return static_cast<int>(std::invoke(value, entry)) == number; });
    return found == entries.end() ? -1 : static_cast<int>(found - entries.begin());
}

template <class Entries> auto *entryAt(const Entries &entries, int index)
{
    return index >= 0 && index < std::ssize(entries) ? &entries[index] : nullptr;
}

} // namespace

void ManualEventEditor::edit(const PlacedEvent &event, TimeRange limits, const DateTimeFormatter &formatter)
{
    m_history = m_library.customEventRepo.getCustomEvents();
    m_formatter = formatter;
    m_known = event;
    // std::clamp in setTime() needs an end that is not before the start: limits of 5000 to 4999
    // become 5000 to 5000.
    m_limits = {limits.startMs, std::max(limits.startMs, limits.endMs)};
    if (event.manualEventId != 0) // it may lie at the very end of a crop, and stays there
        m_limits.endMs = std::max(m_limits.endMs, event.timeMs);
    setTime(event.timeMs);

    // An id other than 0 marks an event that exists already; without a type id it is a custom one,
    // which is how enteredEvent() leaves it.
    const bool isCustom = event.manualEventId != 0 && !event.eventTypeId;
    m_kind = isCustom ? ManualEventSourceEnum::Custom : ManualEventSourceEnum::Predefined;
    m_text = isCustom ? event.eventData : QString();
    // In this order, since type() reads m_type and category() reads m_category.
    m_type = indexOf(getManualEventTypeList(), event.eventTypeId, &ManualEventType::manualEventTypeEnum);
    m_category = type() ? indexOf(type()->manualEventCategoryList, event.eventCategoryId,
                                  &ManualEventCategory::manualEventCategoryEnum)
                        : -1;
    m_event = category() ? indexOf(category()->manualEventEnumList, event.eventId, std::identity()) : -1;
    emit eventChanged();
    emit historyChanged();
}

PlacedEvent ManualEventEditor::enteredEvent() const
{
    // Starts from the known event, so its manualEventId and time stay. While a predefined choice
    // is incomplete, the earlier ids stay too.
    PlacedEvent event = m_known;
    event.isUserAdded = true;
    if (m_kind == ManualEventSourceEnum::Custom) {
        event.eventTypeId.reset();
        event.eventCategoryId.reset();
        event.eventId = CUSTOM_EVENT_ID;
        event.eventData = m_text.trimmed();
    } else if (isReady()) {
        // A chosen event implies a type and a category, so neither pointer is null here.
        event.eventTypeId = static_cast<int>(type()->manualEventTypeEnum);
        event.eventCategoryId = static_cast<int>(category()->manualEventCategoryEnum);
        event.eventId = static_cast<int>(category()->manualEventEnumList[m_event]);
        event.eventData.clear();
    }
    return event;
}

bool ManualEventEditor::isReady() const
{
    return m_kind == ManualEventSourceEnum::Custom ? !m_text.trimmed().isEmpty() : m_event >= 0;
}

void ManualEventEditor::setKind(int kind)
{
    // An unknown number counts as the present kind and changes nothing.
    const ManualEventSourceEnum chosen = enumFromQml<ManualEventSourceEnum>(kind).value_or(m_kind);
    if (chosen == m_kind)
        return;
    m_kind = chosen;
    m_text.clear();
    choose(-1, -1, -1);
}

void ManualEventEditor::setTypeIndex(int index)
{
    if (index != m_type)
        choose(index, -1, -1);
}

void ManualEventEditor::setCategoryIndex(int index)
{
    if (index != m_category)
        choose(m_type, index, -1);
}

void ManualEventEditor::choose(int type, int category, int event)
{
    // From the top down, as type() and category() read the indexes just set. An index beyond its
    // list becomes -1, and so do those below it: category 5 of a type with three gives -1 for
    // category and event.
    m_type = entryAt(getManualEventTypeList(), type) ? type : -1;
    m_category = this->type() && entryAt(this->type()->manualEventCategoryList, category) ? category : -1;
    m_event = this->category() && entryAt(this->category()->manualEventEnumList, event) ? event : -1;
    emit eventChanged();
}

const ManualEventType *ManualEventEditor::type() const
{
    return entryAt(getManualEventTypeList(), m_type);
}

const ManualEventCategory *ManualEventEditor::category() const
{
    return type() ? entryAt(type()->manualEventCategoryList, m_category) : nullptr;
}

QStringList ManualEventEditor::typeList() const
{
    return labels(getManualEventTypeList(), &ManualEventType::manualEventTypeEnum);
}

QStringList ManualEventEditor::categoryList() const
{
    return type() ? labels(type()->manualEventCategoryList, &ManualEventCategory::manualEventCategoryEnum)
                  : QStringList();
}

QStringList ManualEventEditor::eventList() const
{
    QStringList texts;
    if (category()) {
        for (const ManualEventEnum event : category()->manualEventEnumList)
            texts += label(event);
    }
    return texts;
}

void ManualEventEditor::setText(const QString &text)
{
    m_text = text;
    emit eventChanged();
}

QStringList ManualEventEditor::history() const
{
    QStringList texts;
    for (const CustomEvent &event : m_history)
        texts += event.description;
    return texts;
}

void ManualEventEditor::deleteCustomEventHistory(int index)
{
    const CustomEvent *event = entryAt(m_history, index);
    if (!event)
        return;
    attempt(m_overlays, [&] {
        // event points into m_history, so its id is used before the list is replaced.
        m_library.customEventRepo.deleteCustomEvent(event->custom_event_id);
        m_history = m_library.customEventRepo.getCustomEvents();
    });
    emit historyChanged();
}

void ManualEventEditor::setTime(qint64 ms)
{
    m_known.timeMs = std::clamp(ms, m_limits.startMs, m_limits.endMs);
    emit dateTimeChanged();
}

// When the clocks go back, an hour comes twice. Perhaps only its second time was recorded.
qint64 ManualEventEditor::timeAt(QDate date, QTime time) const
{
    const qint64 ms = datetimeMillis(date, time);
    if (ms >= m_limits.startMs)
        return ms;
    const QDateTime first = QDateTime::fromMSecsSinceEpoch(ms);
    // Going from UTC+2 to UTC+1 adds 3600 seconds: the first 02:30 becomes the second 02:30, while
    // 01:30 becomes 02:30 and is rejected by the comparison. On ordinary days nothing is added.
    const QDateTime second = first.addSecs(first.offsetFromUtc() - first.addDays(1).offsetFromUtc());
    const bool isSameReading = second.date() == first.date() && second.time() == first.time();
    return isSameReading && second.toMSecsSinceEpoch() <= m_limits.endMs ? second.toMSecsSinceEpoch() : ms;
}

void ManualEventEditor::change(int part, int steps)
{
    using enum PartOfTime::Enum;
    switch (static_cast<PartOfTimeEnum>(part)) {
    case Date: // has 23 or 25 hours when the clocks change
        setTime(timeAt(dateTime().date().addDays(steps), dateTime().time()));
        break;
    case Hour:
        // In 64 bits, as 597 hours in milliseconds exceed a 32-bit int.
        setTime(m_known.timeMs + steps * qint64(3'600'000));
        break;
    case Minute:
        setTime(m_known.timeMs + steps * qint64(60'000));
        break;
    case Second:
        setTime(m_known.timeMs + steps * qint64(1000));
        break;
    }
}

ManualEventEditor::Choice ManualEventEditor::choiceOf(PartOfTimeEnum part) const
{
    using enum PartOfTime::Enum;
    const QDateTime first = QDateTime::fromMSecsSinceEpoch(m_limits.startMs);
    const QDateTime last = QDateTime::fromMSecsSinceEpoch(m_limits.endMs);
    const QDateTime now = dateTime();
    const QTime time = now.time();
    // What lies between this time and a limit tells whether the limit is in the same hour or minute.
    const qint64 sinceFirst = m_known.timeMs - m_limits.startMs;
    const qint64 untilLast = m_limits.endMs - m_known.timeMs;
    const int inMinute = time.second() * 1000 + time.msec();
    // At 10:40:20 with a start at 10:15:00, 1,520,000 ms have passed since the start and 2,420,000
    // since the full hour, so minutes begin at 15. At 11:05:00 it is 3,000,000 against 300,000, so
    // they begin at 0. Comparing hour numbers would confuse the two passes of a repeated hour.
    const int inHour = time.minute() * 60'000 + inMinute;
    switch (part) {
    case Date:
        return {0, static_cast<int>(first.daysTo(last)), static_cast<int>(first.daysTo(now))};
    case Hour:
        return {first.date() == now.date() ? first.time().hour() : 0,
                last.date() == now.date() ? last.time().hour() : 23, time.hour()};
    case Minute:
        // The end needs a strict comparison: a limit at exactly the next full hour belongs to that
        // hour.
        return {sinceFirst <= inHour ? first.time().minute() : 0,
                untilLast < 3'600'000 - inHour ? last.time().minute() : 59, time.minute()};
    case Second:
        return {sinceFirst <= inMinute ? first.time().second() : 0,
                untilLast < 60'000 - inMinute ? last.time().second() : 59, time.second()};
    }
    // An empty span for an unknown part: values() returns nothing and setValue() changes nothing.
    return {0, -1, 0};
}

int ManualEventEditor::currentValue(int part) const
{
    const Choice choice = choiceOf(static_cast<PartOfTimeEnum>(part));
    // An index into values(): minute 40 in a list from 15 is entry 25, and setValue() adds the 15
    // again.
    return choice.current - choice.first;
}

QStringList ManualEventEditor::values(int part) const
{
    const auto type = static_cast<PartOfTimeEnum>(part);
    const Choice choice = choiceOf(type);
    const QDate firstDay = QDateTime::fromMSecsSinceEpoch(m_limits.startMs).date();
    QStringList texts;
    for (int value = choice.first; value <= choice.last; ++value) {
        texts += type == PartOfTimeEnum::Date   ? m_formatter.formatDate(firstDay.addDays(value))
                 : type == PartOfTimeEnum::Hour ? m_formatter.formatHour(value)
                                                : QStringLiteral("%1").arg(value, 2, 10, QLatin1Char('0'));
    }
    return texts;
}

void ManualEventEditor::setValue(int part, int index)
{
    const auto type = static_cast<PartOfTimeEnum>(part);
    const Choice choice = choiceOf(type);
    const int value = choice.first + index;
    if (index < 0 || value > choice.last || value == choice.current)
        return;
    if (type == PartOfTimeEnum::Hour) { // of the clock: a day may lack one
        const QTime time = dateTime().time();
        // From 01:00 to 05:00 on a day without 02:00, four elapsed hours would end at 06:00.
        // Choosing hour 10 at 11:05 with a start at 10:15 gives 10:05, which setTime() raises to
        // 10:15.
        setTime(timeAt(dateTime().date(), {value, time.minute(), time.second(), time.msec()}));
    } else {
        change(part, value - choice.current);
    }
}
