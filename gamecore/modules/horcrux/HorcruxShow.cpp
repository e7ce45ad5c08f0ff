/*
 * Opens the views of the soul artifacts on sample data. A SHOW_VIEW body usually puts made-up
 * values into the models through collect or fill, then dispatches the event that opens a window,
 * or pushes a panel itself. The models are shared singletons, so a body that sets only some values
 * leaves the others as they were. Order matters where a view clears or overwrites what was set
 * before it.
 */
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/modules/horcrux/HorcruxShareTip.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/horcrux.h"

using namespace EventType;
static HorcruxModel& model() { return HorcruxModel::getInstance(); }

// The type serves as id too, so a sample list must not hold one type twice. The element follows
// from the type and stays within 1 to 5: 1420001 leaves 1 when divided by 5 and gets 2. Hole 0
// means not worn.
static p_hunqi artifact(int type, int level, int64_t exp, int hole = 0) {
    return {.goods = {.id = type,
                      .typeid_ = type,
                      .num = 1,
                      .bind = true,
                      .loadposition = hole,
                      .reinforce_result = level,
                      .wuxing = type % 5 + 1},
            .exp = exp};
}
// Sets the role, eight holes of which the first few are open, and what is left of today. The worn
// and depot lists are not touched, so a caller that needs particular artifacts sets them itself.
static void collect(int open) {
    myRole().attr.level = 95, myRole().attr.grade = 3, myRole().attr.category = 1;
    std::vector<p_hunqi_hole> holes;
    for (int i = 1; i <= 8; ++i) holes.push_back({.position = i, .is_open = i <= open});
    model().setHoles(holes, 4);
    model().setModel(&HorcruxModel::trainings, 17);
    MainUIModel::getInstance().updateActorBuffs({});
}
// Sixteen artifacts of different types: four worn in holes 1 to 4 and twelve in the depot. As
// collect opens five holes, the fifth is open and empty, and 6 is the first closed one.
static void fill() {
    collect(5);
    myRole().base.sex = 1, myRole().attr.skin = {.weapon = 1011014, .clothes = 1021014};
    model().setWorn({artifact(1420001, 30, 0, 1), artifact(1450001, 3, 35'000'000, 2), artifact(1440016, 15, 0, 3),
                     artifact(1460002, 1, 20, 4)});
    model().setDepot({artifact(1420002, 4, 0), artifact(1430003, 1, 20'000'000), artifact(1440011, 1, 0),
                      artifact(1440018, 2, 0), artifact(1440032, 12, 0), artifact(1450002, 1, 0),
                      artifact(1420006, 8, 0), artifact(1430006, 5, 0), artifact(1440034, 3, 0),
                      artifact(1440037, 1, 0), artifact(1450003, 2, 0), artifact(1460003, 6, 0)});
    // Has to follow collect, which passes an empty list of buffs.
    MainUIModel::getInstance().updateActorBuffs({{.buff_id = 201002, .buff_type = 100001, .buff_value = 260}});
    BagModel::getInstance().addGoods({.id = 77, .typeid_ = 20000501, .num = 18, .bagid = 1, .position = 1},
                                     {.quiet = true});
}
// The index is one of HorcruxModel's tabs.
static void open(int tab) { Dispatcher::dispatchEvent(OPEN_CLOSE_HORCRUX_VIEW, OpenClose{.index = tab}); }

