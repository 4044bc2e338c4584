/*
 * Checks that report configurations survive being saved, that older files are brought up to the
 * current schema, and that a file which cannot be used is kept beside the defaults. Each test has
 * a data library in a temporary folder of its own. Old or broken files are written directly to the
 * path of the configuration file, then a store loads them. Results are often read through a fresh
 * store, so they come from the disk and not from what the first store remembers.
 */
#include "reports/configuration/ReportConfigurationStore.h"
#include "foundation/FileError.h"
#include "foundation/RecordFile.h"
#include "reports/configuration/DefaultConfigurations.h"
#include "reports/configuration/ReportConfigurationRecord.h"

#include <QtTest>

using enum ReportTypeEnum;
using DisplayType = ReportDisplayTypeEnum;

namespace {

constexpr int VERSION = ReportConfigurationSet::CURRENT_SCHEMA_VERSION;

// "5 NIBP & Temperature Report: 600 700; 104 105"
QString describe(const ReportConfiguration &configuration)
{
    QStringList params;
    for (const int param : configuration.paramIds)
        params += QString::number(param);
    // Without events the separator remains, so such a line ends with a semicolon and a space, as
    // the expected texts below do.
    QStringList events;
    for (const EventKind &kind : configuration.eventKinds)
        events += QString::number(kind.value);
    return QStringLiteral("%1 %2: %3; %4")
        .arg(configuration.channelId)
        .arg(label(configuration.reportType), params.join(QLatin1Char(' ')), events.join(QLatin1Char(' ')));
}

QStringList describe(const ReportConfigurationSet &set)
{
    QStringList lines;
    for (const ReportConfiguration &configuration : set.configurations)
        lines += describe(configuration);
    return lines;
}

// The generic events, taken from the default events report of channel 1. The set is a temporary,
// but the kinds are copied out of it before it is gone.
EventKinds allGenericEvents()
{
    return defaultReportConfigurationSet().find(1, EVENTS)->eventKinds;
}

} // namespace

class ReportConfigurationStoreTest : public QObject {
    Q_OBJECT

private slots:
    void init()
    {
        // A new folder for each test, so no file or .bad copy of an earlier one is found.
        m_folder = std::make_unique<QTemporaryDir>();
        const LibraryPaths library = libraryPaths(m_folder->path());
        QVERIFY(QDir().mkpath(library.reportConfigurations)); // as when a library opens
        m_library = std::make_unique<DataLibrary>(library);
        m_file = library.reportConfigurations + "/config.pypkl";
    }

    void aNewLibraryOffersEveryReportAndChoosesNone()
    {
        const ReportConfigurationSet set = ReportConfigurationStore(*m_library).load();
        // Asked of a second store, after the first has loaded: the version has to be current even
        // though nobody has saved anything.
        QCOMPARE(ReportConfigurationStore(*m_library).schemaVersion(), std::optional(VERSION));
        QCOMPARE(set.configurations.size(), defaultReportConfigurationSet().configurations.size());
        for (const ReportConfiguration &configuration : set.configurations)
            QVERIFY(!configuration.enabled);
        QCOMPARE(describe(*set.find(5, NIBPANDTEMP)),
                 QStringLiteral("5 NIBP & Temperature Report: 600 700 701 702 703; 104 105 300"));
        QCOMPARE(describe(*set.find(10, EVENTS)),
                 QStringLiteral("10 Events: 1000 1001 1002; 118 120 121 122 123 124 125 126"));
        QCOMPARE(
            describe(*set.find(3, EVENTS)),
            QStringLiteral("3 Events: 520 524 532 548 552 556 621 625 633 649 653 657 722 726 734 750 754 "
                           "758 823 827 835 851 855 859; 101 104 105 300"));
    }

    void whatTheUserChoseComesBack()
    {
        ReportConfigurationSet chosen = defaultReportConfigurationSet();
        for (ReportConfiguration &configuration : chosen.configurations)
            configuration.enabled = true;
        // The order of the reports is a choice too and has to come back, so the first and last
        // change places.
        std::swap(chosen.configurations.front(), chosen.configurations.back());
        // The second pod has no sensor chosen, to see that an empty list is kept and its pod with
        // it.
        chosen.find(3, SUMMARY)->sensors = {{400, {411}}, {401, {}}};
        chosen.find(11, POSITION)->timeIntervals = {TimeInterval::TWELVE_HOURS, TimeInterval::ONE_MINUTE};
        chosen.find(1, EVENTS)->disabledEventKinds = allGenericEvents();

        // Loading first means that the save meets a library that has already been used, not an
        // untouched one.
        ReportConfigurationStore(*m_library).load();
        ReportConfigurationStore(*m_library).save(chosen);
        const ReportConfigurationSet loaded = ReportConfigurationStore(*m_library).load();
        QVERIFY(loaded.configurations == chosen.configurations);
        // Comparing the sets would also succeed if both sides were empty, so the number of
        // disabled events is checked by itself, and so is the label of an event.
        QCOMPARE(loaded.find(1, EVENTS)->disabledEventKinds.size(), 5u);
        QCOMPARE(loaded.find(11, POSITION)->eventKinds.begin()->label, QStringLiteral("Fall Detected"));
    }

