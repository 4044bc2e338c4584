/*
 * Builds the parts of the program, connects them, gives them to QML and takes them down again. The
 * constructor has to finish the wiring before openWindow() loads the QML, which looks the parts up
 * by name. At the end, closing() decides whether the window may go: it first tries to store what
 * is unsaved, asks the user about the rest, and only then stops the parts.
 */
#include "app/Application.h"

#include "ui/OverlayTexts.h"
#include "ui/UserInterface.h"

#include <QLocale>
#include <QQmlContext>
#include <QWindow>

// Members are made in the order in which the class declares them, and many take references to
// earlier ones, so moving a declaration can hand out a member that does not exist yet. The two
// callbacks only keep this object and reach the screens when they are called.
Application::Application()
    : waterMark(FF_INTERNAL_USE_ONLY ? WaterMarkType::InternalUseOnly : WaterMarkType::NoWaterMark),
      settingsScreen(model, overlays),
      startUp(model.library, overlays, [this] { settingsScreen.openLocked(); }), importer(model, overlays),
      patientDialogs(model.library, overlays), trend(model, overlays, patientDialogs),
      spotChecks(model, overlays, patientDialogs), imports(model, overlays, patientDialogs, showSessions()),
      patients(model.library, overlays, patientDialogs, showSessions()),
      reports(model.library, overlays, waterMark)
{
    // The texts are English. Qt would turn scroll bars and columns round on a system in Arabic.
    QLocale::setDefault(QLocale::c());

    // Together these two make a round trip: the list asks for an import to be parsed again, and
    // once the importer is done, the list opens it.
    connect(&imports, &ImportsViewModel::reParseRequired, &importer, &Importer::reParse);
    connect(&importer, &Importer::imported, &imports, &ImportsViewModel::openImport);
    // A patient can be deleted from a recording or from spot checks. Either way the patient page
    // has to drop what it still shows.
    connect(trend.heading(), &RecordingHeading::patientDeleted, patients.patientPage(),
            &SinglePatientViewModel::forget);
    connect(&spotChecks, &SpotChecksViewModel::patientDeleted, patients.patientPage(),
            &SinglePatientViewModel::forget);

    prepareForQml(m_engine);
    registerEnumerations({&MainViewType::staticMetaObject});
    registerImportTypes();
    registerPatientTypes();
    registerReportTypes();
    registerTrendTypes();
    // QML gets pointers to members here, not copies. The engine is declared last in the class and
    // so destroyed first, while everything it points to still exists.
    m_engine.rootContext()->setContextProperties({
        {QStringLiteral("Nelvar"), QVariant::fromValue(this)},
        {QStringLiteral("OverlayRequests"), QVariant::fromValue(&overlays)},
        {QStringLiteral("SettingsScreen"), QVariant::fromValue(&settingsScreen)},
        {QStringLiteral("StartUp"), QVariant::fromValue(&startUp)},
        {QStringLiteral("Importer"), QVariant::fromValue(&importer)},
        {QStringLiteral("ImportsViewModel"), QVariant::fromValue(&imports)},
        {QStringLiteral("PatientsViewModel"), QVariant::fromValue(&patients)},
        {QStringLiteral("TrendViewModel"), QVariant::fromValue(&trend)},
        {QStringLiteral("SpotChecksViewModel"), QVariant::fromValue(&spotChecks)},
        {QStringLiteral("ReportsViewModel"), QVariant::fromValue(&reports)},
        {QStringLiteral("WaterMark"), QVariant::fromValue(&waterMark)},
    });
}

ShowSessions Application::showSessions()
{
    return [this](const SelectedSessions &selection) {
        if (const auto *recording = std::get_if<SelectedContinuousSessions>(&selection))
            trend.open(*recording);
        else
            spotChecks.open(std::get<SelectedSpotChecks>(selection));
    };
}

bool Application::openWindow()
{
    m_engine.load(QStringLiteral("qrc:/main.qml"));
    // load() returns no result. QML that fails to load leaves this list empty.
    return !m_engine.rootObjects().isEmpty();
}

QString Application::version()
{
    return QStringLiteral("%1 %2").arg(QLatin1String(OstranaNelvarConstants::appTitle),
                                       QLatin1String(OstranaNelvarConstants::appVersion));
}

QString Application::buildNumber()
{
    return QStringLiteral("Build Number %1").arg(QLatin1String(OstranaNelvarConstants::buildNumber));
}

void Application::leaveRecording()
{
    trend.close();
    spotChecks.close();
}

void Application::unloadDownload()
{
    // The screens leave the recording before the model gives up its share of it.
    leaveRecording();
    model.trend.reset();
}

// Tries to store the comments first and lists only those that could not be stored. Steps of edit
// mode are not stored here, so they count as a loss whenever there are some. An empty list means
// that nothing would be lost.
QStringList Application::storeBeforeExit()
{
    QStringList comments = spotChecks.storeComments();
    if (!trend.heading()->storeComment())
        comments += trend.heading()->comment();
    QStringList losses;
    if (!comments.isEmpty())
        losses += OverlayTexts::EXIT_COMMENT_MSG + comments.join(QLatin1Char('\n'));
    if (trend.editing()->isEdited())
        losses += QLatin1String(OverlayTexts::EXIT_EDIT_MSG);
    return losses;
}

bool Application::closing()
{
    // The question is still on screen, so a second attempt to close neither asks again nor gets
    // through.
    if (m_exit == Exit::Asked)
        return false;
    // After the user has agreed to the losses, nothing is stored or asked again.
    const QStringList losses = m_exit == Exit::Confirmed ? QStringList() : storeBeforeExit();
    if (!losses.isEmpty()) {
        const auto exit = [this] {
            // Set before close(), so that a closing() which this brings about goes straight
            // through.
            m_exit = Exit::Confirmed;
            qobject_cast<QWindow *>(m_engine.rootObjects().constFirst())->close();
        };
        // Set before the question is shown, so that it cannot overwrite the state that an answer
        // sets. Declining goes back to Unasked, and the next attempt stores and asks afresh.
        m_exit = Exit::Asked;
        overlays.showQuestionOverlay(MessageOverlayType::Deletion, OverlayTexts::EXIT_TITLE,
                                     losses.join(QStringLiteral("\n\n")), exit,
                                     [this] { m_exit = Exit::Unasked; });
        return false;
    }
    qInfo("closing application");
    reports.close();
    unloadDownload();
    importer.finish();
    return true;
}
