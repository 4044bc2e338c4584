/*
 * Works a SettingsMenu as the settings screen would, but without a window: a test chooses an
 * entry, writes properties on the object the menu hands out, and looks at what the DataLibrary has
 * stored. init() gives each test a new SettingsFixture, whose overlays remember messages and
 * questions. A picked library folder is answered later, so the tests wait for the question and
 * then call its accepted() or rejected() themselves. Whether something has really reached the disk
 * is checked by starting a second library over the same application data.
 */
#include "SettingsFixture.h"
#include "foundation/FileHelper.h"
#include "persistence/SettingsErrors.h"
#include "settings/SettingsMenu.h"

#include <QtTest>

Q_DECLARE_METATYPE(ErrorText)

using Item = SettingType;
Q_DECLARE_METATYPE(Item)

namespace {

// As a click on its line does. A locked menu does not have them all.
QObject *show(SettingsMenu &menu, Item setting)
{
    // The position is worked out from two calls of items(), so both must refer to the same
    // container. For a setting the menu lacks, find() gives the end, and the index is one past the
    // last entry: 1 in a locked menu, which choose() leaves without effect.
    const auto item = std::ranges::find(menu.items(), setting, &SettingsMenuItem::type);
    menu.choose(static_cast<int>(item - menu.items().begin()));
    // The tests keep this pointer while they choose other settings, so the object has to live on
    // in the menu and not only as long as it is chosen.
    return menu.chosenSetting();
}

// As the view does it: with the URL of a dialog.
void pick(QObject *shown, const QString &folder)
{
    shown->setProperty("folderPath", QUrl::fromLocalFile(folder));
}

} // namespace

class AppSettingsMenuTest : public QObject {
    Q_OBJECT

private slots:
    void init() { m_fixture = std::make_unique<SettingsFixture>(); }

    void changesAreStoredAtOnce_data()
    {
        QTest::addColumn<Item>("setting");
        QTest::addColumn<QByteArray>("property");
        QTest::addColumn<QVariantList>("values");

        // Two values in a row: whatever the setting is at first, at least one of them is a change.
        // The 3 for the date is MM_DD_YYYY, as twoWindowsEachSetAPart() shows.
        QTest::newRow("hospital") << Item::HospitalInformation << QByteArray("textInput")
                                  << QVariantList{"St. Mar", "St. Mary"};
        QTest::newRow("date") << Item::DateAndTimeFormat << QByteArray("dateFormat") << QVariantList{8, 3};
        QTest::newRow("time") << Item::DateAndTimeFormat << QByteArray("is24Hour")
                              << QVariantList{false, true};
        QTest::newRow("threshold") << Item::ReportThresholdComparator << QByteArray("selectedThresholdOption")
                                   << QVariantList{0, 1};
        QTest::newRow("export") << Item::DataExportFormat << QByteArray("isXlsx")
                                << QVariantList{true, false};
    }
    void changesAreStoredAtOnce()
    {
        QFETCH(const Item, setting);
        QFETCH(const QByteArray, property);
        QFETCH(const QVariantList, values);

        SettingsMenu menu(*m_fixture->library, m_fixture->overlays, false);
        QObject *shown = show(menu, setting);
        for (const QVariant &value : values) {
            // setProperty() returns false for a name the class does not declare, so a renamed
            // property fails here instead of becoming a dynamic one.
            QVERIFY(shown->setProperty(property.constData(), value));
            // The first library is still open and is not told to save: the second one can only
            // find the value if the change has been written already.
            const auto nextStart = SettingsFixture::start();
            SettingsMenu nextMenu(*nextStart, m_fixture->overlays, false);
            QCOMPARE(show(nextMenu, setting)->property(property.constData()), value);
        }
        QVERIFY(m_fixture->overlays.messages.empty());
    }

    void twoWindowsEachSetAPart()
    {
        SettingsMenu menu(*m_fixture->library, m_fixture->overlays, false);
        SettingsMenu other(*m_fixture->library, m_fixture->overlays, false);
        QObject *shown = show(menu, Item::DateAndTimeFormat);
        QVERIFY(show(other, Item::DateAndTimeFormat)->setProperty("is24Hour", false));
        // This object was fetched before the other window changed the clock. Setting the date must
        // change the date alone; writing back a date and time read earlier would undo the twelve
        // hours.
        QVERIFY(shown->setProperty("dateFormat", 3));
        QVERIFY(m_fixture->library->dateTimeFormat() ==
                (DateTimeFormat{DateFormatEnum::MM_DD_YYYY, TimeFormatEnum::TwelveHour}));
    }

