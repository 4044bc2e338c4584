import QtQuick 2.15
import CustomUiComponent 1.0

GallerySection {
    title: "RANGE OF A CHART"

    Row {
        spacing: 12
        VerticalSlider { minValue: 40; maxValue: 90 }
        VerticalSlider { from: -99.9; to: 99.9; decimals: 1; minValue: -2.5; maxValue: 3 }
    }
}
