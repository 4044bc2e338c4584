/*
 * Reads the command line, builds the instrument and the line on which it is reached, then serves
 * one host after another until the process is ended. Option values stay text until the function
 * that needs one asks for it, and defaults that depend on the model are filled in there. The line
 * is made before the settings of Nelvar are written, because a serial port has no name until then.
 * "ready" is printed after both, so whoever waits for it can connect at once. Exceptions from
 * serve() end as a message on stderr and exit code 1.
 */
#include "Conversation.h"
#include "Print.h"
#include "ServedFiles.h"
#include "foundation/Configuration.h"
#include "foundation/FileHelper.h"
#include "instruments/InstrumentCatalogue.h"
#include "persistence/Settings.h"
#include "support/FullRecording.h"
#include "support/Night.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QDir>
#include <QTimeZone>
#include <stdexcept>

namespace {

constexpr char DESCRIPTION[] =
    "Plays an instrument for Nelvar, on a network address or on a serial port that is made for it. Prints "
    "where it can be reached, then all that it receives. Serves one download after another: a night that has "
    "just ended, unless it is given files.";

// One row of the help and of the parser. The rest of the code asks for options by the same name as
// a string, so a renamed row must be renamed there, too.
struct Option {
    const char *name;
    const char *value; // what stands for it in the help; null: the option has none
    const char *description;
    // An empty one counts as no default: text() is then empty, and number() takes the fallback of
    // its caller.
    const char *fallback = "";
};
constexpr Option OPTIONS[] = {
    {"instrument", "name", "Arbel, Corvin-4, Velto-31, Velto-23, ZM, VeltoK or VeltoKT.", "Arbel"},
    {"address", "ip", "The network address to listen on.", "127.0.0.1"},
    {"certificates", "folder",
     "Encrypts the connection. The folder holds server_key.pem, server_cert.pem and SSLKeys/ca_cert.pem, the "
     "authority that must have signed the program's certificate."},
    {"serial", nullptr, "Listens on a serial port instead, as handhelds always do."},
    {"baud-rate", "rate",
     "The only one that a monitor understands on its serial port, any by default. The one at which a "
     "handheld "
     "listens at first, by default 9600."},
    {"revision", "digits", "Of the protocol, as 1037; of a handheld's trend format. The latest by default."},
    {"features", "number", "The word that tells what a monitor can do."},
    {"serial-number", "text", "Of the instrument. Masks the patient's name, too.", "1234567"},
    {"time-zone", "name", "Of a monitor. That of this computer by default."},
    {"attached", "type:number",
     "What is attached to an Arbel: 1:1000012 is a Corvin-4, 3:ZM00000042 a ZM and the default. Can be given "
     "several times."},
    {"file", "path",
     "A file of a monitor's trend; name=path gives it another name. Can be given several times."},
    {"everything", nullptr,
     "A monitor serves two hours from every sensor there is, with all kinds of events, instead of a night."},
    {"dump", "path", "The records of a handheld's trend, without the header of trend.prn."},
    {"block-size", "bytes", "How much of a file one answer carries. By default 1024, and 248 for handhelds."},
    {"answer", "request#3=answer", ANSWER_RULE_HELP},
    {"choose-in-nelvar", nullptr,
     "Stores in the settings of Nelvar that the next download comes from here. APPDATA tells where they "
     "are."},
};

class Arguments {
public:
    explicit Arguments(const QCoreApplication &application)
    {
        m_parser.setApplicationDescription(QString::fromLatin1(DESCRIPTION));
        m_parser.addHelpOption();
        for (const auto &[name, value, description, fallback] : OPTIONS) {
            m_parser.addOption({QString::fromLatin1(name), QString::fromLatin1(description),
                                QString::fromLatin1(value), QString::fromLatin1(fallback)});
        }
        // Prints the help or complains about an unknown option and then ends the process by
        // itself, without an exception.
        m_parser.process(application);
    }

