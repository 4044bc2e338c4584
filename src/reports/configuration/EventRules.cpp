#include "reports/configuration/EventRules.h"

QString toSymbol(Comparator comparator)
{
    constexpr const char *SYMBOLS[] = {"=", "<", "≤", ">", "≥", ""};
    return QString::fromUtf8(SYMBOLS[static_cast<int>(comparator)]);
}
