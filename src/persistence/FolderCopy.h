// Copying for the data library, whose originals are deleted afterwards.
#pragma once

#include <QString>
#include <stop_token>

// Everything in a folder, with its rights and the times of its files, is on the disk when this returns. What
// links lead to is copied in their place, so that the copy does not hang on the old one. Throws
// AppDataInsufficientStorageSize, FileError or JobCancelled, and then leaves what it has copied so far.
void copyFolder(const QString &from, const QString &to, const std::stop_token &stop = {});

// Whether the copy still holds what is in the folder, and nothing else. Throws FileError.
bool isStillCopied(const QString &original, const QString &copy);

// Deletes what copyFolder() has copied, and answers whether all of that is gone. What came or changed since
// then stays, with the folders around it.
bool removeCopied(const QString &original, const QString &copy);

// Returns when a file or everything in a folder has left the system's buffers. Throws FileError.
void flushToDisk(const QString &path);