    void aSettingThatCannotBeStoredIsShownAsItIs()
    {
        SettingsMenu menu(*m_fixture->library, m_fixture->overlays, false);
        QObject *shown = show(menu, Item::HospitalInformation);
        // Stored while that still works, as this is the text the failed change has to fall back
        // to.
        QVERIFY(shown->setProperty("textInput", "St. Mary"));
        // A folder in its place cannot be read as a file, not even by root.
        QVERIFY(QFile::remove(userAppSettingsFilePath()));
        QVERIFY(QDir().mkpath(userAppSettingsFilePath()));

        shown->setProperty("textInput", "St. Mary's");
        QCOMPARE(shown->property("textInput").toString(), QStringLiteral("St. Mary"));
        QCOMPARE(m_fixture->overlays.messages.size(), 1U);
        QCOMPARE(m_fixture->overlays.messages[0].title, QStringLiteral("Hospital Information"));
        show(menu, Item::DataExportFormat);
        QCOMPARE(m_fixture->overlays.messages.size(), 2U);
    }

    void unsuitableFoldersAreRefused_data()
    {
        QTest::addColumn<Item>("setting");
        QTest::addColumn<QString>("folder");
        QTest::addColumn<ErrorText>("reason");

        const auto row = [](const char *name, Item setting, const char *folder, const ErrorText &reason) {
            QTest::newRow(name) << setting << QString::fromUtf8(folder) << reason;
        };
        using namespace LibraryProblems;
        row("reports: no access", Item::ReportOutputLocation, "file/below", NO_ACCESS);
        row("change: no access", Item::DataLibrary, "closed", NO_ACCESS);
        row("move: data", Item::MoveData, "used", HOLDS_DATA);
        row("move: among the downloads", Item::MoveData, "appdata/data_transfers/1", AMONG_ITS_DATA);
    }
    void unsuitableFoldersAreRefused()
    {
        QFETCH(const Item, setting);
        QFETCH(const QString, folder);
        QFETCH(const ErrorText, reason);

        // Laid out for every row, whichever it uses: nothing can be made below a plain file, and a
        // database file is enough for a folder to count as used.
        writeBytesToFile(m_fixture->in("file"), "x");
        writeBytesToFile(m_fixture->in("closed/config"), "a file where a folder belongs");
        writeBytesToFile(m_fixture->in("used/ostrana_pellum.db"), "x");
        const QString downloads = *m_fixture->library->settings.getSetting(Settings::DATA_TRANSFERS_PATH);
        // The place of the downloads is known only from the settings, so the row with the 1 merely
        // marks that a folder inside them is meant, and its own text is not used as a path.
        const QString picked = folder.endsWith(QLatin1Char('1')) ? downloads + QStringLiteral("/1")
                                                                 : m_fixture->folder.filePath(folder);
        QVERIFY(QDir().mkpath(downloads + QStringLiteral("/1")));

        RememberedOverlays &overlays = m_fixture->overlays;
        SettingsMenu menu(*m_fixture->library, overlays, false);
        QObject *shown = show(menu, setting);
        const QString before = shown->property("folderPath").toString();
        // The folder already in use is no change: no message, no work. With a locked menu the same
        // pick does lead to a question, see aLibraryThatIsBackCanBeOpenedAgain().
        pick(shown, before);
        QVERIFY(overlays.messages.empty() && !menu.isBusy());
        pick(shown, picked);
        // The refusal may come after pick() has returned, hence the waiting. By then everything
        // must be as before: no question asked, the old folder shown, nothing busy.
        QTRY_COMPARE(overlays.messages.size(), 1U);
        QCOMPARE(overlays.messages[0].title, QString::fromUtf8(reason.title));
        QCOMPARE(overlays.messages[0].text, QString::fromUtf8(reason.message));
        QVERIFY(overlays.questions.empty());
        QCOMPARE(shown->property("folderPath").toString(), before);
        QCOMPARE(overlays.busy, 0);
        QVERIFY(!menu.isBusy());
        QCOMPARE(show(menu, setting)->property("folderPath").toString(), before);
    }

