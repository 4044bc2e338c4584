/*
 * Replays the marks of report pages with a QPainter: into a PDF in memory, into SVG files or onto
 * a printer. Each way readies its device, starts a painter on it and hands the pages to a
 * PageBrush, which turns mm into device dots and picks a draw overload by the mark's type. The
 * brush reads the resolution when it is made and keeps a reference to the painter, so the
 * resolution must be set and the painter active before that, and the painter must outlive the
 * brush.
 */
#include "reports/painting/Paint.h"

#include "foundation/BackgroundJob.h"
#include "foundation/Configuration.h"
#include "foundation/FileHelper.h"
#include "reports/painting/PaperStyle.h"
#include "reports/painting/PrintedPages.h"
#include "reports/painting/Ruler.h"

#include <QBuffer>
#include <QDir>
#include <QPainter>
#include <QPdfWriter>
#include <QPrinter>
#include <QSvgGenerator>

#include <cmath>

namespace {

// Lengths are scaled one by one, not by a transformation of the painter: texts in real point sizes stay texts
// in which every viewer finds words.
class PageBrush {
public:
    // m_dotsPerMm already contains the scale, so the left offset is divided by it here to come out
    // in real mm: 5 mm at scale 0.5 are kept as 10 and shrink to 5 again in dots().
    PageBrush(QPainter &painter, double scale, double leftMm = 0)
        : m_painter(painter), m_scale(scale),
          m_dotsPerMm(painter.device()->logicalDpiY() / MM_PER_INCH * scale), m_left(leftMm / scale)
    {}

    void paint(const ReportPage &page)
    {
        for (const Mark &mark : page)
            std::visit([this](const auto &shape) { draw(shape); }, mark);
    }

private:
    QPointF dots(QPointF mm) const { return {(mm.x() + m_left) * m_dotsPerMm, mm.y() * m_dotsPerMm}; }
    QRectF dots(const QRectF &mm) const { return {dots(mm.topLeft()), mm.size() * m_dotsPerMm}; }
    QPolygonF dots(QPolygonF points) const
    {
        for (QPointF &point : points)
            point = dots(point);
        return points;
    }

    QPen pen(const Stroke &stroke) const
    {
        // Stroke widths count dots of DOTS_PER_INCH, not of the device: 2 dots are 0.17 mm, which
        // makes 4 dots on a printer with 600 per inch at full scale.
        QPen pen(stroke.color, stroke.dots / DOTS_PER_INCH * MM_PER_INCH * m_dotsPerMm, stroke.style,
                 stroke.cap, stroke.cap == Qt::RoundCap ? Qt::RoundJoin : Qt::BevelJoin);
        // Qt turns a pen into a custom dash line as soon as it gets an offset, so solid strokes
        // are kept away from it.
        if (stroke.style != Qt::SolidLine)
            pen.setDashOffset(stroke.dashOffset);
        return pen;
    }

    void take(const std::optional<Stroke> &outline, const QColor &fill)
    {
        m_painter.setPen(outline ? pen(*outline) : QPen(Qt::NoPen));
        m_painter.setBrush(fill.isValid() ? QBrush(fill) : QBrush(Qt::NoBrush));
    }

    template <typename Draw> void within(const QRectF &frame, const QPolygonF &points, Draw draw)
    {
        // Clips only what sticks out of its frame; a null frame sets no limit. Save and restore
        // keep the clip from the marks that follow.
        if (frame.isNull() || frame.contains(points.boundingRect())) {
            draw();
            return;
        }
        m_painter.save();
        m_painter.setClipRect(dots(frame));
        draw();
        m_painter.restore();
    }

    void draw(const TextMark &mark)
    {
        TextStyle style = mark.style;
        style.points *= m_scale;
        m_painter.setFont(fontOf(style, mark.text));
        m_painter.setPen(style.color);
        if (mark.angle == 0) {
            m_painter.drawText(dots(mark.start), mark.text);
            return;
        }
        m_painter.save();
        m_painter.translate(dots(mark.start));
        m_painter.rotate(mark.angle);
        m_painter.drawText(QPointF(), mark.text);
        m_painter.restore();
    }

    void draw(const LineMark &mark)
    {
        within(mark.frame, mark.points, [&] {
            if (mark.points.size() > 2) {
                drawTrace(mark);
            } else {
                take(mark.stroke, {});
                m_painter.drawPolyline(dots(mark.points));
            }
        });
    }

    // In whole numbers of half a dot: a PDF spends nine digits on each fraction, and traces are nearly all of
    // it.
    void drawTrace(const LineMark &mark)
    {
        constexpr double HALVES = 2;
        QPolygonF points = dots(mark.points);
        // At x = 100.3 this gives 200.6, rounded 201, and the halved painter sets it at 100.5. The
        // stroke is doubled below because the painter halves it too. As 0.5 and 2 multiply to
        // exactly 1, many traces in a row leave no drift behind.
        for (QPointF &point : points)
            point = {std::round(point.x() * HALVES), std::round(point.y() * HALVES)};
        Stroke stroke = mark.stroke;
        stroke.dots *= HALVES;
        take(stroke, {});
        m_painter.scale(1 / HALVES, 1 / HALVES);
        m_painter.drawPolyline(points);
        m_painter.scale(HALVES, HALVES);
    }

