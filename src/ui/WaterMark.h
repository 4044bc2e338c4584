// Marks a build that is for internal use only: in the window, in the About menu and on every page of a
// report.
#pragma once

#include "ui/ViewEnums.h"

class WaterMark : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool isInternalUseOnly READ isInternalUseOnly NOTIFY typeChanged)

public:
    explicit WaterMark(WaterMarkType::Enum type, QObject *parent = nullptr) : QObject(parent), m_type(type) {}

    WaterMarkType::Enum type() const { return m_type; }
    void setType(WaterMarkType::Enum type)
    {
        m_type = type;
        emit typeChanged();
    }
    bool isInternalUseOnly() const { return m_type == WaterMarkType::InternalUseOnly; }

signals:
    void typeChanged();

private:
    WaterMarkType::Enum m_type;
};
