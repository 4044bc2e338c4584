#include "reports/computation/MeasurementReports.h"
#include "Recording.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

using namespace ChannelConstants;
using namespace NiBPConstants;
using EwsConstants::RISK_ID;
using EwsConstants::SCORE_ID;
using TemperatureConstants::TEMP_ID;
using enum EventMember;
using enum EventFamily;

class MeasurementReportsTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { qputenv("TZ", "UTC"); }

    void earlyWarningScores()
    {
        Recording night;
        night.add(CHANNEL_EWS_ID, SCORE_ID, {{1, 3}}, 0);
        night.add(CHANNEL_EWS_ID, RISK_ID, {{1, 1}}, 0);
        night.add(CHANNEL_EWS_ID, SCORE_ID, {{1, 5}}, 600);
        night.add(CHANNEL_EWS_ID, SCORE_ID, {{1, 7}}, 1200);
        night.add(CHANNEL_EWS_ID, RISK_ID, {{1, 2}}, 1200);
        ReportConfiguration choices{
            .channelId = CHANNEL_EWS_ID,
            .displayTypes = {ReportDisplayTypeEnum::Table, ReportDisplayTypeEnum::Trend},
            .paramIds = {SCORE_ID, RISK_ID}};
        const EwsReport report = *ewsReport(night.input(), choices);
        QString lines = QStringLiteral("Early-warning scores\n");
        for (const EwsReading &reading : report.readings)
            lines += QStringLiteral("%1 score %2, risk %3\n")
                         .arg(timeText(reading.checkTimeMs), figure(reading.score), figure(reading.risk));
        lines += text(report.scoreTrend) + text(report.riskTrend);
        compareWithGolden("Ews", lines);

        choices.displayTypes.clear();
        QVERIFY(!ewsReport(night.input(), choices));
    }

    void bloodPressureAndTemperature()
    {
        Recording night;
        const auto measure = [&night](int sec, double systolic, double diastolic, double mean, double pulse) {
            night.add(CHANNEL_NIBP_ID, SYS_ID, {{1, systolic}}, sec);
            night.add(CHANNEL_NIBP_ID, DIA_ID, {{1, diastolic}}, sec);
            night.add(CHANNEL_NIBP_ID, MAP_ID, {{1, mean}}, sec);
            night.add(CHANNEL_NIBP_ID, HR_ID, {{1, pulse}}, sec);
        };
        measure(0, 120, 80, 93, 60);
        measure(600, 150, 85, 107, 62);
        measure(1200, 140, 90, 107, 64);
        night.add(CHANNEL_TEMP_ID, TEMP_ID, {{1, 37.2}}, 600);

        const auto alarm = [&night](int channelId, int paramId, EventFamily family, EventMember member,
                                    int sec) {
            night.addEvent(channelId, paramId, eventKind(family, member), sec, sec + 10);
        };
        alarm(CHANNEL_NIBP_ID, SYS_ID, NiBPSYS, ALARM_HIGH, 600);
        alarm(CHANNEL_NIBP_ID, DIA_ID, NiBPDIA, ALARM_LOW, 700);
        alarm(CHANNEL_NIBP_ID, HR_ID, NiBPHR, ALARM_LOW, 800);
        alarm(CHANNEL_TEMP_ID, TEMP_ID, NiBPTemp, ALARM_LOW, 600);
        alarm(CHANNEL_TEMP_ID, TEMP_ID, NiBPTemp, FAH_ALARM_HIGH_SUSPENDABLE, 602);
        night.trend().channelDataMap.combinePressureAndTemperature();

        ReportInput input = night.input();
        input.manualEvents = {manualEvent(600, "Woke up"), manualEvent(900, "Walked")};
        ReportConfiguration choices{.channelId = CHANNEL_NIBPTEMP_ID,
                                    .displayTypes = {ReportDisplayTypeEnum::TrendsAndNumbers},
                                    .paramIds = {SYS_ID, DIA_ID, MAP_ID, HR_ID, TEMP_ID},
                                    .eventKinds = alarmsAndNotes()};
        const QString both = text(*nibpTempReport(input, choices), choices);
        choices.paramIds = {HR_ID};
        choices.displayTypes.clear();
        compareWithGolden("NibpAndTemperature", both + QStringLiteral("\nThe pulse rate alone\n") +
                                                    text(*nibpTempReport(input, choices), choices));
    }

    void temperature()
    {
        Recording night;
        night.add(CHANNEL_TEMP_ID, TEMP_ID, {{1, 37.2}}, 0);
        night.add(CHANNEL_TEMP_ID, TEMP_ID, {{1, 37.4}}, 0);
        night.add(CHANNEL_TEMP_ID, TEMP_ID, {{1, 38.1}}, 1200);
        night.param(CHANNEL_TEMP_ID, TEMP_ID).setUnit(ParamUnit::DEGREES_CELSIUS);
        night.addEvent(CHANNEL_TEMP_ID, TEMP_ID, eventKind(NiBPTemp, CEL_ALARM_HIGH_SUSPENDABLE), 1200, 1210);
        ReportInput input = night.input();
        input.manualEvents = {manualEvent(900, "Walked")};
        const TemperatureReport report =
            *temperatureReport(input, {.channelId = CHANNEL_TEMP_ID,
                                       .displayTypes = {ReportDisplayTypeEnum::TrendsAndNumbers},
                                       .paramIds = {TEMP_ID},
                                       .eventKinds = alarmsAndNotes()});
        compareWithGolden("Temperature", QStringLiteral("Temperature in %1\n").arg(report.unit) +
                                             text(report.temperatureReadings) +
                                             text(report.tempTrendSection));
    }

