/*
 * Builds the settings menu from one table and makes a setting object for each row on offer. A row
 * has the same position in the titles, in m_settings and in the index that choose() takes, so the
 * three must stay in step. A locked menu is built with the first row alone. The settings that
 * concern the library report being busy and a new library by signal, and the menu passes both on
 * as its own.
 */
#include "settings/SettingsMenu.h"

#include "settings/DataLibrarySetting.h"

namespace {

// The order here is the order on screen. The texts are read as UTF-8. A row with a new type also
// needs its case in makeSetting().
constexpr SettingsMenuItem ITEMS[] = {
    {SettingType::DataLibrary, "Change Data Library", "LocationPanel.qml",
     "Current Location (All downloads and associated data are stored here)\n"
     "The recordings stay here. Nelvar goes on with the data library in the folder that you choose."},
    {SettingType::MoveData, "Move Data Library", "LocationPanel.qml",
     "Current Location (All downloads and associated data are stored here)\n"
     "All recordings move along to the folder that you choose."},
    {SettingType::ReportOutputLocation, "Report Output Location", "LocationPanel.qml",
     "Report location (Reports will be stored here)"},
    {SettingType::DateAndTimeFormat, "Date & Time Format", "TimeFormatPanel.qml",
     "DATE FORMAT: (example for April 8th 2019)"},
    {SettingType::ReportThresholdComparator, "Threshold Format", "ThresholdPanel.qml",
     "Please select a format for how parameter's thresholds are shown on reports"},
    {SettingType::HospitalInformation, "Hospital Information", "TextInputPanel.qml",
     "Information will appear on top left of reports (for example hospital name)"},
    {SettingType::DataExportFormat, "Data Export Format", "ExportFormatPanel.qml",
     "FILE FORMAT FOR DATA EXPORTS:"},
};
// The first row must be one that can end the lock: only the library settings emit libraryChanged,
// which clears it. The compiler stops a new order that breaks this.
static_assert(ITEMS[0].type == SettingType::DataLibrary, "A locked menu offers the first item alone");

} // namespace

SettingsMenu::SettingsMenu(DataLibrary &library, IOverlays &overlays, bool isLocked)
    : m_items(ITEMS, isLocked ? 1 : std::size(ITEMS)), m_isLocked(isLocked)
{
    for (const SettingsMenuItem &item : m_items)
        m_settings.push_back(makeSetting(item, library, overlays));
    // Must follow the loop, because it asks the first setting to show its stored value.
    choose(0);
}

std::unique_ptr<ShownSetting> SettingsMenu::makeSetting(const SettingsMenuItem &item, DataLibrary &library,
                                                        IOverlays &overlays)
{
    const SettingAccess access{QString::fromUtf8(item.title), library.settings, overlays};
    // There is no default case, so that compilers can warn of a type that was forgotten. Getting
    // past the switch is undefined behaviour, not an error that shows.
    switch (item.type) {
    case SettingType::DataLibrary:
        return makeLibrarySetting(library, overlays, LibraryAction::Change);
    case SettingType::MoveData:
        return makeLibrarySetting(library, overlays, LibraryAction::Move);
    case SettingType::ReportOutputLocation:
        return std::make_unique<ReportLocationSetting>(access, Settings::REPORT_PDF_DIR_PATH);
    case SettingType::DateAndTimeFormat:
        return std::make_unique<DateTimeFormatSetting>(access, Settings::DATE_TIME_FORMAT);
    case SettingType::ReportThresholdComparator:
        return std::make_unique<ThresholdSetting>(access, Settings::REPORT_THRESHOLD_COMPARATOR);
    case SettingType::HospitalInformation:
        return std::make_unique<HospitalInformationSetting>(access, Settings::HOSPITAL_INFORMATION);
    case SettingType::DataExportFormat:
        return std::make_unique<ExportFormatSetting>(access, Settings::DATA_EXPORT_FORMAT);
    }
    Q_UNREACHABLE();
}

std::unique_ptr<ShownSetting> SettingsMenu::makeLibrarySetting(DataLibrary &library, IOverlays &overlays,
                                                               LibraryAction action)
{
    auto setting = std::make_unique<DataLibrarySetting>(library, overlays, action);
    // Connected here, while the pointer still has the type that declares these signals; the caller
    // receives only the base type. `made` stays valid in the lambda, since the setting itself
    // sends the signal and the connection ends with it.
    connect(setting.get(), &DataLibrarySetting::busyChanged, this, [this, made = setting.get()] {
        // One flag serves both library settings and holds what the last signal reported.
        m_isBusy = made->isBusy();
        emit isBusyChanged();
    });
    connect(setting.get(), &DataLibrarySetting::libraryChanged, this, [this] {
        // Cleared before libraryChanged goes out, so that its listeners already see an unlocked
        // menu. A move ends the lock just as a change does.
        m_isLocked = false;
        emit isLockedChanged();
        emit libraryChanged();
    });
    return setting;
}

QStringList SettingsMenu::titles() const
{
    QStringList titles;
    // Goes through the rows on offer and not the whole table, so a locked menu has one title.
    for (const SettingsMenuItem &item : m_items)
        titles += QString::fromUtf8(item.title);
    return titles;
}

void SettingsMenu::choose(int index)
{
    // An index outside the rows on offer keeps the present choice and emits nothing.
    if (index < 0 || index >= static_cast<int>(m_items.size()))
        return;
    m_chosen = index;
    // Asked on each choice, even of the same row, so a folder that was picked but not taken gives
    // way to the stored one. A library setting that is busy ignores this and keeps showing its
    // folder.
    m_settings[index]->showStored();
    emit chosenChanged();
}
