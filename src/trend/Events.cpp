#include "trend/Events.h"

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
        text += QStringLiteral(" (%1)").arg(payload);
    return text;
}

QString ManualEventDataPointVM::label() const
{
    return eventData;
}
