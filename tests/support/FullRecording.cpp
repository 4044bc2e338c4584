/*
 * Computes a recording of fixed content from constant tables, without random numbers. An Episode
 * ties an alarm to a stretch of minutes and to the change it makes in a curve; a Curve gives the
 * value at a given second, episodes included. channel() samples the curves into scaled integers
 * and turns episodes from the same tables into start and end events, so that figures and alarms
 * agree. Blood pressure, temperature, scores and position add events or packed samples of their
 * own. fullRecording puts the channels into one session, whose length is the number of samples in
 * each parameter.
 */
#include "support/FullRecording.h"

#include "trend/Samples.h"
#include "trend/catalogue/InfoTypes.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>

using namespace TrendDBConstants;
using enum TrendDBDataTypeEnum;

namespace {

constexpr int RECORDING_MINUTES = 120;
constexpr int SAMPLES = RECORDING_MINUTES * 60 / SAMPLE_PERIOD_SEC;
constexpr int RAMP_SEC = 10; // an alarm comes when the change is complete
constexpr double NOTHING = std::numeric_limits<double>::quiet_NaN();

// What goes wrong for a while, and the alarm that tells.
struct Episode {
    quint32 alarm;
    int minute;
    int minutes;
    double change = 0;  // of the curve that has this episode; NOTHING: none of the channel's can be measured
    qint32 payload = 0; // mostly the value at the time
};

// Settles from one value to another, never quite still.
struct Curve {
    double from;
    double to;
    double swing; // as a part of the value
    std::span<const Episode> episodes{};

