// Why a download ended before its time. The protocols throw it; downloadTrend() turns it into what people
// read. The text is for the log, so it holds no serial number.
#pragma once

#include "instruments/HintedError.h"

enum class ProtocolErrorKind {
    FileIOError, // a file to send
    IncorrectInstrumentType,
    InstrumentSystemFaultError,
    Nak, // the instrument refused a request
    NotConnected,
    NothingRecorded,
    ParserError,                    // a damaged frame
    ParserTimeoutForInvalidMessage, // bytes came in, but never a whole frame
    ProtocolRevisionNotReceived,
    ProtocolRevisionNotSupported,
    TransferError, // the instrument reports that it failed
    TransferInterruptedError,
    TransferNotStarted, // the instrument did not get its files ready
    TrendVersionNotSupported
};

struct ProtocolError : HintedError {
    ProtocolError(ProtocolErrorKind errorKind, const std::string &message, const QString &hintText = {})
        : HintedError(message, hintText), kind(errorKind)
    {}

    ProtocolErrorKind kind;
};
