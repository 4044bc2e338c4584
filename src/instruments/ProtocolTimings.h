// How long the protocols wait. Instruments rely on these; tests shorten them.
#pragma once

#include <chrono>

struct ProtocolTimings {
    using Duration = std::chrono::milliseconds;

    // Without a byte from the instrument, the link is lost.
    Duration serialTimeout{10'000};
    Duration tcpTimeout{5'000}; // also to connect
    Duration handheldTimeout{2'000};
    Duration handheldReply{10'000}; // until the answer to one command comes

    Duration reply{5'000};       // to requests that an instrument answers at once
    Duration extraReply{1'000};  // for an answer that may not come
    Duration keepAlive{2'000};   // between two signs of life while the instrument prepares its files
    Duration ready{300'000};     // until the files are prepared
    Duration passThrough{250};   // after each command that opens the way to a Corvin-4
    Duration commandWait{1'000}; // between a command to a handheld and the reading of its answer
};
