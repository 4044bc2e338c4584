/*
 * Draws what surrounds the content of a report page onto a Canvas, at fixed mm positions. On
 * session pages the header sets four fields side by side; each measures its text first and then
 * picks letter size and line breaks, so that long texts keep to their column. Nothing is stored
 * between calls: the data comes in with the PageHeader and ends as marks on the canvas. The
 * heights in drawHeader and contentStart depend on each other and have to change together.
 */
#include "reports/painting/PageFrame.h"

#include "foundation/Configuration.h"
#include "foundation/DurationText.h"
#include "reports/painting/Ink.h"
#include "reports/painting/Ruler.h"

#include <cmath>

using namespace PaperColor;

namespace {

constexpr double FOOTER_TOP = 259;
constexpr double LETTERS_APART = 108;

const Stroke DOTTED{RULE, 2, Qt::DotLine};

void rule(Canvas &canvas, double y, const Stroke &stroke)
{
    canvas.line({0, y}, {PAGE_WIDTH, y}, stroke);
}

// The four fields beside each other: an icon, a label, and lines of text under it.
constexpr double FIELD_TEXT = 7; // from the field's icon
constexpr double FIELD_WIDTH = 44;
constexpr double FIRST_BASELINE = 24.2;
constexpr double NAME_SPACING = 2.9;
constexpr double COMMENT_SPACING = 3.6;
const TextStyle VALUE{9};
const TextStyle SMALL_VALUE{8}; // of what is too wide; several lines stand close together

void drawField(Canvas &canvas, double x, Picture icon, const QString &label)
{
    canvas.picture({x, 16.2, 4, 4}, icon);
    canvas.line({x + 2, 22.2}, {x + 2, 31.2}, {RULE, 2});
    canvas.text(QRectF(x + FIELD_TEXT, 14.2, 41.5, 5.4), label, {8, Face::Light, Qt::black, LETTERS_APART});
}

// Returns the last line's base line.
double drawLines(Canvas &canvas, QPointF start, const QStringList &lines, double spacing)
{
    // Needs at least one line, as front() is read. A single line can need the small letters too:
    // fieldLines returns one when a text is too wide at 9 points but fits at 8.
    const bool isSmall = lines.size() > 1 || textWidth(lines.front(), VALUE) > FIELD_WIDTH;
    for (int i = 0; i < lines.size(); ++i)
        canvas.text(start + QPointF(0, i * spacing), lines[i], isSmall ? SMALL_VALUE : VALUE);
    return start.y() + (lines.size() - 1) * spacing;
}

// Measures in the large letters but wraps in the small ones, by the same width that drawLines
// tests, so both come to the same letter size for a text.
QStringList fieldLines(const QString &text, int maxLines)
{
    return textWidth(text, VALUE) <= FIELD_WIDTH ? QStringList(text)
                                                 : wrapped(text, SMALL_VALUE, FIELD_WIDTH, maxLines);
}

void drawPatient(Canvas &canvas, double x, const PageHeader &header)
{
    drawField(canvas, x, Picture::Patient, QStringLiteral("PATIENT/ ID"));
    const QStringList lines = fieldLines(fieldText(header.patientName), 2);
    const double last = drawLines(canvas, {x + FIELD_TEXT, FIRST_BASELINE}, lines, NAME_SPACING);
    const QString id = fieldText(header.patientId);
    // Below a one-line name the ID stands at 24.2 + 5.7 = 29.9, below two lines at 27.1 + 4 =
    // 31.1; the shorter step keeps it off the dotted rule at 34.
    canvas.text({x + FIELD_TEXT, last + (lines.size() > 1 ? 4 : 5.7)}, id, fitted(id, VALUE, FIELD_WIDTH));
}

void drawDoctor(Canvas &canvas, double x, const PageHeader &header)
{
    drawField(canvas, x, Picture::Doctor, QStringLiteral("DOCTOR"));
    drawLines(canvas, {x + FIELD_TEXT, FIRST_BASELINE}, fieldLines(fieldText(header.doctor), 3),
              NAME_SPACING);
}

void drawDuration(Canvas &canvas, double x, const PageHeader &header, const DateTimeFormatter &formatter)
{
    drawField(canvas, x, Picture::Time, QStringLiteral("DURATION:"));
    const QString duration = durationWithDays((header.endMs - header.startMs) / 1000);
    canvas.text({x + 25, 19.0}, duration, fitted(duration, VALUE, 24));
    canvas.text({x + FIELD_TEXT, FIRST_BASELINE}, formatter.fromMillis(header.startMs) + QLatin1Char('-'),
                VALUE);
    canvas.text({x + FIELD_TEXT, 29.6}, formatter.fromMillis(header.endMs), VALUE);
}

// Begins beside the label. In letters so small that nothing is cut, as long as people can read them.
void drawLongComments(Canvas &canvas, double x, const QString &comments, TextStyle style = SMALL_VALUE)
{
    constexpr double BESIDE_LABEL = 26;
    constexpr double SECOND_BASELINE = 22.6;
    constexpr double LAST_BASELINE = 33;
    constexpr double SMALLEST = 5;
    const double spacing = COMMENT_SPACING * style.points / SMALL_VALUE.points;
    // Smaller letters stand closer, so more lines fit: at 8 points the spacing is 3.6 and 10.4 /
    // 3.6 gives 1 + 2 = 3 lines, at 5 points it is 2.25 and gives 1 + 4 = 5.
    const int mostLines = 1 + static_cast<int>((LAST_BASELINE - SECOND_BASELINE) / spacing);
    const QString first = wrapped(comments, style, BESIDE_LABEL, 2).constFirst();
    // Cuts by length, which works only while the first line is an unaltered beginning of the
    // comments.
    const QString rest = comments.mid(first.size()).trimmed();
    // One line more than fits is asked for, as a surplus would not show otherwise. Each call goes
    // one point down, and at 5 points the test is skipped, which ends the recursion.
    if (style.points > SMALLEST && wrapped(rest, style, FIELD_WIDTH, mostLines + 1).size() > mostLines) {
        --style.points;
        drawLongComments(canvas, x, comments, style);
        return;
    }
    canvas.text({x + BESIDE_LABEL, 19.0}, first, style);
    const QStringList others = wrapped(rest, style, FIELD_WIDTH, mostLines);
    for (int i = 0; i < others.size(); ++i)
        canvas.text({x + FIELD_TEXT, SECOND_BASELINE + i * spacing}, others[i], style);
}

void drawComments(Canvas &canvas, double x, const PageHeader &header)
{
    constexpr int LONG_COMMENT = 45;
    drawField(canvas, x, Picture::Comments, QStringLiteral("COMMENTS:"));
    const QString comments = fieldText(header.comments);
    if (comments.size() < LONG_COMMENT)
        drawLines(canvas, {x + FIELD_TEXT, FIRST_BASELINE}, fieldLines(comments, 3), COMMENT_SPACING);
    else
        drawLongComments(canvas, x, comments);
}

} // namespace

