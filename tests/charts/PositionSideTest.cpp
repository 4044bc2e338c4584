#include "charts/PositionSide.h"
#include "trend/catalogue/Channels.h"

#include <QtTest>

class PositionSideTest : public QObject {
    Q_OBJECT

private slots:
    void anglesAndPlacesHaveTheSameSide_data()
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
    void anglesAndPlacesHaveTheSameSide()
    {
        QFETCH(double, angle);
        QFETCH(int, supineWidth);
        OrvaneSetting setting{};
        setting.supineWidth = supineWidth;
        QTEST(label(sideOf(angle, PositionScale::Degrees, &setting)), "side");

        const PositionParameter sensor(
            *findSpec(ChannelConstants::CHANNEL_ORVANE_UUID, OrvaneConstants::ARF_UUID));
        const std::vector<Sample> samples{{0, angle}};
        const double place = sensor.calculatedPoints({samples})[0].value;
        QTEST(label(sideOf(place, PositionScale::Chart, &setting)), "side");
        if (supineWidth == Orvane::SUPINE_WIDTH)
            QTEST(label(sideOf(place, PositionScale::Chart)), "side");
    }
};

QTEST_GUILESS_MAIN(PositionSideTest)
#include "PositionSideTest.moc"
