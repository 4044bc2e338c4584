/*
 * Brings what a worker thread tells of a transfer to the thread of this object. Each download has
 * a shared Download block, held by the sink and by m_download; a record must find the block still
 * connected when it is sent and still the current one when it is shown. reset(), the outcome and
 * the destructor all cut the connection through endDownload().
 */
#include "app/ProgressVM.h"

#include <mutex>

// What the worker of one download knows of the dialog.
struct ProgressVM::Download {
    std::mutex mutex;
    ProgressVM *progress; // null: nobody listens any more
};

ProgressVM::~ProgressVM()
{
    endDownload();
}

ProgressSink ProgressVM::startDownload()
{
    endDownload();
    m_download = std::make_shared<Download>();
    m_download->progress = this;
    // The sink shares the block, so a worker may go on calling it when the ProgressVM is gone.
    return [download = m_download](const ProgressRecord &record) {
        // The lock is held until the call is queued. The destructor needs the same lock in
        // endDownload(), so the object cannot vanish between the check and the queueing.
        const std::lock_guard lock(download->mutex);
        ProgressVM *progress = download->progress;
        if (!progress)
            return;
        const auto show = [=] {
            // A record may have been queued before its download ended. By then m_download is null
            // or another block, and the record is dropped.
            if (progress->m_download == download)
                progress->showRecord(record);
        };
        QMetaObject::invokeMethod(progress, show, Qt::QueuedConnection);
    };
}

void ProgressVM::endDownload()
{
    if (const std::shared_ptr<Download> download = std::exchange(m_download, nullptr)) {
        const std::lock_guard lock(download->mutex);
        download->progress = nullptr;
    }
}

void ProgressVM::showRecord(const ProgressRecord &record)
{
    switch (record.key) {
    case ProgressRecord::Key::title:
        return putTitle(record.text);
    case ProgressRecord::Key::value:
        return putValue(record.value);
    case ProgressRecord::Key::description:
    case ProgressRecord::Key::fileName:
        return putProgressDescription(record.text);
    }
}

void ProgressVM::onFileTransferDone(const DownloadResult &result)
{
    endDownload();
    const auto &[code, text] = result.status;
    const bool isSuccess = result.outcome == TransferOutcome::Success;
    const QString hint = result.hint.isEmpty() ? QString() : QStringLiteral("\n\n") + result.hint;
    // The hint belongs to the failure branch only. A failure "Timeout" with code 7 reads "Timeout
    // (7)" and then the hint; a success shows the bare text.
    setStatusDescription(isSuccess ? text : text + QStringLiteral(" (%1)").arg(code) + hint);
    setStatus(result.outcome);
    if (result.outcome == TransferOutcome::Failed)
        emit transferFailed();
    else if (result.outcome == TransferOutcome::Canceled)
        emit transferCanceled();
}

void ProgressVM::reset()
{
    endDownload();
    m_value = 0;
    emit valueChanged();
    setStatus(std::nullopt);
    setStatusDescription({});
    putProgressDescription({});
}

QString ProgressVM::status() const
{
    // The number of the outcome is the index and 0 stands for none, so the order must follow
    // TransferOutcome.
    constexpr const char *NAMES[] = {"", "Success", "Failed", "Canceled"};
    return QLatin1String(NAMES[m_status ? static_cast<int>(*m_status) : 0]);
}

void ProgressVM::setStatus(std::optional<TransferOutcome> status)
{
    m_status = status;
    emit statusChanged();
}

void ProgressVM::setStatusDescription(const QString &text)
{
    m_statusDescription = text;
    emit statusDescriptionChanged();
}

void ProgressVM::putValue(int value)
{
    m_value = value;
    emit valueChanged();
}

void ProgressVM::putProgressDescription(const QString &text)
{
    m_progressDescription = text;
    emit progressDescriptionChanged();
}

void ProgressVM::putTitle(const QString &text)
{
    emit titleChanged(text);
}
