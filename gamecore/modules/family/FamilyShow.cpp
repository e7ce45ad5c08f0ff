// A guild in its prime, and one that was founded a minute ago.
#include "gameconfig/equipToken.h"
#include "gameconfig/familySkill2.h"
#include "gameconfig/family_mission.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/family/FamilyApplyView.h"
#include "gamecore/modules/family/FamilyDepotModel.h"
#include "gamecore/modules/family/FamilyDonateView.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "gamecore/modules/family/FamilyLaBaView.h"
#include "gamecore/modules/family/FamilyLevelUpView.h"
#include "gamecore/modules/family/FamilyListView.h"
#include "gamecore/modules/family/FamilyMissionView.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/family/FamilyNoticeView.h"
#include "gamecore/modules/family/FamilySample.h"
#include "gamecore/modules/family/FamilySkillView.h"
#include "gamecore/modules/family/FamilyView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static FamilyModel& model() { return FamilyModel::getInstance(); }

// Writes straight into the role and the shared models. With one member the guild is young: level
// 1, no money, no private notice, no applicants, and the function returns before logs, missions
// and skills are made.
void gatherSampleFamily(int title, int members) {
    constexpr const char* kMe = "醉卧沙场君莫笑";
    // Index 0 gets a fixed name and never reaches somebody(); the logs below do ask for it.
    const auto name = [](int i) { return i ? ViewRegistry::somebody(i) : "慕容剑心五六七"; };
    p_family_info info{.family_id = 52,
                       .family_name = "天下第一大行会",
                       .level = members > 1 ? 6 : 1,
                       .money = members > 1 ? 398'765'432 : 0,
                       .cur_members = members,
                       .owner_role_name = title == 1 ? kMe : name(1)};
    if (members > 1) info.private_notice = "今晚八点攻城，所有人带足药水，城门口集合，迟到的请客！";
    const int64_t now = GameGlobal().serverTime;
    // Member 0 is the player. If he does not lead, member 1 does, so a guild of two or more has
    // exactly one leader. The others step down every four: 1 to 3 get title 2, 4 to 7 get 3, 8 to
    // 11 get 4, and 5 from there on. The last login recedes with the cube of i: member 20 was here
    // 8000 * 900 = 7200000 seconds ago, about 83 days.
    for (int i = 0; i < members; ++i)
        info.members.push_back({.role_id = i ? 1000 + i : myRole().base.role_id,
                                .role_name = i ? name(i) : kMe,
                                .role_level = 150 - i,
                                .category = i % 3 + 1,
                                .title = i == 0                 ? title
                                         : i == 1 && title != 1 ? 1
                                                                : std::min(5, 2 + i / 4),
                                .online = i < 12,
                                .last_login_time = now - i * i * i * 900,
                                .family_contribution = 12'345'678 / (i + 1)});
    constexpr const char* kStrangers[] = {"慕容剑心五六七", "醉里挑灯", "竹杖芒鞋", "沧海一粟",
                                          "白衣渡江",       "长街听雪", "南山有鹿"};
    // Applicants have ids from 2000 on, apart from the members, who count from 1000. A young guild
    // runs this loop zero times.
    for (int i = 0; i < (members > 1 ? int(std::size(kStrangers)) : 0); ++i)
        info.request_list.push_back({.role_id = 2000 + i,
                                     .role_name = kStrangers[i],
                                     .level = 100 - i,
                                     .combat_power = 98'765'432 / (i + 1),
                                     .category = i % 3 + 1});
    // Membership is kept in the role as well as in the model, so both are given the same guild id;
    // otherwise they would disagree about where he belongs.
    myRole().base.family_id = info.family_id, myRole().base.family_name = info.family_name;
    myRole().attr.family_contribute = members > 1 ? 1'234'567 : 0;
    model().belongTo(DataGlobal().myId, info.family_id);
    model().updateFamilyInfo(info);
    if (members < 2) return;
    // Times rise with i, from 90000 seconds ago to 3000, so the oldest entry comes first. i % 12
    // picks the type and the arguments together, and the two must stay in step: remainder 3 is
    // type 4 with three numbers, remainder 6 is type 8 with one item id and ronglian set. Thirty
    // entries go through the twelve types two and a half times.
    for (int i = 0; i < 30; ++i)
        model().logs.push_back({.time = now - (30 - i) * 3000,
                                .type = (int[]){1, 2, 3, 4, 5, 7, 8, 9, 10, 11, 20, 21}[i % 12],
                                .role_name = name(i),
                                .args = i % 12 == 3   ? std::vector<int64_t>{1, 3, 1}
                                        : i % 12 == 4 ? std::vector<int64_t>{1, 1'000'000, 1000, 1'000'000}
                                        : i % 12 == 5 || i % 12 == 6 || i % 12 == 7 ? std::vector<int64_t>{1011009}
                                        : i % 12 == 9                               ? std::vector<int64_t>{1261309}
                                                      : std::vector<int64_t>{i % 12 == 8 ? 10 : 1, 9000},
                                .ronglian = i % 12 == 6,
                                .shenhua_level = 0});
    std::vector<p_family_mission> missions;
    // Of nine missions in a row one has status 1, the next status 2, and both have full progress;
    // the rest stand at zero. Index 10 gets 1, index 11 gets 2, index 12 gets 0.
    for (const auto& row : gameconfig::family_mission.rows())
        missions.push_back({.id = row.index,
                            .status = row.index % 9 == 1   ? 1
                                      : row.index % 9 == 2 ? 2
                                                           : 0,
                            .progress = {{row.index % 9 == 1 || row.index % 9 == 2 ? row.num : 0, row.num}}});
    model().setFamilyMissionData(missions);
    model().setFamilyJobRewardData({{1, 1, 1}, {2, 0, 1}, {3, 0, 3}});
    std::vector<p_family_skill> skills;
    // Levels are twice the type, except for type 2, which gets 15. Types from 6 on are not active:
    // type 5 is open at level 10, type 6 closed at level 12.
    for (const int type : gameconfig::familyNewSkill2.keys())
        skills.push_back({type, type == 2 ? 15 : type * 2, type < 6});
    model().setFamilyNewSkillDatas(skills);
}

