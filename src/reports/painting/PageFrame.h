// What every page of a report has around its content: whose it is on top, which page it is below.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "reports/painting/Canvas.h"

// The printable area of US Letter. Content ends above the footer's rule.
inline constexpr double PAGE_WIDTH = 204;
inline constexpr double PAGE_HEIGHT = 268;
inline constexpr double CONTENT_END = 256.4;

namespace PaperColor {
inline constexpr QColor RULE(0x99, 0x99, 0x99);
inline constexpr QColor LIGHT_RULE(0xD9, 0xD9, 0xD9);
} // namespace PaperColor

// Texts that nobody gave are empty and print as "--".
struct PageHeader {
    QString hospital;
    QString patientName; // or the label that the monitor recorded
    QString patientId;
    QString doctor;
    QString comments;
    qint64 startMs = 0;
    qint64 endMs = 0;
    int samplePeriodSec = 2;
};

enum class PageKind {
    Session,    // with the patient on top
    SpotChecks, // whose boxes name a patient each
};

// Where the content of a page begins.
double contentStart(PageKind kind);

void drawHeader(Canvas &canvas, PageKind kind, const PageHeader &header, const QString &title,
                const DateTimeFormatter &formatter);
void drawFooter(Canvas &canvas, PageKind kind, const PageHeader &header, int number, int count,
                const DateTimeFormatter &formatter);
void drawWaterMark(Canvas &canvas, const QString &text);
