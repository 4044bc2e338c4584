// The settings screen: its list of settings, and what the panel of the chosen one shows and changes.
#pragma once

#include "settings/SettingActions.h"

#include <QVariant>
#include <span>

class DataLibrary;
enum class LibraryAction;

namespace AppSettingActionType {
Q_NAMESPACE
enum class Enum {
    HospitalInformation = 0,
    DateAndTimeFormat = 1,
    ReportOutputLocation = 2,
    DataLibrary = 3,
    MoveData = 4,
    DataExportFormat = 5,
    ReportThresholdComparator = 6
};
Q_ENUM_NS(Enum)
} // namespace AppSettingActionType
using AppSettingsMenuActionType = AppSettingActionType::Enum;

struct AppSettingItem {
    Q_GADGET
    Q_PROPERTY(int actionTypeValue READ actionTypeValue CONSTANT)
    Q_PROPERTY(QString settingName READ settingName CONSTANT)

public:
    AppSettingsMenuActionType type{};
    const char *title = "";
    const char *subTitle = "";
    const char *explanation = ""; // a sentence more, where the title does not say enough

    int actionTypeValue() const { return static_cast<int>(type); }
    QString settingName() const { return QString::fromUtf8(title); }
};
Q_DECLARE_METATYPE(AppSettingItem)

class SettingsMenu : public QObject {
    Q_OBJECT
    Q_PROPERTY(QVariantList appSettingsList READ appSettingsList CONSTANT)
    Q_PROPERTY(QString menuTitle READ menuTitle CONSTANT)
    Q_PROPERTY(bool settingViewLock READ settingViewLock NOTIFY settingLockChanged)
    Q_PROPERTY(bool busy READ isBusy NOTIFY busyChanged) // the library is being changed or moved
    Q_PROPERTY(int menuActionTypeIndex READ menuActionTypeIndex NOTIFY menuActionTypeChanged)
    Q_PROPERTY(int appSettingMenuActionType READ appSettingMenuActionType NOTIFY menuActionTypeChanged)
    Q_PROPERTY(QString actionSubTitle READ actionSubTitle NOTIFY menuActionTypeChanged)
    Q_PROPERTY(QObject *chosenAction READ chosenAction NOTIFY menuActionTypeChanged)

public:
    // A locked menu offers nothing but another data library, and unlocks when one is found.
    SettingsMenu(DataLibrary &library, IOverlays &overlays, bool settingLock);

    QVariantList appSettingsList() const;
    static QString menuTitle() { return QStringLiteral("SETTINGS"); }
    bool settingViewLock() const { return m_isLocked; }
    bool isBusy() const { return m_isBusy; }
    int menuActionTypeIndex() const { return m_chosen; }
    int appSettingMenuActionType() const { return m_items[m_chosen].actionTypeValue(); }
    QString actionSubTitle() const
    {
        const AppSettingItem &item = m_items[m_chosen];
        return (QString::fromUtf8(item.subTitle) + QLatin1Char('\n') + QLatin1String(item.explanation))
            .trimmed();
    }
    QObject *chosenAction() const { return m_actions[m_chosen].get(); }

public slots:
    // Shows the setting as it is stored. What the menu does not offer is not chosen.
    void setMenuActionTypeByIndex(int index);

signals:
    void libraryChanged(); // all that was read from the library before is out of date
    void settingLockChanged();
    void busyChanged();
    void menuActionTypeChanged();

private:
    using Action = std::unique_ptr<SettingAction>;

    Action makeAction(const AppSettingItem &item, DataLibrary &library, IOverlays &overlays);
    Action makeLibraryAction(DataLibrary &library, IOverlays &overlays, LibraryAction action);

    std::span<const AppSettingItem> m_items;
    std::vector<Action> m_actions; // of the items, by position
    int m_chosen = 0;
    bool m_isLocked;
    bool m_isBusy = false;
};

// Makes this room's types known to QML.
void registerSettingTypes();
