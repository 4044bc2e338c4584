// How devices store a number: the value types of samples, event payloads and spot-check values. For parsers.
#pragma once

#include "foundation/ByteReader.h"
#include "foundation/LabelledEnum.h"

// The device's codes. (U)FIXED<bits>_<divisor> is an integer that holds the value times the divisor.
enum class TrendDBDataTypeEnum : int {
    ERROR = 0,
    FLOAT = 1,
    UINT32 = 2,
    INT32 = 3,
    UINT16 = 4,
    INT16 = 5,
    UINT8 = 6,
    INT8 = 7,
    CHAR = 8,
    BOOL = 9,
    STRING = 10,
    UFIXED32_10 = 11,
    UFIXED32_100 = 12,
    UFIXED32_1000 = 13,
    FIXED32_10 = 14,
    FIXED32_100 = 15,
    FIXED32_1000 = 16,
    UFIXED16_10 = 17,
    UFIXED16_100 = 18,
    UFIXED16_1000 = 19,
    FIXED16_10 = 20,
    FIXED16_100 = 21,
    FIXED16_1000 = 22
};

enum class StoredAs { UNSIGNED, SIGNED, REAL };

struct ValueType {
    TrendDBDataTypeEnum member;
    const char *label;
    int byteWidth;
    StoredAs storedAs;
    int divisor;  // value = stored number / divisor
    int decimals; // that a spot check keeps of the value

    static constexpr bool listed = true;
};

template <> struct LabelledEnum<TrendDBDataTypeEnum> {
    using enum TrendDBDataTypeEnum;
    using enum StoredAs;
    static constexpr ValueType rows[] = {
        {ERROR, "TypeError", 0, UNSIGNED, 1, 0},
        {FLOAT, "TypeFloat", 4, REAL, 1, 0},
        {UINT32, "TypeUINT32", 4, UNSIGNED, 1, 0},
        {INT32, "TypeINT32", 4, SIGNED, 1, 0},
        {UINT16, "TypeUINT16", 2, UNSIGNED, 1, 0},
        {INT16, "TypeINT16", 2, SIGNED, 1, 0},
        {UINT8, "TypeUINT8", 1, UNSIGNED, 1, 0},
        {INT8, "TypeINT8", 1, SIGNED, 1, 0},
        {CHAR, "TypeCHAR", 1, SIGNED, 1, 0},
        {BOOL, "TypeBOOL", 1, SIGNED, 1, 0},
        {STRING, "TypeSTRING", 1, SIGNED, 1, 0}, // one character, save as an event payload
        {UFIXED32_10, "TypeUFIXED32_10", 4, UNSIGNED, 10, 1},
        {UFIXED32_100, "TypeUFIXED32_100", 4, UNSIGNED, 100, 2},
        {UFIXED32_1000, "TypeUFIXED32_1000", 4, UNSIGNED, 1000, 3},
        {FIXED32_10, "TypeFIXED32_10", 4, SIGNED, 10, 1},
        {FIXED32_100, "TypeFIXED32_100", 4, SIGNED, 100, 2},
        {FIXED32_1000, "TypeFIXED32_1000", 4, SIGNED, 1000, 3},
        {UFIXED16_10, "TypeUFIXED16_10", 2, UNSIGNED, 10, 1},
        {UFIXED16_100, "TypeUFIXED16_100", 2, UNSIGNED, 100, 2},
        {UFIXED16_1000, "TypeUFIXED16_1000", 2, UNSIGNED, 1000, 3},
        {FIXED16_10, "TypeFIXED16_10", 2, SIGNED, 10, 1},
        {FIXED16_100, "TypeFIXED16_100", 2, SIGNED, 100, 2},
        {FIXED16_1000, "TypeFIXED16_1000", 2, SIGNED, 1000, 3},
    };
};

// An event payload of type STRING is a place in the channel's pool of texts, each of this length.
inline constexpr int PAYLOAD_TEXT_BYTES = 128;

// Null for ERROR and for codes that no device should write.
const ValueType *findValueType(TrendDBDataTypeEnum code);

// The stored number, not divided yet. A character gives its code, a truth value 0 or 1.
double readStoredNumber(ByteReader &reader, const ValueType &type);

// Calls `use` with a zero of the C++ type that holds the stored numbers: a template for a whole file of
// samples is chosen once, not for every sample.
template <class Use> auto withStoredType(const ValueType &type, Use use)
{
    if (type.storedAs == StoredAs::REAL)
        return use(float{});
    const bool isSigned = type.storedAs == StoredAs::SIGNED;
    if (type.byteWidth == 4)
        return isSigned ? use(qint32{}) : use(quint32{});
    if (type.byteWidth == 2)
        return isSigned ? use(qint16{}) : use(quint16{});
    return isSigned ? use(qint8{}) : use(quint8{});
}
