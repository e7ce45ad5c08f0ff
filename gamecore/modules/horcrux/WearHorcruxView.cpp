/*
 * Shows the holes around the trigrams with what is worn in them, the terms for opening the next
 * one, and the depot to wear from. refresh builds the ring and the terms anew, in the constructor
 * and again after the model's state or the role's grade changes. In it showOpening has to run
 * first: it sets opening_, and placeOf and addHole read that pointer to choose between the close
 * arrangement and the wide one. Wearing and opening are only requested from here, and a closed
 * hole goes through press and a question first.
 */
#include "gamecore/modules/horcrux/WearHorcruxView.h"

#include "gameconfig/hunqiHole.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/CountTag.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/modules/horcrux/HorcruxController.h"
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/modules/horcrux/HorcruxShelf.h"
#include "gamecore/modules/horcrux/HorcruxView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static constexpr int kOpenerOffer = 1002013;
// kWide is how much the circle grows once no terms are shown; placeOf stretches the heights of the
// ring by the same factor.
static constexpr float kCircle = 210, kWide = 1.36f;
static HorcruxModel& model() { return HorcruxModel::getInstance(); }

// The gold for a hole is the price of one opener times the number it takes: at a price of 20,
// three of them cost 60. Without an offer it is 0.
static int goldFor(const hunqiHoleRow& hole) {
    const auto* offer = gameconfig::shop3[kOpenerOffer];
    return offer ? offer->price * hole.num1 : 0;
}

WearHorcruxView::WearHorcruxView(Size room) : BaseLayer({.enabled = false}), layout_("WearHorcruxView") {
    setContentSize(room);
    const Size page{room.width - HorcruxShelf::kSize.width - 8, room.height};
    addChild(ui::newPage(page), {page.width / 2, page.height / 2}, -1);
    // The trigrams and their button hang on one node, so refresh can scale and move them together.
    // The holes are not on it and keep a size of their own.
    circle_ = addChild(ui::newNode({}));
    layout_.add(circle_, ui::newTrigrams(kCircle), "trigrams");
    layout_.add(circle_, ui::newBlueButtonSmall("五行转换"), "trigrams")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WUHANGZH_view, kOpen);
    });
    addChild(ui::newHelpButton(28));
    // The event carries the id of this one piece and not its type, so two of a kind are told
    // apart.
    const GoodsTip::Button wear{
        .text = "穿 戴",
        .click = [](GoodsModel& g) { Dispatcher::dispatchEvent(EventType::M_HORCRUX_PUTON_PUTOUT, g.p_goods.id); },
        .guide = [] { return HorcruxModel::wasGuided(HorcruxModel::ToWear) ? "" : "点击穿戴魂器"; }};
    // wear is captured by value, since the shelf keeps this after the constructor has ended.
    const auto show = [wear](const p_hunqi& artifact) {
        GoodsModel goods(artifact.goods);
        GoodsTip::showGoodsTip(&goods, {.hideButtons = true, .noCompare = true, .extraButtons = {wear}});
    };
    shelf_ = addChild(make<HorcruxShelf>(HorcruxShelf::Options{
                          .caption = "魂器仓库", .goods = [] { return model().state.depot; }, .tap = show}),
                      {page.width + 8, 0});
    refresh();
}

void WearHorcruxView::onEnter() {
    BaseLayer::onEnter();
    model().registerModelChanged(scope, &HorcruxModel::state, [this] { refreshSoon(); });
    // The grade decides whether the next hole may be opened and what stands under the closed ones.
    Dispatcher::addEventListener(scope, EventType::ROLE_GRADE_CHANGED, [this] { refreshSoon(); });
    // The refresh in the constructor ran before the view was on screen, where guide turns back at
    // once, so it is asked again.
    guide();
}
void WearHorcruxView::onExit() {
    // Not reported earlier, because guide stops as soon as ToWear is done, and its second part,
    // the way to the next page, would then not appear.
    if (wasGuided_) HorcruxModel::setGuided(HorcruxModel::ToWear);
    BaseLayer::onExit();
}