    void reportsGoToAnyFolder()
    {
        SettingsMenu menu(*m_fixture->library, m_fixture->overlays, false);
        // The name would suffer if the path were taken for a URL: the # would cut off the rest as
        // a fragment and the % would begin an escape. The setting holds the plain path, folderUrl
        // the encoded form.
        const QString folder = m_fixture->newFolder("50% of #2, Zoë");
        pick(show(menu, Item::ReportOutputLocation), folder);
        QCOMPARE(*m_fixture->library->settings.getSetting(Settings::REPORT_PDF_DIR_PATH), folder);
        QCOMPARE(menu.chosenSetting()->property("folderUrl").toUrl(), QUrl::fromLocalFile(folder));
    }

    void theLibraryGoesWhereTheUserConfirms_data()
    {
        QTest::addColumn<Item>("setting");
        QTest::addColumn<bool>("isLocked");
        QTest::addColumn<bool>("takesDataAlong"); // though it is the panel for a change
        QTest::addColumn<QString>("title");
        QTest::addColumn<QString>("text");
        const QString changing = QStringLiteral("Change Data Library Location");
        const QString moving = QStringLiteral("Moving Data Library Location");
        const QString create =
            QStringLiteral("Selected file location doesn’t have data. Create new location here?");
        const QString wait =
            QStringLiteral("Moving data to new location may take a while.\nPlease wait after clicking OK.");
        QTest::newRow("change") << Item::DataLibrary << false << false << changing << create;
        QTest::newRow("change, locked") << Item::DataLibrary << true << false << changing << create;
        QTest::newRow("change, with the data") << Item::DataLibrary << false << true << moving << wait;
        QTest::newRow("move") << Item::MoveData << false << false << moving << wait;
    }
    void theLibraryGoesWhereTheUserConfirms()
    {
        QFETCH(const Item, setting);
        QFETCH(const bool, isLocked);
        QFETCH(const bool, takesDataAlong);
        QFETCH(const QString, title);
        QFETCH(const QString, text);

        if (isLocked)
            m_fixture->library->closeDatabase();
        RememberedOverlays &overlays = m_fixture->overlays;
        SettingsMenu menu(*m_fixture->library, overlays, isLocked);
        QSignalSpy changes(&menu, &SettingsMenu::libraryChanged);
        QObject *shown = show(menu, setting);
        const QString before = shown->property("folderPath").toString();
        const QString folder = m_fixture->newFolder("new");
        QCOMPARE(shown->property("allowMoveData").toBool(), setting == Item::DataLibrary && !isLocked);
        // Has to come before the pick, because the question that follows is already worded by it.
        if (takesDataAlong)
            QMetaObject::invokeMethod(shown, "moveDataChecked", Q_ARG(bool, true));

        pick(shown, folder);
        // Busy at once, but the question comes only later. While it is open the new folder is
        // already shown; rejecting brings back the old one and must leave nothing in the new.
        QVERIFY(menu.isBusy());
        QTRY_COMPARE(overlays.questions.size(), 1U);
        QCOMPARE(overlays.questions[0].title, title);
        QCOMPARE(overlays.questions[0].text, text + QLatin1Char('\n') + QDir::toNativeSeparators(folder));
        QCOMPARE(shown->property("folderPath").toString(), folder);
        overlays.questions[0].rejected();
        QCOMPARE(shown->property("folderPath").toString(), before);
        QVERIFY(isEmptyDir(folder));
        QCOMPARE(menu.isLocked(), isLocked);

        pick(shown, folder);
        QTRY_COMPARE(overlays.questions.size(), 2U);
        overlays.questions[1].accepted();
        // Another setting may be chosen meanwhile.
        show(menu, Item::HospitalInformation);
        // Accepting shows one busy overlay, and the end of the work must take it away again.
        QCOMPARE(overlays.busy, 1);
        QTRY_VERIFY(!menu.isBusy());
        QCOMPARE(overlays.busy, 0);
        // Two picks but one signal: the rejected one has changed no library.
        QCOMPARE(changes.size(), 1);
        QVERIFY(!menu.isLocked());
        QVERIFY(overlays.messages.empty());
        QCOMPARE(shown->property("folderPath").toString(), folder);
        // A new start must find the database in the new folder, so the move has to be in the
        // settings too.
        QCOMPARE(QFileInfo(SettingsFixture::start()->database.path()).path(), folder);
    }

