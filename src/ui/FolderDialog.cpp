#include "ui/FolderDialog.h"

#include <QGuiApplication>
#include <QWindow>

void FolderDialog::propose(const QUrl &folder)
{
    m_dialog = std::make_unique<QFileDialog>(nullptr, QStringLiteral("Please choose a folder"));
    m_dialog->setFileMode(QFileDialog::Directory);
    m_dialog->setOption(QFileDialog::ShowDirsOnly);
    m_dialog->setSupportedSchemes({QStringLiteral("file")}); // not what only the desktop can reach
    m_dialog->setDirectoryUrl(folder);
    connect(m_dialog.get(), &QDialog::accepted, this, [this] {
        m_folder = m_dialog->selectedUrls().constFirst().adjusted(QUrl::NormalizePathSegments |
                                                                  QUrl::StripTrailingSlash);
        emit folderChanged();
        emit accepted();
    });
    m_dialog->winId(); // makes its window, which must stay above the one that asks
    m_dialog->windowHandle()->setTransientParent(QGuiApplication::focusWindow());
    m_dialog->open();
}
