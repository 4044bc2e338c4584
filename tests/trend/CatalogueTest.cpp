/*
 * Checks that the table of trend parameters agrees with itself: ids, channels, ranges, colours and
 * labels. Some tests walk the rows that channelParams() gives for a run of channel ids, others
 * look up chosen ids and compare them with fixed values. Where a slot has a twin ending in _data,
 * Qt Test calls the twin first to fill a table and then runs the slot once for each row. Optional
 * results become -1 in these tables, so that an int column can also say "none". The tests share no
 * state and can run in any order.
 */
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/RegOxCatalogue.h"

#include <QtTest>
#include <algorithm>
#include <limits>
#include <set>

using namespace ChannelConstants;

class CatalogueTest : public QObject {
    Q_OBJECT

private slots:
    // Goes through whole numbers and not a list of channels, so channelParams() has to answer with
    // an empty list for numbers in between that are no channel.
    void everyParameterHasAnIdOfItsOwnAndLeadsToItsChannel()
    {
        std::set<int> ids;
        for (int channel = CHANNEL_SYSTEM_ID; channel <= CHANNEL_ZRA_MAX_ID; ++channel) {
            // The system channel, the custom one and those of the connectivity devices have no
            // rows of their own. As the check compares two bools, rows that turn up there fail as
            // well as rows that are missing elsewhere.
            const bool hasCatalogue = isChannelId(channel) && channel != CHANNEL_SYSTEM_ID &&
                                      channel != CHANNEL_CUSTOM_ID && !isZraChannelId(channel);
            QCOMPARE(!channelParams(channel).empty(), hasCatalogue);
            for (const ParamSpec &spec : channelParams(channel)) {
                const bool isCombined = channel == CHANNEL_NIBPTEMP_ID; // has the parameters of two others
                // For the combined channel the insertion is skipped, so its borrowed rows don't
                // count as duplicates, whichever channel comes first in the walk. Elsewhere
                // insert() reports an id that is already in the set, and the test fails with the
                // label of the second row.
                QVERIFY2(isCombined || ids.insert(spec.id).second, spec.label);
                QVERIFY2(!isChannelId(spec.id), spec.label);
                QVERIFY2(isCombined || spec.channelId == channel, spec.label);
                // Compares addresses: the lookup has to return the very row of this channel's
                // list, not an equal one from another channel.
                QCOMPARE(findSpec(channel, spec.id), &spec);
                // In the combined channel a row may bear the id of another channel, and its
                // parameter id then has to lead to that one.
                QCOMPARE(getChannelIdForParamId(spec.id), std::optional(spec.channelId));
            }
        }
    }

    void rangesAndDecimalsMakeSense()
    {
        for (int channel = CHANNEL_SYSTEM_ID; channel <= CHANNEL_ORVANE_ID; ++channel) {
            for (const ParamSpec &spec : channelParams(channel)) {
                if (spec.id == TandelConstants::ZORB_LOA_ID)
                    continue; // its range comes with each spot check
                // Equal limits fail too, so a range always has some width.
                QVERIFY2(spec.smallestPossibleValue < spec.largestPossibleValue, spec.label);
                QVERIFY2(spec.trendViewMin < spec.trendViewMax, spec.label);
                QVERIFY2(spec.decimals >= 0 && spec.decimals <= 3, spec.label);
                // Colours are plain RGB, so the upper eight bits have to be zero: 0xFFFFFF passes,
                // 0xFF000000 doesn't.
                QVERIFY2(spec.color <= 0xFFFFFF, spec.label);
            }
        }
    }

