/*
 * Keeps the count of foes and the countdown of a trial up to date, once a second. The timer from
 * onEnter() calls countGuard(), which looks for the guard among the cached monsters and passes the
 * result to updateCopyInfo() to be drawn. hasCome_ carries over from tick to tick that he has been
 * seen.
 */
#include "gamecore/modules/gemstone/RealmCopyView.h"

#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/gemstone/GemstoneEvents.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

void RealmCopyView::onEnter() {
    BossBaseView::onEnter();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REALM_COPY_PANEL, kClose);
    TimerManager::every(scope, 1, [this](float) {
        countGuard();
        // Speaks up from 9 seconds down to 1; at 0 or below it is silent.
        if (const int64_t left = MapTime::left(); left > 0 && left < 10)
            NotifyOnScreen::add("境界令副本倒计时：" + std::to_string(left) + "秒");
    });
}

/// He may come a moment after the player.
void RealmCopyView::countGuard() {
    const auto* guard = gameconfig::monsterVO[GameGlobal().map.mapId * 100 + 1];
    if (!guard) return;
    const bool stands = std::ranges::any_of(ElementsManager::getAllMonsterCache(), [guard](const auto& one) {
        return one.second->mdata.typeid_ == guard->typeid_;
    });
    // Once true it stays true, which tells a guard who has fallen from one who is yet to come.
    // Before he is seen the line says 1/1, while he stands 1/1, and when he is gone 0/1.
    hasCome_ |= stands;
    updateCopyInfo({{std::string(guard->displayName), 1, hasCome_ && !stands}});
}

void RealmCopyView::updateCopyInfo(const std::vector<Foes>& all) {
    // The lines are built anew on each call, so the old ones go first, or they would pile up every
    // second.
    if (lines_) lines_->removeSelf();
    lines_ = getLayer()->addChild(ui::newNode({}), {14, kSize.height - kHead - 50});
    for (size_t i = 0; i < all.size(); ++i) {
        const Foes& foes = all[i];
        // Two columns 140 apart and rows 26 apart, filled from left to right: entry 3 lands at x
        // 140, y -26.
        lines_
            ->addChild(make<MultiLabel>(MultiLabel::Parts{{foes.monster_name + ":", ui::color::white},
                                                          {std::to_string(foes.max_num - foes.cur_num) + "/" +
                                                               std::to_string(foes.max_num),
                                                           ui::color::green}},
                                        MultiLabel::Options{.fontSize = 18}),
                       {140 * float(i % 2), -26 * float(i / 2)})
            ->setAnchorPoint({0, 0.5f});
    }
}
