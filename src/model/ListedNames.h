// Names as a question lists them.
#pragma once

#include <QStringList>

// As many as a question has room for. Labels that monitors recorded hold commas: "Doe, Jane" is one patient.
inline QString listNames(const QStringList &names)
{
    constexpr int ROOM = 200;
    QString text = names.first();
    int named = 1;
    for (; named < names.size() && text.size() + names[named].size() < ROOM; ++named)
        text += QStringLiteral("; ") + names[named];
    return named == names.size() ? text
                                 : QStringLiteral("%1 and %2 more").arg(text).arg(names.size() - named);
}
