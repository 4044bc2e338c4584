/*
 * Creates, changes, deletes and finds stored event texts, each through a single call to the
 * database it was given.
 */
#include "persistence/CustomEventRepository.h"

CustomEvent CustomEventRepository::createCustomEvent(const QString &description)
{
    CustomEvent event;
    event.description = description;
    m_database.createNewItem(event);
    return event;
}

bool CustomEventRepository::updateCustomEvent(qint64 customEventId, const QString &description)
{
    return m_database.updateItem<CustomEvent>(customEventId,
                                              [&](CustomEvent &event) { event.description = description; });
}

bool CustomEventRepository::deleteCustomEvent(qint64 customEventId)
{
    // The number of deleted rows tells whether there was such an event.
    return m_database.deleteRows<CustomEvent>(QStringLiteral("custom_event_id = ?"), {customEventId}) > 0;
}

std::vector<CustomEvent> CustomEventRepository::getCustomEvents(const QString &description)
{
    // Several may match, since createCustomEvent does not look for an equal text first. The text
    // is bound as a parameter, so quotes in it need no escaping.
    return m_database.getItems<CustomEvent>(QStringLiteral("description = ?"), {description});
}
