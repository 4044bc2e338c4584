// Takes downloads out of the library. For the imports screen.
#pragma once

#include "persistence/DataLibrary.h"

#include <functional>
#include <set>

// With all that belongs to them: their sessions, the spot checks that no other import holds, and the
// downloaded files unless something else needs them. Answers the folders that stay, because they could not be
// deleted or lie outside the library; the imports are gone all the same. All of them go or none, and then
// this throws DatabaseError or SettingsError. `requireAsNamed` comes first, while nobody else can write, and
// throws when they are not what the user agreed to delete.
[[nodiscard]] QStringList deleteImports(
    DataLibrary &library, const std::set<qint64> &importIds,
    const std::function<void()> &requireAsNamed = [] {});
