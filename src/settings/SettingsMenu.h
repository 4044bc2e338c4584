// The settings screen: its list of settings, and what the panel of the chosen one shows and changes.
#pragma once

#include "settings/ShownSettings.h"

#include <span>

class DataLibrary;
enum class LibraryAction;

enum class SettingType {
    HospitalInformation = 0,
    DateAndTimeFormat = 1,
    ReportOutputLocation = 2,
    DataLibrary = 3,
    MoveData = 4,
    DataExportFormat = 5,
    ReportThresholdComparator = 6
};

struct SettingsMenuItem {
    SettingType type;
    const char *title;
    const char *panel; // its file beside the view
    const char *text;  // above the panel
};

class SettingsMenu : public QObject {
    Q_OBJECT
    Q_PROPERTY(QStringList titles READ titles CONSTANT)
    Q_PROPERTY(bool isLocked READ isLocked NOTIFY isLockedChanged)
    Q_PROPERTY(bool isBusy READ isBusy NOTIFY isBusyChanged) // the library is being changed or moved
    Q_PROPERTY(int chosenIndex READ chosenIndex NOTIFY chosenChanged)
    Q_PROPERTY(QString chosenText READ chosenText NOTIFY chosenChanged)
    Q_PROPERTY(QString chosenPanel READ chosenPanel NOTIFY chosenChanged)
    Q_PROPERTY(QObject *chosenSetting READ chosenSetting NOTIFY chosenChanged)

public:
    // A locked menu offers nothing but another data library, and unlocks when one is found.
    SettingsMenu(DataLibrary &library, IOverlays &overlays, bool isLocked);

    std::span<const SettingsMenuItem> items() const { return m_items; }
    QStringList titles() const;
    bool isLocked() const { return m_isLocked; }
    bool isBusy() const { return m_isBusy; }
    int chosenIndex() const { return m_chosen; }
    QString chosenText() const { return QString::fromUtf8(m_items[m_chosen].text); }
    QString chosenPanel() const { return QString::fromUtf8(m_items[m_chosen].panel); }
    QObject *chosenSetting() const { return m_settings[m_chosen].get(); }

public slots:
    // Shows the setting as it is stored. What the menu does not offer is not chosen.
    void choose(int index);

signals:
    void libraryChanged(); // all that was read from the library before is out of date
    void isLockedChanged();
    void isBusyChanged();
    void chosenChanged();

private:
    std::unique_ptr<ShownSetting> makeSetting(const SettingsMenuItem &item, DataLibrary &library,
                                              IOverlays &overlays);
    std::unique_ptr<ShownSetting> makeLibrarySetting(DataLibrary &library, IOverlays &overlays,
                                                     LibraryAction action);

    const std::span<const SettingsMenuItem> m_items;
    std::vector<std::unique_ptr<ShownSetting>> m_settings; // of the items, by position
    int m_chosen = 0;
    bool m_isLocked;
    bool m_isBusy = false;
};
