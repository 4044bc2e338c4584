/*
 * Runs a paged list against a library of numbered rows that fetch() makes up from three members. A
 * test changes these between two calls to let rows appear, vanish or become unreadable. Each test
 * starts from a new list with the first 100 of 230 rows read. Since an id equals its row until
 * rows are added on top, a missing or doubled row shows up as a wrong number.
 */
#include "ui/PagedListModel.h"
#include "persistence/Database.h"
#include "support/RememberedOverlays.h"

#include <QtTest>

struct Numbered {
    qint64 id;
};
using List = PagedListModel<Numbered>;
using Step = std::function<void(List &)>;
Q_DECLARE_METATYPE(Step)
Q_DECLARE_METATYPE(std::set<qint64>)

class PagedListModelTest : public QObject {
    Q_OBJECT

private slots:
    // Runs before each test and each data row. The counters are set back before reload(), which
    // already reads from them.
    void init()
    {
        m_stored = 230;
        m_added = 0;
        m_isBroken = false;
        m_overlays.messages.clear();
        m_list = std::make_unique<List>(
            std::span<const ListRole<Numbered>>(), Paging{100, 50, 10}, m_overlays,
            [this](const PageRequest &wanted) { return fetch(wanted.fromIndex, wanted.amount); });
        m_list->reload();
    }

    void rowsComeBeforeTheUserReachesTheLast()
    {
        QCOMPARE(m_list->rowCount(), 100);
        m_list->fetchBehind(89);
        QCOMPARE(m_list->rowCount(), 100);
        // Ten rows before the end are enough to fetch: 89 left the 100 rows alone, 90 brings 150,
        // 149 brings 200 and 199 the last 30. The two calls at 229 find nothing more and must not
        // add rows again.
        for (const int row : {90, 149, 199, 229, 229})
            m_list->fetchBehind(row);
        QCOMPARE(m_list->rowCount(), 230);
        for (int row = 0; row < 230; ++row)
            QCOMPARE(m_list->rows()[row].id, row);
    }

    void rowsThatAnotherProgramAddedComeOnceToo()
    {
        // With three new rows on top, row 100 now holds id 97, which the list already has.
        // Appending the next page as it comes would double 97 to 99.
        m_added = 3;
        m_list->fetchBehind(99);
        QCOMPARE(m_list->rowCount(), 150);
        m_added = 5;
        m_list->selectAll();
        QCOMPARE(m_list->rowCount(), 235);
        QVERIFY(m_list->isAllSelected());
        for (int row = 0; row < 235; ++row)
            QCOMPARE(m_list->rows()[row].id, row - 5);
    }

    void whatIsGoneIsSelectedNoMore()
    {
        QSignalSpy changes(m_list.get(), SIGNAL(selectionChanged()));
        m_list->click(3);
        m_list->click(99);
        // -1 and 100 lie outside the 100 rows and change nothing. The three signals counted below
        // are the two clicks and the reload that drops id 99.
        m_list->click(-1);
        m_list->click(100);
        QCOMPARE(m_list->selectedRows().size(), 2u);
        QCOMPARE(m_list->data(m_list->index(3), SELECTED_ROLE), QVariant(true));
        m_stored = 50;
        m_list->reload();
        QCOMPARE(m_list->selectedIds(), std::set<qint64>{3});
        QCOMPARE(changes.size(), 3);
        m_list->selectOnly(4);
        QCOMPARE(m_list->selectedIds(), std::set<qint64>{4});
    }

