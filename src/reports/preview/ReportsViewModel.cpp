/*
 * Leads the report window from choosing through the preview to printing or saving. The view is the
 * state on which the steps depend: opening works only from Blank, a preview starts only from a
 * selection, and a late result is dropped unless the view is still Preview. Recordings and spot
 * checks share this path, and whichever of the two choice objects exists tells them apart. Pages
 * are made and printed in background jobs that hold copies or shared pointers, so leaving the
 * preview does not take their data away.
 */
#include "reports/preview/ReportsViewModel.h"

#include "foundation/FileHelper.h"
#include "model/ShownLabel.h"
#include "reports/painting/Paint.h"
#include "reports/painting/PrintDialog.h"
#include "ui/ProposedFile.h"
#include "ui/UserInterface.h"

#include <QFileInfo>
#include <QLoggingCategory>
#include <QPrinter>

namespace {

Q_LOGGING_CATEGORY(logger, "reports")

} // namespace

ReportsViewModel::ReportsViewModel(DataLibrary &library, IOverlays &overlays, const WaterMark &waterMark)
    : m_library(library), m_mainOverlays(overlays), m_waterMark(waterMark), m_store(library)
{}

void ReportsViewModel::open(const ShownTrend &shown)
{
    if (m_view != View::Blank)
        return; // a second click
    const bool isRead = attempt(front(), [&] {
        readSettings();
        const ReportConfigurationSet stored = m_store.load();
        const ThresholdComparator threshold =
            m_library.settings.valueOf(Settings::REPORT_THRESHOLD_COMPARATOR);
        // Before anything is kept: nothing may stay of a recording that does not open.
        m_input = readInput(shown);
        m_reportChoices = std::make_unique<ReportChoices>(shown, stored, threshold);
        // Taken after the fitting to the recording and not from the stored set: what the fitting
        // altered is then no difference in storeChoices(), and only later changes count.
        m_storedChoices = m_reportChoices->toStored();
    });
    if (!isRead)
        return;
    openWindow();
    if (!m_store.isStored()) {
        front().showMessageOverlay(
            MessageOverlayType::Caution, QStringLiteral("REPORT CHOICES"),
            QStringLiteral("The choices of reports in the data library cannot be read or "
                           "stored now.\nThe default ones are shown."),
            {});
    }
}

std::shared_ptr<const ReportInput> ReportsViewModel::readInput(const ShownTrend &shown)
{
    // Another Nelvar may have given the recording to somebody else.
    const auto session = readSelectedContinuousSessions(m_library, shown.sessions.sessionIds);
    // Thrown inside the attempt() of open(), before any choices are made, so the window is not
    // opened.
    if (!session)
        throw GoneFromLibrary("The recording is");
    auto input = std::make_shared<ReportInput>();
    input->header = {{}, shown.sessions.croppedSpan(), shown.sessions.comment.text, m_hospital};
    if (session->patientId)
        input->header.patientInfo = m_library.patientRepo.getPatient(*session->patientId);
    // The trend is shared and not copied; the input keeps it alive for as long as a job needs it.
    input->trend = shown.trend;
    input->window = shown.window();
    input->manualEvents = allManualEvents(*shown.trend, shown.userAddedEvents);
    input->sensorSettings = shown.sensorSettings;
    input->yRanges = m_library.yAxisConfigRepo.getAllYAxisConfigs();
    return input;
}

void ReportsViewModel::open(const SpotChecksByType &sessions)
{
    // The view is tested first, so that a second call does not reread the settings under an open
    // window.
    if (m_view != View::Blank || !attempt(front(), [this] { readSettings(); }))
        return;
    m_spotCheckChoices = std::make_unique<SpotCheckChoices>(sessions);
    openWindow();
}

void ReportsViewModel::readSettings()
{
    // Read at each opening and kept until the next, so a preview and its proposed file name use
    // the same date format.
    m_formatter = DateTimeFormatter(m_library.dateTimeFormat());
    m_hospital = m_library.settings.valueOf(Settings::HOSPITAL_INFORMATION);
}

