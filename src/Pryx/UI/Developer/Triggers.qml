import QtQuick
import Ui
import Pryx.UI.Common
import Pryx.UI.Developer

// A section with a button for each sample that can be fired. A sample is a name, or a record with these two members.
Section {
    id: section
    property var samples: []
    property string textMember
    property string parameterMember
    property Command command

    spacing: 16
    Repeater {
        model: section.samples
        Chip {
            required property var modelData
            role: Accessible.Button
            text: section.textMember ? modelData[section.textMember] : modelData
            command: section.command
            parameter: section.parameterMember ? modelData[section.parameterMember] : modelData
        }
    }
    Label { visible: !section.samples.length; text: "None at present."; color: Theme.textFaint }
}
