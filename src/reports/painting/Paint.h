// Turns the pages of a report into a PDF or sends them to a printer. Any thread may do so.
#pragma once

#include "reports/painting/Marks.h"

#include <QByteArray>
#include <stop_token>

class QPrinter;

// US Letter, as ReportPages lays it out. Throws JobCancelled.
QByteArray paintPdf(const std::vector<ReportPage> &pages, const QString &title = {},
                    const std::stop_token &stop = {});

// Each page as a picture: "report_0.svg", "report_1.svg" and so on for "Report.svg". Answers their paths.
// Throws FileError.
QStringList writeSvgFiles(const std::vector<ReportPage> &pages, const QString &path);

// The same pages on whatever paper is in the printer, scaled down where they do not fit; only those that were
// chosen in the print dialog. False when the printer refused or failed.
[[nodiscard]] bool printPages(const std::vector<ReportPage> &pages, QPrinter &printer);
