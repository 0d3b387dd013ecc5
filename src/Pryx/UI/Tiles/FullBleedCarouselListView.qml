import QtQuick
import Pryx.Logic.Content
import Pryx.UI.Common
import Pryx.UI.Tiles

FullBleedCarouselListViewCode {
    id: carousel
    required property ContentAssetContainer item
    property int index
    property real scrolled: 0
    property alias pageHeight: stage.pageHeight

    row: item
    isNextReady: stage.backdrop.isUpcomingReady
    isHeld: stage.buttons.isHovered
    height: stage.height

    CarouselSteering {
        carousel: carousel
        HeroStage {
            id: stage
            asset: carousel.currentItem
            backdrop { upcoming: carousel.nextItem; scrolled: carousel.scrolled }
            words { direction: carousel.rotationDirection; upcoming: carousel.nextItem }
            buttons { playsFilms: true; opacity: 0.4 + 0.6 * stage.words.presence }
        }
        CarouselProgress {
            carousel: carousel
            x: stage.buttons.x + stage.buttons.width + Theme.rowGap
            y: stage.buttons.y + (stage.buttons.height - height) / 2
        }
    }
}
