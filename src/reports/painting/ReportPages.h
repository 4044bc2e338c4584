// Lays out the pages of a document from top to bottom, block after block. Blocks are free functions such as
// layTable(); each draws where the cursor stands and moves it below itself.
#pragma once

#include "reports/painting/PageFrame.h"

#include <functional>

class ReportPages : public Canvas {
public:
    ReportPages(PageHeader header, DateTimeFormatter formatter, QString waterMark = {},
                PageKind kind = PageKind::Session);

    // Every report begins with one. Pages that a block begins by itself repeat its title.
    void newPage(const QString &title);
    void newPage() { newPage(m_title); }
    // For a part that begins further down the page.
    void setTitleOfNextPages(const QString &title) { m_title = title; }

    const DateTimeFormatter &formatter() const { return m_formatter; }

    QPointF cursor() const { return m_cursor; }
    double x() const { return m_cursor.x(); }
    double y() const { return m_cursor.y(); }
    void moveTo(double x, double y) { m_cursor = {x, y}; }
    void moveDown(double mm) { m_cursor.ry() += mm; }

    double room() const { return CONTENT_END - y(); }
    bool isFresh() const { return page().size() == m_frameMarks; } // no content yet

    // Draws a block that must stay whole. One that reaches beyond the content's end, or finds less than
    // `needed` mm left, is taken back and drawn again on a new page, with the same x and `onNewPage` true.
    // The block itself begins no page; one inside another shares its fate. Returns whether it stands on a new
    // page.
    using Block = std::function<void(bool onNewPage)>;
    bool keepWhole(const Block &draw, double needed = 0);

    // With the footers, which tell how many pages there are. Nothing can be added afterwards.
    std::vector<ReportPage> finish();

private:
    void putAway();

    PageHeader m_header;
    DateTimeFormatter m_formatter;
    QString m_waterMark;
    PageKind m_kind;
    QString m_title;
    QPointF m_cursor;
    std::vector<ReportPage> m_earlier;
    enum class Keeping { Nothing, Here, OnNewPage } m_keeping = Keeping::Nothing;
    size_t m_frameMarks = 0; // of the page that m_page holds; none before the first
};
