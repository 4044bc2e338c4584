#include "trendview/DataExport.h"

#include "model/export/TrendExport.h"
#include "model/shared/ProposedFile.h"

DataExport::DataExport(const ShownRecording &recording, TrendSession &session, DataLibrary &library,
                       IOverlays &overlays)
    : m_recording(recording), m_session(session), m_library(library), m_overlays(overlays)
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
    if (!m_session.readPatient())
        return {};
    return proposedFileName(m_session.hasPatient() ? m_session.patient().label : QStringLiteral("Trend"),
                            m_recording.formatter());
}

void DataExport::exportTo(const QUrl &file)
{
    saveAs(file, fileExtension(), m_overlays, [this](const QString &path) { writeTo(path); });
}

void DataExport::writeTo(const QString &path)
{
    if (!m_recording.isOpen() || (m_job && m_job->isRunning()))
        return;
    const auto tell = [this](const ExportOutcome &outcome) {
        m_overlays.closeBusyIndicator();
        m_overlays.showMessageOverlay(outcome.success ? MessageOverlayType::Success
                                                      : MessageOverlayType::Fail,
                                      QStringLiteral("Data Export"), outcome.message, {});
    };
    const ShownTrend &shown = m_recording.shown();
    m_overlays.showBusyIndicator(
        QStringLiteral("Exporting %1 file in progress...").arg(QLatin1String(exportName(m_format))));
    const TrendExport data{shown.trend, m_recording.window(), shown.userAddedEvents};
    const auto write = [data, path, format = m_format](const std::stop_token &stop) {
        return exportToFile(data, path, format, stop);
    };
    m_job = std::make_unique<BackgroundJob>(write, tell, nullptr, nullptr);
}
