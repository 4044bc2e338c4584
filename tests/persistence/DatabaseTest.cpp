/*
 * Runs Database against files in temporary folders and checks what it stores, what it takes back
 * and which exceptions reach the caller. Every test makes its own folder and file, so no test
 * builds on another. Where two programs share a file, a second Database on the same path plays the
 * other one, either in the same thread or, through beginToWrite, in a thread that holds its
 * transaction open for a while. The row struct given to a call, such as PatientRow, selects what
 * is stored or counted.
 */
#include "persistence/Database.h"

#include <QtTest>
#include <future>
#include <thread>

namespace {

// As another program on the same file. Returns when it has written and is still to store it.
std::future<void> beginToWrite(const QString &path, const std::function<void(Database &)> &write)
{
    std::promise<void> isWriting;
    std::future<void> begun = isWriting.get_future();
    // A std::promise can only be moved, and set_value changes it, so the lambda takes it over and
    // has to be mutable.
    auto work = [path, write, isWriting = std::move(isWriting)]() mutable {
        // Opened inside the thread, because a Qt SQL connection may only be used by the thread
        // that made it.
        Database sameFile(path);
        sameFile.openOrCreate();
        sameFile.transaction([&] {
            write(sameFile);
            // Set after the write and before the transaction ends, so the caller goes on while the
            // change is made but not yet committed.
            isWriting.set_value();
            // Without the pause the transaction could be over before the caller begins its own,
            // and the tests would pass with no overlap at all.
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        });
    };
    // With std::launch::async a thread starts at once; a deferred call would not run before
    // somebody asks for its result, and the wait below would hang. The destructor of this future
    // waits for the thread, so callers have to keep it in a variable, or they would wait right
    // there.
    std::future<void> other = std::async(std::launch::async, std::move(work));
    begun.wait();
    return other;
}

} // namespace

// Qt Test calls each private slot as a test. By default a failing QVERIFY or QCOMPARE returns from
// the function it stands in, so inside a lambda it leaves the lambda and not the test.
class DatabaseTest : public QObject {
    Q_OBJECT

private slots:
    void rowsComeBackAsTheyWere()
    {
        const QTemporaryDir folder;
        Database database(folder.filePath(QStringLiteral("a.db")));
        QVERIFY(database.openOrCreate());

        // The apostrophe would end a string literal if values were pasted into the SQL, and the
        // first letter is not ASCII.
        PatientRow ada{.label = QStringLiteral("Åda's"), .date_of_birth = QDate(1815, 12, 10)};
        // The row is passed by reference and gets its new id written into it.
        database.createNewItem(ada);
        QVERIFY(ada.patient_id != 0);
        // Empty but not null. The checks below tell it from physician_name, which was not set and
        // has to come back null.
        ada.full_name = QStringLiteral("");
        database.updateItem(ada);

        database.closeConnection();
        // The result tells whether the database had to be made: true in the new folder above,
        // false now that the file exists. Reading through a new connection shows that the values
        // come from the file.
        QVERIFY(!database.openOrCreate());
        const auto read = database.getItemFromPrimaryKey<PatientRow>(ada.patient_id);
        QVERIFY(read);
        QCOMPARE(read->label, ada.label);
        QCOMPARE(*read->date_of_birth, QDate(1815, 12, 10));
        QVERIFY(!read->full_name.isNull());
        QVERIFY(read->physician_name.isNull());
        QVERIFY(!read->most_recent_import_milliseconds);
        QCOMPARE(read->created_date_milliseconds, ada.created_date_milliseconds);
    }

