#include "gamecore/common/AskOnce.h"

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"

namespace {
struct Refusals {
    double lastAt = -1e9;
};
}  // namespace

void AskOnce::refused() { singleton<Refusals>().lastAt = Clock::seconds(); }

bool AskOnce::may() {
    constexpr double kPatience = 3;
    if (askedAt_ > singleton<Refusals>().lastAt && Clock::seconds() - askedAt_ < kPatience) return false;
    askedAt_ = Clock::seconds();
    return true;
}

void finishAtOnce(int gold, const std::string& what, const std::string& alertTag, std::function<void()> finish) {
    if (DataGlobal().month_vip) return finish();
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
