// The shown recording as a table in a file, in the format that the user chose in the settings.
#pragma once

#include "foundation/BackgroundJob.h"
#include "foundation/SettingsTypes.h"
#include "model/export/TrendExport.h"
#include "trendview/RecordingHeading.h"

#include <QUrl>

class DataExport : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString title READ title NOTIFY formatChanged)
    Q_PROPERTY(QString fileExtension READ fileExtension NOTIFY formatChanged)

public:
    DataExport(const ShownRecording &recording, RecordingHeading &heading, DataLibrary &library,
               IOverlays &overlays);

    QString title() const; // "Export as CSV file"
    QString fileExtension() const { return QLatin1String(::fileExtension(m_format)); }

public slots:
    // What the dialog proposes: the place of reports, and whose data it is and when it was exported.
    QUrl folder() const;
    QString fileName() const; // without extension; empty when nobody can tell, as the user knows then

    // The user is told how it went, and asked before the file gets very large. When the program ends
    // meanwhile there is no file.
    void exportTo(const QUrl &file);

signals:
    void formatChanged();

private:
    void askAndWrite(const QString &path);
    void write(const TrendExport &data, const QString &path);

    const ShownRecording &m_recording;
    RecordingHeading &m_heading;
    DataLibrary &m_library;
    IOverlays &m_overlays;
    ExportType m_format = Settings::DATA_EXPORT_FORMAT.initial();
    std::unique_ptr<BackgroundJob> m_job;
};
