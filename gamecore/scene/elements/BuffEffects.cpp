#include "gamecore/scene/elements/BuffEffects.h"

#include "engine/node/Action.h"
#include "gameconfig/buffTypeEffect.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "proto/p_buff.h"

void BuffEffects::show(const std::vector<p_buff>& buffs) {
    constexpr int kEnd = 1, kOnTheGround = 1, kCalm = 76;
    constexpr float kBright = 0.8f;  // seconds
    std::map<std::string_view, Ref<>> before = std::exchange(shown_, {});
    for (const p_buff& buff : buffs) {
        const auto* row = gameconfig::buffEffect[buff.buff_id];
        const int64_t left = buff.end_time - GameGlobal().serverTime;
        if (!row || row->st5_effectname.size() < 2 || (buff.end_time && left <= 0)) continue;
        Ref<>& view = shown_[row->st5_effectname] = before[row->st5_effectname];
        if (!view) {
            view = AnimationManager::showEffect(this, {.id = std::string(row->st5_effectname),
                                                       .z = row->layer == kOnTheGround ? -1 : 0,
                                                       .blend = row->needMode,
                                                       .soft = true});
            // seen as it comes; what stays for minutes hides nobody
            view->runAction(action::sequence(action::wait(kBright), action::fadeTo(0.4f, kCalm)));
        }
        view->stopActionsByTag(kEnd);
        if (buff.end_time) view->runAction(action::sequence(action::wait(float(left)), action::removeSelf()), kEnd);
    }
    for (auto& [effect, view] : before)
        if (view && !shown_.contains(effect)) view->removeSelf();
}
