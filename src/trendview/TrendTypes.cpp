#include "trendview/TrendTypes.h"

#include "trendview/Chart.h"
#include "ui/UserInterface.h"

void registerTrendTypes()
{
    registerEnumerations({&ChartKind::staticMetaObject});
}