void WearHorcruxView::refresh() {
    if (ring_) ring_->removeSelf();
    ring_ = addChild(ui::newNode({}));
    // Sets opening_, on which the place and size of each hole below depend.
    showOpening();
    for (const auto& hole : gameconfig::hunqiHole.rows()) addHole(hole);
    // where nothing is left to open, the ring takes the whole page
    const Vec2 middle = layout_.at("trigrams");
    const float wide = opening_ ? 1 : kWide;
    circle_->setScale(wide);
    // Scaling works from the node's origin and would carry the middle away: (200, 300) lands on
    // (272, 408) at 1.36. Taking that off brings the middle back to where placeOf wants it. At a
    // scale of 1 the position is simply 0.
    circle_->setPosition(placeOf("trigrams") - middle * wide);
    guide();
}

// With nothing left to open, each part moves away from the middle, which itself goes to height
// 238: a hole 100 to the right and 50 below ends up 120 to the right and 68 below.
Vec2 WearHorcruxView::placeOf(const std::string& part) const {
    const Vec2 at = layout_.at(part), middle = layout_.at("trigrams");
    constexpr float kMiddle = 238;
    return opening_ ? at : Vec2{middle.x + (at.x - middle.x) * 1.2f, kMiddle + (at.y - middle.y) * kWide};
}

void WearHorcruxView::addHole(const hunqiHoleRow& hole) {
    const float scale = opening_ ? 0.85f : 1.05f, under = opening_ ? -46 : -56;
    const std::string name = "hole" + std::to_string(hole.holeId);
    const Vec2 at = placeOf(name), below = at + Vec2{0, under};
    const auto text = [&](const std::string& words, Color color) {
        ring_->addChild(ui::newLabel(words, {.size = 17, .color = color, .stroke = 1}), below);
    };
    // Both must hold, so a piece in a hole that is not open is drawn as an empty, locked cell.
    if (const p_hunqi* worn = model().wornIn(hole.holeId); worn && model().isHoleOpen(hole.holeId)) {
        // A copy, because the click comes later, when the model may have replaced the artifact
        // behind the pointer.
        const p_goods goods = worn->goods;
        auto* cell = ring_->addChild(
            make<GoodsItem>(goods,
                            GoodsItem::Options{
                                .clickEnable = true,
                                .scale = scale,
                                .clickCallback = [goods](GoodsModel&) { HorcruxController::showCard(goods, true); }}),
            at);
        cell->setName(name);
        auto* level = cell->addChild(make<CountTag>(), 1);
        level->setCellScale(scale);
        level->setCount("Lv." + std::to_string(goods.reinforce_result));
        level->setColor(ui::color::green);
        return text(GameUtil::getItemName(goods.typeid_), ui::color::yellow);
    }
    ring_->addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.scale = scale}), at);
    // Lies above the empty cell and the lock, so it takes the touch for both.
    UIButton* press = ring_->addChild(ui::newHotArea({80, 80}), at, 2);
    press->setName(name);
    // The class name is needed, as the button above hides the method of the same name. The
    // reference is to a row of the config table and not to a local value.
    press->onClick([&hole] { WearHorcruxView::press(hole); });
    if (model().isHoleOpen(hole.holeId)) return text("未穿戴", ui::color::plain);
    ring_->addChild(ui::newSpr("#common/lock3.png"), at, 1);
    // An empty reason means that the hole could be opened now, which is why it turns the text
    // green.
    if (const std::string why = HorcruxModel::whyClosed(hole); !why.empty()) text(why, ui::color::red);
    else text("可开锁", ui::color::green);
}

// Tells the player what stands in the way, one thing at a time, and asks about the price only when
// the hole is known, closed and within the role's grade. Serves both the holes in the ring and the
// button under the terms.
void WearHorcruxView::press(const hunqiHoleRow& hole) {
    const auto* known = model().getHole(hole.holeId);
    if (!known) return;  // not told yet
    if (known->is_open) {
        const bool ownsNone = !model().getCount();
        return NotifyOnScreen::add(ownsNone ? "请前往猎魂界面获得魂器!" : "请穿戴魂器!");
    }
    if (myRole().attr.grade < hole.jingjie)
        return NotifyOnScreen::add("转生等级需要达到" + HorcruxModel::gradeName(hole.jingjie) + "!");
    askToOpen(hole);
}

