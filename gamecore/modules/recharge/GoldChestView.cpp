/*
 * Shows what a chest package holds and lets the player buy it from there. The contents come from
 * the gift configuration under the package's type_id, and the button places the order and closes
 * the panel.
 */
#include "gamecore/modules/recharge/GoldChestView.h"

#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/modules/recharge/GoldPackage.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "gamecore/ui/ui.h"

static constexpr Size kPanel{420, 370}, kGoods{256, 176};
static constexpr int kAlwaysBound = 20000401;

GoldChestView::GoldChestView(const p_gold_goods& package)
    : BasePanel({.style = 2, .size = kPanel, .title = "开启宝箱可获得", .isQuestion = true}) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    std::vector<p_goods> inside;
    // Goods count as bound if the configuration says so, or if they are of the one type that is
    // bound regardless.
    for (const auto& goods : GameUtil::getGiftByCategory({package.type_id}))
        inside.push_back(
            {.typeid_ = goods.typeid_, .num = goods.count, .bind = goods.bind || goods.typeid_ == kAlwaysBound});
    auto* grid = addChild(make<GoodsGrid>(GoodsGrid::Options{.viewSize = kGoods, .columns = 3, .gap = 8}),
                          Vec2{kPanel.width / 2, 206});
    grid->setAnchorPoint({0.5f, 0.5f});
    grid->setGoods(GoodsList(std::move(inside)));
    auto* buy = addChild(ui::newRedButton("购买宝箱 " + RechargeModel::priceOf(package), {210, 56}),
                         Vec2{kPanel.width / 2, 60});
    buy->setCoolingTime(1);  // a second tap would order twice
    buy->setName("buyBtn");
    // The package is copied into the handler: the reference given to the constructor may point
    // into the model's list, which setPackages replaces. The order goes out before the panel is
    // popped, while that copy is surely there.
    buy->onClick([this, package] {
        buyPackage(package);
        PanelManager::popView(this);
    });
}

void GoldChestView::open(const p_gold_goods& package) { PanelManager::pushAnew(make<GoldChestView>(package)); }
