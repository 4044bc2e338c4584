#include "ui/UserInterface.h"

#include "model/shared/ViewEnums.h"

#include <QDir>
#include <QFontDatabase>
#include <QQmlEngine>

void addFonts()
{
    const QDir fonts(QStringLiteral(":/Fonts"));
    for (const QString &font : fonts.entryList())
        QFontDatabase::addApplicationFont(fonts.filePath(font));
}

void prepareForQml(QQmlEngine &engine)
{
    engine.addImportPath(QStringLiteral("qrc:/"));

    const QMetaObject *const enumerations[] = {
        // clang-format off
        &MainViewType::staticMetaObject,
        &PatientViewType::staticMetaObject,
        &AllPatientHeaderColumnEnum::staticMetaObject,
        &ImportViewType::staticMetaObject,
        &TrenDataType::staticMetaObject,
        &TrendSessionType::staticMetaObject,
        &MessageOverayViewType::staticMetaObject,
        &BusyIndicatorType::staticMetaObject,
        &SpotCheckType::staticMetaObject,
        &SessionRecordViewType::staticMetaObject,
        &SelectionMode::staticMetaObject,
        &UserDefineEventType::staticMetaObject,
        &WaterMarkTypeEnum::staticMetaObject,
        &AddOrEditOverlayViewType::staticMetaObject,
        &ImportType::staticMetaObject,
        &InstrumentType::staticMetaObject,
        &AppSettingActionType::staticMetaObject,
        &AppSettingItemViewType::staticMetaObject,
        &TrendParamStatListSizeType::staticMetaObject,
        &ZorbExceptionType::staticMetaObject,
        &ReportViewType::staticMetaObject,
        &ReportType::staticMetaObject,
        // clang-format on
    };
    for (const QMetaObject *enumeration : enumerations)
        qmlRegisterUncreatableMetaObject(*enumeration, "Enums", 1, 0, enumeration->className(), QString());
}
