/*
 * Registers the trend view's enumerations and the ClockTime value type with Qt, so that they can
 * be used by name.
 */
#include "trendview/TrendTypes.h"

#include "trendview/ClockTime.h"
#include "trendview/ManualEventEditor.h"
#include "trendview/charts/Chart.h"
#include "ui/UserInterface.h"

void registerTrendTypes()
{
    registerEnumerations({&ChartKind::staticMetaObject, &DateTimeType::staticMetaObject,
                          &ManualEventSource::staticMetaObject});
    qRegisterMetaType<ClockTime>();
}
