// Which check is which, and what becomes of that which the user does to them.
#include "SpotCheckFixture.h"
#include "support/Views.h"

#include <QStyleHints>

using namespace SpotCheckConstants;

namespace {

SpotCheckGroup group(quint32 infoType, quint32 tavrekKey, qint64 timeMs, const char *patient)
{
    auto check = std::make_shared<VitalSignSpotCheck>();
    check->header = {{infoType, tavrekKey, SPOTCHECK_PAYLOAD_VER}, timeMs, {}};
    check->patientLabel = QString::fromLatin1(patient);
    return {
        .key = check->header.key, .minTimeMs = timeMs, .maxTimeMs = timeMs, .sessions = {{timeMs, check}}};
}

SpotCheckSession stored(const char *folder, SpotCheckTypeEnum type, qint64 timeMs)
{
    SpotCheckSession session;
    session.download_directory = QString::fromLatin1(folder);
    session.type = static_cast<int>(type);
    session.spot_check_time_milliseconds = timeMs;
    return session;
}

} // namespace

class SpotCheckPagesTest : public ViewTest {
    Q_OBJECT

private slots:
    void initTestCase() { QLoggingCategory::setFilterRules("overlays.warning=false"); }
    void init()
    {
        begin();
        m = std::make_unique<SpotCheckFixture>();
    }
    void cleanup()
    {
        m.reset();
        end();
    }

    // Monitors measure in the same second, and one monitor several kinds.
    void everyCheckIsItsOwn()
    {
        const std::map<QString, DeviceSpotChecks> records{
            {"a",
             {.groups = {group(ZORB_SPOTCHECK_INFO_TYPE, 1, 5000, "Zorb of a"),
                         group(VITAL_SIGN_SPOTCHECK_INFO_TYPE, 1, 5000, "a"),
                         group(VITAL_SIGN_SPOTCHECK_INFO_TYPE, 2, 5000, "a again")}}},
            {"b", {.groups = {group(VITAL_SIGN_SPOTCHECK_INFO_TYPE, 1, 5000, "b")}}}};
        const auto entries = findEntries(
            {stored("b", SpotCheckTypeEnum::VitalSign, 5000), stored("a", SpotCheckTypeEnum::VitalSign, 5000),
             stored("a", SpotCheckTypeEnum::VitalSign, 6000), stored("a", SpotCheckTypeEnum::CCHD, 5000),
             stored("c", SpotCheckTypeEnum::VitalSign, 5000), stored("a", SpotCheckTypeEnum::Zorb, 5000)},
            records);
        QStringList found;
        for (const SpotCheckEntry &entry : entries)
            found += entry.check->patientLabel;
        QCOMPARE(found, (QStringList{"b", "a", "Zorb of a"}));
    }

    void longCommentsStayWhole()
    {
        const QString comment = QStringLiteral("0123456789").repeated(7);
        record(2);
        for (const SpotCheckRow &check : checks())
            library().spotCheckRepo.updateSpotCheckSession(check.spot_check_id,
                                                           [&](SpotCheckRow &row) { row.comment = comment; });
        m->open();
        PageView view;
        QVERIFY(view.open("SpotChecksView/SpotChecksPage.qml",
                          {{"spotChecksViewModel", QVariant::fromValue(&m->screen)}}, {1024, 800}));
        settle(view);
        click(findTextField(view));
        for (const char *step : {"Next check", "Previous check"}) {
            click(findItem(view, [step](const QQuickItem *item) {
                return item->isEnabled() && item->property("toolTipText").toString() == QLatin1String(step);
            }));
            settle(view);
            click(findTextField(view));
        }
        QCOMPARE(m->screen.currentCheck(), 0);
        pressKeys(view, {Qt::Key_End, Qt::Key_Backspace, Qt::Key_Return});
        QCOMPARE(checks().front().comment, comment.chopped(1));
        QCOMPARE(checks().back().comment, comment);
    }

