/*
 * Checks the small tools that other code builds on: labelled enums, a byte reader, texts of
 * numbers and ids, record files, background jobs and a list model. The tests are independent of
 * each other. Those of BackgroundJob need the most care: the work runs on another thread, but its
 * ending is told on the thread that made the job, either by that thread's event loop or inside
 * wait().
 */
#include "foundation/BackgroundJob.h"
#include "foundation/ByteReader.h"
#include "foundation/LabelledEnum.h"
#include "foundation/NumberText.h"
#include "foundation/RecordFile.h"
#include "foundation/RoleListModel.h"

#include <QtTest>
#include <limits>

enum class Colour { RED = 1, GREEN = 2, HIDDEN = 9 };
// The rows stand in another order than the values, 2 before 1, so the test can tell which of the
// two list() follows. The false in the last row keeps HIDDEN out of lists.
template <> struct LabelledEnum<Colour> {
    static constexpr LabelledRow<Colour> rows[] = {
        {Colour::GREEN, "Green"}, {Colour::RED, "Red"}, {Colour::HIDDEN, "Hidden", false}};
};

class SharedToolsTest : public QObject {
    Q_OBJECT

private slots:
    void labelledEnumKeepsListOrderAndHidesUnlistedMembers()
    {
        QCOMPARE(list<Colour>(), (std::vector{Colour::GREEN, Colour::RED}));
        QCOMPARE(label(Colour::HIDDEN), QStringLiteral("Hidden"));
        QVERIFY(getByValue<Colour>(1) == Colour::RED);
        // 9 is the value of HIDDEN. It has a label but is not offered by value, just as list()
        // leaves it out.
        QVERIFY(!getByValue<Colour>(9));
    }

    void byteReaderReadsBothOrdersAndStopsAtTheEnd()
    {
        // 14 bytes: 34 12 read low byte first is 0x1234, ff is -1, the eight bytes from 3f f0 are
        // 1.0 high byte first, and 41 0a 42 is the text.
        const QByteArray bytes = QByteArray::fromHex("3412ff3ff0000000000000410a42");
        ByteReader reader(bytes);
        QCOMPARE(reader.read<quint16>(), quint16(0x1234));
        QCOMPARE(reader.read<qint8>(), qint8(-1));
        QCOMPARE(reader.readBigEndian<double>(), 1.0);
        // Takes three bytes but gives two letters, since the line feed between A and B is dropped.
        QCOMPARE(reader.readText(3), QStringLiteral("AB"));
        QVERIFY_EXCEPTION_THROWN(reader.read<quint8>(), ShortDataError);
        // 2 + 1 + 8 + 3 = 14: the read that failed has not moved the position.
        QCOMPARE(reader.position(), size_t(14));
    }

    void numbersReadAsInReports_data()
    {
        QTest::addColumn<double>("number");
        QTest::addColumn<int>("precision");
        QTest::addColumn<QString>("text");
        QTest::newRow("one decimal") << 97.46 << 1 << "97.5";
        QTest::newRow("no padding") << 97.5 << 2 << "97.5";
        QTest::newRow("whole real") << 97.0 << 0 << "97.0";
        // 0.125 is exact in binary and so a true tie, which goes to the even digit, 0.12. The
        // 2.675 of the next row is stored a little below its text and is rounded down for that
        // reason.
        QTest::newRow("tie on the binary value") << 0.125 << 2 << "0.12";
        QTest::newRow("no tie on the binary value") << 2.675 << 2 << "2.67";
        // Rounds to a negative zero, whose sign must not be shown.
        QTest::newRow("just below nothing") << -0.04 << 1 << "0.0";
        // A negative precision rounds before the decimal point: 25 is 2.5 tens, a tie that goes to
        // the even 2.
        QTest::newRow("tens") << 25.0 << -1 << "20.0";
        QTest::newRow("large") << 1e6 << 1 << "1000000.0";
        // Ten to the power of 400 is beyond a double, so scaling by it would give infinity; the
        // number has to come out unchanged.
        QTest::newRow("largest") << std::numeric_limits<double>::max() << 400
                                 << numberText(std::numeric_limits<double>::max());
    }
    void numbersReadAsInReports()
    {
        QFETCH(double, number);
        QFETCH(int, precision);
        QTEST(formatNumber(number, precision), "text");
    }

