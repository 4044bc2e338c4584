/*
 * Gathers the marks of one page at a time and sets the page aside when the next begins or the
 * document ends. Each page starts with its frame, whose number of marks is remembered: as long as
 * there are no more, the page counts as fresh. Footers come last, as they need the total.
 */
#include "reports/painting/ReportPages.h"

ReportPages::ReportPages(PageHeader header, DateTimeFormatter formatter, QString waterMark, PageKind kind)
    : m_header(std::move(header)), m_formatter(std::move(formatter)), m_waterMark(std::move(waterMark)),
      m_kind(kind)
{}

void ReportPages::newPage(const QString &title)
{
    putAway();
    m_title = title;
    drawHeader(*this, m_kind, m_header, m_title, m_formatter);
    drawWaterMark(*this, m_waterMark);
    m_frameMarks = page().size();
    moveTo(0, contentStart(m_kind));
}

bool ReportPages::keepWhole(const Block &draw, double needed)
{
    constexpr double ROUNDING = 0.01;
    // An inner block is only drawn. Whether it fits is checked by the outermost one, which takes
    // back and redraws everything in it.
    if (m_keeping != Keeping::Nothing) {
        const bool onNewPage = m_keeping == Keeping::OnNewPage && isFresh();
        draw(onNewPage);
        return onNewPage;
    }

    const double left = x();
    const size_t marks = page().size();
    const auto reachesBeyond = [](const Mark &mark) {
        return extentOf(mark).bottom() > CONTENT_END + ROUNDING;
    };
    const bool mayMove = !isFresh(); // what is too tall for a whole page stays as it is
    // `needed` is a quick test beforehand; only the drawn marks tell whether the block really
    // fits. A block may therefore run twice, and what it changes outside the pages must bear that.
    if (!mayMove || needed <= room() + ROUNDING) {
        m_keeping = Keeping::Here;
        draw(false);
        m_keeping = Keeping::Nothing;
        if (!mayMove || std::none_of(page().begin() + marks, page().end(), reachesBeyond))
            return false;
        m_page.erase(m_page.begin() + marks, m_page.end());
    }
    newPage();
    moveTo(left, y());
    m_keeping = Keeping::OnNewPage;
    draw(true);
    m_keeping = Keeping::Nothing;
    return true;
}

std::vector<ReportPage> ReportPages::finish()
{
    putAway();
    std::vector<ReportPage> pages = std::move(m_earlier);
    int number = 0;
    for (ReportPage &page : pages) {
        Canvas footer;
        drawFooter(footer, m_kind, m_header, ++number, static_cast<int>(pages.size()), m_formatter);
        page.insert(page.end(), footer.page().begin(), footer.page().end());
    }
    return pages;
}

void ReportPages::putAway()
{
    // No frame means that no page was begun, so no empty one is kept.
    if (m_frameMarks > 0)
        m_earlier.push_back(std::move(m_page));
    m_page.clear();
    m_frameMarks = 0;
}
