/*
 * Builds the rebirth window and keeps it in step with the role. The constructor makes the nodes
 * once and keeps pointers to those that change; refresh fills them from the role and RealmModel,
 * then calls showExchange and pointTheWay. onEnter asks the server for the exchanges left and
 * leads model and role events to refreshSoon. Taps go to rise and exchange, which check the
 * conditions afresh and send requests through RealmController; success comes back as
 * UPDRADE_SUCCESS.
 */
#include "gamecore/modules/realm/RealmView.h"

#include "engine/node/Action.h"
#include "gameconfig/buffVO.h"
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/realm/RealmController.h"
#include "gamecore/modules/realm/RealmEvents.h"
#include "gamecore/modules/realm/RealmModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

namespace {

// kPause is in server seconds and counts as too soon itself: after an exchange sent at 100 the
// next is refused until 102 and accepted from 103.
constexpr int kHelp = 3, kStrongPill = 1002012, kPill = 1002001, kPause = 2;
constexpr Size kHero{290, 500}, kStep{310, 368}, kExchange{280, 296}, kOffer{280, 94};

// Pairs a label with a pointer to a column of buffVORow, so that one lambda can read whichever
// column is asked for from both grades.
struct Attribute {
    const char* name;
    int32_t buffVORow::*value;
};
// Sets the buffs of two grades side by side: first the attack of the role's own category, then the
// attributes that the categories share. Given the same row twice, as happens at the top, it yields
// equal values on both sides.
std::vector<GrowthStep::Attribute> compare(const flyRaiseVORow& now, const flyRaiseVORow& next) {
    static constexpr Attribute kAttacks[] = {
        {"物理攻击：", &buffVORow::attack}, {"魔法攻击：", &buffVORow::magic}, {"道术攻击：", &buffVORow::daoshu}};
    static constexpr Attribute kOthers[] = {{"物理防御：", &buffVORow::fangyu},
                                            {"魔法防御：", &buffVORow::mofang},
                                            {"增加血量：", &buffVORow::hp_limit},
                                            {"增加免伤：", &buffVORow::physics_hurt}};
    // Category 2 becomes index 1, which picks the magic attack and buff_id2. The clamp keeps a
    // value outside 1 to 3 within both arrays.
    const size_t category = size_t(std::clamp(myRole().attr.category, 1, 3)) - 1;
    const auto buffOf = [&](const flyRaiseVORow& grade) {
        const int ids[] = {grade.buff_id1, grade.buff_id2, grade.buff_id3};
        return gameconfig::buffVO[ids[category]];
    };
    const auto *from = buffOf(now), *to = buffOf(next);
    std::vector<GrowthStep::Attribute> all;
    const auto add = [&](const Attribute& a) {
        // A grade without a buff row counts as 0, so a first buff of 50 shows as a step from 0 to
        // 50.
        all.emplace_back(a.name, from ? from->*a.value : 0, to ? to->*a.value : 0);
    };
    add(kAttacks[category]);
    for (const Attribute& a : kOthers) add(a);
    return all;
}
// Bound and unbound silver count together: the colour of the price, the arrow and the check in
// exchange use this sum and so agree.
int64_t silver() { return myRole().attr.silver + myRole().attr.silver_bind; }
bool isTop() { return !RealmModel::getNextGrade(); }
/// An exchange costs a level: his story would have to wait until he has it back.
bool needsHisLevel() {
    // With a quest accepted from 85 on this holds at 85, where one level less would shut him out,
    // and no longer at 86. Without a main quest there is nothing to protect.
    const missionVO* quest = MissionModel::getInstance().getMainMission();
    return quest && myRole().attr.level <= quest->accept_level;
}

}  // namespace

RealmView::RealmView() : BasePanel({.title = "#realm/title.png"}) {
    addHero();
    layout_.add(this, ui::newPage({kStep.width, 120}), "head", -2);
    cultivationName_ = layout_.add(this, ui::newLabel("当前修为:", {.size = 20, .color = ui::color::def}),
                                   "cultivationName", {0, 0.5f});
    cultivation_ =
        layout_.add(this, make<ProgressBar>(ProgressBar::Options{.size = {280, 28}, .fontSize = 18}), "cultivation");
    needed_ = layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"当前需求等级：", ui::color::def}, {"0"}}),
                          "needed", {0, 0.5f});
    step_ = layout_.add(this,
                        make<GrowthStep>(GrowthStep::Options{
                            .size = kStep, .buttons = {{"转 生", [this] { rise(); }}}, .top = "已达到最高转生等级"}),
                        "step");
    step_->getButton()->setName("rise");
    step_->getButton()->setCoolingTime(1);  // a second tap would pay for one more grade, unseen
    layout_.add(this, ui::newHelpButton(kHelp), "help", {0.5f, 0.5f});
    addExchange();
    addOffer(kStrongPill, "offer1");
    addOffer(kPill, "offer2");
    // Comes last because it writes to the nodes that the calls above have created.
    refresh();
}

