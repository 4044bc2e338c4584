// Ask the user for a folder, or where a file is saved: QML's FolderDialog and SaveDialog. The desktop's own
// dialog opens, or Qt's where there is none.
#pragma once

#include <QFileDialog>
#include <QUrl>

class FileDialog : public QObject {
    Q_OBJECT

signals:
    void accepted(const QUrl &chosen);

protected:
    void open(std::unique_ptr<QFileDialog> dialog);

private:
    std::unique_ptr<QFileDialog> m_dialog;
};

class FolderDialog : public FileDialog {
    Q_OBJECT

public slots:
    void propose(const QUrl &folder);
};

// Whoever saves completes the name and asks whether a file may be replaced.
class SaveDialog : public FileDialog {
    Q_OBJECT
    Q_PROPERTY(QString fileExtensionType MEMBER m_extension) // without dot

public slots:
    void propose(const QUrl &folder, const QString &fileName); // without extension

private:
    QString m_extension;
};
