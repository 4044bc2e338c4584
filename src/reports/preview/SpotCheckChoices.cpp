/*
 * Counts the reports that the chosen spot checks yield and words the result as one sentence for
 * the user. The total and the sentence walk the same table of kinds, so they agree with each
 * other. How the reports share pages arrives as an index and is kept as an enum value.
 */
#include "reports/preview/SpotCheckChoices.h"

#include "foundation/DurationText.h"

#include <numeric>

namespace {

struct Kind {
    SpotCheckTypeEnum type;
    const char *report;
};
// A kind that is missing here adds nothing to the total or to the sentence. The sentence names the
// kinds in this order.
constexpr Kind KINDS[] = {{SpotCheckTypeEnum::VitalSign, "Vital Signs Check Report"},
                          {SpotCheckTypeEnum::CCHD, "CCHD Report"},
                          {SpotCheckTypeEnum::Zorb, "Zorb Report"}};

} // namespace

int SpotCheckChoices::count() const
{
    return std::accumulate(std::begin(KINDS), std::end(KINDS), 0, [this](int count, const Kind &kind) {
        return count + m_sessions.spotCheckCount(kind.type);
    });
}

QString SpotCheckChoices::summary() const
{
    QStringList parts;
    for (const auto &[type, report] : KINDS) {
        if (const int ofKind = m_sessions.spotCheckCount(type))
            parts += countText(ofKind, QLatin1String(report));
    }
    const QString total = countText(count(), QStringLiteral("report"));
    const QString all = parts.join(QStringLiteral(", "));
    // Two vital signs checks and one CCHD check give the total of three, then both parts. A single
    // kind stands alone, since its part already says the total; without a report the total of zero
    // is shown.
    if (parts.size() > 1)
        return QStringLiteral("%1 will be generated: %2").arg(total, all);
    return QStringLiteral("%1 will be generated").arg(parts.empty() ? total : all);
}

QStringList SpotCheckChoices::groupings()
{
    return {QStringLiteral("All reports together (as few pages as possible)"),
            QStringLiteral("All reports of same kind together, separate pages for separate kinds")};
}

void SpotCheckChoices::setGrouping(int index)
{
    if (index < 0 || index >= groupings().size())
        return;
    // The cast takes the position as it is, so the texts of groupings() must stand in the order of
    // the values of Grouping.
    m_grouping = static_cast<Grouping>(index);
    emit changed();
}
