#pragma once

#include <QColor>

// Screen colours such as lime and light blue, dark enough for thin lines and small letters on white paper,
// also after a fax or a black-and-white scan.
QColor inkOf(QColor color);