    double at(double second) const;
};

struct Measured {
    quint32 infoType;
    Curve curve;
    TrendDBDataTypeEnum type = UINT16;
};

// 0 outside of the episode, 1 once it has fully come.
double presence(const Episode &episode, double second)
{
    // A rise of 10 s, a plateau and a fall of 10 s. For minute 12 and 3 minutes, second 725 gives
    // 5 / 10 = 0.5, second 800 gives 1, and second 895 has 5 s left and gives 0.5 again. Before
    // and after, one of the two distances is negative and the clamp makes it 0.
    const double since = second - episode.minute * 60;
    const double left = episode.minutes * 60 - since;
    return std::clamp(std::min(since, left) / RAMP_SEC, 0.0, 1.0);
}

bool isOff(std::span<const Episode> episodes, double second)
{
    // Only episodes whose change is NOTHING count, and only between their ends: at the first and
    // the last second the presence is still 0.
    return std::ranges::any_of(episodes, [second](const Episode &episode) {
        return std::isnan(episode.change) && presence(episode, second) > 0;
    });
}

double Curve::at(double second) const
{
    if (isOff(episodes, second))
        return NOTHING;
    // The distance to the final value shrinks to 37 % every 1800 s: the heart rate, from 90 to 74,
    // has settled to 74 + 16 * 0.37 = 79.9 after half an hour.
    const double settled = to + (from - to) * std::exp(-second / 1800);
    // Stays between -1 and 1, as the weights add up to 1, so a swing of 0.03 moves the value by 3
    // % at most. The two end values shift the phases, which keeps curves with different ends out
    // of step.
    const double unrest = 0.6 * std::sin(second / 131 + from) + 0.4 * std::sin(second / 17 + to);
    double value = settled * (1 + swing * unrest);
    for (const Episode &episode : episodes) {
        // Needed although such an episode has presence 0 here: NaN times 0 is still NaN and would
        // spoil the whole curve.
        if (!std::isnan(episode.change))
            value += episode.change * presence(episode, second);
    }
    return value;
}

// clang-format off
constexpr Episode RHYTHMS[] = {
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_TACHYCARDIA,              12, 3,  45, 130},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_EXTREME_TACHYCARDIA,      24, 1,  80, 163},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_ATRIAL_FIBRILLATION,      41, 6,  25, 104},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_BRADYCARDIA,              58, 3, -30,  46},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_EXTREME_BRADYCARDIA,      72, 1, -42,  34},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_VENTRICULAR_TACHYCARDIA,  82, 1,  95, 171},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_VENTRICULAR_FIBRILLATION, 83, 1, NOTHING},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ECG_HR_ASYSTOLE,              84, 1, NOTHING},
};
// The order matters: SATURATION takes the first two rows for its curve. The pulse alarms have
// change 0 because HEART_RATE already rises and falls through RHYTHMS at the same minutes. The
// last row blanks every parameter of the channel.
constexpr Episode TANDEL_ALARMS[] = {
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO,                36, 4, -10, 87},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO,                83, 4, -16, 82},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_PR_HI,                  12, 3,   0, 130},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_PR_LO,                  58, 3,   0, 46},
    {INFOTYPE_EVENT_SPO2_LOW_CONFIDENCE,                    50, 2},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_INVALID,          100, 3},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_OPT_SENSOR_OFF_PATIENT, 100, 3, NOTHING},
};
// BREATHS takes the first row and the exhaled CO2 the last, so a new row may need those spans
// adjusted.
constexpr Episode GAS_ALARMS[] = {
    {INFOTYPE_EVENT_QUALIFIED_ALARM_GRAVLIN_RR_LO, 35, 4, -8,  7},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_CO2_EXP_HI,    36, 4, 14, 54},
};
constexpr Episode EEG_ALARMS[] = {
    {INFOTYPE_EVENT_QUALIFIED_ALARM_QEI_LO, 4, 5, -20, 31},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_SUP_HI, 4, 5,  18, 24},
};
constexpr Episode LEFT_FOREHEAD_ALARMS[] = {
    {INFOTYPE_EVENT_QUALIFIED_ALARM_RSO2_LO, 36, 4,  -9, 59},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_RSO2_LO, 83, 4, -18, 52},
    {INFOTYPE_EVENT_RSO2_LOW_CONFIDENCE,     64, 2},
};
constexpr Episode RIGHT_FOREHEAD_ALARMS[] = {
    {INFOTYPE_EVENT_QUALIFIED_ALARM_RSO2_LO, 36, 4,  -9, 57},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_RSO2_LO, 83, 4, -18, 49},
};
constexpr Episode PRESSURE_ALARMS[] = {{INFOTYPE_EVENT_QUALIFIED_ALARM_NIBP_SYSTOLIC_LO, 90, 10, -36, 86}};
constexpr Episode TEMPERATURE_ALARMS[] = {{INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_LO, 0, 15, 0, 35}};
// The restricted zone spans minutes 55 to 72, while TURNS keeps the patient at 27, and the first
// episode ends at minute 32 with the next turn. Change both tables together.
constexpr Episode POSITION_ALARMS[] = {
    {INFOTYPE_EVENT_QUALIFIED_ALARM_EX1_ORVANE_TURN_DUE,          26, 6},
    {INFOTYPE_EVENT_ORVANE_EXC1_TURN_DUE,                         30, 4},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_ZONE_RESTRICTED,  55, 17, 0, 0b01000},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_FALLDETECTED,    108, 1},
    {INFOTYPE_EVENT_ORVANE_EXC1_STANDBY,                         110, 2},
    {INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_SENSOROFF,       114, 3, NOTHING},
};

// Shared by the oximeter's pulse, the ECG and the cuff, so that all three report the same rhythm.
constexpr Curve HEART_RATE = {90, 74, 0.03, RHYTHMS};
constexpr Curve SATURATION = {96, 98, 0.007, std::span(TANDEL_ALARMS).first(2)};
constexpr Curve BREATHS = {12, 16, 0.08, std::span(GAS_ALARMS).first(1)};
constexpr Curve SYSTOLIC = {108, 124, 0.04, PRESSURE_ALARMS};
constexpr Curve DIASTOLIC = {64, 76, 0.04};
constexpr Curve TEMPERATURE = {35.4, 36.9, 0.002};

