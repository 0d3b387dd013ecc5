import QtQuick
import ShellTests

ColouredPageCode {
    id: page
    modalBackground: page.vm.colour
}
