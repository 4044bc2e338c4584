/*
 * Checks how sideOf turns an angle into left, supine or right by the supine width of a setting.
 * The rows lie on and just beyond the borders of several widths, and the test compares the label
 * of the result.
 */
#include "charts/PositionSide.h"

#include <QtTest>

class PositionSideTest : public QObject {
    Q_OBJECT

private slots:
    void anglesHaveASide_data()
    {
        QTest::addColumn<double>("angle");
        QTest::addColumn<int>("supineWidth");
        QTest::addColumn<QString>("side");
        const auto row = [](double angle, int supineWidth, const char *side) {
            QTest::addRow("%g of %d", angle, supineWidth) << angle << supineWidth << side;
        };
        row(-170, 20, "LEFT");
        row(-45, 20, "LEFT");
        row(-20.5, 20, "LEFT");
        // Both borders still belong to the back: -20 and 20 are supine at a width of 20, -20.5 and
        // 20.5 are not.
        row(-20, 20, "SUPINE");
        row(20, 20, "SUPINE");
        row(20.5, 20, "RIGHT");
        row(46, 20, "RIGHT");
        row(60, 20, "RIGHT");
        row(-25, 30, "SUPINE");
        row(25, 30, "SUPINE");
        row(31, 30, "RIGHT");
        row(60, 45, "RIGHT");
    }
    void anglesHaveASide()
    {
        QFETCH(double, angle);
        QFETCH(int, supineWidth);
        OrvaneSetting setting{};
        setting.supineWidth = supineWidth;
        QTEST(label(sideOf(angle, &setting)), "side");
        // Without a setting the default width applies, so the rows of that width must give the
        // same side both ways.
        if (supineWidth == Orvane::SUPINE_WIDTH)
            QTEST(label(sideOf(angle)), "side");
    }
};

QTEST_GUILESS_MAIN(PositionSideTest)
#include "PositionSideTest.moc"
