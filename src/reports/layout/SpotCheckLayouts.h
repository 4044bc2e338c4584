// The box of each spot check on paper: what stands in it, and what the kinds have in common. Each kind has a
// file of its own; SpotCheckLayouts.cpp puts the boxes on pages.
#pragma once

#include "reports/computation/SpotCheckReport.h"
#include "reports/painting/SpotCheckBoxes.h"

SpotCheckBox boxOf(const VitalSignCheck &check, const DateTimeFormatter &formatter);
SpotCheckBox boxOf(const ZorbCheck &check, const DateTimeFormatter &formatter);
SpotCheckBox boxOf(const CCHDCheck &check, const DateTimeFormatter &formatter);

CheckedPatient patientOf(const SpotCheckInfo &info, decltype(CheckedPatient::kind) kind,
                         const DateTimeFormatter &formatter);

// By the order in which screens list parameters.
template <class Value> std::vector<Value> sorted(std::vector<Value> values)
{
    std::ranges::stable_sort(values, {}, [](const Value &value) { return value.param.orderIndex; });
    return values;
}

void removeLastLine(CheckColumn &column); // below which nothing follows