private:
    static EventKinds alarmsAndNotes()
    {
        return {eventKind(Generic, ALARM_LOW), eventKind(Generic, ALARM_HIGH),
                eventKind(Generic, MANUAL_EVENT)};
    }
    static PlacedEvent manualEvent(int sec, const char *words)
    {
        return {.timeMs = Recording::START + sec * 1000, .eventData = QLatin1String(words)};
    }
    static QString text(const std::vector<ReportEvent> &events)
    {
        QStringList descriptions;
        for (const ReportEvent &event : events)
            descriptions += event.description;
        return descriptions.isEmpty() ? QString()
                                      : QStringLiteral(" (%1)").arg(descriptions.join(QStringLiteral(", ")));
    }
    static QString text(const std::vector<TempReading> &readings)
    {
        QString lines;
        for (const TempReading &reading : readings)
            lines += QStringLiteral("%1 %2%3\n")
                         .arg(timeText(reading.checkTimeMs), figure(reading.temp), text(reading.events));
        return lines;
    }
    static QString text(const std::optional<TrendSection> &trend)
    {
        return trend ? QStringLiteral("%1 %2 to %3, mean %4\n")
                           .arg(trend->stats.param.label, figure(trend->stats.lowest),
                                figure(trend->stats.highest), figure(trend->stats.mean()))
                     : QString();
    }
    static QString text(const NiBPTempReport &report, const ReportConfiguration &choices)
    {
        const bool showsTrends = choices.shows(ReportDisplayTypeEnum::TrendsAndNumbers);
        QString lines = QStringLiteral("Blood pressure\n");
        for (const NiBPReading &reading : report.pressureReadings)
            lines +=
                QStringLiteral("%1 %2/%3, mean %4, pulse %5%6\n")
                    .arg(timeText(reading.checkTimeMs), figure(reading.systolic), figure(reading.diastolic),
                         figure(reading.map), figure(reading.pulseRate), text(reading.events));
        if (const auto &trend = report.nibpTrendSection; showsTrends && trend) {
            lines += text(trend->sysTrend) + text(trend->diaTrend) + text(trend->mapTrend);
            lines += QStringLiteral("%1/%2 at the highest mean, %3/%4 at the lowest\n")
                         .arg(figure(trend->highest.systolic), figure(trend->highest.diastolic),
                              figure(trend->lowest.systolic), figure(trend->lowest.diastolic));
        }
        if (showsTrends)
            lines += text(report.pulseRateTrendSection);
        lines += QStringLiteral("Temperature\n") + text(report.temperatureReadings);
        return showsTrends ? lines + text(report.tempTrendSection) : lines;
    }
};

QTEST_GUILESS_MAIN(MeasurementReportsTest)
#include "MeasurementReportsTest.moc"