SHOW_VIEW(HorcruxView) { fill(), open(HorcruxModel::Hunt); }
SHOW_VIEW(HorcruxViewOfBeginner) { collect(1), open(HorcruxModel::Hunt); }
SHOW_VIEW(WearHorcruxView) { fill(), open(HorcruxModel::Wear); }
SHOW_VIEW(WearHorcruxViewOfAll) {
    // In this order because fill itself calls collect(5), which would close holes 6 to 8 again.
    fill(), collect(8);
    HorcruxModel::Artifacts worn = model().state.worn;
    // The next hole is the count so far plus one: four are worn already, so these go to holes 5 to
    // 8. None of the four types is in fill's lists.
    for (const auto& [type, level] : {std::pair{1430001, 12}, {1440033, 9}, {1420004, 21}, {1460001, 7}})
        worn.push_back(artifact(type, level, 0, int(worn.size()) + 1));
    model().setWorn(worn);
    open(HorcruxModel::Wear);
}
SHOW_VIEW(LianHunView) { fill(), open(HorcruxModel::Train); }
SHOW_VIEW(LianHunViewOfOne) {
    collect(1);
    // Replaces what was worn, so exactly one is worn here, in the only open hole.
    model().setWorn({artifact(1450001, 1, 0, 1)});
    open(HorcruxModel::Train);
}
SHOW_VIEW(AllHorcruxView) { fill(), open(HorcruxModel::Collect); }
SHOW_VIEW(AllHorcruxViewOfBeginner) { collect(1), open(HorcruxModel::Collect); }
SHOW_VIEW(ShareHorcruxView) { fill(), open(HorcruxModel::Share); }
SHOW_VIEW(LieHunWindow) { fill(), Dispatcher::dispatchEvent(OPEN_CLOSE_LIE_HUN_VIEW, kOpen); }
SHOW_VIEW(LianHunWindow) { fill(), Dispatcher::dispatchEvent(OPEN_CLOSE_LIAN_HUN_VIEW, kOpen); }
SHOW_VIEW(HunCeView) { fill(), Dispatcher::dispatchEvent(OPEN_CLOSE_HUN_CE_VIEW, kOpen); }
SHOW_VIEW(HunCeViewOfAll) { fill(), Dispatcher::dispatchEvent(OPEN_CLOSE_HUN_CE_VIEW, OpenClose{.index = 6}); }
SHOW_VIEW(WuHangZHView) { fill(), Dispatcher::dispatchEvent(OPEN_CLOSE_WUHANGZH_view, kOpen); }
SHOW_VIEW(BuyLieHunView) { Dispatcher::dispatchEvent(OPEN_CLOSE_BUY_LIE_HUN_VIEW, kOpen); }
SHOW_VIEW(HorcruxShareView) {
    fill();
    // The view opens before the list is set, as its constructor clears shareable; the other way
    // round the goods would be lost.
    Dispatcher::dispatchEvent(OPEN_CLOSE_HORCRUX_SHARE_VIEW, Somebody{.role_id = 5, .role_name = "墨染青衣"});
    std::vector<p_goods> goods;
    for (const p_hunqi& a : model().getAll()) goods.push_back(a.goods);
    model().setModel(&HorcruxModel::shareable, goods);
}
SHOW_VIEW(HorcruxShareViewOfNone) {
    collect(1);
    Dispatcher::dispatchEvent(OPEN_CLOSE_HORCRUX_SHARE_VIEW, Somebody{.role_id = 5, .role_name = "墨染青衣"});
    // The constructor has just left the list empty, so this value is no different. The sentence
    // for an empty list still needs the observer to run, because only that sets hasCome_.
    model().setModel(&HorcruxModel::shareable, std::vector<p_goods>{}, true);
}
SHOW_VIEW(HorcruxShareTip) {
    // Built straight from a message made up here, so neither the models nor an event has to be
    // prepared.
    PanelManager::push(make<HorcruxShareTip>(
        m_hunqi_copy_share_toc{.role_name = "天下第一剑客七", .hunqi = artifact(1450001, 1, 0).goods}));
}
SHOW_VIEW(HunQiGoodsTipView) {
    // The buttons stay off by default, and the card's data is made here rather than looked up in
    // the model.
    Dispatcher::dispatchEvent(OPEN_CLOSE_HUNQI_GOODS_TIPS_VIEW, HorcruxCard{.data = artifact(1420001, 30, 0).goods});
}
SHOW_VIEW(HunQiGoodsTipViewOfWorn) {
    Dispatcher::dispatchEvent(OPEN_CLOSE_HUNQI_GOODS_TIPS_VIEW,
                              HorcruxCard{.data = artifact(1450001, 3, 0, 2).goods, .isBtnVisable = true});
}
