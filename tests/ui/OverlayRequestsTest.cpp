#include "ui/OverlayRequests.h"

#include <QtTest>

class OverlayRequestsTest : public QObject {
    Q_OBJECT

private slots:
    void anAnswerGoesToTheNewestRequestAlone()
    {
        QStringList answers;
        const auto note = [&](const char *answer) {
            return [&answers, answer] { answers += QLatin1String(answer); };
        };
        OverlayRequests overlays;
        overlays.showQuestionOverlay(MessageOverlayType::Deletion, {}, {}, note("deleted"), note("kept"));
        overlays.showMessageOverlay(MessageOverlayType::Normal, {}, {}, note("read"));
        overlays.accepted();
        QCOMPARE(answers, QStringList(QStringLiteral("read")));
        overlays.rejected();
        QCOMPARE(answers.last(), QStringLiteral("kept"));
        overlays.accepted(); // there is nothing left to answer
        QCOMPARE(answers.size(), 2);
    }

    void aFailureOfSeveralReadsIsToldOnce()
    {
        OverlayRequests overlays;
        const QSignalSpy shown(&overlays, &OverlayRequests::messageOverlayShow);
        int read = 0;
        for (const char *text : {"locked", "locked", "gone", "locked"})
            overlays.showMessageOverlay(MessageOverlayType::Fail, {}, QLatin1String(text), {});
        for (int i = 0; i < 2; ++i)
            overlays.showMessageOverlay(MessageOverlayType::Fail, {}, {}, [&] { ++read; });
        QCOMPARE(shown.size(), 5);
        for (int i = 0; i < 5; ++i)
            overlays.accepted();
        QCOMPARE(read, 2);
    }

    void anAnswerMayAskTheNextQuestion()
    {
        bool isSure = false;
        OverlayRequests overlays;
        const auto ask = [&](std::function<void()> accepted) {
            overlays.showQuestionOverlay(MessageOverlayType::Normal, {}, {}, std::move(accepted), {});
        };
        ask([&] { ask([&] { isSure = true; }); });
        overlays.accepted();
        QVERIFY(!isSure);
        overlays.accepted();
        QVERIFY(isSure);
    }

    void whatIsChosenInAMenuMayOpenTheNext()
    {
        QStringList chosen;
        OverlayRequests overlays;
        const QSignalSpy shown(&overlays, &OverlayRequests::menuShow);
        const auto replace = [&, answer = QStringLiteral("second")] {
            overlays.openMenu(0, 0, {});
            chosen += answer;
        };
        overlays.openMenu(3, 4, {{QStringLiteral("A"), [&] { chosen += "first"; }}, {"B", replace}});
        QCOMPARE(shown.at(0), (QVariantList{3.0, 4.0, QStringList{"A", "B"}}));
        for (const int place : {-1, 2, 1, 0})
            overlays.chooseInMenu(place);
        QCOMPARE(chosen, QStringList(QStringLiteral("second")));
    }
};

QTEST_GUILESS_MAIN(OverlayRequestsTest)
#include "OverlayRequestsTest.moc"