    void twoWindowsEachChooseTheirReports()
    {
        ReportConfigurationStore here(*m_library);
        const ReportConfigurationSet known = here.load();
        ReportConfigurationSet theirs = known;
        theirs.find(1, EVENTS)->enabled = true;
        theirs.find(1, OXIMETRY)->enabled = true;
        ReportConfigurationStore(*m_library).save(theirs);

        ReportConfigurationSet mine = known;
        mine.find(1, OXIMETRY)->paramIds = {101};
        // Only reports that differ from what this window had loaded are written. The events report
        // is unchanged here, so the other window's choice stays.
        here.saveChanges(mine, known);
        const ReportConfigurationSet stored = here.load();
        QVERIFY(stored.find(1, EVENTS)->enabled);
        // The report is replaced as a whole, not field by field: this window had changed its
        // parameters, so the other window's enabling of it is lost.
        QVERIFY(*stored.find(1, OXIMETRY) == *mine.find(1, OXIMETRY));
    }

    void reportsThatCameLaterJoinAnOldSet()
    {
        // Written with an old version number and old parameter numbers, past the store, which
        // would save the current version.
        store({11,
               {{.channelId = 4, .reportType = PERCENTTIMES, .paramIds = {300}},
                {.channelId = 5,
                 .reportType = NIBPANDTEMP,
                 .enabled = true,
                 .displayTypes = {DisplayType::TrendsAndNumbers},
                 .paramIds = {500, 501, 502, 503, 504},
                 .eventKinds = allGenericEvents()}}});

        const ReportConfigurationSet set = ReportConfigurationStore(*m_library).load();
        // The combined report gets new parameter and event numbers, and reports that did not exist
        // yet are added. The text compares the order of the reports as well.
        QCOMPARE(describe(set).join(QLatin1Char('\n')),
                 QStringLiteral("5 NIBP & Temperature Report: 600 700 701 702 703; 104 105 300\n"
                                "4 Respiratory (Wendo) events: 321; \n"
                                "4 % times: 300; \n"
                                "6 Temperature Report: 600; 104 105 300\n"
                                "11 Position Report: 1100; 107 110 111 112 113 114 115 133 138\n"
                                "7 NIBP Report: 700 701 702 703; 104 105 300\n"
                                "10 % times: 1000 1001; \n"
                                "10 Actual times: 1000 1001; \n"
                                "10 Respiratory (Wendo) events: 1001; \n"
                                "10 Events: 1000 1001 1002; 104 105 300\n"
                                "10 Trends Report: 1000 1001 1002; 104 105 300"));
        // These two reports come from the combined one, which was enabled in the old file, so they
        // take over that choice.
        QVERIFY(set.find(6, TEMPERATURE)->enabled && set.find(7, NIBP)->enabled);
        QVERIFY(set.find(11, POSITION)->displayTypes ==
                std::set({DisplayType::Trend, DisplayType::Orvane_PositionTable}));
        // Read by another store, so loading has already written the upgraded set. Upgrading is no
        // failure, hence no copy is put aside.
        QCOMPARE(ReportConfigurationStore(*m_library).schemaVersion(), std::optional(VERSION));
        QVERIFY(!QFileInfo::exists(m_file + ".bad"));
    }

