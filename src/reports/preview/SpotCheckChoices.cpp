#include "reports/preview/SpotCheckChoices.h"

namespace {

QString counted(int count, const QString &noun)
{
    return QStringLiteral("%1 %2%3").arg(count).arg(noun, count == 1 ? QString() : QStringLiteral("s"));
}

} // namespace

QString SpotCheckChoices::summary() const
{
    struct Kind {
        SpotCheckTypeEnum type;
        QString report;
    };
    const Kind kinds[] = {{SpotCheckTypeEnum::VitalSign, QStringLiteral("Vital Signs Check Report")},
                          {SpotCheckTypeEnum::CCHD, QStringLiteral("CCHD Report")},
                          {SpotCheckTypeEnum::Zorb, QStringLiteral("Zorb Report")}};
    int total = 0;
    QStringList parts;
    for (const auto &[type, report] : kinds) {
        const int count = m_sessions.spotCheckCount(type);
        total += count;
        if (count > 0)
            parts += counted(count, report);
    }
    const QString all = parts.join(QStringLiteral(", "));
    return parts.size() > 1
               ? QStringLiteral("%1 will be generated: %2").arg(counted(total, QStringLiteral("report")), all)
               : all + QStringLiteral(" will be generated");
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
    m_grouping = static_cast<Grouping>(index);
    emit changed();
}
