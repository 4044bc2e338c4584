// Changes that may take long when the library lies on a network drive, as screens make them.
#pragma once

#include "foundation/BackgroundJob.h"
#include "ui/Overlays.h"

#include <QScopeGuard>
#include <future>

// Runs `work` while a busy indicator covers the window. Mostly it is over before the user could see anything:
// then this returns after `done` or `failed`, and nothing flickers. Keep the job as long as the screen.
template <class Work, class Done>
std::unique_ptr<BackgroundJob> workBehindOverlay(IOverlays &overlays, const QString &text, Work work,
                                                 Done done,
                                                 std::function<void(const std::exception &)> failed)
{
    const auto isBusy = std::make_shared<bool>(false);
    const auto uncover = [&overlays, isBusy] {
        if (std::exchange(*isBusy, false))
            overlays.closeBusyIndicator();
    };
    const auto ended = std::make_shared<std::promise<void>>();
    const std::future<void> end = ended->get_future();

    auto job = std::make_unique<BackgroundJob>(
        [work = std::move(work), ended](const std::stop_token &stop) {
            const auto tell = qScopeGuard([&ended] { ended->set_value(); });
            return work(stop);
        },
        [uncover, done = std::move(done)](const auto &...result) {
            uncover();
            done(result...);
        },
        [uncover, failed = std::move(failed)](const std::exception &error) {
            uncover();
            failed(error);
        },
        nullptr);
    if (end.wait_for(overlays.patience()) == std::future_status::ready) {
        job->wait();
    } else {
        *isBusy = true;
        overlays.showBusyIndicator(text);
    }
    return job;
}

// The user is told when it fails.
template <class Work, class Done>
std::unique_ptr<BackgroundJob> workBehindOverlay(IOverlays &overlays, const QString &text, Work work,
                                                 Done done)
{
    return workBehindOverlay(overlays, text, std::move(work), std::move(done),
                             [&overlays](const std::exception &) {
                                 attempt(overlays, [] { throw; }); // it is being handled, and keeps its kind
                             });
}