    // What is left over from before must not share the fate of what is clicked now.
    void aClickAddsOnlyToWhatTheUserIsChoosing_data()
    {
        using Ids = std::set<qint64>;
        QTest::addColumn<Step>("since");
        QTest::addColumn<Ids>("afterAnother"); // row was clicked
        QTest::addColumn<Ids>("afterTheSame");
        const auto add = [](const char *name, const Step &since, const Ids &another, const Ids &same) {
            QTest::newRow(name) << since << another << same;
        };
        add("nothing", [](List &) {}, {1, 2}, {});
        add("sorted", [](List &list) { list.reorder(); }, {1, 2}, {});
        add("scrolled", [](List &list) { list.fetchBehind(99); }, {1, 2}, {});
        // After a refresh row 1 is left over from before: a click on row 2 replaces it instead of
        // adding to it, while a click on row 1 still deselects it.
        add("refreshed", [](List &list) { list.refresh(); }, {2}, {});
        add("read again after an action", [](List &list) { list.reloadWith({1}); }, {2}, {});
        add("right click", [](List &list) { list.clearSelection(), list.rightClick(1); }, {2}, {});
        // The first click on what the program selected keeps it, so {1} remains where a row
        // clicked before would be deselected.
        add("selected by the program", [](List &list) { list.clearSelection(), list.reloadWith({1}); }, {2},
            {1});
        const auto actOnNewRow = [](List &list) {
            list.clearSelection(), list.reloadWith({1}), list.reloadWith({1});
        };
        add("selected by the program, and an action since", actOnNewRow, {2}, {1});
    }
    void aClickAddsOnlyToWhatTheUserIsChoosing()
    {
        QFETCH(Step, since);
        const auto selectedAfter = [&](int row) {
            // Both runs share one list, so the second has to start without what the first left
            // selected.
            m_list->clearSelection();
            m_list->click(1);
            since(*m_list);
            m_list->click(row);
            return m_list->selectedIds();
        };
        QTEST(selectedAfter(2), "afterAnother");
        QTEST(selectedAfter(1), "afterTheSame");
    }

    void theSelectionReachesBeyondTheFetchedRows()
    {
        m_list->selectAll();
        QCOMPARE(m_list->rowCount(), 230);
        QVERIFY(m_list->isAllSelected());
        m_list->click(0);
        QVERIFY(!m_list->isAllSelected());
        m_list->reload();
        // 999 is not in the library and drops out; 220 is found although it lies beyond the first
        // page.
        QVERIFY(m_list->reloadWith({5, 220, 999}));
        QCOMPARE(m_list->selectedIds(), (std::set<qint64>{5, 220}));
        QVERIFY(m_list->isSelected(220));
        // Of 5 and 220 only 5 is left in the end, as 220 lies beyond the first 100 rows. The two
        // calls that fail select nothing.
        m_list->reload();
        m_isBroken = true;
        m_list->selectAll();
        QVERIFY(!m_list->reloadWith({6}));
        QCOMPARE(m_list->selectedIds(), std::set<qint64>{5});
    }

    void aLibraryThatCannotBeReadLeavesTheListAndTellsOnce()
    {
        m_isBroken = true;
        m_list->fetchBehind(99);
        // The same fetch failing again adds no message, but reload() is a new attempt and tells
        // again.
        m_list->fetchBehind(99);
        QCOMPARE(m_overlays.messages.size(), 1u);
        m_list->reload();
        QCOMPARE(m_overlays.messages.size(), 2u);
        QCOMPARE(m_list->rowCount(), 100);
    }

private:
    Page<Numbered> fetch(int from, int amount) const
    {
        if (m_isBroken)
            throw DatabaseError(QStringLiteral("disk I/O error"));
        const int total = m_stored + m_added;
        // The second value says whether the library reaches to the end of the page: for 50 rows
        // from row 200 of 230 it is false, and 30 rows come. A start behind the last row gives an
        // empty page.
        Page<Numbered> page{{}, total >= from + amount, total};
        // Taking off m_added lets stored rows keep their ids while they move down: with 3 added,
        // row 0 has id -3 and row 3 has id 0.
        for (int row = from; row < std::min(from + amount, total); ++row)
            page.rows.push_back({row - m_added});
        return page;
    }

    // Stands before m_list, which is given it, so that it is destroyed after the list.
    RememberedOverlays m_overlays;
    std::unique_ptr<List> m_list;
    int m_stored = 0;
    int m_added = 0; // at the top, since the list was read first
    bool m_isBroken = false;
};

QTEST_GUILESS_MAIN(PagedListModelTest)
#include "PagedListModelTest.moc"
