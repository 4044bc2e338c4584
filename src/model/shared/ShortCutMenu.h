// The menus that a right click opens. A screen says which actions apply and learns which one was chosen; the
// window shows the list.
#pragma once

#include "foundation/LabelledEnum.h"
#include "foundation/RoleListModel.h"

#include <functional>

enum class AllPatientShortCutMenuType { ViewPatient = 0, EditPatient = 1, DeletePatient = 2 };
template <> struct LabelledEnum<AllPatientShortCutMenuType> {
    using enum AllPatientShortCutMenuType;
    static constexpr LabelledRow<AllPatientShortCutMenuType> rows[] = {
        {ViewPatient, "View patient's data"},
        {EditPatient, "Edit patient's info"},
        {DeletePatient, "Delete patient"},
    };
};

enum class SinglePatientShortCutMenuType { AssociateSessionToPatient = 0, UnAssociateSessionFromPatient = 1 };
template <> struct LabelledEnum<SinglePatientShortCutMenuType> {
    using enum SinglePatientShortCutMenuType;
    static constexpr LabelledRow<SinglePatientShortCutMenuType> rows[] = {
        {AssociateSessionToPatient, "Associate to another patient"},
        {UnAssociateSessionFromPatient, "Unassociate from this patient"},
    };
};

enum class ImportsShortCutMenuType { ViewImport = 0, DeleteImport = 1 };
template <> struct LabelledEnum<ImportsShortCutMenuType> {
    using enum ImportsShortCutMenuType;
    static constexpr LabelledRow<ImportsShortCutMenuType> rows[] = {
        {ViewImport, "View import"},
        {DeleteImport, "Delete import"},
    };
};

enum class TrendShortCutMenuType { AddingManualEvent = 0 };
template <> struct LabelledEnum<TrendShortCutMenuType> {
    static constexpr LabelledRow<TrendShortCutMenuType> rows[] = {
        {TrendShortCutMenuType::AddingManualEvent, "Add Manual Event"}};
};

struct ShortCutActionItem {
    QString actionDescription;
    std::function<void()> select;
};

class ShortcutDataListVM : public RoleListModel<ShortCutActionItem> {
    Q_OBJECT

public:
    // `actions` are of one menu, in the order in which they are shown.
    template <Labelled Action>
    ShortcutDataListVM(const std::vector<Action> &actions,
                       const std::type_identity_t<std::function<void(Action)>> &selected);

public slots:
    void actionSelected(int position);

private:
    static constexpr ListRole<ShortCutActionItem> ROLES[] = {
        {ROW_COUNT_ROLE + 1, "actionDescription",
         [](const ShortCutActionItem &item) { return QVariant(item.actionDescription); }}};
};

template <Labelled Action>
ShortcutDataListVM::ShortcutDataListVM(const std::vector<Action> &actions,
                                       const std::type_identity_t<std::function<void(Action)>> &selected)
    : RoleListModel(ROLES)
{
    for (const Action action : actions)
        appendRows({{label(action), [=] { selected(action); }}});
}
