// What reading and writing files over sessions have in common.
#pragma once

#include "instruments/InstrumentCatalogue.h"
#include "instruments/iap/IapReplies.h"

class IapExchange;

// Its number, which for writing a status may tell. Throws ProtocolError when the instrument gives none.
enum class SessionUse { Read, Write };
quint8 openSession(IapExchange &exchange, SessionUse use, const QByteArray &request,
                   const Instrument &instrument);

// Throws ProtocolError for a status that tells of a failure.
void throwIfFailed(const Iap::Reply &reply, const Instrument &instrument);