    void wholeNumbers()
    {
        // Without a precision the text has no decimal point, unlike precision 0, which gives
        // "97.0" above. Ties go to the even number: 2.5 to 2 and, in the next line, 3.5 to 4.
        QCOMPARE(formatNumber(2.5, std::nullopt), QStringLiteral("2"));
        QCOMPARE(roundedTo(3.5, 0), 4.0);
        QCOMPARE(hexText(0xA1B2, 8), QStringLiteral("0000A1B2"));
        QCOMPARE(hexText(0x81640600), QStringLiteral("81640600"));
    }

    void idsAreTakenOnlyInTheirOneForm()
    {
        QCOMPARE(idFromText(QStringLiteral("101")), std::optional(101));
        // "05" and "+5" would be second spellings of 5, and 99999999999 is more than a 32-bit int
        // holds.
        for (const char *text : {"", "abc", "+5", " 5", "05", "5.0", "99999999999"})
            QVERIFY2(!idFromText(QString::fromLatin1(text)), text);
    }

    void exportedLabelsArePlain()
    {
        QCOMPARE(withoutSpecialCharacters(QStringLiteral("ΔSpO₂ HCO₃")), QStringLiteral("delta SpO2 HCO3"));
    }

    void recordFilesTellWhatTheyAre()
    {
        const QTemporaryDir folder;
        const QString path = folder.filePath(QStringLiteral("a.record"));
        // A file that is not there is a state to ask for, not an exception; what is there but
        // cannot be read throws, as the folder does further down.
        QCOMPARE(readRecordFile(path).state, RecordState::Missing);

        const QCborMap fields{{QStringLiteral("time"), qQNaN()},
                              {QStringLiteral("name"), QStringLiteral("É")}};
        writeRecordFile(path, fields);
        // The refused write must leave the first record as it was, which the reading below
        // confirms by its name field.
        QVERIFY_EXCEPTION_THROWN(writeRecordFile(path, {}, IfPresent::Fail), std::runtime_error);
        const RecordContent content = readRecordFile(path);
        QCOMPARE(content.state, RecordState::Read);
        QCOMPARE(textField(content.fields, QStringLiteral("name")), std::optional(QStringLiteral("É")));
        QVERIFY(qIsNaN(*numberField(content.fields, QStringLiteral("time"))));
        // The field is there and is a number, but NaN is no integer between 0 and 10, so the
        // result is empty.
        QVERIFY(!integerField(content.fields, QStringLiteral("time"), 0, 10));

        // A download time of an older generation decodes as CBOR without an error.
        QCOMPARE(decodeRecord(QByteArray::fromHex("4278bcfe56800000")).state, RecordState::Foreign);
        // One byte short, the record is still known as one of ours and is Damaged, not Foreign.
        QCOMPARE(decodeRecord(content.bytes.chopped(1)).state, RecordState::Damaged);
        QVERIFY_EXCEPTION_THROWN(readRecordFile(folder.path()), std::runtime_error); // there, but unreadable
        QVERIFY_EXCEPTION_THROWN(writeRecordFile(path + QStringLiteral("/below a file"), fields),
                                 std::runtime_error);
    }

    // The text is both the order and the expected result: the work chooses by its beginning what
    // to do, and the ending must spell it out in full.
    void backgroundJobTellsOneEndingOnTheStartingThread_data()
    {
        QTest::addColumn<QString>("how");
        QTest::newRow("done") << "done 7";
        QTest::newRow("failed") << "failed broken";
        QTest::newRow("cancelled") << "cancelled";
    }
    void backgroundJobTellsOneEndingOnTheStartingThread()
    {
        QFETCH(QString, how);
        // Without wait() the ending arrives through the event loop that QTRY_COMPARE runs; with
        // it, wait() has to bring it. Both ways must give the same single ending.
        for (const bool waits : {false, true}) {
            QStringList endings;
            // The current thread is noted here, where the job is made. An ending told on any other
            // thread is recorded as "wrong thread" and fails the comparison.
            const auto tell = [&endings, gui = QThread::currentThread()](const QString &ending) {
                endings << (QThread::currentThread() == gui ? ending : QStringLiteral("wrong thread"));
            };
            BackgroundJob job(
                [how](const std::stop_token &stop) {
                    if (how.startsWith(QLatin1String("failed")))
                        throw std::runtime_error("broken");
                    // Spins until the stop is requested, so this case cannot finish before
                    // cancel() and does not depend on timing.
                    while (how == QLatin1String("cancelled")) {
                        if (stop.stop_requested())
                            throw JobCancelled();
                        std::this_thread::yield();
                    }
                    // A unique_ptr cannot be copied, so the result has to be moved all the way to
                    // the handler.
                    return std::make_unique<int>(7);
                },
                [&](std::unique_ptr<int> result) { tell(QStringLiteral("done %1").arg(*result)); },
                [&](const std::exception &error) {
                    tell(QStringLiteral("failed ") + QLatin1String(error.what()));
                },
                [&] { tell(QStringLiteral("cancelled")); });
            // Only asks for the stop; the work itself notices it and ends by throwing
            // JobCancelled.
            if (how == QLatin1String("cancelled"))
                job.cancel();
            if (waits)
                job.wait();
            QTRY_COMPARE(endings, QStringList{how});
            // Gives a second ending, if one were still queued, the chance to arrive before they
            // are counted.
            QCoreApplication::processEvents();
            QCOMPARE(endings.size(), 1);
            QVERIFY(!job.isRunning());
        }
    }

