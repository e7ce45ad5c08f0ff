/*
 * Holds one queue, sorted by kind, of what the game wants to show by itself, and lets out one
 * entry at a time. Whatever is asked for goes through add(), which replaces a waiting entry of the
 * same kind and reason and then tries showNext(). That drops what is no longer wanted, shows the
 * first entry whose turn it is, and keeps a half-second timer going while something waits. Blows
 * reach the decision through noticeLife, which notes when he was last hurt.
 */
#include "gamecore/common/tell/Unasked.h"

#include <algorithm>
#include <set>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/drive/Drive.h"
#include "engine/input/Touch.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RoleStatus.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/OfRole.h"

namespace {

constexpr double kRest = 4, kPatience = 20;  // seconds
constexpr double kOpens = 1.5;               // so long a window may wait for its data before it can be seen
constexpr double kPause = 1;                 // so long he has not tapped: nothing comes up under his finger
constexpr const char* kTimer = "unasked";
constexpr int kMuch = 50;  // one part in so many of his life

enum Kind { Soon, Person, Invitation, Window };  // the first ones come first
struct Waiting {
    Kind kind;
    std::string reason;
    Unasked::Show show;
    Unasked::Wanted wanted;
    // Set anew when an entry replaces one of the same reason, so its patience starts again from
    // zero.
    double since = Clock::seconds();
};
struct State {
    int64_t life = 0;
    // Both lie before the clock's start: at second 0 he counts as calm, since 0 > -8 + 4, and a
    // window may come, since 0 >= -1.5 + 1.5.
    double hurtAt = -2 * kRest, shownAt = -kOpens;
    bool isDriven = false;  // with windows that open by themselves
    std::vector<Waiting> waiting;
    std::vector<std::function<bool()>> busy;
};
State& state() { return singleton<State>(); }
struct Opened : std::set<std::string> {};  // reasons

bool isDead() { return myRole().base.status == RoleStatus::kDead; }
bool isCalm() { return !isDead() && Clock::seconds() > state().hurtAt + kRest; }

void noticeLife() {
    const auto& fight = myRole().fight;
    // With a max_hp of 1000 the threshold is 20: falling from 800 to 780 does not count, to 779
    // does. Small losses are not added up, as life follows every change.
    if (fight.hp < state().life - fight.max_hp / kMuch) state().hurtAt = Clock::seconds();
    state().life = fight.hp;
}

/// Where something is at stake, and wherever a great one strikes him.
bool isHardPressed() {
    const auto* beast = dynamic_cast<const Monster*>(ElementsManager::getLockTarget());
    return stake() != Stake::None || Fight::getStriker() || (Fight::isOn() && beast && beast->isBoss());
}
/// What has just fallen for him is picked up first.
bool isAmongLoot() {
    constexpr int kNear = 8;  // tiles
    bool isNear = false;
    ElementsManager::eachElement([&](Element& element) {
        const auto* loot = dynamic_cast<const Drops*>(&element);
        isNear = isNear || (loot && loot->dropInfo.owner == DataGlobal().myId &&
                            ElementsManager::checkPosNearby(loot->dropInfo.tx, loot->dropInfo.ty, kNear));
    });
    return isNear;
}

/// He is in the game, and the picture of the loading screen still lies over it.
bool isBehindCurtain() { return LayerManager().fullLayer->getChildByName("LoadingView"); }

bool isTurnOf(const Waiting& next) {
    if (isBehindCurtain()) return false;
    // nothing lies over the way back to life, however long he takes
    const bool isHeard = isCalm() || (!isDead() && Clock::seconds() >= next.since + kPatience);
    // A blow at second 100 disturbs until just after 104. Under steady blows an entry queued at 90
    // is heard from 110 on, provided he lives. Taps, loot and ordinary windows are not asked about
    // for this kind.
    if (next.kind == Soon) return !PanelManager::isAsked() && !TalkLayer::isOpen() && isHeard;
    if (Touches::rest() < kPause) return false;
    if (isAmongLoot()) return false;
    if (next.kind == Person) return !PanelManager::getTitleRow() && TalkLayer::isPeace() && isHeard && !isHardPressed();
    // Invitations and windows get no patience: isBusy() holds them back through blows however long
    // they have waited.
    return !Unasked::isBusy() && Clock::seconds() >= state().shownAt + kOpens;
}

void showNext() {
    auto& waiting = state().waiting;
    // Asked of every entry at each look, due or not: one that is unwanted for a single look is
    // gone, even if it would be wanted again later.
    std::erase_if(waiting, [](const Waiting& w) { return w.wanted && !w.wanted(); });
    // An earlier entry that must still wait does not stop a later one whose turn has come.
    const auto next = std::ranges::find_if(waiting, isTurnOf);
    if (next != waiting.end()) {
        const Waiting now = std::move(*next);
        waiting.erase(next);
        // Noted when it is shown, not when asked for, so a window dropped while it waited can be
        // asked for again.
        if (now.kind == Window) ofRole<Opened>().insert(now.reason);
        state().shownAt = Clock::seconds();
        now.show();
    }
    if (waiting.empty()) TimerManager::clearTimer(kTimer);
    else if (!TimerManager::hasTimer(kTimer))
        TimerManager::addTimer(
            kTimer, [](float) { showNext(); }, 0.5f);
}

void add(Waiting next) {
    auto& waiting = state().waiting;
    if (!next.reason.empty())
        std::erase_if(waiting, [&](auto& w) { return w.kind == next.kind && w.reason == next.reason; });
    // Behind its own kind: a Person joining Soon, Person, Window lands between Person and Window.
    waiting.insert(std::ranges::upper_bound(waiting, next.kind, {}, &Waiting::kind), std::move(next));
    showNext();
}

}  // namespace

void Unasked::window(const std::string& reason, Show open, Wanted wanted) {
    if ((Drive::isPlaying() && !state().isDriven) || ofRole<Opened>().contains(reason)) return;
    add({Window, reason, std::move(open), std::move(wanted)});
}
void Unasked::invite(const std::string& reason, Show ask, Wanted wanted) {
    add({Invitation, reason, std::move(ask), std::move(wanted)});
}
void Unasked::personAsks(Show ask) { personAsks({}, std::move(ask)); }
void Unasked::personAsks(const std::string& reason, Show ask, Wanted wanted) {
    add({Person, reason, std::move(ask), std::move(wanted)});
}
void Unasked::soon(Show tell) { soon({}, std::move(tell)); }
void Unasked::soon(const std::string& reason, Show tell, Wanted wanted) {
    add({Soon, reason, std::move(tell), std::move(wanted)});
}

// Nothing takes these out again, so what a function captures must live as long as the game.
void Unasked::busyWhile(std::function<bool()> isBusy) { state().busy.push_back(std::move(isBusy)); }
bool Unasked::isBusy() {
    const bool hunts = BattleModule::isAutoFight() && !SceneModule::isSafe();  // in town there is nobody to fight
    return !isCalm() || Fight::isOn() || hunts || GameUtil::isCopyFBMap() || !TalkLayer::isPeace() ||
           PanelManager::getTitleRow() || std::ranges::any_of(state().busy, [](auto& isBusy) { return isBusy(); });
}

MODULE(unasked) {
    Dispatcher::addEventListener(EventType::ROLE_MP_HP_CHANGED, noticeLife);
    Dispatcher::addEventListener(EventType::GAME_NET_DISCONNECT, [] { state().waiting.clear(); });
    Drive::add("unasked", [](Drive::Step&) {
        state().isDriven = true;
        return Drive::Answer::Done;
    });
}
