/*
 * Holds the one state that the dialog shows and replaces it whole at each beginning and end.
 * Between them, records of a download are queued to this object's thread and change single fields.
 */
#include "app/ProgressViewModel.h"

void ProgressViewModel::begin(const QString &title, const QString &text)
{
    replace(MessageOverlayType::Normal, title, text, -1);
}

ProgressSink ProgressViewModel::beginDownload(const QString &title)
{
    replace(MessageOverlayType::Normal, title, {}, 0);
    return [this, job = m_job](const ProgressRecord &record) {
        const auto showInTime = [=, this] {
            // Compared when the record is shown, not when it is sent. If a download began as job 3
            // and end() has made it 4, a record still in the queue is dropped and cannot overwrite
            // the outcome.
            if (job == m_job)
                show(record);
        };
        QMetaObject::invokeMethod(this, showInTime, Qt::QueuedConnection);
    };
}

void ProgressViewModel::end(MessageOverlayType::Enum outcome, const QString &title, const QString &text)
{
    replace(outcome, title, text, -1);
}

void ProgressViewModel::replace(MessageOverlayType::Enum outcome, const QString &title, const QString &text,
                                int percent)
{
    ++m_job;
    m_title = title;
    m_text = text;
    m_percent = percent;
    m_outcome = outcome;
    emit changed();
}

void ProgressViewModel::show(const ProgressRecord &record)
{
    switch (record.key) {
    case ProgressRecord::Key::title:
        m_title = record.text;
        break;
    case ProgressRecord::Key::value:
        m_percent = record.value;
        break;
    case ProgressRecord::Key::description:
    case ProgressRecord::Key::fileName:
        m_text = record.text;
        break;
    }
    emit changed();
}
