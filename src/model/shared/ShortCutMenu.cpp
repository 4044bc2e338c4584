#include "model/shared/ShortCutMenu.h"

void ShortCutMenu::actionSelected(int position)
{
    if (position < 0 || position >= rowCount())
        return;
    const std::function<void()> select = rows()[position].select; // the action may replace this menu
    select();
}
