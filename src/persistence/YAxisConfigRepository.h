// The Y ranges of trend charts: one for each parameter of a channel, which the user may change.
#pragma once

#include "persistence/Database.h"

// What a new database begins with: the possible values of every charted parameter.
std::vector<YAxisConfigs> getInitialYAxisConfigs();

class YAxisConfigRepository {
public:
    explicit YAxisConfigRepository(DatabaseManager &database) : m_database(database) {}

    std::optional<YAxisConfigs> getYAxisConfig(int channelUUID, int parameterUUID);
    std::vector<YAxisConfigs> getAllYAxisConfigs() { return m_database.getAllItems<YAxisConfigs>(); }

    // False when an end of the range is no number, or the database refuses it.
    bool updateYAxisConfig(int channelUUID, int parameterUUID, double minY, double maxY);

    void addYAxisConfigs(std::vector<YAxisConfigs> configs);
    void addDefaultYAxisConfigs() { addYAxisConfigs(getInitialYAxisConfigs()); }

private:
    DatabaseManager &m_database;
};