    // The work succeeds, but the handler of its result throws. That must reach the failure
    // handler, so that a result which could not be stored is not taken for a success.
    void backgroundJobTellsWhenItsResultCannotBeUsed()
    {
        std::string failure;
        BackgroundJob job([](const std::stop_token &) { return 7; },
                          [](int) { throw std::runtime_error("disk full"); },
                          [&](const std::exception &error) { failure = error.what(); }, nullptr);
        // No event loop runs in this test, so the comparison below holds only because wait()
        // delivers the ending itself.
        job.wait();
        QCOMPARE(failure, std::string("disk full"));
    }

    // A failure and a cancellation with no handler to tell must neither end the program nor leave
    // the job running.
    void backgroundJobEndsWithoutHandlers()
    {
        BackgroundJob failing([](const std::stop_token &) { throw std::runtime_error("unheard"); }, [] {},
                              nullptr, nullptr);
        BackgroundJob cancelled([](const std::stop_token &) { throw JobCancelled(); }, [] {}, nullptr,
                                nullptr);
        QTRY_VERIFY(!failing.isRunning() && !cancelled.isRunning());
    }

    void backgroundJobMayBeDestroyedByItsOwnEnding()
    {
        std::unique_ptr<BackgroundJob> job;
        // The handler deletes the job that is just calling it. It cannot run before the assignment
        // is done, because it waits for the events of this thread, which QTRY_VERIFY handles
        // below.
        job = std::make_unique<BackgroundJob>([](const std::stop_token &) {}, [&] { job.reset(); }, nullptr,
                                              nullptr);
        QTRY_VERIFY(!job);
    }

    void listModelReadsRowsThroughItsRoles()
    {
        static constexpr ListRole<QString> ROLES[] = {
            {"length", [](const QString &row) { return QVariant(row.size()); }},
            {"text", [](const QString &row) { return QVariant(row); }}};
        RoleListModel<QString> model(ROLES);
        const QSignalSpy inserted(&model, &QAbstractItemModel::rowsInserted);
        model.setRows({QStringLiteral("a"), QStringLiteral("bcd")});
        model.appendRows({QStringLiteral("ef")});
        // The rows go from a, bcd, ef to a, gone, bcd, ef, and the two erasures leave bcd, ef. Row
        // 7 and position -1 are out of range and change nothing.
        model.insertAt(1, {QStringLiteral("gone")});
        model.eraseRow(1);
        model.eraseRow(0);
        model.eraseRow(7);
        model.insertAt(-1, {QString()});
        // One signal for appendRows() and one for the valid insertAt(); setRows() and the refused
        // insertion send none.
        QCOMPARE(inserted.size(), 2);
        QCOMPARE(model.rowCount(), 2);
        const int length = model.roleNames().key("length");
        QCOMPARE(model.data(model.index(0), length), QVariant(3));
        QCOMPARE(model.data(model.index(1), model.roleNames().key("text")), QVariant(QStringLiteral("ef")));
        QVERIFY(!model.data(model.index(5), length).isValid());
    }
};

QTEST_GUILESS_MAIN(SharedToolsTest)
#include "SharedToolsTest.moc"