    void aFailedTransactionLeavesNothing()
    {
        const QTemporaryDir folder;
        Database database(folder.filePath(QStringLiteral("a.db")));
        database.openOrCreate();
        const auto add = [&](int event) {
            CustomEvent row{.custom_event_id = event};
            database.createNewItem(row);
        };
        add(1);
        database.transaction([&] {
            add(2);
            // The inner transaction fails at its second row, so 3 has to go as well, while the
            // outer one carries on and keeps 2. With the 1 from before, two rows remain.
            QVERIFY_EXCEPTION_THROWN(database.transaction([&] {
                add(3);
                add(1); // there is one already
            }),
                                     DatabaseError);
        });
        // The argument is an SQL condition; "1" holds for every row.
        QCOMPARE(database.countItems<CustomEvent>(QStringLiteral("1")), 2);
        // Here the work itself throws, with no failing statement. Row 4 must be undone all the
        // same, and the exception must still reach the caller.
        QVERIFY_EXCEPTION_THROWN(database.transaction([&] {
            add(4);
            throw DatabaseError(QStringLiteral("any"));
        }),
                                 DatabaseError);
        QCOMPARE(database.countItems<CustomEvent>(QStringLiteral("1")), 2);
    }

    // As a full disk makes SQLite do.
    void aTransactionThatWasRolledBackGoesNoFurther()
    {
        const QTemporaryDir folder;
        Database database(folder.filePath(QStringLiteral("a.db")));
        database.openOrCreate();
        const auto add = [&] {
            CustomEvent row;
            database.createNewItem(row);
        };
        const auto work = [&] {
            add();
            QVERIFY_EXCEPTION_THROWN(database.transaction([&] {
                // OR ROLLBACK makes SQLite end the whole transaction when a constraint is broken,
                // not just undo the statement. The outer transaction is therefore gone too, though
                // its work goes on.
                database.execute(
                    QStringLiteral("INSERT OR ROLLBACK INTO custom_event (custom_event_id) VALUES (1)"));
            }),
                                     DatabaseError);
            // Outside a transaction SQLite commits each statement by itself, so this row could
            // survive alone. The expected count of 0 rules that out.
            add();
        };
        QVERIFY_EXCEPTION_THROWN(database.transaction(work), DatabaseError);
        QCOMPARE(database.countItems<CustomEvent>(QStringLiteral("1")), 0);
        database.transaction(add);
        QCOMPARE(database.countItems<CustomEvent>(QStringLiteral("1")), 1);
    }

    // Somebody else reads the file just when a transaction is to be stored: a backup, or another computer.
    void oneFailureDoesNotSpoilWhatFollows()
    {
        const QTemporaryDir folder;
        const QString path = folder.filePath(QStringLiteral("a.db"));
        Database database(path);
        database.openOrCreate();
        // The reader below sits in this same thread and cannot finish while the commit waits for
        // it, so the commit has to fail at once.
        database.execute(QStringLiteral("PRAGMA busy_timeout = 0"));
        Database other(path);
        other.openOrCreate();
        const auto add = [&database] {
            database.transaction([&database] {
                PatientRow patient;
                database.createNewItem(patient);
            });
        };
        {
            // A SELECT that has not come to its end keeps its read lock on the file. The query is
            // destroyed at the end of the block, which releases the lock.
            QSqlQuery reader = other.execute(QStringLiteral("SELECT * FROM y_axis_config"));
            QVERIFY(reader.next());
            QVERIFY_EXCEPTION_THROWN(add(), DatabaseError);
        }
        // Works only if the failed transaction was really ended. The count of 1 shows that its
        // patient was not stored later along with this one.
        add();
        QCOMPARE(other.countItems<PatientRow>(QStringLiteral("1")), 1);
    }

#ifndef Q_OS_WIN
    // The file has another number then, and who has it open must not write to it any more.
    void aDriveThatCameBackServesAgain()
    {
        const QTemporaryDir folder;
        const QString path = folder.filePath(QStringLiteral("a.db"));
        Database database(path);
        database.openOrCreate();
        const auto count = [](Database &file) { return file.countItems<PatientRow>(QStringLiteral("1")); };
        const auto add = [&database] {
            PatientRow patient;
            database.createNewItem(patient);
        };
        // Puts a copy with the same content in the place of the file. A connection opened before
        // still holds the removed file, and what it wrote there would be lost.
        const auto comeBack = [&] {
            const QString copy = folder.filePath(QStringLiteral("copy"));
            return QFile::copy(path, copy) && QFile::remove(path) && QFile::rename(copy, path);
        };
        QVERIFY(comeBack());
        // Outside a transaction the row has to reach the new file without an error. After the next
        // exchange the first transaction throws and the second one works, so two of the three rows
        // are found by whoever opens the path anew.
        add();
        QVERIFY(comeBack());
        QVERIFY_EXCEPTION_THROWN(database.transaction(add), DatabaseUnreachable);
        database.transaction(add);
        Database other(path);
        other.openOrCreate();
        QCOMPARE(count(other), 2);

        QVERIFY(QFile::rename(path, folder.filePath(QStringLiteral("gone"))));
        QVERIFY_EXCEPTION_THROWN(database.transaction(add), DatabaseUnreachable);
        QVERIFY_EXCEPTION_THROWN(count(database), DatabaseUnreachable);
        QVERIFY(!QFileInfo::exists(path)); // nor is there an empty one
        QVERIFY(QFile::rename(folder.filePath(QStringLiteral("gone")), path));
        QCOMPARE(count(database), 2);
    }
#endif

