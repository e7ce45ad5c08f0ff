// 提醒: what a player is told once a day.
#include <map>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/files/Settings.h"
#include "gameconfig/remind.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/remind/RemindView.h"
#include "gamecore/modules/remind/Reminders.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/util/VisibleRect.h"

namespace {

constexpr float kFirstLook = 5;  // seconds after entering: so much comes with the first lists
constexpr int kSilence = 600;
// Windows where the growing itself is done. While one is open no reminder appears, and one already
// shown goes.
constexpr std::string_view kWhereOneGrows[] = {"RolePanel", "GodStonePanel", "ForgeBaseView", "CollegeView"};

struct State {
    std::map<int, Reminders::Kind> kinds;
    std::map<int, int> read;  // kind → what stood for it then
    bool isAwake = false;
    Ref<RemindView> shown;
    // `kinds` stays, because the features provide them once when they start; what was read and the
    // waking belong to one stay in the game.
    void forget() { read.clear(), isAwake = false; }
};
State& state() { return ofRole<State>(); }

// Role 7 and kind 124 give "7dontShowRemind124", so each role on a device has its own silence for
// each kind. RemindTest writes the same key by hand.
std::string keyOf(int kind) { return std::to_string(myRole().base.role_id) + "dontShowRemind" + std::to_string(kind); }

bool isGrowing() {
    return std::any_of(std::begin(kWhereOneGrows), std::end(kWhereOneGrows),
                       [](std::string_view view) { return PanelManager::isViewExist(view); });
}
// An invitation may be carried out later than it was made, so the windows and the silence are
// looked at here and not in changed(). The item is asked for now, too.
void show(int kind, const Reminders::Kind& how) {
    if (isGrowing() || Reminders::isSilent(kind)) return;
    Node* layer = LayerManager().topLayer;
    state().shown = layer->addChild(make<RemindView>(kind, how.typeId(), how.open),
                                    layer->fromScreen({VisibleRect::panelRight(), Screen::size().height * 0.42f}),
                                    PanelManager::getNextOrder());
}

}  // namespace

void Reminders::provide(int kind, Kind how) { state().kinds[kind] = std::move(how); }

// Either takes the reminder away or invites it, by what can() says at this moment. Before the
// waking, for a kind nobody provided or at a level outside the row's range, it does nothing at
// all.
void Reminders::changed(int kind) {
    const auto it = state().kinds.find(kind);
    const auto* row = gameconfig::remind[kind];
    const int level = myRole().attr.level;
    if (!state().isAwake || it == state().kinds.end() || !row || level < row->min_level || level > row->max_level)
        return;
    const bool isShown = state().shown && state().shown->getKind() == kind;
    if (!it->second.can()) {
        // Once it can't grow, the old reading no longer counts: the next time it can, he is told
        // again.
        state().read.erase(kind);
        if (isShown) state().shown->removeSelf();
    } else if (!isShown) {
        const auto known = state().read.find(kind);
        // Read at item 1240001, it stays quiet while typeId() says 1240001 and invites again at
        // 1240002.
        if (known == state().read.end() || known->second != it->second.typeId())
            Unasked::invite(
                "remind" + std::to_string(kind), [kind, &how = it->second] { show(kind, how); }, it->second.can);
    }
}

void Reminders::read(int kind) {
    if (const auto it = state().kinds.find(kind); it != state().kinds.end()) state().read[kind] = it->second.typeId();
}

void Reminders::silence(int kind) {
    Settings::setInt(keyOf(kind), int(Clock::unixTime()));
    // Written out at once, so that the silence also holds after a restart.
    Settings::flush();
}
bool Reminders::isSilent(int kind) {
    const int since = Settings::getInt(keyOf(kind)), now = int(Clock::unixTime());
    // 0 means that no silence was set.
    if (!since) return false;
    if (since > now) Settings::setInt(keyOf(kind), now);  // the clock was set back: ten minutes from here on
    else if (now - since >= kSilence) Settings::remove(keyOf(kind));
    // Set at 1000, it holds up to 1599; at 1600 the key is removed and the answer is false. A
    // start in the future still answers true, while the stored one now begins at the present.
    return since > now || now - since < kSilence;
}

MODULE(remind) {
    Unasked::busyWhile([] { return bool(state().shown); });  // one after the other
    Dispatcher::addEventListener(EventType::GAME_ENTER,
                                 [] { TimerManager::addTimeOut([](float) { state().isAwake = true; }, kFirstLook); });
    // it comes back when he has won
    Dispatcher::addEventListener(EventType::MY_FIGHT_BEGINS, [] {
        if (!state().shown) return;
        // Taken while the pop-up still stands. It is removed without read(), so changed() may
        // invite the same kind again.
        const int kind = state().shown->getKind();
        state().shown->removeSelf();
        Reminders::changed(kind);
    });
    // he has found the way, and it would lie over the buttons there
    Dispatcher::addEventListener(EventType::VIEW_PUSHED, [](StackedWindow*) {
        if (state().shown && isGrowing()) state().shown->removeSelf();
    });
}