// The sample is gathered before the event goes out, so the window is built from it and not from
// whatever the models held before.
static void open(int tab, int title = 1, int members = 76) {
    gatherSampleFamily(title, members);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{{.index = tab}});
}
// Deals goods out to the guild's depot and to the player's bag, so that both sides of the depot
// page have something to show.
static void fillDepot() {
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 80}});
    std::vector<p_goods> stored;
    int i = 0;
    for (const auto& row : gameconfig::itemVO.rows()) {
        // The counter rises only for items that have a contribution value, because the left side
        // of the || is tested first. Every ninth of those is taken, which spreads the sample over
        // the table.
        if (row.family_cont <= 0 || ++i % 9) continue;
        const p_goods goods{
            .id = i, .typeid_ = row.typeid_, .num = 1, .name = std::string(row.name), .level = row.levelNeed};
        // Multiples of nine alternate: 9 and 27 go to the depot, 18 and 36 to the bag. The bag
        // stops below 300, which makes at most 16 goods for its 80 cells.
        if (i % 2) stored.push_back(goods);
        else if (i < 300)
            bag.addGoods(
                [&] {
                    auto g = goods;
                    // Goods for the bag have an i divisible by 18, so the positions are 1, 2, 3
                    // and so on, with neither gaps nor doubles.
                    g.bagid = 1, g.position = i / 18;
                    return g;
                }(),
                {.quiet = true});
    }
    FamilyDepotModel::getInstance().setFamilyDepotGrid(stored);
}

SHOW_VIEW(FamilyView) { open(FamilyView::Info); }
SHOW_VIEW(FamilyViewMembers) { open(FamilyView::Members); }
SHOW_VIEW(FamilyViewMissions) { open(FamilyView::Missions); }
// The depot is filled after the window was asked to open, in the order in which an answer to its
// request would come.
SHOW_VIEW(FamilyViewDepot) {
    open(FamilyView::Depot);
    fillDepot();
}
SHOW_VIEW(FamilyViewLog) { open(FamilyView::Log); }
SHOW_VIEW(FamilyViewSkills) { open(FamilyView::Skills); }
SHOW_VIEW(FamilyViewRequests) { open(FamilyView::Requests); }
// A single member with title 1: the player leads a guild in which nobody else is.
SHOW_VIEW(FamilyViewYoung) { open(FamilyView::Info, 1, 1); }
SHOW_VIEW(FamilyViewYoungMissions) { open(FamilyView::Missions, 1, 1); }
SHOW_VIEW(FamilyViewYoungLog) { open(FamilyView::Log, 1, 1); }
SHOW_VIEW(FamilyViewYoungRequests) { open(FamilyView::Requests, 1, 1); }
// With title 5 he is an ordinary member and member 1 leads.
SHOW_VIEW(FamilyViewOfAMember) { open(FamilyView::Members, 5); }

