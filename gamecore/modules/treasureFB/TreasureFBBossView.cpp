#include "gamecore/modules/treasureFB/TreasureFBBossView.h"

#include "gameconfig/monsterVO.h"
#include "gameconfig/treasure_map_kv.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/treasureFB/TreasureFBEvents.h"
#include "gamecore/modules/treasureFB/TreasureFBModel.h"
#include "gamecore/modules/treasureFB/TreasureTrip.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ui.h"

TreasureFBBossView::TreasureFBBossView() : BasePanel({.title = "魔王降临"}) {
    Layout layout("TreasureFBBossView");
    const auto& [monster, pos] = TreasureFBModel::getInstance().bossInfo;
    addChild(ui::newPage(Size{getInner().width, getInner().height}), getInner().center(), -3);
    auto* stage = layout.add(this, make<Stage>(Size{464, 490}), "boss");
    stage->leaveAbove(44);
    stage->show(monster);
    if (const auto* row = gameconfig::monsterVO[monster])
        layout.add(this,
                   make<HtmlLabel>("<font color='#d93a49'>" + std::string(row->displayName) +
                                       " </font><font color='#dea32c'>Lv." + std::to_string(row->level) + "</font>",
                                   HtmlLabel::Options{.fontSize = 28, .stroke = 2}),
                   "name");
    layout.add(this,
               make<HtmlLabel>("上古魔王携带大量宝藏降临大陆，<br/>赶紧击杀吧",
                               HtmlLabel::Options{.width = 408, .fontSize = 20, .color = ui::color::def, .lineGap = 6}),
               "about", {0, 1});
    layout.add(this, ui::newCaption("魔王所在", 24), "placeTitle", {0, 0.5f});
    const auto line = [&](const std::string& text, const char* place) {
        layout.add(this, ui::newLabel(text, {.size = 20, .color = ui::color::plain}), place, {0, 0.5f});
    };
    line("地图入口：" + GameUtil::getMapName(pos.map_id), "map");
    line("入口坐标：（" + std::to_string(pos.tx) + "," + std::to_string(pos.ty) + "）", "tile");
    layout.add(this, ui::newCaption("掉落预览", 24), "dropTitle", {0, 0.5f});
    std::vector<IdCount> drops;
    for (const int item : gameconfig::treasure_map_kv[1]->award_show) drops.push_back({item});
    layout.add(this, make<RewardRow>(drops, RewardRow::Options{.width = 376}), "drops", {0, 0});
    layout.add(this, ui::newRedButton("立即传送", {170, 56}), "goBtn")->onClick([this] { transfer(); });
}

void TreasureFBBossView::transfer() {
    const p_tile pos = TreasureFBModel::getInstance().bossInfo.pos;
    if (TreasureTrip::isThere(pos)) return onCloseClickedHandler();
    if (!TreasureFBModel::getInstance().press(TreasureFBModel::Transfer)) return;
    constexpr float kLongest = 3;
    GameUtil::setArrivalAction([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASUREFBBOSS_VIEW, kClose); },
                               kLongest);
    SceneModule::startTransfer(pos.map_id, pos.tx, pos.ty);
}
