// The flags along the time axis: one for each time at which there are manual events.
#pragma once

#include "foundation/RoleListModel.h"
#include "trend/Events.h"

struct ManualEventFlag {
    qint64 timeMs;
    bool isUserAdded;
    QString label; // a line for each event
};

class ManualEventFlags : public RoleListModel<ManualEventFlag> {
public:
    ManualEventFlags() : RoleListModel(ROLES) {}

    // By time. Of several at one time the first decides whose the flag is.
    void setEvents(const std::vector<PlacedEvent> &events)
    {
        std::vector<ManualEventFlag> flags;
        for (const PlacedEvent &event : events) {
            if (flags.empty() || flags.back().timeMs != event.timeMs)
                flags.push_back({event.timeMs, event.isUserAdded, event.label()});
            else
                flags.back().label += QLatin1Char('\n') + event.label();
        }
        setRows(std::move(flags));
    }

private:
    static constexpr ListRole<ManualEventFlag> ROLES[] = {
        {"time", [](const ManualEventFlag &flag) { return QVariant(static_cast<double>(flag.timeMs)); }},
        role<&ManualEventFlag::isUserAdded>("isUserAdded"),
        role<&ManualEventFlag::label>("label"),
    };
};
