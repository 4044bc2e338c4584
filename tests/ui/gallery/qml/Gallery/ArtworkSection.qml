import QtQuick 2.15
import CustomUiComponent 1.0
import Styling 1.0

GallerySection {
    id: section

    readonly property string images: "qrc:/Images/"

    title: "ARTWORK"

    Row {
        spacing: 24
        Artwork { source: section.images + "Extra/splash_screen.svg"; sourceSize: Qt.size(280, 160) }
        Column {
            spacing: 16
            Artwork { source: section.images + "Logos/nelvar_logotype_100percent.svg"; sourceSize: Qt.size(300, 70) }
            Row {
                spacing: 12
                Artwork { source: section.images + "Extra/logo_Ostrana_Sulkan.svg"; sourceSize: Qt.size(60, 45) }
                Repeater {
                    model: [64, 48, 32, 16]
                    Artwork {
                        source: section.images + "Icons/nelvar_LOGO_256_alt2.svg"
                        sourceSize: Qt.size(modelData, modelData)
                    }
                }
            }
        }
        Artwork {
            source: section.images + "Logos/nelvar_home_logo_100percent_full.svg"
            sourceSize: Qt.size(105, 120)
        }
    }

    Grid {
        columns: 6
        spacing: 12
        Repeater {
            model: ["tandel", "Kx", "nuvex", "capnography", "NIBP_temp", "NIBP", "temp", "EWS", "Manual",
                    "ECG", "position"]
            Artwork { source: section.images + "Logos/logo_" + modelData + ".svg"; sourceSize: Qt.size(90, 25) }
        }
    }

    Row {
        spacing: 8
        Repeater {
            model: ["Arbel", "Corvin-4", "Velto-31", "Velto-23", "ZM", "VeltoK"]
            Artwork {
                source: section.images + "DeviceImages/" + modelData + ".svg"
                sourceSize: Qt.size(116, 100)
            }
        }
    }

    Row {
        spacing: 16
        Repeater {
            model: ["Hand_r_card", "foot_r_card", "delta_card", "mom_light", "baby_light"]
            Glyph { source: section.images + "Icons/icon_CCHD_" + modelData + ".svg"; size: 36 }
        }
        Repeater {
            model: ["green", "orange", "red", "purple"]
            Glyph {
                color: modelData
                size: 40
                source: section.images + "EwsBorders/ews_container_small.svg"
            }
        }
        Repeater {
            model: ["low_vqs", "out_of_valid_range"]
            Artwork {
                source: section.images + "ZorbBadges/zorb_badge_" + modelData + ".svg"
                sourceSize: Qt.size(70, 70)
            }
        }
        Rectangle {
            width: 100
            height: 70
            color: "black"
            Image {
                anchors.fill: parent
                fillMode: Image.Tile
                source: section.images + "Orvane/orvane-nogozone-tile.svg"
            }
        }
    }
}
