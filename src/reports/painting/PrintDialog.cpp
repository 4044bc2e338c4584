/*
 * Hands the printer itself to Qt's print dialog, which leaves the user's choices in it, with page
 * ranges limited to 1 up to `pageCount`.
 */
#include "reports/painting/PrintDialog.h"

#include <QPrintDialog>
#include <QPrinter>

bool choosePrinter(QPrinter &printer, int pageCount)
{
    QPrintDialog dialog(&printer);
    dialog.setWindowTitle(QStringLiteral("Print Document"));
    dialog.setWindowFlag(Qt::WindowStaysOnTopHint);
    dialog.setOption(QAbstractPrintDialog::PrintToFile, false);
    dialog.setOption(QAbstractPrintDialog::PrintPageRange);
    dialog.setMinMax(1, pageCount);
    return dialog.exec() == QDialog::Accepted;
}
