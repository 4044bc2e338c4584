/*
 * Checks what a selection of sessions amounts to when it is shown, charted or reported. Continuous
 * sessions are stored in a test library and read back by readSelectedContinuousSessions() as one
 * recording with a common time axis, patient and comment. The spot check tests need no library:
 * they fill a selection or a report in memory and ask for its type, whether it can be trended, and
 * its order.
 */
#include "model/SelectedSessions.h"
#include "support/TestLibrary.h"

#include <QtTest>

class SelectedSessionsTest : public QObject {
    Q_OBJECT

private slots:
    void sessionsAreShownAsOneRecording()
    {
        TestLibrary library;
        std::vector<qint64> ids;
        // The later session is stored first, so the order of the ids is not that of time. Each has
        // a crop of its own, from 2 s to 4 s after its start.
        for (const qint64 startMs : {20'000, 0}) {
            const ContinuousSessionRow session{.patient_id = 7,
                                               .start_date_milliseconds = startMs,
                                               .end_date_milliseconds = startMs + 18'000,
                                               .comment = "restless"};
            ids.push_back(library.continuousRepo.createContinuousSession(session).continuous_session_id);
            library.editRepo.saveTrendEdits({ids.back()}, 1, {}, TimeRange{startMs + 2'000, startMs + 4'000});
        }
        const auto both = readSelectedContinuousSessions(library, ids);
        // From 0 to 38,000 ms, and the last sample lasts 2 s more: 40 s. The crops of the single
        // sessions do not narrow the window of both.
        QCOMPARE(both->durationSec(), 40);
        QCOMPARE(both->trendWindow().range.startMs, 0);
        QCOMPARE(both->trendWindow().range.endMs, 39'999); // another session may begin at 40 s
        QCOMPARE(both->patientId, std::optional<qint64>(7));
        QCOMPARE(both->comment.text, QString());

        const auto one = readSelectedContinuousSessions(library, {ids[0]});
        QCOMPARE(one->comment.text, QStringLiteral("restless"));
        QCOMPARE(one->croppedSpan().startMs, 22'000);
        QCOMPARE(one->trendWindow().range.endMs, 24'000);
        // Up to the end of the time axis.
        library.editRepo.saveTrendEdits({ids[0]}, 1, {}, TimeRange{22'000, 40'000});
        // A crop up to 40,000 ms is held to the last millisecond of the recording.
        QCOMPARE(readSelectedContinuousSessions(library, {ids[0]})->trendWindow().range.endMs, 39'999);
        // One id that is not in the library makes the whole selection empty, instead of showing
        // the rest.
        QVERIFY(!readSelectedContinuousSessions(library, {ids[0], 99}));
    }

    // Spot checks as "patient:type", 0 for none.
    void spotChecksOfOneKindAndPatientAreCharted_data()
    {
        QTest::addColumn<QStringList>("chosen");
        QTest::addColumn<int>("type"); // -1: none
        QTest::addColumn<bool>("canBeTrended");
        QTest::newRow("nothing") << QStringList() << -1 << false;
        QTest::newRow("alike") << QStringList{"5:2", "5:2"} << 2 << true;
        QTest::newRow("without patients") << QStringList{"0:0", "0:0"} << 0 << true;
        // The type is known here, but values of two patients must not share a chart.
        QTest::newRow("two patients") << QStringList{"5:2", "5:2", "6:2"} << 2 << false;
        QTest::newRow("two types") << QStringList{"5:2", "5:1"} << -1 << false;
        QTest::newRow("unknown type") << QStringList{"5:9"} << -1 << false;
    }
    void spotChecksOfOneKindAndPatientAreCharted()
    {
        QFETCH(QStringList, chosen);
        SelectedSpotChecks selection;
        for (const QString &text : chosen) {
            SpotCheckSession session;
            // Patient 0 is left unset, so two checks without a patient count as alike.
            if (const qint64 patient = text.section(QLatin1Char(':'), 0, 0).toLongLong())
                session.patient_id = patient;
            session.type = text.section(QLatin1Char(':'), 1).toInt();
            selection.sessions.push_back(session);
        }
        const auto type = selection.sessionType();
        QTEST(type ? static_cast<int>(*type) : -1, "type");
        QTEST(selection.canBeTrended(), "canBeTrended");
    }

    void aReportHasItsSpotChecksByTypeAndTime()
    {
        using namespace SpotCheckConstants;
        std::vector<ReportedSpotCheck> sessions;
        // Given in the order 3, 9, 1 ms, with the time as comment. The first Zorb check of the
        // report therefore has to be "1", which shows the sorting within a type.
        for (const auto &[infoType, ms] : {std::pair{ZORB_SPOTCHECK_INFO_TYPE, 3},
                                           {VITAL_SIGN_SPOTCHECK_INFO_TYPE, 9},
                                           {ZORB_SPOTCHECK_INFO_TYPE, 1}}) {
            auto check = std::make_shared<SpotCheck>();
            check->header.key.eventInfoType = infoType;
            check->header.timeStamp = ms;
            sessions.push_back({check, {}, QString::number(ms)});
        }
        const SpotChecksByType report(std::move(sessions));
        QCOMPARE(report.spotCheckCount(SpotCheckTypeEnum::Zorb), 2);
        QCOMPARE(report.spotCheckCount(SpotCheckTypeEnum::VitalSign), 1);
        QCOMPARE(report.spotCheckCount(SpotCheckTypeEnum::CCHD), 0);
        QCOMPARE(report.sessionDataMap.at(SpotCheckTypeEnum::Zorb).front().comment, QStringLiteral("1"));
    }
};

QTEST_GUILESS_MAIN(SelectedSessionsTest)
#include "SelectedSessionsTest.moc"
