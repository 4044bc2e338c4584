#include "trend/Events.h"

#include "trend/catalogue/ManualEvents.h"

qint64 DeviceEvent::durationMs() const
{
    return stateEnum == EventStateEnum::ONE_SHOT ? 0 : endDateMs.value_or(timeMs) - timeMs;
}

QString DeviceEvent::label() const
{
    if (hasExtendedPayload)
        return kind.label + QStringLiteral(" (%1) ").arg(payload); // the blank at the end belongs to it

    QString text = kind.label;
    if (typeEnum == EventTypeEnum::ALARM && statusEnum != EventStatusEnum::NONE)
        text += QLatin1Char(' ') + ::label(statusEnum);
    if (!payload.isEmpty())
        text += (kind.excludePayloadParentheses ? QLatin1String(" %1") : QLatin1String(" (%1)")).arg(payload);
    return text;
}

QString PlacedEvent::label() const
{
    const bool isInCatalogue = eventId >= ExceptionConstants::MANUAL_EXCEPTION_START_ID &&
                               eventId <= ExceptionConstants::MANUAL_EXCEPTION_END_ID;
    return isInCatalogue
               ? getFormattedEventData(eventTypeId.value_or(0), eventCategoryId.value_or(0), eventId)
               : eventData;
}