/// He stands in the fire that he rises from.
void RealmView::addHero() {
    auto* stage = layout_.add(this, make<HeroStage>(kHero), "hero");
    stage->show(myRole().base.sex, myRole().attr.skin);
    // Added to the stage's own room at the height of the feet, so the fire is placed in the same
    // coordinates as the hero.
    AnimationManager::showEffect(&stage->getRoom(),
                                 {.id = "zhuanshengyan", .at = {kHero.width / 2, stage->getFeet()}, .soft = true});
    layout_.add(this, ui::newSpr("#realm/aura.png"), "aura");
    grade_ = layout_.add(this, ui::newLabelAtlas("0", "number/zhuanshengnum.png", 20, 28), "grade", Vec2{0.5f, 0.5f});
    grade_->setScale(1.1f);
    layout_.add(this, ui::new9Spr("#common/nameband.png", {136, 30}), "gradeName");
    layout_.add(this, ui::newSpr("#realm/curLv.png"), "gradeName");
}

void RealmView::addExchange() {
    layout_.add(this, ui::newPage(kExchange), "exchangeBack", -2);
    layout_.add(this, ui::new9Spr("#common/title_bg.png", {kExchange.width - 16, 40}), "exchangeHead", -1);
    layout_.add(this, ui::newSpr("#realm/jydh.png"), "exchangeName");
    const auto level = [&](const char* place) {
        return layout_.add(this, ui::newLabelAtlas("0", "number/zhuangshengnum2.png", 20, 28), place, Vec2{0.5f, 0.5f});
    };
    layout_.add(this, ui::newLabel("等级", {.size = 20, .color = ui::color::def}), "levelName", {0, 0.5f});
    levelNow_ = level("levelNow");
    arrow_ = layout_.add(this, ui::newSpr("#common/xinshou_next_arrow.png"), "levelArrow");
    levelThen_ = level("levelThen");
    const auto fact = [&](const char* name, const char* place) {
        return layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{name, ui::color::def}, {"0"}}), place, {0, 0.5f});
    };
    gain_ = fact("兑换可得修为：", "gain");
    // The picture of the coin is a part of its own here, which makes the amount the third part;
    // showExchange relies on that when it colours it.
    cost_ =
        layout_.add(this,
                    make<MultiLabel>(MultiLabel::Parts{
                        {"兑换消耗：", ui::color::def}, {.picture = MoneyLabel::iconOf(Money::BoundSilver)}, {"0"}}),
                    "cost", {0, 0.5f});
    left_ = fact("今日剩余兑换次数：", "left");
    exchange_ = layout_.add(this, ui::newBlueButton("兑换修为"), "exchange", {0.5f, 0.5f});
    exchange_->onClick([this] { exchange(); });
}

void RealmView::addOffer(int goodsId, const char* place) {
    const auto* offer = gameconfig::shop3[goodsId];
    // A pill without a shop row gets no box. The rest of the window does not miss it, since
    // offers_ holds just the buttons that were made.
    if (!offer) return;
    UIButton* box = layout_.add(this, ui::newHotArea(kOffer), place, {0.5f, 0.5f});
    // Shared by the whole box and by its small button, so both lead to the same purchase. It
    // captures the pointer to the shop row by value, because it runs long after this method has
    // returned.
    const auto buy = [offer] {
        if (isTop()) NotifyOnScreen::add("已达到最高转生等级！");  // told, not forbidden
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer, .isBind = true});
    };
    box->onClick(buy);
    box->addChild(ui::newPage(kOffer), box->getBox().center(), -1);
    auto item = make<GoodsItem>(p_goods{.typeid_ = offer->typeId, .num = 1, .bind = offer->isBind},
                                GoodsItem::Options{.clickEnable = true, .scale = 0.8f});
    box->addChild(std::move(item), {42, kOffer.height / 2});
    Node* name = box->addChild(ui::newLabel(std::string(offer->goodName), {.size = 20, .color = ui::color::def}),
                               {80, kOffer.height / 2 + 18});
    name->setAnchorPoint({0, 0.5f});
    // Currency 2 is shown as gold, any other value as bound gold.
    const Money money = offer->currency == 2 ? Money::Gold : Money::BoundGold;
    box->addChild(make<MoneyLabel>(money, std::to_string(offer->price)), {80, kOffer.height / 2 - 16})
        ->setAnchorPoint({0, 0.5f});
    UIButton* button = box->addChild(ui::newBlueButtonSmall("购 买"), {kOffer.width - 50, kOffer.height / 2 - 16});
    button->setAnchorPoint({0.5f, 0.5f});
    button->setScale(0.85f);
    button->onClick(buy);
    // Kept so that refresh can grey the button at the highest grade and free it below that.
    offers_.push_back(button);
}

