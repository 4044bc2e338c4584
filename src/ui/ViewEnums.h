// Enumerations that several rooms share. QML names them by their namespace, which prepareForQml() makes
// known.
#pragma once

#include "trend/catalogue/SpotCheckItems.h"

#include <QMetaEnum>

namespace TrendSessionType {
Q_NAMESPACE
enum class Enum { ContinuousData = 0, SpotCheckData = 1 };
Q_ENUM_NS(Enum)
using enum Enum;
} // namespace TrendSessionType

namespace SpotCheckType {
Q_NAMESPACE
enum class Enum {
    Zorb = static_cast<int>(SpotCheckTypeEnum::Zorb),
    CCHD = static_cast<int>(SpotCheckTypeEnum::CCHD),
    VitalSign = static_cast<int>(SpotCheckTypeEnum::VitalSign),
    Zazudav = static_cast<int>(SpotCheckTypeEnum::Zazudav)
};
Q_ENUM_NS(Enum)
using enum Enum;
} // namespace SpotCheckType

namespace MessageOverlayType {
Q_NAMESPACE
enum class Enum { Normal = 0, Success = 1, Fail = 2, Caution = 3, Deletion = 4, Combine = 5, Uncombine = 6 };
Q_ENUM_NS(Enum)
using enum Enum;
} // namespace MessageOverlayType

namespace WaterMarkType {
Q_NAMESPACE
enum class Enum { NoWaterMark = 0, InternalUseOnly = 1 };
Q_ENUM_NS(Enum)
using enum Enum;
} // namespace WaterMarkType
template <> struct LabelledEnum<WaterMarkType::Enum> {
    static constexpr LabelledRow<WaterMarkType::Enum> rows[] = {
        {WaterMarkType::NoWaterMark, ""}, {WaterMarkType::InternalUseOnly, "FOR INTERNAL USE ONLY"}};
};

// A number that QML passed. Absent when the enumeration has no such member.
template <class E> std::optional<E> enumFromQml(int number)
{
    return QMetaEnum::fromType<E>().valueToKey(number) ? std::optional(static_cast<E>(number)) : std::nullopt;
}
