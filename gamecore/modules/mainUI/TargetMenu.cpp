#include "gamecore/modules/mainUI/TargetMenu.h"

#include "engine/base/Singleton.h"
#include "gamecore/common/DropDownMenu.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/social/FriendModel.h"
#include "proto/map.h"

namespace {
struct Usual {
    const char* name;
    const Event<Somebody>* event;
    const char *before = nullptr, *after = nullptr;  // the question that comes first, around the name
};
constexpr Usual kUsual[] = {{"送花", &EventType::OPEN_FLOWER_ACTIVITY_VIEW},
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

std::vector<TargetMenu::Entry>& provided() { return singleton<std::vector<TargetMenu::Entry>>(); }

void choose(const Usual& entry, const Somebody& who) {
    // the same request ends a friendship
    const bool isBlocked = FriendModel::getInstance().has(FriendModel::BLACK, who.role_id);
    if (entry.event == &EventType::REQUEST_DELETE_BLACK && !isBlocked)
        return NotifyOnScreen::add(HtmlUtil::plain(who.role_name) + "不在您的黑名单列表中");
    const auto act = [who, event = entry.event] { TargetMenu::tell(*event, who); };
    if (!entry.before) return act();
    ui::createAlertView({.btns = {{}, {.action = act}},
                         .text = entry.before + HtmlUtil::plain(who.role_name) + entry.after,
                         .alertTag = "sureBtn",
                         .silence = AlertView::Silence::Ignore});
}
}  // namespace

void TargetMenu::provide(Entry entry) { provided().push_back(std::move(entry)); }
void TargetMenu::tell(const Event<Somebody>& event, const Somebody& who) {
    if (Dispatcher::hasListener(event.name)) Dispatcher::dispatchEvent(event, who);
    else NotifyOnScreen::add("系统尚未开放");
}

Owned<Node> TargetMenu::create(const p_map_role& player) {
    const Somebody who{.role_id = player.role_id, .role_name = player.role_name};
    DropDownMenu::Options menu{.title = player.role_name};
    std::vector<std::function<void(const Somebody&)>> acts;
    const auto add = [&](const std::string& name, std::function<void(const Somebody&)> act) {
        menu.names.push_back(name);
        acts.push_back(std::move(act));
    };
    for (const Usual& entry : kUsual) add(entry.name, [&entry](const Somebody& who) { choose(entry, who); });
    for (const Entry& entry : provided())
        if (entry.isOpen()) add(entry.name, entry.act);
    menu.listener = [who, acts = std::move(acts)](int picked) { acts[size_t(picked) - 1](who); };
    auto view = make<DropDownMenu>(std::move(menu));
    view->setAnchorPoint({0, 1});
    return view;
}
