// What every error of a download has for the user besides its text, which is for the log: what was seen, and
// what there is to look at. People act on it, so it never guesses.
#pragma once

#include <QString>
#include <stdexcept>

struct HintedError : std::runtime_error {
    HintedError(const std::string &message, QString hintText)
        : std::runtime_error(message), hint(std::move(hintText))
    {}

    QString hint; // may be empty
};

// In the device's own words.
inline QString reportedHint(const char *text)
{
    return QStringLiteral("The device reports: %1.").arg(QLatin1String(text));
}
