/*
 * Simulates one night of sleep and renders it for two kinds of instrument. vitalsAt computes the
 * figures from sine waves and fixed rows of apnoeas, and depends on nothing but the sample's
 * number. nightOnMonitor stores them as channels with alarm events, nightOnHandheld as a run of
 * byte records with flags, and checksOfNight as spot checks at chosen minutes, so the three agree
 * with each other. forEachSample leaves out the pause, which the monitor's sessions and the
 * handheld's second start record account for.
 */
#include "support/Night.h"

#include "support/QZDump.h"
#include "trend/Samples.h"
#include "trend/catalogue/InfoTypes.h"

#include <cmath>
#include <numbers>

using namespace TrendDBConstants;

namespace {

// Samples since the beginning; the last one does not belong to the stretch.
struct Stretch {
    int begin;
    int end;

    // The end is excluded: SENSOR_OFF covers minutes 300 to 311, and minute 312 is measured again.
    bool contains(int sample) const { return sample >= begin && sample < end; }
};
constexpr int SAMPLES_PER_MINUTE = 60 / SAMPLE_PERIOD_SEC;
constexpr Stretch minutes(int begin, int end)
{
    return {begin * SAMPLES_PER_MINUTE, end * SAMPLES_PER_MINUTE};
}
constexpr Stretch NIGHT = minutes(0, NIGHT_SEC / 60);
constexpr Stretch PAUSE = minutes(180, 195);      // the patient is up, the instrument off
constexpr Stretch SENSOR_OFF = minutes(300, 312); // it slipped off the finger
constexpr Stretch ARTIFACT = minutes(90, 91);     // the patient turns over

// The first row of APNOEAS leaves at least 96.4 - 1.6 - 6 = 88.8, stored as 89, and so raises no
// alarm. The last row at its deepest leaves at most 96.4 + 1.6 - 15 = 83.
constexpr int SPO2_LOW_LIMIT = 88;
constexpr int RR_LOW_LIMIT = 8;
constexpr int INVALID = 0xFFFF;

// Apnoeas come in a row, deeper ones towards the morning.
struct Apnoeas {
    int minute;
    int count;
    double depth; // by how much the saturation falls
};
// The rows lie apart from each other, and none touches PAUSE or SENSOR_OFF: the third, for
// instance, ends 500 s after minute 255.
constexpr Apnoeas APNOEAS[] = {{55, 4, 6}, {140, 6, 10}, {255, 5, 12}, {400, 8, 15}};
constexpr double APNOEA_PERIOD_SEC = 100;

// The saturation falls slowly and recovers with the first breaths.
double desaturation(double second)
{
    constexpr double FALL_SEC = 45;
    constexpr double RECOVERY_SEC = 20;
    const auto ease = [](double part) { return (1 - std::cos(part * std::numbers::pi)) / 2; };
    for (const Apnoeas &row : APNOEAS) {
        const double sinceFirst = second - row.minute * 60;
        if (sinceFirst < 0 || sinceFirst >= row.count * APNOEA_PERIOD_SEC)
            continue;
        // With the row of minute 140 and depth 10, second 8422.5 is halfway through the fall and
        // gives 5, second 8445 gives the full 10, second 8455 gives 5 again, and from 8465 to 8500
        // it is 0.
        const double since = std::fmod(sinceFirst, APNOEA_PERIOD_SEC);
        if (since < FALL_SEC)
            return row.depth * ease(since / FALL_SEC);
        if (since < FALL_SEC + RECOVERY_SEC)
            return row.depth * ease(1 - (since - FALL_SEC) / RECOVERY_SEC);
    }
    return 0;
}

// As instruments store them.
struct Vitals {
    int spo2;
    int pr;
    int piHundredths;
    int rr;
    int etco2Tenths;
};

Vitals vitalsAt(int sample)
{
    const double second = sample * SAMPLE_PERIOD_SEC;
    const auto wave = [second](double periodSec) {
        return std::sin(2 * std::numbers::pi * second / periodSec);
    };
    // Never twice the same, as nothing in a sleeping body is.
    const auto drift = [&wave](double periodSec) {
        return 0.5 * wave(periodSec) + 0.35 * wave(periodSec / 2.7) + 0.3 * wave(periodSec / 7.3) +
               0.2 * wave(periodSec / 23.9);
    };
    const auto rounded = [](double value) { return static_cast<int>(std::lround(value)); };
    const double lack = desaturation(second);
    // Looks 15 s ahead in the same function. In the deepest row the breathing rate loses 0.75 * 15
    // = 11.25 and may round to 0, but never falls below.
    const double breathLack = desaturation(second + 15); // precedes the fall of the saturation
    const double arousal = desaturation(second - 15);    // and the heart answers to it
    return {.spo2 = rounded(96.4 + 0.9 * drift(5400) + 0.4 * wave(47) - lack),
            .pr = rounded(59 + 6 * drift(5400) + 1.5 * wave(37) + 1.3 * arousal),
            .piHundredths = rounded(240 + 90 * drift(4100) + 12 * wave(23) - 6 * arousal),
            .rr = rounded(14 + 1.5 * drift(700) + 0.3 * wave(61) - 0.75 * breathLack),
            .etco2Tenths = rounded(385 + 18 * drift(2900) + 5 * wave(53) + 4 * arousal)};
}

template <class Use> void forEachSample(Use use)
{
    // The number goes on counting through the pause, so it gives the time since the beginning, not
    // the position in a list of samples.
    for (int sample = NIGHT.begin; sample < NIGHT.end; ++sample) {
        if (!PAUSE.contains(sample))
            use(sample, vitalsAt(sample));
    }
}

// Writes an alarm's beginning and end as it comes and goes.
class Alarm {
public:
    Alarm(TavrekChannel &channel, quint32 infoType) : m_channel(channel), m_infoType(infoType) {}

