/*
 * Lists the stones given by GodStoneModel::getStoneMax(), one to a row, with the cost of an
 * exchange and what he owns towards it, and sends the exchange when a row's button is pressed. The
 * cells read stoneData_ by index, so refresh() replaces the data first and redraws afterwards. A
 * finished deal, a change of essence or a change in the bag asks for such a redraw.
 */
#include "gamecore/modules/godStoneSys/GodStoneExchangePanel.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/godStoneSys/GodStoneEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

void exchange(const GodStoneModel::Stone& stone) {
    const auto* item = gameconfig::itemVO[stone.typeId];
    const GoodsModel* worn = item ? myRole().getEquipsByLoadPosition(item->kind) : nullptr;
    // The stone must not be worn, and anything with an id at the position of its kind stops the
    // exchange too.
    if (stone.isEquiped || (worn && worn->p_goods.id)) return NotifyOnScreen::add("神石只有在背包，才能兑换");
    // Copies the id, because the answer to the question below may come after the row has been
    // filled with another stone.
    const auto send = [id = stone.typeId] { ExchangeShopController::deal(id); };
    // The first stage replaces no stone and goes out without a question; from stage 2 on he must
    // agree to give up the one he has.
    if (stone.stage() <= 1) return send();
    ui::createAlertView({.btns = {{"取消"}, {"确定", send}},
                         .text = "进行兑换将把当前的神石替换为下一阶段的神石？",
                         .alertTag = "stoneExchange",
                         .silence = AlertView::Silence::Offer});
}

class StoneCell : public Node {
public:
    static constexpr Size kSize{872, 92};
    StoneCell() : Node(kSize) {
        item_ = addChild(make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true, .scale = 0.9f}), {52, 46});
        name_ = addChild(ui::newLabel("", {.size = 22, .stroke = 1}), {108, 46});
        name_->setAnchorPoint({0, 0.5f});
        button_ = addChild(ui::newRedButton("兑 换", {130, 50}), {784, 46});
        button_->setName("exchange");
        button_->setCoolingTime(1);  // a second stone of the first stage would be of no use
        stock_ = addChild(make<ProgressBar>(ProgressBar::Options{.size = {140, 24}}), {630, 30});
        top_ = addChild(ui::newLabel("宝石已达到最高等级", {.size = 18, .color = ui::color::green}), {776, 46});
    }
    // Fills the row anew for any stone, so nothing may be left from the one shown before.
    void show(const GodStoneModel::Stone& stone) {
        const auto* item = gameconfig::itemVO[stone.typeId];
        const auto cost = GodStoneModel::getCost(stone);
        item_->setGoods({.typeid_ = stone.typeId, .num = 1});
        name_->setString(std::string(item->name));
        name_->setColor(ui::goodsColor(item->color));
        // The two lines of text are rebuilt each time. They share one parent node, so removing
        // that takes both away.
        if (lines_) lines_->removeSelf();
        lines_ = addChild(ui::newNode({}), {290, 0});
        const bool isEnough = cost.owned >= cost.cost;
        MultiLabel::Parts need{{"需要: ", ui::color::def},
                               {std::to_string(cost.cost), isEnough ? ui::color::green : ui::color::red},
                               {cost.name, ui::color::yellow}};
        // From stage 2 on the stone of the stage before is needed as well. It is found as the id
        // just below: 1002 would ask for 1001. The ids of a series must therefore follow each
        // other.
        if (stone.stage() > 1 && !stone.isMax) {
            need.push_back({"+", ui::color::white});
            need.push_back({GameUtil::getItemName(stone.typeId - 1), ui::color::yellow});
        }
        lines_->addChild(make<MultiLabel>(std::move(need), MultiLabel::Options{.gap = 6}), {0, 62})
            ->setAnchorPoint({0, 0.5f});
        lines_
            ->addChild(make<MultiLabel>(MultiLabel::Parts{{"储量: ", ui::color::def},
                                                          {std::to_string(cost.owned), ui::color::white},
                                                          {cost.name, ui::color::yellow}},
                                        MultiLabel::Options{.gap = 6}),
                       {0, 30})
            ->setAnchorPoint({0, 0.5f});
        // A cost of 0 means that there is nothing to exchange here: bar and button are hidden.
        stock_->setVisible(cost.cost > 0);
        stock_->setProgress(cost.owned, cost.cost);
        button_->setVisibleEnable(cost.cost > 0);
        // Comes after setVisibleEnable(), which would otherwise undo it: with a cost of 50 and 30
        // owned the button stays in sight but cannot be pressed.
        button_->enable(cost.cost > 0 && isEnough);
        // The handler keeps its own copy of the stone, since refresh() replaces the list that the
        // reference points into.
        button_->onClick([stone] { exchange(stone); });
        top_->setVisible(stone.isMax);
    }

private:
    GoodsItem* item_;
    ProgressBar* stock_;
    Label *name_, *top_;
    UIButton* button_;
    Node* lines_ = nullptr;
};

}  // namespace

GodStoneExchangePanel::GodStoneExchangePanel()
    : BasePanel({.title = "神石兑换"}), stoneData_(GodStoneModel::getStoneMax()) {
    const Rect inner = getInner();
    // The number of rows is taken from stoneData_, which the initialiser list has filled by now.
    // Cell indices count from 1, hence the − 1 in the callback.
    list_ = addChild(
        ui::newSimpleTableview(
            {.count = int(stoneData_.size()),
             .viewSize = {StoneCell::kSize.width, inner.height - 12},
             .cellSize = StoneCell::kSize,
             .gap = ui::gapOfWholeRows(inner.height - 12, StoneCell::kSize.height, 4),
             .off = "#common/celBg1_1.png",
             .on = "#common/celBg1_2.png",
             .scrollBar = true},
            [] { return make<StoneCell>(); }, [this](StoneCell& cell, int i) { cell.show(stoneData_[size_t(i) - 1]); }),
        {inner.x + (inner.width - StoneCell::kSize.width) / 2, inner.y + 6});
}

// One exchange can set off several of these at once, so they ask for a redraw soon instead of
// calling refresh() themselves.
void GodStoneExchangePanel::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::EXCHANGE_NPC_DEAL_SUCCESS, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::GOD_ESSENCE_CHANGED, [this] { refreshSoon(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
}

void GodStoneExchangePanel::refresh() {
    // Fetched again as a whole, because an exchange can change the stone of a row as well as the
    // stock.
    stoneData_ = GodStoneModel::getStoneMax();
    list_->flushView();
}
