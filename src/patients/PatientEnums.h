// What the patients screen and QML call by number.
#pragma once

#include <QObject>

namespace PatientViewType {
Q_NAMESPACE
enum class Enum { AllPatients = 0, PatientData = 1 };
Q_ENUM_NS(Enum)
} // namespace PatientViewType

// Makes this room's types known to QML.
void registerPatientTypes();
