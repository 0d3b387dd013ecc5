import QtQuick
import Pryx.UI.Common

// Behind a page that has no artwork: a little light below its heading.
Rectangle {
    width: parent.width
    height: Math.min(parent.height, 640)
    gradient: Gradient {
        GradientStop { position: 0; color: Theme.isTenFoot ? Theme.surface : Theme.background }
        GradientStop { position: 0.25; color: Theme.surface }
        GradientStop { position: 1; color: Theme.background }
    }
}
