// Enumerations whose members carry a label that people read: one table for each, one set of look-ups for all.
// Every room that defines such an enumeration specialises LabelledEnum for it.
#pragma once

#include <QString>
#include <optional>
#include <type_traits>
#include <vector>

template <class E> struct LabelledRow {
    E member;
    const char *label;
    bool listed = true; // false: has a label, but is no choice for list() and getByValue()
};

// Specialise with `rows`, in the order of list(), and with `fallback` where unknown numbers mean that member.
template <class E> struct LabelledEnum;

// Keeps these look-ups away from other types.
template <class E> concept Labelled = std::is_enum_v<E>;

template <Labelled E> QString label(E member)
{
    for (const auto &row : LabelledEnum<E>::rows) {
        if (row.member == member)
            return QString::fromUtf8(row.label);
    }
    return {};
}

template <Labelled E> std::vector<E> list()
{
    std::vector<E> members;
    for (const auto &row : LabelledEnum<E>::rows) {
        if (row.listed)
            members.push_back(row.member);
    }
    return members;
}

// The listed member with this number: an E where the enumeration has a fallback, else an optional.
template <Labelled E> constexpr auto getByValue(qint64 value)
{
    constexpr bool hasFallback = requires
    {
        LabelledEnum<E>::fallback;
    };
    for (const auto &row : LabelledEnum<E>::rows) {
        if (row.listed && static_cast<qint64>(row.member) == value) {
            if constexpr (hasFallback)
                return row.member;
            else
                return std::optional<E>(row.member);
        }
    }
    if constexpr (hasFallback)
        return LabelledEnum<E>::fallback;
    else
        return std::optional<E>();
}
