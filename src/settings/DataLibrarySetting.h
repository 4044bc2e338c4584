// Takes the program to another data library, or the library to another folder. The user is asked when the
// folder has proved to be suitable; all that may take long runs behind a busy indicator.
#pragma once

#include "foundation/BackgroundJob.h"
#include "persistence/DataLibrary.h"
#include "settings/ShownSettings.h"

class DataLibrarySetting : public LocationSetting {
    Q_OBJECT
    Q_PROPERTY(bool allowMoveData READ allowMoveData NOTIFY changed)

public:
    DataLibrarySetting(DataLibrary &library, IOverlays &overlays, LibraryAction action);
    // Stops a copy and waits for its end.
    ~DataLibrarySetting() override;

    bool isBusy() const { return m_isBusy; }
    void showStored() override;

    // Whether the change to another library may take the data along.
    bool allowMoveData() const { return m_isChange && m_library.database.isOpen(); }

public slots:
    void moveDataChecked(bool isMoving); // then it does

signals:
    void busyChanged();
    void libraryChanged();

private:
    QString shownFolder() const override { return m_picked.isEmpty() ? value() : m_picked; }
    void pick(const QString &folder) override;
    void ask(const QString &folder);
    void change(const QString &folder);
    void move(const QString &folder);
    void rollBack();
    void tellOfOldLibrary(const QString &folder);
    void goOnWith(const QString &folder);

    template <class Work, class Done> void run(Work work, Done done);
    void setBusy(bool isBusy);

    DataLibrary &m_library;
    const bool m_isChange;
    LibraryAction m_action;
    QString m_picked; // shown until it is the library or the user or a failure rolls it back
    bool m_isBusy = false;
    std::unique_ptr<BackgroundJob> m_job;
};
