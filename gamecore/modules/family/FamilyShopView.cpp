/*
 * Shows the guild's stock as cards, three in a row, with the player's contribution, and asks
 * before a purchase. Cards read the stock from FamilyDepotModel by an index that counts from 1. A
 * change of the stock or of the contribution asks for a refresh, which rewrites the sum, the list
 * and the sign for an empty shop together. A card's button comes back to buy() with the card's
 * index, and only a confirmed question reaches the controller.
 */
#include "gamecore/modules/family/FamilyShopView.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyDepotModel.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static FamilyDepotModel& shop() { return FamilyDepotModel::getInstance(); }

namespace {
constexpr Size kCard{286, 408};
/// A good on display: few are sold, and each for what a member gave in weeks.
class Card : public Node {
public:
    // The button passes index_ as it stands at the tap, so the one handler made here serves
    // whatever good show() put on the card last.
    explicit Card(std::function<void(int)> buy) : Node(kCard) {
        const float middle = kCard.width / 2;
        constexpr Vec2 kGoods{kCard.width / 2, 262};
        addChild(ui::newRays(), kGoods)->setScale(0.66f);
        item_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .scale = 1.8f}), kGoods, 1);
        const auto label = [&](Color color, float size, float y) {
            Label* l = addChild(ui::newLabel("", {.size = size, .color = color}), {middle, y});
            l->setAnchorPoint({0.5f, 0.5f});
            return l;
        };
        name_ = label(ui::color::def, 24, 374), price_ = label(ui::color::yellow, 20, 148),
        left_ = label(ui::color::plain, 18, 116);
        auto* press = addChild(ui::newRedButton("购 买", {150, 52}), {middle, 52});
        press->setAnchorPoint({0.5f, 0.5f});
        press->setCoolingTime(0.5f);
        press->onClick([this, buy = std::move(buy)] { buy(index_); });
    }
    // The index counts from 1, so card 1 reads element 0. The caller must have checked it against
    // the stock; nothing is checked here.
    void show(int index) {
        index_ = index;
        const p_fmlshop_item& what = shop().family_shop_goods[size_t(index) - 1];
        item_->setGoods({.typeid_ = what.id, .num = 1, .bind = true});
        name_->setString(GameUtil::getItemName(what.id));
        price_->setString("消耗贡献度：" + std::to_string(what.price));
        left_->setString("剩余：" + std::to_string(what.num) + "个");
    }

private:
    int index_ = 0;
    GoodsItem* item_;
    Label *name_, *price_, *left_;
};
}  // namespace

FamilyShopView::FamilyShopView() : BasePanel({.title = "行会商店"}) {
    Layout layout("FamilyShopView");
    layout.add(this, ui::newPage(Size{getInner().width, getInner().height}), "back", -1);
    have_ = layout.add(this, make<MultiLabel>(MultiLabel::Parts{{"贡献度：", ui::color::def}, {"0", ui::color::green}}),
                       "have", {0, 0.5f});
    layout.add(this, ui::newLabel("行会等级越高，商品种类越多，每天6点刷新", {.size = 18, .color = ui::color::plain}),
               "hint", {1, 0.5f});
    list_ = layout.add(this,
                       ui::newSimpleTableview(
                           {.viewSize = {kCard.width * 3 + 18, 420},
                            .cellSize = kCard,
                            .gap = 6,
                            .columns = 3,
                            .selected = 0,
                            .off = "#common/celBg1_1.png",
                            .scrollBar = true},
                           [this] { return make<Card>([this](int i) { buy(i); }); },
                           [](Card& card, int i) {
                               // The stock may have shrunk since the last flushView(). A card
                               // beyond its end keeps what it had instead of reading past the
                               // vector.
                               if (size_t(i) <= shop().family_shop_goods.size()) card.show(i);
                           }),
                       "list");
    none_ = layout.add(this, ui::newNothing("商店里的东西都卖完了", "#nothing/stall.png"), "none");
}

// Listeners are registered before the stock is asked for, so the answer finds them in place. Until
// then refresh() shows what the model already holds.
void FamilyShopView::onEnter() {
    BasePanel::onEnter();
    shop().registerModelChanged(scope, &FamilyDepotModel::family_shop_goods, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_FAMILY_CONTRIBUTE_CHANGE_A, [this] { refreshSoon(); });
    askAnew(scope, FamilyController::askForShop);
    refresh();
}

void FamilyShopView::refresh() {
    have_->setString(std::to_string(FamilyModel::getMySelfFamilyContribution()));
    list_->flushView(int(shop().family_shop_goods.size()));
    none_->setVisible(shop().family_shop_goods.empty());
}

// Looks at the stock as it is now, not as the card showed it. An index that is gone, or a player
// without a member record, ends the call silently; a good that is sold out or too dear is answered
// with a message. A price of 30000 passes with exactly 30000 contribution and fails with 29999.
void FamilyShopView::buy(int index) {
    const auto& all = shop().family_shop_goods;
    if (index < 1 || size_t(index) > all.size() || !FamilyModel::getInstance().getFamilyMyinfo()) return;
    const p_fmlshop_item& what = all[size_t(index) - 1];
    if (what.num <= 0) return NotifyOnScreen::add("物品已经没有库存了！");
    if (what.price > FamilyModel::getMySelfFamilyContribution()) return NotifyOnScreen::add("贡献度不足！");
    // The action takes a copy of the id, because `what` refers into the stock, and that may be
    // replaced while the question is open.
    ui::createAlertView(
        {.btns = {{}, {.action = [id = what.id] { FamilyController::buy(id); }}},
         .text = "确定使用" + std::to_string(what.price) + "贡献度购买" + GameUtil::getItemName(what.id) + "吗？",
         .alertTag = "bugfmlgoods",
         .silence = AlertView::Silence::Offer});
}
