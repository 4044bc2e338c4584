/*
 * Hands the patients screen's enumeration to the shared registration for QML.
 */
#include "patients/PatientEnums.h"

#include "ui/UserInterface.h"

void registerPatientTypes()
{
    registerEnumerations({&PatientViewType::staticMetaObject});
}
