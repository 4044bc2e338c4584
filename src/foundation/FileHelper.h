// Questions about files, folders and disks that Qt does not answer on every system.
#pragma once

#include <QStringList>

// Without what Windows refuses in a file name. Path separators become hyphens.
QString validFileName(QString name);

// Whether there is a file or folder. A drive that fails for a moment does not answer, and of all that lies on
// one that is not connected the system says "missing": that counts only while the folder around it is there.
enum class Presence { There, Missing, NoAnswer };
Presence presenceOf(const QString &path);
// For what is made anew, replaced or given up when it is missing. Throws FileError when there is no answer.
bool isMissing(const QString &path);

// Throws FileError.
QByteArray readBytesFromFile(const QString &path);

// Creates missing folders. The file appears whole or stays as it was. Throws FileError.
enum class IfPresent { Replace, Fail };
void writeBytesToFile(const QString &path, const QByteArray &bytes, IfPresent ifPresent = IfPresent::Replace);

// Whether the folder takes new files, the file can be changed, or a file of this new name can be made.
bool isWritable(const QString &path);

// Whether another process works with this file. On Unix only databases tell: in WAL mode as long as they are
// open, else while they are read or written. Throws as isMissing(). Do not ask about a database that this
// program has open: closing any handle of a file drops the program's own locks there.
bool isInUseElsewhere(const QString &path);

bool isEmptyDir(const QString &path);

// Deletes a folder with all that is in it. False when something may be left.
bool removeFolder(const QString &path);

// Of one file or of all files below a folder; links are not followed.
qint64 treeSizeBytes(const QString &path);

// Whether the volume that holds `destination` has this much space left, and in the second form room for a
// copy of `paths` as well. Both throw FileError when there is no such place.
bool hasFreeSpace(const QString &destination, qint64 minimumBytes);
bool hasFreeSpaceForCopy(const QStringList &paths, const QString &destination, qint64 minimumBytes);
