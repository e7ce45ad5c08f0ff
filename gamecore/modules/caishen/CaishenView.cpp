/*
 * Builds the money tree panel and keeps it in step with its models. The constructor places the
 * nodes; the live numbers and states come afterwards, when onEnter() subscribes to the model
 * fields and then draws what they hold already. Free and forced shakes are requested through
 * CaishenController, and the panel itself changes only when a model reports a change. The free
 * button is spent, waiting or ready: refresh() paints these states, and shake() works them out
 * again from the model at the moment of the click.
 */
#include "gamecore/modules/caishen/CaishenView.h"

#include "engine/node/Action.h"
#include "engine/node/Particles.h"
#include "engine/node/Shapes.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/caishen/CaishenController.h"
#include "gamecore/modules/caishen/CaishenModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/yueka/YueKaModel.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static CaishenModel& model() { return CaishenModel::getInstance(); }
// Shared by the constructor and refresh(), which takes the word off the button during a wait and
// puts it back afterwards.
static constexpr const char* kFree = "免  费";

CaishenView::CaishenView() : BasePanel({.title = "#caishen/title.png"}), layout_("CaishenView") {
    // Sets tree_ and fallen_, which refresh() and showFallen() use without a null check.
    addGrove();
    layout_.add(this, ui::newPage({456, 502}), "side", -2);
    layout_.add(this, make<MoneyBar>(MoneyBar::Options{.step = 108, .label = {.fontSize = 18}}), "money", {0, 0.5f});

    layout_.add(this, ui::newCaption("摇一摇，落金币", 26), "freeText", {0, 0.5f});
    layout_.add(this, ui::newSpr(MoneyLabel::iconOf(Money::BoundSilver)), "freeMoney");
    // The parts are numbered from 1: the shakes left are part 2 and the maximum is part 4.
    // refresh() writes to them by number, so a part added in front would shift both.
    count_ = layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"剩余免费次数："}, {"0"}, {"/"}, {"1"}}), "count",
                         {0, 0.5f});
    const TextStyle hint{.size = 18, .color = ui::color::plain};
    layout_.add(this, ui::newLabel("（VIP等级越高，次数越多）", hint), "countHint", {0, 0.5f});
    free_ = layout_.add(this, ui::newGreenButton(kFree), "freeBtn");
    // This pause belongs to the button itself. The wait between two free shakes is a different
    // thing and comes from getRest().
    free_->setCoolingTime(0.5f);
    free_->onClick([this] { shake(); });
    // Takes the same layout place as the button, one level higher, so that the countdown appears
    // where the word was.
    rest_ = layout_.add(this, ui::newLabel("", {.size = 24, .color = ui::color::white, .stroke = 2}), "freeBtn", 1);
    rest_->setName("rest");

    layout_.add(this, ui::newCaption("强征", 26), "forceText", {0, 0.5f});
    layout_.add(this, ui::newSpr(MoneyLabel::iconOf(Money::Silver)), "forceMoney");
    // The price is part 2, which refresh() fills in; the currency picture follows as part 3.
    price_ = layout_.add(
        this, make<MultiLabel>(MultiLabel::Parts{{"强征费用:"}, {"0"}, {.picture = MoneyLabel::iconOf(Money::Gold)}}),
        "price", {0, 0.5f});
    layout_.add(this, ui::newLabel("(优先绑定元宝)", hint), "priceHint", {0, 0.5f});
    UIButton* force = layout_.add(this, ui::newRedButton("强  征"), "forceBtn");
    force->setCoolingTime(0.5f);
    // Unlike the free button, this one looks at neither the count nor the wait before it sends the
    // request.
    force->onClick([] { CaishenController::getRewardForce(); });

    // Background, texts and button are children of this one node, so showMonthCard() can hide the
    // whole offer with a single call.
    card_ = layout_.add(this, ui::newNode({432, 92}), "card", {0.5f, 0.5f});
    ui::alignCenter(*card_, *card_->addChild(ui::new9Spr("#common/smallBj.png", {432, 92})));
    card_->addChild(ui::newCaption("月卡会员", 24), {20, 60})->setAnchorPoint({0, 0.5f});
    card_->addChild(ui::newLabel("摇钱无冷却时间", hint), {20, 28})->setAnchorPoint({0, 0.5f});
    card_->addChild(ui::newYellowButton("成为会员"), {344, 46})->onClick([] {
        constexpr int kMonthCard = 4;
        openRecharge(kMonthCard);
    });
}