    void cardsFollowTheChosenCheck()
    {
        record(9);
        m->open();
        PageView view;
        QVERIFY(view.open("SpotChecksView/SpotChecksPage.qml",
                          {{"spotChecksViewModel", QVariant::fromValue(&m->screen)}}, {1024, 800}));
        settle(view);
        const auto press = [&view](const char *button) {
            click(findItem(view, [button](const QQuickItem *item) {
                return item->property("toolTipText").toString() == QLatin1String(button);
            }));
            settle(view);
        };
        press("Cards");
        QVERIFY(findCard(view, 0));
        press("Trend");
        m->screen.setCurrentCheck(7);
        press("Cards");
        QVERIFY(findCard(view, 7));
    }

    // Who reads a check to its end would else see the next patient's one under the pointer.
    void theWheelKeepsToTheCardThatItTurns()
    {
        record(9);
        m->open();
        PageView view;
        QVERIFY(view.open("SpotChecksView/SpotCheckCards.qml",
                          {{"spotChecksViewModel", QVariant::fromValue(&m->screen)}}, {1024, 400}));
        settle(view);
        QQuickItem *values = findItem(view, [](const QQuickItem *item) {
            return item->property("contentY").isValid() && item->mapToScene({}).x() < 300 &&
                   item->width() < 340;
        });
        const double end = values->property("contentHeight").toDouble() - values->height();
        QVERIFY(end > 0);
        values->setProperty("contentY", end);
        const QQuickItem *cards = findItem(
            view, [](const QQuickItem *item) { return item->property("arePatientsShown").isValid(); });
        QSignalSpy rolls(cards, SIGNAL(flickStarted()));
        startTurningWheel(values);
        QCOMPARE(rolls.size(), 0);
    }

    // Wherever it stops, a card begins at the left edge.
    void theLastCardCanBeSeenWhole()
    {
        record(9);
        m->open();
        PageView view;
        QVERIFY(view.open("SpotChecksView/SpotCheckCards.qml",
                          {{"spotChecksViewModel", QVariant::fromValue(&m->screen)}}, {1200, 700}));
        settle(view);
        QObject *cards = view.rootObject();
        for (int turn = 0; turn < 20 && !cards->property("atXEnd").toBool(); ++turn) {
            QVERIFY(QMetaObject::invokeMethod(cards, "flick", Q_ARG(qreal, -3000), Q_ARG(qreal, 0)));
            QTRY_VERIFY(!cards->property("moving").toBool());
        }
        QVERIFY(findCard(view, 8));
    }

    void aCardIsTakenOutByItsButton()
    {
        record(4);
        m->open();
        m->screen.setCurrentCheck(2);
        PageView view;
        QVERIFY(view.open("SpotChecksView/SpotCheckCards.qml",
                          {{"spotChecksViewModel", QVariant::fromValue(&m->screen)}}, {1400, 700}));
        lookAt(view, "cards", {{1400, 700}});
        const auto buttonOf = [&view](int check) {
            return findItem(view, [check](const QQuickItem *item) {
                return item->property("text") == "Take Out of\nSelection" && item->activeFocusOnTab() &&
                       std::floor(item->mapToScene({}).x() / 341) == check;
            });
        };
        QTest::mouseDClick(&view, Qt::LeftButton, {}, centre(buttonOf(0))); // the second one meets the next card
        settle(view);
        QCOMPARE(m->screen.checks()->rowCount(), 3);
        QVERIFY(buttonOf(0)->hasActiveFocus()); // of the next one
        for (const int left : {2, 1}) {
            pressKeys(view, {Qt::Key_Return, Qt::Key_Return}); // the second one too quick to be meant
            settle(view);
            QCOMPARE(m->screen.checks()->rowCount(), left);
            QTest::qWait(QGuiApplication::styleHints()->mouseDoubleClickInterval());
        }
        QVERIFY(!buttonOf(0)->isEnabled()); // something has to be left
        QCOMPARE(checks().size(), 4u);
    }

    void aCardIsPutAside()
    {
        record(3);
        m->open();
        m->screen.setCurrentCheck(2);
        m->screen.setComment(0, QStringLiteral("kept"));
        m->screen.takeOut(0);
        QCOMPARE(m->screen.checks()->rowCount(), 2);
        QCOMPARE(m->screen.currentCheck(), 1);
        QCOMPARE(m->screen.checksForReport()->spotCheckCount(SpotCheckTypeEnum::VitalSign), 2);
        QCOMPARE(checks().size(), 3u);
        QCOMPARE(checks().front().comment, QStringLiteral("kept"));
        m->screen.takeOut(1);
        m->screen.takeOut(0);
        m->screen.takeOut(0);
        QCOMPARE(m->screen.checks()->rowCount(), 0);
    }

