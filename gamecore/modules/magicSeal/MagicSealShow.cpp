// The four pages of magic seals, and what they say to who has none.
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/PieceGrid.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/magicSeal/MagicSealEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// The role's data is written before the event goes out, so that whatever opens on it already finds
// level 140 and grade 15. Nothing is put into the bag here, so called by itself it shows a page
// without seals.
static void open(int page) {
    GameGlobal().isMerge = true;
    DataGlobal().myCategory = 1;
    myRole().attr = {.level = 140, .category = 1, .grade = 15, .gold = 8000};
    PlayerFacts::getInstance().gold = 8000;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAGIC_SEAL_VIEW, OpenClose{.index = page});
}
// Bag and equipment are filled first, the page is opened after that, and then the first pieces of
// its grid are tapped, counted from 1. A page that is to be tapped must have a PieceGrid at the
// path below.
static void openFilled(int page, int tapped = 0) {
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    // The counter lives inside the lambda and gives each goods the next number as id and as
    // position, so no two share a place.
    auto add = [&bag, id = 0](int type, int count, std::vector<p_skill_value> luck = {}) mutable {
        ++id;
        bag.addGoods({.id = id, .typeid_ = type, .num = count, .bagid = 1, .position = id, .moyin_attr_list = luck},
                     {.quiet = true});
    };
    add(8031003, 1, {{100102, 1000}});
    // The types go round four kinds: i from 0 to 3 gives 8031001, 8041001, 8051001 and 8061001,
    // and i = 4 begins again at 8031001.
    for (int i = 0; i < 7; ++i) add(8031001 + i % 4 * 10000, 1, {{100102 + i % 4 * 100000, 200}});
    add(20000616, 12), add(20000618, 5);
    myRole().loadEquip(
        {.id = 90, .typeid_ = 8031006, .num = 1, .loadposition = 803, .moyin_attr_list = {{100102, 7600}}});
    myRole().loadEquip(
        {.id = 91, .typeid_ = 8041002, .num = 1, .loadposition = 804, .moyin_attr_list = {{200102, 447}}});
    open(page);
    auto* pieces = dynamic_cast<PieceGrid*>(Drive::find("MagicSealView/PieceGrid"));
    for (int i = 1; i <= tapped; ++i) pieces->tap(i);
}
SHOW_VIEW(MagicSealWearView) { openFilled(1); }
SHOW_VIEW(MagicSealWearViewEmpty) { open(1); }
SHOW_VIEW(MagicSealUpgradeView) { openFilled(2, 1); }
SHOW_VIEW(MagicSealUpgradeViewEmpty) { open(2); }
SHOW_VIEW(MagicSealRecastView) { openFilled(3, 1); }
SHOW_VIEW(MagicSealRecastViewEmpty) { open(3); }
SHOW_VIEW(MagicSealRecycleView) { openFilled(4, 5); }
SHOW_VIEW(MagicSealRecycleViewEmpty) { open(4); }
