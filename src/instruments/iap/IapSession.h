// What reading and writing files over sessions have in common.
#pragma once

#include "instruments/InstrumentCatalogue.h"
#include "instruments/iap/IapReplies.h"

class IapExchange;

// Its number. Throws ProtocolError when the instrument gives none.
quint8 openSession(IapExchange &exchange, const QByteArray &request, const Instrument &instrument);

// Throws ProtocolError for a status that tells of a failure.
void throwIfFailed(const Iap::Reply &reply, const Instrument &instrument);
