// The panel of one report: whether it is made, and what is chosen for it. After each choice it shows what the
// model says.
#pragma once

#include "reports/preview/OptionGroups.h"

class ReportPanel : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString view READ view CONSTANT) // which QML type shows it
    Q_PROPERTY(QString title READ title CONSTANT)
    Q_PROPERTY(bool isForceDisabled READ isForceDisabled CONSTANT) // the recording lacks what it tells about
    Q_PROPERTY(bool reportEnabled READ reportEnabled WRITE setReportEnabled NOTIFY changed)
    Q_PROPERTY(QVariantList sections READ sections CONSTANT) // from top to bottom
    // By section: `title` and `options`, which have `text`, `hint` and `canBeTicked`.
    Q_PROPERTY(QVariantMap groups READ groups CONSTANT)
    Q_PROPERTY(QVariantMap ticked READ ticked NOTIFY changed) // by section, for each option
    // By name: `lowest`, `highest`, `caption`. And the numbers themselves.
    Q_PROPERTY(QVariantMap numberFields READ numberFields CONSTANT)
    Q_PROPERTY(QVariantMap numbers READ numbers NOTIFY changed)
    Q_PROPERTY(QVariantMap words READ words CONSTANT) // within sentences, named after their use

public:
    // Changes `report`, which must outlive it.
    ReportPanel(ReportOptions &report, ReportOffer offer, ThresholdComparator threshold, QObject *parent);

    QString view() const;
    QString title() const;
    bool isForceDisabled() const { return m_report.isForceDisabled; }
    bool reportEnabled() const { return m_report.enabled; }
    QVariantList sections() const;
    QVariantMap groups() const;
    QVariantMap ticked() const;
    static QVariantMap numberFields();
    QVariantMap numbers() const;
    QVariantMap words() const;

    const ReportOptions &report() const { return m_report; }
    int count() const { return countReports(m_report, m_offer); }

public slots:
    // Stays off when the recording has nothing for it.
    void setReportEnabled(bool on);
    // Whoever takes the last choice from a report switches it off.
    void tick(int section, int option, bool on);
    // Changes nothing when it is out of its range.
    void setNumber(const QString &name, int value);

signals:
    void changed();

private:
    ReportOptions &m_report;
    const ReportOffer m_offer;
    const ThresholdComparator m_threshold;
    const std::vector<OptionGroup> m_groups;
};
