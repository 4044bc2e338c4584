/*
 * Checks which events a trend offers for reports and which channels may be shown or reported,
 * given the events it declares. The helper declares builds such a declaration from channel keys
 * and info types, and generic turns event members into the kinds that a report asks for. Both
 * tests are driven by tables and then repeat their question for a QZ trend, where the outcome no
 * longer depends on declared events.
 */
#include "model/ChannelValidators.h"
#include "trend/InfoTypeLookup.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"

#include <QtTest>

using namespace ChannelConstants;
using namespace TrendDBConstants;
using enum EventMember;

using InfoTypes = std::vector<quint32>;
using Kinds = std::vector<EventMember>; // generic ones
Q_DECLARE_METATYPE(InfoTypes)
Q_DECLARE_METATYPE(Kinds)

namespace {

// A key with an empty list leaves no entry at all, because the map is touched only inside the
// inner loop. "position, nothing" therefore stands for a channel that the trend does not declare.
DeclaredEvents declares(std::initializer_list<std::pair<quint32, InfoTypes>> channels)
{
    DeclaredEvents events;
    for (const auto &[key, infoTypes] : channels) {
        for (const quint32 infoType : infoTypes)
            events.channels[key].channelEventInfoList.push_back({infoType});
    }
    return events;
}

// Keeps the order and turns an empty list into an empty one, which means no restriction to
// reportableKinds and no requirement to a report.
std::vector<EventKind> generic(const Kinds &kinds)
{
    std::vector<EventKind> result;
    for (const EventMember kind : kinds)
        result.push_back(eventKind(EventFamily::Generic, kind));
    return result;
}

} // namespace

class DeclaredEventsTest : public QObject {
    Q_OBJECT

private slots:
    void reportsOfferWhatTheTrendDeclares_data()
    {
        QTest::addColumn<int>("channel");
        QTest::addColumn<Kinds>("filter");
        QTest::addColumn<QString>("offered");
        // The low alarms of SpO2 and PR come from two keys of the same channel and still give a
        // single "Alarm Low". The order offered is not that of the declaration, where the trend
        // alarm comes first.
        QTest::newRow("alarms of all parameters are one choice")
            << CHANNEL_TANDEL_ID << Kinds{} << "Alarm Low, Sorrit Trending Down, Manual Event";
        // Offered is what is both asked for and declared: no high alarm is declared for this
        // channel, and Manual Event is not in the filter.
        QTest::newRow("restricted") << CHANNEL_TANDEL_ID << Kinds{ALARM_LOW, ALARM_HIGH} << "Alarm Low";
        // The settings event is declared for this channel, but users are not offered it.
        QTest::newRow("settings are hidden") << CHANNEL_ORVANE_ID << Kinds{} << "Fall Detected, Manual Event";
        // The high alarm comes from the NIBP key and the low one from the temperature key.
        QTest::newRow("combined channel")
            << CHANNEL_NIBPTEMP_ID << Kinds{} << "Alarm Low, Alarm High, Manual Event";
        // Manual events need no declaration, so they remain even for a channel that the trend
        // lacks.
        QTest::newRow("not recorded") << CHANNEL_ECG_ID << Kinds{} << "Manual Event";
    }
    void reportsOfferWhatTheTrendDeclares()
    {
        QFETCH(int, channel);
        QFETCH(Kinds, filter);
        constexpr quint32 UNKNOWN_TO_THE_CATALOGUE = 0xA5;
        DeclaredEvents events = declares(
            {{TAVREK_KEY_CORVIN_4_TANDEL,
              {INFOTYPE_EVENT_QUALIFIED_ALARM_SORRIT_TRENDING_DOWN, INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO}},
             {TAVREK_KEY_CORVIN_4_TANDEL_OPTICAL,
              {INFOTYPE_EVENT_QUALIFIED_ALARM_PR_LO, UNKNOWN_TO_THE_CATALOGUE}},
             {TAVREK_KEY_ARBEL_ORVANE,
              {INFOTYPE_EVENT_ORVANE_SETTINGS, INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_FALLDETECTED}},
             {TAVREK_KEY_ARBEL_NIBP, {INFOTYPE_EVENT_QUALIFIED_ALARM_NIBP_SYSTOLIC_HI}},
             {TAVREK_KEY_ARBEL_TEMPERATURE, {INFOTYPE_EVENT_QUALIFIED_ALARM_TEMPERATURE_LO}}});
        // The trend itself gives this type a name, yet it must not turn up among the choices,
        // because the catalogue does not know it.
        events.infoTypes[UNKNOWN_TO_THE_CATALOGUE] = QStringLiteral("NEWS");

        // Captures events by reference, so the call after the reassignment below sees the QZ
        // trend.
        const auto labels = [&] {
            QStringList texts;
            for (const auto &kind : events.reportableKinds(channel, generic(filter)))
                texts << kind.label;
            return texts.join(QStringLiteral(", "));
        };
        QTEST(labels(), "offered");

        // Nothing is declared here, yet the same fixed choice is expected for each channel of the
        // rows without a filter.
        events = {.trendProtocol = TrendProtocol::QZ, .channels = {}, .infoTypes = {}};
        if (filter.empty())
            QCOMPARE(labels(),
                     QStringLiteral("Low Confidence, Invalid, Alarm Low, Alarm High, Manual Event"));
    }