constexpr Measured TANDEL[] = {
    {INFOTYPE_PARAM_SPO2,      SATURATION},
    {INFOTYPE_PARAM_PR,        HEART_RATE},
    {INFOTYPE_PARAM_RR,        BREATHS},
    {INFOTYPE_PARAM_PI,        {1.4, 3.8, 0.12},   UFIXED16_100},
    {INFOTYPE_PARAM_FRAC_SPO2, {94, 96, 0.007, SATURATION.episodes}},
    {INFOTYPE_PARAM_ZORB,      {9.6, 11.2, 0.01},  UFIXED16_10},
    {INFOTYPE_PARAM_DARNT,     {0.9, 0.6, 0.1},    UFIXED16_10},
    {INFOTYPE_PARAM_QUEL,      {2.4, 1.6, 0.1}},
    {INFOTYPE_PARAM_WIXO,      {13, 15, 0.02}},
    {INFOTYPE_PARAM_ULVO,      {19, 12, 0.1}},
    {INFOTYPE_PARAM_SORRIT,    {0.3, 0.12, 0.1},   UFIXED16_100},
};
constexpr Measured GASES[] = {
    {INFOTYPE_PARAM_GRAVLIN_RR,       BREATHS},
    {INFOTYPE_PARAM_GRAVLIN_CO2_EXP,  {45, 38, 0.03, std::span(GAS_ALARMS).last(1)}, UFIXED16_10},
    {INFOTYPE_PARAM_GRAVLIN_CO2_INSP, {1.2, 0.5, 0.2}, UFIXED16_10},
    {INFOTYPE_PARAM_GRAVLIN_O2_EXP,   {34, 52, 0.02}},
    {INFOTYPE_PARAM_GRAVLIN_O2_INSP,  {39, 57, 0.01}},
    {INFOTYPE_PARAM_GRAVLIN_N2O_EXP,  {54, 0, 0.02}},
    {INFOTYPE_PARAM_GRAVLIN_N2O_INSP, {57, 0, 0.01}},
    {INFOTYPE_PARAM_GRAVLIN_SEV_EXP,  {2.1, 0, 0.04},  UFIXED16_10},
    {INFOTYPE_PARAM_GRAVLIN_SEV_INSP, {2.5, 0, 0.04},  UFIXED16_10},
    {INFOTYPE_PARAM_GRAVLIN_MAC,      {1.6, 0, 0.03},  UFIXED16_10},
};
constexpr Measured EEG[] = {
    {INFOTYPE_PARAM_QEI,      {44, 96, 0.03, std::span(EEG_ALARMS).first(1)}},
    {INFOTYPE_PARAM_SUP,      {6, 0, 0.2, std::span(EEG_ALARMS).last(1)}},
    {INFOTYPE_PARAM_EMG,      {6, 48, 0.1}},
    {INFOTYPE_PARAM_SEF_L,    {11.5, 22, 0.06}, UFIXED16_10},
    {INFOTYPE_PARAM_SEF_R,    {12.1, 21, 0.06}, UFIXED16_10},
    {INFOTYPE_PARAM_ARTIFACT, {3, 9, 0.3}},
};
constexpr Measured ECG[] = {
    {INFOTYPE_ECG_HR,       HEART_RATE},
    {INFOTYPE_ECG_RR,       BREATHS},
    {INFOTYPE_ECG_PVC_RATE, {7, 2, 0.4}},
};
// The difference from the baseline takes the same falls as the measured value and needs a signed
// type: at minute 36 it has settled near 4.2, and less 9 that gives -4.8.
constexpr Measured LEFT_FOREHEAD[] = {
    {INFOTYPE_RSO2,            {64, 70, 0.01, std::span(LEFT_FOREHEAD_ALARMS).first(2)}},
    {INFOTYPE_SPO2,            SATURATION},
    {INFOTYPE_RSO2_BASE_DELTA, {0, 6, 0.1, std::span(LEFT_FOREHEAD_ALARMS).first(2)}, INT16},
    {INFOTYPE_SPO2_RSO2_DELTA, {32, 28, 0.02}},
    {INFOTYPE_DELTA_CHB,       {0, 3.2, 0.1},  FIXED16_10},
    {INFOTYPE_DELTA_O2HB,      {0, 4.5, 0.1},  FIXED16_10},
    {INFOTYPE_DELTA_HHB,       {0, -1.3, 0.1}, FIXED16_10},
};
constexpr Measured RIGHT_FOREHEAD[] = {
    {INFOTYPE_RSO2,            {61, 68, 0.01, RIGHT_FOREHEAD_ALARMS}},
    {INFOTYPE_SPO2,            SATURATION},
    {INFOTYPE_SPO2_RSO2_DELTA, {35, 30, 0.02}},
};