// Names both prices in one question, the openers or the gold. A hole that takes no openers is
// asked about without a price.
void WearHorcruxView::askToOpen(const hunqiHoleRow& hole) {
    const std::string price = "解锁需要消耗" + std::to_string(hole.num1) + "个" +
                              GameUtil::getItemName(hole.needItem1) + "或" + std::to_string(goldFor(hole)) +
                              "元宝，是否解锁？";
    const auto colored = [](const char* text, const char* color) {
        return "<font color='" + std::string(color) + "'>" + text + "</font>";
    };
    // The first button has no action, so only the second one sends the request. It captures the
    // number of the hole alone and does not depend on the view.
    ui::createAlertView({.btns = {{}, {.action = [position = hole.holeId] { HorcruxController::openHole(position); }}},
                         .text = (hole.num1 ? price : "是否解锁此魂器孔位？") + "<br/><br/>" +
                                 colored("温馨提示：", "#f4dc5c") + colored("成为至尊月卡", "#6fdc6a") + "可提高开孔" +
                                 colored("次数", "#6fdc6a") + "和" + colored("几率！", "#6fdc6a"),
                         .alertTag = "horcruxHole",
                         .silence = AlertView::Silence::Ignore});
}

/// The first closed hole, whichever one is touched.
void WearHorcruxView::showOpening() {
    if (opening_) opening_->removeSelf();
    // Must be cleared when nothing follows: the pointer tells the other methods that terms are
    // shown, and the next refresh would remove the same node again.
    opening_ = nullptr;
    // Position 0 means that no hole is closed. The early return then leaves opening_ null, which
    // gives the ring the whole page.
    const int position = model().firstClosedHole();
    const auto* hole = position ? gameconfig::hunqiHole[position] : nullptr;
    if (!hole) return;
    opening_ = addChild(ui::newNode({}));
    const auto line = [&](const char* at, const MultiLabel::Parts& parts) {
        layout_.add(opening_, make<MultiLabel>(parts, MultiLabel::Options{.fontSize = 18, .gap = 4}), at, {0, 0.5f});
    };
    layout_.add(opening_, ui::new9Spr("#common/line.png", {410, 2}), "rule");
    const bool mayOpen = myRole().attr.grade >= hole->jingjie;
    line("condition", {{"开启条件:", ui::color::def},
                       {HorcruxModel::gradeName(hole->jingjie), mayOpen ? ui::color::green : ui::color::red}});
    line("left", {{"还可开启:", ui::color::def}, {std::to_string(model().state.openings), ui::color::green}, {"次"}});
    // A hole that takes no openers costs no gold either, so the whole line is left out.
    if (hole->num1)
        line("cost", {{"开启消耗:", ui::color::def},
                      {.picture = MoneyLabel::iconOf(Money::Gold)},
                      {std::to_string(goldFor(*hole)) + "元宝", ui::color::lightBlue},
                      {"或"},
                      {.picture = GoodsModel(p_goods{.typeid_ = hole->needItem1}).getImgPath()},
                      {std::to_string(hole->num1) + GameUtil::getItemName(hole->needItem1), ui::color::lightBlue}});
    layout_.add(opening_, ui::newLabel("开孔有几率失败", {.size = 17, .color = ui::color::plain}), "risk", {0, 0.5f});
    UIButton* open = layout_.add(opening_, ui::newRedButton("开 启", {130, 52}), "open");
    // The grey is only a look; the click below still says why it does not work, be it the openings
    // here or the grade in press.
    open->setGrey(!mayOpen || model().state.openings <= 0);
    // The openings are read again at the click and not taken from when the button was made.
    open->onClick([hole] {
        if (model().state.openings <= 0) return NotifyOnScreen::add("今日开孔次数已用完");
        press(*hole);
    });
}

/// Once for each role: first to the depot, then on to the next page.
void WearHorcruxView::guide() {
    if (!isOnScreen() || HorcruxModel::wasGuided(HorcruxModel::ToWear)) return;
    // refresh comes here again and again, so the old guide is taken off before it is decided
    // whether a new one is due.
    SystemGuideModule::removeGuideOnViewChild(shelf_);
    if (model().isNotice(HorcruxModel::Wear)) {
        wasGuided_ = true;
        constexpr Vec2 kFirstCell{50, 360};
        SystemGuideModule::addGuideOnViewChild(
            shelf_, {.text = "点击穿戴魂器", .point = kFirstCell, .around = {GoodsItem::kSize, GoodsItem::kSize}});
    } else if (auto* window = wasGuided_ ? PanelManager::getView<HorcruxView>() : nullptr)
        SystemGuideModule::addGuideOnViewChild(window->getTabBar()->getButtonAtIndex(HorcruxModel::Train),
                                               {.text = "点击培养魂器", .touchDismiss = true});
}
