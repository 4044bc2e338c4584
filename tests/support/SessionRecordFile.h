// Writes the spot checks of Tavrek devices: a test says in a few lines what was measured.
#pragma once

#include "trend/catalogue/SpotCheckItems.h"
#include "trend/catalogue/ValueTypes.h"

#include <QByteArray>

struct StoredSpotCheck {
    quint32 infoType;
    QByteArray payload;
    qint32 counterSec = 0; // on the device's counter, which stands at 2 x timeIndex at the last sample
    QString label{};       // of one line, or of two for the kinds that name two people
    quint32 tavrekKey = 0x10206000;
    quint8 payloadVersion = SpotCheckConstants::SPOTCHECK_PAYLOAD_VER;
};

struct SessionRecordFile {
    std::vector<StoredSpotCheck> records; // oldest first
    QString serialNumber{};               // masks the labels; without one they are stored in plain
    int freeSlots = 0;                    // the ring is full without any
    int firstSlot = 0;                    // of the oldest record in a full ring
    int lostSlots = 0;                    // of the oldest record, written over
    quint8 version = SpotCheckConstants::SESSION_RECORD_VERSION_01;
};

// `devicePath` is that of the device's directory: Trend or TrendRemote in the download.
void writeSessionRecords(const QString &devicePath, const SessionRecordFile &file);

struct StoredVitalSign {
    int termCode;
    int unitCode;
    double value; // as the device stores it: 375 for 37.5
    TrendDBDataTypeEnum type = TrendDBDataTypeEnum::UINT16;
};
// What devices measure, by the codes of its kind and its unit.
StoredVitalSign spO2(double percent);
StoredVitalSign pulse(double perMinute);
StoredVitalSign cuffPulse(double perMinute);
StoredVitalSign perfusionIndex(double percent);
StoredVitalSign respiration(double perMinute);
StoredVitalSign systolic(double mmHg);
StoredVitalSign diastolic(double mmHg);
StoredVitalSign meanPressure(double mmHg);
StoredVitalSign temperature(double celsius);
StoredVitalSign warningScore(double score);
StoredVitalSign warningRisk(double risk); // 0 to 2
StoredVitalSign emergencyScore();
StoredVitalSign storedAs(TrendDBDataTypeEnum type, StoredVitalSign sign); // ERROR: it was not measured

struct StoredVitalSignChannel {
    QByteArray label; // "Manual" for values entered by hand
    std::vector<StoredVitalSign> values;
};
QByteArray vitalSignsPayload(const std::vector<StoredVitalSignChannel> &channels);

struct StoredZorbItem {
    int id;
    quint32 value;
    quint8 flag = 0; // bit 0: invalid; bits 1 and 2: the exponent of the divisor
};
QByteArray zorbPayload(int durationSec, const std::vector<StoredZorbItem> &items);

// A screening that has passed, unless a test says otherwise. Results are tenths.
struct StoredScreening {
    quint8 results = 1 << static_cast<int>(CCHDScreenResultEnum::PASS);
    quint16 preductalSpo2 = 980;
    quint16 postductalSpo2 = 970;
    quint16 preductalPi = 21;
    quint16 postductalPi = 15;
    quint8 maximumSpo2Diff = 3;
    quint8 minimumSpo2Threshold = 95;
    quint8 positiveSpo2Threshold = 90;
    quint8 minimumPiThreshold = 7;
    QByteArray preductalTrend{}; // as long as the postductal one
    QByteArray postductalTrend{};
};
QByteArray cchdPayload(const StoredScreening &screening);

struct StoredZazudav {
    std::vector<std::pair<int, int>> targets; // lowest and highest saturation from minute 1 on
    std::vector<std::pair<int, int>> samples; // saturation and pulse every 2 s; 255: no value
    qint16 piHighLimit = 0;                   // hundredths
    qint16 piLowLimit = 0;
};
QByteArray zazudavPayload(const StoredZazudav &check);
