// The selection of reports as a user sees it.
#include "ChoicesFixture.h"
#include "reports/preview/ReportsViewModel.h"
#include "reports/preview/SpotCheckChoices.h"
#include "support/Views.h"
#include "trend/catalogue/Channels.h"

using namespace ChannelConstants;
using enum ReportTypeEnum;

// Each test opens a page with choose() or show(), finds controls by the name a screen reader would
// speak, and operates them with mouse and keys. Most then compare what the page shows with the
// state of the panel or choices behind it. The page works on the choices directly, so it has to be
// closed before they are destroyed.
class ReportSelectionViewTest : public ViewTest {
    Q_OBJECT

private slots:
    // Runs once, before the first page is loaded.
    void initTestCase() { registerReportTypes(); }
    void init() { begin(); }
    void cleanup()
    {
        // Closes the page while the choices it shows still exist; the next choose() replaces them.
        m_view.reset();
        end();
    }

    // Goes through the tabs, opens whatever can be opened and looks at each tab in two window
    // sizes.
    void everyPanelOpens()
    {
        choose(fullRecording({}));
        const QVariantList tabs = m_fixture->choices->tabs();
        for (int tab = 0; tab < tabs.size(); ++tab) {
            m_view->rootObject()->setProperty("current", tab);
            settle(*m_view);
            forEachVisibleItem(m_view->contentItem(), [](QQuickItem *item) {
                // Only items that declare isOpen qualify; on others setProperty() would merely add
                // a dynamic property.
                if (item->property("isOpen").isValid())
                    item->setProperty("isOpen", true);
            });
            // The opened panels need another layout before the look.
            settle(*m_view);
            const QString label = tabs[tab].toMap()["label"].toString();
            lookAt(*m_view, QStringLiteral("reports %1").arg(label), {{1000, 1790}, {1346, 608}});
        }
    }

    void whatARecordingCannotTellIsDim()
    {
        choose(nightWithoutArtifacts());
        QVERIFY(findText(*m_view, "(Disabled due to missing Trend event data required by this report)"));
        click(findText(*m_view, "Oximetry"));
        lookAt(*m_view, "reports of a night", {{1000, 930}});
        // The click must not open the disabled panel, so none of its content may be found.
        QVERIFY(!findText(*m_view, "Desaturation:"));
    }

    // Follows a change both ways between page and panel, and by mouse as well as by keyboard.
    void choicesShowWhatTheReportSays()
    {
        choose(fullRecording({}));
        ReportPanel &report = m_fixture->panel(CHANNEL_TANDEL_ID, PERCENTTIMES);
        click(findText(*m_view, "% times"));
        settle(*m_view);
        click(named("Generate % times"));
        QVERIFY(report.reportEnabled());
        QVERIFY(findText(*m_view, "1 Reports"));

        QQuickItem *histogram = named("Histogram");
        click(histogram);
        QVERIFY(!histogram->property("checked").toBool());
        // Tab moves from Histogram to Table and Space unticks it, which shows that both the order
        // of focus and the keys work.
        QTest::keyClick(m_view.get(), Qt::Key_Tab);
        QTest::keyClick(m_view.get(), Qt::Key_Space);
        QVERIFY(!named("Table")->property("checked").toBool());
        QVERIFY(named("Table")->hasActiveFocus());
        QVERIFY(!report.reportEnabled()); // nothing is left of it
        QVERIFY(!named("Generate % times")->property("checked").toBool());
        // Enabling the report again brings its contents back, since with none of them ticked it
        // could not stay on.
        click(named("Generate % times"));
        QVERIFY(histogram->property("checked").toBool());
    }

    // The Comprehensive configuration from allReports() carries no options. Its switch therefore
    // stays off until a sensor, a parameter and a content have been ticked.
    void withoutDefaultsSomethingHasToBeChosenFirst()
    {
        choose(fullRecording({}));
        ReportPanel &report = m_fixture->panel(CHANNEL_REGOX_ID, COMPREHENSIVE);
        m_view->rootObject()->setProperty("current", 2);
        settle(*m_view);
        click(named("Generate Comprehensive"));
        settle(*m_view);
        QVERIFY(!report.reportEnabled());
        for (const char *option : {"Pod 1 - Sensor 1", "rSO₂", "Show trend graph"})
            click(named(option));
        click(named("Generate Comprehensive"));
        QVERIFY(report.reportEnabled());
    }

    void oneRuleOrTheOther()
    {
        choose(fullRecording({}));
        click(findText(*m_view, "Desaturations"));
        settle(*m_view);
        QQuickItem *low = named("A low SpO₂");
        QQuickItem *either = named("A drop in SpO₂ or a low SpO₂");
        // The second rule is clicked twice in a row: a second click on the selected one must not
        // clear it.
        for (const bool isLow : {false, false, true}) {
            click(isLow ? low : either);
            QCOMPARE(low->property("checked").toBool(), isLow);
            QCOMPARE(either->property("checked").toBool(), !isLow);
        }
    }

