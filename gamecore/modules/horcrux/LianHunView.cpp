/*
 * Lets the player pick an artifact on the shelf at the right and train it on the page at the left.
 * A tap on the shelf calls show, which fills the page and stores the type and whether a next level
 * exists; train and pointTheWay work from those two. refresh leaves the artifact alone and
 * rewrites the cost and the trainings left, on entering and again after the bag or that number
 * changes. Training itself is handed to HorcruxController, so nothing here changes experience or
 * level.
 */
#include "gamecore/modules/horcrux/LianHunView.h"

#include "gameconfig/hunqiBasic.h"
#include "gameconfig/hunqiProperty.h"
#include "gameconfig/hunqi_up.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/horcrux/HorcruxController.h"
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/modules/horcrux/HorcruxShelf.h"
#include "gamecore/modules/horcrux/TrainingText.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

// kRoom is given to the step only while there is a next level; at the top the bar and the cost
// lines are hidden and need no room.
static constexpr float kHead = 86, kRoom = 94;
static HorcruxModel& model() { return HorcruxModel::getInstance(); }

/// "对战士增加攻击力55" in its two halves.
static std::string effectName(const hunqi_upRow& step) {
    // An attribute type without a row gives an empty name, and effectValue then keeps the whole
    // description.
    const auto* row = gameconfig::hunqiProperty[step.attr_type];
    return row ? std::string(row->attr_name_cn) : std::string();
}
// Cuts the name off by its length alone, without comparing the text: if the name is "对战士增加攻击力",
// then "对战士增加攻击力55" leaves "55". The min keeps substr from throwing when the description is
// shorter than the name.
static std::string effectValue(const hunqi_upRow& step) {
    const std::string name = effectName(step);
    std::string value(step.desc.substr(std::min(name.size(), step.desc.size())));
    // Each bracket is several bytes long, so it is searched and erased as a string. Only the first
    // of each kind is removed.
    for (const std::string_view bracket : {"（", "）"})
        if (const size_t at = value.find(bracket); at != value.npos) value.erase(at, bracket.size());
    return value.empty() ? "0" : value;
}

LianHunView::LianHunView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    const Size page{room.width - HorcruxShelf::kSize.width - 8, room.height};
    const float middle = page.width / 2, head = page.height - kHead / 2;
    addChild(ui::newPage({page.width, kHead}), {middle, head}, -1);
    // Starts without goods; show puts the chosen artifact in.
    item_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true,
                                                                 .clickCallback =
                                                                     [](GoodsModel& goods) {
                                                                         GoodsTip::showGoodsTip(
                                                                             &goods,
                                                                             {.hideButtons = true, .noCompare = true});
                                                                     }}),
                     {52, head});
    name_ = addChild(ui::newLabel("", {.size = 24, .color = ui::color::gold}), {106, head + 17});
    effect_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::plain}), {106, head - 17});
    // Anchored at the left edge, so that a longer name grows to the right and not over the icon.
    for (Node* text : {name_, effect_}) text->setAnchorPoint({0, 0.5f});

    const Size body{page.width, page.height - kHead - 8};
    // Both buttons end in train and differ only in the flag. show greys the second one by its
    // number, so their order matters.
    step_ = addChild(make<GrowthStep>(GrowthStep::Options{
                         .size = body,
                         .buttons = {{"培 养", [this] { train(false); }}, {"一键培养", [this] { train(true); }}},
                         .top = "已是最高等级"}),
                     {middle, body.height / 2});
    // The bar is a child of this layer and not of training_, so show has to hide the two
    // separately.
    bar_ = addChild(make<ProgressBar>(ProgressBar::Options{.size = {page.width - 130, 24}}), {middle + 48, 156}, 1);
    training_ = addChild(ui::newNode({}), 1);
    training_->addChild(ui::newLabel("培养经验：", {.size = 18, .color = ui::color::def}), {20, 156})
        ->setAnchorPoint({0, 0.5f});
    const auto line = [&](const MultiLabel::Parts& parts, Vec2 at) {
        auto* text = training_->addChild(make<MultiLabel>(parts, MultiLabel::Options{.fontSize = 18, .gap = 3}), at);
        text->setAnchorPoint({0, 0.5f});
        return text;
    };
    // refresh writes into the parts by number, counted from 1: the experience is part 2 and the
    // pills are part 4. Adding or moving a part here means changing those numbers too.
    cost_ = line({{"消耗:"}, {"", ui::color::lightBlue}, {"或"}, {"", ui::color::lightBlue}}, {20, 127});
    left_ = line({{"剩余次数:"}, {"", ui::color::green}, {"次"}}, {20, 98});
    line({{"月卡"}, {"次数", ui::color::green}, {"更多，几率"}, {"双倍", ui::color::green}}, {206, 98});
    addChild(ui::newHelpButton(29));

    // The sign is looked up by name, so a cell that is dressed again gets no second one, and a
    // cell whose artifact is no longer worn has its sign hidden. A cell without a model counts as
    // not worn.
    const auto mark = [](GoodsItem& item) {
        constexpr std::string_view kWorn = "worn";
        Node* sign = item.getChildByName(kWorn);
        const bool isWorn = item.getModel() && model().isWorn(item.getModel()->p_goods.typeid_);
        if (!sign && isWorn) {
            sign = item.addChild(ui::newSpr("#horcrux/yizhuangbei.png"), {GoodsItem::kSize - 15, 15}, 6);
            sign->setName(std::string(kWorn));
        }
        if (sign) sign->setVisible(isWorn);
    };
    // A tap leads to show, which writes to the item, the labels, the step and the bar, so the
    // shelf comes after all of them.
    addChild(make<HorcruxShelf>(HorcruxShelf::Options{.caption = "我的魂器",
                                                      .goods = [] { return model().getAll(); },
                                                      .tap = [this](const p_hunqi& a) { show(a); },
                                                      .dress = mark,
                                                      .chooses = true}),
             {page.width + 8, 0});
}

