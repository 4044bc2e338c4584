/*
 * Takes what a panel writes, rejects what cannot be stored, and tells the user when storing fails.
 * Accepted input goes on to setValue or setPart of StoredSetting, which writes to the store, takes
 * over the stored value and emits changed. A folder takes a longer way: setFolderPath turns the
 * URL into a path, and pick of the derived class decides on it.
 */
#include "settings/ShownSettings.h"

#include "foundation/FileHelper.h"
#include "persistence/SettingsErrors.h"

#include <QDir>
#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "settings")
}

void ShownSetting::tell(const std::exception &error) const
{
    // A SettingsError brings its own words and is not logged. Any other exception is logged with
    // its details, while the user reads a general text under the setting's name.
    QString title;
    QString text = QStringLiteral("Unable to save setting: ") + m_access.name;
    if (const auto *known = dynamic_cast<const SettingsError *>(&error)) {
        title = known->title;
        text = known->message;
    } else {
        qCCritical(logger, "A setting was not applied: %s", error.what());
    }
    m_access.overlays.showMessageOverlay(MessageOverlayType::Caution, title.isEmpty() ? m_access.name : title,
                                         text, {});
}

QStringList DateTimeFormatSetting::dateFormats()
{
    QStringList examples;
    for (int format = 0; format <= static_cast<int>(LAST_DATE_FORMAT); ++format)
        examples += DateTimeFormatter({static_cast<DateFormatEnum>(format)}).formatDate(QDate(2019, 4, 8));
    return examples;
}

void DateTimeFormatSetting::setDateFormat(int position)
{
    // The list has one entry for each format from 0 to LAST_DATE_FORMAT, so its size bounds the
    // cast below.
    if (position >= 0 && position < dateFormats().size())
        setPart([position](DateTimeFormat &format) {
            format.dateFormat = static_cast<DateFormatEnum>(position);
        });
}

void DateTimeFormatSetting::set24Hour(bool is24Hour)
{
    setPart([is24Hour](DateTimeFormat &format) {
        format.timeFormat = is24Hour ? TimeFormatEnum::TwentyfourHour : TimeFormatEnum::TwelveHour;
    });
}

void ThresholdSetting::setSelectedThresholdOption(int option)
{
    setValue(option == 0 ? ThresholdComparator::GREATER_LESS_THAN_OR_EQUAL
                         : ThresholdComparator::GREATER_LESS_THAN);
}

QString LocationSetting::folderPath() const
{
    return QDir::toNativeSeparators(shownFolder());
}

void LocationSetting::setFolderPath(const QString &url)
{
    // A URL that is not a local file gives an empty path and changes nothing. Cleaning turns
    // "C:/Reports/" into "C:/Reports", so that pick can compare it with the stored folder.
    if (const QString folder = QUrl(url).toLocalFile(); !folder.isEmpty())
        pick(QDir::cleanPath(folder));
}

void ReportLocationSetting::pick(const QString &folder)
{
    if (folder == value())
        return;
    if (QFileInfo(folder).isDir() && isWritable(folder)) {
        setValue(folder);
    } else {
        tell(AppDataPermissionsError(LibraryProblems::NO_ACCESS));
    }
}