    // Writes only on a change, so the samples must come in ascending order. The end event carries
    // the value that ended the alarm, for the saturation 88 or more if the sensor is on.
    void update(int sample, bool isActive, int value)
    {
        if (isActive == m_isActive)
            return;
        m_isActive = isActive;
        m_channel.events.push_back({.infoType = m_infoType,
                                    .counterSec = (sample + 1) * SAMPLE_PERIOD_SEC,
                                    .state = isActive ? EventStateEnum::ACTIVE : EventStateEnum::INACTIVE,
                                    .payload = value});
    }

private:
    // The channel must stay in place as long as the alarm is updated.
    TavrekChannel &m_channel;
    quint32 m_infoType;
    bool m_isActive = false;
};

TavrekParam param(quint32 infoType, TrendDBDataTypeEnum type = TrendDBDataTypeEnum::UINT16)
{
    return {.infoType = infoType, .samples = {}, .type = type, .invalidValue = INVALID};
}

TavrekChannel pulseOximetry()
{
    TavrekChannel channel{.key = TAVREK_KEY_CORVIN_4_TANDEL,
                          .params = {param(INFOTYPE_PARAM_SPO2), param(INFOTYPE_PARAM_PR),
                                     param(INFOTYPE_PARAM_PI, TrendDBDataTypeEnum::UFIXED16_100)}};
    Alarm low(channel, INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO);
    Alarm sensorOff(channel, INFOTYPE_EVENT_QUALIFIED_ALARM_OPT_SENSOR_OFF_PATIENT);
    Alarm artifact(channel, INFOTYPE_EVENT_SPO2_LOW_CONFIDENCE);
    forEachSample([&](int sample, const Vitals &vitals) {
        const bool isOff = SENSOR_OFF.contains(sample);
        // Matched with channel.params by index, so both lists need the same order.
        const int values[] = {vitals.spo2, vitals.pr, vitals.piHundredths};
        for (size_t i = 0; i < std::size(values); ++i)
            channel.params[i].samples.push_back(isOff ? INVALID : values[i]);
        // Without the sensor the computed saturation still exists, but must neither start nor hold
        // this alarm.
        low.update(sample, !isOff && vitals.spo2 < SPO2_LOW_LIMIT, vitals.spo2);
        sensorOff.update(sample, isOff, 0);
        artifact.update(sample, ARTIFACT.contains(sample), 0);
    });
    return channel;
}

TavrekChannel capnography()
{
    TavrekChannel channel{
        .key = TAVREK_KEY_ARBEL_GRAVLIN,
        .params = {param(INFOTYPE_PARAM_GRAVLIN_RR),
                   param(INFOTYPE_PARAM_GRAVLIN_CO2_EXP, TrendDBDataTypeEnum::UFIXED16_10)}};
    Alarm low(channel, INFOTYPE_EVENT_QUALIFIED_ALARM_GRAVLIN_RR_LO);
    forEachSample([&](int sample, const Vitals &vitals) {
        channel.params[0].samples.push_back(vitals.rr);
        channel.params[1].samples.push_back(vitals.etco2Tenths);
        low.update(sample, vitals.rr < RR_LOW_LIMIT, vitals.rr);
    });
    return channel;
}

QZFlagWords handheldFlags(int sample, const Vitals &vitals)
{
    if (SENSOR_OFF.contains(sample))
        return {.paramExceptions = 0x8010054, .pulseOxExceptions = 0x200000}; // no parameter is valid
    return {.hostStatuses = vitals.spo2 < SPO2_LOW_LIMIT ? 0x10U : 0U};
}

} // namespace

