/*
 * Keeps the callbacks of open overlays on a stack and tells QML by a signal to show each one. The
 * user's answer comes back through accepted() or rejected(), and answer() takes the newest entry
 * off and runs the callback that fits. Stack and screen must stay in step: one push goes with one
 * signal, and one answer removes one entry. The menu is kept apart and replaced as a whole.
 */
#include "ui/OverlayRequests.h"

void OverlayRequests::showQuestionOverlay(MessageOverlayType::Enum type, const QString &title,
                                          const QString &text, std::function<void()> accepted,
                                          std::function<void()> rejected)
{
    // Stored before the signal, since a slot connected directly could answer at once.
    m_open.push_back({std::move(accepted), std::move(rejected)});
    emit questionOverlayShow(title, text, static_cast<int>(type));
}

void OverlayRequests::showMessageOverlay(MessageOverlayType::Enum type, const QString &title,
                                         const QString &text, std::function<void()> closed)
{
    // A message with a callback gets an empty key and is never dropped, because its callback still
    // has to run. Only the request on top is compared.
    const QString message = closed ? QString() : title + text;
    if (!message.isEmpty() && !m_open.empty() && m_open.back().message == message)
        return; // one lost library fails several reads
    m_open.push_back({std::move(closed), {}, message});
    emit messageOverlayShow(title, text, static_cast<int>(type));
}

void OverlayRequests::showForm(const QString &view, const QVariantMap &properties,
                               std::function<void()> accepted, std::function<void()> rejected)
{
    m_open.push_back({std::move(accepted), std::move(rejected)});
    emit formShow(view, properties);
}

void OverlayRequests::answer(std::function<void()> Request::*action)
{
    if (m_open.empty())
        return;
    // Off the stack first: the action may ask the next question.
    const Request request = std::move(m_open.back());
    m_open.pop_back();
    // An empty callback just closes the overlay.
    if (request.*action)
        (request.*action)();
}

void OverlayRequests::openMenu(double x, double y, std::vector<MenuEntry> entries)
{
    m_menu = std::move(entries);
    QStringList texts;
    for (const MenuEntry &entry : m_menu)
        texts += entry.text;
    emit menuShow(x, y, texts);
}

void OverlayRequests::chooseInMenu(int place)
{
    if (place < 0 || place >= std::ssize(m_menu))
        return;
    // Copied, because openMenu() replaces m_menu and would destroy the function while it runs.
    const std::function<void()> chosen = m_menu[place].chosen; // it may open the next menu
    chosen();
}
