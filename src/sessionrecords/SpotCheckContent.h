// What the details and the cards show of a spot check: each kind has a value type of its own, which its QML
// view reads.
#pragma once

#include "trend/SpotChecks.h"

#include <QVariant>

QVariant contentOf(const SpotCheckSessionVM &check);
