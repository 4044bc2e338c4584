// What happens once the home page stands: settings, folders and the data library are made or opened, and on a
// first start the data of the program's former generation is taken over. A failure becomes a message; most
// lead the user to another place for the library.
#pragma once

#include "foundation/BackgroundJob.h"
#include "persistence/DataLibrary.h"
#include "ui/Overlays.h"

// The last steps, once a library is open. The first may take long: it takes over the data of the program's
// former generation, and answers the place of what could not be. The user hears of that.
QString completeLibrary(DataLibrary &library);
void tellOfMissedData(IOverlays &overlays, const QString &place);

class StartUp : public QObject {
    Q_OBJECT

public:
    // `lockWindow` leaves the user nothing but the choice of another library.
    StartUp(DataLibrary &library, IOverlays &overlays, std::function<void()> lockWindow)
        : m_library(library), m_overlays(overlays), m_lockWindow(std::move(lockWindow))
    {}

public slots:
    void run(); // only the first call does something
    QString databaseSchemaVersion() const;
    QString reportConfigSetSchemaVersion() const;

signals:
    void finished(); // well or not

private:
    void tellOfLostSettings(const QString &folder);
    void tell(const std::exception &failure);

    DataLibrary &m_library;
    IOverlays &m_overlays;
    std::function<void()> m_lockWindow;
    bool m_hasRun = false;
    std::unique_ptr<BackgroundJob> m_opening;
};
