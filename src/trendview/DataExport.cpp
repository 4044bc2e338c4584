/*
 * Writes the open recording to a file in the background. exportTo() leaves the path to saveAs(),
 * askAndWrite() gathers the data and asks first when there is very much of it, and write() starts
 * the job and reports the outcome. The format is read from the settings when recordingChanged
 * arrives with an open recording, so a later change of the setting has no effect before the next
 * such signal.
 */
#include "trendview/DataExport.h"

#include "foundation/DurationText.h"
#include "ui/OverlayTexts.h"
#include "ui/ProposedFile.h"

DataExport::DataExport(const ShownRecording &recording, RecordingHeading &heading, DataLibrary &library,
                       IOverlays &overlays)
    : m_recording(recording), m_heading(heading), m_library(library), m_overlays(overlays)
{
    connect(&recording, &ShownRecording::recordingChanged, this, [this] {
        if (m_recording.isOpen())
            attempt(m_overlays,
                    [this] { m_format = m_library.settings.valueOf(Settings::DATA_EXPORT_FORMAT); });
        emit formatChanged();
    });
}

QString DataExport::title() const
{
    return QStringLiteral("Export as %1 file").arg(fileExtension().toUpper());
}

QUrl DataExport::folder() const
{
    return proposedFolder(m_library, m_overlays);
}

QString DataExport::fileName() const
{
    if (!m_heading.readPatient())
        return {};
    return proposedFileName(m_heading.hasPatient() ? m_heading.patient().label : QStringLiteral("Trend"),
                            m_recording.formatter());
}

void DataExport::exportTo(const QUrl &file)
{
    saveAs(file, fileExtension(), m_overlays, [this](const QString &path) { askAndWrite(path); });
}

// Between two recordings a device's clock may have been set from 2000 to today. Nobody can cancel the export
// of all that time, and hardly anybody wants it.
void DataExport::askAndWrite(const QString &path)
{
    constexpr qint64 MILLION = 1'000'000;
    if (!m_recording.isOpen())
        return;
    const ShownTrend &shown = m_recording.shown();
    const TrendExport data{shown.trend, m_recording.window(), shown.userAddedEvents};
    const auto &[startMs, endMs] = data.window.range;
    // At one sample per second the limit of ten million rows is passed after about 116 days.
    const bool isLarge = (endMs - startMs) / m_recording.samplePeriodMs() > 10 * MILLION;
    if (!isLarge || m_format == ExportType::EXCEL) { // which cannot be so large
        write(data, path);
        return;
    }
    const ExportSize size = expectedSize(data, m_format);
    // The answer may come after this function has returned, so the lambda holds copies of data and
    // path. The range includes its last millisecond: 0 to 59,999 makes 60 seconds thanks to the +
    // 1.
    m_overlays.showQuestionOverlay(MessageOverlayType::Caution, OverlayTexts::LARGE_EXPORT_TITLE,
                                   QString(OverlayTexts::LARGE_EXPORT_MSG)
                                       .arg(durationInWords((endMs - startMs + 1) / 1000))
                                       .arg(size.rows / MILLION)
                                       .arg(size.bytesText()),
                                   [=, this] { write(data, path); }, {});
}

void DataExport::write(const TrendExport &data, const QString &path)
{
    // One export at a time: a new one would replace m_job while it still runs.
    if (m_job && m_job->isRunning())
        return;
    const auto tell = [this](const ExportOutcome &outcome) {
        m_overlays.closeBusyIndicator();
        m_overlays.showMessageOverlay(outcome.success ? MessageOverlayType::Success
                                                      : MessageOverlayType::Fail,
                                      QStringLiteral("Data Export"), outcome.message, {});
    };
    // Shown before the job starts, so that tell has an indicator to close.
    m_overlays.showBusyIndicator(
        QStringLiteral("Exporting %1 file in progress...").arg(QLatin1String(exportName(m_format))));
    // Copies the format and does not capture this, so later changes to m_format do not reach a
    // running job.
    const auto work = [data, path, format = m_format](const std::stop_token &stop) {
        return exportToFile(data, path, format, stop);
    };
    m_job = std::make_unique<BackgroundJob>(work, tell, nullptr, nullptr);
}
