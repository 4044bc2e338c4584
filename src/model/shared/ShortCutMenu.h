// The menus that a right click opens. A screen says which actions apply and learns which one was chosen; the
// window shows the list.
#pragma once

#include "foundation/LabelledEnum.h"
#include "foundation/RoleListModel.h"

#include <functional>

enum class TrendShortCutMenuType { AddingManualEvent = 0 };
template <> struct LabelledEnum<TrendShortCutMenuType> {
    static constexpr LabelledRow<TrendShortCutMenuType> rows[] = {
        {TrendShortCutMenuType::AddingManualEvent, "Add Manual Event"}};
};

struct ShortCutActionItem {
    QString actionDescription;
    std::function<void()> select;
};

class ShortCutMenu : public RoleListModel<ShortCutActionItem> {
    Q_OBJECT

public:
    // `actions` are of one menu, in the order in which they are shown.
    template <Labelled Action>
    ShortCutMenu(const std::vector<Action> &actions,
                 const std::type_identity_t<std::function<void(Action)>> &selected);

public slots:
    void actionSelected(int position);

private:
    static constexpr ListRole<ShortCutActionItem> ROLES[] = {
        {ROW_COUNT_ROLE + 1, "actionDescription",
         [](const ShortCutActionItem &item) { return QVariant(item.actionDescription); }}};
};

template <Labelled Action>
ShortCutMenu::ShortCutMenu(const std::vector<Action> &actions,
                           const std::type_identity_t<std::function<void(Action)>> &selected)
    : RoleListModel(ROLES)
{
    for (const Action action : actions)
        appendRows({{label(action), [=] { selected(action); }}});
}
