#include "app/StartUp.h"
#include "foundation/FileHelper.h"

#include <QtTest>

namespace {

struct Told : IOverlays {
    void showQuestionOverlay(MessageOverlayViewType, const QString &, const QString &, std::function<void()>,
                             std::function<void()>) override
    {}
    void showMessageOverlay(MessageOverlayViewType, const QString &newTitle, const QString &newText,
                            std::function<void()> closed) override
    {
        title = newTitle;
        text = newText;
        ok = std::move(closed);
    }
    void showBusyIndicator(const QString &) override {}
    void closeBusyIndicator() override {}

    QString title;
    QString text;
    std::function<void()> ok;
};

} // namespace

class StartUpTest : public QObject {
    Q_OBJECT

private slots:
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        qputenv("APPDATA", QFile::encodeName(m_folder->path()));
        m_told = Told();
        m_isLocked = false;
    }

    void aSecondStartFindsTheLibraryOfTheFirst()
    {
        {
            DataLibrary library;
            StartUp startUp(library, m_told, [] {});
            QCOMPARE(startUp.databaseSchemaVersion(), QStringLiteral("UNKNOWN"));
            startUp.run();
            QCOMPARE(startUp.databaseSchemaVersion(), QStringLiteral("12"));
            PatientVM patient;
            patient.label = QStringLiteral("Müller");
            library.database.createNewItem(patient);
        }
        DataLibrary library;
        run(library);
        QCOMPARE(library.database.getAllItems<PatientVM>().size(), 1u);
        QCOMPARE(m_told.title, QString());
    }

    void onlyTheFirstRunDoesSomething()
    {
        DataLibrary library;
        StartUp startUp(library, m_told, [] {});
        startUp.run();
        library.closeDatabase();
        startUp.run();
        QVERIFY(!library.database.isOpen());
    }

    void aLibraryThatCannotBeUsedLocksTheWindow_data()
    {
        QTest::addColumn<QString>("obstacle"); // a plain file where a folder should be, or no database
        QTest::addColumn<QString>("title");
        QTest::addColumn<QString>("text");
        QTest::newRow("downloads")
            << "library/data_transfers"
            << "ERROR"
            << "You don't have access to current data location.\nPlease change location.";
        QTest::newRow("folder") << "library"
                                << "NO ACCESS TO THE DATA LIBRARY"
                                << "The selected location cannot be found.\nPlease change location.";
        QTest::newRow("database") << "library/ostrana_pellum.db"
                                  << "ERROR"
                                  << "Unhandled error.  Unable to launch Ostrana Nelvar.\n"
                                     "Unable to initialize Database.";
    }
    void aLibraryThatCannotBeUsedLocksTheWindow()
    {
        QFETCH(QString, obstacle);
        QFETCH(QString, title);
        QFETCH(QString, text);
        DataLibrary library;
        QVERIFY(QDir().mkpath(appConfigDir()));
        library.settings.saveSetting(Settings::USER_DEFINED_APP_DATA_PATH, m_folder->filePath("library"));
        writeBytesToFile(m_folder->filePath(obstacle), "no database");

        run(library);
        QCOMPARE(m_told.title, title);
        QCOMPARE(m_told.text, text);
        QVERIFY(!m_isLocked);
        m_told.ok();
        QVERIFY(m_isLocked);
    }

    void withoutFoldersOfItsOwnTheProgramEnds()
    {
        writeBytesToFile(m_folder->filePath("file"), {});
        qputenv("APPDATA", QFile::encodeName(m_folder->filePath("file/below")));
        DataLibrary library;
        run(library);
        QCOMPARE(m_told.title, QStringLiteral("ERROR"));
        QVERIFY(m_told.text.startsWith(QStringLiteral("Installation issue, %APPDATA% path is locked")));
        QTimer::singleShot(0, [this] { m_told.ok(); });
        QCOMPARE(QCoreApplication::exec(), 1);
        QVERIFY(!m_isLocked);
    }

private:
    void run(DataLibrary &library)
    {
        StartUp(library, m_told, [this] { m_isLocked = true; }).run();
    }

    std::unique_ptr<QTemporaryDir> m_folder;
    Told m_told;
    bool m_isLocked = false;
};

QTEST_GUILESS_MAIN(StartUpTest)
#include "StartUpTest.moc"