// Without isMember no guild is gathered here. His level is raised to 80 if it is lower, and a
// higher one stays. Six guilds share each level, from 6 down to 2; the first four have 80 members,
// the rest between 20 and 26.
static void showList(bool isMember) {
    if (isMember) gatherSampleFamily(1);
    myRole().attr.level = std::max(80, myRole().attr.level);
    std::vector<p_family_row> rows;
    for (int i = 0; i < 30; ++i)
        rows.push_back({.id = 50 + i,
                        .name = ViewRegistry::someGuild(i),
                        .level = 6 - i / 6,
                        .owner_role_name = ViewRegistry::somebody(i),
                        .cur_members = i < 4 ? 80 : 20 + i % 7});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{kOpen, FamilyWindow::List});
    model().updateFamilyList(1, 2, rows, {false, false, false, false, false, true});
}
SHOW_VIEW(FamilyListView) { showList(false); }
SHOW_VIEW(FamilyListViewOfAMember) { showList(true); }
SHOW_VIEW(FamilyCreateView) {
    showList(false);
    PanelManager::push(make<FamilyCreateView>());
}
// Opens the guild window at the tab first, so that the dialog lies above it. The arguments go on
// to the dialog's constructor.
template <class Dialog, class... Args>
static void push(int tab, Args... args) {
    open(tab);
    PanelManager::push(make<Dialog>(args...));
}
SHOW_VIEW(FamilyLevelUpView) { push<FamilyLevelUpView>(FamilyView::Info); }
SHOW_VIEW(FamilyDonateView) { push<FamilyDonateView>(FamilyView::Info); }
SHOW_VIEW(FamilyExchangeView) { push<FamilyExchangeView>(FamilyView::Depot); }
SHOW_VIEW(FamilyJobRewardView) { push<FamilyJobRewardView>(FamilyView::Missions); }
SHOW_VIEW(FamilyNoticeView) { push<FamilyNoticeView>(FamilyView::Info, FamilyNoticeView::Private); }

static void showToken(int level, int tab) {
    gatherSampleFamily(1);
    // The tab gives the position, 801 or 802 in the pictures below. A category below 1 becomes 1
    // and is written back to the role, so the table is asked for the same category that he has.
    const int position = 800 + tab, category = myRole().attr.category = std::max(1, myRole().attr.category);
    // A level for which the table has no row loads nothing, and the position stays as it was.
    if (const auto* row = gameconfig::equipToken(category, position, level))
        myRole().loadEquip({.id = 9, .typeid_ = row->id, .num = 1, .loadposition = position, .type = position});
    BagModel::getInstance().setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 30}});
    BagModel::getInstance().addGoods({.id = 8, .typeid_ = 23501301, .num = 450, .bagid = 1, .position = 1},
                                     {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_DECREE_VIEW, OpenClose{.index = tab});
}
SHOW_VIEW(FamilyDecree) { showToken(12, 1); }
SHOW_VIEW(FamilyDecreeTop) { showToken(65, 1); }
SHOW_VIEW(FamilyDecreeNone) { showToken(-1, 2); }

SHOW_VIEW(FamilyShopView) {
    gatherSampleFamily(1);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_SHOP_VIEW, kOpen);
    // The three goods replace the stock after the panel was asked to open. The 1234567
    // contribution of the sample is enough for any one of them.
    FamilyDepotModel::getInstance().setModel(
        &FamilyDepotModel::family_shop_goods,
        std::vector<p_fmlshop_item>{{1261309, 10000, 10}, {1261310, 30000, 9}, {1261311, 50000, 1}});
}
// nothing leads to these yet
SHOW_VIEW(FamilyApplyView) { push<FamilyApplyView>(FamilyView::Requests); }
SHOW_VIEW(FamilyApplySettingView) { push<FamilyApplySettingView>(FamilyView::Requests); }
SHOW_VIEW(FamilyLaBaView) { push<FamilyLaBaView>(FamilyView::Info); }
// The player's silver is set before the dialog is built, the skills after it was pushed, so they
// arrive as a change of the model. Types 1 to 5 are open at levels 12, 10, 8, 6 and 4; any further
// type has no record here.
SHOW_VIEW(FamilySkillView) {
    PlayerFacts::getInstance().silver_bind = 36800000;
    push<FamilySkillView>(FamilyView::Info);
    std::map<int, p_family_skill> open;
    for (int type = 1; type < 6; ++type) open[type] = {type, 14 - 2 * type, true};
    model().setModel(&FamilyModel::family_skill, std::move(open));
}
