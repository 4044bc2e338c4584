// Which pages the user wants on paper, in the order in which they are printed.
#pragma once

#include <vector>

class QPrinter;

// Numbers from 1 on. Print systems count in what they are sent, so that "1-2" in reverse order would print
// the last two pages: pages that one of them should pick are picked here, and its options for that are taken
// out.
std::vector<int> takePrintedPages(QPrinter &printer, int pageCount);
