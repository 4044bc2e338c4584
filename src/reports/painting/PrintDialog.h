// Asks the user on which printer a report goes, and which of its pages. On the GUI thread.
#pragma once

class QPrinter;

// False when the user changed their mind.
[[nodiscard]] bool choosePrinter(QPrinter &printer, int pageCount);
