// What the details and the cards show of a spot check: each kind has a value type of its own, which its QML
// view reads.
#pragma once

#include "trend/SpotChecks.h"

#include <QColor>
#include <QVariant>

// A VitalSignContent, ZorbContent, CCHDContent or ZazudavContent.
QVariant contentOf(const SpotCheck &check);

// The colours of lines are partly too dark for text on a dark ground: those get some white.
QColor readableColor(quint32 rgb);
QString siteIcon(int channelId); // where a newborn screening measured

struct MeasuredValue {
    Q_GADGET
    Q_PROPERTY(QString label MEMBER label CONSTANT)
    Q_PROPERTY(QString value MEMBER value CONSTANT)
    Q_PROPERTY(QColor color MEMBER color CONSTANT)

public:
    QString label{}; // with the unit
    QString value{}; // "--" when it was not measured
    QColor color{};
};
Q_DECLARE_METATYPE(MeasuredValue)

// What was measured at one place or by one technology.
struct MeasuredChannel {
    Q_GADGET
    Q_PROPERTY(QString label MEMBER label CONSTANT)
    Q_PROPERTY(QString icon MEMBER icon CONSTANT)
    Q_PROPERTY(bool isManual MEMBER isManual CONSTANT)
    Q_PROPERTY(QVariantList pressure MEMBER pressure CONSTANT)
    Q_PROPERTY(QVariantList values MEMBER values CONSTANT)

public:
    QString label{};
    QString icon{};          // of a place on the body; else empty
    bool isManual = false;   // quantities that the hospital defined, with names of any length
    QVariantList pressure{}; // of blood: systolic and diastolic, which belong together; else empty
    QVariantList values{};   // MeasuredValue
};
Q_DECLARE_METATYPE(MeasuredChannel)

struct VitalSignContent {
    Q_GADGET
    Q_PROPERTY(QVariant score MEMBER score CONSTANT)
    Q_PROPERTY(QColor riskColor MEMBER riskColor CONSTANT)
    Q_PROPERTY(QVariantList channels MEMBER channels CONSTANT)

public:
    QVariant score{};        // the early-warning score, a MeasuredValue; comes before the channels
    QColor riskColor{};      // invalid: the risk is not known
    QVariantList channels{}; // MeasuredChannel
};
Q_DECLARE_METATYPE(VitalSignContent)

// How far a Zorb value can be trusted in one respect, or where it lies in the range that was validated.
// Places on the bar go from 0 to 1.
struct GaugeContent {
    Q_GADGET
    Q_PROPERTY(QString label MEMBER label CONSTANT)
    Q_PROPERTY(QString value MEMBER value CONSTANT)
    Q_PROPERTY(bool hasHead MEMBER hasHead CONSTANT)
    Q_PROPERTY(double head MEMBER head CONSTANT)
    Q_PROPERTY(QColor headColor MEMBER headColor CONSTANT)
    Q_PROPERTY(bool isRange MEMBER isRange CONSTANT)
    Q_PROPERTY(QString lowest MEMBER lowest CONSTANT)
    Q_PROPERTY(QString highest MEMBER highest CONSTANT)
    Q_PROPERTY(bool hasMarks MEMBER hasMarks CONSTANT)
    Q_PROPERTY(double lowerMark MEMBER lowerMark CONSTANT)
    Q_PROPERTY(double upperMark MEMBER upperMark CONSTANT)
    Q_PROPERTY(QString lowerMarkLabel MEMBER lowerMarkLabel CONSTANT)
    Q_PROPERTY(QString upperMarkLabel MEMBER upperMarkLabel CONSTANT)

public:
    QString label{};
    QString value{};
    bool hasHead = true;
    double head = 0;
    QColor headColor{};
    // Limits of agreement alone have what follows.
    bool isRange = false;
    QString lowest{};
    QString highest{};
    bool hasMarks = false;
    double lowerMark = 0;
    double upperMark = 0;
    QString lowerMarkLabel{};
    QString upperMarkLabel{};
};
Q_DECLARE_METATYPE(GaugeContent)

struct ZorbContent {
    Q_GADGET
    Q_PROPERTY(QString gender MEMBER gender CONSTANT)
    Q_PROPERTY(QString pregnancy MEMBER pregnancy CONSTANT)
    Q_PROPERTY(QString kidneyDisease MEMBER kidneyDisease CONSTANT)
    Q_PROPERTY(MeasuredValue zorb MEMBER zorb CONSTANT)
    Q_PROPERTY(QString exception MEMBER exception CONSTANT)
    Q_PROPERTY(bool isOutOfRange MEMBER isOutOfRange CONSTANT)
    Q_PROPERTY(QVariantList gauges MEMBER gauges CONSTANT)
    Q_PROPERTY(QVariantList values MEMBER values CONSTANT)

public:
    QString gender{};
    QString pregnancy{}; // "Yes", "No", or dashes where the device does not tell
    QString kidneyDisease{};
    MeasuredValue zorb{};
    QString exception{};       // what is wrong with the Zorb value; else empty
    bool isOutOfRange = false; // it lies outside the validated range; else it is invalid
    QVariantList gauges{};     // GaugeContent
    QVariantList values{};     // MeasuredValue
};
Q_DECLARE_METATYPE(ZorbContent)

struct CCHDContent {
    Q_GADGET
    Q_PROPERTY(QString warning MEMBER warning CONSTANT)
    Q_PROPERTY(QString result MEMBER result CONSTANT)
    Q_PROPERTY(QColor resultColor MEMBER resultColor CONSTANT)
    Q_PROPERTY(QString motherLabel MEMBER motherLabel CONSTANT)
    Q_PROPERTY(QString childLabel MEMBER childLabel CONSTANT)
    Q_PROPERTY(QVariantList sites MEMBER sites CONSTANT)

public:
    QString warning{}; // of a screening that failed: colour alone does not tell everybody
    QString result{};  // a line for each criterion that failed
    QColor resultColor{};
    QString motherLabel{};
    QString childLabel{};
    QVariantList sites{}; // MeasuredChannel: the right hand, the foot, the difference between them
};
Q_DECLARE_METATYPE(CCHDContent)

struct ZazudavContent {
    Q_GADGET
    Q_PROPERTY(QVariantList minutes MEMBER minutes CONSTANT)
    Q_PROPERTY(QVariantList pulse MEMBER pulse CONSTANT)

public:
    QVariantList minutes{}; // MeasuredValue: "1 - 2 min", and its seconds outside the band
    QVariantList pulse{};   // MeasuredValue: its range and its mean
};
Q_DECLARE_METATYPE(ZazudavContent)