    // Another Nelvar on the same library, between the user's look and his click.
    void whatSomebodyElseDidMeanwhileStays()
    {
        record(2);
        m->open();
        const qint64 first = checks().front().spot_check_id;
        const auto comment = [this] { return m->screen.checks()->rows().front().entry.comment.text; };
        m->screen.setComment(0, QStringLiteral("mi"));
        m->screen.setComment(0, QStringLiteral("mine"));
        library().spotCheckRepo.enterComment(first, {}, QStringLiteral("theirs"));
        m->screen.storeComments();
        QCOMPARE(checks().front().comment, QStringLiteral("theirs; mine"));
        m->screen.setComment(0, comment() + QLatin1Char('!'));
        m->screen.storeComments();
        QCOMPARE(checks().front().comment, QStringLiteral("theirs; mine!"));

        const PatientRow roe = library().patientRepo.createPatient({.label = "Roe"});
        library().spotCheckRepo.associateSessions({first}, roe.patient_id);
        const auto reported = m->screen.checksForReport();
        QCOMPARE(reported->sessionDataMap.begin()->second.front().patient->label, roe.label);
        QCOMPARE(m->screen.patient().label, roe.label);

        library().spotCheckRepo.deleteSpotCheckSession(first);
        m->screen.setComment(0, QStringLiteral("too late"));
        m->screen.storeComments();
        QCOMPARE(comment(), QStringLiteral("too late"));
        QVERIFY(!m->screen.checksForReport());
        m->screen.close();
        QCOMPARE(m->overlays.messages.size(), 3u);
        QVERIFY(m->overlays.messages.back().text.startsWith("too late"));
        QCOMPARE(checks().size(), 1u);
    }

    void thePatientIsRenamed()
    {
        record(2);
        const qint64 jane = library().patientRepo.createPatient({.full_name = "Jane Do"}).patient_id;
        for (const SpotCheckRow &check : checks())
            library().spotCheckRepo.associateSessions({check.spot_check_id}, jane);
        m->open();
        QCOMPARE(m->screen.patient().name, QStringLiteral("Jane Do"));
        m->screen.editPatient();
        QCOMPARE(m->patients.ids, std::vector{jane});
        library().patientRepo.updatePatient(jane, [](PatientRow &row) { row.full_name += QLatin1Char('e'); });
        m->patients.done();
        QCOMPARE(m->screen.patient().name, QStringLiteral("Jane Doe"));
        QCOMPARE(m->screen.patientCount(), 1);
    }

private:
    DataLibrary &library() { return m->model.library; }
    std::vector<SpotCheckRow> checks()
    {
        std::vector<SpotCheckRow> all = library().spotCheckRepo.getAllSpotChecks();
        std::ranges::sort(all, {}, &SpotCheckRow::spot_check_time_milliseconds);
        return all;
    }
    // Null unless all of it is in sight.
    static QQuickItem *findCard(const QQuickWindow &view, int check)
    {
        return findItem(view, [&view, check](const QQuickItem *item) {
            const QRectF place = item->mapRectToScene(item->boundingRect());
            return item->property("dateTime").isValid() && item->property("index") == check &&
                   place.x() >= 0 && place.right() <= view.width();
        });
    }
    // Vital signs, a minute apart.
    void record(int count)
    {
        std::vector<StoredSpotCheck> recorded;
        for (int i = 0; i < count; ++i)
            recorded.push_back(
                {.infoType = VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                 .payload = vitalSignsPayload(
                     {{"Tandel", {pulse(60. + i)}}, {"Temp", {temperature(37)}}, {"NIBP", {systolic(120)}}}),
                 .counterSec = 4000 + 60 * i});
        m->record(recorded);
    }

    std::unique_ptr<SpotCheckFixture> m;
};

QTEST_MAIN(SpotCheckPagesTest)
#include "SpotCheckPagesTest.moc"
