// Long results stand in readable files: a change in any figure is a line of a diff. The folder of the test
// names its own by GOLDEN_FILES, as a path below tests/.
#pragma once

#include "foundation/FileHelper.h"
#include "support/Places.h"

#include <QFile>
#include <QtTest>

// The first line that differs, or of a long one what lies around its first difference.
inline QString firstDifference(const QString &text, const QString &expected)
{
    constexpr int BEFORE = 40;
    constexpr int LENGTH = 100;
    const auto equalUntil = [](const auto &one, const auto &other) {
        const auto end = std::mismatch(one.begin(), one.end(), other.begin(), other.end()).first;
        return static_cast<int>(end - one.begin());
    };
    const QStringList lines = text.split(QLatin1Char('\n'));
    const QStringList expectedLines = expected.split(QLatin1Char('\n'));
    const int number = equalUntil(lines, expectedLines);
    const QString nothing = QStringLiteral("(the text ends)");
    const QString line = lines.value(number, nothing);
    const QString expectedLine = expectedLines.value(number, nothing);
    const int start = std::max(0, equalUntil(line, expectedLine) - BEFORE);
    return QStringLiteral("line %1\n   Actual  : %2\n   Expected: %3")
        .arg(QString::number(number + 1), line.mid(start, LENGTH), expectedLine.mid(start, LENGTH));
}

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
    const QString difference = firstDifference(text, QString::fromUtf8(expected));
    QFAIL(qPrintable(QStringLiteral("%1.txt, %2").arg(QLatin1String(name), difference)));
}