    // True only if the option was given. One with a default, such as "address", has a text even
    // when this is false.
    bool has(const char *name) const { return m_parser.isSet(QString::fromLatin1(name)); }
    QString text(const char *name) const { return m_parser.value(QString::fromLatin1(name)); }
    QStringList texts(const char *name) const { return m_parser.values(QString::fromLatin1(name)); }
    // An option without text gives `fallback`. Anything else must be a whole number from 0 to
    // 2147483647 in the given base, or it throws: in base 16, "1037" becomes 4151.
    int number(const char *name, int fallback, int base = 10) const
    {
        if (text(name).isEmpty())
            return fallback;
        bool isNumber = false;
        const int value = text(name).toInt(&isNumber, base);
        if (!isNumber || value < 0)
            throw std::runtime_error("No number: " + text(name).toStdString());
        return value;
    }

private:
    QCommandLineParser m_parser;
};

QList<AttachedInstrument> attachedInstruments(const Arguments &arguments)
{
    // The default stands only while nothing is given. A single "attached" replaces it instead of
    // adding to it.
    if (!arguments.has("attached"))
        return {{3, "ZM00000042"}};
    QList<AttachedInstrument> attached;
    for (const QString &text : arguments.texts("attached")) {
        // In "1:1000012" the colon is at 1, so the type is 1 and the number is "1000012". The
        // number stays text, for it may hold letters, as in ZM00000042.
        const int separator = text.indexOf(QLatin1Char(':'));
        attached.append({text.left(separator).toInt(), text.mid(separator + 1).toLatin1()});
    }
    return attached;
}

std::unique_ptr<PlayedInstrument> createInstrument(const Arguments &arguments)
{
    const Model *model = findModel(arguments.text("instrument"));
    if (!model)
        throw std::runtime_error("No such instrument: " + arguments.text("instrument").toStdString());

    // The revision is read as hexadecimal digits. A baud rate of 0 stands for any, which is what a
    // monitor gets when none is given.
    InstrumentSettings settings{.model = *model,
                                .revision = arguments.number("revision", model->revision, 16),
                                .serialNumber = arguments.text("serial-number").toLatin1(),
                                .baudRate = arguments.number("baud-rate", model->isHandheld ? 9600 : 0)};
    // A handheld is complete here. The options below, such as "features", "attached" and "file",
    // are not looked at for it.
    if (model->isHandheld) {
        settings.blockSize = arguments.number("block-size", 248);
        settings.dump = arguments.has("dump") ? readBytesFromFile(arguments.text("dump")) : nightDump();
        return handheld(settings);
    }
    settings.features = static_cast<quint32>(arguments.number("features", static_cast<int>(model->features)));
    settings.timeZone =
        arguments.has("time-zone") ? arguments.text("time-zone").toLatin1() : QTimeZone::systemTimeZoneId();
    settings.attached = attachedInstruments(arguments);
    settings.blockSize = arguments.number("block-size", 1024);
    settings.policy = devicePolicy();
    for (const QString &file : arguments.texts("file"))
        settings.trendFiles.append(readServedFile(file));
    // Files that are given take the place of the recording, and "everything" then has no effect.
    // The policy is served either way.
    if (!arguments.has("file")) {
        // Both are functions that make a recording for a serial number. Only the chosen one is
        // called, and trendArchive() then moves its end to the present.
        const auto record = arguments.has("everything") ? fullRecording : nightOnMonitor;
        settings.trendFiles.append(trendArchive(record(QString::fromLatin1(settings.serialNumber))));
    }
    return monitor(settings);
}

void chooseInNelvar(const Arguments &arguments, const Line &line, bool isSerial)
{
    const QString name = arguments.text("instrument");
    const Instrument &instrument = *findInstrument(name);
    ConnectionConfig config = defaultConnectionConfig(instrument);
    // For a serial line the name is the path of the port that was just made, so it differs from
    // run to run and cannot be set beforehand.
    if (isSerial)
        config.serialConfig = {.port = line.name(),
                               .baudRate = arguments.number("baud-rate", instrument.baudRates.front())};
    else
        config.tcpConfig = {.ip = arguments.text("address"), .sslOption = arguments.has("certificates")};

    QDir().mkpath(appConfigDir());
    SettingsStore settings(userAppSettingsFilePath());
    // The stored value is read, changed and written back, so what is set for other instruments
    // stays.
    ConnectionConfigs connection = settings.valueOf(Settings::CONNECTION_CONFIGS);
    connection.selectedInstrument = name;
    connection.connectionType = isSerial ? ConnectionTypeEnum::Serial : ConnectionTypeEnum::Tcp;
    connection.instrumentToConfigMap[name] = config;
    settings.saveSetting(Settings::CONNECTION_CONFIGS, connection);
}

void serve(const Arguments &arguments)
{
    QList<AnswerRule> rules;
    for (const QString &text : arguments.texts("answer"))
        rules.append(readAnswerRule(text));
    const std::unique_ptr<PlayedInstrument> instrument = createInstrument(arguments);
    // A handheld is told by its start mark and gets a serial port even without "serial".
    const bool isSerial = arguments.has("serial") || instrument->marks().start == HANDHELD_MARKS.start;
    // Without "certificates" its text is empty, which networkLine() takes as the wish for a plain
    // connection.
    const std::unique_ptr<Line> line =
        isSerial ? serialLine() : networkLine(arguments.text("address"), arguments.text("certificates"));
    if (arguments.has("choose-in-nelvar"))
        chooseInNelvar(arguments, *line, isSerial);
    printLine("ready " + line->name().toLatin1());
    // The loop has no condition, so serve() is left only by an exception. One conversation lasts
    // for all hosts.
    for (Conversation conversation(*line, *instrument, rules);;)
        conversation.serveNextHost();
}

} // namespace

int main(int argc, char *argv[])
{
    // Must exist before the arguments are parsed, for the parser takes them from it.
    const QCoreApplication application(argc, argv);
    const Arguments arguments(application);
    try {
        serve(arguments);
    } catch (const std::exception &error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
