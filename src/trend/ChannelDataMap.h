// The channels of one trend. Parsers create channels and parameters by asking for them; everyone else only
// finds what is there.
#pragma once

#include "trend/Channel.h"
#include "trend/ZraParameters.h"

#include <functional>

struct ChannelDataMap {
    ZraParameterTable zraParameters{}; // set before the first of those channels is created
    OrderedMap<int, Channel> channels{};

    // Through the channel that the catalogue gives the parameter. Blood pressure and temperature are found
    // this way only until they are combined; then ask the combined channel.
    const Parameter *findParam(int paramId) const;
    Parameter *findParam(int paramId)
    {
        return const_cast<Parameter *>(std::as_const(*this).findParam(paramId));
    }

    Channel *getOrCreateChannel(int id);      // null when a trend has no such channel
    Parameter *getOrCreateParam(int paramId); // null when its channel does not exist yet

    // Blood pressure and temperature, where a trend has both, become one channel with the same parameter
    // objects.
    void combinePressureAndTemperature();

    // The channels in which some parameter passes, with the parameters that do; a pod passes as a whole. The
    // parameter objects are the same.
    ChannelDataMap filtered(const std::function<bool(const Parameter &)> &passes) const;
};
