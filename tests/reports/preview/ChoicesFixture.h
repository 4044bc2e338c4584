// The report choices of a recording, from a download in a library of its own.
#pragma once

#include "reports/preview/ReportChoices.h"
#include "support/RecordedSession.h"
#include "support/TestModel.h"

#include <QtTest>

struct ChoicesFixture {
    void choose(const TavrekDirectory &monitor, const ReportConfigurationSet &stored,
                ThresholdComparator threshold = ThresholdComparator::GREATER_LESS_THAN)
    {
        const RecordedSession recorded = recordSession(model.library, monitor);
        const auto session = selectContinuousSessions(model.library, {recorded.sessionId});
        QVERIFY(session);
        choices = std::make_unique<ReportChoices>(showTrend(model.library, recorded.trend, *session), stored,
                                                  threshold);
    }

    ReportPanel &panel(int channelUUID, ReportTypeEnum reportType) const
    {
        for (const ReportChannel &channel : choices->channels()) {
            for (ReportPanel *panel : channel.panels) {
                if (channel.uuid == channelUUID && panel->report().reportType == reportType)
                    return *panel;
            }
        }
        qFatal("The recording has no such report");
    }

    TestModel model;
    std::unique_ptr<ReportChoices> choices;
};

// The options of a section, one after the other: "+rSO₂ -Δbase", those that cannot be ticked in brackets.
inline QString optionsOf(const ReportPanel &panel, OptionSectionEnum section)
{
    QStringList texts;
    for (int group = 0; group < panel.groups().size(); ++group) {
        const QVariantMap content = panel.groups()[group].toMap();
        if (content["section"].toInt() != static_cast<int>(section))
            continue;
        const QVariantList options = content["options"].toList();
        for (int option = 0; option < options.size(); ++option) {
            const QVariantMap each = options[option].toMap();
            const QString text = (panel.ticked()[group].toList()[option].toBool() ? "+" : "-") +
                                 each["text"].toString();
            texts += each["canBeTicked"].toBool() ? text : QStringLiteral("(%1)").arg(text);
        }
    }
    return texts.join(QLatin1Char(' '));
}

inline void tick(ReportPanel &panel, const char *text, bool on = true)
{
    for (int group = 0; group < panel.groups().size(); ++group) {
        const QVariantList options = panel.groups()[group].toMap()["options"].toList();
        for (int option = 0; option < options.size(); ++option) {
            if (options[option].toMap()["text"].toString() == QString::fromUtf8(text))
                return panel.tick(group, option, on);
        }
    }
    QFAIL(text);
}
