import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

GallerySection {
    title: "HEADERS, FOOTERS AND ROWS"

    CustomTopBorderLineItem {
        width: 740
        emptyLineStartPoint: 120
        emptyLineEndPoint: 240
    }
    ViewFooter {
        width: 740
        PlainLabel { text: "The page's buttons" }
        PlainLabel { text: "stand here" }
    }
    ViewFooter {
        width: 740
        barVisible: false
    }
}
