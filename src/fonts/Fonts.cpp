#include "fonts/Fonts.h"

#include <QDir>
#include <QFontDatabase>

void addFonts()
{
    Q_INIT_RESOURCE(fonts); // a static library leaves it out unless someone asks for it
    const QDir fonts(QStringLiteral(":/Fonts"));
    for (const QString &font : fonts.entryList())
        QFontDatabase::addApplicationFont(fonts.filePath(font));
}
