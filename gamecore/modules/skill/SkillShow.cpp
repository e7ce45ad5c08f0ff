// A mage who has learned most of his skills, with a book in the bag and experience for the next level.
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/modules/skill/SkillView.h"
#include "gamecore/ui/ViewRegistry.h"

// The class, skills, experience, bag and keys are set before the window opens, since its pages
// read them while they are being built.
static void open(int tab) {
    DataGlobal().myCategory = 2;
    SkillModel& model = SkillModel::getInstance();
    model.clear();
    // The formula spreads the levels: 203 % 7 is 0, which gives level 1, while 202 % 7 is 6 and
    // gives 6 * 23 + 1 = 139.
    for (const int id : {201, 202, 203, 204, 205, 1201}) model.apply({.skill_id = id, .cur_level = id % 7 * 23 + 1});
    for (int id = 201; id <= 207; ++id) model.updateCurExp(SkillModel::getScoreIdBySkillId(id), id == 203 ? 52 : 35);
    BagModel& bag = BagModel::getInstance();
    // Several pictures may be taken in one run; the test keeps the book from being added again
    // each time.
    if (bag.getGoodsNumByTypeId(2112203) == 0) {
        bag.setBagGrid({{1, 30}});
        bag.addGoods({.id = 7, .typeid_ = 2112203, .num = 1, .bagid = 1, .position = 1}, {.quiet = true});
    }
    SettingModel& settings = SettingModel::getInstance();
    const int keys[] = {202, 204, 0, 203, 0, 0, 20200101, 0};
    for (int key = 1; key <= 8; ++key) settings.setSystemSkillkey(key, keys[key - 1]);
    // SkillPage adds its test corner when it is built in debug mode, so the flag must be off until
    // the tab has been chosen, and is then put back.
    const bool isDebug = std::exchange(GameGlobal().isDebug, false);  // as players see it
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SKILL_VIEW, kOpen);
    PanelManager::getView<SkillView>()->getTabBar()->onSetButtonSelected(tab);
    GameGlobal().isDebug = isDebug;
}
SHOW_VIEW(SkillView) { open(1); }
SHOW_VIEW(SkillViewProfound) { open(2); }
SHOW_VIEW(SkillViewMedicine) {
    // Levels, experience and energy must be there before open builds the page.
    SkillModel::getInstance().setZhiyaoData({{11101, 4}, {11102, 2}});
    SkillModel::getInstance().updateCurExp(8, 12500);
    SkillModel::getInstance().setHuoliData({.huoli = 140, .max_huoli = 200, .next_update_time = 45});
    open(3);
}
SHOW_VIEW(SkillViewKeys) { open(4); }
SHOW_VIEW(SkilLearnTipsView) {
    // Sent directly as the event, so the waiting for talk and for a living hero in showWhenAlive
    // is passed by.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SKILL_LEARN_TIPS_VIEW, SkillWindow{.skillId = 203});
}
