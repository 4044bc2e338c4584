import QtQuick 2.15

// One patient with all sessions.
Item {
    property QtObject singlePatientViewModel

    signal goPage(int viewType) // PatientViewType
}
