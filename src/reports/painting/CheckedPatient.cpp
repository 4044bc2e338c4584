/*
 * Draws the patient's column of a spot check's box from the top down. Each part takes a top left
 * corner and returns its lower edge, where the next one begins, so y in drawPatient() runs through
 * the name, what only this kind of check has, the doctor and ID, and at last the times and
 * comments. The kind is a variant: its type picks the overload of drawKind() and decides where the
 * comments stand.
 */
#include "reports/painting/CheckColumns.h"
#include "reports/painting/Ink.h"
#include "reports/painting/Ruler.h"

using namespace PaperColor;

namespace {

constexpr double LINE = 3.6;
constexpr double COLUMN = 32;
const TextStyle CAPTION{7, Face::Regular, inkOf(GREY)};
const TextStyle TEXT{9, Face::Bold};

// A name that fits on one line in 13 points stays large; others are wrapped in 10 points to at
// most three lines. Each line after the first adds 3.6 mm, so three lines take 14.4 mm instead of
// 7.2.
double drawName(Canvas &canvas, QPointF corner, const QString &name)
{
    constexpr double WIDTH = PATIENT_WIDTH - 2 * INDENT;
    constexpr double HEIGHT = 7.2;
    constexpr double FIRST_BASELINE = 5.4;
    constexpr int MOST_LINES = 3;
    const TextStyle large{13, Face::Bold};
    const TextStyle small{10, Face::Bold}; // so that several lines do not touch
    const bool isShort = textWidth(name, large) <= WIDTH;
    const QStringList lines = isShort ? QStringList(name) : wrapped(name, small, WIDTH, MOST_LINES);
    for (int i = 0; i < lines.size(); ++i)
        canvas.text(corner + QPointF(INDENT, FIRST_BASELINE + i * LINE), lines[i], isShort ? large : small);
    return corner.y() + HEIGHT + (lines.size() - 1) * LINE;
}

struct Field {
    QString caption;
    QStringList lines;
    TextStyle style = TEXT;
};

// A long text in smaller letters, and whole: the last words of a comment may matter most.
Field fieldOf(const QString &caption, const QString &text, int largeLines = 2, double width = COLUMN - INDENT)
{
    constexpr int MOST_LINES = 15; // with which the box still fits on a page
    const QString shown = fieldText(text);
    // One line more than allowed is asked for, to see whether the text is too long: with
    // largeLines 2, a third line sends the whole text to be wrapped anew in 7 points.
    const QStringList lines = wrapped(shown, TEXT, width, largeLines + 1);
    if (lines.size() <= largeLines)
        return {caption, lines};
    const TextStyle small{7};
    return {caption, wrapped(shown, small, width, MOST_LINES), small};
}

void drawField(Canvas &canvas, QPointF corner, const Field &field)
{
    QRectF line(corner, QSizeF(COLUMN, LINE));
    canvas.text(line, field.caption, CAPTION);
    for (const QString &text : field.lines) {
        line.translate(0, LINE);
        canvas.text(line, text, field.style);
    }
}

// With room for two lines at least, so that the boxes look alike.
double heightOf(const Field &field)
{
    return LINE * (1 + std::max(2, field.lines.size()));
}

// Returns their lower edge.
double drawFields(Canvas &canvas, QPointF corner, const Field &left, const Field &right)
{
    drawField(canvas, corner + QPointF(INDENT, 0), left);
    drawField(canvas, corner + QPointF(COLUMN + INDENT, 0), right);
    // The longer field sets the height for both, so the rule between them reaches down to its end.
    const double bottom = corner.y() + std::max(heightOf(left), heightOf(right));
    canvas.line(corner + QPointF(COLUMN, 1), {corner.x() + COLUMN, bottom}, {GREY, 2});
    return bottom + 1;
}

// Each draws what only its kind has below the name, and returns the lower edge.
double drawKind(Canvas &, QPointF corner, const CheckedPatient::VitalSigns &)
{
    return corner.y() + 1.8;
}

double drawKind(Canvas &canvas, QPointF corner, const CheckedPatient::Haemoglobin &zorb)
{
    constexpr double GAP = 0.6;
    const QColor color = inkOf(zorb.color);
    const TextStyle small{8, Face::Regular, color};
    const auto widthOf = [&small](const QString &text, double least) {
        constexpr double MOST = 12; // the badge stands beside them
        return std::clamp(textWidth(text, small), least, MOST);
    };
    const QSizeF label(widthOf(zorb.label, 6.8), LINE);
    const QSizeF unit(widthOf(zorb.unit, 6.2), LINE);
    const QPointF value = corner + QPointF(INDENT, 3);
    const QPointF below = value + QPointF(0, 7.2);
    const Qt::Alignment side = Qt::AlignRight | Qt::AlignBottom;
    // The value spans label, gap and unit and is aligned right, so it ends above the right edge of
    // the unit.
    drawShort(canvas, {value, QSizeF(label.width() + GAP + unit.width(), 7.2)}, fieldText(zorb.value),
              {20, Face::Bold, color}, side);
    drawShort(canvas, {below, label}, zorb.label, small, side);
    drawShort(canvas, {below + QPointF(label.width() + GAP, 0), unit}, zorb.unit, small, side);

    if (zorb.badge) {
        constexpr double SIZE = 12.6;
        const QPointF badge = corner + QPointF(35, -1);
        canvas.picture({badge, QSizeF(SIZE, SIZE)}, *zorb.badge);
        drawShort(canvas, {badge + QPointF(-10, SIZE), QSizeF(SIZE + 20, 2)}, zorb.badgeLabel,
                  {6, Face::Regular, color}, Qt::AlignCenter);
    }
    // The badge's label ends here, too: -1 + 12.6 + 2 = 13.6. The height is the same without a
    // badge.
    return corner.y() + 13.6;
}

double drawKind(Canvas &canvas, QPointF corner, const CheckedPatient::Newborn &newborn)
{
    constexpr double BETWEEN = 31;
    const auto drawId = [&](double x, const QString &label, const QString &id, Picture icon) {
        LabelledValue item{
            label, fieldText(id), {21, 4, 6, false, CAPTION.color}, {21, 3.6, 6, false}, false};
        item.icon = icon;
        // The corner that this returns is not used, as the row has a fixed height.
        drawCheckItem(canvas, corner + QPointF(x, 1.4), item);
    };
    drawId(-1, QStringLiteral("ID BABY"), newborn.babyId, Picture::Baby);
    drawId(-1 + BETWEEN, QStringLiteral("ID MOTHER"), newborn.motherId, Picture::Mother);
    return corner.y() + 10.2;
}

} // namespace

