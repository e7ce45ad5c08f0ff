/*
 * Offers two kinds of rose as cards and sends the selected one, or opens the buying window when
 * the bag has none. The constructor builds the list and sets the first selection. While the window
 * is open, a change in the bag asks for a refresh, which fills the cards again with the counts of
 * that moment. Cards and selection count from 1, kRoses from 0, so every lookup takes one off.
 */
#include "gamecore/modules/marriage/MarriageFlowerView.h"

#include "gameconfig/itemVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/marriage/MarriageModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

// The order matters: it decides which card shows which rose, which picture goes with it (rose1 or
// rose2) and which card is selected at the start.
static constexpr int kRoses[] = {20051701, 20051702};
static constexpr Size kCard{270, 262};

// One type may lie in several stacks, so their numbers are added: stacks of 99 and 5 give 104.
static int held(int type) {
    int count = 0;
    for (const GoodsModel* goods : BagModel::getInstance().getBagGoodsByTypeid(type)) count += goods->p_goods.num;
    return count;
}

static Owned<Node> newCard() { return ui::newNode(kCard); }
// Runs again on a card that is already filled, so the old content is cleared first.
static void fillCard(Node& card, int index) {
    const int type = kRoses[index - 1];
    card.removeAllChildren();
    const Vec2 middle{kCard.width / 2, 162};
    constexpr float kRim = 4;
    // The last card alone has rays behind its rose. They are cut off 4 inside the card's edge, at
    // 262 by 254, and since the clip node starts at that rim, the rim is taken off the middle
    // again.
    if (index == int(std::size(kRoses)))
        card.addChild(make<ClipNode>(Size{kCard.width - 2 * kRim, kCard.height - 2 * kRim}), Vec2{kRim, kRim})
            ->addChild(ui::newRays(), middle - Vec2{kRim, kRim})
            ->setScale(0.85f);
    card.addChild(ui::newSpr("#marriage/rose" + std::to_string(index) + ".png"), middle);
    card.addChild(ui::newLabel(std::string(gameconfig::itemVO[type]->name), {.size = 20, .color = ui::color::def}),
                  {kCard.width / 2, 46});
    // Red is for none at all; a single rose already turns the number green.
    const int count = held(type);
    card.addChild(make<MultiLabel>(
                      MultiLabel::Parts{{"拥有："}, {std::to_string(count), count ? ui::color::green : ui::color::red}},
                      MultiLabel::Options{.fontSize = 18}),
                  {kCard.width / 2, 20})
        ->setAnchorPoint({0.5f, 0.5f});
}

MarriageFlowerView::MarriageFlowerView(const ItemWindow& chosen)
    : BasePanel({.style = 2, .size = {600, 480}, .title = "献 花", .isQuestion = true}) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    layout_.add(this,
                make<MultiLabel>(MultiLabel::Parts{
                    {"送给："}, {MarriageModel::getInstance().getLoverName(), ui::color::yellow, 22}}),
                "to", Vec2{0.5f, 0.5f});
    // The second card is selected only if the window was opened for that rose; any other type
    // falls back to the first. Two cards and the gap make 552, so both fit without scrolling.
    list_ = layout_.add(this,
                        ui::newSimpleTableview({.count = int(std::size(kRoses)),
                                                .viewSize = {2 * kCard.width + 12, kCard.height},
                                                .cellSize = kCard,
                                                .gap = 12,
                                                .horizontal = true,
                                                .selected = chosen.typeid_ == kRoses[1] ? 2 : 1,
                                                .off = "#common/celBg1_1.png",
                                                .on = "#common/celBg1_2.png",
                                                .scroll = false},
                                               newCard, fillCard),
                        "roses");
    layout_.add(this, ui::newRedButton("立即送出", {180, 56}), "give")->setCoolingTime(1)->onClick([this] { give(); });
}

void MarriageFlowerView::onEnter() {
    BasePanel::onEnter();
    // The counts come from the bag and would go stale after a gift or a purchase without this.
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
}
void MarriageFlowerView::refresh() { list_->flushView(); }

/// Whoever has none may buy some at once.
void MarriageFlowerView::give() {
    const int type = kRoses[list_->getSelected() - 1];
    const auto& stacks = BagModel::getInstance().getBagGoodsByTypeid(type);
    // Only the first stack is looked at, and it is the one handed over for use.
    if (!stacks.empty() && stacks.front()->p_goods.num > 0) return BagController::sendUseGoodsHandler(*stacks.front());
    NotifyOnScreen::add("该类型的玫瑰不足");
    // A rose without a row in quickbuyshop2 gets the notice alone.
    if (const auto* offer = gameconfig::quickbuyshop2[type])
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer});
}
