#include "Line.h"

#include <stdexcept>

#ifdef Q_OS_LINUX

#include <asm/termbits.h>
#include <cerrno>
#include <cstdlib>
#include <fcntl.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <unistd.h>

namespace {

// The host opens the other end like any serial port. The kernel passes bytes at once, whatever the rate, and
// tells which one the host has set.
class SerialLine : public Line {
public:
    SerialLine() : m_port(posix_openpt(O_RDWR | O_NOCTTY))
    {
        if (m_port < 0 || grantpt(m_port) != 0 || unlockpt(m_port) != 0)
            throw std::runtime_error("This computer has no pseudo-terminals");
        // Until the port was open once, it does not tell that nobody is there.
        ::close(::open(ptsname(m_port), O_RDWR | O_NOCTTY));
        passEveryByte();
        m_foundRate = hostBaudRate();
    }
    ~SerialLine() override { ::close(m_port); }

    QString name() const override { return QString::fromLocal8Bit(ptsname(m_port)); }

    void waitForHost() override
    {
        while (hasHostGone(0))
            usleep(1000);
        m_isCut = false;
    }

    QByteArray receive() override
    {
        QByteArray bytes(4096, '\0');
        ssize_t count = 0;
        do {
            count = ::read(m_port, bytes.data(), static_cast<size_t>(bytes.size()));
        } while (count < 0 && errno == EINTR);
        if (count <= 0)
            return {};
        // A host that closes the port puts back the rate that it found. That says nothing of its last bytes.
        constexpr int CLOSING_MS = 100;
        const int rate = hostBaudRate();
        if (rate != m_baudRate && (rate != m_foundRate || !hasHostGone(CLOSING_MS)))
            m_baudRate = rate;
        return bytes.left(static_cast<int>(count));
    }

    void send(const QByteArray &bytes) override
    {
        if (m_isCut || hasHostGone(0))
            return;
        for (int sent = 0; sent < bytes.size();) {
            const ssize_t count =
                ::write(m_port, bytes.constData() + sent, static_cast<size_t>(bytes.size() - sent));
            if (count < 0 && errno != EINTR)
                return;
            sent += std::max(0, static_cast<int>(count));
        }
    }

    void cut() override { m_isCut = true; }

    int baudRate() const override { return m_baudRate; }

private:
    bool hasHostGone(int waitMs) const
    {
        pollfd port{.fd = m_port, .events = 0, .revents = 0};
        return poll(&port, 1, waitMs) > 0 && (port.revents & POLLHUP);
    }

    int hostBaudRate() const
    {
        termios2 settings{};
        ioctl(m_port, TCGETS2, &settings);
        return static_cast<int>(settings.c_ospeed);
    }

    // A terminal would answer with an echo and change line ends.
    void passEveryByte() const
    {
        termios2 settings{};
        ioctl(m_port, TCGETS2, &settings);
        settings.c_iflag = 0;
        settings.c_oflag = 0;
        settings.c_lflag = 0;
        ioctl(m_port, TCSETS2, &settings);
    }

    int m_port;
    int m_foundRate = 0; // by every host
    int m_baudRate = 0;
    bool m_isCut = false;
};

} // namespace

std::unique_ptr<Line> serialLine()
{
    return std::make_unique<SerialLine>();
}

#else

std::unique_ptr<Line> serialLine()
{
    throw std::runtime_error("Only Linux has serial ports that a program can make");
}

#endif