/// He who lets the money fall, before his tree, and below them how much it was the last time.
void CaishenView::addGrove() {
    constexpr Size kGrove{436, 502};
    layout_.add(this, ui::newScene("#caishen/ground.png", kGrove), "grove", -2);
    tree_ = layout_.add(this, ui::newSpr("#caishen/tree.png"), "tree");
    constexpr float kWords = 74;  // no coin falls onto them
    // Clips the coins to 428 x 428: 436 - 8 wide and 502 - 74 high.
    Node* rain =
        layout_.add(this, make<ClipNode>(Size{kGrove.width - 8, kGrove.height - kWords}), "rain", {0.5f, 0.5f});
    // The emitter's position is in the clip's own coordinates, hence the subtraction of kWords in
    // its height: 502 * 0.55 - 74 = 202.1. The end colour is white with alpha 0, so a coin fades
    // out instead of vanishing at once.
    rain->addChild(make<Particles>(Particles::Options{.picture = Pictures::find("particle/coin.png"),
                                                      .count = 16,
                                                      .life = {1.5f, 0.15f},
                                                      .angle = {270, 8},
                                                      .area = {170, 40},
                                                      .size = {26, 5},
                                                      .spin = {0, 200},
                                                      .endColor = {255, 255, 255, 0},
                                                      .speed = {50, 30},
                                                      .gravity = {0, -120}}),
                   Vec2{kGrove.width / 2, kGrove.height * 0.55f - kWords});
    Node* shadow = layout_.add(this, ui::newSpr("#common/shadow.png"), "shadow");
    shadow->setScale(1.6f, 0.5f);
    // The anchor is at the bottom centre, so the stretch of 1.2 percent lifts his head while his
    // feet stay on the shadow.
    layout_.add(this, ui::newSpr("#caishen/god.png"), "god", {0.5f, 0})
        ->runAction(action::forever(action::sequence(action::scaleTo(1.7f, 1, 1.012f, Ease::SineOut),  // he breathes
                                                     action::scaleTo(1.9f, 1, 1, Ease::SineIn))));
    // showFallen() replaces part 2, the amount, and part 3, the kind of money.
    fallen_ = layout_.add(this,
                          make<MultiLabel>(MultiLabel::Parts{{"上次落下 "}, {"0", ui::color::gold, 28}, {" "}},
                                           MultiLabel::Options{.fontSize = 20, .stroke = 2}),
                          "fallen", {0.5f, 0.5f});
    fallen_->addChild(ui::newLightBand({400, 44}), fallen_->getBox().center(), -1)->setName("band");
}

// The forced and the free shake pay in different money, so the unit is rewritten together with the
// amount. With an amount of 0 the line stays hidden.
void CaishenView::showFallen() {
    const auto& fallen = model().fallen;
    fallen_->setVisible(fallen.silver > 0);
    fallen_->setString(std::to_string(fallen.silver), 2);
    fallen_->setString(fallen.is_force ? " 金币" : " 绑定金币", 3);
    // The label's box changes with the number of digits, so the band has to be centred again after
    // both texts are set.
    fallen_->getChildByName("band")->setPosition(fallen_->getBox().center());
}

// Subscribes first and then draws once by hand, so that values already in the models appear
// without waiting for a new answer from the server.
void CaishenView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &CaishenModel::data, [this] { refresh(); });
    model().registerModelChanged(scope, &CaishenModel::fallen, [this] { showFallen(); });
    YueKaModel::getInstance().registerModelChanged(scope, &YueKaModel::info, [this] { showMonthCard(); });
    askAnew(scope, CaishenController::askInfo);
    showMonthCard();
    showFallen();
    refresh();
}

// The flag is read from DataGlobal, while the cue to read it again is a change of
// YueKaModel::info.
void CaishenView::showMonthCard() { card_->setVisible(!DataGlobal().month_vip); }

// Draws the count, the price and the state of the free button. With 2 shakes left and 90 seconds
// to wait, the count is green, the button shows the time on its plain face and the tree is bare;
// at 0 seconds the word, the green face and the ripe tree return.
void CaishenView::refresh() {
    // Before the first answer there is nothing to draw, and the lines below dereference data.
    if (!model().data) return;
    const int left = model().getLeft();
    const Color color = left > 0 ? ui::color::green : ui::color::red;
    count_->setString(std::to_string(left), 2);
    count_->setString(std::to_string(model().data->max_times), 4);
    for (const int part : {2, 3, 4}) count_->setColor(color, part);
    price_->setString(std::to_string(model().data->force_cost_gold), 2);
    free_->setGrey(left <= 0);
    // With no shake left the countdown gets 0, since a time on the button would promise a shake
    // that does not come. The callback keeps left by value, so it holds the count of this refresh
    // until a later one passes a new callback.
    ui::createCountDown(*rest_, left > 0 ? model().getRest() : 0, [this, left](Label& label, int seconds) {
        label.setString(seconds ? GameUtil::secondFormatTime(seconds) : "");
        free_->setString(seconds ? "" : kFree);
        free_->changeBtnImg(ui::facesOf(seconds ? "commonBtn" : "greenBtn"));  // green is what pays at once
        // Ripe needs both a shake left and no wait, the same two conditions under which shake()
        // asks for the reward.
        ui::changeSpr(tree_, left > 0 && !seconds ? "#caishen/ripe.png" : "#caishen/tree.png");
    });
}

// The order of the checks matters: the count comes before the wait, so nobody is offered to pay
// for clearing a wait when no free shake would follow it.
void CaishenView::shake() const {
    if (!model().data) return;
    if (model().getLeft() <= 0) return NotifyOnScreen::add("免费次数已用完");
    if (model().getRest()) return askToClear();
    CaishenController::getReward();
}

// The price in the text is worked out when the dialog opens and does not change while it stays
// open.
void CaishenView::askToClear() const {
    ui::createAlertView(
        {.btns = {{"取消"},
                  {"确定",
                   [] {
                       // The wait may run out while the dialog is open, so it is read again on
                       // confirmation and no request is sent when nothing is left to clear.
                       if (model().getRest()) CaishenController::clearCD();
                       else NotifyOnScreen::add("无需清除");
                   }}},
         .text = "您确定花费" + std::to_string(model().getRestCost()) + "元宝清除该CD么？(优先绑定元宝)",
         .alertTag = "sureBtn",
         .silence = AlertView::Silence::Ignore});
}
