import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

// The still of a title behind the top of a page. The next one waits below it, already there when it is needed. As the
// page scrolls, it stays behind and fades.
Item {
    id: backdrop
    property var subject: null                // a ContentAsset, or the address of a picture
    property var upcoming: null
    property int upcomingDelay: 1000          // what is in sight comes first
    property real scrolled: 0
    property bool isExpected: false           // a picture that cannot be fetched is an alert
    default property alias film: films.data   // in place of the still
    signal shown                              // its picture is there, or cannot be had
    readonly property bool isUpcomingReady: back.subject === upcoming && back.isSettled
    property Still front: first
    readonly property Still back: front === first ? second : first

    component Still: Item {
        property var subject: null
        readonly property alias isReady: picture.isReady
        readonly property alias isMissing: picture.isMissing
        readonly property bool isSettled: isReady || isMissing
        onSubjectChanged: {
            const isAddress = typeof subject === "string"
            picture.asset = isAddress ? null : subject
            picture.source = isAddress ? subject : ""
            picture.ensurePolished() // from here on, it tells of this one
        }
        anchors.fill: parent
        Rectangle { // in place of one that cannot be had
            anchors.fill: parent
            visible: picture.isMissing
            color: Theme.raised
        }
        TilePicture {
            id: picture
            anchors.fill: parent
            kind: Picture.Background
            isExpected: backdrop.isExpected
        }
    }

    onSubjectChanged: show()
    function show() {
        if (subject === null || front.subject === subject)
            return
        if (!front.isSettled) { // what is in sight lies below it
            front.subject = subject
            return
        }
        fade.stop()
        front.opacity = 1
        back.subject = subject
        back.opacity = 0
        front = back
        reveal()
    }
    function reveal() { // until then, the one before stays
        if (front.isSettled)
            fade.start()
    }

    width: parent.width
    height: Math.round(width * 0.896 / 1.78)
    y: scrolled * 0.65
    visible: veil.opacity < 1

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
    NumberAnimation {
        id: fade
        target: backdrop.front
        property: "opacity"
        to: 1
        duration: Theme.durationLong
        onFinished: backdrop.shown()
    }
    Timer {
        interval: backdrop.upcomingDelay
        running: backdrop.front.isSettled && !fade.running && backdrop.back.subject !== backdrop.upcoming
        onTriggered: { backdrop.back.opacity = 0; backdrop.back.subject = backdrop.upcoming }
    }

    Rectangle {
        anchors.fill: parent
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0.104; color: Theme.background }
            GradientStop { position: 0.328; color: Theme.fade(Theme.background, 0.78) }
            GradientStop { position: 0.66; color: Theme.fade(Theme.background, 0) }
        }
    }
    Rectangle {
        anchors.fill: stills
        gradient: Gradient {
            GradientStop { position: 0.38; color: Theme.fade(Theme.background, 0) }
            GradientStop { position: 0.7; color: Theme.fade(Theme.background, 0.88) }   // the next rows lie over it
            GradientStop { position: 1; color: Theme.background }
        }
    }
    Rectangle { // fading itself, each layer would let those below shine through
        id: veil
        anchors.fill: stills
        color: Theme.background
        opacity: Math.min(1, backdrop.scrolled / 480)
    }
}
