import QtQuick 2.15
import CustomUiComponent 1.0
import Enums 1.0
import Styling 1.0

// The titles of the list's columns, by which it is sorted and filtered.
Item {
    id: header

    property int selectedRole // AllPatientHeaderColumnEnum
    property int currentOrderType
    readonly property var columns: [
        {title: "LABEL", tag: AllPatientHeaderColumnEnum.Label, share: 0.135,
            filterHint: "Part of the label"},
        {title: "NAME", tag: AllPatientHeaderColumnEnum.PatientName, share: 0.17,
            filterHint: "Part of the name"},
        {title: "ID", tag: AllPatientHeaderColumnEnum.PatientId, share: 0.12,
            filterHint: "Part of the ID"},
        {title: "DOCTOR", tag: AllPatientHeaderColumnEnum.Doctor, share: 0.13,
            filterHint: "Part of the doctor's name"},
        {title: "CONTINUOUS DATA", tag: AllPatientHeaderColumnEnum.NumOfContinuousData, share: 0.14,
            filterHint: "Number of continuous sessions"},
        {title: "SPOT CHECK", tag: AllPatientHeaderColumnEnum.NumOfSpotCheckData, share: 0.105,
            filterHint: "Number of spot checks"},
        {title: "MOST RECENT IMPORT", tag: AllPatientHeaderColumnEnum.MostRecentImport, share: 0.2,
            filterHint: "Choose another column to filter"}
    ]
    readonly property string filterHint: columns.find(column => column.tag === selectedRole).filterHint
    readonly property var columnWidths: {
        const available = width - 2 * titles.x
        return columns.map(column => Math.floor(column.share * available))
    }

    signal roleSelected(int role)

    implicitHeight: 40

    Row {
        id: titles
        x: 10

        Repeater {
            model: header.columns

            Item {
                width: header.columnWidths[index]
                height: header.height

                CustomSortAndFilterListHeaderComponentItem {
                    width: parent.width - 10
                    height: parent.height
                    orderRole: header.currentOrderType
                    selected: modelData.tag === header.selectedRole
                    tag: modelData.tag
                    text: modelData.title
                    onClicked: header.roleSelected(tag)
                }
                Rectangle {
                    anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
                    width: 1
                    height: parent.height / 2
                    color: Color.line
                    visible: index < header.columns.length - 1
                }
            }
        }
    }
}
