// The chosen spot checks as rows, for the details and the cards. What the user changes about one is changed
// here.
#pragma once

#include "foundation/DateTimeFormatter.h"
#include "foundation/RoleListModel.h"
#include "spotchecks/SpotCheckEntry.h"

struct ListedSpotCheck {
    SpotCheckEntry entry;
    DateTimeFormatter formatter;
};

class SpotCheckList : public RoleListModel<ListedSpotCheck> {
    Q_OBJECT

public:
    SpotCheckList();

    void setEntries(const std::vector<SpotCheckEntry> &entries, DateTimeFormat format);
    std::vector<SpotCheckEntry> entries() const;

    void setComment(int row, const EditedComment &comment);
    void setPatient(int row, const std::optional<PatientRow> &patient);

private:
    static const ListRole<ListedSpotCheck> ROLES[];
};
