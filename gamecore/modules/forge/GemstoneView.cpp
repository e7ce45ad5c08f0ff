/*
 * Shows the equipment and gems of the bag beside one chosen piece with its four sockets, and sends
 * requests to set a gem or take it out. Tapping a piece stores its goods id in chosen_, and
 * whatever needs the piece looks it up again by that id. Taps on gems and sockets open a tooltip
 * whose button calls ForgeController; nothing here changes the piece itself. The display catches
 * up when the forge, bag or role signals connected in onEnter lead to refresh, which redraws
 * lists, sockets and totals together.
 */
#include "gamecore/modules/forge/GemstoneView.h"

#include <algorithm>

#include "gameconfig/baoshi.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/propertyName.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/ForgeController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

// A VIP column holding kNoSocket adds no socket and uses up no position.
static constexpr int kHelp = 105, kNoSocket = 999;

// Free sockets come first, then one for each VIP column in use. With num 1 and columns 3, 999, 5,
// position 1 gives 0, position 2 gives 3, position 3 gives 5 and position 4 gives −1.
int GemstoneView::getSocketLevel(int equip, int position) {
    const auto* row = gameconfig::baoshi[equip];
    if (!row) return -1;
    if (position <= row->num) return 0;
    int next = row->num;
    // The test against kNoSocket must stay before ++next: an unused column then leaves the count
    // alone, and the next used column takes that position.
    for (const int vip : {row->vip1, row->vip2, row->vip3})
        if (vip != kNoSocket && ++next == position) return vip;
    return -1;
}

// Adds up each attribute over all set gems and keeps only sums above zero, in the order of the
// table. Two gems with attack 10 and 15 give one entry of 25.
std::vector<GemstoneView::Total> GemstoneView::getTotals(const p_goods& equip) {
    static constexpr std::pair<const char*, int32_t itemVORow::*> kAttributes[] = {
        {"attack", &itemVORow::attack},   {"magic", &itemVORow::magic},   {"daoshu", &itemVORow::daoshu},
        {"defense", &itemVORow::defense}, {"mofang", &itemVORow::mofang}, {"amplify", &itemVORow::amplify},
        {"immune", &itemVORow::immune}};
    std::vector<Total> totals;
    for (const auto& [key, column] : kAttributes) {
        int sum = 0;
        // A gem whose type has no config row adds nothing.
        for (const auto& gem : equip.baoshi_list)
            if (const auto* item = gameconfig::itemVO[gem.typeid_]) sum += item->*column;
        const auto* name = gameconfig::propertyName[key];
        if (sum > 0) totals.push_back({std::string(name ? name->short_name : key), sum});
    }
    return totals;
}

GemstoneView::GemstoneView(Size room) : BaseLayer({.enabled = false}), layout_("GemstoneView") {
    setContentSize(room);
    layout_.add(this, ui::newPage({432, room.height}), "left", -2);
    layout_.add(this, ui::newHelpButton(kHelp), "help");
    layout_.add(this, ui::newTrigrams(372), "equip", -1);
    name_ = layout_.add(this, ui::newLabel("", {.size = 24, .color = ui::color::gold, .stroke = 1}), "name");
    equip_ = layout_.add(
        this,
        make<GoodsItem>(p_goods{},
                        GoodsItem::Options{.clickEnable = true, .scale = 1.3f, .bgImgPath = "#common/goodsBj2.png"}),
        "equip");
    // The model passed in is ignored in favour of the chosen piece, so a tap on the empty cell
    // opens no tooltip.
    equip_->setClickCallback([this](GoodsModel&) {
        if (GoodsModel* equip = getChosen()) GoodsTip::showGoodsTip(equip, {.hideButtons = true, .noCompare = true});
    });
    // Positions count from 1, as p_gem::pos does, while the array counts from 0; showSocket and
    // tapSocket make the same shift.
    for (int i = 1; i <= 4; ++i) {
        Socket& socket = sockets_[size_t(i) - 1];
        socket.item = layout_.add(this, make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true}),
                                  "socket" + std::to_string(i));
        socket.item->setClickCallback([this, i](GoodsModel&) { tapSocket(i); });
        socket.lock = socket.item->addChild(ui::newSpr("#common/lock3.png"), {40, 44}, 6);
        // The label is a child of the view, not of the socket, so it is placed from the socket's
        // position, which the layout must have set before.
        socket.text =
            addChild(ui::newLabel("", {.size = 18, .stroke = 1}), socket.item->getPosition() - Vec2{0, 54}, 1);
    }
    hint_ = layout_.add(this, ui::newLabel("从右侧选择一件装备，再点宝石镶嵌", {.size = 20, .color = ui::color::plain}),
                        "hint");

    layout_.add(this, ui::newPage({448, room.height}), "right", -2);
    // The local helper captures by reference and is used only in this constructor; the isChosen
    // callback that outlives it captures just this. Testing chosen_ first keeps cells with id 0
    // from being marked while nothing is chosen.
    const auto grid = [&](const char* title, const char* at, std::function<void(GoodsModel&)> tap) {
        layout_.add(this, ui::newLabel(title, {.size = 20, .color = ui::color::gold}), std::string(at) + "Name");
        return layout_.add(this,
                           make<GoodsGrid>(GoodsGrid::Options{
                               .viewSize = {380, 180},
                               .columns = 4,
                               .gap = 12,
                               .tap = std::move(tap),
                               .isChosen = [this](GoodsModel& g) { return chosen_ && g.p_goods.id == chosen_; }}),
                           at);
    };
    equips_ = grid("可镶嵌装备", "equips", [this](GoodsModel& equip) { choose(equip); });
    gems_ = grid("宝石", "gems", [this](GoodsModel& gem) { tapGem(gem); });
}

