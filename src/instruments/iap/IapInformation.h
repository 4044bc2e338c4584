// What monitors tell of themselves and nothing here asks for yet.
#pragma once

#include "instruments/FrameCodec.h"

#include <QMap>
#include <QString>
#include <optional>

class ByteReader;

namespace Iap {

// Texts by the names of their fields: numbers are decimal, with their unit. A field that the frame does not
// reach is empty.
using InformationFields = QMap<QString, QString>;

// Texts have one byte for each character and are filled up with blanks or zeros. They may be cut short.
QString readText(ByteReader &reader, size_t size);

// Nothing for a frame of another kind.
std::optional<InformationFields> readInformation(const Frame &frame);

} // namespace Iap
