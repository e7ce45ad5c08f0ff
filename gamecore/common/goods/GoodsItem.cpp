/*
 * Draws one item as a square cell and turns touches on it into taps or drags. createAndRemove()
 * rebuilds the look from the model: flat pictures go into marks_, which draw() paints, while
 * growth signs, glow and count are child nodes. observe() subscribes to the model, so a change of
 * its record leads to a rebuild, but only between onEnter() and onExit(). Marks put on by callers
 * have pointers of their own and survive a rebuild. A touch runs through press(), which may start
 * the timer for lift() and ends in drop().
 */
#include "gamecore/common/goods/GoodsItem.h"

#include "engine/draw/Painter.h"
#include "engine/node/Action.h"
#include "gameconfig/children_skill_level.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/CountTag.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/ui.h"

// How long a press lasts before it lifts, then three distances for the finger: the farthest that
// still counts as a tap, the farthest that still allows a lift, and the farthest at which a lifted
// item counts as not moved.
static constexpr float kLongPress = 0.2f, kTapSlack = 25, kLiftSlack = 50, kShiver = 8;
static constexpr int kPressTag = 2010;
static constexpr Vec2 kMiddle{GoodsItem::kSize / 2, GoodsItem::kSize / 2}, kLock{15, 20};

namespace {
/// White light around the cell; it stays bright on what is grey.
class ChosenFrame : public Node {
public:
    ChosenFrame() : Node(Size{GoodsItem::kSize, GoodsItem::kSize}) {
        addChild(ui::newSpr("#common/goodsBjChosen.png"), getBox().center());
    }
    void visit(Painter& painter) override {
        // The state is put back after the visit, or whatever is drawn next would lose its grey
        // too.
        const Painter::State outside = painter.state();
        Painter::State lit = outside;
        lit.grey = false;
        painter.leave(lit);
        Node::visit(painter);
        painter.leave(outside);
    }
};
}  // namespace

GoodsItem::GoodsItem(GoodsModel* model, Options options)
    : BaseLayer({.enabled = false}), options_(std::move(options)), model_(model) {
    setContentSize({kSize, kSize});
    // Anchored in the middle, the cell shrinks towards its centre when pressed, not towards a
    // corner.
    setAnchorPoint({0.5f, 0.5f});
    setScale(options_.scale);
    setTouch(
        {.began =
             [this](const Touch& t) {
                 // Dragging depends on clickEnable too, since a touch that is refused here never
                 // reaches press().
                 if (!options_.clickEnable || !isHit(t.at)) return false;
                 finger_ = pressedAt_ = t.at;
                 press(true);
                 return true;
             },
         .moved =
             [this](const Touch& t) {
                 // Noted before anything is lifted as well, because lift() measures from it how
                 // far the finger has strayed.
                 finger_ = t.at;
                 if (!dragged_) return;
                 Touches::takeOver(t, *this);  // the list around it stands still meanwhile
                 dragged_->setPosition(dragged_->getParent()->fromScreen(t.at));
             },
         .ended =
             [this](const Touch& t) {
                 // Read before press(false), which drops the carried picture and with it the
                 // answer. A lifted item moved by 10 sends the release event, one moved by 5
                 // counts as a tap, and an item that was not lifted does nothing after 30.
                 const bool isLifted = bool(dragged_);
                 press(false);
                 if (isLifted && (!model_ || model_->p_goods.id != carriedId_)) return;  // another has its place
                 // what was lifted and put back at once was tapped slowly, or in a long frame
                 if (isLifted && t.moved().length() > kShiver)
                     Dispatcher::dispatchEvent(EventType::GOODS_ITEM_RELEASE_EVENT, GoodsItemRelease{t.at, model_});
                 else if (t.moved().length() <= kTapSlack) clickedHandler();
             },
         .cancelled = [this](const Touch&) { press(false); }});
}

GoodsItem::GoodsItem(const p_goods& record, Options options) : GoodsItem(nullptr, std::move(options)) {
    own_ = std::make_unique<GoodsModel>(record);
    model_ = own_.get();
}

// --- the model ---

void GoodsItem::setModel(GoodsModel* model) {
    // Off screen only the pointer changes; onEnter() subscribes and builds later.
    model_ = model;
    if (!isOnScreen()) return;
    observe();
    createAndRemove();
}

