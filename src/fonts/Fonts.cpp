/*
 * Registers the fonts of a built-in resource folder with Qt, which needs the application object to
 * exist first.
 */
#include "fonts/Fonts.h"

#include <QDir>
#include <QFontDatabase>

void addFonts()
{
    Q_INIT_RESOURCE(fonts);
    const QDir fonts(QStringLiteral(":/Fonts"));
    for (const QString &font : fonts.entryList())
        QFontDatabase::addApplicationFont(fonts.filePath(font));
}
