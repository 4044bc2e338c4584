#include "support/DecodedSpotCheck.h"

namespace {
CustomManualParameter quantity(const char *identifier, const char *name, const char *unit,
                               const std::map<QString, QString> &labels = {})
{
    return {.name = QLatin1String(name),
            .shortName = {},
            .identifier = QLatin1String(identifier),
            .unit = QLatin1String(unit),
            .device = {},
            .valueToLabelMap = labels};
}
} // namespace

std::shared_ptr<const SpotCheck> decodedSpotCheck(quint32 infoType, const QByteArray &payload,
                                                  const char *label, qint64 timeMs)
{
    const SpotCheckHeader record{
        {infoType, 0x10206000, SpotCheckConstants::SPOTCHECK_PAYLOAD_VER}, timeMs, label};
    const std::span bytes(reinterpret_cast<const uchar *>(payload.constData()), size_t(payload.size()));
    return decodeSpotCheck(
        record, bytes,
        {quantity("65281", "Pain Score", "", {{QStringLiteral("2"), QStringLiteral("Moderate")}}),
         quantity("65282", "Glucose", "mmol/L"),
         quantity("65283", "Level of Consciousness", "",
                  {{QStringLiteral("2"), QStringLiteral("Responds to Voice")}})});
}
