/*
 * Puts one stored spot check of each kind, and several vital sign checks, through the report and
 * compares all of it as text with a golden file. The helpers at the top turn each kind of check
 * into lines, all starting with the same line about time and patient. Payloads are built in the
 * form in which a device stores them, so decoding is tested along with the report.
 */
#include "reports/computation/SpotCheckReport.h"
#include "StoredChecks.h"
#include "model/ShownLabel.h"

using namespace SpotCheckConstants;
using enum TrendDBDataTypeEnum;

namespace {

// The first line of each check, with dashes where a field is empty. All texts are filled in by one
// call, so a percent sign and digit within a comment would not be taken for another placeholder.
QString infoText(const SpotCheckInfo &info)
{
    return QStringLiteral("%1 %2, ID %3, DR %4, %5\n")
        .arg(timeText(info.checkTimeMs), orDashes(info.patientName), orDashes(info.patientId),
             orDashes(info.doctorName), orDashes(info.comments));
}

QString valuesText(const std::vector<SpotCheckValue> &values)
{
    QStringList texts;
    for (const SpotCheckValue &value : values) {
        texts += value.param.label + QLatin1Char(' ') + value.value;
        // Only values with a known risk get this addition, which goes onto the entry just
        // appended. The colour is written as hexadecimal, filled up with zeros to six digits.
        if (value.ewsRisk != EwsRiskEnum::UNKNOWN)
            texts.last() += QStringLiteral(", risk %1 in #%2")
                                .arg(static_cast<int>(value.ewsRisk))
                                .arg(value.param.color, 6, 16, QLatin1Char('0'));
    }
    return texts.join(QStringLiteral("; "));
}

QString textOf(const VitalSignCheck &check)
{
    QString text = infoText(check.spotCheckInfo) + QStringLiteral("  Clinician: %1\n").arg(check.clinicianId);
    for (const auto &[id, label, values] : check.channels)
        text += QStringLiteral("  %1: %2\n").arg(label, valuesText(values));
    return text;
}

// Needs the main value and both ends of each gauge's scale, which are read unchecked. A gauge
// without a value goes to figure as NaN.
QString textOf(const ZorbCheck &check)
{
    QString text = infoText(check.spotCheckInfo) +
                   QStringLiteral("  %1 %2\n  %3\n")
                       .arg(valuesText({*check.zorb}), check.zorb->param.unit, valuesText(check.values));
    for (const GaugeParameter *gauge : check.gauges) {
        text += QStringLiteral("  %1 %2 of %3 to %4")
                    .arg(gauge->dataLabel, figure(gauge->firstValue().value_or(qQNaN())),
                         figure(*gauge->scaleMin), figure(*gauge->scaleMax));
        // The lower tick stands for the pair: if it is set, the labels of both are printed.
        if (gauge->lowerTick)
            text += QStringLiteral(", %1 to %2").arg(gauge->lowerTickLabel, gauge->upperTickLabel);
        text += QLatin1Char('\n');
    }
    return text;
}

QString textOf(const CCHDCheck &check)
{
    QString text =
        infoText(check.spotCheckInfo) + QStringLiteral("  Baby: %1, mother: %2\n")
                                            .arg(check.session->patientLabel, check.session->motherLabel);
    for (const SpotCheckChannel &place : check.session->channels) {
        text += QStringLiteral("  %1:").arg(place.dataLabel);
        // A parameter that can be trended is shown by its number of samples, any other by its
        // first value.
        for (const Parameter &param : place.params)
            text += param.canBeTrended ? QStringLiteral(", %1 samples").arg(param.samples.size())
                                       : QStringLiteral(" %1 %2").arg(
                                             param.dataLabel, figure(param.firstValue().value_or(qQNaN())));
        text += QLatin1Char('\n');
    }
    return text;
}

} // namespace

class SpotCheckReportTest : public QObject {
    Q_OBJECT

private slots:
    // The check times are printed as clock times, so the zone has to be fixed for the golden text.
    void initTestCase() { qputenv("TZ", "UTC"); }

    void everyKindOfCheck()
    {
        // An emergency, and a systolic pressure by itself.
        ReportedSpotCheck emergency =
            check(VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                  vitalSignsPayload({{"EWS", {emergencyScore(), warningRisk(2)}}, {"NIBP", {systolic(150)}}}),
                  10, "Nurse Hill\nWARD 3");
        // A check from the helper has no patient, so one has to be created before its fields can
        // be set.
        emergency.patient.emplace();
        emergency.patient->label = QStringLiteral("WARD 3\nBED 1");
        emergency.patient->identification_number = QStringLiteral("4711");
        emergency.comment = QStringLiteral("after surgery");
        // Zorb in g/L with limits of agreement of 10 between 60 and 200.
        const ReportedSpotCheck zorb = check(
            ZORB_SPOTCHECK_INFO_TYPE,
            zorbPayload(75, {{9, 131}, {2, 61}, {10, 50, 0b100}, {22, 10 << 16 | 10}, {23, 200 << 16 | 60}}));
        // The three pressures are stored with the mean first and the systolic one last, so the
        // golden text also shows in which order the report puts them.
        const std::vector<StoredVitalSign> pressure{meanPressure(93), diastolic(80), systolic(120)};
        // A reading of which only the diastolic half is usable, as the systolic one is stored as
        // an error.
        const std::vector<StoredVitalSign> halfPressure{storedAs(ERROR, systolic(0)), diastolic(80)};
        const std::vector<StoredVitalSign> manual{
            {65281, 0, 2}, {65282, 0, 55, UFIXED32_10}, warningScore(3), warningRisk(1), temperature(37.5)};
        ReportedSpotCheck visit = check(VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                                        vitalSignsPayload({{"NIBP", pressure}, {"Manual", manual}}));
        visit.patient.emplace();
        visit.patient->label = QStringLiteral("WARD 3");
        visit.patient->physician_name = QStringLiteral("Stone");
        visit.patient->full_name = QStringLiteral("Ada Miller");
        // The kinds are mixed, and the vital sign checks come with minutes 10, 0 and 5, out of
        // order. SpotChecksByType has to separate the kinds, and the golden text fixes the order
        // within each.
        const auto report = spotCheckReport(SpotChecksByType(
            {emergency, zorb, visit,
             check(VITAL_SIGN_SPOTCHECK_INFO_TYPE, vitalSignsPayload({{"NIBP", halfPressure}}), 5),
             check(CCHD_SPOTCHECK_INFO_TYPE,
                   cchdPayload({.preductalTrend = "\x62\xff\x62", .postductalTrend = "\x61\x61\x61"}), 0,
                   "Ada\nBaby")}));
        QVERIFY(report);
        QString text;
        for (const VitalSignCheck &entry : report->vitalSigns)
            text += textOf(entry);
        for (const ZorbCheck &entry : report->zorb)
            text += textOf(entry);
        for (const CCHDCheck &entry : report->cchd)
            text += textOf(entry);
        compareWithGolden("spot-checks", text);
        // Without any check there is no report at all, rather than one with empty lists.
        QVERIFY(!spotCheckReport(SpotChecksByType({})));
    }
};

QTEST_GUILESS_MAIN(SpotCheckReportTest)
#include "SpotCheckReportTest.moc"
