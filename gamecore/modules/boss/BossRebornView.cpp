/*
 * Builds the dialog for a dead player and counts down to the safe revival. Button taps and the
 * expired countdown all end in choose, which sends a request only while the player is still dead
 * and otherwise closes the view. Sending does not close anything: the dialog stays until
 * REBORTH_SUCCESS arrives, so a lost answer leaves the player able to ask again. Timers and the
 * listener hang on the view's scope.
 */
#include "gamecore/modules/boss/BossRebornView.h"

#include "gameconfig/mapClientVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr Size kSize{465, 455};
// kNoChoice and kWaitsOnly are map ids: on the first the part with the choices is not built at
// all, on the second the buttons exist but are hidden and disabled.
constexpr int kWait = 20, kOnlySafe = 2, kNoChoice = 900001, kWaitsOnly = 300009, kFreeFromVip = 5;
}  // namespace

BossRebornView::BossRebornView() : whole_(kWait) {
    constexpr float kChoices = 165;  // as high as the buttons need
    const bool hasChoice = GameGlobal().map.mapId != kNoChoice;
    // Without choices the panel is 455 - 165 = 290 high and its middle lies at 455 - 145 = 310. It
    // then spans 165 to 455, so the upper edge, and all that the layout places there, stays where
    // it is with choices.
    const Size size{kSize.width, kSize.height - (hasChoice ? 0 : kChoices)};
    const Vec2 middle{size.width / 2, kSize.height - size.height / 2};
    setAnchorPoint({0.5f, middle.y / kSize.height});
    setContentSize(kSize);
    // The map's own waiting time replaces the 20 seconds if its row exists. left_ is set after
    // this, or the first countdown would start from the wrong number.
    if (const auto* map = hasChoice ? nullptr : gameconfig::mapClientVO[kNoChoice]) whole_ = map->relivetime;
    left_ = whole_;
    addChild(make<ScreenCover>(), -2);
    addChild(ui::new9Spr("#common/panel2_1.png", size), middle, -1);
    Layout layout("BossRebornView");
    layout.add(this, ui::newSpr("#reborn/tips.png"), "title");
    layout.add(this, ui::newSpr("#reborn/bgreborth.png"), "bg");
    bar_ = layout.add(this, make<ProgressBar>(ProgressBar::Options{.size = {380, 34}, .percent = 100}), "progressSpr");
    count_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::white, .stroke = 2}), "sceondeLbl", 1);
    count_->setString(std::to_string(left_) + "s后安全复活");
    if (hasChoice) addChoices();
}

