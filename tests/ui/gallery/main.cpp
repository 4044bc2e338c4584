// Shows every shared control in every state: nelvar_gallery [picture]. With a name it takes that picture,
// tells what is wrong with it, and ends.
#include "support/Views.h"
#include "ui/ChartLines.h"
#include "ui/TimeAxis.h"
#include "ui/UserInterface.h"

#include <QApplication>
#include <QQmlApplicationEngine>
#include <QQmlContext>
#include <cmath>

namespace {

constexpr qint64 EVENING = 1'772'740'800'000; // of a night of ten hours
constexpr qint64 HOUR = 3'600'000;

// Each kind of series, one above the other.
ChartSeriesList exampleSeries()
{
    // Middle and swing are chosen below so that the kinds do not overlap: the line runs between 75
    // and 95, the dashes between 55 and 65.
    const auto wave = [](double middle, double swing, qint64 periodMs) {
        std::vector<std::vector<Sample>> runs(2); // with a pause after four hours
        for (qint64 ms = 0; ms <= 10 * HOUR; ms += periodMs) {
            const double hours = static_cast<double>(ms) / HOUR;
            // Samples from hour 4 to 4.5, both included, are left out. The comparison then serves
            // as index: false is run 0 before the pause, true is run 1 after it.
            if (hours < 4 || hours > 4.5)
                runs[hours > 4].push_back({EVENING + ms, middle + swing * std::sin(hours * 3)});
        }
        return runs;
    };
    ChartSeries line{.color = 0x03E6FF};
    line.setOwnRuns(wave(85, 10, SAMPLE_PERIOD_MS));
    ChartSeries dashes{.mark = ChartMark::Dashes, .color = 0xFFA500, .width = 2};
    dashes.setOwnRuns(wave(60, 5, HOUR / 10));
    ChartSeries markers{.mark = ChartMark::Markers, .color = 0xFF6969, .width = 8};
    markers.setOwnRuns(wave(45, 5, HOUR / 3));
    ChartSeries upper{.mark = ChartMark::Band, .color = 0x2C492A};
    upper.setOwnRuns(wave(30, 5, HOUR / 3));
    ChartSeries lower = upper;
    lower.setOwnRuns(wave(10, 5, HOUR / 3));
    ChartSeries band = upper;
    band.lowerEdge = lower.runs;
    ChartSeries events{.mark = ChartMark::Uprights, .color = 0xFC51D3, .opacity = 0.6};
    // Of the marks every two hours the one at hour 4 falls into the pause, which leaves 0, 2, 6, 8
    // and 10.
    events.setOwnRuns(wave(0, 0, 2 * HOUR));
    // The band takes its lower edge from the runs of lower, which is not returned itself. The
    // static copy outlives the call.
    static const ChartSeriesList kept{lower}; // its samples
    return {band, line, dashes, markers, events};
}

} // namespace

int main(int argc, char *argv[])
{
    // Qt wants this policy set before the application object exists.
    QGuiApplication::setHighDpiScaleFactorRoundingPolicy(Qt::HighDpiScaleFactorRoundingPolicy::PassThrough);
    const QApplication application(argc, argv);
    addFonts();
    const Complaints complaints;
    // Declared before the engine, so that QML can read it until the engine is destroyed.
    TimeAxis timeAxis(TimeAxis::Clock::Device);
    QQmlApplicationEngine engine;
    prepareForQml(engine);
    timeAxis.setLimits({EVENING, EVENING + 10 * HOUR});
    // Hours 2 to 7 are in sight: the pause at hour 4 shows, and there is room to move either way.
    timeAxis.show(timeAxis.start() + 2 * HOUR, timeAxis.start() + 7 * HOUR);
    engine.rootContext()->setContextProperty(QStringLiteral("timeAxis"), &timeAxis);
    engine.rootContext()->setContextProperty(QStringLiteral("exampleSeries"),
                                             QVariant::fromValue(exampleSeries()));
    // Sections are found by their file names, so a new one needs no change here. They are handed
    // over before load(), which creates the root object with its initial properties.
    const QStringList sections =
        QDir(QStringLiteral(":/Gallery")).entryList({QStringLiteral("*Section.qml")});
    engine.setInitialProperties({{QStringLiteral("sections"), sections}});
    engine.load(QStringLiteral("qrc:/Gallery/Gallery.qml"));
    // load() returns nothing; a failure shows only in the missing root object.
    if (engine.rootObjects().isEmpty())
        return 1;
    if (argc == 1)
        return QApplication::exec();

    auto *window = qobject_cast<QQuickWindow *>(engine.rootObjects().constFirst());
    // A window that is not exposed yet may have drawn nothing to take a picture of.
    if (!QTest::qWaitForWindowExposed(window))
        return 1;
    takePicture(*window, QString::fromLocal8Bit(argv[1]));
    const QStringList clipped = clippedTexts(*window);
    for (const QString &text : clipped)
        qWarning("Clipped: %s", qPrintable(text));
    // The exit code lets a script tell a picture with complaints from one without.
    return Complaints::texts().isEmpty() ? 0 : 1;
}