    void choicesOutliveTheReportsThatWereRebuilt()
    {
        // The user's choices and the outdated contents of a report are stored together. Enabling
        // and time intervals have to be kept, while rules and events are built anew.
        store({19,
               {{.channelId = 10, .reportType = ECGSUMMARY},
                {.channelId = 11,
                 .reportType = POSITION,
                 .enabled = true,
                 .displayTypes = {DisplayType::Table},
                 .eventRules = {{.id = QStringLiteral("former")}},
                 .timeIntervals = {TimeInterval::TWO_HOURS}},
                {.channelId = 3, .reportType = EVENTS, .eventKinds = allGenericEvents()}}});

        const ReportConfigurationSet set = ReportConfigurationStore(*m_library).load();
        // The ECG summary of channel 10 is dropped, which makes the position report the first of
        // the two that remain.
        QCOMPARE(set.configurations.size(), 2u);
        const ReportConfiguration &position = set.configurations.front();
        QVERIFY(position.enabled);
        // The former general table becomes the table of the position report, so the display that
        // was chosen lives on under another type.
        QVERIFY(position.displayTypes == std::set({DisplayType::Orvane_PositionTable}));
        QVERIFY(position.timeIntervals == std::set({TimeInterval::TWO_HOURS}));
        // The rule with the former id has given way to the current one, with its default limit of
        // 10.
        QCOMPARE(position.findRule(EventRuleIds::TURN_DUE)->timeLimit.triggerValue, 10);
        // The missing parameters stay missing, but the events are replaced by the current ones for
        // this channel.
        QCOMPARE(describe(set.configurations.back()), QStringLiteral("3 Events: ; 101 104 105 300"));
    }

    void whatCannotBeUsedStaysBesideTheDefaults_data()
    {
        QTest::addColumn<QByteArray>("bytes");
        const auto ofVersion = [](int version) {
            return encodeRecord(toRecord({version, defaultReportConfigurationSet().configurations}));
        };
        // Version 11 is still upgraded, as the tests above show; 10 is the first that is refused.
        QTest::newRow("too old") << ofVersion(10);
        QTest::newRow("of a newer program") << ofVersion(VERSION + 1);
        // The record can be read and its version is accepted, but the combined report is missing,
        // and with it the source for the temperature and pressure reports.
        QTest::newRow("old, without a report that later ones come from") << encodeRecord(toRecord({11, {}}));
        QTest::newRow("cut off") << ofVersion(VERSION).chopped(100);
        // The replacement has the same length, so the record can still be decoded and only the
        // name of the comparator is unknown.
        QTest::newRow("one bad byte") << ofVersion(VERSION).replace("LessThanEqual", "LessThanEquel");
        // A number far beyond the range of int where a display type is expected. Casting it to int
        // would be undefined, so it has to be refused before that.
        QTest::newRow("no whole number") << encodeRecord(
            {{"schemaVersion", VERSION},
             {"configurationMap", QCborArray{QCborMap{{"channelUUID", "3"},
                                                      {"reportType", static_cast<int>(EVENTS)},
                                                      {"enabled", true},
                                                      {"displayTypes", QCborArray{5e204}}}}}});
        QTest::newRow("something else") << QByteArray("no record");
    }
    void whatCannotBeUsedStaysBesideTheDefaults()
    {
        QFETCH(const QByteArray, bytes);
        writeBytesToFile(m_file, bytes);
        QCOMPARE(ReportConfigurationStore(*m_library).load().configurations.size(),
                 defaultReportConfigurationSet().configurations.size());
        QCOMPARE(ReportConfigurationStore(*m_library).schemaVersion(), std::optional(VERSION));
        // The copy has to match byte for byte, so nothing of the user's file is lost when the
        // defaults take its place.
        QCOMPARE(readBytesFromFile(m_file + ".bad"), bytes);
    }

    void aFileThatCannotBeReadNowIsNeverReplaced()
    {
        // A folder at the path of the file makes reading fail without saying anything about the
        // contents, as a lock would.
        QVERIFY(QDir().mkpath(m_file));
        ReportConfigurationStore store(*m_library);
        const ReportConfigurationSet set = store.load();
        QCOMPARE(set.configurations.size(), defaultReportConfigurationSet().configurations.size());
        // Loading gave the defaults, but they must not be saved over something that could not be
        // read, so save throws and leaves the path as it was.
        QVERIFY_EXCEPTION_THROWN(store.save(set), FileError);
        QVERIFY(QFileInfo(m_file).isDir());

        // It was locked, and is not any more.
        QVERIFY(QDir().rmdir(m_file));
        writeBytesToFile(m_file, "years of choices");
        // The same store can save again once the path is readable. It finds bytes that are no
        // record and puts them aside before writing.
        store.save(set);
        QCOMPARE(readBytesFromFile(m_file + ".bad"), QByteArray("years of choices"));
    }

private:
    // Writes a set with whatever version it carries, without the checks and merging of a store, so
    // that tests can lay down old files.
    void store(const ReportConfigurationSet &set) const { writeRecordFile(m_file, toRecord(set)); }

    // Declared before the library, so when the test object goes, the library is destroyed first
    // and the folder is removed after it.
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<DataLibrary> m_library;
    QString m_file;
};

QTEST_GUILESS_MAIN(ReportConfigurationStoreTest)
#include "ReportConfigurationStoreTest.moc"
