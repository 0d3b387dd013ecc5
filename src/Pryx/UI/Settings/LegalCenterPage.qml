import QtQuick
import Ui
import Pryx.Logic.Settings
import Pryx.Logic.Strings
import Pryx.UI.Common
import Pryx.UI.Settings
import Pryx.UI.Shell

LegalCenterPageCode {
    id: page
    property Item selectedRow

    narrated: frame.narrated
    restoresFocus: false
    initialFocus: selectedRow

    ListFrame {
        id: frame
        vm: page.vm
        heading: Strings.legalcenter_title
        listShare: 0.28

        Repeater {
            model: page.vm.documents
            ListRow {
                id: row
                required property LegalCenterItemViewModel item
                width: parent.width
                objectName: item.code
                text: item.title
                isSelected: item === page.vm.selectedDocument
                command: item.command
                parameter: item
                Element.xyRight: reader
                onIsFocusedChanged: if (isFocused && !isSelected && page.isReady) click() // the text follows the keys
                onIsSelectedChanged: if (isSelected) page.selectedRow = row
                Component.onCompleted: if (isSelected) page.selectedRow = row
            }
        }

        detail: DocumentReader {
            id: reader
            objectName: "Document"
            anchors.fill: parent
            heading: page.vm.documentHeader
            text: page.vm.documentText
            Element.xyLeft: page.selectedRow
        }
    }
}
