/*
 * Keeps the shown checks together with the rows made from them, and moves the time axis to match.
 * show takes in new checks, setCurrent moves among them, and both may end in showChecks, which
 * sets axis and rows anew. Rows hold pointers to parameters owned by the checks, so they are
 * replaced whenever the checks are.
 */
#include "spotchecks/SpotCheckChartList.h"

#include "foundation/NumberText.h"
#include "ui/ChartLines.h"

const ListRole<SpotCheckChart> SpotCheckChartList::ROLES[] = {
    role<&SpotCheckChart::heading>("heading"),
    role<&SpotCheckChart::icon>("icon"),
    role<&SpotCheckChart::labels>("labels"),
    role<&SpotCheckChart::unit>("unit"),
    {"low", [](const SpotCheckChart &chart) { return QVariant(chart.range.low); }},
    {"high", [](const SpotCheckChart &chart) { return QVariant(chart.range.high); }},
    role<&SpotCheckChart::series>("series"),
    role<&SpotCheckChart::share>("share"),
};

SpotCheckChartList::SpotCheckChartList(TimeAxis &axis) : RoleListModel(ROLES), m_axis(axis) {}

void SpotCheckChartList::show(const std::vector<SpotCheckEntry> &entries, int current)
{
    setRows({}); // they point into the former checks
    m_checks.clear();
    for (const SpotCheckEntry &entry : entries)
        m_checks.push_back(entry.check);
    showChecks(current);
}

void SpotCheckChartList::setCurrent(int check)
{
    // Courses belong to one check, so another check needs other rows and limits. Otherwise the
    // rows cover all checks already and only the chosen time moves.
    if (areCourses())
        showChecks(check);
    else
        m_axis.choose(m_checks.at(check)->header.timeStamp);
}

void SpotCheckChartList::showChecks(int current)
{
    // The limits come first, so that the chosen time lies within them. Without checks, current is
    // not used and the rows become empty.
    m_axis.setLimits(spotCheckSpan(m_checks, current));
    if (!m_checks.empty())
        m_axis.choose(m_checks.at(current)->header.timeStamp);
    setRows(spotCheckCharts(m_checks, current));
    // Comes after the rows are set, since areCourses and headingCount are read anew on it.
    emit shown();
}

int SpotCheckChartList::headingCount() const
{
    return static_cast<int>(
        std::ranges::count_if(rows(), [](const SpotCheckChart &chart) { return !chart.heading.isEmpty(); }));
}

QVariantList SpotCheckChartList::valuesAt(int row, int check) const
{
    // An index out of range gives an empty list instead of a failure.
    return isRow(row) && isCheck(check) ? valuesOf(*m_checks[check], rows()[row]) : QVariantList();
}

bool SpotCheckChartList::isLow(int row, int check) const
{
    return isRow(row) && isCheck(check) && isInLowerHalf(*m_checks[check], rows()[row]);
}

double SpotCheckChartList::timeOf(int check) const
{
    return isCheck(check) ? static_cast<double>(m_checks[check]->header.timeStamp) : 0;
}
