// The page for a new import as a user works with it.
#include "foundation/Configuration.h"
#include "imports/ConnectionConfigViewModel.h"
#include "imports/ImportsViewModel.h"
#include "support/TestModel.h"
#include "support/Views.h"

namespace {
// Shared by the tests and the view model below. The lambda reads it at each call, so a test plugs
// or unplugs a port by changing this list, and init() puts both ports back.
QStringList ports;

struct ConnectionOverTestPorts : ConnectionConfigViewModel {
    ConnectionOverTestPorts() : ConnectionConfigViewModel([] { return ports; }) {}
};
} // namespace

class NewImportViewTest : public ViewTest {
    Q_OBJECT

private slots:
    static void initTestCase()
    {
        // Mutes only the warnings of this one category; its other levels and all other categories
        // still log.
        QLoggingCategory::setFilterRules("imports.connection.warning=false");
        // Must come before the registration below. In the other order the page would get the
        // program's own view model and list the ports of the machine that runs the test.
        registerImportTypes();
        // QML takes the newest of two types with one name.
        qmlRegisterType<ConnectionOverTestPorts>("ConnectionConfigModel", 1, 0, "ConnectionConfigViewModel");
    }
    void init()
    {
        begin();
        m_model = std::make_unique<TestModel>();
        ports = QStringList{"ttyUSB0", "ttyUSB1"};
        show();
    }
    void cleanup()
    {
        // The page goes while m_model still exists; the model itself stays until the next init()
        // replaces it.
        m_view.reset();
        end();
    }

    void theKeyboardAloneStartsAnImport()
    {
        // The signal is declared in QML, so it can only be named as a string here.
        const QSignalSpy started(m_view->rootObject(), SIGNAL(importFromInstrument()));
        using enum Qt::Key;
        press({Key_Right, Key_Right, Key_Right, Key_Right, Key_Right, Key_Space}); // the last instrument
        press({Key_Tab, Key_Tab, Key_Down});                                       // past the tab to the port
        press({Key_Tab, Key_Tab, Key_Down});                                       // past refresh to the rate
        picture("keyboard");
        press({Key_Tab, Key_Tab, Key_Return}); // past Cancel
        QCOMPARE(started.size(), 1);

        // Read from the stored settings, not from the page: Return must have saved the choice
        // before it gave the signal.
        const ConnectionConfigs stored =
            m_model->library.settings.getSetting(Settings::CONNECTION_CONFIGS).value();
        QCOMPARE(stored.selectedInstrument, QStringLiteral("VeltoK"));
        QVERIFY(stored.instrumentToConfigMap.at("VeltoK").serialConfig == (SerialConfig{"ttyUSB0", 9600}));

        // An import would read other settings than those on the page.
        QVERIFY(QFile::remove(userAppSettingsFilePath()));
        // A folder under the name of the settings file makes writing fail whatever rights the user
        // has. The file has to be removed first, as mkpath() cannot replace it.
        QVERIFY(QDir().mkpath(userAppSettingsFilePath()));
        press({Key_Return});
        // Still 1 from the first Return, so the second one gave no signal.
        QCOMPARE(started.size(), 1);
        picture("not_stored");
    }

    void aNetworkNeedsAnAddress()
    {
        press("Network");
        QVERIFY(!text("Import")->isEnabled());
        picture("network");
        click(findTextField(*m_view));
        typeText(*m_view, "300.1.1.1");
        QVERIFY(!text("Import")->isEnabled());
        picture("network_wrong");
        const QSignalSpy started(m_view->rootObject(), SIGNAL(importFromInstrument()));
        press({Qt::Key_Return, Qt::Key_Home, Qt::Key_Delete, Qt::Key_1});
        QVERIFY(text("Import")->isEnabled());
        QCOMPARE(started.size(), 0);
        press({Qt::Key_Return});
        QCOMPARE(started.size(), 1);

        press("Velto 23");
        press("SECURE CONNECTION");
        // The text found is only the label; the state belongs to the control around it.
        QVERIFY(text("SECURE CONNECTION")->parentItem()->property("checked").toBool());
        picture("network_forced");
        press("Velto K");
        QVERIFY(!text("Network"));
        QVERIFY(text("COM PORT:"));
    }

    void aPortThatIsGoneIsNamed()
    {
        press("Select a Com Port");
        press("ttyUSB1");
        // Takes away ttyUSB1, the port just selected. The page says so only after the way through
        // Local and back to Serial.
        ports.removeLast();
        picture("serial");
        press("Arbel");
        m_view->rootObject()->setProperty("localImportEnabled", true);
        press("Local");
        picture("local");
        press("Serial");
        QVERIFY(text("ttyUSB1 is no longer there. Reconnect it and refresh, or select another port."));
        picture("serial_gone");
        lookAt(*m_view, QStringLiteral("new_import_large"), {{1920, 930}});
    }

private:
    void show()
    {
        m_view = std::make_unique<PageView>();
        QVERIFY(m_view->open("ImportingView/NewImportView.qml", {}, {1024, 646}));
        // Without the focus the key presses of the tests would not reach the page.
        m_view->rootObject()->forceActiveFocus();
    }
    void press(const char *label) { click(text(label)); }
    void press(std::initializer_list<Qt::Key> keys) { pressKeys(*m_view, keys); }
    QQuickItem *text(const char *label) const { return findText(*m_view, QString::fromUtf8(label)); }
    // Also a check: each state that is pictured must have no clipped text and no control without a
    // name. Comparing with an empty list makes a failure print the offenders.
    void picture(const char *name)
    {
        QCOMPARE(clippedTexts(*m_view), QStringList());
        QCOMPARE(namelessControls(*m_view), QStringList());
        takePicture(*m_view, QStringLiteral("new_import_%1").arg(QLatin1String(name)));
    }

    std::unique_ptr<TestModel> m_model;
    // Declared after the model, so that it is destroyed before it.
    std::unique_ptr<PageView> m_view;
};

QTEST_MAIN(NewImportViewTest)
#include "NewImportViewTest.moc"
