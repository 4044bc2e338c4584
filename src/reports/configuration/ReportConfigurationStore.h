// The file with the library's set of report configurations. Start-up makes or checks it; whoever lets the
// user choose reports loads the set and saves it with the same object. Used from the GUI thread.
#pragma once

#include "foundation/RecordFile.h"
#include "persistence/DataLibrary.h"
#include "reports/configuration/ReportConfiguration.h"

class ReportConfigurationStore {
public:
    // Each call finds the library that is open then.
    explicit ReportConfigurationStore(const DataLibrary &library) : m_library(library) {}

    // Always answers with a set of today's version, and never throws. Where there is none that can be used,
    // it is the default one, which then takes its place. A file that cannot be read just now is left alone.
    ReportConfigurationSet load();

    // Whether the file holds what was last loaded or saved.
    bool isStored() const { return m_isStored; }

    // What lies there and cannot be used stays beside it as ".bad". What could only not be read when the user
    // chose is not replaced, for he did not see it. Throws FileError and DatabaseError.
    void save(const ReportConfigurationSet &set);

    // Those reports of `chosen` that differ from `known`. Another window may have stored others since.
    void saveChanges(const ReportConfigurationSet &chosen, const ReportConfigurationSet &known);

    // As stored; absent when there is no set. Throws FileError and DatabaseError.
    std::optional<int> schemaVersion() const;

private:
    RecordContent unseen() const;
    QString path() const;

    const DataLibrary &m_library;
    bool m_isStored = false;
    bool m_wasShown = false; // what load() answered, perhaps in place of what could not be read
};
