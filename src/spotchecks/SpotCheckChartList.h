// The charts of spot checks as rows.
#pragma once

#include "foundation/RoleListModel.h"
#include "spotchecks/SpotCheckCharts.h"
#include "spotchecks/SpotCheckEntry.h"
#include "ui/TimeAxis.h"

class SpotCheckChartList : public RoleListModel<SpotCheckChart> {
    Q_OBJECT
    Q_PROPERTY(bool areCourses READ areCourses NOTIFY shown) // of the current check, on a time of its own
    Q_PROPERTY(int headingCount READ headingCount NOTIFY shown)

public:
    explicit SpotCheckChartList(TimeAxis &axis);

    void show(const std::vector<SpotCheckEntry> &entries, int current);
    // Brings its time into sight, or its course.
    void setCurrent(int check);

    bool areCourses() const { return recordCourses(m_checks); }
    int headingCount() const;

public slots:
    QVariantList valuesAt(int row, int check) const; // MeasuredValue
    bool isLow(int row, int check) const;            // its values stand in the lower half
    double timeOf(int check) const;

signals:
    void shown();

private:
    bool isCheck(int index) const { return index >= 0 && index < std::ssize(m_checks); }
    void showChecks(int current);

    static const ListRole<SpotCheckChart> ROLES[];

    TimeAxis &m_axis;
    SpotChecks m_checks;
};
