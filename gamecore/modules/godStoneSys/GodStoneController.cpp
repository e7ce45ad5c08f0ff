// 神石: stones set into gods' gear.
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/mapServerVO.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/godStoneSys/GodStoneEvents.h"
#include "gamecore/modules/godStoneSys/GodStoneExchangePanel.h"
#include "gamecore/modules/godStoneSys/GodStoneModel.h"
#include "gamecore/modules/godStoneSys/GodStonePanel.h"
#include "gamecore/modules/remind/Reminders.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {

constexpr int kLevel = 20, kStoneMap = 56003;

// Both the check and the notice use kLevel, so the number he reads is the one that counts.
bool isOldEnough(const OpenClose&) {
    if (myRole().attr.level >= kLevel) return true;
    NotifyOnScreen::add("玉石系统" + std::to_string(kLevel) + "级开启！");
    return false;
}
// The grade comes from the table row of the stone map. With no row it is 0, so a player of grade 0
// gets in; with 3, a player of grade 2 is told the name of grade 3.
bool hasGrade(const OpenClose&) {
    const auto* rules = gameconfig::mapServerVO[kStoneMap];
    const int grade = rules ? rules->enter_reincarnation : 0;
    if (myRole().attr.grade >= grade) return true;
    const auto* row = gameconfig::flyRaiseVO[grade];
    NotifyOnScreen::add("境界不足!达到" + std::string(row ? row->name : "") + "境界才可以进入");
    return false;
}

}  // namespace

MODULE(godStoneSys) {
    // Each opening has its own condition: a level for the stones, a grade for the exchange.
    PanelManager::opens<GodStonePanel>(EventType::OPEN_CLOSE_GOD_STONE_VIEW, {.may = isOldEnough});
    PanelManager::opens<GodStoneExchangePanel>(EventType::OPEN_CLOSE_GOODS_EXCHANGE_STONE_VIEW, {.may = hasGrade});
    // an upgrade that a broken line has swallowed is not waited for
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { RoleController::waitForGodStone(false); });
    // The callbacks below outlive this body. Capturing the reference is sound because it binds to
    // the single model object, not to a local copy.
    const auto& model = GodStoneModel::getInstance();
    // Notice and item are worked out when asked for, so they follow the model without being
    // registered again.
    Reminders::provide(GodStoneModel::kGodStone,
                       {.can = [&model] { return model.isNotice(); },
                        .typeId = [&model] { return model.getCurLevelAndNextConfig(GodStoneModel::kGodStone).item; },
                        .open = [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_STONE_VIEW, kOpen); }});
}
