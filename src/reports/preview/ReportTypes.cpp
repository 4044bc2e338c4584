#include "reports/preview/ReportTypes.h"

#include "reports/preview/OptionGroups.h"
#include "ui/UserInterface.h"

void registerReportTypes()
{
    registerEnumerations({&OptionSection::staticMetaObject});
}