    // The order index is a fact of its own: for 308 it equals the id, while 827 has 8 and 750 has
    // 13.
    void rowsKeepTheirPeculiarities_data()
    {
        QTest::addColumn<int>("id");
        QTest::addColumn<QString>("label");
        QTest::addColumn<int>("orderIndex");
        QTest::addColumn<quint32>("color");
        QTest::addColumn<QString>("unit");
        QTest::addColumn<double>("trendViewMax");

        const auto row = [](const char *label, int id, int orderIndex, quint32 color, const char *unit,
                            double trendViewMax) {
            // The values have to follow the order and types of the columns above. The typed
            // parameters of the lambda see to the latter: 120 becomes a double, where a streamed
            // int would not fit the last column. The id also names the row, so a failure is
            // reported as 827, for example.
            QTest::addRow("%d", id) << id << QString::fromUtf8(label) << orderIndex << color
                                    << QString::fromUtf8(unit) << trendViewMax;
        };
        row("AGG RR", 113, 104, 0xFFFFFF, "rpm", 120);
        row("SR", 201, 12, 0xFFD52E, "%", 100);
        row("FiAA1", 308, 308, 0xA6A6A6, "%", 25);
        row("FiAA₂", 320, 320, 0xA6A6A6, "%", 25);
        row("RR", 321, 321, 0x27AFE1, "bpm", 150);
        row("MAC", 322, 322, 0xFFFFFF, "", 56.2);
        row("TempF", 602, 602, 0xF26522, "°F", 110);
        row("Δbase", 827, 8, 0x93E800, "%", 100);
        row("ΔcHbi", 750, 13, 0xAA34AB, "", 99.9);
        row("PR", 703, 703, 0x0ECC00, "bpm", 220);
        row("Position", 1100, 1100, 0xFFFFFF, "", 100);
    }
    void rowsKeepTheirPeculiarities()
    {
        QFETCH(int, id);
        // value() throws for an id without a channel, so this table can only hold ids that have
        // one.
        const ParamSpec *spec = findSpec(getChannelIdForParamId(id).value(), id);
        QVERIFY(spec);
        QTEST(QString::fromUtf8(spec->label), "label");
        QTEST(spec->orderIndex, "orderIndex");
        QTEST(spec->color, "color");
        QTEST(label(spec->unit), "unit");
        QTEST(spec->trendViewMax, "trendViewMax");
    }

    // Connectivity devices have one parameter id per channel: 50000 leads to channel 50 and 50020
    // to 70, which is 50 + 20. Both ends are tested together with the first number beyond. Ids of
    // pods and sensors have a channel too, but the id of a channel itself has none.
    void otherIdsHaveAnOwnerOrNone_data()
    {
        QTest::addColumn<int>("id");
        QTest::addColumn<int>("channel");
        QTest::newRow("pod") << 401 << CHANNEL_REGOX_ID;
        QTest::newRow("sensor") << 413 << CHANNEL_REGOX_ID;
        QTest::newRow("first connectivity device") << 50000 << 50;
        QTest::newRow("last connectivity device") << 50020 << 70;
        QTest::newRow("beyond the connectivity devices") << 50021 << -1;
        QTest::newRow("code of a manual parameter") << 61450 << -1;
        QTest::newRow("gap between gases") << 302 << -1;
        QTest::newRow("gap between sensors") << 620 << -1;
        QTest::newRow("channel") << 1 << -1;
        QTest::newRow("smallest number") << std::numeric_limits<int>::min() << -1;
    }
    void otherIdsHaveAnOwnerOrNone()
    {
        QFETCH(int, id);
        QTEST(getChannelIdForParamId(id).value_or(-1), "channel");
    }

    void channelsHaveLabels()
    {
        QCOMPARE(getChannelLabelForId(CHANNEL_REGOX_ID), QStringLiteral("Kx"));
        QCOMPARE(getChannelLabelForId(52), QStringLiteral("Ostrana Pondera"));
        // The system channel is a channel, as the checks below confirm, yet it has no label. A
        // number that is no channel gives the same empty text.
        QCOMPARE(getChannelLabelForId(CHANNEL_SYSTEM_ID), QString());
        QCOMPARE(getChannelLabelForId(CHANNEL_ZRA_BASE_ID - 1), QString());
        QVERIFY(isChannelId(CHANNEL_SYSTEM_ID) && isChannelId(CHANNEL_ZRA_MAX_ID));
        QVERIFY(!isChannelId(CHANNEL_ZRA_BASE_ID - 1) && !isChannelId(CHANNEL_ZRA_MAX_ID + 1));
    }

