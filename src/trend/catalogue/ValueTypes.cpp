/*
 * Finds the table row for a device's type code and reads one stored number the way that row
 * describes.
 */
#include "trend/catalogue/ValueTypes.h"

const ValueType *findValueType(TrendDBDataTypeEnum code)
{
    constexpr auto &rows = LabelledEnum<TrendDBDataTypeEnum>::rows; // a row stands at its code
    const int index = static_cast<int>(code);
    // Index 0 is ERROR, so it gives null, as do negative codes and those from 23 up.
    return index > 0 && index < static_cast<int>(std::size(rows)) ? &rows[index] : nullptr;
}

double readStoredNumber(ByteReader &reader, const ValueType &type)
{
    // BOOL is listed as signed, so without this case a byte of 255 would give -1 instead of 1.
    if (type.member == TrendDBDataTypeEnum::BOOL)
        return reader.read<quint8>() != 0 ? 1 : 0;
    return withStoredType(type, [&reader](auto zero) -> double { return reader.read<decltype(zero)>(); });
}
