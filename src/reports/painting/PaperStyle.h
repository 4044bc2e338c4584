// What all blocks on paper have in common: the size of the page, and its greys. Lengths are mm.
#pragma once

#include "reports/painting/Marks.h"

// The printable area of US Letter. Content ends above the footer's rule.
inline constexpr double PAGE_WIDTH = 204;
inline constexpr double PAGE_HEIGHT = 268;
inline constexpr double PAGE_MARGIN = 5.95; // around the printable area
inline constexpr double CONTENT_END = 256.4;
inline constexpr double LAST_SECTION_END = 247; // a section that would end below it begins a page

inline constexpr double INDENT = 2; // of a text from the edge or line beside it

inline constexpr double MM_PER_INCH = 25.4;
inline constexpr int DOTS_PER_INCH = 300;
inline constexpr double MM_PER_DOT = MM_PER_INCH / DOTS_PER_INCH;
inline constexpr double DOTS_PER_MM = DOTS_PER_INCH / MM_PER_INCH;

namespace PaperColor {
inline constexpr QColor GREY(0x7F, 0x7F, 0x7F); // captions and borders of spot checks
inline constexpr QColor RULE(0x99, 0x99, 0x99);
inline constexpr QColor SOFT_RULE(0xCC, 0xCC, 0xCC);
inline constexpr QColor GRID(0xD8, 0xD8, 0xD8); // of charts
inline constexpr QColor LIGHT_RULE(0xD9, 0xD9, 0xD9);
} // namespace PaperColor

inline const QString DASHES = QStringLiteral("--"); // nothing was measured, or nobody gave it
inline const Stroke DASHED{PaperColor::RULE, 2, Qt::DashLine};
