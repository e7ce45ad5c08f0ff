/*
 * Changes the element of a worn artifact and lets a ring of elements turn to the result. choose
 * sets hole_, from which showHoles, showElement and ask find the artifact. ask sends the request,
 * HORCRUX_CONVERTED starts the ring, and only when it stops are the holes and the element drawn
 * anew. In between, ring_->isSpinning() holds back both a new choice and changes of the model.
 */
#include "gamecore/modules/horcrux/WuHangZHView.h"

#include "gameconfig/hunqiBasic.h"
#include "gameconfig/hunqiHole.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/events/PrizeRing.h"
#include "gamecore/modules/horcrux/HorcruxController.h"
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

// The number of cells in the ring and the highest element that can be lit.
static constexpr int kElements = 5;
static HorcruxModel& model() { return HorcruxModel::getInstance(); }

// Whole units only, the rest is dropped: 250,000,000 reads "2亿经验".
static std::string costInExp() { return std::to_string(HorcruxModel::getRules().consume_exp / 100'000'000) + "亿经验"; }

WuHangZHView::WuHangZHView() : BasePanel({.size = {820, 540}, .title = "五行转换"}), layout_("WuHangZHView") {
    const Rect inner = getInner();
    constexpr float kLeft = 236;
    addChild(ui::newPage({kLeft, inner.height}), {inner.x + kLeft / 2, inner.center().y}, -1);
    const Size right{inner.width - kLeft - 8, inner.height};
    addChild(ui::newPage(right), {inner.right() - right.width / 2, inner.center().y}, -1);
    layout_.add(this, ui::newTrigrams(300), "ring", {0.5f, 0.5f});
    ring_ = layout_.add(this,
                        make<PrizeRing>(PrizeRing::Options{
                            .cells = kElements,
                            .size = {68, 68},
                            .radius = 117,
                            .cell = [](int i) { return ui::newSpr("#horcrux/wuxing" + std::to_string(i) + ".png"); },
                            .collect = [](int) {},
                            .stopped =
                                [this](int) {
                                    // Catches up on what was held back during the turn: the
                                    // buttons work again, and the holes and the element are read
                                    // from the model as it is by now.
                                    setBusy(false);
                                    showHoles();
                                    showElement();
                                }}),
                        "ring", {0.5f, 0.5f});
    item_ = layout_.add(this,
                        make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true,
                                                                    .scale = 0.9f,
                                                                    .clickCallback =
                                                                        [this](GoodsModel&) {
                                                                            // Looked up at the click, so the card shows what is
                                                                            // in the hole then; if the hole has been emptied,
                                                                            // nothing opens.
                                                                            if (const auto* a = model().wornIn(hole_))
                                                                                HorcruxController::showCard(a->goods,
                                                                                                            false);
                                                                        }}),
                        "item", 2);
    name_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::yellow}), "name");
    // showElement writes the text and the colour of part 2, so the title has to stay in front as
    // part 1.
    element_ =
        layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"当前五行:", ui::color::def}, {"", ui::color::green}}),
                    "element", {0.5f, 0.5f});
    layout_.add(this, ui::newLabel("注:五行转换为随机转换", {.size = 17, .color = ui::color::plain}), "note");
    normal_ = layout_.add(this, ui::newBlueButton("普通转换"), "normal");
    advanced_ = layout_.add(this, ui::newRedButton("高级转换"), "advanced");
    normal_->onClick([this] { ask(false); });
    advanced_->onClick([this] { ask(true); });
    const auto cost = [&](const char* at, const std::string& price) {
        layout_.add(this,
                    make<MultiLabel>(MultiLabel::Parts{{"消耗:"}, {price, ui::color::lightBlue}},
                                     MultiLabel::Options{.fontSize = 18}),
                    at, {0.5f, 0.5f});
    };
    cost("normalCost", costInExp());
    cost("advancedCost", std::to_string(HorcruxModel::getRules().consume_gold) + "元宝");
    // Drawn before the choice, because choose returns without drawing when the hole is closed or
    // empty, and the left page would stay blank.
    showHoles();
    choose(model().firstWornHole());
}

void WuHangZHView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::HORCRUX_CONVERTED, [this](int element) {
        // Locks only if the ring accepts the element, and then takes the ring's own word, so a
        // turn that is already over does not leave the buttons off.
        if (ring_->spin(element)) setBusy(ring_->isSpinning());
    });
    model().registerModelChanged(scope, &HorcruxModel::state, [this] {
        // A change during the turn is not lost: the stopped callback draws the holes from the same
        // model.
        if (!ring_->isSpinning()) showHoles();
    });
}

