// 藏宝图: where to dig.
#include "gamecore/modules/treasureFB/TreasureFBMapView.h"

#include "engine/node/Action.h"
#include "gameconfig/treasure_map_kv.h"
#include "gamecore/common/MapPicture.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/treasureFB/TreasureFBEvents.h"
#include "gamecore/modules/treasureFB/TreasureTrip.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/ui.h"

static const GoodsModel* mapOf(const ItemWindow& what) {
    const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(what.id);
    return goods && goods->p_goods.trearure_pos ? goods : nullptr;
}

TreasureFBMapView::TreasureFBMapView(const ItemWindow& what)
    : BasePanel({.style = 2, .size = {560, 440}, .title = "藏宝图"}) {
    const p_goods map = mapOf(what)->p_goods;
    const p_tile spot = *map.trearure_pos;
    Layout layout("TreasureFBMapView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    constexpr Size kLand{520, 212};
    auto* land = layout.add(this, make<MapPicture>(kLand), "land", -1);
    const Vec2 cross = land->lookAt(spot.map_id, spot.tx, spot.ty, 1.7f);
    land->addChild(ui::newLayer(kLand, {120, 66, 10, 90}), Vec2{});  // as on old paper
    land->addChild(ui::newSpr("#map/treasure.png"), cross, 3)
        ->runAction(action::forever(action::sequence(action::scaleTo(0.6f, 1.15f), action::scaleTo(0.6f, 1))));
    layout.add(this, make<GoodsItem>(map, GoodsItem::Options{}), "icon");
    layout.add(this,
               ui::newLabel("宝藏地点：" + GameUtil::getMapName(spot.map_id) + "（" + std::to_string(spot.tx) + "," +
                                std::to_string(spot.ty) + "）\n请选择操作",
                            {.size = 21, .color = ui::color::white}),
               "text", {0, 0.5f});
    if (TreasureTrip::isThere(spot)) {
        layout.add(this, ui::newRedButton("挖 宝"), "digBtn")->onClick([this, id = map.id] {
            leave();
            TreasureTrip::dig(id);
        });
        return;
    }
    const auto go = [this, id = map.id, spot](void (*set)(int64_t, const p_tile&)) {
        if (GameUtil::isCopyFBMap()) return NotifyOnScreen::add("本地图无法使用藏宝图");
        leave();
        set(id, spot);
    };
    layout.add(this, ui::newBlueButton("寻 路"), "walkBtn")->onClick([go] { go(TreasureTrip::walk); });
    layout.add(this, ui::newRedButton("传 送"), "carryBtn")->onClick([go] { go(TreasureTrip::carry); });
    const auto* costs = gameconfig::treasure_map_kv[1];
    layout.add(this, make<MoneyLabel>(Money::Gold, std::to_string(costs ? costs->trans_money : 10) + "元宝"), "price",
               {0, 0.5f});
}

void TreasureFBMapView::leave() {
    const Ref<> self(this);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kClose);
    if (self) onCloseClickedHandler();
}

MODULE(treasureFB) {
    TreasureTrip::init();
    ItemUse::opens(EventType::OPEN_CLOSE_TREASUREFBMAP_VIEW, {.kinds = {294}});
    PanelManager::opens<TreasureFBMapView>(EventType::OPEN_CLOSE_TREASUREFBMAP_VIEW,
                                           {.may = [](const ItemWindow& what) { return mapOf(what) != nullptr; }});
}
