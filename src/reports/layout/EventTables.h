// Tables of events: when each began and ended, how long it lasted, and what parameters did meanwhile.
#pragma once

#include "reports/computation/CollectEvents.h"
#include "reports/computation/RuleFindings.h"
#include "reports/painting/Tables.h"

// Of a column of dates and times, whichever stand there.
double dateWidth(const DateTimeFormatter &formatter);

// The first cells of a row of eventTable().
QStringList timeCells(const DateTimeFormatter &formatter, TimeRange time);

// Below "START", "END", "DURATION" and `figures`.
ReportTable eventTable(const DateTimeFormatter &formatter, std::vector<TableRow> rows,
                       const QStringList &figures = {});

// Titled with the kind, in one row of "--" when it did not happen.
ReportTable kindTable(const DateTimeFormatter &formatter, const EventKind &kind,
                      const std::vector<ReportEvent> &events);

struct EventFigure {
    int paramId;
    double ParamStats::*value; // lowest or highest
};

// Figures of parameters that the trend lacks have no column.
ReportTable ruleEventTable(const DateTimeFormatter &formatter, const std::vector<EventRow> &events,
                           std::span<const EventFigure> figures);
