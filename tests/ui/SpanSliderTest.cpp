// The slider under the charts: a pixel stands for a minute of 400, between grips of 17 pixels.
#include "support/Views.h"
#include "ui/TimeAxis.h"

#include <QQmlContext>

namespace {

constexpr double MINUTE = 60'000;
constexpr int GRIP = 17;

} // namespace

class SpanSliderTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        QVERIFY(m_view.open());
        m_view.rootContext()->setContextProperty(QStringLiteral("timeAxis"), &m_axis);
        m_axis.setLimits({0, static_cast<qint64>(400 * MINUTE)});
    }
    // Each row starts from minutes 100 to 200 on a new slider, while view and axis live on. The
    // width of 434 is 400 pixels for the minutes plus two grips.
    void init()
    {
        begin();
        m_axis.show(100 * MINUTE, 200 * MINUTE);
        m_view.show(QStringLiteral("import Charts 1.0\nSpanSlider { axis: timeAxis; width: 434 }"));
    }
    void cleanup() { end(); }

    void followsThePointer_data()
    {
        QTest::addColumn<int>("press");
        QTest::addColumn<QList<int>>("moves");
        QTest::addColumn<QString>("span"); // of 100-200 before
        // The start grip covers pixels 100 to 116, with its middle at 108. What follows is shifted
        // by its width: minute 150 inside the frame is at pixel 167, and the end grip begins at
        // 217, with its middle at 225.
        const int start = 100 + GRIP / 2;
        const int end = 200 + GRIP + GRIP / 2;
        const int frame = 150 + GRIP;
        // Moves count from the press, not from one another: 10 and then -40 puts the start at 100
        // - 40 = 60.
        QTest::newRow("start") << start << QList<int>{10, -40} << "60-200";
        QTest::newRow("start, beyond its limit") << start << QList<int>{-300} << "0-200";
        // A grip that passes the other pushes it along, 2 minutes ahead: the start goes to 100 +
        // 150 = 250 and the end to 252.
        QTest::newRow("start pushes the end") << start << QList<int>{150} << "250-252";
        QTest::newRow("start, only pressed") << start << QList<int>{} << "100-200";
        QTest::newRow("end") << end << QList<int>{30} << "100-230";
        QTest::newRow("end pushes the start") << end << QList<int>{-150} << "48-50";
        // The end is first pulled to the lower limit and pushes the start to 0, where it stays
        // when the end turns back and runs to 400.
        QTest::newRow("end, beyond both limits") << end << QList<int>{-220, 230} << "0-400";
        QTest::newRow("frame") << frame << QList<int>{-30, 20} << "120-220";
        QTest::newRow("frame, beyond its limit") << frame << QList<int>{300} << "300-400";
        // The frame is held at 300-400 first, yet what the pointer went too far is not lost: back
        // at 20 it gives 120-220.
        QTest::newRow("frame, back from there") << frame << QList<int>{300, 20} << "120-220";
        // The press centres the frame on minute 350, as 300-400, and the move then takes off 10.
        QTest::newRow("beside the frame") << 350 + GRIP << QList<int>{-10} << "290-390";
    }
    void followsThePointer()
    {
        QFETCH(int, press);
        QFETCH(QList<int>, moves);
        QFETCH(QString, span);
        QTest::mousePress(&m_view, Qt::LeftButton, {}, {press, 25});
        for (const int move : moves)
            QTest::mouseMove(&m_view, {press + move, 25});
        QTest::mouseRelease(&m_view, Qt::LeftButton, {}, {press + (moves.isEmpty() ? 0 : moves.back()), 25});
        QCOMPARE(shownSpan(), span);
    }

    void keysMoveWhatHasTheFocus()
    {
        QStringList spans;
        for (int i = 0; i < 3; ++i) {
            pressKeys(m_view, {Qt::Key_Tab, Qt::Key_Right});
            spans += shownSpan();
        }
        // Tab reaches the frame, the start and the end in turn. The frame moves by a tenth of its
        // 100 minutes, a grip by a twentieth of the length in sight: 5 of 100, then 4.75 of 95.
        QCOMPARE(spans.join(' '), "110-210 115-210 115-214.75");
    }

private:
    QString shownSpan() const
    {
        return QStringLiteral("%1-%2").arg(m_axis.from() / MINUTE).arg(m_axis.to() / MINUTE);
    }

    // Declared before the view, whose QML reads it, and so destroyed after it.
    TimeAxis m_axis{TimeAxis::Clock::Device};
    ControlView m_view{{480, 100}};
};

QTEST_MAIN(SpanSliderTest)
#include "SpanSliderTest.moc"
