/*
 * Clicks and keys on the switch between charts and cards, checked by its signals and by
 * areCardsChosen. init() opens a small view for each test and takes its root item as the toggle,
 * which lives no longer than the view.
 */
#include "support/Views.h"

#include <QQmlProperty>

class ChartsOrCardsTest : public ViewTest {
    Q_OBJECT

private slots:
    void init()
    {
        begin();
        m_view = std::make_unique<PageView>();
        QVERIFY(m_view->open(QStringLiteral("SpotChecksView/ChartsOrCards.qml"), {}, {100, 40}));
        m_toggle = m_view->rootObject();
    }
    void cleanup()
    {
        m_view.reset();
        end();
    }

    void tellsWhichSideWasClicked()
    {
        const QSignalSpy charts(m_toggle, SIGNAL(chartsClicked()));
        const QSignalSpy cards(m_toggle, SIGNAL(cardsClicked()));
        // Right of the middle is the side of the cards, left of it that of the charts.
        QTest::mouseClick(m_view.get(), Qt::LeftButton, {}, centre(m_toggle) + QPoint(20, 0));
        QCOMPARE(m_toggle->property("areCardsChosen"), true);
        QTest::mouseClick(m_view.get(), Qt::LeftButton, {}, centre(m_toggle) - QPoint(20, 0));
        QCOMPARE(m_toggle->property("areCardsChosen"), false);
        QCOMPARE(charts.count(), 1);
        QCOMPARE(cards.count(), 1);
    }

    void keepsFollowingItsModelAfterAKey()
    {
        QQmlProperty::write(m_toggle, QStringLiteral("areCardsChosen"), false);
        pressKeys(*m_view, {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Return});
        QCOMPARE(m_toggle->property("areCardsChosen"), true);
        // A key has changed the property from inside; a value set from outside must still take
        // effect afterwards.
        m_toggle->setProperty("areCardsChosen", false);
        QCOMPARE(m_toggle->property("areCardsChosen"), false);
    }

private:
    std::unique_ptr<PageView> m_view;
    QQuickItem *m_toggle = nullptr;
};

QTEST_MAIN(ChartsOrCardsTest)
#include "ChartsOrCardsTest.moc"
