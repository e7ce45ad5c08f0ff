/*
 * Shows both offers of a trade beside the player's bag and lets the player fill, lock and confirm
 * the own one. The constructor lays everything out, onEnter connects to the trade and the bag, and
 * refresh redraws from the models whenever either signals. Chosen goods go straight into the slots
 * of DealModel, whereas money stays in the two edit boxes until lock reads and checks it. Once the
 * own offer is locked or its lock is on the way, choosing, taking back and typing are blocked.
 */
#include "gamecore/modules/deal/DealView.h"

#include <algorithm>
#include <cstdlib>

#include "engine/node/Action.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/deal/DealController.h"
#include "gamecore/modules/deal/DealModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

// The refusal text in amountIn spells this number out, so the two must change together.
static constexpr int64_t kMostMoney = 999999;
static constexpr Size kPage{442, 202}, kStrip{430, 84};
static const TextStyle kPlain{.size = 18, .color = ui::color::plain};

static DealModel& deal() { return DealModel::getInstance(); }
// Both locks are needed, and once the own confirmation is recorded another tap sends nothing.
static bool mayConfirm() { return deal().own.isLocked && deal().other.isLocked && !deal().own.isConfirmed; }
// The text fits only while mayConfirm is false: either the own confirmation is given or a lock is
// still missing. refresh fetches it regardless and passes along whether it applies.
static const char* whyNot() { return deal().own.isConfirmed ? "等待对方确定" : "双方锁定后可确定"; }
static void tellFixed() { NotifyOnScreen::add("我方交易已锁定,不能再进行选择！"); }

DealView::DealView() : BasePanel({.title = "交 易"}), layout_("DealView") {
    addPartner();
    addOwn();
    addBag();
    lockBtn_ = layout_.add(this, ui::newBlueButton("锁 定", {150, 52}), "lockBtn");
    lockBtn_->onClick([this] { lock(); });
    sureBtn_ = layout_.add(this, ui::newRedButton("确 定", {150, 52}), "sureBtn");
    sureBtn_->onClick([] {
        if (mayConfirm()) DealController::confirm();
        else NotifyOnScreen::add(whyNot());
    });
}

