// Dialogs about patients that only remember what they were asked for.
#pragma once

#include "ui/IPatientDialogs.h"

// Records the latest request for a patient dialog instead of opening one. A test checks `request`
// and `ids`, then finishes the dialog by calling `done`, or `created` with an id after a request
// to create. Each request overwrites the one before.
class RememberedPatientDialogs : public IPatientDialogs {
public:
    void createPatient(std::function<void(qint64)> answer) override
    {
        // Leaves `ids` and `done` empty: the answer needs the id of the new patient and so goes
        // into `created`.
        remember("create", {}, {});
        created = std::move(answer);
    }
    void editPatient(qint64 patientId, std::function<void()> answer) override
    {
        remember("edit", {patientId}, std::move(answer));
    }
    void deletePatients(std::vector<qint64> patientIds, std::function<void()> answer) override
    {
        remember("delete", std::move(patientIds), std::move(answer));
    }
    void associateSessions(SessionIds stored, std::function<void()> answer) override
    {
        type = stored.type;
        remember("associate", std::move(stored.ids), std::move(answer));
    }
    void unassociateSessions(SessionIds stored, std::function<void()> answer, const QString &) override
    {
        type = stored.type;
        remember("unassociate", std::move(stored.ids), std::move(answer));
    }

    // The last request.
    QString request;
    std::vector<qint64> ids;
    // Set by the two session requests alone; after any other it still holds the earlier value.
    TrendSessionType::Enum type{};
    std::function<void()> done;
    std::function<void(qint64 patientId)> created;

private:
    void remember(const char *what, std::vector<qint64> whom, std::function<void()> answer)
    {
        request = QString::fromUtf8(what);
        ids = std::move(whom);
        done = std::move(answer);
    }
};