    // Each row types a text, checks what the field shows meanwhile, and then what field and panel
    // hold after Tab. The rows build on each other: 1 and the empty text fall back to 60, 120 is
    // taken, 241 falls back to that 120, and of "a7" only the 7 gets in.
    void unfinishedNumbersAreNotTaken()
    {
        choose(fullRecording({}));
        ReportPanel &report = m_fixture->panel(CHANNEL_TANDEL_ID, DESATURATIONS);
        click(findText(*m_view, "Desaturations"));
        settle(*m_view);
        struct Entry {
            const char *typed;
            const char *shown;
            const char *left;
        };
        for (const auto &[typed, shown, left] : {Entry{"1", "1", "60"},
                                                 {"", "", "60"},
                                                 {"120", "120", "120"},
                                                 {"241", "241", "120"},
                                                 {"a7", "7", "7"}}) {
            QQuickItem *field = named("Time window for baseline in seconds");
            click(field);
            QTest::keyClick(m_view.get(), Qt::Key_A, Qt::ControlModifier);
            // Clears the field explicitly, because the row with the empty text types nothing that
            // would replace the old number.
            QTest::keyClick(m_view.get(), Qt::Key_Delete);
            typeText(*m_view, typed);
            QCOMPARE(field->property("text").toString(), shown);
            QTest::keyClick(m_view.get(), Qt::Key_Tab);
            QCOMPARE(field->property("text").toString(), left);
            QCOMPARE(report.numbers()["movingAvgEventWindowSizeSeconds"].toString(), left);
        }
    }

    // Sentences that name other numbers change with them.
    void aNumberIsTypedInOneGo()
    {
        choose(fullRecording({}));
        click(findText(*m_view, "Oximetry"));
        settle(*m_view);
        QQuickItem *field = named("Time window for SpO₂ baseline in seconds");
        click(field);
        QTest::keyClick(m_view.get(), Qt::Key_A, Qt::ControlModifier);
        typeText(*m_view, "123");
        // Had a changed sentence rebuilt the field after a digit, the focus would be gone and the
        // rest of 123 lost.
        QVERIFY(field->hasActiveFocus());
        const ReportPanel &report = m_fixture->panel(CHANNEL_TANDEL_ID, OXIMETRY);
        // The number arrives while the field still has the focus, without Tab or Enter.
        QCOMPARE(report.numbers()["desatEventWindowSizeSeconds"].toInt(), 123);

        QTest::keyClick(m_view.get(), Qt::Key_Backtab); // it selects the number
        // Lets pending events run, so that the selection is in place before the next key.
        QTest::qWait(0);
        typeText(*m_view, "8");
        // The 8 replaces the selected number instead of being added to it.
        QCOMPARE(m_view->activeFocusItem()->property("text"), "8");
    }

    // Choosing several reports ticks 12hr, the longest interval, and 6hr then takes its place.
    // Clicking the same choice again must keep 6hr. The full duration clears both the interval and
    // the choice above it.
    void positionsInIntervals()
    {
        choose(hoursOfPosition(15));
        lookAt(*m_view, "reports Position 15 hours", {{1000, 800}});
        click(named("Several reports based on time intervals:"));
        QVERIFY(named("12hr")->property("checked").toBool());
        click(named("6hr"));
        QVERIFY(!named("12hr")->property("checked").toBool());
        click(named("Several reports based on time intervals:"));
        QVERIFY(named("6hr")->property("checked").toBool());
        QVERIFY(named("Several reports based on time intervals:")->property("checked").toBool());
        click(named("One report for full duration"));
        QVERIFY(!named("6hr")->property("checked").toBool());
        QVERIFY(!named("Several reports based on time intervals:")->property("checked").toBool());
    }

    void spotChecksSharePages()
    {
        SpotChecksByType sessions({});
        sessions.sessionDataMap[SpotCheckTypeEnum::VitalSign].resize(2);
        sessions.sessionDataMap[SpotCheckTypeEnum::CCHD].resize(1);
        SpotCheckChoices choices(sessions);
        show("SpotCheckSelection", &choices);
        lookAt(*m_view, "reports of spot checks", {{1000, 600}});
        // The label at index 1 belongs to Grouping::SEPARATE.
        click(named(SpotCheckChoices::groupings()[1]));
        QCOMPARE(choices.grouping(), Grouping::SEPARATE);
        // The choices are local to this test and end before cleanup() runs, so the page has to go
        // first.
        m_view.reset();
    }

private:
    void choose(const TavrekDirectory &monitor)
    {
        // Replaces the choices that an open page would still be using; call it once in a test,
        // while no page is open.
        m_fixture = std::make_unique<ChoicesFixture>();
        m_fixture->choose(monitor, allReports());
        show("ReportSelection", m_fixture->choices.get());
    }
    void show(const char *view, QObject *choices)
    {
        m_view = std::make_unique<PageView>();
        QVERIFY(m_view->open(QStringLiteral("ReportView/%1.qml").arg(view),
                             {{"choices", QVariant::fromValue(choices)}}, {900, 930}));
        settle(*m_view);
    }
    // The control that screen readers call so.
    QQuickItem *named(const QString &name) const
    {
        return findItem(*m_view, [&name](QQuickItem *item) {
            // Skips plain texts that carry the same name as a control. What cannot be reached with
            // Tab is not found at all.
            if (!item->activeFocusOnTab())
                return false;
            const QAccessibleInterface *control = QAccessible::queryAccessibleInterface(item);
            return control && control->text(QAccessible::Name) == name;
        });
    }

    std::unique_ptr<ChoicesFixture> m_fixture;
    // Declared after the fixture and therefore destroyed before it.
    std::unique_ptr<PageView> m_view;
};

QTEST_MAIN(ReportSelectionViewTest)
#include "ReportSelectionViewTest.moc"
