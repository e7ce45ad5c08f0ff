/*
 * Builds the panels that end a fight: a shared base with the outcome, a countdown and one way out,
 * and on it a panel for a won stage and one for a defeat. The countdown, the exit buttons and the
 * close handler all go through leave(), which asks to be taken off the map if he still stands in
 * an instance, and then closes. goOn() is the exception: it may ask for the next stage and closes
 * without asking to leave. The base constructor runs first, so the derived ones add to a layout
 * that already holds the clock.
 */
#include "gamecore/modules/hallOfFame/HallOfFameFinishView.h"

#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/DefeatAdvice.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/hallOfFame/HallOfFameModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"

static constexpr Size kSize{560, 440};

FightResultView::FightResultView(bool won) : BasePanel({.style = 4, .size = kSize, .needCloseBtn = false}) {
    constexpr int kStay = 30;  // seconds
    PanelManager::standsInTheMiddle(*this);
    addChild(make<ScreenCover>(), -20);
    ui::addOutcome(*this, won);
    Label* clock = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::green}), "clock");
    // Below ten a zero is put in front, so 9 reads "09s" and 12 reads "12s". At zero the callback
    // itself calls leave(), as a tap on the exit would.
    ui::createCountDown(*clock, kStay, [this](Label& label, int seconds) {
        label.setString((seconds < 10 ? "倒计时：0" : "倒计时：") + std::to_string(seconds) + "s");
        if (seconds <= 0) leave();
    });
}

/// What is told late finds him outside: then there is nothing to leave.
void FightResultView::leave() {
    // The map is looked at when he leaves, not when the panel opens, since he may have been moved
    // in the meantime. The panel closes in both cases.
    if (GameUtil::isCopyFBMap()) WaysOut::leave();
    close();
}

HallOfFameFinishView::HallOfFameFinishView(const FameVictory& victory) : FightResultView(true), result_(victory.data) {
    // The row is null for a stage that the table doesn't hold; then the boss stays nameless and
    // the reward is left out.
    const auto* stage = gameconfig::hallOfFameVO[result_.mission_id];
    const std::string boss = stage ? GameUtil::getMonsterName(stage->mid[myRole().attr.category]) : "";
    // Status 1 alone brings the reward part. The check of stage belongs here, because the branch
    // below reads the reward from it.
    const bool isFirst = result_.status == 1 && stage;
    const auto line = [&](const MultiLabel::Parts& parts, const char* place) {
        layout_.add(this, make<MultiLabel>(parts, MultiLabel::Options{.fontSize = 22, .color = ui::color::plain}),
                    place, {0.5f, 0.5f});
    };
    line({{"恭喜你成功击杀:"}, {boss, ui::color::yellow}}, "boss");
    if (isFirst) {
        layout_.add(this, ui::newCaption("首胜奖励:", 24), "rewardName");
        const std::vector<p_goods> goods{{.typeid_ = stage->reward1, .num = stage->num1, .bind = true}};
        layout_.add(this, make<RewardRow>(goods, RewardRow::Options{.width = 400, .centered = true}), "reward");
        layout_.add(this,
                    ui::newLabel(GameUtil::getItemName(stage->reward1) + "*" + std::to_string(stage->num1),
                                 {.size = 18, .color = ui::color::green}),
                    "rewardItem");
    } else {
        layout_.add(this, ui::newCaption("顺利通关", 38), "again");
    }
    line({{"本次耗时:"}, {std::to_string(result_.time), ui::color::gold, isFirst ? 30.f : 44.f}, {"秒"}},
         isFirst ? "time" : "timeAgain");
    layout_.add(this, ui::newCommonButton("离 开"), "exitBtn")->onClick([this] { leave(); });
    layout_.add(this, ui::newGreenButton("下一关"), "nextBtn")->onClick([this] { goOn(); });
}

/// A refused entry leaves him where he is, with the panel and its way out.
void HallOfFameFinishView::goOn() {
    // The next stage goes by place, not by adding one to the id: after 102 comes 201. The null
    // check has to precede the level check, which reads the row.
    const auto* next = HallOfFameModel::next(result_.mission_id);
    if (!next) NotifyOnScreen::add("你已通过最后一关");
    else if (myRole().attr.level < next->level) NotifyOnScreen::add("等级不足");
    else ProtoManager::send(m_halloffame_fb_enter_tos{.mission_id = next->id});
    // This is close() and not leave(): a request to quit would take him off the map while he asks
    // for the next stage.
    close();
}

HallOfFameFailView::HallOfFameFailView(const Defeat& defeat) : FightResultView(false) {
    layout_.add(this, ui::newLabel("胜败乃兵家常事,少侠可以从头来过", {.size = 22, .color = ui::color::def}), "words");
    layout_.add(this, ui::newLabel("可以通过以下方式提升实力:", {.size = 20, .color = ui::color::lightBlue}), "hint");
    // Following a piece of advice also calls leave(), so he is out of the instance when the window
    // it names opens.
    layout_.add(this, ui::newDefeatAdvice(defeat.advice, [this] { leave(); }), "advice");
    layout_.add(this, ui::newRedButton("我会回来的", {180, 56}), "backBtn")->onClick([this] { leave(); });
}
