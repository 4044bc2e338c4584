// What the progress dialog shows of a download, a load or a change of settings, and how it ended. The dialog
// reads the texts when one of the signals arrives.
#pragma once

#include "instruments/DownloadTrend.h"

#include <QObject>

class ProgressVM : public QObject {
    Q_OBJECT
    Q_PROPERTY(int value MEMBER m_value NOTIFY valueChanged)
    Q_PROPERTY(QString progressDescription MEMBER m_progressDescription NOTIFY progressDescriptionChanged)
    Q_PROPERTY(QString status READ status NOTIFY statusChanged)
    Q_PROPERTY(QString statusDescription MEMBER m_statusDescription NOTIFY statusDescriptionChanged)

public:
    using QObject::QObject;
    ~ProgressVM() override;

    QString status() const; // "Success", "Failed" or "Canceled" after a transfer
    QString statusDescription() const { return m_statusDescription; }
    void setStatusDescription(const QString &text);

    // For the worker of the next download. What it tells after reset(), after the outcome or after the end of
    // this object is dropped.
    ProgressSink startDownload();
    // Of a success nothing is signalled: its trend is still to be read.
    void onFileTransferDone(const DownloadResult &result);
    void reset();

public slots:
    void putValue(int value);
    void putProgressDescription(const QString &text);
    void putTitle(const QString &text);

signals:
    void titleChanged(const QString &text);
    void progressDescriptionChanged();

    void transferFailed();
    void transferCanceled();
    void readSuccess();
    void loadStarted();
    void loadSuccess();
    void loadFailed();
    void close();

    void valueChanged();
    void statusChanged();
    void statusDescriptionChanged();

private:
    struct Download;

    void showRecord(const ProgressRecord &record);
    void setStatus(std::optional<TransferOutcome> status);
    void endDownload();

    int m_value = 0;
    std::optional<TransferOutcome> m_status;
    QString m_statusDescription;
    QString m_progressDescription;
    std::shared_ptr<Download> m_download; // null between downloads
};
