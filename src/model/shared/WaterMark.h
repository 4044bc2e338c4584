// Marks a build that is for internal use only: in the window, in the About menu and on every page of a
// report.
#pragma once

#include "model/shared/ViewEnums.h"

class WaterMark : public QObject {
    Q_OBJECT
    Q_PROPERTY(int waterMark READ waterMark NOTIFY waterMarkChanged)

public:
    explicit WaterMark(WaterMarkTypeEnum type, QObject *parent = nullptr) : QObject(parent), m_type(type) {}

    WaterMarkTypeEnum waterMarkEnum() const { return m_type; }
    void setWaterMarkEnum(WaterMarkTypeEnum type)
    {
        m_type = type;
        emit waterMarkChanged();
    }
    int waterMark() const { return static_cast<int>(m_type); }

signals:
    void waterMarkChanged();

private:
    WaterMarkTypeEnum m_type;
};
