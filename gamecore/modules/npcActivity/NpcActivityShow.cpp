/*
 * Sets up views with sample data, so that they can be looked at by themselves. The board entries
 * share showBoard, which readies the role, the bag and the dungeon progress before it opens the
 * view, because the view reads them while it is built. The picture cell is put on a card made here
 * by hand, and the sweep result is sent as an event to an open board.
 */
#include "gameconfig/itemVO.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/npcActivity/ActivityItemView.h"
#include "gamecore/modules/npcActivity/NpcActivityEvents.h"
#include "gamecore/modules/npcActivity/NpcActivityModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/util/VisibleRect.h"

static void showBoard(NpcActivityModel::Kind kind) {
    myRole().attr.level = 86, myRole().attr.grade = 1;
    // Scrolls pay for entering daily dungeons; boss boards show no such cost.
    if (kind == NpcActivityModel::RCFB)
        BagModel::getInstance().addGoods({.id = 1, .typeid_ = 20000702, .num = 3, .bagid = 1, .position = 1},
                                         {.quiet = true});
    // Flat triples, each led by a map id. The different second numbers give the list dungeons in
    // different states, which decide the one chosen at first.
    DungeonModel::getInstance().saveCopyProgress({630003, 2, 0, 630004, 0, 0, 630005, 1, 0, 630006, 2, 0});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NPC_ACTIVITY_VIEW, OpenClose{.index = kind});
}
SHOW_VIEW(NpcActivityView) { showBoard(NpcActivityModel::RCFB); }
SHOW_VIEW(NpcActivityFieldBosses) { showBoard(NpcActivityModel::SBBOSS); }
SHOW_VIEW(NpcActivityHuntingGrounds) { showBoard(NpcActivityModel::DBDT); }
SHOW_VIEW(NpcActivityRebornBosses) { showBoard(NpcActivityModel::AZBOSS); }
SHOW_VIEW(ActivityItemView) {
    constexpr Size kCard{280, 284};
    constexpr int kKey = 20000402;
    const auto* key = gameconfig::itemVO[kKey];
    Node* layer = LayerManager().topLayer;
    // The screen's centre is turned into the layer's own coordinates, since addChild places the
    // card by those.
    Node* card = layer->addChild(ui::new9Spr("#common/middleBj2.png", kCard), layer->fromScreen(VisibleRect::center()));
    const Vec2 middle{kCard.width / 2, 190};
    card->addChild(ui::newRays(), middle)->setScale(0.72f);
    auto* cell = card->addChild(make<ActivityItemView>(), middle, 1);
    // With the anchor in the middle, the cell sits centred on the rays and grows evenly when
    // scaled.
    cell->setAnchorPoint({0.5f, 0.5f});
    cell->setScale(1.4f);
    const std::string quality = std::to_string(ui::getIndexByItemColor(key->color));
    // Lies at -1, beneath the picture that setData adds.
    cell->addChild(ui::newSpr("#common/itemBg" + quality + ".png"), cell->getBox().center(), -1);
    cell->setData("icon/goods/" + std::string(key->itemPicTempName) + ".png");
    card->addChild(ui::newLabel(std::string(key->name), {.size = 22, .color = ui::goodsColor(key->color)}),
                   Vec2{kCard.width / 2, 108}, 1);
    card->addChild(ui::newRedButton("确 定"), Vec2{kCard.width / 2, 50}, 1)->onClick([card] { card->removeSelf(); });
}
SHOW_VIEW(ActivityTip) {
    // The tip is put up by the daily board's listener, so that board has to be open before the
    // event goes out.
    showBoard(NpcActivityModel::RCFB);
    Dispatcher::dispatchEvent(EventType::SHOW_ACTIVITY_TIP,
                              m_copy_sweep_toc{.action_type = 2,
                                               .map_id = 630005,
                                               .monsters = {51002201, 51002301, 51003201, 51003301, 51007201},
                                               .exp = 12000000,
                                               .money = 350000,
                                               .items = {23500103, 1, 9}});
}
