// Who downloads a segment of the game gets a reward for it.
#include <algorithm>

#include "gamecore/Version.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/onlineReward/RewardHall.h"
#include "gamecore/modules/segLoad/SegLoadModule.h"
#include "gamecore/modules/setting/SettingController.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "proto/system.h"

namespace {
// Kept through ofRole, so that another role asks for itself.
struct Asked {
    bool yes = false;
};
}  // namespace

static SettingModel& model() { return SettingModel::getInstance(); }

// A reward waits when at least one segment from 1 to segments() is here and not among the claimed
// ones. With segment 3 here, claimed {1} gives true and claimed {1, 3} gives false.
static void updateNotice() {
    const auto& claimed = model().loadedpackage;
    bool waits = false;
    for (int n = 1; n <= Version().segments(); ++n)
        waits |= SegLoadModule::isHere(n) && std::find(claimed.begin(), claimed.end(), n) == claimed.end();
    model().setModel(&SettingModel::isHasLoadedReward, waits);
    RewardHall::changed();
}

void SettingController::getPackageRewardOrQuery(int segment) {
    ProtoManager::send(m_role2_packageloaded_tos{.index = segment});
}

MODULE(packageRewards) {
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        // std::exchange hands back the old value while setting the flag, so entering the game
        // again sends no second query.
        if (!std::exchange(ofRole<Asked>().yes, true)) SettingController::getPackageRewardOrQuery();
    });
    Dispatcher::addEventListener(EventType::ENABLE_PACKAGE_REWARD, [] {
        // Tests whether the optional holds a value, not which one: a known false passes too.
        if (model().isHasLoadedReward) updateNotice();  // else it is not known yet which are claimed
    });
    ProtoManager::addListenServer([](const m_role2_packageloaded_toc& m) {
        // The claimed list has to be stored before updateNotice runs, which reads it from the
        // model.
        model().setModel(&SettingModel::loadedpackage, m.loadedpackage, true);
        Dispatcher::dispatchEvent(EventType::UPDATE_PACKAGE_LOADED, m.loadedpackage);
        // Index 0 answers the mere query, so only a real claim is congratulated.
        if (m.index > 0) NotifyOnScreen::add("恭喜，成功领取100绑定元宝");
        updateNotice();
    });
}