    // Sensors 1 and 2 belong to pod 400, sensors 3 and 4 to pod 401, and the sensor id is 409 plus
    // the number: sensor 3 has 412. 700 lies between ids that do belong here, 637 and 730, so a
    // check of the outer limits alone would not pass.
    void regionalOximetryIdsTellKindSensorAndPod_data()
    {
        QTest::addColumn<int>("id");
        QTest::addColumn<int>("kind");
        QTest::addColumn<int>("sensorNumber");
        QTest::addColumn<int>("sensorId");
        QTest::addColumn<int>("podId");
        QTest::newRow("rSO2 of sensor 1") << 520 << int(RegOxKind::RSO2) << 1 << 410 << 400;
        QTest::newRow("SpO2 of sensor 2") << 637 << int(RegOxKind::SPO2) << 2 << 411 << 400;
        QTest::newRow("area of sensor 3") << 730 << int(RegOxKind::AUL) << 3 << 412 << 401;
        QTest::newRow("HHb of sensor 4") << 859 << int(RegOxKind::DELTA_HHB) << 4 << 413 << 401;
        // The id of a sensor leads on to its pod only. It is no parameter, so kind, sensor number
        // and sensor id stay absent.
        QTest::newRow("sensor") << 411 << -1 << -1 << -1 << 400;
        QTest::newRow("pod") << 400 << -1 << -1 << -1 << -1;
        QTest::newRow("blood pressure") << 700 << -1 << -1 << -1 << -1;
        QTest::newRow("after the last") << 863 << -1 << -1 << -1 << -1;
    }
    void regionalOximetryIdsTellKindSensorAndPod()
    {
        QFETCH(int, id);
        const std::optional<RegOxKind> kind = regOxKind(id);
        QTEST(kind ? int(*kind) : -1, "kind");
        QTEST(getSensorIndexForParamId(id).value_or(-1), "sensorNumber");
        QTEST(getSensorIdForParamId(id).value_or(-1), "sensorId");
        QTEST(getPodIdForParamId(id).value_or(-1), "podId");
    }

    void reportsSelectAKindAtAllSensorsByItsLabel()
    {
        // The ids of one kind are 101 apart from sensor to sensor: 524 + 3 × 101 = 827. The second
        // label selects nothing, although the sensors have an SpO₂ as well.
        QCOMPARE(getParamIdsFromLabel(QStringLiteral("Δbase")), (std::vector{524, 625, 726, 827}));
        QCOMPARE(getParamIdsFromLabel(QStringLiteral("SpO₂")), std::vector<int>());
    }

    void everyGasParameterIsInOneGroupWithItsPartner()
    {
        std::vector<int> grouped;
        const auto labelOf = [](int id) {
            return QString::fromUtf8(findSpec(CHANNEL_CAPNOGRAPHY_ID, id)->label);
        };
        for (const auto &[lower, higher, label] : CapnographyConstants::CAPNO_GROUP_LIST) {
            grouped.push_back(lower);
            if (!higher)
                continue;
            grouped.push_back(*higher);
            // Without their first two letters the labels of partners have to be the same, as "AA₂"
            // is what remains of "FiAA₂".
            QCOMPARE(labelOf(lower).mid(2), labelOf(*higher).mid(2));
            const QString pair = QString::fromUtf8(label);
            QVERIFY(pair.contains(labelOf(lower)) && pair.contains(labelOf(*higher)));
        }
        std::sort(grouped.begin(), grouped.end());
        std::vector<int> all;
        for (const ParamSpec &spec : channelParams(CHANNEL_CAPNOGRAPHY_ID))
            all.push_back(spec.id);
        // Only the grouped ids were sorted. The comparison thus fails if an id is missing, is in
        // two groups, or if the channel doesn't list its parameters by ascending id.
        QCOMPARE(grouped, all);
    }
};

QTEST_GUILESS_MAIN(CatalogueTest)
#include "CatalogueTest.moc"
