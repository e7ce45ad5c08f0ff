/*
 * Shows the gifts for time spent online: today's time, the wait for the next gift and the rows of
 * rewards. The constructor lays out the nodes, and onEnter connects them to OnlineRewardModel,
 * starts a tick each second and asks the server for the list. tick rewrites the two time lines,
 * while refresh also fills the rows. Claims go to the server as messages, and the rows follow the
 * model.
 */
#include "gamecore/modules/onlineReward/OnlineLibaoView.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/events/RewardRows.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/onlineReward/OnlineRewardModel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

// These numbers go out as op_type, so kList must stay 1 and kClaim 2 for the server to understand
// them.
enum Operation { kList = 1, kClaim };
static OnlineRewardModel& model() { return OnlineRewardModel::getInstance(); }

OnlineLibaoView::OnlineLibaoView(Size room) {
    setContentSize(room);
    constexpr float kHead = 92;
    addChild(ui::newScene("#events/banner_gifts.png", {room.width, kHead}),
             Vec2{room.width / 2, room.height - kHead / 2}, -3);
    // In a room 500 high the banner is centred at 454 and the page is 402 high, which leaves a gap
    // of 6 between them.
    const Size page{room.width, room.height - kHead - 6};
    addChild(ui::newPage(page), Vec2{page.width / 2, page.height / 2}, -3);
    Layout layout("OnlineLibaoView");
    layout.add(this, ui::newLabel("每天在线达到要求，即可领取丰富奖励", {.size = 18, .color = ui::color::plain}),
               "about", {0, 0.5f});
    time_ = layout.add(this, ui::newLabel("", {.size = 26, .color = ui::color::gold, .face = Face::Title}), "time",
                       {0, 0.5f});
    next_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::green}), "next", {1, 0.5f});
    // The claim handler merely sends the goal's id and changes nothing here; the row changes when
    // the model reports new data.
    rows_ = layout.add(this,
                       make<RewardRows>(RewardRows::Options{.size = {page.width - 12, page.height - 12},
                                                            .claim =
                                                                [](const Goal& goal) {
                                                                    ProtoManager::send(m_online_reward_tos{
                                                                        .op_type = kClaim, .reward_id = goal.id});
                                                                },
                                                            .missing = "在线时间不足"}),
                       "rows", {0, 0});
}

void OnlineLibaoView::onEnter() {
    // Connected before the list is requested, so that the answer finds a listener.
    model().online_reward.connect(scope, [this] { refreshSoon(); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    askAnew(scope, [] { ProtoManager::send(m_online_reward_tos{.op_type = kList}); });
    // Shows what the model already holds, without waiting for the answer or the first tick.
    refresh();
}

void OnlineLibaoView::tick() {
    const int64_t t = model().getDailyTime(), left = model().getRemainTime();
    // For 3725 seconds this gives 1时2分5秒: 3725 / 3600 is 1, the remaining 125 / 60 is 2, and 3725
    // % 60 is 5.
    time_->setString("你今天已在线：" + std::to_string(t / 3600) + "时" + std::to_string(t % 3600 / 60) + "分" +
                     std::to_string(t % 60) + "秒");
    // With nothing left to wait for, the line is emptied instead of showing a zero.
    next_->setString(left ? "距下个礼包 " + GameUtil::secondFormatTime(left) : "");
}
void OnlineLibaoView::refresh() {
    tick();
    rows_->show(model().getOnlineRewardList());
}