    void channelsNeedTheirEvents_data()
    {
        QTest::addColumn<quint32>("key");
        QTest::addColumn<InfoTypes>("declared");
        QTest::addColumn<Kinds>("required");
        QTest::addColumn<bool>("requiresAll");
        QTest::addColumn<bool>("isShown");
        QTest::addColumn<bool>("isReported");

        // The presentation has to stay first, since the row "presentation alone" takes it with
        // front().
        const InfoTypes legacy = {INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION,
                                  INFOTYPE_EVENT_QUALIFIED_ALARM_EX1_ORVANE_TURN_DUE,
                                  INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_LEFT_BODY_ANGLE_RESTRICTED,
                                  INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_RIGHT_BODY_ANGLE_RESTRICTED,
                                  INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_SUPINE_BODY_ANGLE_RESTRICTED,
                                  INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_FALLDETECTED,
                                  INFOTYPE_EVENT_ORVANE_EXC1_STANDBY,
                                  INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_SENSOROFF};
        // Has settings, restricted zones and one alarm for zones, where the legacy list has three
        // alarms for single body angles.
        const InfoTypes revision2 = {INFOTYPE_EVENT_ORVANE_MONITOR_PRESENTATION,
                                     INFOTYPE_EVENT_ORVANE_SETTINGS,
                                     INFOTYPE_EVENT_ORVANE_RESTRICTED_ZONES,
                                     INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_ZONE_RESTRICTED,
                                     INFOTYPE_EVENT_QUALIFIED_ALARM_EX1_ORVANE_TURN_DUE,
                                     INFOTYPE_EVENT_ORVANE_EXC1_TURN_DUE,
                                     INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_FALLDETECTED,
                                     INFOTYPE_EVENT_ORVANE_EXC1_STANDBY,
                                     INFOTYPE_EVENT_QUALIFIED_ALARM_ORVANE_EXC1_SENSOROFF};
        // Declaring zones without settings fits neither list. Although it contains the whole
        // legacy list, the channel is then not even shown.
        InfoTypes zonesWithoutSettings = legacy;
        zonesWithoutSettings.push_back(INFOTYPE_EVENT_ORVANE_RESTRICTED_ZONES);
        // Position is judged by its own info types, so these rows pass no requirement of the
        // report.
        const auto position = [](const char *name, const InfoTypes &declared, bool isShown, bool isReported) {
            // A table cell must have exactly the type of its column, hence the cast of the key.
            QTest::newRow(name) << quint32(TAVREK_KEY_ARBEL_ORVANE) << declared << Kinds{} << false << isShown
                                << isReported;
        };
        position("position, legacy", legacy, true, true);
        position("position, revision 2", revision2, true, true);
        // Enough to draw the channel, but a report needs the alarms as well.
        position("position, presentation alone", {legacy.front()}, true, false);
        position("position, zones without settings", zonesWithoutSettings, false, false);
        position("position, nothing", {}, false, false);

        // Declares a low alarm and nothing else, so each row differs only in its key and in what
        // the report requires. Such a channel is always expected to be shown.
        const auto other = [](const char *name, quint32 key, const Kinds &required, bool requiresAll,
                              bool isReported) {
            QTest::newRow(name) << key << InfoTypes{INFOTYPE_EVENT_QUALIFIED_ALARM_SPO2_LO} << required
                                << requiresAll << true << isReported;
        };
        // Without requiresAll one match is enough, so the low alarm satisfies a request for high
        // or low; the next row asks for both and fails.
        other("one of two", TAVREK_KEY_CORVIN_4_TANDEL, {ALARM_HIGH, ALARM_LOW}, false, true);
        other("one where both are needed", TAVREK_KEY_CORVIN_4_TANDEL, {ALARM_HIGH, ALARM_LOW}, true, false);
        other("another one", TAVREK_KEY_CORVIN_4_TANDEL, {ALARM_HIGH}, false, false);
        other("nothing is needed", TAVREK_KEY_CORVIN_4_TANDEL, {}, false, true);
        // The required high alarm is missing here too, but for temperature the requirement is not
        // applied.
        other("temperature needs nothing", TAVREK_KEY_ARBEL_TEMPERATURE, {ALARM_HIGH}, true, true);
    }
    void channelsNeedTheirEvents()
    {
        QFETCH(quint32, key);
        QFETCH(InfoTypes, declared);
        QFETCH(Kinds, required);
        QFETCH(bool, requiresAll);
        // The optional is dereferenced unchecked, so each key in the table must be one that the
        // lookup knows.
        const int channel = *getChannelIdFromInfoType(key);
        const ReportRequirement report{generic(required), requiresAll};
        DeclaredEvents events = declares({{key, declared}});
        QTEST(validateChannelForTrend(channel, events), "isShown");
        QTEST(validateChannelForReport(channel, events, report), "isReported");
        // The same declaration now counts as a QZ trend, and the report must accept even the
        // channels that it has just refused.
        events.trendProtocol = TrendProtocol::QZ;
        QVERIFY(validateChannelForReport(channel, events, report));
    }
};

QTEST_GUILESS_MAIN(DeclaredEventsTest)
#include "DeclaredEventsTest.moc"
