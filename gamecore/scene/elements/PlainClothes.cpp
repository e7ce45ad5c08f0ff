#include "gamecore/scene/elements/PlainClothes.h"

#include <unordered_set>

#include "engine/base/Singleton.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/scene/ElementsManager.h"

namespace {

constexpr double kMost = 240, kOne = 50;  // megabytes of all who are shown, and of one more

struct Wearers {
    std::unordered_set<int64_t> ids;
};
std::unordered_set<int64_t>& wearers() { return singleton<Wearers>().ids; }

void change(const Player& player, bool toPlain) {
    if (toPlain) wearers().insert(player.id);
    else wearers().erase(player.id);
    PlainClothes::dress(player);
}

}  // namespace

void PlainClothes::meet(const Player& newcomer) {
    const bool isMe = newcomer.id == DataGlobal().myId;
    // Above 190 MB he starts out plain; otherwise an entry left from an earlier meeting must go.
    if (!isMe && AnimationManager::shownMegabytes() > kMost - kOne) wearers().insert(newcomer.id);
    else wearers().erase(newcomer.id);
}
bool PlainClothes::areWornBy(const Player& player) { return wearers().contains(player.id); }

void PlainClothes::dress(const Player& player) {
    constexpr int kNobodys = 1;  // there is no such picture: its stand-in is shown
    p_skin shown = player.mdata.skin;
    if (!player.isInTheSaddle()) shown.mounts = 0;
    // Empty slots stay 0, so a walker gains no mount here.
    if (areWornBy(player))
        shown = {.skinid = shown.clothes ? 0 : shown.skinid,
                 .weapon = shown.weapon ? kNobodys : 0,
                 .clothes = shown.clothes ? kNobodys : 0,
                 .mounts = shown.mounts ? kNobodys : 0};
    player.mc->updateSkin(player.mdata.sex, shown);
}

void PlainClothes::update() {
    constexpr float kNearer = 150;  // points, or two would change clothes with each other all the time
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me) return;
    const Player *farthest = nullptr, *nearest = nullptr;  // of those in their own clothes, and of the others
    float far = 0, near = 0;
    for (auto& [id, player] : ElementsManager::getAllPlayers()) {
        const float away = (player->getPosition() - me->getPosition()).length();
        const bool isPlain = areWornBy(*player);
        if (isPlain && (!nearest || away < near)) nearest = player, near = away;
        if (!isPlain && (!farthest || away > far)) farthest = player, far = away;
    }
    const double shown = AnimationManager::shownMegabytes();
    const bool isRoom = shown < kMost - kOne;
    // At 200 MB, with a plain player 100 points away and a dressed one at 300, 100 + 150 < 300:
    // the far one goes plain now, and the near one can dress in a later call, once under 190 MB.
    if (farthest && (shown > kMost || (!isRoom && nearest && near + kNearer < far))) change(*farthest, true);
    else if (nearest && isRoom) change(*nearest, false);
}
