// The Y ranges of trend charts: one for each parameter of a channel, which the user may change.
#pragma once

#include "persistence/Database.h"

// What a new database begins with: the possible values of every charted parameter.
std::vector<YAxisConfigRow> getInitialYAxisConfigs();

class YAxisConfigRepository {
public:
    explicit YAxisConfigRepository(Database &database) : m_database(database) {}

    std::optional<YAxisConfigRow> getYAxisConfig(int channelId, int paramId);
    std::vector<YAxisConfigRow> getAllYAxisConfigs() { return m_database.getAllItems<YAxisConfigRow>(); }

    // False when an end of the range is no number, or the database refuses it.
    bool updateYAxisConfig(int channelId, int paramId, double minY, double maxY);

    void addYAxisConfigs(std::vector<YAxisConfigRow> configs);
    void addDefaultYAxisConfigs() { addYAxisConfigs(getInitialYAxisConfigs()); }

private:
    Database &m_database;
};
