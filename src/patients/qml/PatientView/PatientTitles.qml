import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0

// The titles of the list's columns, by which it is sorted and filtered.
Item {
    id: header

    property int selectedRole // AllPatientHeaderColumnEnum
    property int sortOrder
    readonly property var columns: [
        {title: "LABEL", tag: AllPatientHeaderColumnEnum.Label, share: 0.16,
            filterHint: "Part of the label"},
        {title: "NAME", tag: AllPatientHeaderColumnEnum.PatientName, share: 0.165,
            filterHint: "Part of the name"},
        {title: "ID", tag: AllPatientHeaderColumnEnum.PatientId, share: 0.11,
            filterHint: "Part of the ID"},
        {title: "DOCTOR", tag: AllPatientHeaderColumnEnum.Doctor, share: 0.13,
            filterHint: "Part of the doctor's name"},
        {title: "CONTINUOUS DATA", tag: AllPatientHeaderColumnEnum.NumOfContinuousData, share: 0.14,
            filterHint: "Number of continuous sessions"},
        {title: "SPOT CHECK", tag: AllPatientHeaderColumnEnum.NumOfSpotCheckData, share: 0.11,
            filterHint: "Number of spot checks"},
        {title: "MOST RECENT IMPORT", tag: AllPatientHeaderColumnEnum.MostRecentImport, share: 0.185,
            filterHint: "Choose another column to filter"}
    ]
    readonly property var selectedColumn: columns.find(column => column.tag === selectedRole)
    readonly property var columnWidths: columns.map(column => Math.floor(column.share * width))

    signal roleSelected(int role, bool byKey)

    Row {
        Repeater {
            model: header.columns

            Item {
                width: header.columnWidths[index]
                height: header.height

                SortTitle {
                    width: parent.width - 10
                    height: parent.height
                    sortOrder: header.sortOrder
                    selected: modelData.tag === header.selectedRole
                    tag: modelData.tag
                    text: modelData.title
                    onClicked: header.roleSelected(tag, visualFocus)
                }
            }
        }
    }
}
