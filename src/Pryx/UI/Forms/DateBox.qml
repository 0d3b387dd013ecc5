import QtQuick
import Pryx.Logic.Forms
import Pryx.Logic.Strings
import Pryx.UI.Forms

// A date of birth. It is checked when the user goes on, unless it still lacks digits.
CodeBoxes {
    id: box
    readonly property DateField date: field as DateField

    boxWidth: 68
    digitDescriptions: {
        const texts = {d: AccessibilityStrings.dob_day, M: AccessibilityStrings.dob_month, y: AccessibilityStrings.dob_year}
        const order = date.order
        return Array.from(order, (part, index) => Strings.fill(texts[part], {number: index - order.indexOf(part) + 1}))
    }
    hints: date.hints
    partEnds: date.partEnds
    onDeparted: if (!Array.from(field.digits).includes("")) field.validate()
}
