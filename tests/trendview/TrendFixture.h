// A recording on the trend screen, from a download in a library of its own.
#pragma once

#include "support/RememberedOverlays.h"
#include "support/RememberedPatientDialogs.h"
#include "support/StoredDownload.h"
#include "support/TestModel.h"
#include "trendview/TrendViewModel.h"

#include <QtTest>

struct TrendFixture {
    // Puts a download into the library, as storeDownload() does, and opens its latest session that holds
    // data.
    template <class Download> void record(const Download &download)
    {
        storeDownload(model.library, download);
        sessionId = latestSession(model.library);
        open();
    }
    void open()
    {
        QSignalSpy isOpen(&screen, &TrendViewModel::opened);
        const auto session = readSelectedContinuousSessions(model.library, {sessionId});
        QVERIFY(session);
        screen.open(*session);
        QVERIFY(isOpen.size() || isOpen.wait(30'000));
    }

    TestModel model;
    RememberedOverlays overlays;
    RememberedPatientDialogs patients;
    TrendViewModel screen{model, overlays, patients};
    qint64 sessionId = 0;
};
