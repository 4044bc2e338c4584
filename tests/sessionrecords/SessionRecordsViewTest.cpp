// The pages of spot checks as a user sees them.
#include "SpotCheckFixture.h"
#include "support/Views.h"

class SessionRecordsViewTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { addFonts(); }

    void vitalSigns()
    {
        // Declared before the view, so that it is destroyed after it: the page holds a pointer to
        // fixture.screen as long as it is open.
        SpotCheckFixture fixture;
        fixture.record({{.infoType = SpotCheckConstants::VITAL_SIGN_SPOTCHECK_INFO_TYPE,
                         .payload = vitalSignsPayload({{"Tandel", {pulse(98)}}}),
                         .counterSec = 4000}});
        fixture.open();
        PageView view;
        // Opening the page is the only step verified here; what it draws goes into the picture.
        QVERIFY(view.open("SessionRecordsView/SpotChecksPage.qml",
                          {{"sessionRecordViewModel", QVariant::fromValue(&fixture.screen)}}, {1024, 800}));
        settle(view);
        takePicture(view, "spot checks");
    }
};

QTEST_MAIN(SessionRecordsViewTest)
#include "SessionRecordsViewTest.moc"
