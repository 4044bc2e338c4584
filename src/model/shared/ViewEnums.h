// Enumerations that rooms share, and those of screens that have no room yet. QML names them by their
// namespace, which prepareForQml() makes known; what a room has for itself it registers likewise.
#pragma once

#include "trend/catalogue/SpotCheckItems.h"

#include <QMetaEnum>

namespace BusyIndicatorType {
Q_NAMESPACE
enum class Enum { Patients = 0, Imports = 1, None = 2 };
Q_ENUM_NS(Enum)
} // namespace BusyIndicatorType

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

namespace ManualEventSource {
Q_NAMESPACE
enum class Enum { Predefined = 0, Custom = 1 };
Q_ENUM_NS(Enum)
} // namespace ManualEventSource
using UserDefinedEventTypeEnum = ManualEventSource::Enum;

namespace MessageOverlayType {
Q_NAMESPACE
enum class Enum { Normal = 0, Success = 1, Fail = 2, Caution = 3, Deletion = 4, Combine = 5, Uncombine = 6 };
Q_ENUM_NS(Enum)
} // namespace MessageOverlayType
using MessageOverlayViewType = MessageOverlayType::Enum;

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

namespace ReportViewType { // the pages of the report window
Q_NAMESPACE
enum class Enum { Blank = 0, ContinuousSelection = 1, Preview = 2, SpotCheckSelection = 3 };
Q_ENUM_NS(Enum)
} // namespace ReportViewType

// A number that QML passed. Absent when the enumeration has no such member.
template <class E> std::optional<E> enumFromQml(int number)
{
    return QMetaEnum::fromType<E>().valueToKey(number) ? std::optional(static_cast<E>(number)) : std::nullopt;
}
