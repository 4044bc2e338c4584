// The headers that nearly every file reads, compiled once for each library.
#pragma once

#include <QDateTime>
#include <QHash>
#include <QString>
#include <QVector>
#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <vector>