// The cell's own model is made once and then refilled. While it is already the one shown,
// setModel() is skipped and the redraw is left to the subscription from observe().
void GoodsItem::setGoods(const p_goods& record) {
    if (!own_) own_ = std::make_unique<GoodsModel>();
    own_->setGoods(record);
    if (model_ != own_.get()) setModel(own_.get());
}

void GoodsItem::observe() {
    // Ending the scope first cuts the tie to the former model, whose changes would otherwise still
    // refresh this cell.
    observing_.end();
    if (model_) model_->registerModelChanged(observing_, &GoodsModel::p_goods, [this] { refreshSoon(); });
}

void GoodsItem::onEnter() {
    observe();
    createAndRemove();
}

void GoodsItem::onExit() {
    observing_.end();
    // The carried picture hangs on the top layer, not on the cell, so it would stay behind if it
    // were not dropped here.
    press(false);
}

// --- what it shows ---

std::string GoodsItem::getText() const { return model_ ? model_->getNamePrefixed() : std::string(); }

// What is not owned is dimmed to 175 of 255, and the icon turns pale while its copy is being
// carried. As icon_ counts from 1, its 0 matches no mark.
void GoodsItem::draw(Painter& painter) {
    constexpr uint8_t kDark = 175;
    const uint8_t light = isOwned_ ? 255 : kDark;
    for (size_t i = 0; i < marks_.size(); ++i)
        painter.picture(*marks_[i].picture, marks_[i].box,
                        {light, light, light, uint8_t(dragged_ && i + 1 == icon_ ? 100 : 255)});
}

// Puts the anchor of the picture at the given point: one of 60 by 60 centred on (40, 40) gets the
// box (10, 10, 60, 60). A path without a picture adds nothing.
void GoodsItem::mark(std::string_view path, Vec2 at, Vec2 anchor) {
    if (auto picture = Pictures::find(path)) {
        const Size s = picture->size;
        marks_.push_back(
            {std::move(picture), {at.x - s.width * anchor.x, at.y - s.height * anchor.y, s.width, s.height}});
    }
}

void GoodsItem::createAndRemove() {
    // Asked first, since a derived cell may change options_ here and everything below reads them.
    isTouchEnable();
    marks_.clear();
    // Both are places in marks_, so they lose their meaning once it is cleared.
    icon_ = lock_ = 0;
    unmark(growth_);
    const p_goods* goods = model_ ? &model_->p_goods : nullptr;
    const itemVORow* row = model_ ? model_->itemConfig : nullptr;
    // 0 is kept for "no item row"; an item whose row says 0 or less is treated as colour 1.
    const int color = row ? std::max(1, row->color) : 0;
    if (!options_.ishidebg) {
        mark(options_.bgImgPath, kMiddle);
        if (color) mark("#common/itemBg" + std::to_string(ui::getIndexByItemColor(color)) + ".png", kMiddle);
    }
    if (const std::string path = getImgPath(); !path.empty()) {
        mark(path, kMiddle);
        icon_ = marks_.size();
    }
    const bool wornOut = row && model_->isEquipGoods() && goods->current_endurance == 0;
    if (row) {
        if (goods->bind && !options_.ishidebg) {
            mark("#common/lock.png", kLock);
            lock_ = marks_.size();
        }
        if (wornOut && fixedCount_.empty()) mark("#common/tanhao.png", {66, 66});
        showCategoryLimit();
        if (!options_.hidesGrowth) showGrowth();
    }
    showGlow(wornOut || options_.notShowEff || !isOwned_ ? 0 : color);
    // Comes last because it moves two things made above: the lock in marks_ and the "level" tag
    // under growth_.
    showCount();
}

