// What lies at the edges of a plot is drawn whole.
#include "support/Views.h"
#include "ui/ChartLines.h"
#include "ui/TimeAxis.h"

#include <QQmlContext>
#include <QQmlEngine>

class PlotLinesTest : public ViewTest {
    Q_OBJECT

private slots:
    void init() { begin(); }
    void cleanup() { end(); }

    void dotsAtTheEdgesAreWhole()
    {
        TimeAxis axis;
        axis.setLimits({0, 100'000});
        // White dots, 10 wide, at both limits and in the middle. The plot spans x 40 to 192 (32
        // for the values and 8 of room on the left, 8 on the right) and y 8 to 112, so the dots
        // are centred on (40, 8), (116, 60) and (192, 112).
        const ChartSeriesList dots{
            seriesOf(ChartMark::Markers, 0xFFFFFF, 10, {{{0, 100}, {50'000, 50}, {100'000, 0}}})};
        ControlView view({200, 120});
        QVERIFY(view.open());
        view.rootContext()->setContextProperty(QStringLiteral("timeAxis"), &axis);
        view.rootContext()->setContextProperty(QStringLiteral("dots"), QVariant::fromValue(dots));
        view.show(QStringLiteral("import Charts 1.0\n"
                                 "Rectangle {\n"
                                 "    width: 200; height: 120; color: 'black'\n"
                                 "    Item {\n"
                                 "        y: 8; height: 104\n"
                                 "        PlotLines {\n"
                                 "            plotScale: PlotScale {\n"
                                 "                axis: timeAxis; width: 200; valuesWidth: 32; room: 8\n"
                                 "            }\n"
                                 "            lowest: 0; highest: 100; series: dots\n"
                                 "        }\n"
                                 "    }\n"
                                 "}"));
        settle(view);
        const QImage image = view.grabWindow();
        // Adds up the grey of 12 by 12 pixels in units of one white pixel. Even around the outer
        // dots this square stays inside the picture of 200 by 120.
        const auto light = [&image](QPoint middle) {
            int sum = 0;
            for (int x = -6; x < 6; ++x) {
                for (int y = -6; y < 6; ++y)
                    sum += qGray(image.pixel(middle + QPoint(x, y)));
            }
            return sum / 255;
        };
        // The middle dot touches no edge and so is the measure for the others. A circle 10 wide
        // covers 25 pi = 78.5 pixels; the bound keeps three equally missing dots from passing.
        const int whole = light({116, 60});
        QVERIFY(whole > 70); // of 78.5 pixels
        QCOMPARE(light({40, 8}), whole);
        QCOMPARE(light({192, 112}), whole);
    }
};

QTEST_MAIN(PlotLinesTest)
#include "PlotLinesTest.moc"
