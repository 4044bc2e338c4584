// Enumerations that screens share. Those that QML names have a namespace of that name, which the window
// registers, and another name for C++.
#pragma once

#include "trend/catalogue/SpotCheckItems.h"

#include <QMetaEnum>

namespace TrendSessionType {
Q_NAMESPACE
enum class Enum { ContinuousData = 0, SpotCheckData = 1 };
Q_ENUM_NS(Enum)
} // namespace TrendSessionType
using TrendSessionTypeEnum = TrendSessionType::Enum;

namespace SpotCheckType {
Q_NAMESPACE
enum class Enum {
    Zorb = static_cast<int>(SpotCheckTypeEnum::Zorb),
    CCHD = static_cast<int>(SpotCheckTypeEnum::CCHD),
    VitalSign = static_cast<int>(SpotCheckTypeEnum::VitalSign),
    Zazudav = static_cast<int>(SpotCheckTypeEnum::Zazudav)
};
Q_ENUM_NS(Enum)
} // namespace SpotCheckType

namespace SessionRecordViewType {
Q_NAMESPACE
enum class Enum { SessionRecordTrendView = 0, SessionRecordCardView = 1 };
Q_ENUM_NS(Enum)
} // namespace SessionRecordViewType
using SessionRecordViewTypeEnum = SessionRecordViewType::Enum;

namespace UserDefineEventType {
Q_NAMESPACE
enum class Enum { Predefined = 0, Custom = 1 };
Q_ENUM_NS(Enum)
} // namespace UserDefineEventType
using UserDefinedEventTypeEnum = UserDefineEventType::Enum;

namespace MessageOverayViewType { // QML spells it so
Q_NAMESPACE
enum class Enum { Normal = 0, Success = 1, Fail = 2, Caution = 3, Deletion = 4, Combine = 5, Uncombine = 6 };
Q_ENUM_NS(Enum)
} // namespace MessageOverayViewType
using MessageOverlayViewType = MessageOverayViewType::Enum;

namespace SelectionMode {
Q_NAMESPACE
enum class Enum { LEFT_CLICK = 0, RIGHT_CLICK = 1, DOUBLE_CLICK = 2 };
Q_ENUM_NS(Enum)
} // namespace SelectionMode
using SelectionModeEnum = SelectionMode::Enum;

namespace WaterMarkTypeEnum {
Q_NAMESPACE
enum class Enum { NoWaterMark = 0, InternalUseOnly = 1 };
Q_ENUM_NS(Enum)
} // namespace WaterMarkTypeEnum
using WaterMarkType = WaterMarkTypeEnum::Enum;
template <> struct LabelledEnum<WaterMarkType> {
    static constexpr LabelledRow<WaterMarkType> rows[] = {
        {WaterMarkType::NoWaterMark, ""}, {WaterMarkType::InternalUseOnly, "FOR INTERNAL USE ONLY"}};
};

// The screen that asks the window for something. QML passes these on and names none.
enum class ViewTypeEnum { PATIENT = 0, IMPORT = 1, CONTINUOUS = 2, SPOT_CHECK = 3, ASSOCIATE_PATIENT = 4 };

// The lists on a patient's page. Those of spot checks are titled by their type.
enum class ContinuousTypeEnum { Continuous = 0, SpotCheck = 1 };
template <> struct LabelledEnum<ContinuousTypeEnum> {
    static constexpr LabelledRow<ContinuousTypeEnum> rows[] = {{ContinuousTypeEnum::Continuous, "CONTINUOUS"},
                                                               {ContinuousTypeEnum::SpotCheck, "SPOT CHECK"}};
};

// A number that QML passed. Absent when the enumeration has no such member.
template <class E> std::optional<E> enumFromQml(int number)
{
    return QMetaEnum::fromType<E>().valueToKey(number) ? std::optional(static_cast<E>(number)) : std::nullopt;
}