void GoodsItem::showCount() {
    // A count set by setItemNum() wins over the model's, which shows only from 2 on. Three of an
    // item with a worth of its own read "×3", so that the two numbers can't be confused.
    std::string count = fixedCount_;
    if (count.empty() && options_.isShowNum && model_ && model_->p_goods.num > 1) {
        count = (worthInside() ? "×" : "") + std::to_string(model_->p_goods.num);  // so many of what stands above
    }
    if (!count.empty() && !count_) {
        count_ = addChild(make<CountTag>(), 3);
        count_->setCellScale(options_.scale);
    }
    // The tag sits at a height of 15 while the corner is free and moves up to 65 when a count
    // takes it.
    if (Node* level = growth_ ? growth_->getChildByName("level") : nullptr)  // in the same corner when that is free
        level->setPosition(kSize - 8, count.empty() ? 15 : kSize - 15);
    if (!count_) return;
    count_->setVisible(!count.empty());
    if (count.empty()) return;
    count_->setCount(count);
    count_->setColor(countColor_);
    if (lock_) {  // it stands on a long count, not under it
        constexpr float kAbove = 36;
        Rect& lock = marks_[lock_ - 1].box;
        // The height is worked out from a fixed centre, 36 or 20, not from the present one, so
        // repeated calls don't push the lock further.
        lock.y = (count_->getBoxInParent().x < lock.right() ? kAbove : kLock.y) - lock.height / 2;
    }
}

void GoodsItem::showGlow(int color) {
    if (color <= 1) color = 0;
    // An unchanged colour keeps the running effect, so a rebuild for another reason does not start
    // it anew. Colours up to 1 have no glow.
    if (std::exchange(curColor_, color) == color) return;
    unmark(glow_);
    if (color)
        glow_ = AnimationManager::showEffect(
            this,
            {.id = "itemsColor", .action = "color" + std::to_string(color), .at = {40, 0}, .z = 2, .blend = true});
}

/// Which class it is for, where that matters to the player.
void GoodsItem::showCategoryLimit() {
    static constexpr const char* kFlags[] = {"#common/zsflag.png", "#common/fsflag.png", "#common/dsflag.png"};
    const int limit = model_->itemConfig->category_limit;
    // Limits outside 1 to 3 have no flag and would reach past the array. The model and its row
    // must exist, which createAndRemove() checks before the call.
    if (limit < 1 || limit > 3 || model_->p_goods.loadposition != 0) return;
    const bool book = model_->isSkillBook(), gem = model_->getKind() == 286;
    if (!book && !gem && !model_->isEquipGoods() && !model_->isHorcrux()) return;
    // A skill book shows its flag even to the class it is for; other items do so only after
    // forceShowCategory().
    if (!book && limit == DataGlobal().myCategory && !forceShowCategorySpr_) return;
    // below the level; gear has no count but where it is repaired, and the heads of its weapons lie above
    const bool low = model_->isEquipGoods() && !model_->p_goods.fengling && fixedCount_.empty();
    addSign(kFlags[limit - 1], {63, low ? 6.f : isTokenOfLevel() ? 32.f : 46.f}, {0.5f, 0});
}

/// In a corner, over the light that runs along the frame.
void GoodsItem::addSign(std::string_view picture, Vec2 at, Vec2 anchor) {
    // Made only when there is something to show. All growth signs hang on this one node, so
    // createAndRemove() clears them by removing it.
    if (!growth_) growth_ = addChild(ui::newNode({}), 5);
    Node* sign = growth_->addChild(ui::newSpr(picture), at);
    sign->setAnchorPoint(anchor);
}

