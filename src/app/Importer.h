// From the button to the listed import: the trend of an instrument or of a folder is read and put into the
// library, while a dialog tells how far it is and how it ended. What came from the instrument goes when the
// library does not take it, for nobody would find it there. A folder of the user stays, and so does the
// recording that is open.
#pragma once

#include "app/ProgressViewModel.h"
#include "foundation/BackgroundJob.h"
#include "instruments/DownloadTrend.h"
#include "model/MainModel.h"
#include "persistence/DownloadRemoval.h"
#include "ui/Overlays.h"

class Importer : public QObject {
    Q_OBJECT

public:
    Importer(MainModel &model, IOverlays &overlays) : m_model(model), m_overlays(overlays) {}

    // Reads the recording of an import that was taken over from the program's former generation.
    void reParse(qint64 importId);

    bool isRunning() const { return m_job && m_job->isRunning(); }

    // Before the program ends: a transfer is broken off, and what has come whole is still put into the
    // library.
    void finish();

    ProtocolTimings timings; // tests shorten them

public slots:
    // From the instrument that the settings name.
    void importFromInstrument();
    // From a folder that holds a download already.
    void importFromFolder(const QString &folder);

signals:
    void imported(qint64 importId); // and the user has read it

private:
    struct Source {
        QString folder;
        std::optional<DownloadInfo> info{}; // still to be written into it
        bool goesUnlessRead = false;
    };

    template <class Work, class Done> void run(const Work &work, const Done &done);
    void openDialog();
    void load(const Source &source);
    void save(const std::shared_ptr<const LoadedTrend> &trend);
    void fail(const QString &reason);

    MainModel &m_model;
    IOverlays &m_overlays;
    ProgressViewModel m_progress;
    std::optional<qint64> m_migratedId;      // the import whose download is read again; absent for a new one
    std::shared_ptr<NewDownload> m_download; // from an instrument; null for a folder that was there
    std::unique_ptr<BackgroundJob> m_job;
};
