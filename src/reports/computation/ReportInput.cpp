/*
 * Picks a patient's full name or, if that is empty, the shown label, and finds channels and
 * parameters by id, with null for an absent channel's parameter.
 */
#include "reports/computation/ReportInput.h"

#include "model/ShownLabel.h"

QString nameOnPaper(const PatientRow &patient)
{
    return patient.full_name.isEmpty() ? shownLabel(patient.label) : patient.full_name;
}

const Channel *ReportInput::findChannel(int channelId) const
{
    return trend->channelDataMap.channels.find(channelId);
}

const Parameter *ReportInput::findParam(int channelId, int paramId) const
{
    const Channel *channel = findChannel(channelId);
    return channel ? channel->findParam(paramId) : nullptr;
}
