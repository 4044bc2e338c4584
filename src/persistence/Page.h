// A part of a long list, as its screen asks for it while the user scrolls.
#pragma once

#include <algorithm>
#include <limits>
#include <vector>

// Which part. Without one, all of the list.
struct PageRequest {
    int fromIndex = 0;
    int amount = std::numeric_limits<int>::max();
};

template <class Row> struct Page {
    std::vector<Row> rows;
    bool more = false; // also after an exactly full last page; the next one is empty then
    qint64 total = 0;  // of the whole list

    // The same part of the list, in rows of another kind.
    template <class ToRow> auto map(const ToRow &toRow) const
    {
        Page<std::invoke_result_t<const ToRow &, const Row &>> page{{}, more, total};
        page.rows.reserve(rows.size());
        std::ranges::transform(rows, std::back_inserter(page.rows), toRow);
        return page;
    }
};