double drawPatient(Canvas &canvas, QPointF corner, const CheckedPatient &patient)
{
    constexpr double BOTTOM_MARGIN = 2.2;
    double y = drawName(canvas, corner, fieldText(patient.name));
    // The lambda still reads the name's lower edge from y; the result replaces it afterwards.
    y = std::visit([&](const auto &kind) { return drawKind(canvas, {corner.x(), y}, kind); }, patient.kind);
    y = drawFields(canvas, {corner.x(), y}, fieldOf(QStringLiteral("DR"), patient.doctor, 3),
                   fieldOf(QStringLiteral("ID"), patient.id, 3));
    canvas.line({corner.x() + INDENT, y}, {corner.x() + PATIENT_WIDTH - INDENT, y}, {GREY, 2, Qt::DashLine});

    // Built without fieldOf(), so that date and time keep a line each and are not wrapped.
    const Field time{QStringLiteral("REPORT DATE/TIME"), {patient.date, patient.time}};
    const QString comments = QStringLiteral("COMMENTS");
    // Here the clinician's ID takes the right column, so the comments go below, wrapped to the
    // full width.
    if (const auto *vitalSigns = std::get_if<CheckedPatient::VitalSigns>(&patient.kind)) {
        y = drawFields(canvas, {corner.x(), y}, time,
                       fieldOf(QStringLiteral("CLINICIAN ID"), vitalSigns->clinicianId));
        const Field wide = fieldOf(comments, patient.comments, 2, PATIENT_WIDTH - 2 * INDENT);
        drawField(canvas, {corner.x() + INDENT, y}, wide);
        return y + heightOf(wide) + BOTTOM_MARGIN;
    }
    return drawFields(canvas, {corner.x(), y}, time, fieldOf(comments, patient.comments)) + BOTTOM_MARGIN;
}
