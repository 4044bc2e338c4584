#include "settings/SettingsMenu.h"

#include "settings/DataLibraryAction.h"
#include "ui/UserInterface.h"

namespace {

using Type = AppSettingsMenuActionType;

constexpr char LIBRARY_LOCATION[] = "Current Location (All downloads and associated data are stored here)";
constexpr AppSettingItem ITEMS[] = {
    {Type::DataLibrary, "Change Data Library", LIBRARY_LOCATION,
     "The recordings stay here. Nelvar goes on with the data library in the folder that you choose."},
    {Type::MoveData, "Move Data Library", LIBRARY_LOCATION,
     "All recordings move along to the folder that you choose."},
    {Type::ReportOutputLocation, "Report Output Location", "Report location (Reports will be stored here)"},
    {Type::DateAndTimeFormat, "Date & Time Format", "DATE FORMAT: (example for April 8th 2019)"},
    {Type::ReportThresholdComparator, "Threshold Format",
     "Please select a format for how parameter's thresholds are shown on reports"},
    {Type::HospitalInformation, "Hospital Information",
     "Information will appear on top left of reports (for example hospital name)"},
    {Type::DataExportFormat, "Data Export Format", "FILE FORMAT FOR DATA EXPORTS:"},
};

} // namespace

SettingsMenu::SettingsMenu(DataLibrary &library, IOverlays &overlays, bool settingLock)
    : m_items(ITEMS, settingLock ? 1 : std::size(ITEMS)), m_isLocked(settingLock)
{
    for (const AppSettingItem &item : m_items)
        m_actions.push_back(makeAction(item, library, overlays));
}

SettingsMenu::Action SettingsMenu::makeAction(const AppSettingItem &item, DataLibrary &library,
                                              IOverlays &overlays)
{
    const SettingAccess access{item.settingName(), library.settings, overlays};
    switch (item.type) {
    case Type::DataLibrary:
        return makeLibraryAction(library, overlays, LibraryAction::Change);
    case Type::MoveData:
        return makeLibraryAction(library, overlays, LibraryAction::Move);
    case Type::ReportOutputLocation:
        return std::make_unique<ReportLocationAction>(access, Settings::REPORT_PDF_DIR_PATH);
    case Type::DateAndTimeFormat:
        return std::make_unique<DateTimeFormatAction>(access, Settings::DATE_TIME_FORMAT);
    case Type::ReportThresholdComparator:
        return std::make_unique<ThresholdAction>(access, Settings::REPORT_THRESHOLD_COMPARATOR);
    case Type::HospitalInformation:
        return std::make_unique<HospitalInformationAction>(access, Settings::HOSPITAL_INFORMATION);
    case Type::DataExportFormat:
        return std::make_unique<ExportFormatAction>(access, Settings::DATA_EXPORT_FORMAT);
    }
    Q_UNREACHABLE();
}

SettingsMenu::Action SettingsMenu::makeLibraryAction(DataLibrary &library, IOverlays &overlays,
                                                     LibraryAction action)
{
    using VM = DataLibraryAction;
    auto made = std::make_unique<VM>(library, overlays, action);
    connect(made.get(), &VM::busyChanged, this, [this, vm = made.get()] {
        m_isBusy = vm->isBusy();
        emit busyChanged();
    });
    connect(made.get(), &VM::libraryChanged, this, [this] {
        m_isLocked = false;
        emit settingLockChanged();
        emit libraryChanged();
    });
    return made;
}

QVariantList SettingsMenu::appSettingsList() const
{
    QVariantList items;
    for (const AppSettingItem &item : m_items)
        items += QVariant::fromValue(item);
    return items;
}

void SettingsMenu::setMenuActionTypeByIndex(int index)
{
    if (index < 0 || index >= static_cast<int>(m_items.size()))
        return;
    m_chosen = index;
    m_actions[index]->showStored();
    emit menuActionTypeChanged();
}

void registerSettingTypes()
{
    registerEnumerations({&AppSettingActionType::staticMetaObject});
}
