// Guilds: so far one can ask to become a member.
#include "gamecore/common/Links.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "proto/family.h"

MODULE(family) {
    constexpr int kApply = 8;
    Dispatcher::addEventListener(EventType::REQUEST_FAMILY_APPLY,
                                 [](int64_t guild) { ProtoManager::send(m_family_request_tos{.family_id = guild}); });
    ProtoManager::addListenServer([](const m_family_request_toc& m) {
        if (m.return_self) NotifyOnScreen::add("申请成功发送");
    });
    Links::provide(Links::Chat, kApply, [](const Links::Values& guild) {
        if (!guild.empty()) Dispatcher::dispatchEvent(EventType::REQUEST_FAMILY_APPLY, guild[0]);
    });
}
