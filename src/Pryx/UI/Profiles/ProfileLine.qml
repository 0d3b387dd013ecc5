import QtQuick
import Pryx.Logic.Content
import Pryx.Logic.Profiles
import Pryx.UI.Common
import Pryx.UI.Shell

// Whom a question is about: picture, name and perhaps the rating.
Row {
    id: line
    required property ProfilePageViewModelBase vm
    property bool showsName: vm.showProfileAvatar
    property string description: vm.profileName

    spacing: 20
    Accessible.role: Accessible.StaticText
    Accessible.name: description

    AvatarControl { visible: line.vm.showProfileAvatar; avatar: line.vm.profileAvatar; profileName: line.vm.profileName }
    Label {
        anchors.verticalCenter: parent.verticalCenter
        visible: line.showsName
        text: line.vm.profileName
        font { pixelSize: Theme.heading; weight: Font.DemiBold }
        Accessible.ignored: true
    }
    PictureView {
        anchors.verticalCenter: parent.verticalCenter
        visible: source != ""
        width: 120
        height: 44
        isWhole: true
        alignment: Qt.AlignLeft | Qt.AlignVCenter
        source: line.vm.maturityRating?.imageUri ?? ""
        Accessible.role: Accessible.Graphic
        Accessible.name: line.vm.maturityRating?.accessibilityText ?? ""
    }
}
