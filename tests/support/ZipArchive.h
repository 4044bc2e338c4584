// Packs archives as instruments send them.
#pragma once

#include <QByteArray>
#include <QString>
#include <vector>

struct ZipMember {
    QByteArray name; // of a folder when it ends with a slash
    QByteArray content = "content";
    bool isLink = false; // to `content`
};
QByteArray zipArchive(const std::vector<ZipMember> &members);

// All files below the folder, which has no member of its own.
QByteArray zippedFolder(const QString &folder);
