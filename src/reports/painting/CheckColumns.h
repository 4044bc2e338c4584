// The parts of a spot check's box. Each is drawn from its top left corner and returns its lower right one.
#pragma once

#include "reports/painting/SpotCheckBoxes.h"

inline constexpr double PATIENT_WIDTH = 68;

// One line, in smaller letters where it is long; what still does not fit ends with "…".
void drawShort(Canvas &canvas, const QRectF &box, const QString &text, const TextStyle &style,
               Qt::Alignment alignment = Qt::AlignLeft | Qt::AlignBottom);

// Returns the lower edge.
double drawPatient(Canvas &canvas, QPointF corner, const CheckedPatient &patient);

QPointF drawCheckItem(Canvas &canvas, QPointF corner, const CheckTitle &title);
QPointF drawCheckItem(Canvas &canvas, QPointF corner, const CheckCells &row);
QPointF drawCheckItem(Canvas &canvas, QPointF corner, const LabelledValue &item);
QPointF drawCheckItem(Canvas &canvas, QPointF corner, const CheckGauge &item);
QPointF drawCheckItem(Canvas &canvas, QPointF corner, const CheckedPlace &place);
QPointF drawCheckItem(Canvas &canvas, QPointF corner, const CheckedTrends &trends);