void RealmView::onEnter() {
    BasePanel::onEnter();
    askAnew(scope, RealmController::requestGradePanel);  // a new day brings new exchanges
    // One exchange can move level, silver, cultivation and the count, and these have separate
    // events. They share one handler, so their order of arrival does not matter.
    const auto again = [this] { refreshSoon(); };
    RealmModel::getInstance().registerModelChanged(scope, &RealmModel::remain_times, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_NEXT_LEVEL_CULTIVATION_CHANGE, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_GRADE_CHANGED, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_SILVER_CHANGED, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_BSILVER_CHANGED, again);
    Dispatcher::addEventListener(scope, EventType::UPDRADE_SUCCESS, [this](int what) {
        if (what == RealmController::Exchange) RealmController::requestGradePanel();  // one less is left
        // The |= keeps a rise in mind through later exchanges. From then on the arrow no longer
        // suggests an exchange in this window, though it still points at a rise that is possible.
        hasRisen_ |= what == RealmController::Rise;
        // guided_ has to be cleared along with the arrow. Otherwise pointTheWay could find its
        // target unchanged and return before it shows the arrow again.
        SystemGuideModule::removeGuideOnViewChild(std::exchange(guided_, nullptr));  // the next step is shown anew
        refreshSoon();
    });
}

void RealmView::refresh() {
    const p_role_attr& a = myRole().attr;
    // There is no next row at the top, so the own grade stands in for it and the references below
    // stay valid.
    const flyRaiseVORow &now = RealmModel::getGrade(), &next = isTop() ? now : *RealmModel::getNextGrade();
    grade_->setString(std::to_string(a.grade));
    const int64_t need = RealmModel::getNextXiuWeiVal();
    cultivation_->setProgress(a.next_level_cultivation, need);
    // At the top need is 0, so the bar is set to full without dividing. Elsewhere it stops at 100
    // though more may be gathered: 2100 of 2800 gives 75, 5600 of 2800 gives 100.
    cultivation_->setPercentage(need ? std::min(100.f, 100.f * float(a.next_level_cultivation) / float(need)) : 100);
    // Has to follow setProgress, so that the word replaces the numbers that make no sense without
    // a next grade.
    if (isTop()) cultivation_->setString("已满");
    needed_->setVisible(!isTop());
    layout_.place(*cultivationName_, isTop() ? "fullName" : "cultivationName");  // two lines in the room of three
    layout_.place(*cultivation_, isTop() ? "full" : "cultivation");
    needed_->setString(std::to_string(RealmModel::getNextNeedLevel()));
    // Parts are counted from 1, so 2 is the number and the name before it keeps its colour.
    needed_->setColor(a.level < RealmModel::getNextNeedLevel() ? ui::color::red : ui::color::green, 2);
    step_->show({.now = std::string(now.name),
                 .next = isTop() ? "" : std::string(next.name),
                 .attributes = compare(now, next),
                 .isTop = isTop()});
    step_->getButton()->setString(isTop() ? "已满级" : "转 生");
    // Need and level are both 0 at the top, so isTop has to be asked first below. Lacking
    // cultivation is named before a lacking level, in the same order as in rise: with 2100 of 2800
    // the text speaks of the missing 700, even if the level is too low as well.
    const bool lacks = a.next_level_cultivation < need, isYoung = a.level < RealmModel::getNextNeedLevel();
    ui::setWhyGrey(*step_->getButton(), isTop() || lacks || isYoung,
                   isTop() ? ""
                   : lacks ? "还差" + GameUtil::expToOther(need - a.next_level_cultivation) + "修为"
                           : "等级不足");
    for (UIButton* offer : offers_) ui::setWhyGrey(*offer, isTop(), "修为已满");
    showExchange();
    pointTheWay();
}

void RealmView::showExchange() {
    const RealmModel& model = RealmModel::getInstance();
    // getRemainTime covers both the lowest level and the server's count. Silver is left out on
    // purpose of this test: too little turns the price red but does not grey the button, and
    // exchange tells him when he taps.
    const bool can = !isTop() && model.getRemainTime() > 0;
    // Without a possible exchange the price is 0, so it does not turn red for want of silver.
    const int64_t price = can ? RealmModel::getGrade().need_silver : 0;
    levelNow_->setString(std::to_string(myRole().attr.level));
    // The bool serves as the number of exchanges: true takes one level off, false leaves the level
    // as it is.
    levelThen_->setString(std::to_string(RealmModel::getChangeLevel(can)));
    for (Node* then : {static_cast<Node*>(levelThen_), arrow_}) then->setVisible(can);  // else it leads nowhere
    gain_->setString(std::to_string(can ? RealmModel::getExchangeGain() : 0));
    gain_->setColor(can ? ui::color::green : ui::color::plain, 2);
    cost_->setString(GameUtil::expToOther(price));
    cost_->setColor(silver() >= price ? ui::color::plain : ui::color::red, 3);
    // This is the server's count and not what the level allows: at level 80 with 5 left it says 5,
    // though one exchange would bring him to the lowest level.
    left_->setString(std::to_string(model.remain_times) + "次");
    left_->setColor(model.remain_times > 0 ? ui::color::plain : ui::color::red, 2);
    // Asked before the count, because at level 79 more exchanges would not help. The text names
    // 80, the first level that has one to give.
    const bool isYoung = myRole().attr.level <= RealmModel::kLowestLevel;
    ui::setWhyGrey(*exchange_, !can,
                   isTop()   ? "修为已满"
                   : isYoung ? std::to_string(RealmModel::kLowestLevel + 1) + "级后可兑换"
                             : "今日次数已用完");
}

