import QtQuick
import ShellTests

ColouredPageCode {
    id: page
    property color modalBackground: page.vm.colour
}
