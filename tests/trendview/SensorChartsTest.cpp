// The charts of regional oximetry and of the position, as a user works with them.
#include "TrendFixture.h"
#include "support/FullRecording.h"
#include "support/Views.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/InfoTypes.h"
#include "trendview/charts/SensorChart.h"

using namespace TrendDBConstants;

namespace {

// The recorded change is 1 in each sample, so a figure of "1 1 1" is the recorded one and anything
// else was recalculated.
TavrekChannel sensor(quint32 key, std::vector<double> rso2)
{
    // Sized before rso2 is moved from below.
    const std::vector<double> ones(rso2.size(), 1);
    return {.key = key,
            .params = {{.infoType = INFOTYPE_RSO2, .samples = std::move(rso2)},
                       {.infoType = INFOTYPE_RSO2_BASE_DELTA, .samples = ones}}};
}

// The means are 60 and 32.5. Four samples are few enough to check the figures by hand.
TavrekDirectory twoSensors()
{
    return {.sessions = {{.on = 4, .patientLabel = QStringLiteral("Doe, John")}},
            .channels = {sensor(TAVREK_KEY_ARBEL_REGOX_A1, {66, 54, 66, 54}),
                         sensor(TAVREK_KEY_ARBEL_REGOX_A2, {35, 30, 35, 30})}};
}

// Two hours with alarms, turns and restricted zones.
TavrekDirectory afterAnOperation()
{
    constexpr quint32 WANTED[] = {TAVREK_KEY_ARBEL_REGOX_A1, TAVREK_KEY_ARBEL_REGOX_A2,
                                  TAVREK_KEY_ARBEL_ORVANE};
    TavrekDirectory monitor = fullRecording({});
    // Keeps the two sensors and the position, and drops the other channels of the full recording.
    std::erase_if(monitor.channels, [&](const TavrekChannel &channel) {
        return std::ranges::find(WANTED, channel.key) == std::end(WANTED);
    });
    return monitor;
}

} // namespace

