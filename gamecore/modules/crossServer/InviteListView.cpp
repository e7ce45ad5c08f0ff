#include "gamecore/modules/crossServer/InviteListView.h"

#include <algorithm>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/FriendModel.h"
#include "proto/crossteam.h"
#include "proto/family.h"
#include "proto/friend.h"

namespace {

struct Candidate {
    int64_t id;
    std::string name;
    int level, category;
    bool online;
};
std::vector<Candidate> friends() {
    std::vector<Candidate> all;
    for (const auto& f : FriendModel::getInstance().friend_list)
        all.push_back({f.roleid, f.rolename, f.level, f.category, f.is_online});
    return all;
}
std::vector<Candidate> mates() {
    std::vector<Candidate> all;
    for (const auto& m : FamilyModel::getInstance().family_info.members)
        all.push_back({m.role_id, m.role_name, m.role_level, m.category, m.online});
    return all;
}

/// One of the two lists; each shows its own people only.
class Page : public BaseLayer {
public:
    using Table = RankTable<Candidate>;
    Page(Size room, bool isGuild) : BaseLayer({.enabled = false}), isGuild_(isGuild) {
        setContentSize(room);
        table_ = addChild(
            make<Table>(Table::Options{
                .size = {room.width - 12, room.height - 8},
                .columns = {{.title = "名字",
                             .text = [](auto& c) { return c.name; },
                             .icon = [](auto& c) { return RoleModel::getRoleImg(c.category, 2); }},
                            {.title = "等级", .width = 80, .text = [](auto& c) { return std::to_string(c.level); }},
                            {.title = "职业",
                             .width = 80,
                             .text = [](auto& c) -> std::string {
                                 return std::string(GameConstants::categoryName[std::clamp(c.category, 1, 3) - 1]);
                             }},
                            {.title = "",
                             .width = 110,
                             .text = [](auto&) -> std::string { return "邀请"; },
                             .isButton = true}},
                .choose = [](auto& c) { ProtoManager::send(m_cross_4v4_team_invite_tos{.invit_roleid = c.id}); },
                .rowHeight = 56,
                .hasPlaces = false,
                .empty = isGuild ? "没有可以邀请的行会成员" : "没有可以邀请的好友",
                .emptyPicture = "#nothing/people.png"}),
            getBox().center());
        table_->setAnchorPoint({0.5f, 0.5f});
    }
    void onEnter() override {
        if (isGuild_) {
            FamilyModel::getInstance().registerModelChanged(scope, &FamilyModel::family_info,
                                                            [this] { refreshSoon(); });
            if (myRole().base.family_id) askAnew(scope, [] { ProtoManager::send(m_family_self_tos{}); });
        } else {
            FriendModel::getInstance().registerModelChanged(scope, &FriendModel::friend_list,
                                                            [this] { refreshSoon(); });
            askAnew(scope, [] { ProtoManager::send(m_friend_list_tos{}); });
        }
        refresh();
    }

private:
    void refresh() override {
        constexpr int kLevel = 120;
        auto all = isGuild_ ? mates() : friends();
        std::erase_if(all, [](auto& c) { return !c.online || c.level < kLevel || c.id == myRole().base.role_id; });
        table_->setRows(std::move(all));
    }
    const bool isGuild_;
    Table* table_;
};

}  // namespace

InviteListView::InviteListView()
    : UITabBasePanel({.style = 2, .size = {600, 520}, .title = "邀请队友"},
                     {{"好友", [](Size room) { return make<Page>(room, false); }},
                      {"行会", [](Size room) { return make<Page>(room, true); }}}) {}
