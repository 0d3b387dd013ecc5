import QtQuick
import PryxTests
import Ui
import UiTesting

ShelvesPageCode {
    id: page
    Flickable {
        anchors.fill: parent
        contentHeight: shelves.height
        ItemsPanel {
            id: shelves
            width: page.width
            orientation: Qt.Vertical
            items: page.vm.shelves
            itemTemplate: Flickable {
                property QtObject item
                height: 150
                contentWidth: things.width
                ItemsPanel {
                    id: things
                    items: parent.parent.item?.things ?? null
                    itemTemplate: Box { property QtObject item }
                }
            }
        }
    }
}
