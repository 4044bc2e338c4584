// Long results stand in readable files: a change in any figure is a line of a diff. The folder of the test
// names its own by GOLDEN_FILES, as a path below tests/.
#pragma once

#include "foundation/FileHelper.h"
#include "support/Places.h"

#include <QFile>
#include <QtTest>

// `name` is a file in golden/. What the test says instead is left beside it as ".actual".
inline void compareWithGolden(const char *name, const QString &text)
{
    const QString path = QStringLiteral("%1/" GOLDEN_FILES "/%2.txt")
                             .arg(QString::fromUtf8(TESTS_FOLDER), QLatin1String(name));
    const QString actual = path + QStringLiteral(".actual");
    QFile::remove(actual);
    const QByteArray expected = QFile::exists(path) ? readBytesFromFile(path) : QByteArray();
    if (expected == text.toUtf8())
        return;
    writeBytesToFile(actual, text.toUtf8());
    QCOMPARE(text, QString::fromUtf8(expected));
}
