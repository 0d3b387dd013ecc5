import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// The still of a title behind the top of a page. The next one waits below it, already there when it is needed. As the
// page scrolls, it stays behind and fades.
Item {
    id: backdrop
    property ContentAsset asset
    property ContentAsset upcoming
    property real scrolled: 0
    default property alias film: films.data   // in place of the still
    signal shown                              // the picture of the asset is there
    readonly property bool isUpcomingReady: back.asset === upcoming && back.isSettled
    property Still front: first
    readonly property Still back: front === first ? second : first

    component Still: Item {
        property alias asset: picture.asset
        readonly property alias isReady: picture.isReady
        readonly property alias isMissing: picture.isMissing
        readonly property bool isSettled: isReady || isMissing
        onAssetChanged: picture.ensurePolished() // from here on, it tells of this one
        anchors.fill: parent
        TilePicture {
            id: picture
            anchors.fill: parent
            kind: Picture.Background
            layoutKey: "background"
        }
    }

    onAssetChanged: show()
    function show() {
        if (!asset || front.asset === asset)
            return
        if (!front.asset) {
            front.asset = asset
            return
        }
        fade.stop()
        back.asset = asset
        back.opacity = 0
        front = back
        reveal()
    }
    function reveal() {
        if (front.isSettled)
            fade.start()
    }

    width: parent.width
    height: Math.round(width * 0.896 / 1.78)
    y: scrolled * 0.65
    opacity: Math.max(0, 1 - scrolled / 480)
    visible: opacity > 0

    Item {
        id: stills
        x: parent.width - width
        width: parent.width * 0.896
        height: parent.height
        Still { id: second; z: backdrop.front === second ? 1 : 0 }
        Still { id: first; z: backdrop.front === first ? 1 : 0 }
        Item { id: films; z: 2; anchors.fill: parent }
    }
    Connections {
        target: backdrop.front
        function onIsReadyChanged() { backdrop.reveal() }
        function onIsMissingChanged() { backdrop.reveal() }
    }
    ParallelAnimation {
        id: fade
        NumberAnimation { target: backdrop.front; property: "opacity"; to: 1; duration: Theme.durationLong }
        NumberAnimation { // nothing covers the old one
            target: backdrop.back
            property: "opacity"
            to: backdrop.front.isMissing ? 0 : 1
            duration: Theme.durationLong
        }
        onFinished: {
            if (backdrop.front.isReady)
                backdrop.shown()
        }
    }
    Timer {
        interval: 1000
        running: backdrop.front.isSettled && !fade.running && backdrop.back.asset !== backdrop.upcoming
        onTriggered: backdrop.back.asset = backdrop.upcoming
    }

    Rectangle {
        anchors.fill: stills
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0; color: Theme.background }
            GradientStop { position: 0.25; color: Theme.fade(Theme.background, 0.78) }
            GradientStop { position: 0.62; color: Theme.fade(Theme.background, 0) }
        }
    }
    Rectangle {
        anchors.fill: stills
        gradient: Gradient {
            GradientStop { position: 0.42; color: Theme.fade(Theme.background, 0) }
            GradientStop { position: 0.8; color: Theme.fade(Theme.background, 0.82) }
            GradientStop { position: 1; color: Theme.background }
        }
    }
}
