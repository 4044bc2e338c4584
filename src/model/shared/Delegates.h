// What the window does for screens: it asks the user. Each callback is called at most once, when the answer
// was yes; the screen then does the rest with the model.
#pragma once

#include "model/shared/ParameterYRangeInformation.h"
#include "model/shared/ViewEnums.h"

#include <functional>

class ICombineAndUncombineTrendSessionDelegate {
public:
    virtual ~ICombineAndUncombineTrendSessionDelegate() = default;
    virtual void prepareForCombine(std::function<void()> confirmed) = 0;
    virtual void prepareForUncombine(std::function<void()> confirmed) = 0;
};

class IAssociateAndUnAssociateTrendSessionDelegate {
public:
    virtual ~IAssociateAndUnAssociateTrendSessionDelegate() = default;
    // Of a session without a patient the user is told so.
    virtual void prepareForUnassociate(qint64 sessionId, TrendSessionTypeEnum sessionType,
                                       std::function<void()> confirmed) = 0;
};

class ISetYRangeDelegate {
public:
    virtual ~ISetYRangeDelegate() = default;
    virtual void setYRange(std::vector<ChannelYRanges> ranges,
                           std::function<void(const std::vector<ChannelYRanges> &)> accepted) = 0;
};
