// Asks the user for a folder: QML's CustomFolderBrowser. The desktop's own dialog opens, or Qt's where there
// is none.
#pragma once

#include <QFileDialog>
#include <QUrl>

class FolderBrowser : public QObject {
    Q_OBJECT
    Q_PROPERTY(QUrl folder MEMBER m_folder NOTIFY folderChanged) // proposed, and then the accepted one

public slots:
    void fileBrowserOpen();

signals:
    void folderChanged();
    void accepted();

private:
    QUrl m_folder;
    std::unique_ptr<QFileDialog> m_dialog;
};
