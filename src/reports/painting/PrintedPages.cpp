#include "reports/painting/PrintedPages.h"

#include <QPrintEngine>
#include <QPrinter>
#include <QStringList>

#include <algorithm>

namespace {

// Where Qt's print dialog leaves what CUPS shall do: names and values in turn. Other systems have none.
constexpr auto CUPS_OPTIONS = static_cast<QPrintEngine::PrintEnginePropertyKey>(0xfe00);

// Its value, or an empty text.
QString take(QStringList &options, const QString &name)
{
    const int place = options.indexOf(name);
    if (place < 0 || place + 1 >= options.size())
        return {};
    options.removeAt(place);
    return options.takeAt(place);
}

// "1-3,5,8-"; without any, all are.
bool contains(const QString &ranges, int number)
{
    const QStringList parts = ranges.split(QLatin1Char(','), Qt::SkipEmptyParts);
    return parts.isEmpty() || std::any_of(parts.begin(), parts.end(), [number](const QString &part) {
               const QString first = part.section(QLatin1Char('-'), 0, 0).trimmed();
               const QString last = part.section(QLatin1Char('-'), -1).trimmed();
               return (first.isEmpty() || number >= first.toInt()) &&
                      (last.isEmpty() || number <= last.toInt());
           });
}

} // namespace

std::vector<int> takePrintedPages(QPrinter &printer, int pageCount)
{
    QStringList options = printer.printEngine()->property(CUPS_OPTIONS).toStringList();
    const QString ranges = take(options, QStringLiteral("page-ranges"));
    const QString set = take(options, QStringLiteral("page-set")); // "odd" or "even"
    if (!ranges.isEmpty() || !set.isEmpty())
        printer.printEngine()->setProperty(CUPS_OPTIONS, options);

    const int first = std::max(printer.fromPage(), 1);
    const int last = printer.toPage() > 0 ? std::min(printer.toPage(), pageCount) : pageCount;
    std::vector<int> pages;
    for (int number = first; number <= last; ++number) {
        const int place = number - first + 1; // the dialog, too, counts from the first that is sent
        const bool isInSet = set.isEmpty() || (set == QLatin1String("odd")) == (place % 2 == 1);
        if (isInSet && contains(ranges, place))
            pages.push_back(number);
    }
    if (printer.pageOrder() == QPrinter::LastPageFirst)
        std::reverse(pages.begin(), pages.end());
    return pages;
}
