import QtQuick
import Pryx.UI.Common
import Pryx.UI.Developer

// The theme's type and colours, and then the names of the design with what stands for each of them here.
Column {
    id: samples

    // Each row: the name, the colour.
    component Swatches: Section {
        id: swatches
        property var colours
        property bool areRound: false
        isInert: true
        spacing: Theme.gap
        Repeater {
            model: swatches.colours
            Sample {
                id: swatch
                required property var modelData
                name: modelData[0]
                RoundedRectangle {
                    width: swatches.areRound ? height : 150
                    height: 84
                    radius: swatches.areRound ? height / 2 : Theme.radius
                    color: swatch.modelData[1]
                    border { width: 1; color: Theme.line }
                }
            }
        }
    }

    function cuts(name: string, script: string): var {
        const family = "Noto Sans CJK " + script
        return [[name + "v4forPRYXBook", family, Font.Normal], [name + "v4forPRYXMedium", family, Font.Medium]]
    }
    function brushes(colours: var): var { return Object.entries(colours).map(([name, colour]) => [name + "Brush", colour]) }
    function shades(name: string, colour: color, percents: var): var {
        return percents.map(percent => [name + percent + "PercentBrush", Theme.fade(colour, percent / 100)])
    }
    function darkened(name: string, colour: color, percents: var): var {
        return percents.map(percent => [name + "GradientStopDarken" + percent + "Brush", Qt.darker(colour, 100 / (100 - percent))])
    }

    Section {
        name: "Type"
        isInert: true
        Sample { name: "display"; Label { text: "Harbour Lights"; font { pixelSize: Theme.display; weight: Font.Bold } } }
        Sample { name: "title"; Label { text: "Who is watching?"; font { pixelSize: Theme.title; weight: Font.Bold } } }
        Sample { name: "heading"; Label { text: "Continue watching"; font { pixelSize: Theme.heading; weight: Font.DemiBold } } }
        Sample { name: "body"; Label { text: "A mapmaker returns to the coast." } }
        Sample { name: "small"; Label { text: "2023 · Drama · 1h 51m"; font.pixelSize: Theme.small; color: Theme.textSoft } }
        Sample { name: "tiny"; Label { text: "Uses about 0.7 GB per hour"; font.pixelSize: Theme.tiny; color: Theme.textFaint } }
    }
    Swatches {
        name: "Theme colours"
        colours: Array.of("background", "surface", "raised", "line", "text", "textSoft", "textFaint", "accent", "good", "bad")
            .map(name => [name, Theme[name]])
    }
    Section {
        name: "Fonts"
        isInert: true
        spacing: Theme.gap
        Repeater {
            model: [
                ["AvenirRoman", Theme.family, Font.Normal], ["AvenirLight", Theme.family, Font.Light],
                ["AvenirMedium", Theme.family, Font.Medium], ["AvenirHeavy", Theme.family, Font.Bold],
                ...samples.cuts("MXiangHeHeiSC", "SC"), ...samples.cuts("MXiangHeHeiTC", "TC"),
                ...samples.cuts("SeolSans", "KR"), ...samples.cuts("TazuganeInfo", "JP")]
            Label {
                required property var modelData
                text: modelData[0] + "FontFamily"
                font { family: modelData[1]; weight: modelData[2] }
            }
        }
    }
    Section {
        name: "Text styles"
        isInert: true
        spacing: Theme.gap
        Repeater {
            model: [
                ["H1", Theme.display, Font.Bold], ["H2", Theme.title, Font.Bold], ["H3", Theme.heading, Font.DemiBold],
                ["H4", Theme.body, Font.Medium], ["H4Bold", Theme.body, Font.Bold],
                ["H5", Theme.small, Font.Medium], ["H5Bold", Theme.small, Font.Bold],
                ["PageNavFocused", Theme.body, Font.Bold], ["PageNavUnfocused", Theme.body, Font.Medium],
                ["ButtonFocused", Theme.body, Font.DemiBold], ["ButtonUnfocused", Theme.body, Font.DemiBold],
                ["BodyCopy", Theme.body, Font.Normal], ["BodyCopyHeadline", Theme.body, Font.DemiBold],
                ["BodyTitle", Theme.body, Font.Medium], ["BodyTitleHeavy", Theme.body, Font.Bold],
                ["FacetNav", Theme.small, Font.DemiBold], ["Metadata", Theme.small, Font.Normal],
                ["MetadataHeavy", Theme.small, Font.Bold], ["MetadataBug", Theme.tiny, Font.Bold],
                ["LegalHeadline", Theme.small, Font.DemiBold], ["LegalBody", Theme.small, Font.Normal],
                ["Overline", Theme.tiny, Font.DemiBold], ["BaseTitle", Theme.title, Font.Bold],
                ["Subhead", Theme.heading, Font.Normal], ["SubheadPromo", Theme.body, Font.Medium],
                ["SubheadPromoHeavy", Theme.body, Font.Bold],
                ["SearchMed", Theme.heading, Font.Medium], ["SearchLgt", Theme.heading, Font.Light]]
            Label {
                required property var modelData
                text: modelData[0] + "TextBlockStyle"
                font { pixelSize: modelData[1]; weight: modelData[2] }
            }
        }
    }
    Swatches {
        name: "Gradient stops"
        colours: [...samples.darkened("Pink", Theme.bad, [15, 25]), ...samples.darkened("Orange", Theme.accent, [10, 20, 30])]
    }
    Swatches {
        name: "Kids colours"
        colours: samples.brushes({
            KidsPrimary: Theme.kidsAccent, KidsSecondary: Theme.kidsRaised, KidsAccent1: Theme.kidsLine,
            KidsAccent2: Theme.kidsSurface, KidsDestructionFocus: Theme.inkBad, KidsDestructionNorm: Theme.bad,
            KidsDestructionDisabled: Theme.fade(Theme.bad, 0.4), KidsPrimaryDisabled: Theme.fade(Theme.kidsAccent, 0.4),
            KidsSecondaryDisabled: Theme.fade(Theme.kidsRaised, 0.4), KidsButtonNorm: Theme.glass, KidsButtonFocused: Theme.text})
    }
    Swatches {
        name: "Colours"
        colours: [...samples.shades("Black", Theme.black, [80, 72, 60, 20, 10]),
                  ...samples.shades("White", Theme.white, [80, 60, 20, 10]),
                  ...samples.brushes({Badge: Theme.glass, Founder: Theme.accent, AASlateBlue: Theme.inkSoft, AABadge: Theme.glassLit,
                                      PrimaryDefault: Theme.text, PrimaryDisabled: Theme.fade(Theme.text, 0.4)})]
    }
    Swatches {
        name: "Neutral colours"
        areRound: true
        colours: samples.brushes({
            Gray9: Theme.background, Gray8: Theme.surface, Gray7: Theme.raised, Gray6: Theme.line, Gray5: Theme.inkSoft,
            Gray4: Qt.darker(Theme.textFaint, 1.4), Gray3: Theme.textFaint, Gray2: Theme.textSoft, Gray1: Theme.text,
            Black: Theme.black, White: Theme.white})
    }
    Swatches {
        name: "Brand colours"
        areRound: true
        colours: samples.brushes({
            Primary: Theme.accent, Secondary: Theme.raised, Accent1: Theme.keyholeLit, Accent2: Theme.keyhole, AARed: Theme.inkBad,
            Error: Theme.bad, ErrorDisabled: Theme.fade(Theme.bad, 0.4), Success: Theme.good, Warning: Theme.accent})
    }
}