void GemstoneView::onEnter() {
    ForgeModel::getInstance().gemsChanged.connect(scope, [this](const p_goods&) { refreshSoon(); });
    ForgeModel::getInstance().boundGemsTold.connect(scope, [this] { refreshSoon(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, [this] { refreshSoon(); });
    // The choice is dropped before the refresh, so the left side goes back to its empty state
    // until a piece is tapped again.
    Dispatcher::addEventListener(scope, EventType::ROLE_EQUIP_CHANGED, [this] {
        chosen_ = 0;
        refreshSoon();
    });
    refresh();
}

// Gives null when nothing is chosen, and callers also expect null for an id the bag no longer
// finds.
GoodsModel* GemstoneView::getChosen() const {
    return chosen_ ? BagModel::getInstance().getBagGoodsById(chosen_) : nullptr;
}

void GemstoneView::refresh() {
    BagModel& bag = BagModel::getInstance();
    auto equips = bag.goods([](const GoodsModel& g) { return g.isEquipGoods() && g.isEquipedInBaoShi(); });
    // Higher type ids come first; pieces of the same type keep the order the bag gave them.
    std::stable_sort(equips.begin(), equips.end(),
                     [](auto* a, auto* b) { return a->p_goods.typeid_ > b->p_goods.typeid_; });
    // Has to be read before the list is moved into the grid, since the hint further down depends
    // on it.
    const bool hasNone = equips.empty();
    equips_->setGoods(std::move(equips));
    gems_->setGoods(bag.goods([](const GoodsModel& g) { return g.isGemstone(); }));

    const GoodsModel* equip = getChosen();
    equip_->setGoods(equip ? equip->p_goods : p_goods{});
    name_->setString(equip ? equip->getNamePrefixed() : "");
    for (int i = 1; i <= 4; ++i) showSocket(i, equip);
    // The lines are rebuilt from nothing each time, and totals_ is pointed at a new node at once,
    // so it doesn't keep the removed one.
    if (totals_) totals_->removeSelf();
    totals_ = addChild(ui::newNode({}));
    const auto totals = equip ? getTotals(equip->p_goods) : std::vector<Total>();
    hint_->setVisible(totals.empty());
    hint_->setString(equip     ? "点击右侧的宝石即可镶嵌"
                     : hasNone ? "背包中没有可镶嵌的装备，请先卸下身上的"
                               : "从右侧选择一件装备，再点宝石镶嵌");
    // Totals fill two columns row by row: the fourth, i = 3, stands one step right and one step
    // down from the first.
    const Vec2 first = layout_.at("total"), step = layout_.at("totalStep");
    for (size_t i = 0; i < totals.size(); ++i) {
        auto* line = totals_->addChild(
            make<MultiLabel>(MultiLabel::Parts{{totals[i].name + "：", ui::color::greywhite2},
                                               {"+" + std::to_string(totals[i].value), ui::color::green}},
                             MultiLabel::Options{.fontSize = 22}),
            {first.x + step.x * float(i % 2), first.y - step.y * float(i / 2)});
        line->setAnchorPoint({0, 0.5f});
    }
}

// Draws one socket from the gem at this position, or from the level the socket asks for when there
// is none. A null equip leaves the cell empty and the text blank.
void GemstoneView::showSocket(int position, const GoodsModel* equip) {
    const Socket& socket = sockets_[size_t(position) - 1];
    const p_gem* gem = nullptr;
    if (equip)
        for (const p_gem& in : equip->p_goods.baoshi_list)
            if (in.pos == position) gem = &in;
    // The bound positions belong to one piece only, so they count just when that piece is the
    // chosen one; an answer for an earlier choice marks nothing.
    const auto& [piece, bound] = ForgeModel::getInstance().boundGems;
    const bool isBound = piece == chosen_ && std::ranges::count(bound, position);
    socket.item->setGoods(gem ? p_goods{.typeid_ = gem->typeid_, .num = 1, .bind = isBound} : p_goods{});
    const int level = equip ? getSocketLevel(equip->p_goods.typeid_, position) : 0;
    const bool open = level >= 0 && myRole().attr.super_vip_level >= level;
    // A set gem hides the lock even if the player's level is below what the socket asks for.
    socket.lock->setVisible(!gem && !open);
    const auto* item = gem ? gameconfig::itemVO[gem->typeid_] : nullptr;
    // For an empty socket asking for level 3, a player at 2 sees "VIP3 开启" in red and one at 3
    // sees "VIP3 特权" in white. A socket the piece lacks, level −1, shows the lock and no text.
    socket.text->setString(item        ? std::string(item->name)
                           : level > 0 ? "VIP" + std::to_string(level) + (open ? " 特权" : " 开启")
                                       : "");
    socket.text->setColor(item ? ui::goodsColor(item->color) : open ? ui::color::white : ui::color::red);
}

void GemstoneView::choose(GoodsModel& equip) {
    if (!equip.p_goods.id) return;
    chosen_ = equip.p_goods.id;
    // The reply comes later through boundGemsTold, which refreshes again; the refresh below shows
    // the choice meanwhile.
    ForgeController::askBoundGems(chosen_);
    refresh();
}

void GemstoneView::tapGem(GoodsModel& gem) {
    if (!gem.p_goods.id) return;
    const GoodsModel* equip = getChosen();
    if (!equip) return NotifyOnScreen::add("请先从装备列表中选择想要镶嵌的装备！");
    // one of each kind: the same gem again takes the set one out
    const int in = equip->getHasXianQianPosByTypeid(gem.p_goods.typeid_);
    // Position 0 means that no such gem is set, which selects the setting button. Both buttons
    // copy the id, so they act on the piece chosen when the tooltip opened.
    const GoodsTip::Button button =
        in ? GoodsTip::Button{"卸下", [id = chosen_, in](GoodsModel&) { ForgeController::takeGemOut(id, in); }}
           : GoodsTip::Button{"镶嵌", [id = chosen_](GoodsModel& chosenGem) {
                                  // Piece and free socket are looked up when the button is
                                  // pressed, not when the tooltip opens, because the bag may
                                  // change in between. A piece that is gone counts as having no
                                  // free socket.
                                  const GoodsModel* into = BagModel::getInstance().getBagGoodsById(id);
                                  const int free = into ? into->getCanXiangQianPos() : 0;
                                  if (!free) return NotifyOnScreen::add("孔位不足，不可以镶嵌！");
                                  ForgeController::setGem(id, chosenGem.p_goods.id, free);
                              }};
    GoodsTip::showGoodsTip(&gem, {.hideButtons = true, .noCompare = true, .extraButtons = {button}});
}

// The socket's goods carry only a type, amount and bound flag, so the removal names the piece's id
// and the position instead of the gem.
void GemstoneView::tapSocket(int position) {
    GoodsModel* gem = sockets_[size_t(position) - 1].item->getModel();
    if (!getChosen() || !gem || !gem->p_goods.typeid_) return;
    GoodsTip::showGoodsTip(
        gem, {.hideButtons = true, .noCompare = true, .extraButtons = {{"卸下", [id = chosen_, position](GoodsModel&) {
                                                                            ForgeController::takeGemOut(id, position);
                                                                        }}}});
}
