// What a workshop does with a handheld: asks who it is, and programs its serial number and its thermometer.
// Everything here throws what VeltoK throws.
#pragma once

#include "instruments/BaseConnection.h"

#include <QString>
#include <array>
#include <memory>
#include <optional>
#include <vector>

class VeltoK;
struct ConnectionConfig;
struct ProtocolTimings;

// For a VeltoK to speak over. Destroying it closes the port, which can then be opened again.
std::unique_ptr<BaseConnection> openPort(const ConnectionConfig &settings, const ProtocolTimings &timings);

struct BoardInfo {
    quint32 serialNumber; // of the board, not of the product
    quint16 enabledExtendedParameters;
    quint16 enabledBaseParameters;
    quint16 enabledAcousticParameters;
    quint16 possibleExtendedParameters;
    quint16 possibleBaseParameters;
    quint16 possibleAcousticParameters;
};
BoardInfo readProductInfo(VeltoK &handheld);

struct VersionInfo {
    int dspFirmwareVersion;
    std::vector<quint16> words; // further versions, parameters, modes and features: up to 25, as they come
};
VersionInfo readVersionInfo(VeltoK &handheld);

void writeProductSerialNumber(VeltoK &handheld, const QString &serialNumber);
void programSerialNumber(VeltoK &handheld, const QString &serialNumber); // also checks that it was taken

// The rest is for a Velto-KT, which has an infrared thermometer.

struct CoefficientData {
    float a, b, c, d;

    bool operator==(const CoefficientData &other) const; // to five decimals
    QString toString() const;
};
struct Calibration {
    bool isCalibrated;
    CoefficientData coefficients;
};
Calibration readCoefValues(VeltoK &handheld);
void writeCoefValues(VeltoK &handheld, const CoefficientData &coefficients);
void programCoefValue(VeltoK &handheld,
                      const CoefficientData &coefficients); // also checks that they were taken

namespace TemperatureExceptions {
inline constexpr quint32 TEMP_EXC_BODY_INVALID = 1;
inline constexpr quint32 TEMP_EXC_TO1_UNSTABLE = 2;
inline constexpr quint32 TEMP_EXC_TA_UNSTABLE = 4;
inline constexpr quint32 TEMP_EXC_TA_OOR = 16; // out of range
inline constexpr quint32 TEMP_EXC_SURFACE_OOR = 32;
inline constexpr quint32 TEMP_EXC_BODY_INPUT_OOR = 64;
inline constexpr quint32 TEMP_EXC_BODY_OUTPUT_OOR = 128;
} // namespace TemperatureExceptions

struct IRTemperature {
    quint8 dataIdentifier;
    quint32 exceptions; // of TemperatureExceptions
    float surfaceCelsius, surfaceFahrenheit;
    float bodyCelsius, bodyFahrenheit;
    std::array<float, 5> t01Values, taValues, t02Values;
    float ta;
};
void startIRTemperatureMeasurement(VeltoK &handheld);
// An unstable reading is asked for again, and fails when it stays so.
IRTemperature readIRTemperatureMeasurement(VeltoK &handheld, int exceptionRetry = 1);

// Identifies the thermometer's chip.
struct IrChipUIDInfo {
    quint16 reg1C, reg1D, reg1E, reg1F;

    bool operator==(const IrChipUIDInfo &) const = default;
    QString toString() const;   // "1 2 3 4"
    QString formatUuid() const; // "1-2-3-4"
    static std::optional<IrChipUIDInfo> fromString(const QString &uuid);
};
IrChipUIDInfo readIrChipUID(VeltoK &handheld);
