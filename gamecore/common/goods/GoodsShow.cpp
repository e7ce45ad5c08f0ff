// The item cell in every state, and tooltips of all sorts.
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

static constexpr int kSword = 1011003, kBetterSword = 1011005, kMageStaff = 1012005, kPotion = 601011;

static p_goods sword(int type) {
    return {.id = 900 + type % 100,
            .typeid_ = type,
            .num = 1,
            .bagid = 1,
            .position = 1,
            .name = "剑",
            .current_endurance = 73,
            .endurance = 100};
}

SHOW_VIEW(GalleryGoodsItems) {
    auto* window = PanelManager::push(make<BasePanel>(BasePanel::Options{.title = "物 品"}));
    const Rect inner = window->getInner();
    Node* page = window->addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    page->addChild(ui::new9Spr("#common/middleBj.png", {inner.width, inner.height}),
                   {inner.width / 2, inner.height / 2}, -1);
    int cell = 0;
    const auto at = [&] {
        const int i = cell++;
        return Vec2{64 + 96.f * float(i % 9), inner.height - 60 - 98.f * float(i / 9)};
    };
    // every ninth item, so that all qualities and kinds are there
    int n = 0;
    for (const auto& row : gameconfig::itemVO.rows())
        if (n++ % 9 == 0 && cell < 18) page->addChild(ui::newGoodsItem(row.typeid_, n), at());
    const auto add = [&](const p_goods& goods, GoodsItem::Options options = {.clickEnable = true, .isShowNum = true}) {
        return page->addChild(make<GoodsItem>(goods, std::move(options)), at());
    };
    add({.typeid_ = kPotion, .num = 99999, .bind = true});
    add({.typeid_ = kPotion, .num = 3})->setGrey(true);
    add(sword(kSword))->addUpRocketSpr();
    add(sword(kMageStaff));
    p_goods goods = sword(kBetterSword);
    goods.current_endurance = 0;
    add(goods);
    goods = sword(kBetterSword);
    goods.bind = true, goods.shenhua_level = 3, goods.ronglian = 2;
    add(goods);
    goods = sword(kBetterSword);
    goods.fuling_level = 12, goods.fengling = p_level_value{.level = 8};
    add(goods);
    add(sword(kSword))->addSelectEff();
    add({.typeid_ = kPotion, .num = 1})->addSelGoodItemSpr();
    add({.typeid_ = kPotion, .num = 5}, {.isShowNum = true, .scale = 0.7f});
    add({.typeid_ = kPotion, .num = 5}, {.ishidebg = true});
    add({});
}

SHOW_VIEW(GoodsTipEquip) {
    GoodsModel goods(sword(kBetterSword));
    GoodsTip::showGoodsTip(&goods, {.noCompare = true});
}
SHOW_VIEW(GoodsTipCompare) {
    p_goods worn = sword(kSword);
    worn.bagid = 0, worn.loadposition = 101, worn.ronglian = 3;
    myRole().loadEquip(worn);
    myRole().slotFoster[101] = {.slot = 101, .reinforce_lv = 12};
    GoodsModel goods(sword(kBetterSword));
    GoodsTip::showGoodsTip(&goods);
}
SHOW_VIEW(GoodsTipSeal) {
    GoodsModel goods(p_goods{.id = 8,
                             .typeid_ = 8031001,
                             .num = 1,
                             .bagid = 1,
                             .moyin_attr_list = {{100102, 200}, {100204, 150}, {100306, 200}}});
    GoodsTip::showGoodsTip(&goods);
}
SHOW_VIEW(GoodsTipOther) {
    GoodsModel goods(p_goods{.id = 7, .typeid_ = 2110107, .num = 9, .bagid = 1, .position = 3});
    GoodsTip::showGoodsTip(&goods, {.extraButtons = {{"分 享", {}}}});
}
SHOW_VIEW(GoodsTipMount) {
    GoodsModel goods(p_goods{.typeid_ = 1240010, .num = 1});
    GoodsTip::showGoodsTip(&goods);
}
