/*
 * Builds a QFileDialog for a folder or for a file to save, and reports the choice through one
 * signal. Each propose() sets up its own dialog and passes it to open(), which adds what both
 * share and returns while the dialog is still up. After a Cancel no signal comes.
 */
#include "ui/FileDialogs.h"

#include <QGuiApplication>
#include <QWindow>

void FileDialog::open(std::unique_ptr<QFileDialog> dialog)
{
    // Destroys the dialog of an earlier call, and its connection with it, so that only the latest
    // can answer.
    m_dialog = std::move(dialog);
    m_dialog->setSupportedSchemes({QStringLiteral("file")}); // not what only the desktop can reach
    connect(m_dialog.get(), &QDialog::accepted, this, [this] {
        // /data/a/../b/ arrives as /data/b.
        emit accepted(m_dialog->selectedUrls().constFirst().adjusted(QUrl::NormalizePathSegments |
                                                                     QUrl::StripTrailingSlash));
    });
    m_dialog->winId(); // makes its window, which must stay above the one that asks
    // windowHandle() would be null without the call of winId() before it.
    m_dialog->windowHandle()->setTransientParent(QGuiApplication::focusWindow());
    m_dialog->open();
}

void FolderDialog::propose(const QUrl &folder)
{
    auto dialog = std::make_unique<QFileDialog>(nullptr, QStringLiteral("Please choose a folder"),
                                                folder.toLocalFile());
    dialog->setFileMode(QFileDialog::Directory);
    dialog->setOption(QFileDialog::ShowDirsOnly);
    open(std::move(dialog));
}

void SaveDialog::propose(const QUrl &folder, const QString &fileName)
{
    auto dialog =
        std::make_unique<QFileDialog>(nullptr, QStringLiteral("Please choose a file"), folder.toLocalFile());
    dialog->setAcceptMode(QFileDialog::AcceptSave);
    dialog->setNameFilter(QStringLiteral("%1 files (*.%1)").arg(m_extension));
    dialog->setOption(QFileDialog::DontConfirmOverwrite);
    dialog->selectFile(fileName + QLatin1Char('.') + m_extension);
    open(std::move(dialog));
}
