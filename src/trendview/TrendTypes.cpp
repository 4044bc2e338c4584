#include "trendview/TrendTypes.h"

#include "model/shared/ViewValues.h"
#include "trendview/Chart.h"
#include "trendview/ManualEventEditor.h"
#include "ui/UserInterface.h"

void registerTrendTypes()
{
    registerEnumerations({&ChartKind::staticMetaObject, &DateTimeType::staticMetaObject});
    qRegisterMetaType<SeparatedTimeQObject>();
}
