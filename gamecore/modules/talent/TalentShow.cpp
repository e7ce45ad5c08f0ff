// Talents at their beginning, on the way and at their end: tree, potential points, training.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/talent/TalentEvents.h"
#include "gamecore/modules/talent/TalentModel.h"
#include "gamecore/modules/xianshiqianggou/XianShiQiangGouModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/shop.h"

// Fills the shared models first and dispatches the opening last, so that the view finds its data
// as it is built. Page 1 is the tree, 2 the points and 3 the training.
static void openAt(int page, TalentModel::State state) {
    GameGlobal().isMerge = true;
    myRole().attr = {.level = 100, .category = 1, .grade = 8, .silver_bind = 845'000};
    constexpr int kCrystal = 20000629;
    // The bound silver is kept in two places, and both get the same sum.
    PlayerFacts::getInstance().silver_bind = myRole().attr.silver_bind;
    BagModel::getInstance().getKindOfGoodsModelByTypeid(kCrystal).p_goods.num = 200;
    TalentModel::getInstance().state = std::move(state);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TALENT_VIEW, OpenClose{.index = page});
}
// Five points are awake, slot 1 has 4321 seconds (1:12:01) still to run, slot 2 was over a second
// ago and slot 3 is closed, so one picture holds three different states.
static TalentModel::State halfway() {
    return {.total_points = 1,
            .skills = {101, 111, 112, 122},
            .points = {1, 2, 3, 4, 5},
            .slots = {1, 2},
            .trainings = {{1, 8, GameGlobal().serverTime + 4321}, {2, 4, GameGlobal().serverTime - 1}}};
}
// One skill from each of nine columns, nine points, and three open slots with no training in them.
static TalentModel::State complete() {
    return {.skills = {101, 102, 112, 122, 123, 115, 107, 117, 109},
            .points = {1, 2, 3, 4, 5, 6, 7, 8, 9},
            .slots = {1, 2, 3}};
}
SHOW_VIEW(TalentView) { openAt(1, halfway()); }
SHOW_VIEW(TalentViewAtTheStart) { openAt(1, {}); }
SHOW_VIEW(TalentViewAtTheTop) { openAt(1, complete()); }
SHOW_VIEW(TalentPointsView) {
    // The sale has to be there before the page opens; 8040 seconds are 2 hours 14 minutes.
    XianShiQiangGouModel::getInstance().setXianShiData(
        {.shop_id = 9002, .sale_list = {9002001}, .amount_list = {1}, .time_list = {8040}});
    openAt(2, halfway());
}
SHOW_VIEW(TalentPointsViewAtTheStart) { openAt(2, {}); }
SHOW_VIEW(TalentPointsViewAtTheTop) { openAt(2, complete()); }
SHOW_VIEW(TalentTrainingView) { openAt(3, halfway()); }
SHOW_VIEW(TalentTrainingViewAtTheStart) { openAt(3, {}); }
SHOW_VIEW(TalentTrainingViewAtTheTop) { openAt(3, complete()); }
