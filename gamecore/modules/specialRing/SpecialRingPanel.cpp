/*
 * Builds the special ring panel: a row of rings, the chosen one large amid its stones, and the
 * step to its next level. Choosing a ring and refreshing both end in showRing, which reads the
 * ring afresh through getRing and passes it on to showStep and guide. Changes to worn rings, bag,
 * coins or essence ask for a refresh. A tap on the button goes to act, which sends a request, sees
 * to missing essence or opens the shop.
 */
#include "gamecore/modules/specialRing/SpecialRingPanel.h"

#include <cmath>

#include "engine/app/Clock.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/rings.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/specialRing/SpecialRingEquipItem.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

// The nine stones stand for levels 2 to 10, since level 1 lights none. kEssenceOffer is a key of
// the shop table that buyEssence reads.
constexpr int kStones = 9, kEssenceOffer = 1003003;
constexpr Size kCell{81, 104};
constexpr const char* kHelp =
    "特戒精华的获得：<br/>   1开启VIP等级礼包可获得<br/>   2领取每日累充可获得<br/>   3通过商城购买获得";

/// One of the row.
class RingCell : public Node {
public:
    RingCell() : Node(kCell) {
        icon_ = addChild(make<SpecialRingEquipItem>(), {kCell.width / 2, 64});
        icon_->setAnchorPoint({0.5f, 0.5f});
        lock_ = addChild(ui::newSpr("#common/lock.png"), {kCell.width / 2, 52}, 1);  // in the middle of the ring
        name_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {kCell.width / 2, 15});
    }
    void show(int position) {
        const auto ring = SpecialRings::at(position);
        icon_->setRing(position);
        const std::string_view name = gameconfig::rings[ring.base + std::max(1, ring.level)]->item_name;
        // If the word is missing, rfind gives npos and substr keeps the whole name.
        name_->setString(std::string(name.substr(0, name.rfind("戒指"))));  // all of them are rings
        if (lock_) lock_->setVisible(!ring.level);
        ui::setRedPoint(*this, ring.canActivate() || ring.hasEssence(), {-12, -14});
    }

private:
    SpecialRingEquipItem* icon_;
    Node* lock_;
    Label* name_;
};

// A box that grows with its text, leaving 18 at the left and right and 14 above and below. A touch
// on it closes it.
class RingTip : public BaseLayer {
public:
    explicit RingTip(const std::string& markup) {
        auto text = make<HtmlLabel>(markup, HtmlLabel::Options{.fontSize = 18});
        const Size size{text->getContentSize().width + 36, text->getContentSize().height + 28};
        setContentSize(size);
        addChild(ui::new9Spr("#common/tipsPanel.png", size), {size.width / 2, size.height / 2}, -1);
        text->setAnchorPoint({0.5f, 0.5f});
        addChild(std::move(text), {size.width / 2, size.height / 2});
    }
    void onTouchEnded(const Touch&) override { removeSelf(); }
};

/// "攻击：+30|生命：+240", with the life that his class gets.
std::string propertyOf(const ringsRow* row) {
    // showStep counts on this: it passes null for the missing side of a ring without a level or at
    // the top, and gets no attributes back.
    if (!row) return {};
    std::string text(row->property);
    constexpr std::string_view kLife = "生命：+";
    const size_t at = text.find(kLife);
    if (at == text.npos) return text;
    // Only the figure up to the next bar is replaced: with 148 life, "攻击：+30|生命：+240" becomes
    // "攻击：+30|生命：+148". When life comes last, find gives npos; the length is then far too large,
    // and replace stops at the end of the text.
    for (const auto& attr : GoodsModel(row->item_id).getEquipBaseAttr())
        if (attr.key == std::string_view("hp"))
            text.replace(at + kLife.size(), text.find('|', at) - at - kLife.size(), std::to_string(attr.value));
    return text;
}
// Turns the bars of a property text into line breaks for HtmlLabel, so "攻击：+30|防御：+15" takes two
// lines.
std::string lines(std::string_view property) {
    std::string text;
    // The cast to void gives both branches the same type, as push_back returns nothing.
    for (const char c : property) c == '|' ? void(text += "<br/>") : text.push_back(c);
    return text;
}

/// "攻击：+30|防御：+15" as names, with their colon, and figures.
std::vector<std::pair<std::string, std::string>> attributes(const ringsRow* row) {
    std::vector<std::pair<std::string, std::string>> all;
    // This string has to live as long as the loop, because rest and part are views into it. The
    // pairs are copies and may outlive it.
    const std::string property = propertyOf(row);
    std::string_view rest = property;
    while (!rest.empty()) {
        const std::string_view part = rest.substr(0, rest.find('|'));
        // The colon is the full-width one, several bytes long, so its size is added instead of 1.
        constexpr std::string_view kColon = "：";
        const size_t colon = part.find(kColon);
        // A part without a colon is left out.
        if (colon != part.npos)
            all.emplace_back(part.substr(0, colon + kColon.size()), part.substr(colon + kColon.size()));
        // Takes the bar along with the part. The last part has no bar after it, and min keeps the
        // cut within the view, which ends the loop.
        rest.remove_prefix(std::min(rest.size(), part.size() + 1));
    }
    return all;
}

}  // namespace