QString fieldText(const QString &text)
{
    // White space alone counts as no text, so the result is never empty and the fields have
    // something to measure.
    const QString line = text.simplified();
    return line.isEmpty() ? DASHES : line;
}

double contentStart(PageKind kind)
{
    // The last header rule of a session page lies at 41.2. On the other pages the title is centred
    // on 18.5 and ends above 22.
    return kind == PageKind::Session ? 41 : 22;
}

void drawHeader(Canvas &canvas, PageKind kind, const PageHeader &header, const QString &title,
                const DateTimeFormatter &formatter)
{
    canvas.picture({0, 1.8, 20.1, 3.6}, Picture::NelvarLogo);
    rule(canvas, 7.2, {Qt::black, 4});
    const TextStyle hospital{9, Face::Regular, Qt::black, LETTERS_APART};
    canvas.fittedText({2, 9.0, PAGE_WIDTH - 2, 3.6}, header.hospital.simplified(), hospital,
                      Qt::AlignLeft | Qt::AlignBottom);
    rule(canvas, 14.4, DOTTED);

    const TextStyle titleStyle{12, Face::Bold};
    if (kind == PageKind::SpotChecks) {
        canvas.fittedText({0, 9, PAGE_WIDTH, 19}, title, titleStyle, Qt::AlignCenter);
        return;
    }
    drawPatient(canvas, 0, header);
    drawDoctor(canvas, 50, header);
    drawDuration(canvas, 101, header, formatter);
    drawComments(canvas, 152, header);
    rule(canvas, 34, DOTTED);
    canvas.fittedText({0, 34, PAGE_WIDTH, 7.4}, title.toUpper(), titleStyle, Qt::AlignCenter);
    rule(canvas, 41.2, DOTTED);
}

void drawFooter(Canvas &canvas, PageKind kind, const PageHeader &header, int number, int count,
                const DateTimeFormatter &formatter)
{
    if (kind == PageKind::Session) {
        const QString label = QStringLiteral("DATA SAMPLE RESOLUTION: ");
        const QString value = header.longestPeriodSec
                                  ? QStringLiteral("up to %1 seconds").arg(header.longestPeriodSec)
                                  : countText(header.samplePeriodSec, QStringLiteral("second"));
        const TextStyle black{8};
        // Label and value differ in colour, so they are two texts; placed from the right edge by
        // their measured widths, they read as one.
        const double valueWidth = textWidth(value, black);
        canvas.text({PAGE_WIDTH - valueWidth - textWidth(label, black), FOOTER_TOP - 1}, label,
                    {8, Face::Regular, inkOf(RULE)});
        canvas.text({PAGE_WIDTH - valueWidth, FOOTER_TOP - 1}, value, black);
    }
    rule(canvas, FOOTER_TOP, DASHED);

    const TextStyle style{7};
    // Ends at 259 + 9 + 5.95 = 273.95, which centres its texts on 266.475. The confidentiality
    // line has a box of its own that ends at 264.4, so it stands above the creation date.
    const QRectF box(0, FOOTER_TOP, PAGE_WIDTH, 9 + PAGE_MARGIN);
    canvas.text(box, QStringLiteral("page %1 of %2").arg(number).arg(count), style, Qt::AlignCenter);
    canvas.picture({-0.4, FOOTER_TOP + 2.2, 9.8, 7.35}, Picture::OstranaLogo); // the file has wide margins
    canvas.text(box,
                QStringLiteral("Created on %1 (Nelvar %2)")
                    .arg(formatter.formatDate(QDate::currentDate()),
                         QLatin1String(OstranaNelvarConstants::appVersion)),
                style, Qt::AlignRight | Qt::AlignVCenter);
    canvas.text(QRectF(0, FOOTER_TOP, PAGE_WIDTH, 5.4), QStringLiteral("Confidential Patient Information"),
                style, Qt::AlignRight | Qt::AlignBottom);
}

void drawWaterMark(Canvas &canvas, const QString &text)
{
    // As wide as the page's diagonal, about 337 mm, for a text that climbs at 45 degrees. An alpha
    // of 38 out of 255 lets what it overlaps show through.
    const QRectF diagonal(-30, FOOTER_TOP + PAGE_MARGIN, std::hypot(PAGE_WIDTH, PAGE_HEIGHT), 100);
    canvas.text(diagonal, text, {60, Face::BoldItalic, QColor(0, 0, 0, 38)}, Qt::AlignTop | Qt::AlignHCenter,
                -45);
}
