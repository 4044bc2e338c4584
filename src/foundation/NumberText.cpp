/*
 * Rounds real numbers and converts numbers and ids to text, and ids back. formatNumber() rounds
 * first and leaves the printing to numberText(), except without a precision, where the text gets
 * no decimal. roundedTo() uses the same two rounding helpers but returns a number. Infinite values
 * and NaN are sorted out before any rounding.
 */
#include "foundation/NumberText.h"

#include <array>
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace {

// The longest finite double has 309 digits before the point and 1074 behind it.
using Buffer = std::array<char, 1400>;

// Prints and reads back instead of scaling by a power of ten, which would add an error of its own:
// 2.675 is stored just below the tie and gives 2.67 for two decimals, while 0.125 is a true tie
// and gives 0.12.
double roundedToDecimals(double value, int decimals)
{
    Buffer buffer;
    const auto written =
        std::to_chars(buffer.begin(), buffer.end(), value, std::chars_format::fixed, decimals);
    double rounded = value;
    std::from_chars(buffer.begin(), written.ptr, rounded);
    return rounded + 0.0; // no "-0.0"
}

double roundedToWhole(double value)
{
    return std::nearbyint(value) + 0.0; // the default rounding mode sends ties to even; no "-0.0"
}

} // namespace

QString numberText(double number)
{
    // Handled first, since the text "inf" has no point and would get ".0" appended below.
    if (!std::isfinite(number))
        return std::isnan(number) ? QStringLiteral("nan")
               : number > 0       ? QStringLiteral("inf")
                                  : QStringLiteral("-inf");
    Buffer buffer;
    const auto written = std::to_chars(buffer.begin(), buffer.end(), number, std::chars_format::fixed);
    QString text = QString::fromLatin1(buffer.data(), static_cast<int>(written.ptr - buffer.data()));
    if (!text.contains(QLatin1Char('.')))
        text += QLatin1String(".0");
    return text;
}

QString formatNumber(double number, std::optional<int> precision)
{
    if (!std::isfinite(number))
        return numberText(number);
    if (!precision)
        return QString::number(roundedToWhole(number), 'f', 0);
    // With -2, 1250 becomes 12.5, then 12, then "1200.0".
    if (*precision < 0) {
        const double unit = std::pow(10.0, -*precision);
        return numberText(roundedToWhole(number / unit) * unit);
    }
    return numberText(roundedToDecimals(number, *precision));
}

double roundedTo(double value, int places)
{
    if (!std::isfinite(value))
        return value;
    // Negative places also give a whole number here, not tens or hundreds as in formatNumber().
    return places > 0 ? roundedToDecimals(value, places) : roundedToWhole(value);
}

QString hexText(quint32 number, int digits)
{
    // `digits` is a least width: longer numbers are not cut.
    return QString::number(number, 16).toUpper().rightJustified(digits, QLatin1Char('0'));
}

QString idText(int id)
{
    return QString::number(id);
}

std::optional<int> idFromText(const QString &text)
{
    bool isNumber = false;
    const int id = text.toInt(&isNumber);
    // The round trip refuses "+5", " 5" and "05": they would name a row that another text names too.
    if (!isNumber || idText(id) != text)
        return std::nullopt;
    return id;
}

QString withoutSpecialCharacters(QString text)
{
    return text.replace(u'₂', u'2').replace(u'₃', u'3').replace(u'Δ', QStringLiteral("delta "));
}
