// Which reports are made of a recording: for each channel the panels of those that it can have. The report
// window shows it; a preview takes chosen().
#pragma once

#include "reports/preview/PreviewDocument.h"
#include "reports/preview/ReportPanel.h"

struct ReportChannel {
    int id;
    QString label;
    std::vector<ReportPanel *> panels; // none: it has data and no reports

    int count() const;
};

class ReportChoices : public QObject {
    Q_OBJECT
    // A tab for each channel with reports: `label`, `panels`.
    Q_PROPERTY(QVariantList tabs READ tabs CONSTANT)
    Q_PROPERTY(QVariantList counts READ counts NOTIFY changed) // of each tab
    Q_PROPERTY(int count READ count NOTIFY changed)

public:
    ReportChoices(const ShownTrend &shown, const ReportConfigurationSet &stored,
                  ThresholdComparator threshold);

    const std::vector<ReportChannel> &channels() const { return m_channels; } // with data, in tab order
    std::vector<ChosenChannel> chosen() const;
    int count() const;
    ReportConfigurationSet toStored(); // to be saved

    QVariantList tabs() const;
    QVariantList counts() const;

signals:
    void changed();

private:
    const std::shared_ptr<const LoadedTrend> m_trend; // the panels point into it
    std::vector<ReportOptions> m_reports;             // also those that this recording cannot have
    std::vector<ReportChannel> m_channels;
};
