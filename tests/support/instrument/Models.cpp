/*
 * Finds a model by its exact name, case included, in a fixed table. The pointer leads into that
 * table, so it stays valid and nobody has to free it.
 */
#include "Instrument.h"

namespace {

// With what the latest of each kind can do.
constexpr Model MODELS[] = {
    {.name = "Arbel", .type = 2, .revision = 0x1037, .features = 16},
    {.name = "Corvin-4", .type = 1, .revision = 0x1027},
    {.name = "Velto-31", .type = 6, .revision = 0x1035, .features = 8},
    {.name = "Velto-23", .type = 5, .revision = 0x1035},
    {.name = "ZM", .type = 7, .revision = 0x1040},
    {.name = "VeltoK", .type = 8, .revision = 4, .isHandheld = true},
    {.name = "VeltoKT", .type = 9, .revision = 4, .isHandheld = true},
};

} // namespace

const Model *findModel(const QString &name)
{
    const auto *found =
        std::ranges::find(MODELS, name, [](const Model &model) { return QLatin1String(model.name); });
    return found == std::end(MODELS) ? nullptr : found;
}