TavrekDirectory nightOnMonitor(const QString &serialNumber)
{
    const auto session = [](int on, int off) {
        return TavrekSession{.on = on, .off = off, .patientLabel = QStringLiteral("Doe, Jane")};
    };
    // The samples of both sessions add up to what forEachSample visits; the pause appears only as
    // the off time of the first, counted in samples.
    return {.sessions = {session(PAUSE.begin, PAUSE.end - PAUSE.begin), session(NIGHT.end - PAUSE.end, 0)},
            .channels = {pulseOximetry(), capnography()},
            .serialNumber = serialNumber,
            .names = {{INFOTYPE_EVENT_QUALIFIED_ALARM_OPT_SENSOR_OFF_PATIENT,
                       "INFOTYPE_EVENT_QUALIFIED_ALARM_OPT_SENSOR_OFF_PATIENT"}}};
}

QByteArray nightOnHandheld(const QDateTime &start)
{
    QByteArray records;
    QZFlagWords flags;
    forEachSample([&](int sample, const Vitals &vitals) {
        const QZValues values{
            .spo2 = vitals.spo2, .pr = vitals.pr, .piHundredths = vitals.piHundredths, .brenn = vitals.rr};
        const QZFlagWords now = handheldFlags(sample, vitals);
        // A start record carries time, values and flags, so this sample needs no other record. The
        // second one is stamped 195 minutes after the first, which leaves the pause as a jump in
        // time.
        if (sample == NIGHT.begin || sample == PAUSE.end) {
            const QDateTime time = start.addSecs(qint64(sample) * SAMPLE_PERIOD_SEC);
            records += qzHostStart({.time = time.toString(QStringLiteral("yyyy-MM-dd HH:mm:ss")),
                                    .values = values,
                                    .flags = now});
        } else {
            // The new flags go before the first sample they apply to. paramExceptions needs no
            // comparison of its own, as handheldFlags sets it only together with
            // pulseOxExceptions.
            if (now.hostStatuses != flags.hostStatuses || now.pulseOxExceptions != flags.pulseOxExceptions)
                records += qzBoardException(now);
            records += qzSample(values);
        }
        flags = now;
    });
    return records;
}

