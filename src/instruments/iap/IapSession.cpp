#include "instruments/iap/IapSession.h"

#include "instruments/ProtocolError.h"
#include "instruments/iap/IapExchange.h"

quint8 openSession(IapExchange &exchange, SessionUse use, const QByteArray &request,
                   const Instrument &instrument)
{
    const auto isAnswer = [use](const Iap::Reply &reply) {
        const auto *status = std::get_if<Iap::TransferStatus>(&reply);
        return Iap::is<Iap::FileTransferSession>(reply) ||
               (status && (use == SessionUse::Write || status->status != Iap::STATUS_NO_ERROR));
    };
    const auto reply = exchange.ask(request, isAnswer);
    if (!reply)
        throw ProtocolError(ProtocolErrorKind::TransferInterruptedError, "no session");
    throwIfFailed(*reply, instrument);
    const auto *session = std::get_if<Iap::FileTransferSession>(&*reply);
    return session ? session->id : std::get<Iap::TransferStatus>(*reply).session;
}

void throwIfFailed(const Iap::Reply &reply, const Instrument &instrument)
{
    const auto *status = std::get_if<Iap::TransferStatus>(&reply);
    if (status && status->status != Iap::STATUS_NO_ERROR) {
        const char *text = Iap::transferStatusText(status->status);
        throw ProtocolError(ProtocolErrorKind::TransferError,
                            std::string(instrument.fullName) + " File Transfer Failed - " + text,
                            reportedHint(text));
    }
}
