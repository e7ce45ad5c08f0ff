/*
 * Shows an altar with the price and the hunt button below it, and the depot on a shelf to the
 * right. The button hands the hunt to HorcruxController; the burst on the altar starts on
 * HORCRUX_HUNTED and not on the press. light_ and isPlaying_ hold what the altar shows: rest puts
 * up the quiet effect, play swaps it for the burst, and the end of the burst leads back to rest.
 */
#include "gamecore/modules/horcrux/LieHunView.h"

#include "gameconfig/hunqiBasic.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/horcrux/HorcruxController.h"
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/modules/horcrux/HorcruxShelf.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

LieHunView::LieHunView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    const Size page{room.width - HorcruxShelf::kSize.width - 8, room.height}, hall{page.width - 20, 338};
    addChild(ui::newPage(page), {page.width / 2, page.height / 2}, -1);
    auto stage = make<Stage>(hall);
    // Read before the stage is moved into addChild below, after which the pointer is empty.
    const float feet = stage->getFeet();
    stage->setAnchorPoint({0, 0});
    // altar_ is a node inside the stage, so its place is counted from the stage's corner and the
    // effects shown on it move with the stage.
    altar_ = addChild(std::move(stage), {10, page.height - hall.height - 10})
                 ->addChild(ui::newNode({}), {hall.width / 2, feet + 14}, 2);
    const std::string price = std::to_string(HorcruxModel::getRules().advanced_gold);
    addChild(make<HtmlLabel>("消耗<font color='#23e342'>" + price + "</font>元宝猎魂一次(优先绑定元宝)",
                             HtmlLabel::Options{.fontSize = 19}),
             {page.width / 2, 84})
        ->setAnchorPoint({0.5f, 0.5f});
    UIButton* hunt = addChild(ui::newRedButton("猎魂"), {page.width / 2, 38});
    hunt->setName("hunt");
    hunt->onClick(HorcruxController::hunt);
    addChild(ui::newHelpButton(27));
    const auto tell = [](const p_hunqi& artifact) {
        GoodsModel goods(artifact.goods);
        GoodsTip::showGoodsTip(&goods, {.hideButtons = true, .noCompare = true});
    };
    // The hint comes with one example for each of the four kinds, the first in its book. A kind
    // with an empty book is left out, as front() may not be called on it.
    PieceGrid::Wanted wanted{.hint = "点击左侧的“猎魂”即可获得"};
    for (const int kind : {HorcruxModel::Attack, HorcruxModel::Defence, HorcruxModel::Aid, HorcruxModel::Recovery})
        if (const auto book = HorcruxModel::getInstance().getBook(kind); !book.empty())
            wanted.goods.push_back(book.front().goods.typeid_);
    addChild(make<HorcruxShelf>(HorcruxShelf::Options{.caption = "魂器仓库",
                                                      .goods = [] { return HorcruxModel::getInstance().state.depot; },
                                                      .tap = tell,
                                                      .wanted = wanted}),
             {page.width + 8, 0});
    // Loaded ahead, so that the first burst need not wait for its pictures.
    AnimationManager::preload(AnimationManager::TYPE_EFFECT, "liehun_1");
    // Needs altar_, so it can only run once the stage stands.
    rest();
}

void LieHunView::onEnter() {
    BaseLayer::onEnter();
    Dispatcher::addEventListener(scope, EventType::HORCRUX_HUNTED, [this] { play(); });
}

// Clearing isPlaying_ is what lets the next hunt play its burst again.
void LieHunView::rest() {
    isPlaying_ = false;
    light_ = Ref<Node>(AnimationManager::showEffect(altar_, {.id = "liehun_0", .blend = true}));
}
void LieHunView::play() {
    // Hunts that are answered during a burst add nothing: three in quick succession show one
    // burst.
    if (std::exchange(isPlaying_, true)) return;
    // The quiet effect goes first, so the two do not lie over each other; rest makes a new one
    // afterwards.
    if (light_) light_->removeSelf();
    AnimationManager::showEffect(altar_, {.id = "liehun_1", .loop = false, .blend = true, .onEnd = [this] { rest(); }});
}