/// While the ring turns, the choice is locked, and nothing tells what will come of it.
void WuHangZHView::setBusy(bool isBusy) {
    // The old node goes first in both cases, so there is at most one, and none while the ring
    // rests.
    if (turns_) turns_->removeSelf();
    // The comma keeps both steps under the if: TalkLayer is given the node to wait for only when a
    // new one was made.
    if (isBusy) turns_ = addChild(ui::newNode({})), TalkLayer::waitsFor(turns_.get());
    for (UIButton* button : {normal_, advanced_}) button->enable(!isBusy);
}

// hole_ changes only after all tests, so a refused touch leaves the earlier choice standing. A
// turning ring or a closed hole is passed over in silence; an open but empty one gets a notice.
void WuHangZHView::choose(int hole) {
    if (ring_->isSpinning() || !model().isHoleOpen(hole)) return;
    if (!model().wornIn(hole)) return NotifyOnScreen::add("请装备魂器！");
    hole_ = hole;
    showHoles();
    showElement();
}

void WuHangZHView::showHoles() {
    if (holes_) holes_->removeSelf();
    holes_ = layout_.add(this, ui::newNode({}), "holes");
    constexpr float kStep = 104;
    for (const auto& row : gameconfig::hunqiHole.rows()) {
        const int hole = row.holeId;
        // Two columns, filled row by row downwards: hole 1 is at (0, 0), hole 2 at (104, 0), hole
        // 3 at (0, -104) and hole 8 at (104, -312).
        const Vec2 at{kStep * float((hole - 1) % 2), -kStep * float((hole - 1) / 2)};
        const p_hunqi* worn = model().wornIn(hole);
        // An empty hole gets blank goods, so it has a cell like the others.
        p_goods goods = worn ? worn->goods : p_goods{};
        goods.loadposition = 0;
        auto* item = holes_->addChild(make<GoodsItem>(goods, GoodsItem::Options{}), at);
        item->setChosen(hole == hole_);
        if (!model().isHoleOpen(hole)) {
            holes_->addChild(ui::newSpr("#common/lock3.png"), at, 2);
            const std::string why = HorcruxModel::whyClosed(row);
            holes_->addChild(ui::newLabel(why.empty() ? "可开锁" : why,
                                          {.size = 16, .color = why.empty() ? ui::color::green : ui::color::red}),
                             at - Vec2{0, 51});
        }
        // Element 0 is ruled out first, so an artifact without one cannot match a type whose best
        // element is 0 too.
        if (worn && worn->goods.wuxing && HorcruxModel::getBestElement(worn->goods.typeid_) == worn->goods.wuxing)
            holes_->addChild(ui::newSpr("#horcrux/zuiyou.png"), at + Vec2{26, -26}, 3);
        // Smaller than the step of 104 between the cells, so neighbouring areas do not overlap,
        // and on top of the lock and the mark, so these do not take the touch.
        UIButton* press = holes_->addChild(ui::newHotArea({90, 90}), at, 4);
        press->setName("hole" + std::to_string(hole));
        press->onClick([this, hole] { choose(hole); });
    }
}

void WuHangZHView::showElement() {
    const p_hunqi* chosen = model().wornIn(hole_);
    // With nothing in the chosen hole the right page keeps what it showed before.
    if (!chosen) return;
    p_goods goods = chosen->goods;
    const int element = goods.wuxing;
    goods.loadposition = 0;
    item_->setGoods(goods);
    name_->setString("魂器:" + GameUtil::getItemName(goods.typeid_));
    element_->setString(HorcruxModel::elementName(element) + HorcruxModel::getVerdict(goods.typeid_, element), 2);
    element_->setColor(HorcruxModel::getBonus(goods).isLoss() ? ui::color::red : ui::color::green, 2);
    // The cells count from 1 to 5. An artifact without an element has 0, which is raised to 1, so
    // the first cell lights up although the text names no such element.
    ring_->light(std::clamp(element, 1, kElements));
}

// For gold the request goes out at once when there is enough; for experience a question comes
// first.
void WuHangZHView::ask(bool forGold) {
    const p_hunqi* chosen = model().wornIn(hole_);
    if (!chosen) return NotifyOnScreen::add("请装备魂器！");
    const auto& rules = HorcruxModel::getRules();
    // Copied out of the artifact, since the answer to the question may come after the model has
    // replaced it.
    const int type = chosen->goods.typeid_;
    if (forGold) {
        if (myRole().attr.gold < rules.consume_gold) return NotifyOnScreen::add("元宝不足！");
        return HorcruxController::changeElement(type, true);
    }
    if (myRole().attr.exp < rules.consume_exp) return NotifyOnScreen::add("经验不足！");
    // Only the second button acts. The experience was compared before the question and is not
    // compared here again when it is answered.
    ui::createAlertView({.btns = {{}, {.action = [type] { HorcruxController::changeElement(type, false); }}},
                         .text = "是否消耗" + costInExp() + "进行普通转换？",
                         .alertTag = "horcruxElement",
                         .silence = AlertView::Silence::Ignore});
}
