// Asks the user for a folder: QML's FolderDialog. The desktop's own dialog opens, or Qt's where there
// is none.
#pragma once

#include <QFileDialog>
#include <QUrl>

class FolderDialog : public QObject {
    Q_OBJECT
    Q_PROPERTY(QUrl folder MEMBER m_folder NOTIFY folderChanged) // the accepted one

public slots:
    void propose(const QUrl &folder);

signals:
    void folderChanged();
    void accepted();

private:
    QUrl m_folder;
    std::unique_ptr<QFileDialog> m_dialog;
};
