// Patient and session labels as instruments store them: one byte a character, ended by a zero byte or by the
// field.
#pragma once

#include <QString>
#include <span>

// A label masked with the instrument's serial number. Spot checks have two names in it, a line each. It is
// whole: two patients may differ in the last letter alone.
QString decryptLabel(const QString &serialNumber, std::span<const uchar> labelBytes);

// A label stored in plain.
QString parseLabel(std::span<const uchar> labelBytes);

// The label, or a line of it. Empty where it is blank: that would be the same patient for every monitor.
QString nameIn(const QString &label);
