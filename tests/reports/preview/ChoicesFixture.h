// The report choices of a recording, from a download in a library of its own.
#pragma once

#include "reports/configuration/DefaultConfigurations.h"
#include "reports/preview/ReportChoices.h"
#include "support/FullRecording.h"
#include "support/Night.h"
#include "support/StoredDownload.h"
#include "support/TestModel.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"

#include <QtTest>

// Call choose() before panel() or chosen(): both go through the choices pointer, which is null
// until then. The fixture can be used again for another recording, because choose() replaces the
// choices but keeps the library.
struct ChoicesFixture {
    // Takes the recording the way the program would meet it: stored in the library, read back as
    // the latest session, then turned into choices. A second call adds to the same library and
    // discards the earlier ReportChoices, so fetch panels again afterwards.
    void choose(const TavrekDirectory &monitor, const ReportConfigurationSet &stored,
                ThresholdComparator threshold = ThresholdComparator::GREATER_LESS_THAN)
    {
        storeDownload(model.library, monitor);
        const auto session = readSelectedContinuousSessions(model.library, {latestSession(model.library)});
        // A failed check returns from choose() only; the calling test goes on with the choices as
        // they were.
        QVERIFY(session);
        const auto trend = loadTrend(session->folder).trend;
        choices = std::make_unique<ReportChoices>(readShownTrend(model.library, trend, *session), stored,
                                                  threshold);
    }

    // Both keys are needed, as a report type such as TIMEINTERVAL occurs under several channels.
    ReportPanel &panel(int channelId, ReportTypeEnum reportType) const
    {
        for (const ReportChannel &channel : choices->channels()) {
            for (ReportPanel *panel : channel.panels) {
                if (channel.id == channelId && panel->report().reportType == reportType)
                    return *panel;
            }
        }
        // Ends the whole test program, so no caller ever has to handle a missing panel.
        qFatal("The recording has no such report");
    }

    // One entry for each chosen report, in the order of the channels. A report with two intervals
    // is still one entry here, though count() counts it twice.
    std::vector<ReportConfiguration> chosen() const
    {
        std::vector<ReportConfiguration> configurations;
        for (const ChosenChannel &channel : choices->chosen()) {
            for (const ChosenReport &report : channel.reports)
                configurations.push_back(report.configuration);
        }
        return configurations;
    }

    // Declared before the choices and therefore destroyed after them.
    TestModel model;
    std::unique_ptr<ReportChoices> choices;
};

// On a monitor that does not tell where its sensor was wrong.
inline TavrekDirectory nightWithoutArtifacts()
{
    TavrekDirectory monitor = nightOnMonitor({});
    // Without these events the Oximetry panel of this channel is force-disabled.
    std::erase_if(monitor.channels[0].events, [](const TavrekEvent &event) {
        return event.infoType == TrendDBConstants::INFOTYPE_EVENT_SPO2_LOW_CONFIDENCE;
    });
    return monitor;
}

inline TavrekDirectory hoursOfPosition(int hours)
{
    TavrekDirectory monitor = fullRecording({});
    // With the other channels gone, index 0 below is the one that is left.
    std::erase_if(monitor.channels, [](const TavrekChannel &channel) {
        return channel.key != TrendDBConstants::TAVREK_KEY_ARBEL_ORVANE;
    });
    // Session length and number of samples come from the same figure and so agree: 15 hours are
    // 54000 seconds, divided by the sample period.
    const int samples = hours * 3600 / SAMPLE_PERIOD_SEC;
    monitor.sessions[0].on = samples;
    monitor.channels[0].params[0].samples.assign(samples, 20);
    return monitor;
}

// With the reports that a new library does not have.
inline ReportConfigurationSet allReports()
{
    ReportConfigurationSet set = defaultReportConfigurationSet();
    set.configurations.push_back(
        {.channelId = ChannelConstants::CHANNEL_REGOX_ID, .reportType = ReportTypeEnum::COMPREHENSIVE});
    set.configurations.push_back(
        {.channelId = ChannelConstants::CHANNEL_ECG_ID, .reportType = ReportTypeEnum::ECGSUMMARY});
    return set;
}

// The options of a section, one after the other: "+rSO₂ -Δbase", those that cannot be ticked in brackets.
inline QString optionsOf(const ReportPanel &panel, OptionSectionEnum section)
{
    // groups() and ticked() are both keyed by the number of the section, written as text. Their
    // lists run in parallel, so one index serves both.
    const QString key = QString::number(static_cast<int>(section));
    const QVariantList options = panel.groups()[key].toMap()["options"].toList();
    const QVariantList ticked = panel.ticked()[key].toList();
    QStringList texts;
    for (int option = 0; option < options.size(); ++option) {
        const QVariantMap each = options[option].toMap();
        const QString text = (ticked[option].toBool() ? "+" : "-") + each["text"].toString();
        // The brackets go around the sign too, as in "(-Δbase)".
        texts += each["canBeTicked"].toBool() ? text : QStringLiteral("(%1)").arg(text);
    }
    return texts.join(QLatin1Char(' '));
}

// Finds the option by its visible text, so tests need no section or index. The first section that
// has the text wins. An unknown text fails the test, but only this helper returns early.
inline void tick(ReportPanel &panel, const char *text, bool on = true)
{
    for (const QVariant &section : panel.sections()) {
        const QVariantList options = panel.groups()[section.toString()].toMap()["options"].toList();
        for (int option = 0; option < options.size(); ++option) {
            if (options[option].toMap()["text"].toString() == QString::fromUtf8(text))
                return panel.tick(section.toInt(), option, on);
        }
    }
    QFAIL(text);
}
