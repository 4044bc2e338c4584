// The event list, the flags and the event editor as a user works with them.
#include "TrendFixture.h"
#include "support/FullRecording.h"
#include "support/Views.h"
#include "trendview/TrendTypes.h"

class TrendEventsViewTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        addFonts();
        registerTrendTypes();
    }
    void init() { m_complaints = std::make_unique<Complaints>(); }
    void cleanup()
    {
        m_complaints.reset();
        QCOMPARE(Complaints::texts(), QStringList());
    }

    void eventsAreEnteredAndListed()
    {
        TrendFixture fixture;
        fixture.record(fullRecording({}));
        PageView view;
        QVERIFY(view.open("TrendView/TrendDisplayView.qml",
                          {{"trendViewModel", QVariant::fromValue(&fixture.screen)}}, {1024, 800}));
        TrendEvents &events = *fixture.screen.events();
        events.setListOpen(true);
        settle(view);
        look(view, "event list");

        events.addEvent();
        Form form = fixture.overlays.forms.back();
        QObject *popup = open(view, form);
        settle(view);
        look(view, "event editor");
        click(findText(view, "NICU"));
        click(findText(view, "Cautionary"));
        click(findText(view, "Apnea"));
        settle(view);
        look(view, "event editor filled");
        click(findText(view, "custom"));
        settle(view);
        click(findTextField(view));
        typeText(view, "Turned to the left");
        look(view, "event editor custom");
        pressKeys(view, {Qt::Key_Return});
        QVERIFY(popup->property("isDone").toBool());
    }

private:
    static void look(QQuickWindow &window, const char *name)
    {
        lookAt(window, QString::fromLatin1(name), {{1920, 1080}, {940, 440}, {1024, 800}});
    }
    // As the program's window does it.
    static QObject *open(QQuickView &view, const Form &form)
    {
        QQmlComponent component(view.engine());
        component.setData("import QtQuick 2.15\n"
                          "Item {\n"
                          "    property bool isDone\n"
                          "    function open(view, properties) {\n"
                          "        const form = Qt.createComponent('qrc:/' + view).createObject(this, properties)\n"
                          "        form.accepted.connect(() => { isDone = true; form.close() })\n"
                          "        form.rejected.connect(form.close)\n"
                          "        form.open()\n"
                          "    }\n"
                          "}\n",
                          {});
        auto *host = qobject_cast<QQuickItem *>(component.create());
        host->setParent(&view);
        host->setParentItem(view.contentItem());
        QMetaObject::invokeMethod(host, "open", Q_ARG(QVariant, form.view), Q_ARG(QVariant, form.properties));
        return host;
    }

    std::unique_ptr<Complaints> m_complaints;
};

QTEST_MAIN(TrendEventsViewTest)
#include "TrendEventsViewTest.moc"