// As the device's table of connectivity devices describes them.
constexpr quint32 PUMP_KEY = 0x10909010;
constexpr quint32 URINE_METER_KEY = 0x10909020;
constexpr Measured PUMP[] = {{0x84000100, {120, 40, 0}, FLOAT}};
constexpr Measured URINE_METER[] = {{0x84000200, {35, 62, 0.05}, FLOAT}};
// The first two columns tie a row to its channel: they repeat, in hexadecimal without prefix, the
// info type and the key used above.
constexpr char CONNECTIVITY_DEVICES[] =
    "#InfoType,Key,Manufacturer,ModelNumber,ChannelLabel,MetricLabel,UnitLabel,DisplayPrecision,Color\r\n"
    "84000100,10909010,Example,P1,Infusion pump,Flow,mL/h,0,#5AC8FA\r\n"
    "84000200,10909020,Example,U2,Urine meter,Output,mL/h,1,#FFD60A\r\n";

struct Turn {
    int minute;
    int angle;
};
// Ascending, and beginning at minute 0, because position() searches for the last entry that has
// begun.
constexpr Turn TURNS[] = {{0, 3}, {32, -30}, {55, 27}, {72, -4}, {98, -33}};

struct Score {
    int minute;
    int score;
    EwsRiskEnum risk;
};
constexpr Score SCORES[] = {
    {1, 5, EwsRiskEnum::MEDIUM}, {15, 3, EwsRiskEnum::LOW},          {38, 7, EwsRiskEnum::HIGH},
    {60, 4, EwsRiskEnum::LOW},   {84, 254, EwsRiskEnum::EMERGENCY}, {95, 6, EwsRiskEnum::MEDIUM},
    {115, 2, EwsRiskEnum::LOW},
};
// clang-format on

TavrekEvent eventAt(int minute, quint32 infoType, qint32 payload,
                    EventStateEnum state = EventStateEnum::ONE_SHOT)
{
    // Comes 10 s into the minute, when an episode that begins there has reached its full change:
    // minute 12 gives second 730. The cuff's round at minute 90 thus meets the whole fall of 36.
    return {.infoType = infoType, .counterSec = minute * 60 + RAMP_SEC, .state = state, .payload = payload};
}

void inTimeOrder(std::vector<TavrekEvent> &events)
{
    // Stable, so events of the same second keep the order in which they were added, such as the
    // low-pressure alarm before the measurement that shows it.
    std::ranges::stable_sort(events, {}, &TavrekEvent::counterSec);
}

std::vector<TavrekEvent> alarmsOf(std::span<const Episode> episodes)
{
    std::vector<TavrekEvent> events;
    for (const auto &[infoType, minute, minutes, change, payload] : episodes) {
        const TavrekEvent start = eventAt(minute, infoType, payload, EventStateEnum::ACTIVE);
        TavrekEvent end = start;
        end.state = EventStateEnum::INACTIVE;
        // Ends 10 s before the episode does, so the alarm is active just while the change is
        // complete: minute 12 for 3 minutes gives 730 to 890.
        end.counterSec += minutes * 60 - 2 * RAMP_SEC;
        events.insert(events.end(), {start, end});
    }
    inTimeOrder(events);
    return events;
}

