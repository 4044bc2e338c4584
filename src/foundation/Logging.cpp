/*
 * Turns Qt's log messages into text on stderr and in a file named after the day. startLogging()
 * builds the logger, installs writeLine() as Qt's message handler and then adds the file. From
 * then on writeLine() puts level and origin before each message. It uses `output` without a check,
 * so that pointer has to be set before the handler is installed.
 */
#include "foundation/Logging.h"

#include "foundation/Configuration.h"

#include <QDate>
#include <QFileInfo>
#include <QLocale>
#include <QLoggingCategory>
#include <memory>
#include <spdlog/logger.h>
#include <spdlog/sinks/rotating_file_sink.h>
#include <spdlog/sinks/stdout_sinks.h>

namespace {

constexpr size_t LARGEST_FILE_BYTES = 10'240'000'000;
constexpr size_t BACKUPS = 10;

// Never destroyed: static objects and late threads log until the process is gone.
spdlog::logger *output = nullptr;

// A qCritical() message reads ERROR; CRITICAL stands for qFatal().
const char *levelName(QtMsgType type)
{
    switch (type) {
    case QtDebugMsg:
        return "DEBUG";
    case QtInfoMsg:
        return "INFO";
    case QtWarningMsg:
        return "WARNING";
    case QtCriticalMsg:
        return "ERROR";
    case QtFatalMsg:
        return "CRITICAL";
    }
    return "";
}

// Only QML tells where a message comes from.
std::string origin(const QMessageLogContext &context)
{
    if (!context.file)
        return {};
    const QString file = QFileInfo(QString::fromUtf8(context.file)).fileName();
    return QStringLiteral("QtLogger - %1:%2 - ").arg(file).arg(context.line).toStdString();
}

void writeLine(QtMsgType type, const QMessageLogContext &context, const QString &message)
{
    const std::string line = std::string(levelName(type)) + " | " + origin(context) + message.toStdString();
    // Debug messages go out as info too, else the logger's default level would drop them. The view
    // keeps braces in a message from being read as format fields.
    output->log(spdlog::level::info, spdlog::string_view_t(line));
}

} // namespace

void startLogging()
{
    if (!isLoggingEnabled()) {
        // Without a screen, Qt advises to reinstall the program. Its warning before that tells the reason.
        QLoggingCategory::setFilterRules(QStringLiteral("*=false\nqt.qpa.xcb.warning=true"));
        return;
    }

    const auto console = std::make_shared<spdlog::sinks::stderr_sink_mt>();
    console->set_pattern("%v");
    output = new spdlog::logger("nelvar", console);
    output->flush_on(spdlog::level::info); // nothing is lost when the program crashes
    // Comes before the folder and the file, so that messages about trouble with them still reach
    // the console.
    qInstallMessageHandler(writeLine);

    // Taken once: a run that passes midnight stays in the file of its first day.
    const QString today = QLocale::c().toString(QDate::currentDate(), QStringLiteral("yyyy_MM_dd"));
    const QString path = QStringLiteral("%1/log_message_%2.log").arg(appLogDir(), today);
    makeProgramFolder(appLogDir());
    try {
        const auto file = std::make_shared<spdlog::sinks::rotating_file_sink_mt>(
            QFile::encodeName(path).toStdString(), LARGEST_FILE_BYTES, BACKUPS);
        file->set_pattern("%Y-%m-%d %H:%M:%S,%e | %v");
        output->sinks().push_back(file);
    } catch (const spdlog::spdlog_ex &error) {
        qWarning("The log has no file: %s", error.what());
    }
}
