// Measures text as it will stand on paper, in mm. Any thread may ask.
#pragma once

#include "reports/painting/Marks.h"

#include <QFont>
#include <QStringList>

QFont fontOf(const TextStyle &style, const QString &text);

double textWidth(const QString &text, const TextStyle &style);

struct LineHeight {
    double above; // the base line
    double below;

    double total() const { return above + below; }
};
LineHeight lineHeight(const TextStyle &style);

// The style, or a smaller size of it in which the text is not wider.
TextStyle fitted(const QString &text, TextStyle style, double width);

// For text that wraps: a size in which no word is wider.
TextStyle fittedWords(const QString &text, TextStyle style, double width);

// Broken at blanks and line breaks; a word longer than a line is cut. What `maxLines` cannot hold ends with
// "…".
QStringList wrapped(const QString &text, const TextStyle &style, double width, int maxLines = 1000);
