// Dialogs about patients that only remember what they were asked for.
#pragma once

#include "model/shared/PatientDialogs.h"

class RememberedPatientDialogs : public IPatientDialogs {
public:
    void createPatient(std::function<void()> done) override { remember("create", {}, std::move(done)); }
    void editPatient(qint64 patientId, std::function<void()> done) override
    {
        remember("edit", {patientId}, std::move(done));
    }
    void deletePatients(std::vector<qint64> patientIds, std::function<void()> done) override
    {
        remember("delete", std::move(patientIds), std::move(done));
    }
    void associateSessions(StoredSessions stored, std::function<void()> done) override
    {
        type = stored.type;
        remember("associate", std::move(stored.ids), std::move(done));
    }
    void unassociateSessions(StoredSessions stored, std::function<void()> done) override
    {
        type = stored.type;
        remember("unassociate", std::move(stored.ids), std::move(done));
    }

    // The last request.
    QString request;
    std::vector<qint64> ids;
    TrendSessionTypeEnum type{};
    std::function<void()> done;

private:
    void remember(const char *what, std::vector<qint64> whom, std::function<void()> answer)
    {
        request = QString::fromUtf8(what);
        ids = std::move(whom);
        done = std::move(answer);
    }
};