SpecialRingPanel::SpecialRingPanel() : BasePanel({.title = "特 戒"}), layout_("SpecialRingPanel") {
    const Rect inner = getInner();
    page_ = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    // The table counts its cells from 1 and positions() from 0, hence the - 1 here and in
    // getRing().
    list_ = layout_.add(page_,
                        ui::newSimpleTableview(
                            {.count = int(SpecialRings::positions().size()),
                             .viewSize = {inner.width - 8, kCell.height},
                             .cellSize = kCell,
                             .horizontal = true,
                             .off = "#common/celBg1_1.png",
                             .on = "#common/celBg1_2.png"},
                            [] { return make<RingCell>(); },
                            [](RingCell& cell, int i) { cell.show(SpecialRings::positions()[size_t(i) - 1]); }),
                        "list");
    list_->setSelectItemHandler([this](int) {
        if (tip_) tip_->removeSelf();  // coins that come in leave it to be read
        showRing();
    });

    layout_.add(page_, ui::newHall({400, 394}), "stage", -2);
    rays_ = layout_.add(page_, ui::newRays(), "totem", -1);
    totem_ = layout_.add(page_, ui::newSpr("#specialRing/totems_1_141.png"), "totem");
    // Stones stand 40 degrees apart on an ellipse around the totem, clockwise with the first at
    // the top; the fourth, at 120 degrees, is 123 to the right and 53 below the middle. The totem
    // must have its place before this loop, as the stones are set from it.
    for (int i = 1; i <= kStones; ++i) {
        const float turn = 2 * float(M_PI) * float(i - 1) / kStones;
        const Vec2 at = totem_->getPosition() + Vec2{142 * std::sin(turn), 106 * std::cos(turn)};
        Sprite* stone = page_->addChild(ui::newSpr("#specialRing/stone_off.png"), at, 1);
        stone->setAnchorPoint({0.5f, 0.5f});
        // The tests find the stone by this name, as in "SpecialRingPanel/level3".
        stone->setName("level" + std::to_string(i));
        auto button = ui::newHotArea({44, 44});
        button->onClick([this, i] { explainLevel(i); });
        button->setAnchorPoint({0.5f, 0.5f});
        stone->addChild(std::move(button), {22, 22});
        stones_.push_back(stone);
    }
    arrow_ = page_->addChild(ui::newSpr("#common/xinshou_next_arrow.png"), {}, 2);
    arrow_->setAnchorPoint({0.5f, 0.5f});
    arrow_->setScale(0.75f);
    name_ = layout_.add(
        page_, ui::newLabel("", {.size = 26, .color = ui::color::gold, .face = Face::Title, .stroke = 1}), "name");
    stamp_ = layout_.add(
        page_, ui::newLabel("未激活", {.size = 34, .color = ui::color::red, .face = Face::Title, .stroke = 2}), "stamp",
        3);
    stamp_->setRotation(-15);
    layout_.add(page_, ui::new9Spr("#common/nameband.png", {392, 34}), "effect");
    effect_ = layout_.add(
        page_, make<HtmlLabel>("", HtmlLabel::Options{.width = 370, .fontSize = 18, .centered = true}), "effect");
    essence_ = layout_.add(page_, ui::newLabel("", {.size = 18, .color = ui::color::def}), "essence", {0, 0.5f});
    layout_.add(page_, ui::newWenHaoButton(), "help")->onClick([this] { showTip(kHelp, {200, 290}, true); });

    step_ = layout_.add(page_,
                        make<GrowthStep>(GrowthStep::Options{.size = {488, 394},
                                                             .buttons = {{"升 级", [this] { act(); }}},
                                                             .top = "已升级到最高级",
                                                             .price = "升级消耗："}),
                        "step");
    step_->getButton()->setName("act");
    step_->getButton()->setCoolingTime(1);  // a second tap would pay for one more level, unseen
    // A link in this text opens the shop, whatever the link says, as the callback looks at neither
    // of its arguments.
    way_ = layout_.add(page_,
                       make<HtmlLabel>("", HtmlLabel::Options{.width = 450, .fontSize = 18, .centered = true},
                                       [](const std::string&, Vec2) {
                                           Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHOP_VIEW,
                                                                     OpenShop{OpenClose{.index = 1}});
                                       }),
                       "way", 1);
}