// Works on a fresh library for each test. Tests of numbers ask the screen's models directly, and
// those that click or look call show() first, which opens the page.
class SensorChartsTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        QLoggingCategory::setFilterRules("overlays.warning=false");
        // Once for the process, before show() loads the first page.
        registerTrendTypes();
    }
    void init()
    {
        begin();
        m_fixture = std::make_unique<TrendFixture>();
    }
    void cleanup()
    {
        // The page goes before the fixture, since it holds a pointer to the fixture's screen.
        m_view.reset();
        m_fixture.reset();
        end();
    }

    void eachSensorHasItsBaselineAndLimit()
    {
        m_fixture->record(twoSensors());
        // A recording alone stores no settings, so there is no row yet.
        QCOMPARE(stored(), QStringList());
        QCOMPARE(figure(0, "Δbase"), "1 1 1");

        SensorSettings &settings = *m_fixture->screen.sensorSettings();
        // Sensors are counted from 1 here, but the rows of the charts from 0: sensor 1 is
        // figure(0, ...).
        settings.setBaseline(1, 60);
        settings.setAreaLimit(1, 50);
        settings.setAreaLimit(2, 98); // beyond what devices allow
        QCOMPARE(stored(), (QStringList{"1: 60, 50", "2: -, 97"}));
        // Against a baseline of 60, a value of 66 is 10 % above and 54 is 10 % below, which gives
        // a mean of 0.
        QCOMPARE(figure(0, "Δbase"), "-10 10 0 recalculated");
        // Neither 66 nor 54 is below the limit of 50, so the area is 0. That differs from the
        // empty text without a limit, at the end of this test.
        QCOMPARE(figure(0, "AUC"), "0");
        // Sensor 2 got a limit but no baseline, so its recorded change stays.
        QCOMPARE(figure(1, "Δbase"), "1 1 1");
        // Counted from the stored limit of 97: 97 - 35 = 62 and 97 - 30 = 67. The sum of 258 is
        // divided by 30 samples a minute, and 8.6 is shown as 9.
        QCOMPARE(figure(1, "AUC"), "9"); // (62 + 67 + 62 + 67) / 30

        settings.removeBaseline(1);
        // Read again from the library, so what follows does not rest on what the screen
        // remembered.
        m_fixture->open();
        QCOMPARE(stored(), (QStringList{"1: -, 50", "2: -, 97"}));
        QCOMPARE(figure(0, "Δbase"), "1 1 1");
        // The limit was the last value of this sensor, and its row goes with it.
        settings.removeAreaLimit(1);
        QCOMPARE(stored(), (QStringList{"2: -, 97"}));
        QCOMPARE(figure(0, "AUC"), "");
    }

    void aBaselineNeedsNoRecordedChange()
    {
        TavrekDirectory monitor = twoSensors();
        // Takes away the recorded change, which sensor() puts last, and leaves the oximetry
        // values.
        for (TavrekChannel &channel : monitor.channels)
            channel.params.pop_back();
        m_fixture->record(monitor);
        QVERIFY(m_fixture->screen.charts()->rows()[0].details.value<SensorDetails>().baseline.isAvailable);
        m_fixture->screen.sensorSettings()->setBaseline(1, 60);
        // The same result as with a recorded change: it is calculated from the oximetry values
        // alone.
        QCOMPARE(figure(0, "Δbase"), "-10 10 0 recalculated");
    }

    void whatCannotBeStoredIsNotShown()
    {
        m_fixture->record(twoSensors());
        // Deleted behind the screen's back. Storing the baseline then fails, which has to give one
        // message and leave the recorded change on show.
        m_fixture->model.library.continuousRepo.deleteContinuousSession(m_fixture->sessionId);
        m_fixture->screen.sensorSettings()->setBaseline(1, 60);
        QCOMPARE(m_fixture->overlays.messages.size(), size_t(1));
        QCOMPARE(figure(0, "Δbase"), "1 1 1");
    }

    void baselineAndLimitAreSetAtTheChart()
    {
        m_fixture->record(afterAnOperation());
        show(ChannelConstants::CHANNEL_REGOX_ID);
        lookAt(*m_view, QStringLiteral("regional oximetry"), {{1920, 1080}, {940, 440}, {1024, 800}});

        click(findFirst("Baseline"));
        QCOMPARE(stored(), QStringList("1: 68, -")); // begins at the mean
        settle(*m_view);
        takePicture(*m_view, QStringLiteral("regional oximetry baseline"));
        // The digits replace the 68 the field began with and are not added to it.
        type("71");
        // Waits, because the value may reach the library only after further events were handled.
        QTRY_COMPARE(stored(), QStringList("1: 71, -"));
        click(findFirst("AUC"));
        type("66");
        QTRY_COMPARE(stored(), QStringList("1: 71, 66"));
        settle(*m_view);
        lookAt(*m_view, QStringLiteral("regional oximetry with limits"),
               {{1920, 1080}, {940, 440}, {1024, 800}});

        // A second click on the same label takes the baseline away again and leaves the limit.
        click(findFirst("Baseline"));
        QCOMPARE(stored(), QStringList("1: -, 66"));
    }

    void restrictedZonesLieBehindTheLine()
    {
        m_fixture->record(afterAnOperation());
        show(ChannelConstants::CHANNEL_ORVANE_ID);
        lookAt(*m_view, QStringLiteral("position"), {{1920, 1080}, {940, 440}, {1024, 800}});
        QVERIFY(!findText(*m_view, "RESTRICTED ZONE: R2"));
        const QQuickItem *chart = findItem(*m_view, [](const QQuickItem *item) {
            return item->inherits("ChartLines") && item->height() > 100; // those of the overview are flat
        });
        // The middle of the chart lies within a restricted zone, and its name appears only with
        // the pointer over it. The point is mapped to the scene because the mouse is moved in
        // coordinates of the window.
        QTest::mouseMove(m_view.get(), chart->mapToScene({chart->width() / 2, 10}).toPoint());
        QTRY_VERIFY(findText(*m_view, "RESTRICTED ZONE: R2"));
        takePicture(*m_view, QStringLiteral("position restricted"));

        QVERIFY(findText(*m_view, "00:58:00")); // on the back, in all
        const double start = m_fixture->screen.timeAxis()->start();
        m_fixture->screen.timeAxis()->show(start, start + 10 * 60'000);
        // Ten minutes at one sample every two seconds are 301 samples with both ends. Each counts
        // for two seconds, which makes 602 seconds.
        QTRY_VERIFY(findText(*m_view, "00:10:02")); // with the samples at both ends
    }

private:
    void show(int channelId)
    {
        m_view = std::make_unique<PageView>();
        QVERIFY(m_view->open("TrendView/TrendDisplayView.qml",
                             {{"trendViewModel", QVariant::fromValue(&m_fixture->screen)}}, {1024, 800}));
        // The screen wants the position in its list of channels and not the id, so the label leads
        // from one to the other.
        const int tab = m_fixture->screen.channelList().indexOf(getChannelLabelForId(channelId));
        m_fixture->screen.setCurrentChannel(tab);
        settle(*m_view);
    }
    void type(const char *value)
    {
        // The field that was just clicked has to be there before the keys arrive, and Return then
        // enters the value.
        settle(*m_view);
        typeText(*m_view, value);
        pressKeys(*m_view, {Qt::Key_Return});
        settle(*m_view);
    }
    // That of the first sensor.
    QQuickItem *findFirst(const char *text) const
    {
        QQuickItem *first = nullptr;
        // Never answers true, so the search goes on, and the first match is kept in the captured
        // variable. It stays null when no item has this text.
        findItem(*m_view, [&](QQuickItem *item) {
            if (!first && item->property("text").toString() == QLatin1String(text))
                first = item;
            return false;
        });
        return first;
    }

    // "sensor: baseline, limit"
    QStringList stored() const
    {
        // A missing value becomes "-", which keeps it apart from a stored 0.
        const auto text = [](std::optional<int> value) {
            return value ? QString::number(*value) : QStringLiteral("-");
        };
        QStringList rows;
        for (const RegOxConfigRow &row :
             m_fixture->model.library.editRepo.getRegOxConfigs(m_fixture->sessionId))
            rows += QStringLiteral("%1: %2, %3")
                        .arg(row.sensor_id)
                        .arg(text(row.base_line_value), text(row.auc_limit_value));
        // Makes the comparison independent of the order in which the library returns the rows.
        rows.sort();
        return rows;
    }
    // "lowest highest mean", as far as there are any.
    QString figure(int row, const char *name) const
    {
        // Also empty when the row has no figure of this name.
        QStringList numbers;
        for (const ChartFigure &figure : m_fixture->screen.charts()->rows()[row].figures) {
            if (figure.name != QString::fromUtf8(name))
                continue;
            // Going through a number removes differences of notation, such as 10.0 and 10. Empty
            // texts are kept here and leave only blanks, which are trimmed at the end, so a figure
            // with a single value reads "9".
            for (const QString &text : {figure.lowest, figure.highest, figure.mean})
                numbers += text.isEmpty() ? text : QString::number(text.toDouble());
            if (figure.isRecalculated)
                numbers += QStringLiteral("recalculated");
        }
        return numbers.join(QLatin1Char(' ')).trimmed();
    }

    std::unique_ptr<TrendFixture> m_fixture;
    std::unique_ptr<PageView> m_view;
};

QTEST_MAIN(SensorChartsTest)
#include "SensorChartsTest.moc"