void DealView::onEnter() {
    BasePanel::onEnter();
    deal().changed.connect(scope, [this] { refreshSoon(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    // Opening the window need not coincide with either signal, so the first drawing is asked for
    // directly.
    refresh();
}

// --- what stands in it ---

DealView::Side DealView::addSide(const std::string& prefix, const std::string& title) {
    Side side;
    side.back = layout_.add(this, ui::newPage(kPage), prefix + "Back", -1);
    layout_.add(this, ui::newLabel(title, {.size = 20, .color = ui::color::def}), prefix + "Title", {0, 0.5f});
    layout_.add(this, ui::newLabel("流通元宝:", kPlain), prefix + "GoldText", {0, 0.5f});
    layout_.add(this, ui::newLabel("流通金币:", kPlain), prefix + "SilverText", {0, 0.5f});
    // The prefix picks the layout elements and also the behaviour: exactly "own" makes the strip
    // read bag goods by the ids in slots and react to taps, while another prefix reads the
    // partner's offered goods.
    const bool isOwn = prefix == "own";
    side.strip = layout_.add(this,
                             ui::newSimpleTableview(
                                 {.count = DealModel::kSlots,
                                  .viewSize = kStrip,
                                  .cellSize = {86, 84},
                                  .horizontal = true,
                                  .selected = 0,
                                  .scrollBar = true},
                                 [this, isOwn] {
                                     GoodsItem::Options options{.clickEnable = true, .isShowNum = true};
                                     if (isOwn)
                                         options.clickCallback = [this](GoodsModel& goods) { showOffered(goods); };
                                     return make<GoodsItem>(nullptr, options);
                                 },
                                 [isOwn](GoodsItem& cell, int i) {
                                     // Cells count from 1 and slots from 0, so cell 1 shows
                                     // slots[0]. The partner's list can be shorter than the strip;
                                     // cells past its end are emptied, because a reused cell would
                                     // keep its former goods.
                                     const size_t slot = size_t(i) - 1;
                                     const auto& given = deal().offered.goods;
                                     if (isOwn)
                                         cell.setModel(BagModel::getInstance().getBagGoodsById(deal().slots[slot]));
                                     else if (slot < given.size()) cell.setGoods(given[slot]);
                                     else cell.setModel(nullptr);
                                 }),
                             prefix + "Strip");
    side.state = layout_.add(this, ui::newLabel("", {.size = 18}), prefix + "State", {1, 0.5f});
    // The veil is 8 smaller than the page each way, 434 by 194. The frame adds the 8 back and is
    // centred at 217, 97, so it matches the page's 442 by 202.
    const Size closed{kPage.width - 8, kPage.height - 8};
    side.veil = layout_.add(this, ui::newLayer(closed, {113, 107, 108, 40}), prefix + "Veil", {0.5f, 0.5f}, -1);
    side.veil->addChild(ui::new9Spr("#common/bxz.png", {closed.width + 8, closed.height + 8}),
                        Vec2{closed.width, closed.height} / 2);
    side.veil->addChild(ui::newSpr("#common/lock.png"), {closed.width - 76, closed.height - 22});
    return side;
}

// The name is read once, here, and refresh does not renew it, so the trade has to have begun
// before the view is built.
void DealView::addPartner() {
    partner_ = addSide("partner", deal().partner.name.empty() ? "名字" : deal().partner.name);
    layout_.add(this, ui::newLabel("对方交易物品栏", {.size = 17, .color = ui::color::plain}), "partnerHint",
                {0.5f, 0.5f});
    // label points at the member itself, so the assignment in the loop sets partnerGold_ and then
    // partnerSilver_.
    for (const auto& [label, element] : {std::pair(&partnerGold_, "partnerGold"), {&partnerSilver_, "partnerSilver"}}) {
        layout_.add(this, ui::new9Spr("#common/inputBj.png", {112, 40}), element);
        *label = layout_.add(this, ui::newLabel("0", {.size = 20, .color = ui::color::white}), element, 1);
    }
}

void DealView::addOwn() {
    own_ = addSide("own", "我方交易物品栏");
    gold_ = addMoneyBox("ownGold");
    silver_ = addMoneyBox("ownSilver");
    // refresh shows this area while the own offer is fixed; a tap on it then explains that instead
    // of reaching the boxes.
    auto cover = ui::newHotArea({kPage.width, 48});
    cover->onClick(tellFixed);
    moneyCover_ = layout_.add(this, std::move(cover), "ownMoneyCover", 6);
}

EditBox* DealView::addMoneyBox(const char* element) {
    auto* box = layout_.add(this, ui::newEditBox({.size = {112, 40}, .placeholder = "0", .fontSize = 20}), element);
    // The amount is thrown away here: the call is made for its warning and for emptying a wrong
    // box, and lock reads the boxes again. Which box it is gets decided when the event comes, by
    // which time gold_ has been assigned.
    box->onEvent = [this, box](EditBox::Event event) {
        if (event != EditBox::Event::Return) return;
        const auto& role = myRole().attr;
        if (box == gold_) amountIn(*box, "流通元宝", role.gold);
        else amountIn(*box, "流通金币", role.silver);
    };
    return box;
}

void DealView::addBag() {
    const auto& role = myRole().attr;
    layout_.add(this, ui::newPage({442, 434}), "bagBack", -1);
    layout_.add(this, ui::newCaption("可交易物品", 24), "bagTitle");
    const TextStyle money{.size = 18, .color = ui::color::green};
    layout_.add(this, ui::newLabel("流通元宝：" + std::to_string(role.gold), money), "goldHeld", {0, 0.5f});
    layout_.add(this, ui::newLabel("流通金币：" + std::to_string(role.silver), money), "silverHeld", {0, 0.5f});
    // The test for id 0 comes first because free slots hold 0, so goods without an id would
    // otherwise count as chosen.
    const auto isChosen = [](GoodsModel& goods) {
        const auto& slots = deal().slots;
        return goods.p_goods.id && std::find(slots.begin(), slots.end(), goods.p_goods.id) != slots.end();
    };
    bag_ = layout_.add(this,
                       make<GoodsGrid>(GoodsGrid::Options{.viewSize = {430, 372},
                                                          .tap = [this](GoodsModel& goods) { choose(goods); },
                                                          .isChosen = isChosen,
                                                          .chosenIsGone = true}),
                       "bag");
    // over the cells, so that their glow is as dim as they are
    bagVeil_ = layout_.add(this, ui::newLayer({434, 376}, {22, 13, 9, 150}), "bagVeil", 2);
    nothing_ = layout_.add(this, ui::newNothing("背包暂无非绑定物品", "#nothing/bag.png"), "nothing");
}

void DealView::refresh() {
    // Must come before the strips are redrawn, or the own one would look up ids of goods that have
    // left the bag or become bound.
    deal().forgetMissing();
    for (const auto& [side, now] : {std::pair(&partner_, deal().other), {&own_, deal().own}}) {
        // A side that has confirmed is locked as well, so the confirmation is asked for first.
        side->state->setString(now.isConfirmed ? "已确定" : now.isLocked ? "已锁定" : "未锁定");
        side->state->setColor(now.isConfirmed ? ui::color::green : now.isLocked ? ui::color::yellow : ui::color::grey);
        side->veil->setVisible(now.isLocked);
        side->back->setColor(now.isLocked ? Color{200, 200, 200} : Color{});
        side->strip->flushView();
    }
    partnerGold_->setString(std::to_string(deal().offered.gold));
    partnerSilver_->setString(std::to_string(deal().offered.silver));
    moneyCover_->setVisible(deal().isFixed());
    // The list is kept because fly works out a bag cell from the position in it; the grid has to
    // be given this same list.
    tradable_ = StallModel::getBagGoods();
    bag_->setGoods(tradable_);
    bag_->setVisible(!tradable_.empty());
    bagVeil_->setVisible(deal().isFixed());
    nothing_->setVisible(tradable_.empty());
    lockBtn_->enable(!deal().isFixed());
    ui::setWhyGrey(*sureBtn_, !mayConfirm(), whyNot());
}

// --- the own offer ---

void DealView::choose(GoodsModel& goods) {
    if (deal().isFixed()) return tellFixed();
    auto& slots = deal().slots;
    const int64_t id = goods.p_goods.id;
    // Ignored without a word: a tap during a flight, goods without an id, and goods that already
    // have a slot.
    if (flying_ || !id || std::find(slots.begin(), slots.end(), id) != slots.end()) return;
    // Takes the first gap, not the end. With slots 1, 0, 3 the new goods land at index 1, which is
    // cell 2 of the strip.
    const auto free = std::find(slots.begin(), slots.end(), 0);
    if (free == slots.end()) return NotifyOnScreen::add("一次只能交易12个物品,你已经选中了12个物品用于交易");
    *free = id;
    // The bag shows the choice at once, while the own strip is redrawn only when the flight
    // arrives.
    bag_->flushView();
    fly(goods, int(free - slots.begin()) + 1);
}

/// From its cell in the bag into the slot, when one sees both.
void DealView::fly(GoodsModel& goods, int slot) {
    // Looks for the same object, not an equal id, so goods must be an entry of tradable_. The
    // third entry has index 2 and therefore cell 3.
    const auto known = std::find(tradable_.begin(), tradable_.end(), &goods);
    const Node* from = bag_->getCellByIndex(int(known - tradable_.begin()) + 1);
    const Node* to = own_.strip->getCellByIndex(slot);
    // With no cell to start from or a slot scrolled out of sight there is nothing to animate, so
    // the strip is redrawn right away. Otherwise the action below does that.
    if (!from || !to || !own_.strip->isNodeInVisibleSize(*to)) return own_.strip->flushView();
    auto* icon = addChild(make<GoodsItem>(&goods, GoodsItem::Options{.notShowEff = true, .ishidebg = true}),
                          from->convertTo(*this, from->getBox().center()), 30);
    // choose accepts nothing while this refers to the icon, and relies on it being empty once the
    // icon has removed itself.
    flying_ = Ref<Node>(icon);
    // The steps add up to 0.45 seconds. The strip is redrawn just before the icon goes, so the
    // goods are in the slot when it vanishes.
    icon->runAction(action::sequence(action::scaleTo(0.05f, 1.1f),
                                     action::moveTo(0.3f, to->convertTo(*this, to->getBox().center())),
                                     action::scaleTo(0.05f, 1), action::fadeTo(0.05f, 100),
                                     action::call([this] { own_.strip->flushView(); }), action::removeSelf()));
}

void DealView::showOffered(GoodsModel& goods) {
    GoodsTip::Options tip{.hideButtons = true, .noCompare = true};
    if (!deal().isFixed())
        tip.extraButtons.push_back({"取 消", [self = Ref<DealView>(this)](GoodsModel& chosen) {
                                        // The tip can still be open when the view has gone or the
                                        // offer has been locked, so both are checked again at the
                                        // tap.
                                        if (!self || deal().isFixed()) return;
                                        for (int64_t& id : deal().slots)
                                            if (id == chosen.p_goods.id) id = 0;
                                        // Writing to slots does not emit changed, so the view has
                                        // to ask for its own redraw.
                                        self->refreshSoon();
                                    }});
    GoodsTip::showGoodsTip(&goods, tip);
}

/// Nothing when it cannot be paid: the player reads why, and the box is empty again.
std::optional<int64_t> DealView::amountIn(EditBox& box, const std::string& money, int64_t held) {
    const std::string text(trimmed(box.getString()));
    // An empty box is a valid offer of 0, not a mistake.
    if (text.empty()) return 0;
    const bool isNumber = text.find_first_not_of("0123456789") == text.npos;
    // Only digits get here, so the amount cannot be negative. For a number too long to fit,
    // strtoll returns the largest value, which is still above kMostMoney and is refused.
    const int64_t amount = isNumber ? std::strtoll(text.c_str(), nullptr, 10) : 0;
    // The smaller bound decides. With 100 held, 101 is refused for what the player has, while
    // 1000000 is refused for the limit, because that text is chosen first.
    if (isNumber && amount <= std::min(held, kMostMoney)) return amount;
    box.setString("");
    // The tap on the lock button can first end the typing and so get the amount refused and the
    // box emptied. Without this flag lock would then read the empty box as 0 and lock an offer
    // without the money the player meant to give.
    isWrong_ = true;
    TimerManager::after(scope, 0.5f, [this] { isWrong_ = false; });
    NotifyOnScreen::add(!isNumber             ? "请输入数字"
                        : amount > kMostMoney ? "交易数额不能超过999999" + money + "！"
                                              : "你当前只有" + std::to_string(held) + money + "！");
    return {};
}

void DealView::lock() {
    if (isWrong_) return;  // the same tap ended the typing
    // Both boxes are read before either result is tested, so each gets its own check and warning.
    const auto gold = amountIn(*gold_, "流通元宝", myRole().attr.gold);
    const auto silver = amountIn(*silver_, "流通金币", myRole().attr.silver);
    // This asks whether there is an amount, not whether it is above zero: an optional holding 0
    // counts as true, so offering goods without money works.
    if (gold && silver) DealController::lock(*gold, *silver);
}