TavrekChannel channel(quint32 key, std::span<const Measured> measured, std::span<const Episode> alarms = {})
{
    TavrekChannel result{.key = key, .events = alarmsOf(alarms)};
    for (const auto &[infoType, curve, type] : measured) {
        TavrekParam param{.infoType = infoType, .samples = {}, .type = type, .invalidValue = 0x7FFF};
        for (int sample = 0; sample < SAMPLES; ++sample) {
            const double second = sample * SAMPLE_PERIOD_SEC;
            // The channel's alarms silence all of its parameters, a curve's own episodes only that
            // curve: within minute 83 the oximeter loses its pulse alone, but the ECG loses
            // everything.
            const double value = isOff(alarms, second) ? NOTHING : curve.at(second);
            // Stored as a whole number in steps of the type: with a divisor of 10, a value of
            // 38.04 becomes 380.
            param.samples.push_back(std::isnan(value) ? param.invalidValue
                                                      : std::round(value * findValueType(type)->divisor));
        }
        result.params.push_back(std::move(param));
    }
    return result;
}

// Spot measurements come as events.
TavrekChannel bloodPressure()
{
    TavrekChannel result = channel(TAVREK_KEY_ARBEL_NIBP, {}, PRESSURE_ALARMS);
    // Twelve rounds. None may fall into a gap of HEART_RATE, since rounding NaN gives no usable
    // number; minutes 80 and 90 lie on either side of the one between 83 and 85.
    for (int minute = 0; minute < RECORDING_MINUTES; minute += 10) {
        const double second = minute * 60 + RAMP_SEC;
        const auto measure = [&](quint32 infoType, double value) {
            result.events.push_back(eventAt(minute, infoType, static_cast<qint32>(std::lround(value))));
        };
        const double systolic = SYSTOLIC.at(second);
        const double diastolic = DIASTOLIC.at(second);
        measure(INFOTYPE_EVENT_NIBP_SYS_MEASUREMENT_READY, systolic);
        measure(INFOTYPE_EVENT_NIBP_DIA_MEASUREMENT_READY, diastolic);
        // The diastolic value counts twice: 124 over 76 gives 276 / 3 = 92.
        measure(INFOTYPE_EVENT_NIBP_MAP_MEASUREMENT_READY, (systolic + 2 * diastolic) / 3);
        measure(INFOTYPE_EVENT_NIBP_HEART_RATE_MEASUREMENT_READY, HEART_RATE.at(second));
    }
    inTimeOrder(result.events);
    return result;
}

TavrekChannel temperature()
{
    TavrekChannel result = channel(TAVREK_KEY_ARBEL_TEMPERATURE, {}, TEMPERATURE_ALARMS);
    for (int minute = 0; minute < RECORDING_MINUTES; minute += 15) {
        const auto tenths = static_cast<qint32>(std::lround(TEMPERATURE.at(minute * 60) * 10));
        result.events.push_back(eventAt(minute, INFOTYPE_EVENT_TEMPERATURE_MEASUREMENT_READY_CEL, tenths));
    }
    inTimeOrder(result.events);
    return result;
}

// Early-warning scores, and what the nurses noted.
TavrekChannel scoresAndNotes()
{
    constexpr int CARDIOVERSION = 23;
    constexpr int EXTUBATED = 44;
    TavrekChannel result{.key = TAVREK_KEY_ARBEL_SYSTEM,
                         .events = {eventAt(20, INFOTYPE_EVENT_USER_DEF, EXTUBATED),
                                    eventAt(85, INFOTYPE_EVENT_USER_DEF, CARDIOVERSION)}};
    // The score stands above the lowest byte and the risk within it: a score of 5 contributes 5 <<
    // 8 = 1280. These rows are added after the notes, whatever their minute, so the list needs
    // sorting.
    for (const auto &[minute, score, risk] : SCORES)
        result.events.push_back(
            eventAt(minute, INFOTYPE_EVENT_EWS_SCORE, score << 8 | static_cast<int>(risk)));
    inTimeOrder(result.events);
    return result;
}