    void aLibraryThatIsBackCanBeOpenedAgain()
    {
        m_fixture->library->closeDatabase();
        SettingsMenu menu(*m_fixture->library, m_fixture->overlays, true);
        QObject *shown = show(menu, Item::DataLibrary);
        // The folder is the one already shown. With the database closed and the menu locked,
        // picking it still leads to a question.
        pick(shown, shown->property("folderPath").toString());
        QTRY_COMPARE(m_fixture->overlays.questions.size(), 1U);
        QVERIFY(m_fixture->overlays.questions[0].text.startsWith(
            QStringLiteral("This process may take a while. Please wait after clicking OK.")));
        m_fixture->overlays.questions[0].accepted();
        QTRY_VERIFY(!menu.isLocked());
        QVERIFY(m_fixture->library->database.isOpen());
    }

    void leavingWaitsForTheLibrary()
    {
        auto menu = std::make_unique<SettingsMenu>(*m_fixture->library, m_fixture->overlays, false);
        pick(show(*menu, Item::MoveData), m_fixture->newFolder("new"));
        QTRY_COMPARE(m_fixture->overlays.questions.size(), 1U);
        m_fixture->overlays.questions[0].accepted();
        // Left right after accepting: the destructor must return only when nothing is busy any
        // more, as the next line reads the counter without waiting.
        menu.reset();
        QCOMPARE(m_fixture->overlays.busy, 0);
        m_fixture->overlays.questions[0].rejected(); // nobody is there to hear it
        // The old library is released before the next start, as when the program ends. The started
        // one is dropped at once; what matters is that no mark of an unfinished move is left.
        m_fixture->library.reset();
        SettingsFixture::start();
        QVERIFY(!QFileInfo::exists(m_fixture->in("new/nelvar_unfinished_move")));
    }

    // He has closed the window, and nobody hears any more that the library has moved.
    void leavingLetsAMoveFinish()
    {
        const LibraryPaths old = m_fixture->library->openPaths();
        const LibraryPaths moved = libraryPaths(m_fixture->newFolder("new"));
        auto menu = std::make_unique<SettingsMenu>(*m_fixture->library, m_fixture->overlays, false);
        pick(show(*menu, Item::MoveData), moved.folder);
        QTRY_COMPARE(m_fixture->overlays.questions.size(), 1U);
        m_fixture->overlays.questions[0].accepted();
        // Waits for the downloads to appear at the new place, so that the menu goes while the move
        // is under way or just done, not before it has begun.
        QTRY_VERIFY(QFileInfo::exists(moved.dataTransfers));
        menu.reset();
        // Checked without waiting: the destructor must have let the move run to its end, with
        // nothing left at the old place.
        QVERIFY(QFileInfo::exists(moved.database));
        QVERIFY(!QFileInfo::exists(old.database) && !QFileInfo::exists(old.dataTransfers));
    }

    void aLockedMenuOffersAnotherLibraryOnly()
    {
        const auto names = [this](bool isLocked) {
            const SettingsMenu menu(*m_fixture->library, m_fixture->overlays, isLocked);
            return menu.titles().join(QLatin1Char('|'));
        };
        QCOMPARE(names(true), QStringLiteral("Change Data Library"));
        QCOMPARE(names(false), QStringLiteral("Change Data Library|Move Data Library|Report Output Location|"
                                              "Date & Time Format|Threshold Format|Hospital Information|"
                                              "Data Export Format"));
        SettingsMenu menu(*m_fixture->library, m_fixture->overlays, true);
        // Index 1 is past the end of a list of one, so the choice stays at 0.
        menu.choose(1);
        QCOMPARE(menu.chosenIndex(), 0);
    }

private:
    std::unique_ptr<SettingsFixture> m_fixture;
};

// No window is opened, so a QCoreApplication is enough; the waiting macros still have an event
// loop to run.
QTEST_GUILESS_MAIN(AppSettingsMenuTest)
#include "AppSettingsMenuTest.moc"
