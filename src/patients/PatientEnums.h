// What the patients screen and QML call by number, and the menus of its right clicks.
#pragma once

#include "foundation/LabelledEnum.h"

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

enum class AllPatientShortCutMenuType { ViewPatient = 0, EditPatient = 1, DeletePatient = 2 };
template <> struct LabelledEnum<AllPatientShortCutMenuType> {
    using enum AllPatientShortCutMenuType;
    static constexpr LabelledRow<AllPatientShortCutMenuType> rows[] = {
        {ViewPatient, "View patient's data"},
        {EditPatient, "Edit patient's info"},
        {DeletePatient, "Delete patient"},
    };
};

enum class SinglePatientShortCutMenuType { AssociateSessionToPatient = 0, UnAssociateSessionFromPatient = 1 };
template <> struct LabelledEnum<SinglePatientShortCutMenuType> {
    using enum SinglePatientShortCutMenuType;
    static constexpr LabelledRow<SinglePatientShortCutMenuType> rows[] = {
        {AssociateSessionToPatient, "Associate to another patient"},
        {UnAssociateSessionFromPatient, "Unassociate from this patient"},
    };
};

// Makes this room's types known to QML.
void registerPatientTypes();
