// The marriage's windows, in each of its states.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/marriage/MarriageEvents.h"
#include "gamecore/modules/marriage/MarriageModel.h"
#include "gamecore/modules/marriage/MarriageReceiveProposeView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

using namespace EventType;

static void becomes(MarriageModel::Status status, int children = 0) {
    constexpr int64_t kSpring = 1772000000, kDay = 86400;
    myRole().base.role_name = "沧海一声长笑", myRole().attr.category = 1, myRole().attr.grade = 9,
    myRole().attr.gold = PlayerFacts::getInstance().gold = 60000;
    GameGlobal().isMerge = true;  // else it is too early
    m_marriage_info_toc record{.status = status};
    if (status != MarriageModel::Single) {
        record.role_name = "一笑倾城醉红尘", record.category = 2, record.is_online = true;
        record.propose_stamp = kSpring, record.intimacy = 3620;
    }
    if (status == MarriageModel::Married) record.marriage_stamp = kSpring + 9 * kDay;
    for (int i = 1; i <= children; ++i)
        record.children_list.push_back({.children_id = i,
                                        .children_name = i == 1 ? "欧阳小剑侠" : "小倾城",
                                        .children_sex = i,
                                        .children_level = i == 1 ? 120 : 8});
    if (children) {
        record.cur_battle_id = 1, record.intimacy = 86400;
        for (const auto& [place, type] : {std::pair{901, 20051105}, {902, 20051205}})
            record.children_list[0].children_equips.push_back({.id = place, .typeid_ = type, .loadposition = place});
    }
    MarriageModel::getInstance().setMarriageInfo(record);
}
SHOW_VIEW(MarriageView) {
    becomes(MarriageModel::Married, 2);
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_VIEW, kOpen);
}
SHOW_VIEW(MarriageOfOne) {
    becomes(MarriageModel::Single);
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_VIEW, kOpen);
}
SHOW_VIEW(MarriageOfEngaged) {
    becomes(MarriageModel::Engaged);
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_VIEW, kOpen);
}
SHOW_VIEW(MarriageWithoutChild) {
    becomes(MarriageModel::Married);
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_VIEW, kOpen);
}
SHOW_VIEW(MarriageWithOneChild) {
    becomes(MarriageModel::Married, 1);
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_VIEW, kOpen);
}
SHOW_VIEW(MarriageNPCView) {
    becomes(MarriageModel::Engaged);
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_NPC_VIEW, kOpen);
}
SHOW_VIEW(MarriageNPCOfMarried) {
    becomes(MarriageModel::Married);
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_NPC_VIEW, kOpen);
}
SHOW_VIEW(MarriageFlowerView) {
    becomes(MarriageModel::Engaged);
    for (const auto& [id, type, count] : {std::tuple{901, 20051701, 12}, {902, 20051702, 3}})
        BagModel::getInstance().addGoods({.id = id, .typeid_ = type, .num = count, .bagid = 1, .position = id - 900},
                                         {.quiet = true});
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_FLOWER_VIEW, ItemWindow{{}, 0, 20051702});
}
SHOW_VIEW(MarriageProposeView) {
    becomes(MarriageModel::Single);
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_PROPOSE_VIEW, kOpen);
}
SHOW_VIEW(MarriageProposeSuccView) {
    becomes(MarriageModel::Engaged);
    Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_PROPOSE_SUCC_VIEW, kOpen);
}
SHOW_VIEW(MarriageEnterView) { Dispatcher::dispatchEvent(OPEN_CLOSE_MARRIAGE_ENTER_VIEW, kOpen); }
SHOW_VIEW(MarriageReceiveProposeView) {
    PanelManager::push(make<MarriageReceiveProposeView>(p_proposal{
        .role_name = "一笑倾城醉红尘", .text = "那日城中初见，便再也忘不掉你。可愿与我携手，从此江湖同行？"}));
}
