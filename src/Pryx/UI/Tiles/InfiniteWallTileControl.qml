import QtQuick
import Pryx.UI.Common
import Pryx.UI.Tiles

// One picture of the wall behind the choice of a maturity rating. As the wall shows what a choice would change, some
// tiles stand out and others step back.
Item {
    id: tile
    property alias source: picture.source
    property bool pconBlocked: false    // the profile does not get to see the title yet
    property string currentVisualState: "DefaultState"

    state: currentVisualState
    states: [
        State { name: "DefaultState" },
        State { name: "MatureState"; PropertyChanges { target: face; scale: 1.04 } },
        State { name: "NotMatureState"; PropertyChanges { target: face; opacity: 0.12 } },
        State { name: "FamilyDimmedState"; PropertyChanges { target: face; opacity: 0.35 } }
    ]
    transitions: Transition {
        NumberAnimation { properties: "opacity,scale"; duration: Theme.durationMedium; easing.type: Easing.OutCubic }
    }

    Item {
        id: face
        anchors.fill: parent
        RoundedRectangle { anchors.fill: parent; visible: !picture.isReady; radius: Theme.radius; color: Theme.surface }
        PictureView { id: picture; anchors.fill: parent; radius: Theme.radius }
    }
}
