/*
 * Lets the player choose a number of trainings, shows their cost beside the coins held, and sends
 * the purchase. A new number runs `ask`; a change of either balance runs `show`, which rewrites
 * the coins held and then runs `ask` too, so the cost and the button's grey follow both. The panel
 * closes right after sending and does not wait for the answer.
 */
#include "gamecore/modules/horcrux/BuyLieHunView.h"

#include "gameconfig/hunqiBasic.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/horcrux.h"

BuyLieHunView::BuyLieHunView()
    : BasePanel({.style = 2, .size = {460, 320}, .title = "购买培养次数", .isQuestion = true}) {
    addChild(ui::newInLight("#horcrux/book.png", 120), {88, 176});
    const float middle = getContentSize().width / 2, right = middle + 66;
    const int price = HorcruxModel::getRules().consume_silver;
    constexpr float kColumn = 102;  // both lines begin at the buttons' edge
    auto* cost = addChild(make<CostLine>("需要金币:"), {right - kColumn, 156});
    UIButton* buy = addChild(ui::newRedButton("购 买"), {middle + 95, 52});
    // `times` has 64 bits, so the product does as well. At a price of 500, 3 trainings would cost
    // 1500.
    const auto ask = [cost, price, buy](int64_t times) {
        cost->setCost(Money::Silver, price * times);
        buy->setGrey(!cost->isEnough());  // a tap still says how to get more
    };
    auto* number = addChild(make<NumberSelect>(NumberSelect::Options{.max = 100, .onChange = ask}), {right, 214});
    number->setAnchorPoint({0.5f, 0.5f});
    auto* owned = addChild(
        make<MultiLabel>(MultiLabel::Parts{{"持有金币:", ui::color::def}, {.picture = "#common/silver.png"}, {"0"}}),
        {right - kColumn, 120});
    for (Node* line : {static_cast<Node*>(cost), static_cast<Node*>(owned)}) line->setAnchorPoint({0, 0.5f});
    PlayerFacts& player = PlayerFacts::getInstance();
    // Bound and unbound coins are shown as one sum. It goes into part 3, counted from 1 after the
    // caption and the picture.
    const auto show = [&player, owned, number, ask] {
        owned->setString(std::to_string(player.silver + player.silver_bind), 3);
        ask(number->getNum());
    };
    for (const auto balance : {&PlayerFacts::silver, &PlayerFacts::silver_bind})
        player.registerModelChanged(scope, balance, show);
    // Fills in the real balance and the first cost at once; until then the label holds a plain 0.
    show();
    addChild(ui::newCommonButton("取 消"), {middle - 95, 52})->onClick([this] { onCloseClickedHandler(); });
    buy->setCoolingTime(1);
    buy->onClick([this, number] {
        ProtoManager::send(m_hunqi_refine_times_tos{.buy = int(number->getNum())});
        onCloseClickedHandler();
    });
}