/// What the player made of it, in the corners.
void GoodsItem::showGrowth() {
    // This kLock is a width and hides the point of the same name above. It moves the grade of a
    // bound item from 5 to 27, clear of the lock.
    constexpr float kRim = 5, kFar = kSize - kRim, kLock = 22;
    const p_goods& goods = model_->p_goods;
    const itemVORow& row = *model_->itemConfig;
    const bool isGear = model_->isEquipGoods();
    const bool hasGrade = model_->isEquipedInSlot() && row.gradeNeed > 0 && goods.tipin_level > 0;
    if (hasGrade)
        addPlate({kRim + (goods.bind ? kLock : 0), kRim}, {0, 0},
                 digits(goods.tipin_level, "number/zhuangsheng_num.png", {11, 15}),
                 ui::newSpr("#common/zhuansheng.png"));
    if (options_.isShowImprovedLevel) {
        const auto [reinforce, shenghua] = model_->getSlotLevels();  // of the slot it is worn in
        showLevel(reinforce, ui::color::green, kFar - 10);
        // The second level stands at a height of 15, or at 45 where the grade's plate has the
        // lower edge.
        showLevel(shenghua, {90, 185, 255}, hasGrade ? kFar - 30 : kRim + 10);  // the lower edge is the grade's
    }
    if (goods.fengling && goods.fengling->level > 0)
        addPlate({kFar, kRim}, {1, 0}, digits(goods.fengling->level, "number/fenglin_num.png", {15, 21}),
                 ui::newSpr("#common/zlin.png"));
    else if (goods.children_fengling && goods.children_fengling->level > 0)
        addPlate({kFar, kRim}, {1, 0}, digits(goods.children_fengling->level, "number/fenglin_num.png", {15, 21}),
                 ui::newSpr("#common/level2.png"));
    // An item of this kind without an entry in the table gives null and simply gets no sign.
    if (const auto* skill = row.kind == 399 ? gameconfig::childrenSkillByItemID[goods.typeid_] : nullptr)
        addSign("#common/" + std::string(skill->pic) + ".png", {kFar - 1, kFar - 1}, {1, 1});
    if (const int worth = worthInside()) {
        if (!growth_) growth_ = addChild(ui::newNode({}), 5);
        auto* tag = growth_->addChild(make<CountTag>(), {kRim + 2, kFar - 8});
        tag->makeSlight();
        tag->setAnchorPoint({0, 0.5f});
        tag->setCellScale(options_.scale);
        tag->setCount(GameUtil::expToOther(worth));
        tag->setColor(ui::color::gold);
    }
    if (isTokenOfLevel()) {  // as easy to read as a count
        if (!growth_) growth_ = addChild(ui::newNode({}), 5);
        auto* level = growth_->addChild(make<CountTag>());
        // showCount() finds the tag by this name and gives it its place, which is why none is set
        // here.
        level->setName("level");
        level->setCellScale(options_.scale);
        level->setCount(std::to_string(row.level) + "级");
    }
    const auto isOneOf = [&row](std::initializer_list<int> kinds) { return std::ranges::count(kinds, row.kind) > 0; };
    const char* unit = isOneOf({803, 804, 805, 806})             ? "阶"  // seals of all orders share a picture
                       : isOneOf({171, 173, 174, 175, 176, 286}) ? "级"  // gems differ in their setting only
                                                                 : "";
    // An empty unit means that the kind has no such tag. Cells shown at less than 0.7 go without
    // it.
    if (*unit && options_.scale >= 0.7f) {
        if (!growth_) growth_ = addChild(ui::newNode({}), 5);
        auto* grade = growth_->addChild(make<CountTag>(), {kRim + 4, kFar - 10});
        grade->setAnchorPoint({0, 0.5f});
        grade->setCellScale(options_.scale);
        grade->setCount(std::to_string(row.level) + unit);
    }
    // side by side along the upper edge, the middle is the item's; the levels of a slot have the right half
    constexpr float kPlate = 30, kNextLine = 18;
    // The signs may reach to 75, or only to 40 beside the levels of a slot.
    const float end = options_.isShowImprovedLevel ? kSize / 2 : kFar;
    Vec2 corner{kRim, kFar};
    const auto addLeft = [&](Owned<Node> sign, Owned<Node> number) {
        // 30 is only an estimate to decide on a new line; the corner then moves on by the real
        // width. After a first plate 30 wide it is at 35: with an end of 75 the next one fits,
        // with 40 it starts again at 5, 18 lower.
        if (corner.x + kPlate > end) corner = {kRim, corner.y - kNextLine};
        corner.x += addPlate(corner, {0, 1}, std::move(sign), std::move(number));
    };
    // The number may be null when only forceShowSuit asks for the sign; addPlate() leaves out a
    // null part.
    if ((goods.shenhua_level > 0 && isGear) || model_->forceShowSuit)
        addLeft(ui::newSpr("#common/icon_deify.png"),
                goods.shenhua_level > 0 ? digits(goods.shenhua_level, "number/shenhuaNum.png", {12, 19}) : nullptr);
    if (goods.ronglian >= 1 && goods.ronglian <= 5 && isGear)
        addLeft(ui::newSpr("#common/smelt_tag_" + std::to_string(goods.ronglian) + ".png"), nullptr);
    if (goods.fuling_level > 0)
        addLeft(ui::newSpr("#common/mingke_level.png"), digits(goods.fuling_level, "number/mingkenum.png", {14, 18}));
}

