/*
 * Shows the hero's segment and specialization on the left, where proficiency can be bought for
 * gold, and on the right offers to make a contract that carries them. refresh() redraws everything
 * from the model and puts the chosen number of purchases back to 1, while showPrice() updates only
 * what depends on that number and the gold. whyNot() is the common test behind the number
 * selector, the button's grey state and the final request. Both buttons only send requests, and
 * the view changes when the model does.
 */
#include "gamecore/modules/alchemist/AlchemistSegmentView.h"

#include "gameconfig/alchemist_level.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/config/MoneyCell.h"
#include "gamecore/modules/alchemist/AlchemistController.h"
#include "gamecore/modules/alchemist/AlchemistModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"
#include "proto/alchemist.h"

static constexpr int kHelp = 143;
static AlchemistModel& model() { return AlchemistModel::getInstance(); }

AlchemistSegmentView::AlchemistSegmentView(Size room) : BaseLayer({.enabled = false}), layout_("AlchemistSegmentView") {
    setContentSize(room);
    // Two equal pages with a gap of 6 between them: a room 806 wide gives pages of 400, centred at
    // 200 and 606.
    const float half = (room.width - 6) / 2;
    for (const float x : {half / 2, room.width - half / 2})
        addChild(ui::newPage({half, room.height}), {x, room.height / 2}, -2);
    addTraining();
    addContract();
}

void AlchemistSegmentView::addTraining() {
    layout_.add(this, ui::newTrigrams(210), "emblem", -2);
    emblem_ = layout_.add(this, ui::newSpr(""), "emblem", -1);
    emblem_->setScale(0.8f);
    layout_.add(this, ui::new9Spr("#common/nameband.png", {200, 46}), "level", -1);
    level_ = layout_.add(
        this, ui::newLabel("", {.size = 36, .color = ui::color::gold, .face = Face::Title, .stroke = 2}), "level");
    const auto words = [this](const char* at) {
        return layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), at);
    };
    kind_ = words("kind"), range_ = words("range");
    exp_ = layout_.add(this, make<ProgressBar>(ProgressBar::Options{.size = {400, 26}}), "exp");
    number_ = layout_.add(this,
                          make<NumberSelect>(NumberSelect::Options{.max = 999'999,
                                                                   .onChange = [this](int64_t) { showPrice(); },
                                                                   .isNumAvailable =
                                                                       [this](int64_t wanted) {
                                                                           // A count of 1 is accepted even if it cannot be
                                                                           // bought, so the selector always has a valid value;
                                                                           // the greyed button shows that the purchase is
                                                                           // impossible.
                                                                           const char* why =
                                                                               wanted > 1 ? whyNot(wanted) : nullptr;
                                                                           if (why) NotifyOnScreen::add(why);
                                                                           return !why;
                                                                       }}),
                          "number");
    using Parts = MultiLabel::Parts;
    cost_ = layout_.add(
        this,
        make<MultiLabel>(Parts{{"消耗 "}, {"0", ui::color::yellow}, {.picture = MoneyLabel::iconOf(Money::Gold)}}),
        "cost", {0, 0.5f});
    gain_ =
        layout_.add(this, make<MultiLabel>(Parts{{"获得 "}, {"0", ui::color::green}, {" 熟练度"}}), "gain", {0, 0.5f});
    train_ = layout_.add(this, ui::newRedButton("快速提升"), "train");
    train_->onClick([this] { train(); });
    top_ = layout_.add(this, ui::newSummit("已达最高段位", 150), "top");
    layout_.add(this, ui::newHelpButton(kHelp), "help");
}

