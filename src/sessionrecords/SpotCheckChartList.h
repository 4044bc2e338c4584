// The charts of spot checks as rows.
#pragma once

#include "foundation/RoleListModel.h"
#include "sessionrecords/SpotCheckCharts.h"

class SpotCheckChartList : public RoleListModel<SpotCheckChart> {
    Q_OBJECT

public:
    SpotCheckChartList();

private:
    static const ListRole<SpotCheckChart> ROLES[];
};
