// One chart of a channel's tab: a parameter, or several that are read together.
#pragma once

#include "charts/ChartSeries.h"
#include "charts/ValueRange.h"
#include "trendview/ShownRecording.h"

namespace ChartKind {
Q_NAMESPACE
enum class Enum {
    Single,
    GasPair,            // the expired and the inspired value of a gas
    BloodPressure,      // SYS, DIA, MAP
    EarlyWarningScore,  // the score and its risk
    RegionalOximetry,   // rSO₂ of a sensor and what is derived from it
    HaemoglobinIndices, // of a sensor
    Position
};
Q_ENUM_NS(Enum)
} // namespace ChartKind
using ChartKindEnum = ChartKind::Enum;

// Points into the loaded trend.
struct Chart {
    ChartKindEnum kind;
    int channelId; // the channel on screen, which may have taken over the parameters of others
    // Never empty. The first one gives the chart its name, unit, colour and Y range.
    std::vector<const Parameter *> members;
    const RegOxSensor *sensor = nullptr; // of regional oximetry

    const Parameter &main() const { return *members.front(); }
    QString name() const; // without a unit: "SpO₂", "SYS/DIA MAP"
};
std::vector<Chart> chartsOf(const Channel &channel);

// What is said of one member beside the chart.
struct ChartFigure {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name CONSTANT)
    Q_PROPERTY(QString unit MEMBER unit CONSTANT)
    Q_PROPERTY(QString color MEMBER color CONSTANT)
    Q_PROPERTY(QString range MEMBER range CONSTANT)
    Q_PROPERTY(QString lowest MEMBER lowest CONSTANT)
    Q_PROPERTY(QString highest MEMBER highest CONSTANT)
    Q_PROPERTY(QString mean MEMBER mean CONSTANT)
    Q_PROPERTY(QString total MEMBER total CONSTANT)
    Q_PROPERTY(bool isLarge MEMBER isLarge CONSTANT)
    Q_PROPERTY(bool isRecalculated MEMBER isRecalculated CONSTANT)

public:
    QString name{};
    QString unit{};
    QString color{};
    QString range{};  // "88-99"; empty where there is none
    QString lowest{}; // the same in two parts
    QString highest{};
    QString mean{};
    QString total{}; // of a side of the body: how long the patient lay there; the mean is that of one time
    bool isLarge = false;
    bool isRecalculated = false; // against a baseline that the user set
};
Q_DECLARE_METATYPE(ChartFigure)

// Everything that differs between the kinds of charts. Each kind has a file of its own.
struct ChartFunctions {
    ChartSeriesList (*series)(const Chart &chart, const ShownRecording &recording, ValueRange range);
    std::vector<ChartFigure> (*figures)(const Chart &chart, const ShownRecording &recording);
    // A line for each member at a time: "97 SpO₂ %". Dashes where nothing was recorded: one for blood
    // pressure, else two.
    QStringList (*valuesAt)(const Chart &chart, const ShownRecording &recording, qint64 ms);
    // What only the views of this kind read.
    QVariant (*details)(const Chart &chart, const ShownRecording &recording) = nullptr;
    // The whole recording in small, where `series` holds only what is in sight.
    ChartSeriesList (*overview)(const Chart &chart, const ShownRecording &recording) = nullptr;
};
const ChartFunctions &functionsOf(ChartKindEnum kind);

namespace SingleChart {
extern const ChartFunctions FUNCTIONS;
}
namespace GasPairChart {
extern const ChartFunctions FUNCTIONS;
}
namespace BloodPressureChart {
extern const ChartFunctions FUNCTIONS;
}
namespace ScoreChart {
extern const ChartFunctions FUNCTIONS;
}
namespace RegionalOximetryChart {
extern const ChartFunctions FUNCTIONS;
}
namespace HaemoglobinChart {
extern const ChartFunctions FUNCTIONS;
}
namespace PositionChart {
extern const ChartFunctions FUNCTIONS;
}