SessionRecordFile checksOfNight(const QString &serialNumber)
{
    using namespace SpotCheckConstants;
    constexpr quint8 TENTHS = 1 << 1;
    constexpr quint8 HUNDREDTHS = 2 << 1;
    // Two 16-bit numbers in one: pair(10, 12) is 12 * 65536 + 10 = 786442.
    const auto pair = [](quint32 low, quint32 high) { return low | high << 16; };
    SessionRecordFile file{.records = {}, .serialNumber = serialNumber, .freeSlots = 4};

    const struct {
        int minute;
        int systolic;
        int diastolic;
        int temperatureTenths;
        int pain;
        int score;
        int risk;
    } rounds[] = {{20, 128, 79, 368, 1, 0, 0},
                  {130, 121, 74, 366, 0, 1, 0},
                  {235, 118, 71, 364, 0, 1, 0},
                  {345, 124, 77, 371, 2, 5, 1},
                  {470, 131, 82, 369, 1, 2, 0}};
    for (const auto &round : rounds) {
        // Taken from the same curves as the night, so a check agrees with the trend around it.
        // vitalsAt knows neither PAUSE nor SENSOR_OFF, so the minutes must lie outside of both.
        const Vitals now = vitalsAt(round.minute * SAMPLES_PER_MINUTE);
        // The 3. keeps the fraction until the rounding: 128 and 79 give 286 / 3 = 95.3, stored as
        // 95.
        const double mean = std::round((round.systolic + 2 * round.diastolic) / 3.);
        file.records.push_back(
            {.infoType = VITAL_SIGN_SPOTCHECK_INFO_TYPE,
             .payload = vitalSignsPayload(
                 {{"Tandel", {spO2(now.spo2), pulse(now.pr), perfusionIndex(now.piHundredths / 100.)}},
                  {"NIBP", {systolic(round.systolic), diastolic(round.diastolic), meanPressure(mean)}},
                  {"Temp", {temperature(round.temperatureTenths / 10.)}},
                  {"Manual", {respiration(now.rr), {65281, 512, double(round.pain)}}},
                  {"EWS", {warningScore(round.score), warningRisk(round.risk)}}}),
             .counterSec = round.minute * 60,
             .label = QStringLiteral("Nurse 12\nDoe, Jane")});
    }
    for (const auto &[minute, zorbTenths] : {std::pair(25, 131), std::pair(240, 127), std::pair(475, 124)}) {
        const Vitals now = vitalsAt(minute * SAMPLES_PER_MINUTE);
        file.records.push_back({.infoType = ZORB_SPOTCHECK_INFO_TYPE,
                                .payload = zorbPayload(90, {{7, quint32(zorbTenths), TENTHS},
                                                            {18, pair(0, 2)}, // a woman
                                                            {22, pair(10, 12), TENTHS},
                                                            {23, pair(6, 17)},
                                                            {10, 92, HUNDREDTHS},
                                                            {11, 88, HUNDREDTHS},
                                                            {12, 25, HUNDREDTHS},
                                                            {13, 5, HUNDREDTHS},
                                                            {1, quint32(now.spo2)},
                                                            {2, quint32(now.pr)}}),
                                .counterSec = minute * 60,
                                .label = QStringLiteral("Doe, Jane")});
    }
    QByteArray hand;
    QByteArray foot;
    for (int sample = 0; sample < 60; ++sample) {
        // Division first, then remainder: samples 0 to 7 give 98, 8 to 15 give 97, 16 to 23 give
        // 96, and then it begins again. Values must stay below 128 to fit a signed char.
        hand += static_cast<char>(98 - sample / 8 % 3);
        foot += static_cast<char>(97 - sample / 11 % 3);
    }
    file.records.push_back({.infoType = CCHD_SPOTCHECK_INFO_TYPE,
                            .payload = cchdPayload({.preductalTrend = hand, .postductalTrend = foot}),
                            .counterSec = 300 * 60,
                            .label = QStringLiteral("Roe, Mary\nRoe, Baby")});
    // The records were added kind by kind, but their times interleave: minutes 20, 25, 130 and so
    // on. No two share a minute, so the order is definite although this sort is not stable.
    std::ranges::sort(file.records, {}, &StoredSpotCheck::counterSec);
    return file;
}