// The angle stands in the lower byte of a sample and the risk, which grows until the next turn, in the upper.
TavrekChannel position()
{
    constexpr int TWO_HOURS_FIVE_ZONES = 8 << 24 | 5 << 16 | 20 << 8 | 45;
    TavrekChannel result = channel(TAVREK_KEY_ARBEL_ORVANE, {}, POSITION_ALARMS);
    const auto set = [&](int minute, quint32 infoType, qint32 payload) {
        result.events.push_back(eventAt(minute, infoType, payload, EventStateEnum::ACTIVE));
        result.events.back().type = EventTypeEnum::MODIFIER;
    };
    set(0, INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION, 45 << 8 | 45);
    set(0, INFOTYPE_EVENT_ORVANE_SETTINGS, TWO_HOURS_FIVE_ZONES);
    set(0, INFOTYPE_EVENT_ORVANE_RESTRICTED_ZONES, 0b11000); // the right side
    set(80, INFOTYPE_EVENT_ORVANE_RESTRICTED_ZONES, 0b10000);
    inTimeOrder(result.events);

    TavrekParam angles{.infoType = INFOTYPE_ORVANE_ARF, .samples = {}, .invalidValue = 0xFFFF};
    for (int sample = 0; sample < SAMPLES; ++sample) {
        const int second = sample * SAMPLE_PERIOD_SEC;
        // upper_bound finds the first turn still to come, and the one before it holds: at minute
        // 33, the turn of minute 32. Without an entry for minute 0 there would be nothing before
        // the first.
        const Turn &turn = *std::prev(std::ranges::upper_bound(TURNS, second / 60, {}, &Turn::minute));
        const int angle = turn.angle + static_cast<int>(std::lround(2 * std::sin(second / 90.0)));
        // Grows by 1 every 20 s and starts again at 0 with each turn. The cap would be met after
        // 2000 s, more than the longest stay of 1920 s.
        const int risk = std::min(100, (second - turn.minute * 60) / 20);
        // The mask keeps the sign bits of a negative angle out of the upper byte: -30 becomes
        // 0xE2, and with a risk of 3 the sample is 0x03E2. As the risk ends at 100, no real sample
        // can look like 0xFFFF.
        angles.samples.push_back(isOff(POSITION_ALARMS, second) ? angles.invalidValue
                                                                : risk << 8 | (angle & 0xFF));
    }
    result.params.push_back(std::move(angles));
    return result;
}

} // namespace

TavrekDirectory fullRecording(const QString &serialNumber)
{
    return {.sessions = {{.on = SAMPLES, .patientLabel = QStringLiteral("Doe, John")}},
            .channels = {channel(TAVREK_KEY_CORVIN_4_TANDEL, TANDEL, TANDEL_ALARMS),
                         channel(TAVREK_KEY_ARBEL_GRAVLIN, GASES, GAS_ALARMS),
                         channel(TAVREK_KEY_ARBEL_EEG, EEG, EEG_ALARMS),
                         channel(TAVREK_KEY_ZM_ECG, ECG, RHYTHMS),
                         channel(TAVREK_KEY_ARBEL_REGOX_A1, LEFT_FOREHEAD, LEFT_FOREHEAD_ALARMS),
                         channel(TAVREK_KEY_ARBEL_REGOX_A2, RIGHT_FOREHEAD, RIGHT_FOREHEAD_ALARMS),
                         channel(PUMP_KEY, PUMP), channel(URINE_METER_KEY, URINE_METER), bloodPressure(),
                         temperature(), scoresAndNotes(), position()},
            .serialNumber = serialNumber,
            .names = {{INFOTYPE_EVENT_QUALIFIED_ALARM_OPT_SENSOR_OFF_PATIENT,
                       "INFOTYPE_EVENT_QUALIFIED_ALARM_OPT_SENSOR_OFF_PATIENT"}},
            .zraParameters = CONNECTIVITY_DEVICES};
}
