// The report window: the user chooses reports of a recording or of spot checks, looks at them as one PDF, and
// prints or saves it.
#pragma once

#include "foundation/BackgroundJob.h"
#include "model/ShownTrend.h"
#include "reports/configuration/ReportConfigurationStore.h"
#include "reports/preview/PreviewDocument.h"
#include "reports/preview/PreviewFile.h"
#include "reports/preview/ReportChoices.h"
#include "reports/preview/SpotCheckChoices.h"
#include "ui/OverlayRequests.h"
#include "ui/WaterMark.h"

#include <QUrl>

class QPrinter;

namespace ReportViewType { // the pages of the report window
Q_NAMESPACE
enum class Enum { Blank = 0, ContinuousSelection = 1, Preview = 2, SpotCheckSelection = 3 };
Q_ENUM_NS(Enum)
} // namespace ReportViewType

class ReportsViewModel : public QObject {
    Q_OBJECT
    Q_PROPERTY(int view READ view NOTIFY viewChanged)            // ReportViewType; blank: there is no window
    Q_PROPERTY(QObject *choices READ choices NOTIFY viewChanged) // what the selection shows
    Q_PROPERTY(QObject *overlays READ overlays NOTIFY viewChanged) // of this window
    Q_PROPERTY(QUrl pdfUrl READ pdfUrl NOTIFY previewChanged)      // empty while it is made
    Q_PROPERTY(QString description READ description NOTIFY previewChanged)
    Q_PROPERTY(bool isPrinting READ isPrinting NOTIFY isPrintingChanged) // one document at a time

public:
    // `overlays` are those of the main window, for what goes wrong while there is no report window.
    ReportsViewModel(DataLibrary &library, IOverlays &overlays, const WaterMark &waterMark);

    void open(const ShownTrend &shown);
    void open(const SpotChecksByType &sessions);

    int view() const { return static_cast<int>(m_view); }
    QObject *choices() const;
    QObject *overlays() const { return m_overlays.get(); }
    QUrl pdfUrl() const;
    QString description() const;

    void printOn(const std::shared_ptr<QPrinter> &printer);
    bool isPrinting() const { return m_printing && m_printing->isRunning(); }

public slots:
    void close();

    // Each ends in a preview, or in the selection again with a message that tells why.
    void makePreview();
    void previewFailed(); // the view cannot show it
    void goBack();        // from the preview, finished or not, to the selection

    void print(); // asks on which printer
    // What the dialog proposes.
    QUrl folder();
    QString fileName() const; // without extension
    void savePdf(const QUrl &file);

signals:
    void viewChanged();
    void previewChanged();
    void isPrintingChanged();

private:
    using View = ReportViewType::Enum;
    void setView(View view);
    void openWindow();
    void showSelection();
    void leavePreview();
    void readSettings();
    std::shared_ptr<const ReportInput> readInput(const ShownTrend &shown);
    void storeChoices();
    IOverlays &front() const { return m_overlays ? *m_overlays : m_mainOverlays; }
    PreviewRequest request() const;
    void show(PreviewDocument document);
    void fail(const QString &text);
    void writePdf(const QString &path);

    DataLibrary &m_library;
    IOverlays &m_mainOverlays;
    const WaterMark &m_waterMark;
    std::unique_ptr<OverlayRequests> m_overlays; // none without a window
    ReportConfigurationStore m_store;
    View m_view = View::Blank;

    // Read when the window opens: what the library holds does not change while it is there.
    DateTimeFormatter m_formatter;
    QString m_hospital;
    std::shared_ptr<const ReportInput> m_input; // null for spot checks

    std::unique_ptr<ReportChoices> m_reportChoices;
    ReportConfigurationSet m_storedChoices; // before the user changed them
    std::unique_ptr<SpotCheckChoices> m_spotCheckChoices;
    std::shared_ptr<const PreviewDocument> m_document; // null until it is made
    std::unique_ptr<PreviewFile> m_file;
    std::unique_ptr<BackgroundJob> m_making;
    std::unique_ptr<BackgroundJob> m_printing;
};

// Makes this room's types known to QML.
void registerReportTypes();
