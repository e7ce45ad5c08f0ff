/*
 * Draws the bearer's present buffs as effect views under this node, one for each effect name. The
 * list given to show is taken as complete: buffs that share an effect are merged, views that still
 * apply are kept, new ones start and the rest are removed. Between two calls a timed action takes
 * a view away.
 */
#include "gamecore/scene/elements/BuffEffects.h"

#include "engine/node/Action.h"
#include "gameconfig/buffTypeEffect.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/ui/ui.h"
#include "proto/p_buff.h"

void BuffEffects::show(const std::vector<p_buff>& buffs) {
    constexpr int kEnd = 1, kOnTheGround = 1, kCalm = 76;
    constexpr float kBright = 0.8f;  // seconds
    struct Look {
        const buffTypeEffectRow* row = nullptr;
        int64_t until = 0;  // the last of those that share it
    };
    std::map<std::string_view, Look> looks;
    const int64_t now = GameGlobal().serverTime;
    for (const p_buff& buff : buffs) {
        const auto* row = gameconfig::buffEffect[buff.buff_id];
        // An end_time of 0 means no end: INT64_MAX outlasts every dated buff of the same effect,
        // and no removal is set for it.
        const int64_t until = buff.end_time ? buff.end_time : INT64_MAX;
        if (!row || row->st5_effectname.size() < 2 || until <= now) continue;
        Look& look = looks[row->st5_effectname];
        if (!look.row || until > look.until) look = {row, until};
    }
    std::map<std::string_view, Ref<>> before = std::exchange(shown_, {});
    for (const auto& [effect, look] : looks) {
        // For a new effect before[effect] adds an empty entry, hence the test of view in the last
        // loop.
        Ref<>& view = shown_[effect] = before[effect];
        if (!view) {
            view = AnimationManager::showEffect(this, {.id = std::string(effect),
                                                       .z = look.row->layer == kOnTheGround ? -1 : 0,
                                                       .blend = look.row->needMode,
                                                       .soft = true});
            // what somebody brings along has begun long ago
            if (isKnown_ && !look.row->sound.empty()) ui::playSound(look.row->sound);
            // seen as it comes; what stays for minutes hides nobody
            view->runAction(action::sequence(action::wait(kBright), action::fadeTo(0.4f, kCalm)));
        }
        // A prolonged buff keeps its view, so the earlier removal has to go first.
        view->stopActionsByTag(kEnd);
        if (look.until < INT64_MAX)
            view->runAction(action::sequence(action::wait(float(look.until - now)), action::removeSelf()), kEnd);
    }
    for (auto& [effect, view] : before)
        if (view && !shown_.contains(effect)) view->removeSelf();
    isKnown_ = true;
}
