/*
 * Finds out which monitor is on the line and collects what a download must know about it.
 * getDeviceInfo asks for the protocol revision first, because the later questions depend on it and
 * on the thresholds of the chosen instrument. The answers go into one DeviceInformation, and a
 * question that is not asked leaves its field as it was. A wrong type or too old a revision ends
 * the talk with a ProtocolError, while trouble with attached devices is only logged.
 */
#include "instruments/iap/IapDeviceInfo.h"

#include "instruments/ProtocolError.h"
#include "instruments/iap/IapExchange.h"
#include "instruments/iap/IapRequests.h"

using enum ProtocolErrorKind;

namespace {

// Prefers the hint that the error brings along. Otherwise the hint follows from what the last wait
// heard, so call this before the exchange waits again.
QString hintOf(const std::exception &error, const IapExchange &exchange)
{
    const auto *hinted = dynamic_cast<const HintedError *>(&error);
    return hinted && !hinted->hint.isEmpty() ? hinted->hint : exchange.hintWithoutReply();
}

int readProtocolRevision(IapExchange &exchange)
{
    std::optional<Iap::Reply> reply;
    try {
        reply = exchange.ask(Iap::requestProtocolRevision(), Iap::is<Iap::ProtocolRevision>);
    } catch (const std::exception &error) {
        // Silence, refusals and lost connections all become the same kind of error here. The
        // original text and a hint are kept in it.
        throw ProtocolError(TransferError,
                            std::string("Protocol Revision communication failed: ") + error.what(),
                            hintOf(error, exchange));
    }
    // Here the instrument did reply, but never with a revision, so the hint says that it answered
    // in an unexpected way.
    if (!reply)
        throw ProtocolError(ProtocolRevisionNotReceived, "no protocol revision", exchange.hintWithoutReply());
    return std::get<Iap::ProtocolRevision>(*reply).revision;
}

QString readSerialNumber(IapExchange &exchange, const Instrument &instrument, int revision)
{
    const bool isEnhanced = revision >= instrument.enhancedFeatureRevision;
    // Must come before the device information is read, which is expected to hold the enhanced
    // serial number. Any reply but a NAK will do, and a NAK is thrown by waitFor and ends the
    // reading.
    if (isEnhanced)
        exchange.ask(Iap::enableEnhancedDataGroups(revision), std::not_fn(Iap::is<Iap::Nak>));

    const Iap::DeviceInfo info = readDeviceInfo(exchange);
    if (info.type != static_cast<int>(instrument.type)) {
        // Null when the type is not in the program's list, hence the two texts below.
        const Instrument *actual = findInstrument(info.type);
        throw ProtocolError(
            IncorrectInstrumentType,
            std::string("current Instrument : ") + (actual ? actual->fullName : "unknown"),
            actual ? QStringLiteral("The device that answered is an %1.").arg(QLatin1String(actual->fullName))
                   : QStringLiteral("The device that answered is of a kind that this program does "
                                    "not know."));
    }
    return isEnhanced ? info.enhancedSerialNumber : info.serialNumber;
}

QString readTimeZone(IapExchange &exchange)
{
    // The NAK is accepted as an answer so that waitFor does not throw it. An instrument that
    // refuses is then taken to run on GMT.
    const auto isAnswer = [](const Iap::Reply &reply) {
        return Iap::is<Iap::TimeZone>(reply) || Iap::is<Iap::Nak>(reply);
    };
    const auto reply = exchange.ask(Iap::requestTimeZone(), isAnswer);
    const auto *zone = reply ? std::get_if<Iap::TimeZone>(&*reply) : nullptr;
    // A name that cannot be resolved to a zone falls back to GMT as well.
    if (zone && findTimeZone(zone->name).isValid())
        return zone->name;
    if (reply && Iap::is<Iap::Nak>(*reply))
        qInfo("Got NAK for TimeZone, defaulting to GMT");
    return QLatin1String(GMT);
}

quint32 readFeatures(IapExchange &exchange)
{
    const auto reply = exchange.ask(Iap::exchangeFeatures(), Iap::is<Iap::FeatureExchange>);
    // No features when only other replies came. Silence is an error and throws.
    return reply ? std::get<Iap::FeatureExchange>(*reply).features : 0;
}

// The instrument does not say how many replies will come.
void readAttachedDevices(IapExchange &exchange, DeviceInformation &device)
{
    // One request brings several replies, so it is sent once and the replies are collected one by
    // one.
    exchange.send(Iap::requestDataGroup(Iap::ATTACHED_DEVICES));
    for (int i = 0; i < numOfPossibleAttachedDevices(device); ++i) {
        const auto reply = exchange.waitFor(Iap::is<Iap::AttachedDevice>, exchange.timings().extraReply);
        // The first wait without a reply ends the list. Fewer devices than possible is the normal
        // case.
        if (!reply)
            return;
        const auto &attached = std::get<Iap::AttachedDevice>(*reply);
        qInfo("Attached Device Type: %d", attached.type);
        setAttachedDeviceSerialNumber(device, static_cast<AttachedDeviceType>(attached.type),
                                      attached.serialNumber);
    }
}

} // namespace

Iap::DeviceInfo readDeviceInfo(IapExchange &exchange)
{
    const auto reply = exchange.ask(Iap::requestDataGroup(Iap::DEVICE_INFO), Iap::is<Iap::DeviceInfo>);
    if (!reply)
        throw ProtocolError(TransferInterruptedError, "no device information");
    return std::get<Iap::DeviceInfo>(*reply);
}

DeviceInformation getDeviceInfo(IapExchange &exchange, const Instrument &instrument, int lowestRevision)
{
    const int revision = readProtocolRevision(exchange);
    // The revisions are written in hexadecimal but reported in decimal digits: 0x1021 appears as
    // 4129.
    if (revision < lowestRevision) {
        throw ProtocolError(ProtocolRevisionNotSupported,
                            "File Transfer is not supported for " + std::to_string(revision));
    }

    DeviceInformation device{.instrument = instrument, .protocolRevisionVersion = revision};
    // Also checks the type, so a wrong instrument is found before the optional questions are put.
    device.serialNumber = readSerialNumber(exchange, instrument, revision);
    if (revision >= instrument.timeZoneRevision)
        device.timeZone = readTimeZone(exchange);
    if (revision >= Iap::PROTOCOL_REVISION_1035)
        device.features = readFeatures(exchange);
    if (revision >= instrument.attachedDevicesRevision && numOfPossibleAttachedDevices(device) > 0) {
        // Serial numbers stored before a failure stay in the device.
        tryOptional("Unable to get attached device serial number",
                    [&] { readAttachedDevices(exchange, device); });
    }
    return device;
}
