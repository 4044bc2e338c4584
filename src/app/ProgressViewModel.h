// What the progress dialog shows of a job: what it does, how far it is, and how it ended.
#pragma once

#include "instruments/Progress.h"
#include "ui/ViewEnums.h"

class ProgressViewModel : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
    Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)
    Q_PROPERTY(int percent MEMBER m_percent NOTIFY changed) // -1: nobody knows
    Q_PROPERTY(int outcome READ outcome NOTIFY changed)     // MessageOverlayType; Normal while the job runs

public:
    using QObject::QObject;

    void begin(const QString &title, const QString &text = {});
    // For a download, which tells how far it is from its own thread. That thread ends before this object
    // does; what it told is dropped when the next job or the outcome comes first.
    ProgressSink beginDownload(const QString &title);
    void end(MessageOverlayType::Enum outcome, const QString &title, const QString &text);

    int outcome() const { return static_cast<int>(m_outcome); }

signals:
    void changed();

private:
    void replace(MessageOverlayType::Enum outcome, const QString &title, const QString &text, int percent);
    void show(const ProgressRecord &record);

    QString m_title;
    QString m_text;
    int m_percent = -1;
    MessageOverlayType::Enum m_outcome = MessageOverlayType::Normal;
    int m_job = 0; // another one with each beginning and end
};
