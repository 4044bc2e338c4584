/*
 * Starts this test program a second time as a child process and compares what it prints with the
 * log file it writes. main() chooses by the argument --die: the child logs from several threads
 * and aborts, the parent runs the tests. consoleOfChild() gives the child a temporary data folder
 * and returns its standard error as lines, which the tests hold against the expected messages.
 */
#include "foundation/Logging.h"
#include "foundation/Configuration.h"
#include "foundation/FileHelper.h"

#include <QtTest>
#include <thread>

namespace {

constexpr int THREADS = 4;
constexpr int LINES = 250;

// What a child process of this test does: its message handler and its end are its own.
void logFromManyThreadsAndDie()
{
    // Has to come before the threads start, or their first messages would miss the handler.
    startLogging();
    std::vector<std::thread> threads(THREADS);
    for (std::thread &thread : threads) {
        thread = std::thread([] {
            // The umlaut and the braces have to arrive as they are: {} is plain text here, not a
            // placeholder to be filled.
            for (int line = 0; line < LINES; ++line)
                qInfo("Größe {} %d", line);
        });
    }
    // With all threads joined, the three messages that follow are surely the last three lines,
    // which the test of the day's file counts on.
    for (std::thread &thread : threads)
        thread.join();
    // File and line are given by hand, so the expected "main.qml:12" does not move when this
    // source is edited.
    QMessageLogger("qrc:/main.qml", 12, nullptr).warning("Out of breath");
    const QLoggingCategory screen("qt.qpa.xcb");
    qCWarning(screen, "Out of sight");
    // qFatal() ends the process, so the child never returns to main() and runs no tests.
    qFatal("Out of luck");
}

} // namespace

class LoggingTest : public QObject {
    Q_OBJECT

private slots:
    void switchedOffOnlyWhatEndsTheProgramIsSeen()
    {
        const QTemporaryDir data;
        // The info lines and "Out of breath" are absent: with logging off, an ordinary warning is
        // not shown, while that of the qt.qpa category and the fatal message are.
        QCOMPARE(consoleOfChild(data, "0"), (QStringList{"qt.qpa.xcb: Out of sight", "Out of luck"}));
        QVERIFY(isEmptyDir(data.path()));
    }

    void switchedOnEachMessageIsALineOfTheDaysFile()
    {
        const QTemporaryDir data;
        const QStringList console = consoleOfChild(data, "1");
        const QDir folder(data.filePath(QStringLiteral("com.ostrana.nelvar/Nelvar/LOG")));
        const QStringList files = folder.entryList(QDir::Files);
        QCOMPARE(files.size(), 1);
        QVERIFY(matches(files[0], R"(log_message_\d{4}_\d\d_\d\d\.log)"));

        const QStringList lines = linesOf(readBytesFromFile(folder.filePath(files[0])));
        const char *const last[] = {R"(WARNING \| QtLogger - main\.qml:12 - Out of breath)",
                                    R"(WARNING \| Out of sight)", R"(CRITICAL \| Out of luck)"};
        constexpr int INFOS = THREADS * LINES;
        // 4 threads with 250 lines each make 1000, and the three last messages bring it to 1003; a
        // lost or doubled line shows here.
        QCOMPARE(lines.size(), INFOS + 3);
        QCOMPARE(console.size(), lines.size());
        for (int i = 0; i < lines.size(); ++i) {
            const char *message = i < INFOS ? R"(INFO \| Größe \{\} \d+)" : last[i - INFOS];
            const QByteArray time = R"(\d{4}-\d\d-\d\d \d\d:\d\d:\d\d,\d{3} \| )";
            QVERIFY2(matches(console[i], message), qPrintable(console[i]));
            QVERIFY2(matches(lines[i], time + message), qPrintable(lines[i]));
        }
    }

private:
    static QStringList consoleOfChild(const QTemporaryDir &data, const char *isLogging)
    {
        auto environment = QProcessEnvironment::systemEnvironment();
        environment.insert(QStringLiteral("APPDATA"), data.path());
        environment.insert(QStringLiteral("NELVAR_LOG"), QString::fromLatin1(isLogging));
        // Keeps Qt from sending messages to a debugger or the system's journal, where the parent
        // could not read them.
        environment.insert(QStringLiteral("QT_FORCE_STDERR_LOGGING"), QStringLiteral("1"));
        environment.remove(QStringLiteral("QT_LOGGING_RULES")); // those of the tests
        QProcess child;
        child.setProcessEnvironment(environment);
        child.start(QCoreApplication::applicationFilePath(), {QStringLiteral("--die")});
        child.waitForFinished();
        return linesOf(child.readAllStandardError());
    }

    // The pattern must fit the whole text, so two messages run together in one line, or a torn
    // one, do not match.
    static bool matches(const QString &text, const QByteArray &pattern)
    {
        const QString whole = QRegularExpression::anchoredPattern(QString::fromUtf8(pattern));
        return QRegularExpression(whole).match(text).hasMatch();
    }

    static QStringList linesOf(const QByteArray &text)
    {
        return QString::fromUtf8(text).split(u'\n', Qt::SkipEmptyParts);
    }
};

int main(int argc, char *argv[])
{
    const QCoreApplication application(argc, argv);
    // Asked before qExec(), which would take --die for an argument of its own and refuse it.
    if (QCoreApplication::arguments().contains(QStringLiteral("--die")))
        logFromManyThreadsAndDie();
    LoggingTest test;
    return QTest::qExec(&test, argc, argv);
}
#include "LoggingTest.moc"
