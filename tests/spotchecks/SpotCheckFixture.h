// Spot checks on screen, from downloads in a library of their own.
#pragma once

#include "spotchecks/SpotChecksViewModel.h"
#include "support/RememberedOverlays.h"
#include "support/RememberedPatientDialogs.h"
#include "support/SessionRecordFile.h"
#include "support/StoredDownload.h"
#include "support/TestModel.h"

#include <QtTest>

struct SpotCheckFixture {
    static constexpr int HUB_COUNTER_SEC = 100'000;

    // Puts a download with these checks into the library.
    void record(const std::vector<StoredSpotCheck> &checks)
    {
        storeDownload(model.library, [&checks](const QString &folder) {
            writeTavrekDownload(folder, {.sessions = {{0, HUB_COUNTER_SEC}}});
            writeSessionRecords(folder + QStringLiteral("/Trend"), {.records = checks, .freeSlots = 4});
        });
    }
    // All that the library holds, the first of them chosen.
    void open()
    {
        SelectedSpotChecks selection;
        std::vector<SpotCheckRow> stored = model.library.spotCheckRepo.getAllSpotChecks();
        std::ranges::sort(stored, {}, &SpotCheckRow::spot_check_time_milliseconds);
        for (const SpotCheckRow &check : stored)
            selection.sessions.push_back(
                *model.library.spotCheckRepo.getSpotCheckSession(check.spot_check_id));
        QVERIFY(!selection.sessions.empty());
        selection.selectedSessionId = selection.sessions.front().spot_check_id;
        QSignalSpy isOpen(&screen, &SpotChecksViewModel::opened);
        screen.open(selection);
        QVERIFY(isOpen.size() || isOpen.wait(30'000));
    }

    TestModel model;
    RememberedOverlays overlays;
    RememberedPatientDialogs patients;
    SpotChecksViewModel screen{model, overlays, patients};
};
