// A library as a first start makes it, and overlays that only remember.
#pragma once

#include "foundation/Configuration.h"
#include "model/shared/Overlays.h"
#include "persistence/DataLibrary.h"

#include <QDir>
#include <QTemporaryDir>

struct Overlay {
    QString title;
    QString text;
    std::function<void()> accepted{};
    std::function<void()> rejected{};
};

class RememberedOverlays : public IOverlays {
public:
    void showQuestionOverlay(MessageOverlayViewType, const QString &title, const QString &text,
                             std::function<void()> accepted, std::function<void()> rejected) override
    {
        questions.push_back({title, text, std::move(accepted), std::move(rejected)});
    }
    void showMessageOverlay(MessageOverlayViewType, const QString &title, const QString &text,
                            std::function<void()>) override
    {
        messages.push_back({title, text});
    }
    void showBusyIndicator(const QString &) override { ++busy; }
    void closeBusyIndicator() override { --busy; }

    std::vector<Overlay> questions;
    std::vector<Overlay> messages;
    int busy = 0;
};

class SettingsFixture {
public:
    SettingsFixture()
    {
        qputenv("APPDATA", QFile::encodeName(in("appdata")));
        library = start();
    }

    // What the next start of the program finds.
    static std::unique_ptr<DataLibrary> start()
    {
        auto started = std::make_unique<DataLibrary>();
        started->initAppSettingsAndDirectories();
        started->initPersistenceStore();
        return started;
    }

    QString in(const char *name) const { return folder.filePath(QString::fromUtf8(name)); }
    QString newFolder(const char *name) const
    {
        QDir().mkpath(in(name));
        return in(name);
    }

    QTemporaryDir folder;
    RememberedOverlays overlays;
    std::unique_ptr<DataLibrary> library;
};
