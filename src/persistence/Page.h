// A part of a long list, as its screen asks for it while the user scrolls.
#pragma once

#include <QtGlobal>
#include <vector>

enum class OrderRole { Ascending = 0, Descending = 1 };

template <class Row> struct Page {
    std::vector<Row> rows;
    bool more = false; // also after an exactly full last page; the next one is empty then
    qint64 total = 0;  // of the whole list
};
