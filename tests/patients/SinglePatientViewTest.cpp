// The page of one patient as a user works with it.
#include "PatientFixture.h"
#include "support/Views.h"

class SinglePatientViewTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        QLoggingCategory::setFilterRules(QStringLiteral("persistence*.info=false"));
        addFonts();
    }
    void init()
    {
        m_fixture = std::make_unique<PatientFixture>();
        f().model.library.settings.saveSetting(Settings::DATE_TIME_FORMAT,
                                               {DateFormatEnum::DD_B_YYYY, TimeFormatEnum::TwelveHour});
        f().model.library.patientRepo.updatePatient(f().patientId, [](PatientVM &patient) {
            patient.full_name = QStringLiteral("Margarethe Oppenheimer");
            patient.identification_number = QStringLiteral("0047-1183");
            patient.physician_name = QStringLiteral("Dr. Lindqvist");
            patient.date_of_birth = QDate(1961, 11, 30);
        });
    }
    void cleanup()
    {
        m_view.reset();
        m_fixture.reset();
        QCOMPARE(Complaints::texts(), QStringList());
    }

    void everythingIsReadable_data()
    {
        QTest::addColumn<int>("sessions");
        QTest::addColumn<int>("kinds");
        QTest::addColumn<int>("checks");
        QTest::addColumn<QSize>("size");
        const QSize small(1024, 646);
        const QSize large(1920, 930);
        QTest::newRow("all") << 300 << 4 << 40 << small;
        QTest::newRow("all large") << 300 << 4 << 40 << large;
        QTest::newRow("usual") << 4 << 1 << 6 << small;
        QTest::newRow("usual large") << 4 << 2 << 6 << large;
        QTest::newRow("spot checks") << 0 << 2 << 5 << small;
        QTest::newRow("sessions") << 30 << 0 << 0 << small;
        QTest::newRow("nothing") << 0 << 0 << 0 << small;
    }
    void everythingIsReadable()
    {
        QFETCH(int, sessions);
        QFETCH(int, kinds);
        QFETCH(int, checks);
        f().addSessions(sessions, QStringLiteral("Restless until 2 AM, sensor moved to the left hand"));
        std::vector<int> hours(checks);
        std::iota(hours.begin(), hours.end(), 0);
        const std::array byKind{SpotCheckTypeEnum::VitalSign, SpotCheckTypeEnum::CCHD,
                                SpotCheckTypeEnum::Zorb, SpotCheckTypeEnum::Zazudav};
        for (int kind = 0; kind < kinds; ++kind)
            f().addSpotChecks(byKind[kind], hours);
        QFETCH(QSize, size);
        open(size);
        if (kinds)
            f().checks(byKind[0]).onClickedItem(1);
        else
            f().sessions().onClickedItem(1);
        QCOMPARE(clippedTexts(*m_view), QStringList());
        takePicture(*m_view, QStringLiteral("patient ") + QLatin1String(QTest::currentDataTag()));
    }

private:
    PatientFixture &f() { return *m_fixture; }
    void open(QSize size = {1024, 646})
    {
        QVERIFY(f().page.open(f().patientId));
        m_view = std::make_unique<QQuickView>();
        prepareForQml(*m_view->engine());
        m_view->setColor(QStringLiteral("#3B5368"));
        m_view->setResizeMode(QQuickView::SizeRootObjectToView);
        m_view->resize(size);
        m_view->setInitialProperties(
            {{QStringLiteral("singlePatientViewModel"), QVariant::fromValue(&f().page)}});
        m_view->setSource(QUrl(QStringLiteral("qrc:/PatientView/SinglePatientViewItem.qml")));
        m_view->show();
        m_view->requestActivate();
        QVERIFY(QTest::qWaitForWindowActive(m_view.get()));
    }

    const Complaints m_complaints;
    std::unique_ptr<PatientFixture> m_fixture;
    std::unique_ptr<QQuickView> m_view;
};

QTEST_MAIN(SinglePatientViewTest)
#include "SinglePatientViewTest.moc"
