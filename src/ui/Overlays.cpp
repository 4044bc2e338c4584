/*
 * Turns exceptions into messages for the user. attempt() runs an action and picks the message by
 * the type of what was thrown; tellOfLostComment() serves callers that have caught the exception
 * themselves. Neither waits for the user: the message is only requested, with no callback to
 * follow it.
 */
#include "ui/Overlays.h"

#include "persistence/SettingsErrors.h"

#include <QLoggingCategory>

namespace {
Q_LOGGING_CATEGORY(logger, "overlays")
}

bool attempt(IOverlays &overlays, const std::function<void()> &action)
{
    try {
        // What does not derive from std::exception passes through to the caller.
        action();
        return true;
    } catch (const SettingsError &error) {
        qCWarning(logger, "%s", error.what());
        overlays.showMessageOverlay(MessageOverlayType::Fail,
                                    error.title.isEmpty() ? QStringLiteral("ERROR") : error.title,
                                    error.message, {});
    } catch (const ChangedMeanwhile &change) {
        // ChangedMeanwhile is a std::runtime_error, so its handler must stand before the one for
        // std::exception, which would take it too.
        overlays.showMessageOverlay(
            MessageOverlayType::Caution, QStringLiteral("CHANGED MEANWHILE"),
            QStringLiteral("Somebody else has entered this meanwhile:\n\n%1\n\n"
                           "To replace it, close this message and choose OK once more.")
                .arg(QString::fromUtf8(change.what())),
            {});
    } catch (const std::exception &error) {
        qCWarning(logger, "%s", error.what());
        // GoneFromLibrary("The patient is") ends up here, and its second line reads "The patient
        // is no longer in it."
        overlays.showMessageOverlay(MessageOverlayType::Fail, QStringLiteral("ERROR"),
                                    QStringLiteral("The data library could not be read or changed.\n%1")
                                        .arg(QString::fromUtf8(error.what())),
                                    {});
    }
    return false;
}

void tellOfLostComment(IOverlays &overlays, const QString &comment, const std::exception &reason)
{
    qCWarning(logger, "%s", reason.what());
    // Both texts go into one call of arg(), so that a "%2" which the user wrote in the comment is
    // not replaced.
    overlays.showMessageOverlay(MessageOverlayType::Fail, QStringLiteral("COMMENT NOT STORED"),
                                QStringLiteral("%1\n\nThe data library could not take this comment.\n%2")
                                    .arg(comment, QString::fromUtf8(reason.what())),
                                {});
}