// Listens to what the panel shows or what decides its button. The listeners hang on scope, and
// each asks for a refresh instead of redrawing in place.
void SpecialRingPanel::onEnter() {
    BasePanel::onEnter();
    for (const int position : SpecialRings::positions())
        if (GoodsModel* slot = myRole().getEquipsByLoadPosition(position))
            slot->registerModelChanged(scope, &GoodsModel::p_goods, [this] { refreshSoon(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    ExchangeShopModel::getInstance().update_score.connect(scope, [this](int type) {
        if (type == ExchangeShopModel::RING_TYPE) refreshSoon();
    });
    for (const auto& coins : {EventType::ROLE_SILVER_CHANGED, EventType::ROLE_BSILVER_CHANGED})
        Dispatcher::addEventListener(scope, coins, [this] { refreshSoon(); });
    // Asked last, with the listener for the score already connected, so the answer finds it.
    ExchangeShopController::askScore(ExchangeShopModel::RING_TYPE);
}

void SpecialRingPanel::showIndex(int index) { list_->setItemSelected(index); }

// Calls showRing directly and not by way of the selection, whose handler would close an open tip.
void SpecialRingPanel::refresh() {
    list_->flushView();
    showRing();
}

// With nothing selected yet the first ring counts as chosen: max(1, 0) - 1 is 0.
SpecialRings::Ring SpecialRingPanel::getRing() const {
    return SpecialRings::at(SpecialRings::positions()[size_t(std::max(1, list_->getSelected())) - 1]);
}

// Fills the right and left side for the chosen ring. A ring without a level is described by its
// row of level 1, but shown grey and stamped.
void SpecialRingPanel::showRing() {
    const auto ring = getRing();
    const auto *item = gameconfig::itemVO[ring.item()], *first = gameconfig::itemVO[ring.base + 1];
    const auto* row = gameconfig::rings[ring.base + std::max(1, ring.level)];
    // If a table lacks one of the rows, the panel keeps what it showed before.
    if (!item || !first || !row) return;
    essence_->setString("特戒精华:" + std::to_string(SpecialRings::essence()));
    name_->setString(std::string(first->name) + (ring.level ? "  Lv." + std::to_string(ring.level) : ""));
    ui::changeSpr(totem_, "#specialRing/totems_1_" + std::to_string(ring.position) + ".png");
    totem_->setGrey(!ring.level);
    rays_->setVisible(ring.isTop());
    stamp_->setVisible(!ring.level);
    effect_->setString(std::string(row->skillDesc));
    // A ring at level 4 lights stones 1 to 3; at level 1 none is lit, at level 10 all nine.
    for (int i = 1; i <= kStones; ++i)
        ui::changeSpr(stones_[size_t(i) - 1],
                      i < ring.level ? "#specialRing/stone_on.png" : "#specialRing/stone_off.png");
    // The stone that lights up next has the index level - 1, so level 4 points to the fourth. At
    // the top that index would lie past the last stone, which is why the arrow must be hidden
    // there and the block skipped.
    arrow_->setVisible(ring.level > 0 && !ring.isTop());
    if (arrow_->isVisible()) {  // out of the middle, to the stone that lights up next
        const Vec2 stone = stones_[size_t(ring.level) - 1]->getPosition(), way = stone - totem_->getPosition();
        // The arrow stops 38 short of the stone on the line from the middle. For the first stone,
        // way is (0, 106): the arrow stands 68 above the middle, turned by -90.
        arrow_->setPosition(stone - way * (38 / std::hypot(way.x, way.y)));
        arrow_->setRotation(-std::atan2(way.y, way.x) * 180 / float(M_PI));
    }
    showStep(ring);
    guide(ring);
}

void SpecialRingPanel::showStep(const SpecialRings::Ring& ring) {
    const auto now = attributes(ring.level ? gameconfig::rings[ring.item()] : nullptr);
    const auto next = attributes(ring.isTop() ? nullptr : gameconfig::rings[ring.item() + 1]);
    GrowthStep::Content content{.now = ring.level ? std::to_string(ring.level) + "级" : "未激活",
                                .next = ring.isTop() ? "" : std::to_string(ring.level + 1) + "级",
                                .room = ring.level ? 0.f : 56.f,
                                .isTop = ring.isTop()};
    // Attributes are paired by their place in the list, so the rows of two levels must name them
    // in the same order. What a ring without a level lacks counts as "+0"; at the top the next
    // figure stays empty.
    for (size_t i = 0; i < std::max(now.size(), next.size()); ++i)
        content.attributes.push_back({i < now.size() ? now[i].first : next[i].first,
                                      i < now.size() ? now[i].second : "+0", i < next.size() ? next[i].second : ""});
    // Activation shows no price here, because it takes a ring item or, for the universal ring, the
    // other rings.
    if (ring.level && !ring.isTop())
        content.costs = {{"特戒精华", ring.needExp, SpecialRings::essence()}, {Money::Silver, ring.gold}};
    step_->show(content);
    step_->getButton()->setString(ring.level ? "升 级" : "激 活");
    // Only the universal ring greys its button while it waits. For the others a tap without the
    // ring item is of use, as act() then opens the shop.
    const bool universalWaits = ring.position == SpecialRings::kUniversal && !ring.level && !ring.canActivate();
    if (universalWaits) step_->getButton()->setGrey(true);
    way_->setVisible(!ring.level);
    if (ring.level) return;
    way_->setString(std::string(gameconfig::rings[ring.base + 1]->activeTargetDesc));
}

// One button serves all rings, so the guide of the ring shown before is taken off before a new one
// is chosen.
void SpecialRingPanel::guide(const SpecialRings::Ring& ring) {
    UIButton* button = step_->getButton();
    SystemGuideModule::removeGuideOnViewChild(button);
    const char* what = ring.canActivate() ? "激活特戒" : ring.canUpgrade() ? "升级特戒" : nullptr;
    if (what) SystemGuideModule::addGuideOnViewChild(button, {.text = what, .dir = GuideTip::Dir::Left});
}

// The pause starts only when a request goes out; a tap that leads to the shop or to buyEssence
// does not start it. Essence is checked before the request: at level 4, with 149 of the 450
// needed, buyEssence is asked for 301.
void SpecialRingPanel::act() {
    constexpr double kOneTap = 1;  // seconds; the second of two taps would buy one more level, unseen
    if (Clock::seconds() - askedAt_ < kOneTap) return;
    const auto ring = getRing();
    if (ring.level && SpecialRings::essence() < ring.needExp) return buyEssence(ring.needExp - SpecialRings::essence());
    // The item that activates a ring is the ring itself at level 1.
    const bool hasKey = !BagModel::getInstance().getBagGoodsByTypeid(ring.base + 1).empty();
    if (ring.level || hasKey || ring.position == SpecialRings::kUniversal) {
        askedAt_ = Clock::seconds();
        return RoleController::sendDoEquipUpgrade(ring.position, RoleController::AdvanceBy::Experience);
    }
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHOP_VIEW, OpenShop{OpenClose{.index = 1}});
}

// Covers missing essence from the bag first and offers to buy it only if that fails. Neither way
// sends the upgrade, so the player taps again once the essence is there.
void SpecialRingPanel::buyEssence(int64_t missing) {
    constexpr int kScores = 251;
    // The function tells what one piece of an item is worth in essence; 0 means that it does not
    // count.
    if (BagController::useFor(missing, [](const itemVORow& item) -> int64_t {
            return item.kind == kScores && item.reserveField == ExchangeShopModel::RING_TYPE ? item.magic : 0;
        }))
        return;
    const auto* offer = gameconfig::shop3[kEssenceOffer];
    const auto* item = offer ? gameconfig::itemVO[offer->typeId] : nullptr;
    if (!item || item->magic <= 0) return;
    // Rounds up to whole pieces: 301 missing at 100 each gives (301 + 99) / 100 = 4. The check
    // above keeps magic from being 0 here.
    const int count = int((missing + item->magic - 1) / item->magic);
    Dispatcher::dispatchEvent(
        EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
        OpenGoodsBuy{.data = *offer,
                     .num = count,
                     .tips = "特戒精华不足，是否购买" + std::to_string(count) + "个" + std::string(item->name)});
}

void SpecialRingPanel::explainLevel(int box) {
    const auto ring = getRing();
    // Stone number box stands for level box + 1. At level 4, stone 3 leads to item() + 0, the
    // present level, and stone 4 to item() + 1, the next.
    const auto* row = gameconfig::rings[ring.item() + box + 1 - std::max(1, ring.level)];
    if (row) showTip(lines(propertyOf(row)), stones_[size_t(box) - 1]->getPosition() + Vec2{30, 0}, false);
}

// Shows one tip at a time, its left edge at the given point. With anyTouchCloses a clear cover
// lies behind the text and catches touches beside it; being a child of the tip, it goes when the
// tip goes.
void SpecialRingPanel::showTip(const std::string& markup, Vec2 at, bool anyTouchCloses) {
    if (tip_) tip_->removeSelf();
    auto tip = make<RingTip>(markup);
    tip->setAnchorPoint({0, 0.5f});
    if (anyTouchCloses)
        tip->addChild(make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 0},
                                                             .onTouch =
                                                                 [this] {
                                                                     if (tip_) tip_->removeSelf();
                                                                 }}),
                      -5);
    tip_ = page_->addChild(std::move(tip), at, 20);
}