    void draw(const AreaMark &mark)
    {
        take(std::nullopt, mark.fill);
        within(mark.frame, mark.points, [&] { m_painter.drawPolygon(dots(mark.points)); });
    }

    void draw(const BoxMark &mark)
    {
        take(mark.outline, mark.fill);
        m_painter.drawRect(dots(mark.box));
    }

    void draw(const EllipseMark &mark)
    {
        take(mark.outline, mark.fill);
        m_painter.drawEllipse(dots(mark.box));
    }

    void draw(const PictureMark &mark) { drawPicture(m_painter, mark.picture, dots(mark.box)); }

    QPainter &m_painter;
    double m_scale;
    double m_dotsPerMm;
    double m_left;
};

} // namespace

QByteArray paintPdf(const std::vector<ReportPage> &pages, const QString &title, const std::stop_token &stop)
{
    QByteArray pdf;
    QBuffer buffer(&pdf);
    buffer.open(QIODevice::WriteOnly);
    QPdfWriter writer(&buffer);
    writer.setTitle(title);
    writer.setCreator(QLatin1String(OstranaNelvarConstants::appTitle));
    writer.setResolution(DOTS_PER_INCH);
    writer.setPageLayout(QPageLayout(QPageSize(QPageSize::Letter), QPageLayout::Portrait,
                                     QMarginsF(PAGE_MARGIN, PAGE_MARGIN, PAGE_MARGIN, PAGE_MARGIN),
                                     QPageLayout::Millimeter));

    QPainter painter(&writer);
    painter.setRenderHint(QPainter::Antialiasing);
    PageBrush brush(painter, 1);
    for (const ReportPage &page : pages) {
        if (stop.stop_requested())
            throw JobCancelled();
        // The writer starts on its first page by itself; a call for that one would leave a blank
        // sheet in front. Addresses are compared, so the loop must go by reference.
        if (&page != &pages.front())
            writer.newPage();
        brush.paint(page);
    }
    // Only the end of painting completes the PDF in the buffer, so it must come before the return.
    painter.end();
    return pdf;
}

QStringList writeSvgFiles(const std::vector<ReportPage> &pages, const QString &path)
{
    const QString ending = QStringLiteral(".svg");
    QString name = QFileInfo(path).fileName().toLower();
    if (name.contains(ending))
        name.chop(ending.size());
    // 204 x 268 mm make 2409 x 3165 dots. With a view box of the same size, one unit of the
    // picture is one dot.
    const QSize dots = (QSizeF(PAGE_WIDTH, PAGE_HEIGHT) / MM_PER_INCH * DOTS_PER_INCH).toSize();
    QStringList files;
    for (const ReportPage &page : pages) {
        QByteArray svg;
        QBuffer buffer(&svg);
        QSvgGenerator writer;
        writer.setOutputDevice(&buffer);
        writer.setResolution(DOTS_PER_INCH);
        writer.setSize(dots);
        writer.setViewBox(QRect(QPoint(), dots));
        QPainter painter(&writer);
        painter.setRenderHint(QPainter::Antialiasing);
        PageBrush(painter, 1).paint(page);
        // The generator finishes its picture when painting ends; before this the bytes are not
        // ready to be written to the file.
        painter.end();
        files += QFileInfo(path).dir().filePath(QStringLiteral("%1_%2").arg(name).arg(files.size()) + ending);
        writeBytesToFile(files.back(), svg);
    }
    return files;
}

bool printPages(const std::vector<ReportPage> &pages, QPrinter &printer)
{
    const std::vector<int> numbers = takePrintedPages(printer, static_cast<int>(pages.size()));
    if (numbers.empty())
        return false; // none of those that were asked for exists

    printer.setFullPage(false);
    QPainter painter;
    if (!painter.begin(&printer))
        return false;
    painter.setRenderHint(QPainter::Antialiasing);

    const QSizeF paper = printer.pageLayout().paintRect(QPageLayout::Millimeter).size();
    // The 1.0 prevents enlarging. A printable area of 210 x 240 mm gives 240 / 268 = 0.896; the
    // page is then 182.7 mm wide and begins 13.7 mm from the left.
    const double scale = std::min({1.0, paper.width() / PAGE_WIDTH, paper.height() / PAGE_HEIGHT});
    PageBrush brush(painter, scale, (paper.width() - PAGE_WIDTH * scale) / 2);
    // Where the printer cannot repeat pages by itself, the whole set is painted again for each
    // copy, so the copies come out sorted.
    const int copies = printer.supportsMultipleCopies() ? 1 : printer.copyCount();
    for (int copy = 0; copy < copies; ++copy) {
        for (const int &number : numbers) {
            // The painter's begin() has opened the first sheet already, so only the others ask for
            // a new one.
            const bool isFirst = copy == 0 && &number == &numbers.front();
            if (!isFirst && !printer.newPage())
                return false;
            brush.paint(pages[number - 1]);
        }
    }
    // The state is read after the end, so that an error while the last page is finished counts
    // too.
    return painter.end() && printer.printerState() != QPrinter::Error;
}
