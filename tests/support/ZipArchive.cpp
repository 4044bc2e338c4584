/*
 * Packs members into a zip with libzip and returns its bytes. The archive lives in a temporary
 * folder that vanishes when zipArchive returns, so the bytes are read back before that.
 * zippedFolder turns a directory tree into members and hands them to zipArchive.
 */
#include "support/ZipArchive.h"

#include "foundation/FileHelper.h"

#include <QDirIterator>
#include <QTemporaryDir>
#include <stdexcept>
#include <zip.h>

QByteArray zipArchive(const std::vector<ZipMember> &members)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath(QStringLiteral("new.zip"));
    zip_t *zip = zip_open(QFile::encodeName(path).constData(), ZIP_CREATE, nullptr);
    if (!zip)
        throw std::runtime_error("No archive can be made at " + path.toStdString());
    for (const auto &[name, content, isLink] : members) {
        const auto size = static_cast<zip_uint64_t>(content.size());
        // The source points into `members` and copies nothing; libzip reads it in zip_close, so
        // `members` must stay unchanged until then.
        const zip_int64_t index = name.endsWith('/')
                                      ? zip_dir_add(zip, name.constData(), 0)
                                      : zip_file_add(zip, name.constData(),
                                                     zip_source_buffer(zip, content.constData(), size, 0), 0);
        // The upper 16 bits hold the Unix mode, 0120777: a symbolic link.
        if (isLink)
            zip_file_set_external_attributes(zip, static_cast<zip_uint64_t>(index), 0, ZIP_OPSYS_UNIX,
                                             0120777U << 16);
    }
    if (zip_close(zip) != 0)
        throw std::runtime_error(zip_strerror(zip));
    return readBytesFromFile(path);
}

QByteArray zippedFolder(const QString &folder)
{
    std::vector<ZipMember> members;
    QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QString path = files.next();
        members.push_back({QDir(folder).relativeFilePath(path).toUtf8(), readBytesFromFile(path)});
    }
    // QDirIterator promises no order.
    std::ranges::sort(members, {}, &ZipMember::name);
    return zipArchive(members);
}