/// The 1000 of "绑定元宝(1000)": money, points and experience come in several sizes that share a picture.
int GoodsItem::worthInside() const {
    constexpr int kMoney = 210, kExperience = 228, kPoints = 251;
    if (!model_ || !model_->itemConfig || options_.ishidebg) return 0;
    const auto& row = *model_->itemConfig;
    const int kind = model_->getKind(), worth = kind == kMoney || kind == kPoints ? std::max(row.attack, row.magic)
                                                : kind == kExperience             ? row.reserveField
                                                                                  : 0;
    const bool isOne = !options_.isShowNum || model_->p_goods.num <= 1;  // else its count says the same
    // A worth of 1 is told only for points, and only where no count is shown. One such item gives
    // 1, but five give 0 and their count reads a plain "5"; money worth 1 always gives 0.
    return worth > 1 || (kind == kPoints && isOne) ? worth : 0;
}

bool GoodsItem::isTokenOfLevel() const { return model_->getKind() == 801 || model_->getKind() == 802; }

/// A sign and its number as one: equally high, on the plate that counts have, but lighter. Answers how wide it is.
float GoodsItem::addPlate(Vec2 corner, Vec2 anchor, Owned<Node> first, Owned<Node> second) {
    // Each part is scaled to a height of 16 and set behind the one before. A sign of 32 by 32
    // becomes 16 wide and a number of 10 by 20 becomes 8; with 1 at either end the plate is 26
    // wide.
    constexpr float kHeight = 17, kInk = 16, kEnd = 1;
    constexpr int kVeil = 150;
    if (!growth_) growth_ = addChild(ui::newNode({}), 5);
    Node* tag = growth_->addChild(ui::newNode({}), corner);
    tag->setAnchorPoint(anchor);
    float x = kEnd;
    for (Owned<Node>* part : {&first, &second}) {
        if (!*part) continue;
        Node* node = tag->addChild(std::move(*part), {x, kHeight / 2}, 1);
        const float scale = kInk / node->getContentSize().height;
        node->setAnchorPoint({0, 0.5f});
        node->setScale(scale);
        x += node->getContentSize().width * scale;
    }
    const Size size{x + kEnd, kHeight};
    tag->setContentSize(size);
    // The width is known only now, so the plate is added last; the parts have z 1 to stay above
    // it.
    tag->addChild(ui::new9Spr("#common/countplate.png", size), tag->getBox().center())->setOpacity(kVeil);
    return size.width;
}

Owned<Node> GoodsItem::digits(int number, std::string_view strip, Size cell) {
    return ui::newLabelAtlas(std::to_string(number), strip, cell.width, cell.height);
}

void GoodsItem::showLevel(int level, Color color, float y) {
    if (level <= 0) return;
    if (!growth_) growth_ = addChild(ui::newNode({}), 5);
    auto* tag = growth_->addChild(make<CountTag>());
    tag->setCount("+" + std::to_string(level));
    tag->setColor(color);
    tag->setPosition(kSize - 9, y);
}

// --- marks that callers put on ---

void GoodsItem::setMark(Node*& node, std::string_view picture, Vec2 at, Vec2 anchor, int z) {
    // A mark that is already there stays as it is, even if another picture is asked for. Remove it
    // first to change it.
    if (node) return;
    if ((node = addChild(ui::newSpr(picture), at, z))) node->setAnchorPoint(anchor);
}
void GoodsItem::unmark(Node*& node) {
    // The pointer is cleared along with the node, so a second call does nothing and a later
    // setMark() can add it again.
    if (Node* gone = std::exchange(node, nullptr)) gone->removeSelf();
}
void GoodsItem::addUpRocketSpr() { setMark(rocket_, "#common/dpsup.png", {64, 4}, {0.5f, 0}, 3); }
void GoodsItem::removeUpRocketSpr() { unmark(rocket_); }
void GoodsItem::addSelGoodItemSpr(std::string_view picture) { setMark(chosen_, picture, kMiddle, {0.5f, 0.5f}, 10); }
void GoodsItem::removeSelGoodItemSpr() { unmark(chosen_); }
void GoodsItem::setChosen(bool chosen) {
    if (!chosen) return unmark(frame_);
    if (!frame_) frame_ = addChild(make<ChosenFrame>(), 11);
}
void GoodsItem::setOwned(bool owned) {
    constexpr float kSmall = 0.55f;
    // The glow depends on ownership and needs a rebuild; the dimming does not, as draw() reads the
    // flag itself.
    if (std::exchange(isOwned_, owned) != owned && isOnScreen()) createAndRemove();
    if (owned) return unmark(locked_);
    setMark(locked_, "#common/lock3.png", {64, 18}, {0.5f, 0.5f}, 6);
    locked_->setScale(kSmall);
}
void GoodsItem::setTicked(bool ticked, bool shaded) {
    constexpr float kRim = 4;
    // The shade lies at z 9, under the frame at 10 and the tick at 11. It is 72 wide and leaves a
    // rim of 4 on each side.
    if (!ticked || !shaded) unmark(shade_);
    else if (!shade_)
        shade_ = addChild(ui::newLayer({kSize - 2 * kRim, kSize - 2 * kRim}, {12, 6, 2, 60}), Vec2{kRim, kRim}, 9);
    if (!ticked) return unmark(tick_), removeSelGoodItemSpr();
    addSelGoodItemSpr();
    setMark(tick_, "#common/checkBtn1.png", {64, 64}, {0.5f, 0.5f}, 11);
}

