// 全民福利: one reaches it, all are rewarded.
#include "gamecore/modules/openServerGift/QuanMinFuLiView.h"

#include <algorithm>

#include "gameconfig/quanminfuli.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/RewardRows.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/onlineReward/RewardHall.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

QuanMinFuLiModel& model() { return QuanMinFuLiModel::getInstance(); }
// Asks for the whole list. It is sent on entering the page, at the daily renewal and after each
// successful fetch.
void ask() { ProtoManager::send(m_org_activity_info_tos{}); }

// The required level itself is enough: with 80 required, 79 is too young and 80 is not.
bool isTooYoung(const quanminfuliRow& row) { return myRole().attr.level < row.role_lv_required; }

// The order of the checks matters. A reward already taken stays Taken even when the quota has run
// out since, and a row that is closed or above the player's level is Ahead whatever its count.
// Only then does the quota decide: with a max of 50, 49 fetched is Ready and 50 is Gone.
Goal::State stateOf(const p_org_activity& told, const quanminfuliRow& row) {
    if (told.is_fetched) return Goal::Taken;
    if (!told.is_opened || isTooYoung(row)) return Goal::Ahead;
    return told.fetched_amount < row.max ? Goal::Ready : Goal::Gone;
}

struct Prize {
    IdCount what;
    std::string text;
};
// A row yields one prize, the first amount that is not zero in the order experience, silver, gold.
// Gold is the fallback, so it is returned even if its amount is 0 too. The same amount goes into
// the icon's count and into the text.
Prize prizeOf(const quanminfuliRow& row) {
    constexpr int kExperience = 22800100, kSilver = 21000130, kGold = 21000101;
    if (row.exp) return {{kExperience, row.exp}, GameUtil::expToOther(row.exp) + "经验"};
    if (row.silver) return {{kSilver, row.silver}, GameUtil::expToOther(row.silver) + "金币"};
    return {{kGold, row.gold}, std::to_string(row.gold) + "元宝"};
}

void claim(const Goal& goal) { ProtoManager::send(m_org_activity_fetch_tos{.activity_id = goal.id}); }

}  // namespace

// Uses the same stateOf as the rows of the view, so the red mark and the list agree on what can be
// taken. Entries without a configured row are not counted, just as refresh does not show them.
int QuanMinFuLiModel::countReady() const {
    return int(std::ranges::count_if(quanminfuli.datas, [](const p_org_activity& told) {
        const auto* row = gameconfig::quanminfuli[told.activity_id];
        return row && stateOf(told, *row) == Goal::Ready;
    }));
}

// The banner takes the top 92 and the page the rest less a gap of 6: in a room 600 high the page
// reaches from 0 to 502 and the banner from 508 to 600. Both get order -3 to lie beneath the texts
// and rows.
QuanMinFuLiView::QuanMinFuLiView(Size room) {
    setContentSize(room);
    constexpr float kHead = 92;
    const Size page{room.width, room.height - kHead - 6};
    addChild(ui::newScene("#events/banner_gold.png", {room.width, kHead}),
             Vec2{room.width / 2, room.height - kHead / 2}, -3);
    addChild(ui::newPage(page), Vec2{page.width / 2, page.height / 2}, -3);
    Layout layout("QuanMinFuLiView");
    layout.add(this, ui::newCaption("一人达标，全服有礼", 28), "caption", {0, 0.5f});
    highest_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::green}), "highest", {0, 0.5f});
    rows_ = layout.add(this,
                       make<RewardRows>(RewardRows::Options{.size = {page.width - 12, page.height - 12},
                                                            .claim = claim,
                                                            .missing = "全服VIP等级尚未达到",
                                                            .nothing = "全民福利尚未开启",
                                                            .sorted = false}),
                       "rows", {0, 0});
}

// What the model already holds is shown at once; the answer to ask changes quanminfuli later and
// brings a second refresh.
void QuanMinFuLiView::onEnter() {
    model().registerModelChanged(scope, &QuanMinFuLiModel::quanminfuli, [this] { refreshSoon(); });
    askAnew(scope, ask);
    refresh();
}

// Rebuilds the whole list from the model, with nothing kept from the list before. An empty answer
// also clears the line about the highest level, as its number would mean nothing then.
void QuanMinFuLiView::refresh() {
    const auto& told = model().quanminfuli;
    highest_->setString(told.datas.empty() ? "" : "目前VIP最高等级：VIP" + std::to_string(told.max_vip_lv));
    std::vector<Goal> goals;
    for (const auto& entry : told.datas) {
        const auto* row = gameconfig::quanminfuli[entry.activity_id];
        // An activity the configuration does not know has neither texts nor a prize, so it is
        // passed over.
        if (!row) continue;
        const Prize prize = prizeOf(*row);
        const std::string level = std::to_string(row->role_lv_required) + "级";
        // A player below the level gets the level as the reason in missing, and why stays empty;
        // for the others it is the reverse. So a row does not give two reasons at once.
        goals.push_back(
            {.id = entry.activity_id,
             .text = HtmlUtil::font("VIP" + std::to_string(row->vipLevel), ui::color::gold, 24) +
                     (isTooYoung(*row) ? HtmlUtil::font("（" + level + "可领取）", ui::color::red, 18) : "") +
                     "<br/>已领取：" + std::to_string(entry.fetched_amount) + "/" + std::to_string(row->max) + "<br/>" +
                     HtmlUtil::font(prize.text, ui::color::gold, 20),
             .rewards = std::vector<IdCount>{prize.what},
             .missing = isTooYoung(*row) ? "需要达到" + level + "才能领取！" : "",
             .why = isTooYoung(*row) ? "" : "全服尚无VIP" + std::to_string(row->vipLevel),
             .state = stateOf(entry, *row)});
    }
    // RewardRows is told not to sort, so the order is fixed here by id: 103, 101, 102 become 101,
    // 102, 103.
    std::ranges::sort(goals, {}, &Goal::id);
    rows_->show(std::move(goals));
}

MODULE(quanMinFuLi) {
    // The mark depends on whether anything is ready, not on how much: one reward and three both
    // give "N".
    RewardHall::provide(RewardHall::Welfare, {.label = "全民福利",
                                              .make = [](Size room) { return make<QuanMinFuLiView>(room); },
                                              .notice = [] { return RedMark(model().countReady() ? "N" : ""); }});
    renewDaily(ask);
    // The model is set before the hall hears of the change, so that countReady works on the new
    // list when the mark is read again.
    ProtoManager::addListenServer([](const m_org_activity_info_toc& m) {
        model().setModel(&QuanMinFuLiModel::quanminfuli, m, true);
        RewardHall::changed();
    });
    // The reply's content is not used. Asking again brings the new state and count, and the
    // listener above then renews the mark.
    ProtoManager::addListenServer([](const m_org_activity_fetch_toc&) {
        NotifyOnScreen::add("领取奖励成功！");
        ask();
    });
}

// The ids stand out of order on purpose of the sort in refresh, and 102 has both flags set, so it
// shows as Taken.
SHOW_VIEW(QuanMinFuLiView) {
    myRole().attr.level = 80;
    model().quanminfuli = {.datas = {{103, false, false, 0}, {101, true, false, 34}, {102, true, true, 12}},
                           .max_vip_lv = 9};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW,
                              OpenOnlineReward{{.index = RewardHall::Welfare}});
}