void ReportsViewModel::close()
{
    if (m_view == View::Blank)
        return;
    // Must be read before setView() overwrites the view. From the preview nothing is stored here,
    // because makePreview() has already called storeChoices() on the way there.
    const bool isChoosing = m_view == View::ContinuousSelection;
    leavePreview();
    setView(View::Blank); // the window goes first
    m_overlays.reset();
    if (isChoosing)
        storeChoices();
    // Only now, since storeChoices() above still reads the choices.
    m_reportChoices.reset();
    m_spotCheckChoices.reset();
    m_input.reset();
}

QObject *ReportsViewModel::choices() const
{
    // The cast gives both branches one type. The result is null while neither kind of choices is
    // open.
    return m_reportChoices ? static_cast<QObject *>(m_reportChoices.get()) : m_spotCheckChoices.get();
}

void ReportsViewModel::setView(View view)
{
    m_view = view;
    emit viewChanged();
}

void ReportsViewModel::openWindow()
{
    m_overlays = std::make_unique<OverlayRequests>();
    showSelection();
}

void ReportsViewModel::showSelection()
{
    // The choice objects decide which selection appears, which is why close() must reset both of
    // them.
    setView(m_reportChoices ? View::ContinuousSelection : View::SpotCheckSelection);
}

// Who only looked at the reports takes nothing back that was chosen in another window or program.
void ReportsViewModel::storeChoices()
{
    const ReportConfigurationSet chosen = m_reportChoices->toStored();
    // The remembered set moves on only after a successful save, so changes that could not be saved
    // are tried again at the next call.
    if (chosen.configurations != m_storedChoices.configurations &&
        attempt(front(), [&] { m_store.saveChanges(chosen, m_storedChoices); }))
        m_storedChoices = chosen;
}

void ReportsViewModel::makePreview()
{
    if (m_view != View::ContinuousSelection && m_view != View::SpotCheckSelection)
        return;
    if (m_reportChoices)
        storeChoices();
    // Comes before the job, because show() and fail() do nothing in any other view.
    setView(View::Preview);
    // The request is put together here, before the job starts, and the job works on its own copy
    // without reading this object's members.
    m_making = std::make_unique<BackgroundJob>(
        [request = request()](const std::stop_token &stop) { return makeDocument(request, stop); },
        [this](PreviewDocument document) { show(std::move(document)); },
        [this](const std::exception &error) {
            qCWarning(logger, "%s", error.what());
            fail(QStringLiteral("The reports could not be made."));
        },
        nullptr);
}

PreviewRequest ReportsViewModel::request() const
{
    PreviewRequest request{{}, m_formatter, label(m_waterMark.type())};
    if (m_reportChoices)
        request.chosen = ChosenReports{m_input, m_reportChoices->chosen()};
    else
        request.chosen =
            ChosenSpotChecks{m_spotCheckChoices->sessions(), m_spotCheckChoices->grouping(), m_hospital};
    return request;
}

void ReportsViewModel::show(PreviewDocument document)
{
    if (m_view != View::Preview)
        return; // the user went back meanwhile
    const QString missing =
        QStringLiteral("There is no valid data for:\n%1").arg(document.missing.join(QLatin1Char('\n')));
    // Without a single page the user returns to the selection with a message; with some pages the
    // preview opens and a caution names the missing reports.
    if (document.pages.empty()) {
        fail(missing);
        return;
    }
    // The file is written while the document still holds its bytes, before the move below. Both
    // members are set before previewChanged(), so whoever then asks for the address and the
    // description gets the new ones.
    m_file = std::make_unique<PreviewFile>(document.pdf, QDateTime::currentDateTime());
    m_document = std::make_shared<const PreviewDocument>(std::move(document));
    emit previewChanged();
    if (!m_document->missing.empty())
        front().showMessageOverlay(MessageOverlayType::Caution, QStringLiteral("Missing Reports"), missing,
                                   {});
}

void ReportsViewModel::fail(const QString &text)
{
    if (m_view != View::Preview)
        return;
    // Returns to the selection before the message is shown, so that no half-made preview is left
    // behind it.
    goBack();
    front().showMessageOverlay(MessageOverlayType::Fail, QStringLiteral("No Preview"), text, {});
}

