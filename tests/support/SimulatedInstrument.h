// Runs a simulated instrument beside a test, which then talks to it like to a real one. Its options are told
// by `nelvar_instrument --help`. A test that uses it links nelvar_simulated_instrument.
#pragma once

#include "support/Places.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QFile>
#include <QHostAddress>
#include <QProcess>
#include <QTemporaryDir>
#include <QThread>
#include <stdexcept>

#ifdef Q_OS_LINUX
#include <csignal>
#include <sys/prctl.h>
#endif

class SimulatedInstrument {
public:
    explicit SimulatedInstrument(const QStringList &arguments)
    {
        // Into a file: a pipe would fill up while the test waits for a long download.
        m_output.setFileName(m_folder.filePath(QStringLiteral("output")));
        m_process.setStandardOutputFile(m_output.fileName());
        m_process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        m_process.start(QString::fromUtf8(INSTRUMENT_PROGRAM),
                        arguments + QStringList{QStringLiteral("--address"), freeAddress()});
        if (!m_process.waitForStarted() || !m_output.open(QIODevice::ReadOnly))
            throw std::runtime_error("The simulated instrument does not start");
        m_name = nextLine().section(QLatin1Char(' '), 1);
    }
    ~SimulatedInstrument()
    {
        m_process.kill();
        m_process.waitForFinished();
    }
    SimulatedInstrument(const SimulatedInstrument &) = delete;
    SimulatedInstrument &operator=(const SimulatedInstrument &) = delete;

    // What to connect to: an address without its port, or a serial port.
    QString name() const { return m_name.section(QLatin1Char(':'), 0, 0); }

    // All that the next host sent, once it has gone: frames as "C3 01 10 10 C6", and what else the instrument
    // noticed.
    QStringList nextConversation()
    {
        linesUntil(QStringLiteral("connected"));
        return linesUntil(QStringLiteral("closed"));
    }

    // What it tells before this line. Waits for it.
    QStringList linesUntil(const QString &end)
    {
        QStringList lines;
        for (QString line = nextLine(); line != end; line = nextLine())
            lines.append(line);
        return lines;
    }

private:
    // Ends with the test, however that one ends: the next one needs the address.
    struct Process : QProcess {
#ifdef Q_OS_LINUX
        void setupChildProcess() override
        {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
        }
#endif
    };

    // Instruments have fixed ports, and tests run side by side: each has addresses of its own.
    static QString freeAddress()
    {
        static quint32 count = 0;
        const auto process = static_cast<quint32>(QCoreApplication::applicationPid());
        return QHostAddress(0x7F800000 + (process * 4 + count++ % 4) % 0x7FFFFF).toString();
    }

    // Reads the file alone: a test may listen in a thread of its own, and the process belongs to the first.
    QString nextLine()
    {
        const QDeadlineTimer deadline(20'000);
        QByteArray line;
        while (!line.endsWith('\n')) {
            const QByteArray bytes = m_output.readLine();
            line += bytes;
            if (!bytes.isEmpty())
                continue;
            if (deadline.hasExpired())
                throw std::runtime_error("The simulated instrument says nothing more");
            QThread::msleep(1);
        }
        return QString::fromLatin1(line.trimmed());
    }

    QTemporaryDir m_folder;
    QFile m_output;
    Process m_process;
    QString m_name;
};
