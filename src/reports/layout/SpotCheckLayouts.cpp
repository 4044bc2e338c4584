/*
 * Turns a report of spot checks into boxes grouped by kind and hands them to the page layout. The
 * type of a check selects the overload of boxOf that fills its box; the helpers for the patient's
 * details and for the end of a column are there for those overloads.
 */
#include "reports/layout/SpotCheckLayouts.h"

#include "reports/layout/LayReport.h"

namespace {

template <class Check>
SpotCheckKind kindOf(const char *title, const std::vector<Check> &checks, const DateTimeFormatter &formatter)
{
    SpotCheckKind kind{QLatin1String(title), {}};
    for (const Check &check : checks)
        kind.checks.push_back(boxOf(check, formatter));
    return kind;
}

} // namespace

CheckedPatient patientOf(const SpotCheckInfo &info, decltype(CheckedPatient::kind) kind,
                         const DateTimeFormatter &formatter)
{
    const QDateTime time = QDateTime::fromMSecsSinceEpoch(info.checkTimeMs, Qt::UTC); // as the device's clock
    return {info.patientName,           info.doctorName, info.patientId, formatter.formatDate(time),
            formatter.formatTime(time), info.comments,   std::move(kind)};
}

void removeLastLine(CheckColumn &column)
{
    // The items of a column are variants of several types; one without this member is left as it
    // is.
    const auto removeLine = [](auto &item) {
        if constexpr (requires { item.hasLineBelow; })
            item.hasLineBelow = false;
    };
    if (!column.empty())
        std::visit(removeLine, column.back());
}

void laySpotChecks(ReportPages &pages, const SpotCheckReport &report, Grouping grouping)
{
    const DateTimeFormatter &formatter = pages.formatter();
    // The kinds keep this order, and one without checks is passed on with an empty list.
    laySpotChecks(pages,
                  {kindOf("VITAL SIGNS SPOT CHECKS REPORTS", report.vitalSigns, formatter),
                   kindOf("ZORB SPOT CHECKS REPORTS", report.zorb, formatter),
                   kindOf("CCHD SPOT CHECKS REPORTS", report.cchd, formatter)},
                  grouping == Grouping::SEPARATE);
}
