/*
 * Draws a picture from the program's resources into a box of a painter. The SVG text is read anew
 * for each call, recoloured for paper unless it is a badge, and rendered at the largest size that
 * fits.
 */
#include "pictures/Pictures.h"

#include <QFile>
#include <QPainter>
#include <QSvgRenderer>

namespace {

QString fileOf(Picture picture)
{
    // Without a default, compilers can warn when a new picture has no file name here.
    switch (picture) {
    case Picture::NelvarLogo:
        return QStringLiteral("nelvar_logotype_100percent.svg");
    case Picture::OstranaLogo:
        return QStringLiteral("logo_Ostrana_Sulkan.svg");
    case Picture::Patient:
        return QStringLiteral("person.svg");
    case Picture::Doctor:
        return QStringLiteral("clipboard2-pulse.svg");
    case Picture::Time:
        return QStringLiteral("clock.svg");
    case Picture::Comments:
        return QStringLiteral("chat-left-text.svg");
    case Picture::RightHand:
        return QStringLiteral("icon_CCHD_Hand_r_card.svg");
    case Picture::RightFoot:
        return QStringLiteral("icon_CCHD_foot_r_card.svg");
    case Picture::Delta:
        return QStringLiteral("icon_CCHD_delta_card.svg");
    case Picture::Baby:
        return QStringLiteral("icon_CCHD_baby_light.svg");
    case Picture::Mother:
        return QStringLiteral("icon_CCHD_mom_light.svg");
    case Picture::LowSignalQuality:
        return QStringLiteral("zorb_badge_low_vqs.svg");
    case Picture::OutOfValidRange:
        return QStringLiteral("zorb_badge_out_of_valid_range.svg");
    }
    return {};
}

QByteArray read(Picture picture)
{
    QFile file(QStringLiteral(":/Pictures/") + fileOf(picture));
    if (!file.open(QIODevice::ReadOnly))
        return {};
    // The two badges keep their white parts. Elsewhere white becomes black, but just where the
    // file spells it exactly "#fff" in double quotes.
    const bool hasDarkGround = picture == Picture::LowSignalQuality || picture == Picture::OutOfValidRange;
    return hasDarkGround ? file.readAll() : file.readAll().replace("\"#fff\"", "\"#000\"");
}

} // namespace

void drawPicture(QPainter &painter, Picture picture, const QRectF &box)
{
    // Has to run before the first read, and outside any namespace; repeating it does no harm.
    Q_INIT_RESOURCE(pictures);
    QSvgRenderer renderer(read(picture));
    // A view box of 20 x 10 in a box of 100 x 100 becomes 100 x 50 and starts 25 above the box's
    // centre.
    const QSizeF size = renderer.viewBoxF().size().scaled(box.size(), Qt::KeepAspectRatio);
    renderer.render(&painter, {{box.left(), box.center().y() - size.height() / 2}, size});
}