void LianHunView::onEnter() {
    BaseLayer::onEnter();
    model().registerModelChanged(scope, &HorcruxModel::trainings, [this] { refreshSoon(); });
    // The pills in the cost line are counted from the bag, so a change there matters even when no
    // training took place.
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    // The constructor leaves the price and the count blank; this fills them in.
    refresh();
}
void LianHunView::onExit() {
    // Reported only on leaving, and only if the guide was put up here, so pointTheWay can take it
    // away and bring it back during one visit.
    if (wasGuided_) HorcruxModel::setGuided(HorcruxModel::ToTrain);
    BaseLayer::onExit();
}

void LianHunView::show(const p_hunqi& artifact) {
    const p_goods& goods = artifact.goods;
    // Steps are looked up by type and level. No row for the level above means that the artifact is
    // at the top.
    const auto *now = HorcruxModel::getStep(goods.typeid_, goods.reinforce_result),
               *next = HorcruxModel::getStep(goods.typeid_, goods.reinforce_result + 1);
    // Without a row for the present level the page stays as it was, and type_ still names the
    // artifact it shows.
    if (!now) return;
    type_ = goods.typeid_;
    isTop_ = !next;
    p_goods shown = goods;
    // Cleared on a copy, so the artifact that was passed in keeps its position.
    shown.loadposition = 0;
    item_->setGoods(shown);
    name_->setString(GameUtil::getItemName(type_));
    effect_->setString(effectName(*now));
    const auto level = [&](int number) {
        return std::to_string(number) + "/" + std::to_string(HorcruxModel::getMaxLevel(type_)) + "级";
    };
    // At the top the values for the next level are empty strings, since next is null there and
    // must not be read.
    step_->show({.now = level(goods.reinforce_result),
                 .next = next ? level(goods.reinforce_result + 1) : "",
                 .attributes = {{"效果：", effectValue(*now), next ? effectValue(*next) : ""},
                                {"战斗力：", std::to_string(now->combat_power),
                                 next ? std::to_string(next->combat_power) : ""}},
                 .room = isTop_ ? 0 : kRoom,
                 .isTop = isTop_});
    // train tests isTop_ as well, so a press that arrives in spite of the grey gets a notice and
    // sends nothing.
    step_->getButton(2)->setGrey(isTop_);
    for (Node* part : {training_, static_cast<Node*>(bar_)}) part->setVisible(!isTop_);
    // The row's exp is what this level needs: 50 of 200 gives 25. A level that needs 0 shows a
    // full bar instead of dividing by 0.
    bar_->setPercentage(now->exp ? float(double(artifact.exp) * 100 / double(now->exp)) : 100);
    bar_->setString(TrainingText::progress(artifact.exp, now->exp));
    pointTheWay();
}

/// As long as there is something to train with.
void LianHunView::pointTheWay() {
    const bool isDue =
        type_ && !isTop_ && !HorcruxModel::wasGuided(HorcruxModel::ToTrain) && model().isNotice(HorcruxModel::Train);
    // Stores the new answer and compares it with the old one in one step. show and refresh both
    // call this often; an unchanged answer does nothing, so guides are not stacked up and none is
    // removed that was not put up.
    if (std::exchange(isGuiding_, isDue) == isDue) return;
    if (!isDue) return SystemGuideModule::removeGuideOnViewChild(step_->getButton());
    SystemGuideModule::addGuideOnViewChild(step_->getButton(), {.text = "点击培养魂器"});
    wasGuided_ = true;
}

void LianHunView::refresh() {
    const auto& rules = HorcruxModel::getRules();
    const int pills = BagModel::getInstance().getGoodsNumByTypeId(rules.refine_consume_item);
    cost_->setString(std::to_string(rules.refine_need_exp) + "经验", 2);
    // One training takes one pill, so 5 in the bag reads "(5/1)".
    cost_->setString(GameUtil::getItemName(rules.refine_consume_item) + "(" + std::to_string(pills) + "/1)", 4);
    // An unknown number is shown as 0, though train does not treat it as 0.
    left_->setString(std::to_string(model().trainings.value_or(0)), 2);
    pointTheWay();
}

// The top level is tested first, so a player is not offered more trainings for an artifact that
// cannot rise. Only a known 0 opens the buying window: a number that is not known yet does not
// equal 0, and the request goes out.
void LianHunView::train(bool asOftenAsItGoes) {
    if (isTop_) return NotifyOnScreen::add("已是最高等级");
    if (model().trainings == 0) return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BUY_LIE_HUN_VIEW, kOpen);
    HorcruxController::train(type_, asOftenAsItGoes);
}
