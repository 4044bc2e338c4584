/*
 * Turns what the user does on the settings panels into values of the settings. Indexes and folder
 * URLs are checked first, and those that do not fit are dropped without a message; what remains
 * goes to setValue(). A refused report folder or a failed change ends in tell(), which picks the
 * words for the user.
 */
#include "settings/SettingActions.h"

#include "foundation/FileHelper.h"
#include "persistence/SettingsErrors.h"

#include <QDir>
#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "settings")
}

void SettingAction::tell(const std::exception &error) const
{
    QString title;
    QString text = QStringLiteral("Unable to save setting: ") + m_access.name;
    // A SettingsError brings its own title and text. Other exceptions go to the log, and the user
    // reads the general text; without a title the name of the setting takes its place.
    if (const auto *known = dynamic_cast<const SettingsError *>(&error)) {
        title = known->title;
        text = known->message;
    } else {
        qCCritical(logger, "A setting was not applied: %s", error.what());
    }
    m_access.overlays.showMessageOverlay(MessageOverlayViewType::Caution,
                                         title.isEmpty() ? m_access.name : title, text, {});
}

QStringList DateTimeFormatAction::dateFormatList()
{
    QStringList examples;
    // The position in this list is the enum value that itemSelected() casts back, so the formats
    // must run from 0 to LAST_DATE_FORMAT without a gap.
    for (int format = 0; format <= static_cast<int>(LAST_DATE_FORMAT); ++format)
        examples += DateTimeFormatter({static_cast<DateFormatEnum>(format)}).formatDate(QDate(2019, 4, 8));
    return examples;
}

void DateTimeFormatAction::itemSelected(int index)
{
    // Date and time format are stored as one value, so each of the two handlers carries the other
    // half over.
    if (index >= 0 && index < dateFormatList().size())
        setValue({static_cast<DateFormatEnum>(index), value().timeFormat});
}

void DateTimeFormatAction::itemToggled(bool isTwentyfourHour)
{
    setValue(
        {value().dateFormat, isTwentyfourHour ? TimeFormatEnum::TwentyfourHour : TimeFormatEnum::TwelveHour});
}

void ThresholdAction::setSelectedThresholdOption(int option)
{
    // Every option other than 0 gives the comparison without equality.
    setValue(option == 0 ? ThresholdComparator::GREATER_LESS_THAN_OR_EQUAL
                         : ThresholdComparator::GREATER_LESS_THAN);
}

QString LocationAction::folderPath() const
{
    return QDir::toNativeSeparators(shownFolder());
}

void LocationAction::setFolderPath(const QString &url)
{
    // toLocalFile() is empty for a URL that is no local file. Cleaning turns /data/reports/../pdf/
    // into /data/pdf, so that pick() can compare it with the stored folder.
    if (const QString folder = QUrl(url).toLocalFile(); !folder.isEmpty())
        pick(QDir::cleanPath(folder));
}

void ReportLocationAction::pick(const QString &folder)
{
    if (folder == value())
        return;
    // A folder that cannot be written to is refused here, and the stored one stays.
    if (QFileInfo(folder).isDir() && isWritable(folder)) {
        setValue(folder);
    } else {
        tell(AppDataPermissionsError(LibraryProblems::NO_ACCESS));
    }
}
