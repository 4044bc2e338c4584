/*
 * Measures text with Qt's font metrics at paper resolution, and shrinks or wraps it by those
 * widths. fontOf() makes the font for each measurement, so sizes found by fitted() and
 * fittedWords() hold for wrapped() too. Widths come in as mm; wrapped() turns them into dots once
 * and then compares in dots.
 */
#include "reports/painting/Ruler.h"

#include "reports/painting/PaperStyle.h"

#include <QFontMetricsF>
#include <QImage>
#include <QRegularExpression>

namespace {

QFontMetricsF metricsOf(const TextStyle &style, const QString &text = {})
{
    // Text has the same widths on an image of this resolution as in a PDF, whatever the display.
    static const QImage paper = [] {
        QImage image(1, 1, QImage::Format_Mono);
        image.setDotsPerMeterX(qRound(DOTS_PER_MM * 1000));
        image.setDotsPerMeterY(qRound(DOTS_PER_MM * 1000));
        return image;
    }();
    return {fontOf(style, text), &paper};
}

// As many letters as fit, at least one and never half a character.
int lettersThatFit(const QString &text, const QFontMetricsF &metrics, double widthDots)
{
    constexpr int USUAL_LINE = 64;
    const auto fits = [&](int letters) { return metrics.horizontalAdvance(text, letters) <= widthDots; };
    int low = 1;
    int high = std::min(USUAL_LINE, text.size()); // measuring all of a long text for each line takes minutes
    // Doubles the range until it is too wide. If 100 letters of 1000 fit, 64 do and 128 do not,
    // and the search below goes on between these two.
    while (high < text.size() && fits(high)) {
        low = high;
        high = std::min(2 * high, text.size());
    }
    while (low < high) {
        // Rounded up, or the loop would not end: with 4 and 5 left, rounding down would try 4
        // again and again.
        const int middle = (low + high + 1) / 2;
        if (fits(middle))
            low = middle;
        else
            high = middle - 1;
    }
    // A character of two halves is not split: the cut moves one back, or one on where nothing
    // would remain.
    if (low < text.size() && text.at(low).isLowSurrogate())
        low += low == 1 ? 1 : -1;
    return low;
}

// Arabic and its like are illegible without.
bool hasJoinedLetters(const QString &text)
{
    return std::any_of(text.begin(), text.end(), [](QChar letter) {
        const QChar::JoiningType type = letter.joiningType();
        return type != QChar::Joining_None && type != QChar::Joining_Transparent;
    });
}

} // namespace

QFont fontOf(const TextStyle &style, const QString &text)
{
    QFont font(QStringLiteral("Roboto"));
    font.setPointSizeF(style.points);
    font.setWeight(style.face == Face::Light     ? QFont::Light
                   : style.face == Face::Regular ? QFont::Normal
                                                 : QFont::Bold);
    font.setItalic(style.face == Face::BoldItalic);
    font.setLetterSpacing(QFont::PercentageSpacing, style.letterSpacingPercent);
    font.setHintingPreference(QFont::PreferNoHinting);
    // With ligatures, nobody who searches a PDF for "Confidential" would find it.
    if (!hasJoinedLetters(text))
        font.setStyleStrategy(QFont::PreferNoShaping);
    return font;
}

double textWidth(const QString &text, const TextStyle &style)
{
    return metricsOf(style, text).horizontalAdvance(text) / DOTS_PER_MM;
}

LineHeight lineHeight(const TextStyle &style)
{
    const QFontMetricsF metrics = metricsOf(style);
    return {metrics.ascent() / DOTS_PER_MM, metrics.descent() / DOTS_PER_MM};
}

TextStyle fitted(const QString &text, TextStyle style, double width)
{
    constexpr double STEP = 0.5;
    constexpr double SMALLEST = 3;
    // Ends at 3 points at the latest, so a very long text may still be wider than asked.
    while (style.points - STEP >= SMALLEST && textWidth(text, style) > width)
        style.points -= STEP;
    return style;
}

TextStyle fittedWords(const QString &text, TextStyle style, double width)
{
    if (textWidth(text, style) > width) {
        // Each word starts with the size that the one before it left, so the result suits the
        // widest.
        for (const QString &word : text.split(QRegularExpression(QStringLiteral("\\s"))))
            style = fitted(word, style, width);
    }
    return style;
}

QStringList wrapped(const QString &text, const TextStyle &style, double width, int maxLines)
{
    const QFontMetricsF metrics = metricsOf(style, text);
    const double dots = width * DOTS_PER_MM;

    QStringList lines;
    for (const QString &paragraph : text.split(QLatin1Char('\n'))) {
        QString rest = paragraph.trimmed();
        // Breaking stops as soon as there is a line too many. What remains is added as it is,
        // which is enough to show that the text is too long.
        while (lines.size() <= maxLines) {
            int end = lettersThatFit(rest, metrics, dots);
            if (end >= rest.size())
                break;
            // The search begins at the first letter that no longer fits, so a blank just there
            // counts: "ab cd" with room for two letters breaks after "ab".
            const int blank = rest.lastIndexOf(QLatin1Char(' '), end);
            if (blank > 0)
                end = blank;
            lines += rest.left(end).trimmed();
            rest = rest.mid(end).trimmed();
        }
        lines += rest;
    }
    if (lines.size() <= maxLines)
        return lines;

    lines = lines.mid(0, maxLines);
    QString &last = lines.last();
    const QChar ellipsis(0x2026);
    // The ellipsis gets its room first, and at least one letter stays before it.
    last.truncate(lettersThatFit(last, metrics, dots - metrics.horizontalAdvance(ellipsis)));
    last = last.trimmed() + ellipsis;
    return lines;
}