/// An arrow at what can be done now.
void RealmView::pointTheWay() {
    const RealmModel& model = RealmModel::getInstance();
    const bool full = myRole().attr.next_level_cultivation >= RealmModel::getNextXiuWeiVal();
    // A possible rise goes before an exchange. An exchange is suggested just when cultivation is
    // still short, his quest keeps its level and the silver suffices, so following the arrow does
    // not end in a refusal for one of these.
    Node* target = model.isNotice() ? step_->getButton()
                   : !isTop() && !full && !hasRisen_ && !needsHisLevel() && model.getRemainTime() > 0 &&
                           silver() >= RealmModel::getGrade().need_silver
                       ? exchange_
                       : nullptr;
    // An unchanged target is left alone. The arrow can be dismissed by a touch, and adding it at
    // each refresh would bring it back.
    if (target == guided_) return;
    if (guided_) SystemGuideModule::removeGuideOnViewChild(guided_);
    guided_ = target;
    if (target)
        SystemGuideModule::addGuideOnViewChild(target,
                                               {.text = target == exchange_ ? "点击兑换修为" : "点击可转生",
                                                .dir = target == exchange_ ? GuideTip::Dir::Left : GuideTip::Dir::Right,
                                                .touchDismiss = true,
                                                .levelCheck = false});
}

// Tests the conditions at the moment of the tap, as the attributes may have moved since the last
// refresh. It changes nothing in the window itself: the new grade shows once the server's answer
// has changed the role.
void RealmView::rise() {
    const p_role_attr& a = myRole().attr;
    if (isTop()) return NotifyOnScreen::add("已达到最高转生等级！");
    if (a.next_level_cultivation < RealmModel::getNextXiuWeiVal()) return NotifyOnScreen::add("修为值不够!请提升修为!");
    if (a.level < RealmModel::getNextNeedLevel()) return NotifyOnScreen::add("等级不足！");
    RealmController::requestGradeOperate(RealmController::Rise);
}

// Refuses what cannot work, then asks before it costs a level. The highest grade is no ground for
// refusal here; it gets a question of its own, which says that cultivation is of no more use.
void RealmView::exchange() {
    if (myRole().attr.level <= RealmModel::kLowestLevel) return NotifyOnScreen::add("等级不够,达到80后才可以兑换!");
    if (RealmModel::getInstance().remain_times <= 0) return NotifyOnScreen::add("兑换次数不足!");
    if (silver() < RealmModel::getGrade().need_silver) return NotifyOnScreen::add("金币不足!");
    const int64_t now = GameGlobal().serverTime;
    // An exchangedAt_ of 0 means that this window has sent none yet, so the first tap is not held
    // up.
    if (exchangedAt_ && now - exchangedAt_ <= kPause) return NotifyOnScreen::add("不能频繁操作!");
    // Runs when the question is answered, by which time the window may be gone; hence the Ref,
    // tested before it is written through. The time is noted just when the request returns true,
    // so one that was not sent does not start the pause.
    const auto give = [view = Ref(this)] {
        if (RealmController::requestGradeOperate(RealmController::Exchange) && view)
            view->exchangedAt_ = GameGlobal().serverTime;
    };
    const int level = myRole().attr.level;
    const std::string costs = "等级将从" + std::to_string(level) + "级降到" + std::to_string(level - 1) +
                              "级，\n可获得" + std::to_string(RealmModel::getExchangeGain()) + "修为，是否兑换？";
    // The first button has no action, so it closes the matter without a request; give hangs on the
    // second alone.
    ui::createAlertView({.btns = {{}, {.action = give}},
                         .text = isTop() ? "已达到最高转生等级，修为不再有用。\n仍要用1级等级兑换修为吗？" : costs,
                         .alertTag = isTop() ? "exchangeAtTheTop" : "exchangeLevel",
                         .silence = isTop() ? AlertView::Silence::Ignore : AlertView::Silence::Offer});
}
