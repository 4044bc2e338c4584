// How the chosen spot checks come to paper: all of them do, and the user chooses how they share the pages.
#pragma once

#include "model/SelectedSessions.h"
#include "reports/configuration/ReportConfiguration.h"

class SpotCheckChoices : public QObject {
    Q_OBJECT
    Q_PROPERTY(int count READ count CONSTANT)
    Q_PROPERTY(QString summary READ summary CONSTANT)
    Q_PROPERTY(QStringList groupings READ groupings CONSTANT)
    Q_PROPERTY(int grouping READ groupingIndex WRITE setGrouping NOTIFY changed)

public:
    explicit SpotCheckChoices(SpotChecksByType sessions) : m_sessions(std::move(sessions)) {}

    const SpotChecksByType &sessions() const { return m_sessions; }
    Grouping grouping() const { return m_grouping; }

    int count() const;       // of the reports: not every kind of check has one
    QString summary() const; // how many there will be of which kind
    static QStringList groupings();
    int groupingIndex() const { return static_cast<int>(m_grouping); }
    void setGrouping(int index);

signals:
    void changed();

private:
    const SpotChecksByType m_sessions;
    Grouping m_grouping = Grouping::TOGETHER;
};
