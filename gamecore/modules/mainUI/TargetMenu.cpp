#include "gamecore/modules/mainUI/TargetMenu.h"

#include "gamecore/common/AlertView.h"
#include "gamecore/common/DropDownMenu.h"
#include "gamecore/manager/Dispatcher.h"
#include "proto/map.h"

namespace {
struct Entry {
    const char* name;
    const Event<Somebody>* event;
    const char *before = nullptr, *after = nullptr;  // the question that comes first, around the name
};
constexpr Entry kEntries[] = {
    {"送花", &EventType::OPEN_FLOWER_ACTIVITY_VIEW},
    {"分享魂器", &EventType::OPEN_CLOSE_HORCRUX_SHARE_VIEW},
    {"观察", &EventType::REQUEST_LOOKUP_PLAYER},
    {"私聊", &EventType::REQUEST_PRIVATE_CHAT},
    {"复制人名", &EventType::REQUEST_COPY_NAME},
    {"加为好友", &EventType::REQUEST_ADD_FRIEND},
    {"邀请组队", &EventType::REQUEST_TEAM_INVITE},
    {"申请入队", &EventType::REQUEST_TEAM_APPLY},
    {"交易", &EventType::EXCHANGE_REQUEST_TOS},
    {"添加黑名单", &EventType::REQUEST_ADD_BLACK, "你是否确定要将", "加入黑名单?"},
    {"删除黑名单", &EventType::REQUEST_DELETE_BLACK, "你真的要把", "从我的黑名单列表中移出？"}};
}  // namespace

Owned<Node> TargetMenu::create(const p_map_role& player) {
    const Somebody who{.role_id = player.role_id, .role_name = player.role_name};
    DropDownMenu::Options menu;
    for (const Entry& entry : kEntries) menu.names.emplace_back(entry.name);
    menu.listener = [who](int picked) {
        const Entry& entry = kEntries[picked - 1];
        const auto act = [who, event = entry.event] { Dispatcher::dispatchEvent(*event, who); };
        if (!entry.before) return act();
        ui::createAlertView({.btns = {{}, {.action = act}},
                             .text = entry.before + who.role_name + entry.after,
                             .alertTag = "sureBtn",
                             .silence = AlertView::Silence::Ignore});
    };
    auto view = make<DropDownMenu>(std::move(menu));
    view->setAnchorPoint({0, 1});
    return view;
}
