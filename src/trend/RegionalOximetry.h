// Regional oximetry: two pods with two sensors each, and every sensor measures the same ten parameters.
#pragma once

#include "foundation/OrderedMap.h"
#include "trend/Parameter.h"
#include "trend/Statistics.h"

struct SensorVM {
    int uuid;
    QString dataLabel;
    int orderIndex;
    int number; // 1 to 4
    QString location;
    OrderedMap<int, ParamVM> dataVMMap{};
};

struct PodVM {
    int uuid;
    QString dataLabel;
    int orderIndex;
    OrderedMap<int, SensorVM> sensorVMMap{};
};
