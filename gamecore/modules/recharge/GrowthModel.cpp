// 成长基金: gold that comes back with each level.
#include "gamecore/modules/recharge/GrowthModel.h"

#include <algorithm>

#include "gameconfig/growth_fund.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleModel.h"

// Replaces all states of one purchase, so steps missing from the new list are forgotten. Types
// other than the two known ones are ignored. An empty list still leaves an entry, and getFundInfo
// then returns an empty map, not null.
void GrowthModel::setFundInfo(const m_growth_fund_info_toc& info) {
    if (info.type != Investment && info.type != Fund) return;
    Steps& steps = fundInfo[info.type][info.gold_id];
    steps.clear();
    for (const p_growth_fund& step : info.list) steps[step.cfg_id] = step.state;
    modelChanged(&GrowthModel::fundInfo);
    HudEntries::noticeChanged("recharge");
}

void GrowthModel::belongTo(int64_t role) {
    // The exchange stores the new role and returns the old one, so the same role entering again
    // keeps its states.
    if (std::exchange(whose_, role) != role) fundInfo.clear();
}

// Looks up with find, so asking creates no entries. The pointer leads into the map itself:
// setFundInfo refills the same Steps in place, but belongTo may clear them, so it should not be
// kept.
const GrowthModel::Steps* GrowthModel::getFundInfo(int type, int purchase) const {
    const auto known = fundInfo.find(type);
    if (known == fundInfo.end()) return nullptr;
    const auto steps = known->second.find(purchase);
    return steps == known->second.end() ? nullptr : &steps->second;
}

// The purchase is the first row of its type, marked by num 0. If the type has no rows, or its
// first row has another num, there is nothing to buy and the result is null.
const growth_fundRow* GrowthModel::getPurchase(int type) {
    const auto& steps = gameconfig::growth_fund2[type];
    return steps.empty() || steps.front()->num != 0 ? nullptr : steps.front();
}

// Looks through every purchase known for the type, and one step in state 1 is enough. A type the
// server has not told about gives false.
bool GrowthModel::isNotice(int type) const {
    constexpr int kReady = 1;
    const auto known = fundInfo.find(type);
    return known != fundInfo.end() && std::ranges::any_of(known->second, [](const auto& purchase) {
               return std::ranges::any_of(purchase.second, [](const auto& step) { return step.second == kReady; });
           });
}

static void growth_fund_invest(const m_growth_fund_invest_toc& m) {
    NotifyOnScreen::add(m.type == GrowthModel::Investment ? "恭喜您成功投资！大量绑定元宝每日领！"
                                                          : "恭喜您成功购买成长基金！");
}
static void growth_fund_fetch(const m_growth_fund_fetch_toc& m) {
    const auto* step = gameconfig::growth_fund[m.cfg_id];
    // Without a row for the step the message still appears, only without the amount.
    NotifyOnScreen::add((m.type == GrowthModel::Investment ? "成功领取投资返利" : "成功领取成长红利") +
                        (step ? std::to_string(step->return_gold) : "") + "元宝");
}

MODULE(recharge) {
    constexpr float kAfterEntering = 4;
    HudEntries::provide("recharge", {.notice = [] { return GrowthModel::getInstance().isNotice(); }});
    ProtoManager::addListenServer([](const m_growth_fund_info_toc& m) { GrowthModel::getInstance().setFundInfo(m); });
    ProtoManager::addListenServer(growth_fund_invest);
    ProtoManager::addListenServer(growth_fund_fetch);
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        // The states of another role go at once, before the delayed requests leave, so the answers
        // to them are not wiped.
        GrowthModel::getInstance().belongTo(myRole().base.role_id);
        TimerManager::addTimeOut(
            [](float) {
                // The type doubles as gold_id here, giving the pairs 1, 1 and 2, 2. FundPage looks
                // under the gold_id of the purchase row, so it finds these answers only where the
                // two agree.
                for (const int type : {GrowthModel::Investment, GrowthModel::Fund})
                    ProtoManager::send(m_growth_fund_info_tos{.type = type, .gold_id = type});
            },
            kAfterEntering);
    });
}