void GoodsItem::setNotShowEff(bool hidden) {
    if (std::exchange(options_.notShowEff, hidden) != hidden && isOnScreen()) createAndRemove();
}
void GoodsItem::forceShowCategory() {
    forceShowCategorySpr_ = true;
    if (isOnScreen()) createAndRemove();
}
void GoodsItem::setItemNum(int64_t count) { setItemNum(std::to_string(std::max<int64_t>(0, count))); }
void GoodsItem::setItemNum(std::string count, Color color) {
    const bool wasFree = fixedCount_.empty();
    fixedCount_ = std::move(count);
    countColor_ = color;
    // The worn-out sign and the place of the class flag depend on whether a count is set, not on
    // which. Going from "3/30" to "4/30" therefore updates only the count, while setting the first
    // or clearing it rebuilds the cell.
    if (wasFree != fixedCount_.empty() && isOnScreen()) return createAndRemove();  // marks make room
    showCount();
}

// --- touch ---

void GoodsItem::clickedHandler() {
    if (!model_) return;
    // The callback is copied before the call, so it may set another one on this cell without
    // destroying the function that is running.
    if (const auto fn = options_.clickCallback) fn(*model_);
    else GoodsTip::showGoodsTip(model_, {.hideButtons = true, .noCompare = true, .from = this});
}

void GoodsItem::press(bool down) {
    // A quick release would otherwise leave two scalings at work against each other. A cell of
    // scale 0.7 goes to 0.63 and back.
    stopActionsByTag(kPressTag);
    const float scale = options_.scale * (down ? 0.9f : 1);
    if (isOnScreen() && getScaleX() != scale) runAction(action::scaleTo(0.08f, scale), kPressTag);
    if (!down) drop();
    else if (options_.dragEnable) TimerManager::after(pressed_, kLongPress, [this] { lift(); });
}

void GoodsItem::lift() {
    // Nothing is lifted without an icon, or once the finger has gone more than 50, as it does when
    // the list is scrolled.
    if (!icon_ || (finger_ - pressedAt_).length() > kLiftSlack) return;
    // Kept to compare at the end of the touch: if the cell shows another item by then, neither a
    // release nor a tap follows.
    carriedId_ = model_ ? model_->p_goods.id : 0;
    Node* layer = LayerManager().topLayer;
    dragged_ = layer->addChild(std::make_unique<Sprite>(marks_[icon_ - 1].picture), layer->fromScreen(finger_), 1000);
    dragged_->setScale(1.1f);
}

void GoodsItem::drop() {
    // Ends the wait for a lift that has not happened yet, so nothing is picked up after the finger
    // has gone.
    pressed_.end();
    if (dragged_) dragged_->removeSelf();
}

Owned<GoodsItem> ui::newGoodsItem(int typeid_, int64_t count, float scale) {
    // The record holds 32 bits, so a larger count is capped: 3000000000 is shown as 2147483647
    // instead of turning negative.
    auto item = make<GoodsItem>(p_goods{.typeid_ = typeid_, .num = int32_t(std::min<int64_t>(count, INT32_MAX))},
                                GoodsItem::Options{.clickEnable = true, .isShowNum = true, .scale = scale});
    return item;
}
