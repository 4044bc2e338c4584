/*
 * Answers the requests of a handheld: its baud rate, its revision, its serial number and a dump
 * that goes out in pieces. The first byte of a request picks the answer, and what is not known
 * gets a refusal. The present rate and the position in the dump are the state that changes between
 * requests; a new host resets neither.
 */
#include "Instrument.h"

#include "Bytes.h"

namespace {

const QByteArray ACK = "\x01";
const QByteArray NAK_INVALID_COMMAND = "\x02\x01";

// The host sends the index: 0 is 9600, 6 is 230400.
constexpr int BAUD_RATES[] = {9600, 19200, 28800, 38400, 57600, 115200, 230400};

// Keeps its rate when the host goes, as the real ones do: one that forgets to put it back gets no answer the
// next time.
class Handheld : public PlayedInstrument {
public:
    // m_settings is declared before m_baudRate and so is filled first; the rate is read from it,
    // as `settings` has been moved from.
    explicit Handheld(InstrumentSettings settings)
        : m_settings(std::move(settings)), m_baudRate(m_settings.baudRate)
    {}

    FrameMarks marks() const override { return HANDHELD_MARKS; }
    int baudRate() const override { return m_baudRate; }

    QByteArrayList answer(const QByteArray &request) override
    {
        switch (numberAt(request, 0)) {
        case 0x23:
            return {changeBaudRate(numberAt(request, 1))};
        case 0x53:
            return {number(0x53) + number(m_settings.dump.size(), 4)};
        case 0x54:
            // Starts the dump over; 0x56 goes on from there. With 10 bytes and blocks of 4, 0x54
            // gives 4 bytes, 0x56 gives 4, then 2, then ACK.
            m_position = 0;
            return {number(0x54) + nextPiece()};
        case 0x56:
            return {m_position < m_settings.dump.size() ? number(0x56) + nextPiece() : ACK};
        case 0x58:
            return {number(0x58) + number(m_settings.revision)};
        case 0xF0:
            // Another third byte leaves the switch and is refused.
            if (numberAt(request, 2) == 2)
                return {request.left(2) + ACK + padded(m_settings.serialNumber, 10)};
        }
        return {NAK_INVALID_COMMAND};
    }

private:
    QByteArray changeBaudRate(quint64 code)
    {
        if (code >= std::size(BAUD_RATES))
            return NAK_INVALID_COMMAND;
        m_baudRate = BAUD_RATES[code];
        return ACK;
    }

    QByteArray nextPiece()
    {
        // blockSize must be above 0, or the position stays put and 0x56 never comes to its ACK.
        QByteArray piece = m_settings.dump.mid(m_position, m_settings.blockSize);
        m_position += piece.size();
        return piece;
    }

    const InstrumentSettings m_settings;
    int m_baudRate;
    int m_position = 0; // in the dump
};

} // namespace

std::unique_ptr<PlayedInstrument> handheld(const InstrumentSettings &settings)
{
    return std::make_unique<Handheld>(settings);
}