void AlchemistSegmentView::addContract() {
    layout_.add(this, ui::newCaption("炼金契约", 28), "contractTitle");
    layout_.add(this, ui::newRays(), "contract", -1)->setScale(0.6f);
    layout_.add(this, ui::newGoodsItem(AlchemistModel::kContract, 1, 1.3f), "contract");
    contract_ =
        layout_.add(this, ui::newLabel("", {.size = 22, .color = ui::color::gold, .stroke = 1}), "contractName");
    layout_
        .add(this,
             ui::newLabel("洗炼时放入契约，\n便以制作者的段位与专精洗炼", {.size = 18, .color = ui::color::plain}),
             "contractHint")
        ->setAlign(Label::Align::Center);
    copy_ = layout_.add(this, make<CostLine>(), "copyCost");
    UIButton* copy = layout_.add(this, ui::newBlueButton("制作契约"), "copy");
    copy->onClick([] { AlchemistController::asking().send(m_alchemist_make_contract_tos{}); });
    // Keeps a quick double tap from asking for a second contract.
    copy->setCoolingTime(1);
}

void AlchemistSegmentView::onEnter() {
    model().registerModelChanged(scope, &AlchemistModel::state, [this] { refreshSoon(); });
    // Gold affects only the price line and the button. A full refresh here would throw away the
    // number the player has chosen.
    PlayerFacts::getInstance().registerModelChanged(scope, &PlayerFacts::gold, [this] { showPrice(); });
    refresh();
}

// Returns the text to show, or null if the purchases are possible. The segment's limit is tested
// before the gold: with 3 remaining and 2 affordable, 4 meets the limit, 3 lacks gold and 2 is
// fine.
const char* AlchemistSegmentView::whyNot(int64_t purchases) const {
    const auto [remaining, affordable] = model().getPurchases(PlayerFacts::getInstance().gold);
    return purchases > remaining ? "达到该等级上限" : purchases > affordable ? "元宝不足" : nullptr;
}

void AlchemistSegmentView::refresh() {
    const auto& state = model().state;
    const alchemist_levelRow& row = model().getRow();
    const std::string segment = std::to_string(state.level) + "段";
    level_->setString(segment);
    // Reads the first character of the name, which is the terminating zero while there is no
    // specialization. The emblem then stays hidden and no picture is looked up for it.
    const bool isSpecialist = *AlchemistModel::getKindName(state.specialization);
    emblem_->setVisible(isSpecialist);
    if (isSpecialist) ui::changeSpr(emblem_, "#alchemist/card" + std::to_string(state.specialization) + ".png");
    kind_->setString(std::string("专精：") + AlchemistModel::getKindName(state.specialization));
    range_->setString("洗炼装备：" + std::to_string(row.min_grade) + "-" + std::to_string(row.grade) + "转");
    // An exp of 0 marks the highest segment; the bar gets 1 out of 1 so that its maximum is never
    // zero.
    exp_->setProgress(row.exp ? state.exp : 1, std::max(1, row.exp));
    top_->setVisible(!row.exp);
    // Nothing can be bought at the highest segment, so the buying controls give way to the summit
    // sign.
    for (Node* part : std::initializer_list<Node*>{exp_, number_, cost_, gain_, train_}) part->setVisible(row.exp);
    contract_->setString(segment + AlchemistModel::getTypeName(state.specialization) + "契约");
    const MoneyCell price(row.copy_cost);
    // A row without a copy price falls back to 100.
    copy_->setCost(Money::BoundGold, price.amount ? price.amount : 100);
    number_->setNum(1);
    // The row may have changed while the number stays at 1, so the price is written here without
    // relying on the selector's onChange.
    showPrice();
}

void AlchemistSegmentView::showPrice() {
    const alchemist_levelRow& row = model().getRow();
    const int64_t purchases = number_->getNum();
    // Both figures grow with the number: 3 purchases at 50 gold and 20 proficiency each show 150
    // and 60.
    cost_->setString(std::to_string(purchases * MoneyCell(row.gold).amount), 2);
    gain_->setString(std::to_string(purchases * row.exp_fast), 2);
    train_->setGrey(whyNot(purchases) != nullptr);
}

void AlchemistSegmentView::train() {
    const int64_t purchases = number_->getNum();
    // Tested once more on tapping, because a number of 1 passes the selector unchecked and gold
    // may have been spent since a larger one was chosen.
    if (const char* why = whyNot(purchases)) return NotifyOnScreen::add(why);
    // The selector ends at 999,999, so the count fits into 32 bits.
    AlchemistController::asking().send(m_alchemist_fast_exp_tos{.times = int32_t(purchases)});
}
