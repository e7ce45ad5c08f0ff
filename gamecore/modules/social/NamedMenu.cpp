/*
 * Offers four deeds for a player and turns the tapped one into an event, so that the menu calls
 * none of the code that carries them out.
 */
#include "gamecore/modules/social/NamedMenu.h"

#include "gamecore/common/MenuAt.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/social/SocialEvents.h"

void showNamedMenu(const Somebody& who, Vec2 screenPoint) {
    // Static, so the listener can still use it after this function has returned. The entry without
    // an event is the letter, which needs a LetterWindow and not a Somebody.
    static constexpr std::pair<const char*, const Event<Somebody>*> kDeeds[] = {
        {"私聊", &EventType::REQUEST_PRIVATE_CHAT},
        {"查看", &EventType::REQUEST_LOOKUP_PLAYER},
        {"加为好友", &EventType::REQUEST_ADD_FRIEND},
        {"发送邮件", nullptr}};
    DropDownMenu::Options menu;
    for (const auto& [name, event] : kDeeds) menu.names.emplace_back(name);
    // Entries count from 1, so picked is 2 for kDeeds[1]. who is copied because the menu outlives
    // the call.
    menu.listener = [who](int picked) {
        if (const auto* event = kDeeds[picked - 1].second) return Dispatcher::dispatchEvent(*event, who);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAIL_VIEW,
                                  LetterWindow{{.index = LetterWindow::Write}, who.role_name});
    };
    ui::showMenuAt(std::move(menu), screenPoint);
}
