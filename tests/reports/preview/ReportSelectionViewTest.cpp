// The selection of reports as a user sees it.
#include "ChoicesFixture.h"
#include "reports/configuration/DefaultConfigurations.h"
#include "reports/preview/ReportTypes.h"
#include "reports/preview/SpotCheckChoices.h"
#include "support/FullRecording.h"
#include "support/Views.h"
#include "trend/catalogue/Channels.h"

using namespace ChannelConstants;
using enum ReportTypeEnum;

class ReportSelectionViewTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase()
    {
        addFonts();
        registerReportTypes();
    }
    void init() { m_complaints = std::make_unique<Complaints>(); }
    void cleanup()
    {
        m_view.reset();
        QCOMPARE(Complaints::texts(), QStringList());
    }

    void everyPanelOpens()
    {
        ReportConfigurationSet stored = defaultReportConfigurationSet();
        stored.configurations.push_back({.channelUUID = CHANNEL_ECG_UUID, .reportType = ECGSUMMARY});
        m_fixture = std::make_unique<ChoicesFixture>();
        m_fixture->choose(fullRecording({}), stored);
        show("ReportSelection", m_fixture->choices.get());

        const QVariantList tabs = m_fixture->choices->tabs();
        for (int tab = 0; tab < tabs.size(); ++tab) {
            m_view->rootObject()->setProperty("current", tab);
            settle(*m_view);
            forEachVisibleItem(m_view->contentItem(), [](QQuickItem *item) {
                if (item->property("isOpen").isValid())
                    item->setProperty("isOpen", true);
            });
            settle(*m_view);
            const QString label = tabs[tab].toMap()["label"].toString();
            lookAt(*m_view, QStringLiteral("reports %1").arg(label), {{1000, 1790}, {1346, 608}});
        }
    }

private:
    void show(const char *view, QObject *choices)
    {
        m_view = std::make_unique<PageView>();
        QVERIFY(m_view->open(QStringLiteral("ReportView/%1.qml").arg(view),
                             {{"choices", QVariant::fromValue(choices)}}, {800, 600}));
    }

    std::unique_ptr<Complaints> m_complaints;
    std::unique_ptr<ChoicesFixture> m_fixture;
    std::unique_ptr<PageView> m_view;
};

QTEST_MAIN(ReportSelectionViewTest)
#include "ReportSelectionViewTest.moc"