void BossRebornView::addChoices() {
    using Reborn = BossModel::Reborn;
    Layout layout("BossRebornView");
    const BossModel& model = BossModel::getInstance();
    const bool onlySafe = model.nReliveType == kOnlySafe;
    const int free = model.m_reborn_free_times;
    UIButton* safe = layout.add(this, ui::newBlueButton("安全复活"), "safeBtn", {0.5f, 0.5f});
    safe->onClick([this] { choose(Reborn::Safe); });
    const bool waits = GameGlobal().map.mapId == kWaitsOnly;
    safe->setVisibleEnable(!waits);
    std::string tip = "<font color='#6ccb5c'>当前地图不可原地复活，安全复活再战斗！</font>";
    if (onlySafe) {
        safe->setPosition(layout.at("safeBtnAlone"));  // no price below it
    } else {
        UIButton* spot = layout.add(this, ui::newRedButton("原地复活"), "spotBtn", {0.5f, 0.5f});
        spot->setVisibleEnable(!waits);
        spot->setCoolingTime(1);  // a second tap before the answer
        // The number of free revivals is copied when the dialog is built, so it is that of the
        // death which opened it. With one left the tap sends at once; with none it only opens the
        // question.
        spot->onClick([this, free] {
            if (free > 0) return choose(Reborn::OnTheSpot);
            question_ = ui::createAlertView(
                {.btns = {{},
                          {.action =
                               [self = Ref<BossRebornView>(this)] {
                                   // The question is a separate node and holds the view by a Ref,
                                   // hence the check before the call.
                                   if (self) self->choose(Reborn::OnTheSpot);
                               }}},
                 .text = "是否确认消耗<font color='#ff7562'>100元宝</font>（优先绑定元宝）原地复活？",
                 .alertTag = "reborntag",
                 .silence = AlertView::Silence::Offer});
        });
        const MultiLabel::Options price{.fontSize = 20, .color = ui::color::gold, .stroke = 1};
        if (free > 0) {
            layout.add(this, make<MultiLabel>(MultiLabel::Parts{{"免费", ui::color::green}}, price), "diamondsLbl",
                       {0.5f, 0.5f});
        } else {
            layout.add(this, make<MultiLabel>(MultiLabel::Parts{{"100"}, {.picture = "#common/gold.png"}}, price),
                       "diamondsLbl", {0.5f, 0.5f});
            layout.add(this, ui::newLabel("(优先绑定元宝)", {.size = 16, .color = ui::color::gold, .stroke = 1}),
                       "payNote");
        }
        // VIP level 5 with none left reads that 0 remain, and level 0 with one left reads 1. Only
        // somebody below level 5 with none left gets the link to become VIP.
        tip = myRole().attr.super_vip_level >= kFreeFromVip || free > 0
                  ? "<font color='#23e342'>今日剩余" + std::to_string(free) + "次免费复活</font>"
                  : "<font color='#23e342'>VIP5每日赠送5次免费复活次数：</font><a "
                    "href='event:vip'><u>（成为VIP）</u></a>";
    }
    layout.add(this,
               std::make_unique<HtmlLabel>(tip, HtmlLabel::Options{.fontSize = 20, .centered = true},
                                           [](const std::string&, Vec2) { openVip(); }),
               "tipLabel", {0.5f, 0.5f});
}

/// One sees the hero fall before it comes; it counts already, and nothing else opens in its place.
void BossRebornView::waitForTheFall() {
    constexpr float kFalls = 1.8f;
    constexpr int kUnseen = 1;
    setOpacity(kUnseen);
    Node* guard = addChild(make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 0}}), 9);
    TimerManager::after(scope, kFalls, [this, guard] {
        guard->removeSelf();
        setOpacity(255);
        ui::popIn(*this);
    });
}

void BossRebornView::onEnter() {
    // A missing player object counts as not falling, so the dialog pops in at once. The countdown
    // below starts in both cases, and the 1.8 seconds of the fall are part of the waiting time.
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (me && me->isDead) waitForTheFall();
    else ui::popIn(*this);
    Dispatcher::addEventListener(scope, EventType::REBORTH_SUCCESS,
                                 [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, kClose); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
}

/// Whoever is back needs not pay for it.
void BossRebornView::onExit() {
    if (question_) question_->removeSelf();
}

/// Whoever came back by other means needs no dialog.
void BossRebornView::choose(BossModel::Reborn how) {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    // Both the buttons and tick come through here, so a revival that happened in the meantime is
    // never asked for twice. Without a player object the view closes too.
    if (me && me->isDead) BossModel::toReborn(how);
    else Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, kClose);
}

void BossRebornView::tick() {
    // From 20 the label reaches 0 on the twentieth tick, and the request leaves on the one after
    // it, at 21 seconds. The reset comes first, so that no member is touched after choose, which
    // may close the view.
    if (left_ < 1) {
        left_ = whole_;  // asks again when the answer was lost or no
        return choose(BossModel::Reborn::Safe);
    }
    --left_;
    count_->setString(std::to_string(left_) + "s后安全复活");
    // With 15 of 20 seconds left the bar stands at 75. The lower bound of 1 keeps a waiting time
    // of 0 from dividing by zero.
    bar_->setPercentage(float(left_) * 100 / float(std::max(whole_, 1)));
}
