/*
 * Keeps a request from being sent twice, and lets a player pay gold to finish work at once.
 */
#include "gamecore/common/AskOnce.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"

bool AskOnce::may() {
    if (Awaited::isOpen(asked_)) return false;
    asked_ = Awaited::ask();
    return true;
}

void finishAtOnce(int gold, const std::string& what, const std::string& alertTag, std::function<void()> finish) {
    if (DataGlobal().month_vip) return finish();
    // Runs without a dialog, too, when that is silenced for today, so the gold is counted here and
    // not before asking: 30 and 20 bound are enough for 50, not for 51.
    const auto pay = [gold, finish = std::move(finish)] {
        const PlayerFacts& player = PlayerFacts::getInstance();
        if (player.gold + player.gold_bind < gold) NotifyOnScreen::add("元宝不足。");
        else finish();
    };
    ui::createAlertView({.btns = {{}, {"", pay}},
                         .text = "是否消耗" + std::to_string(gold) + "元宝" + what + "？（优先消耗绑定元宝）",
                         .alertTag = alertTag,
                         .silence = AlertView::Silence::Offer});
}
