// The settings screen as a user works with it, over real settings.
#include "SettingsFixture.h"
#include "settings/SettingsMenu.h"
#include "support/Views.h"

class AppSettingsViewTest : public ViewTest {
    Q_OBJECT

private slots:
    void init()
    {
        begin();
        m_fixture = std::make_unique<SettingsFixture>();
        // Stored before show(), so that the panel for reports has a fixed path to show, whatever
        // the temporary folder is called.
        m_fixture->library->settings.saveSetting(Settings::REPORT_PDF_DIR_PATH,
                                                 QStringLiteral("/home/st-mary/Sleep laboratory/Reports"));
        show(false);
    }
    void cleanup()
    {
        // The view goes first, because its page is bound to the menu.
        m_view.reset();
        m_menu.reset();
        end();
    }

    void everySettingHasItsPanel()
    {
        for (const SettingsMenuItem &item : m_menu->items()) {
            choose(item.title);
            QVERIFY(findText(*m_view, m_menu->chosenText()));
            lookAt(*m_view, QStringLiteral("settings_%1").arg(static_cast<int>(item.type)),
                   {{1024, 774}, {940, 414}}); // what is small must still be reached
        }
    }

    void allDateFormatsAreInSightOnASmallScreen()
    {
        choose("Date & Time Format");
        m_view->resize(1004, 642); // 1024 x 768 without frame, bars and menu
        settle(*m_view);
        takePicture(*m_view, QStringLiteral("settings_dates"));
        // inherits() compares class names, so the bar is found without the private header of Qt
        // Quick Controls. No bar means that the whole list fits.
        QVERIFY(!findItem(*m_view, [](const QQuickItem *item) { return item->inherits("QQuickScrollBar"); }));
    }

    void whatIsTypedIsStoredToTheLastLetter()
    {
        choose("Hospital Information");
        click(findTextField(*m_view));
        typeText(*m_view, "St. Mary");
        // A second library reads the text right after the last key, without the field losing the
        // focus.
        QCOMPARE(SettingsFixture::start()->settings.getSetting(Settings::HOSPITAL_INFORMATION),
                 QStringLiteral("St. Mary"));
        QVERIFY(findText(*m_view, QStringLiteral("92")));
    }

    void whatIsClickedIsStored()
    {
        const SettingsStore &stored = m_fixture->library->settings;
        choose("Date & Time Format");
        press("12 hour");
        press("08-Apr-2019");
        QCOMPARE(stored.getSetting(Settings::DATE_TIME_FORMAT),
                 (DateTimeFormat{DateFormatEnum::DD_B_YYYY, TimeFormatEnum::TwelveHour}));
        using enum Qt::Key;
        // From the date just clicked, the arrow goes to the format above it and the space bar
        // chooses that: DD_B_YYYY becomes DD_B_YY.
        for (const Qt::Key key : {Key_Up, Key_Space})
            QTest::keyClick(m_view.get(), key);
        QCOMPARE(stored.getSetting(Settings::DATE_TIME_FORMAT)->dateFormat, DateFormatEnum::DD_B_YY);
        choose("Threshold Format");
        press("\"Greater than or equal to\" (≥) and \"less than or equal to\" (≤)\n"
              "for example: SpO₂ ≤ 70%");
        QCOMPARE(stored.getSetting(Settings::REPORT_THRESHOLD_COMPARATOR),
                 ThresholdComparator::GREATER_LESS_THAN_OR_EQUAL);
        choose("Data Export Format");
        press("XLSX");
        QCOMPARE(stored.getSetting(Settings::DATA_EXPORT_FORMAT), ExportType::EXCEL);
    }

    void aLockedScreenHasNoWayBack()
    {
        // Searches the view that is current at the time of the call, so it also serves after
        // show(true) has replaced it. It gives null when there is no such button.
        const auto back = [this] {
            return findItem(*m_view, [](const QQuickItem *item) {
                return item->property("toolTipText") == QLatin1String("Back");
            });
        };
        // goBack is a signal declared in QML, with no C++ member to point to, hence the SIGNAL
        // string.
        QSignalSpy left(m_view->rootObject(), SIGNAL(goBack()));
        click(back());
        QCOMPARE(left.size(), 1);
        show(true);
        QVERIFY(!back());
        takePicture(*m_view, QStringLiteral("settings_locked"));
    }

private:
    void show(bool isLocked)
    {
        // The view is replaced before the menu: the assignment destroys the old page while the
        // menu it is bound to still exists.
        m_view = std::make_unique<PageView>();
        m_menu = std::make_unique<SettingsMenu>(*m_fixture->library, m_fixture->overlays, isLocked);
        QVERIFY(m_view->open("AppSettingView/AppSettingsView.qml",
                             {{"settingsMenu", QVariant::fromValue(m_menu.get())}}, {1024, 776}));
    }
    void press(const char *text) { click(findText(*m_view, QString::fromUtf8(text))); }
    void choose(const char *setting)
    {
        press(setting);
        // Proves that the click has hit the entry of the menu and not the same words elsewhere on
        // the screen.
        QCOMPARE(m_menu->titles()[m_menu->chosenIndex()], QString::fromUtf8(setting));
    }

    std::unique_ptr<SettingsFixture> m_fixture;
    std::unique_ptr<SettingsMenu> m_menu;
    std::unique_ptr<PageView> m_view;
};

QTEST_MAIN(AppSettingsViewTest)
#include "AppSettingsViewTest.moc"