    void aTransactionThatReadsFirstWaitsForAnother()
    {
        const QTemporaryDir folder;
        Database database(folder.filePath(QStringLiteral("a.db")));
        database.openOrCreate();
        const auto add = [](Database &file) {
            PatientRow patient;
            file.createNewItem(patient);
        };
        const auto other = beginToWrite(database.path(), add);
        // It begins with a read. If it took its lock only at the first write, the count would
        // still be 0, since the other has not committed; 1 shows that it waited.
        database.transaction([&] {
            QCOMPARE(database.countItems<PatientRow>(QStringLiteral("1")), 1);
            add(database);
        });
        QCOMPARE(database.countItems<PatientRow>(QStringLiteral("1")), 2);
    }

    void twoWhoChangeOneRowBothKeepTheirChange()
    {
        const QTemporaryDir folder;
        Database database(folder.filePath(QStringLiteral("a.db")));
        database.openOrCreate();
        PatientRow ada;
        database.createNewItem(ada);
        // The thread uses ada only before beginToWrite returns, so the assignment to ada further
        // down does not collide with it.
        const auto other = beginToWrite(database.path(), [&ada](Database &file) {
            file.updateItem<PatientRow>(ada.patient_id, [](PatientRow &row) { row.label = "Ada"; });
        });
        // The row has to be read after the other's commit. A row read earlier would lack the new
        // label, and writing it back could undo that change.
        database.updateItem<PatientRow>(ada.patient_id, [](PatientRow &row) { row.full_name = "Lovelace"; });
        ada = *database.getItemFromPrimaryKey<PatientRow>(ada.patient_id);
        QCOMPARE(ada.label, QStringLiteral("Ada"));
        QCOMPARE(ada.full_name, QStringLiteral("Lovelace"));
    }

    void aChangedRowKeepsItsId()
    {
        const QTemporaryDir folder;
        Database database(folder.filePath(QStringLiteral("a.db")));
        database.openOrCreate();
        PatientRow stored;
        database.createNewItem(stored);
        const PatientRow edited{.label = QStringLiteral("Ada")};
        // The assignment replaces patient_id too, with the default of a row that was not stored.
        // The id given as the argument has to win, or the change would miss its row.
        QVERIFY(database.updateItem<PatientRow>(stored.patient_id, [&](PatientRow &row) { row = edited; }));
        QCOMPARE(database.getItemFromPrimaryKey<PatientRow>(stored.patient_id)->label, edited.label);
        QVERIFY(!database.updateItem(edited)); // never stored
    }
};

// The moc file is included below because a class with Q_OBJECT is defined in this source file and
// not in a header.
QTEST_GUILESS_MAIN(DatabaseTest)
#include "DatabaseTest.moc"
