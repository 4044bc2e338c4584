// What the patients screen and QML call by number.
#pragma once

#include <QObject>

namespace PatientViewType {
Q_NAMESPACE
enum class Enum { AllPatients = 0, PatientData = 1 };
Q_ENUM_NS(Enum)
} // namespace PatientViewType

namespace AllPatientHeaderColumnEnum { // the numbers are those of PatientColumn
Q_NAMESPACE
enum class Enum {
    Label = 0,
    PatientName = 1,
    PatientId = 2,
    Doctor = 4,
    NumOfContinuousData = 5,
    NumOfSpotCheckData = 6,
    MostRecentImport = 7
};
Q_ENUM_NS(Enum)
} // namespace AllPatientHeaderColumnEnum

// Makes this room's types known to QML.
void registerPatientTypes();
