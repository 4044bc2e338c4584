// JSON texts as whole files: the policies of devices.
#pragma once

#include "foundation/FileHelper.h"

#include <QJsonDocument>

// Throws FileError, also for a file that is empty or no JSON.
QJsonDocument readJsonFile(const QString &path);
// As writeBytesToFile(). Throws FileError.
void writeJsonFile(const QString &path, const QJsonDocument &content, IfPresent ifPresent = IfPresent::Fail);
