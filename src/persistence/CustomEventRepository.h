// The event texts that the user wrote, which the program offers again.
#pragma once

#include "persistence/Database.h"

class CustomEventRepository {
public:
    explicit CustomEventRepository(Database &database) : m_database(database) {}

    CustomEvent createCustomEvent(const QString &description);
    // False when there is no such event, as below.
    bool updateCustomEvent(qint64 customEventId, const QString &description);
    bool deleteCustomEvent(qint64 customEventId);

    std::vector<CustomEvent> getCustomEvents() { return m_database.getAllItems<CustomEvent>(); }
    std::vector<CustomEvent> getCustomEvents(const QString &description);

private:
    Database &m_database;
};
