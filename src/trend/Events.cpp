#include "trend/Events.h"

#include "trend/catalogue/ManualEvents.h"

qint64 ExtendedEventDataPointVM::durationMS() const
{
    return stateEnum == EventStateEnum::ONE_SHOT ? 0 : endDateMS.value_or(timeMS) - timeMS;
}

QString ExtendedEventDataPointVM::label() const
{
    if (hasExtendedPayload)
        return eventEnum.label + QStringLiteral(" (%1) ").arg(payload); // the blank at the end belongs to it

    QString text = eventEnum.label;
    if (typeEnum == EventTypeEnum::ALARM && statusEnum != EventStatusEnum::NONE)
        text += QLatin1Char(' ') + ::label(statusEnum);
    if (!payload.isEmpty())
        text += (eventEnum.excludePayloadParentheses ? QLatin1String(" %1") : QLatin1String(" (%1)"))
                    .arg(payload);
    return text;
}

QString ManualEventDataPointVM::label() const
{
    const bool isInCatalogue = eventId >= ExceptionConstants::MANUAL_EXCEPTION_START_ID &&
                               eventId <= ExceptionConstants::MANUAL_EXCEPTION_END_ID;
    return isInCatalogue
               ? getFormattedEventData(eventTypeId.value_or(0), eventCategoryId.value_or(0), eventId)
               : eventData;
}
