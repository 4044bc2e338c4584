#include "ui/SpokenButton.h"

#include <QAccessibleObject>
#include <QQuickItem>
#include <QQuickWindow>

namespace {

class SpokenButton : public QAccessibleObject, public QAccessibleActionInterface {
public:
    using QAccessibleObject::QAccessibleObject;

    QAccessible::Role role() const override
    {
        return static_cast<QAccessible::Role>(button().property("spokenRole").toInt());
    }
    QString text(QAccessible::Text type) const override;
    QAccessible::State state() const override;
    QRect rect() const override;
    QWindow *window() const override { return button().window(); }

    QAccessibleInterface *parent() const override;
    int childCount() const override { return int(partsWithin(button()).controls.size()); }
    QAccessibleInterface *child(int index) const override
    {
        return partsWithin(button()).controls.value(index);
    }
    int indexOfChild(const QAccessibleInterface *child) const override
    {
        return partsWithin(button()).controls.indexOf(const_cast<QAccessibleInterface *>(child));
    }

    void *interface_cast(QAccessible::InterfaceType type) override
    {
        return type == QAccessible::ActionInterface ? static_cast<QAccessibleActionInterface *>(this)
                                                    : nullptr;
    }
    QStringList actionNames() const override { return {pressAction(), setFocusAction()}; }
    // Screen readers press past the mouse, also what nobody could click.
    void doAction(const QString &action) override
    {
        if (!button().isEnabled() || !button().isVisible())
            return;
        if (action == pressAction())
            QMetaObject::invokeMethod(object(), "press");
        else if (action == setFocusAction())
            button().forceActiveFocus();
    }
    QStringList keyBindingsForAction(const QString &) const override { return {}; }

private:
    struct Parts {
        QStringList texts;
        QList<QAccessibleInterface *> controls; // such as a button in the row of a list
    };
    static Parts partsWithin(const QQuickItem &item);

    QQuickItem &button() const { return *static_cast<QQuickItem *>(object()); }
};

SpokenButton::Parts SpokenButton::partsWithin(const QQuickItem &item)
{
    Parts parts;
    for (const QQuickItem *child : item.childItems()) {
        if (!child->isVisible())
            continue;
        QAccessibleInterface *spoken = QAccessible::queryAccessibleInterface(const_cast<QQuickItem *>(child));
        if (!spoken) {
            const Parts within = partsWithin(*child);
            parts.texts += within.texts;
            parts.controls += within.controls;
        } else if (spoken->role() != QAccessible::StaticText) {
            parts.controls += spoken;
        } else if (const QString text = spoken->text(QAccessible::Name); !text.isEmpty()) {
            parts.texts += text;
        }
    }
    return parts;
}

QString SpokenButton::text(QAccessible::Text type) const
{
    if (type != QAccessible::Name)
        return {};
    const QStringList texts = partsWithin(button()).texts;
    QStringList name;
    for (const char *property : {"toolTipText", "caption"}) { // what "07" stands for
        if (const QString text = button().property(property).toString();
            !text.isEmpty() && !texts.contains(text))
            name += text;
    }
    return (name + texts).join(QStringLiteral(", "));
}

QAccessible::State SpokenButton::state() const
{
    const bool isChosen = button().property("checked").toBool() || button().property("highlighted").toBool();
    QAccessible::State state;
    state.disabled = !button().isEnabled();
    state.invisible = !button().isVisible();
    state.focusable = true;
    state.focused = button().hasActiveFocus();
    state.checkable = role() == QAccessible::RadioButton;
    state.checked = state.checkable && isChosen;
    state.selectable = role() == QAccessible::PageTab || role() == QAccessible::ListItem;
    state.selected = state.selectable && isChosen;
    return state;
}

QRect SpokenButton::rect() const
{
    if (!window()) // its page is only being made
        return {};
    return {window()->mapToGlobal(button().mapToScene({}).toPoint()), button().size().toSize()};
}

QAccessibleInterface *SpokenButton::parent() const
{
    for (QQuickItem *item = button().parentItem(); item; item = item->parentItem()) {
        if (QAccessibleInterface *spoken = QAccessible::queryAccessibleInterface(item))
            return spoken;
    }
    return QAccessible::queryAccessibleInterface(window());
}

} // namespace

QAccessibleInterface *speakButton(const QString &className, QObject *object)
{
    const bool isPushButton =
        className == QLatin1String("QQuickButton") && object->property("spokenRole").isValid();
    return isPushButton ? new SpokenButton(object) : nullptr;
}
