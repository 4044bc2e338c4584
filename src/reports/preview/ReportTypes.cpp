/*
 * Registers the enumerations for option sections and report views, so that QML can use them.
 */
#include "reports/preview/ReportTypes.h"

#include "reports/preview/OptionGroups.h"
#include "reports/preview/ReportsVM.h"
#include "ui/UserInterface.h"

void registerReportTypes()
{
    registerEnumerations({&OptionSection::staticMetaObject, &ReportViewType::staticMetaObject});
}
