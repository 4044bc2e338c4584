#include "persistence/Database.h"

#include <QtTest>

class DatabaseTest : public QObject {
    Q_OBJECT

private slots:
    void rowsComeBackAsTheyWere()
    {
        const QTemporaryDir folder;
        DatabaseManager database(folder.filePath(QStringLiteral("a.db")));
        QVERIFY(database.initDB());

        PatientVM ada;
        ada.label = QStringLiteral("Åda's");
        ada.date_of_birth = QDate(1815, 12, 10);
        database.createNewItem(ada);
        QVERIFY(ada.patient_id != 0);
        ada.full_name = QStringLiteral("");
        database.updateItem(ada);

        database.closeConnection();
        QVERIFY(!database.initDB());
        const auto read = database.getItemFromPrimaryKey<PatientVM>(ada.patient_id);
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
        DatabaseManager database(folder.filePath(QStringLiteral("a.db")));
        database.initDB();
        const auto add = [&](int event) {
            CustomEvent row;
            row.custom_event_id = event;
            database.createNewItem(row);
        };
        add(1);
        database.transaction([&] {
            add(2);
            QVERIFY_EXCEPTION_THROWN(database.transaction([&] {
                add(3);
                add(1); // there is one already
            }),
                                     DatabaseError);
        });
        QCOMPARE(database.countItems<CustomEvent>(QStringLiteral("1")), 2);
        QVERIFY_EXCEPTION_THROWN(database.transaction([&] {
            add(4);
            throw DatabaseError(QStringLiteral("any"));
        }),
                                 DatabaseError);
        QCOMPARE(database.countItems<CustomEvent>(QStringLiteral("1")), 2);
    }
};

QTEST_GUILESS_MAIN(DatabaseTest)
#include "DatabaseTest.moc"
