// What every page of a report has around its content: whose it is on top, which page it is below.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "reports/painting/Canvas.h"
#include "reports/painting/PaperStyle.h"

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
    int longestPeriodSec = 0; // where there are several
};

enum class PageKind {
    Session,    // with the patient on top
    SpotChecks, // whose boxes name a patient each
};

// On one line; "--" without a text.
QString fieldText(const QString &text);

// Where the content of a page begins.
double contentStart(PageKind kind);

void drawHeader(Canvas &canvas, PageKind kind, const PageHeader &header, const QString &title,
                const DateTimeFormatter &formatter);
void drawFooter(Canvas &canvas, PageKind kind, const PageHeader &header, int number, int count,
                const DateTimeFormatter &formatter);
void drawWaterMark(Canvas &canvas, const QString &text);