void ReportsViewModel::previewFailed()
{
    fail(QStringLiteral("The reports could not be shown."));
}

void ReportsViewModel::goBack()
{
    if (m_view != View::Preview)
        return;
    leavePreview();
    showSelection();
}

void ReportsViewModel::leavePreview()
{
    if (m_making)
        m_making->cancel(); // the next run waits for it, but it gives way before anybody notices
    // This removes the PDF from the disk, unless keep() has made it the user's. A running print
    // job is not affected, as it shares the document and does not read the file.
    m_file.reset();
    m_document.reset();
    emit previewChanged();
}

QUrl ReportsViewModel::pdfUrl() const
{
    return m_file ? QUrl::fromLocalFile(m_file->path()) : QUrl();
}

QString ReportsViewModel::description() const
{
    return m_document ? m_document->description : QStringLiteral("Report Preview Loading..");
}

void ReportsViewModel::print()
{
    if (!m_document)
        return;
    const auto printer = std::make_shared<QPrinter>(QPrinter::HighResolution);
    // The document is tested again after the dialog, since the preview may have been left while it
    // was open.
    if (choosePrinter(*printer, static_cast<int>(m_document->pages.size())) && m_document)
        printOn(printer);
}

void ReportsViewModel::printOn(const std::shared_ptr<QPrinter> &printer)
{
    printer->setDocName(QLatin1String(DOCUMENT_TITLE));
    // Used for both outcomes of the job: a false from printPages() and an exception lead to the
    // same message.
    const auto tell = [this](bool isPrinted) {
        emit isPrintingChanged();
        if (!isPrinted)
            front().showMessageOverlay(MessageOverlayType::Fail, QStringLiteral("Error"),
                                       QStringLiteral("Failed to print report."), {});
    };
    // The job shares ownership of the document and the printer, so both outlive a preview that is
    // left during printing.
    m_printing = std::make_unique<BackgroundJob>(
        [document = m_document, printer](const std::stop_token &) {
            return printPages(document->pages, *printer);
        },
        tell, [tell](const std::exception &) { tell(false); }, nullptr);
    emit isPrintingChanged();
}

QUrl ReportsViewModel::folder()
{
    return proposedFolder(m_library, front());
}

QString ReportsViewModel::fileName() const
{
    // The conditional yields a temporary, which the const reference keeps alive to the end of the
    // function. Spot checks have no m_input and therefore no patient here.
    const auto &patient = m_input ? m_input->header.patientInfo : std::nullopt;
    const QString label = patient ? shownLabel(patient->label).trimmed() : QString();
    // A label of blanks alone is empty after trimming, and the name then starts from Report.
    return proposedFileName(label.isEmpty() ? QStringLiteral("Report") : label, m_formatter);
}

void ReportsViewModel::savePdf(const QUrl &file)
{
    if (m_document)
        saveAs(file, QStringLiteral("pdf"), front(), [this](const QString &path) { writePdf(path); });
}

void ReportsViewModel::writePdf(const QString &path)
{
    // Tested again, because this runs as a callback of saveAs() and the preview may be gone by
    // then.
    if (!m_document)
        return;
    try {
        writeBytesToFile(path, m_document->pdf);
        // The user may save onto the preview's own file. Without keep() the report just saved
        // would be deleted together with m_file.
        if (QFileInfo(path) == QFileInfo(m_file->path()))
            m_file->keep(); // it is the user's now
        qCInfo(logger, "PDF file saved");
        front().showMessageOverlay(MessageOverlayType::Success, QLatin1String(DOCUMENT_TITLE),
                                   QStringLiteral("PDF file saved successfully."), {});
    } catch (const std::exception &error) {
        // The exact error goes to the log, while the user gets a general message.
        qCWarning(logger, "%s", error.what());
        front().showMessageOverlay(MessageOverlayType::Fail, QStringLiteral("Error"),
                                   QStringLiteral("Failed to save report."), {});
    }
}

void registerReportTypes()
{
    registerEnumerations({&OptionSection::staticMetaObject, &ReportViewType::staticMetaObject});
}
