/*
 * Lays out the page that sells one group of packs. The constructor fixes the group, its rows and
 * the buy button. What depends on the chosen pack hangs under `shown_`, which `showPack` throws
 * away and builds anew, while `refresh` repaints just the sold-out state of the button and the day
 * tabs. Choosing a day sets `pack_` and then runs both; price, offer, figure and purchase read
 * that same pointer. News from `HookShops` leads back to `refresh`. Ask `shows` before making a
 * page, since the constructor takes the group's entry and its first row unchecked.
 */
#include "gamecore/modules/xinfutehui/PackPage.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/openServerGiftVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/HookShops.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/ui/ui.h"

/// What each group shows beside its goods.
struct PackPage::Kind {
    // The same number picks the rows in `openServerGiftVO2`, the words in `kKinds` and the group
    // asked for in the shop.
    int group;
    const char *words, *button;
    bool hasDays = false;  // a pack for each of the first days
};

// The entries are static, so the page may keep a reference to one for its whole life. A group
// without an entry gives null.
const PackPage::Kind* PackPage::kindOf(int group) {
    static constexpr Kind kKinds[] = {{5, "一身行头，助你初入江湖", "立即购买"},
                                      {6, "海量经验，英雄速成", "立即获取", true},
                                      {7, "神兵在手，一转无忧", "立即获取"},
                                      {8, "战衣护体，刀剑难伤", "立即获取"},
                                      {10, "佳节盛装，永久拥有", "立即获取"}};
    const auto* kind = std::ranges::find(kKinds, group, &Kind::group);
    return kind == std::end(kKinds) ? nullptr : kind;
}
// Both halves guard the constructor: the first its dereference of `kindOf`, the second its
// `packs_.front()`.
bool PackPage::shows(int group) { return kindOf(group) && !gameconfig::openServerGiftVO2[group].empty(); }

PackPage::PackPage(Size room, int group)
    : BaseLayer({.enabled = false}),
      layout_("PackPage"),
      kind_(*kindOf(group)),
      packs_(gameconfig::openServerGiftVO2[group]),
      pack_(packs_.front()) {
    // `kind_`, `packs_` and `pack_` are set in the order the class declares them, and `pack_`
    // needs `packs_` before it. Moving these fields in the header would break that.
    setContentSize(room);
    layout_.add(this, ui::newPage({452, room.height}), "side", -2);
    layout_.add(this, ui::newCaption(kind_.words, 28), "words", {0, 0.5f});
    layout_.add(this, ui::newLabel("仅需", {.size = 24, .color = ui::color::def}), "only", {0, 0.5f});
    layout_.add(this, ui::newLabel("1RMB=100元宝", {.size = 18, .color = ui::color::plain}), "rate", {0, 0.5f});
    buy_ = layout_.add(this, ui::newRedButton(kind_.button, {170, 56}), "buyBtn");
    buy_->onClick([this] { buy(); });
    // The button has to exist by now: `addDays` chooses the first day, and that leads to
    // `showPack` and `refresh`, which both use `buy_`.
    if (kind_.hasDays) addDays();
    showPack();
}

void PackPage::onEnter() {
    // The listener is connected before anything is asked, so an answer finds it in place. The
    // `refresh` at the end paints what `HookShops` knows already.
    HookShops::getInstance().changed.connect(scope, [this](int shop, int group) {
        if (shop == HookShops::kNewServer && group == kind_.group) refresh();
    });
    askAnew(scope, [this] { HookShops::ask(HookShops::kNewServer, kind_.group); });
    refresh();
}

/// The shop counts them by their place in the group, whatever their own numbers are.
bool PackPage::isBought(const openServerGiftVORow* pack) const {
    // Finds the row by its pointer and counts from 1: the third row of the group gives 3. The
    // pointer must come from `packs_`, otherwise the place lies one past the last pack.
    const int place = int(std::ranges::find(packs_, pack) - packs_.begin()) + 1;
    return HookShops::getInstance().isSoldOut(HookShops::kNewServer, kind_.group, place);
}

void PackPage::refresh() {
    const bool isOut = isBought(pack_);
    buy_->setGrey(isOut);
    buy_->setString(isOut ? "已购买" : kind_.button);
    // Groups without day tabs have an empty `days_`, so for them this ends with the button.
    for (size_t i = 0; i < days_.size(); ++i) dressDay(i);
}

/// The chosen one is red, what is bought has its tick, what is to come its lock.
void PackPage::dressDay(size_t i) {
    UIButton* tab = days_[i];
    // Tab `i` stands for day `i + 1`. If the count of days is 4, tab 3 is open (4 < 4 fails) and
    // tab 4 is still locked.
    const bool isChosen = packs_[i] == pack_, isAhead = GameUtil::getFewDaysAfterOpenSever() < int(i) + 1;
    const std::string face = isChosen ? "#common/tab_2_2.png" : "#common/tab_2_1.png";
    tab->changeBtnImg({face, face, face});
    tab->getLabel()->setColor(isChosen ? ui::color::yellow : ui::color::white);
    tab->getLabel()->setOpacity(isAhead ? 120 : 255);
    // This runs at each refresh, so the old mark goes first; otherwise marks would pile up on the
    // tab.
    if (Node* old = tab->getChildByName("state")) old->removeSelf();
    // An open pack not yet bought has no mark. Below, the lock wins over the tick if both would
    // apply.
    if (!isAhead && !isBought(packs_[i])) return;
    const Size size = tab->getContentSize();
    Node* state = tab->addChild(ui::newSpr(isAhead ? "#common/lock.png" : "#superVip/superGou.png"),
                                {size.width - 14, size.height - 15});
    state->setName("state");
    state->setScale(0.8f);
}

void PackPage::addDays() {
    const Vec2 first = layout_.at("days");
    constexpr float kStep = 60;
    for (int day = 1; day <= int(packs_.size()); ++day) {
        const std::string name(packs_[size_t(day) - 1]->typeName);
        // The first tab sits at the layout's point and each further one 60 lower, so day 3 is 120
        // below it.
        UIButton* tab = addChild(ui::newCustomButton({"#common/tab_2_1.png"}, name, 20, {116, 54}),
                                 {first.x, first.y - kStep * float(day - 1)});
        tab->setName("day" + std::to_string(day));
        tab->onClick([this, day] { chooseDay(day); });
        // Tabs are pushed in the order of the packs, and `dressDay` relies on it: one index serves
        // `days_` and `packs_`.
        days_.push_back(tab);
    }
    // Comes after the loop, since choosing a day refreshes all tabs and they must be there to be
    // dressed.
    chooseDay(1);
}

// Days count from 1. A day still ahead gives a notice and returns before `pack_` changes, so the
// page and its buy button stay with the pack chosen before.
void PackPage::chooseDay(int day) {
    if (GameUtil::getFewDaysAfterOpenSever() < day) return NotifyOnScreen::add("活动暂未开启，敬请期待");
    pack_ = packs_[size_t(day) - 1];
    showPack();
    refresh();
}

// Each pack names one article per class: class 2 takes `goodsId2`. The clamp keeps the index
// within the three, so a class of 0 reads the first. Callers check the result for null.
const shop2Row* PackPage::getOffer() const {
    const int own[] = {pack_->goodsId1, pack_->goodsId2, pack_->goodsId3};
    return gameconfig::shop3[own[std::clamp(DataGlobal().myCategory, 1, 3) - 1]];
}

void PackPage::showPack() {
    buy_->setCoolingTime(1);  // one tap buys: a second one shall not buy once more
    // Whatever differs between packs must be a child of `shown_`; anything added to the page
    // itself would stay behind when another day is chosen.
    if (shown_) shown_->removeSelf();
    shown_ = addChild(ui::newNode(getContentSize()));
    layout_.add(shown_, make<PriceTag>(PriceTag::Options{.fontSize = 28}), "price", {0, 0.5f})
        ->show(Money::Gold, pack_->nowPrice);
    const auto* offer = getOffer();
    // Without an offer the list is simply empty, and the page falls back to the look below.
    const auto inside = offer ? GameUtil::getGiftByCategory({offer->typeId}) : std::vector<GameUtil::GiftGoods>{};
    std::vector<int> items;
    for (const auto& goods : inside) items.push_back(goods.typeid_);
    const auto& paths = pack_->phoneShowPath;  // what a pack that holds no gift looks like, by class
    const size_t own = size_t(std::clamp(DataGlobal().myCategory, 1, 3)) - 1;
    // After this `items` may hold one piece though `inside` is empty. That is why the branch for a
    // single piece tests `items` while the list of contents tests `inside`. The size check covers
    // a row with fewer looks than classes.
    if (inside.empty() && own < paths.size()) items = {std::atoi(std::string(paths[own]).c_str())};
    showFigure(items);
    // A nonzero `fightValue` turns the page into the display of one piece: its strength, its icon
    // and perhaps a large picture. This branch returns in each case, so the contents are not
    // listed.
    if (pack_->fightValue) {  // a single piece, and what it gives
        showStrength();
        if (items.empty()) return;
        layout_.add(shown_, ui::newGoodsItem(items.front()), "piece", {0.5f, 0.5f});
        const std::string weapon = "#xinfutehui/" + std::to_string(items.front()) + ".png";
        if (!Pictures::exists(weapon)) return;  // it gives little else to be told
        layout_.add(shown_, ui::newRays(), "weapon")->setScale(1.1f, 0.5f);
        layout_.add(shown_, ui::newSpr(weapon), "weapon")->setRotation(90);
        return;
    }
    if (inside.empty()) return;
    layout_.add(shown_, ui::newCaption("礼包内含", 24), "inside", {0, 0.5f});
    constexpr float kWide = 420;
    constexpr size_t kInRow = 5;
    // One to four goods get tiles with names, five or more get rows of icons.
    if (inside.size() < kInRow) return listInside(inside);
    // The first row takes five and the second all the rest: 8 goods give 5 and 3, exactly 5 leave
    // the second row empty and it is not added.
    const std::vector first(inside.begin(), inside.begin() + std::min(kInRow, inside.size())),
        second(inside.begin() + std::min(kInRow, inside.size()), inside.end());
    layout_.add(shown_, make<RewardRow>(GoodsList(first), RewardRow::Options{.width = kWide, .gap = 5}), "goods");
    if (!second.empty())
        layout_.add(shown_, make<RewardRow>(GoodsList(second), RewardRow::Options{.width = kWide, .gap = 5}),
                    "goodsMore");
}

/// A few things have room for their names.
void PackPage::listInside(const std::vector<GameUtil::GiftGoods>& inside) {
    constexpr Size kTile{208, 104};
    constexpr float kGap = 4, kIcon = 0.96f, kAround = 8;
    const Vec2 corner = layout_.at("goodsList");
    for (size_t i = 0; i < inside.size(); ++i) {
        const auto& goods = inside[i];
        // Two columns, filled from left to right and then downwards. Index 3 is column 1, row 1,
        // which gives {212, -108} from the corner.
        const Vec2 at{(kTile.width + kGap) * float(i % 2), -(kTile.height + kGap) * float(i / 2)};
        // `corner` is the upper left of the list while the tile is placed by its middle, hence the
        // half tile to the right and down.
        Node* tile = shown_->addChild(ui::new9Spr("#common/celBg1_1.png", kTile),
                                      corner + at + Vec2{kTile.width, -kTile.height} / 2);
        const float words = 2 * kAround + GoodsItem::kSize * kIcon, middle = kTile.height / 2;
        tile->addChild(ui::newGoodsItem(goods.typeid_, 1, kIcon), Vec2{kAround / 2 + words / 2, middle})
            ->setAnchorPoint({0.5f, 0.5f});
        const auto line = [&](const std::string& text, float size, Color color, float up) {
            Node* label =
                tile->addChild(ui::newLabel(text, {.size = size, .color = color}), Vec2{words + 6, middle + up});
            label->setAnchorPoint({0, 0.5f});
            // Long names are shrunk to the room right of the icon; `min` with 1 keeps short ones
            // from being enlarged.
            label->setScale(std::min(1.f, (kTile.width - words - 12) / label->getContentSize().width));
        };
        line(GameUtil::getItemName(goods.typeid_), 20, ui::color::def, 15);
        line("×" + std::to_string(goods.count), 22, ui::color::green, -15);
    }
}

/// Who wears it stands on the stage; what only helps along lies there in light.
void PackPage::showFigure(const std::vector<int>& worn) {
    constexpr int kWeapon = 101, kClothes = 102, kFashion = 502;
    const Size size{kind_.hasDays ? 320.f : 436.f, getContentSize().height};
    const char* place = kind_.hasDays ? "stageDays" : "stage";
    // Works on a copy, so trying on the pack's pieces leaves the role's own look as it is. Slots
    // the pack does not fill keep what the player wears.
    p_skin skin = myRole().attr.skin;
    skin.mounts = 0;
    bool isWorn = false;
    for (const int type : worn) {
        const auto* item = gameconfig::itemVO[type];
        const bool isWeapon = item && item->kind == kWeapon;
        const bool isClothes = item && (item->kind == kClothes || item->kind == kFashion);
        // If a pack holds several pieces of one sort, the last of them is worn.
        if (isWeapon) skin.weapon = type;
        if (isClothes) skin.clothes = type;
        isWorn |= isWeapon || isClothes;
    }
    if (isWorn) {
        constexpr float kFeet = 96, kUpright = 3;  // on one leg, he leans
        Stage* stage = layout_.add(shown_, make<Stage>(size), place, -1);
        stage->addChild(ui::createPlayerManager(myRole().base.sex, skin, 1.25f), {size.width / 2 - 8, kFeet})
            ->setRotation(kUpright);
        return;
    }
    layout_.add(shown_, make<Stage>(size, Stage::Hall::Empty), place, -1);
    layout_.add(shown_, ui::newRays(), place);
    layout_.add(shown_, ui::newSpr("#xinfutehui/exp.png"), place);
    // Summed and multiplied in 64 bits, since large amounts times their count could exceed an
    // `int`.
    int64_t exp = 0;
    const auto* offer = getOffer();
    // The gift is read again instead of using `worn`, because that list has the types but not the
    // counts.
    for (const auto& goods : GameUtil::getGiftByCategory({offer ? offer->typeId : 0})) {
        constexpr int kExperience = 228;
        const auto* item = gameconfig::itemVO[goods.typeid_];
        if (item && item->kind == kExperience) exp += int64_t(item->reserveField) * goods.count;
    }
    layout_.add(shown_, ui::new9Spr("#common/nameband.png", {260, 44}), "gain", 1);
    // Whole ten thousands, cut and not rounded: 1500000 reads 150万, and 19999 reads 1万.
    layout_.add(shown_, ui::newCaption(std::to_string(exp / 10000) + "万经验", 30), "gain", 2);
}

void PackPage::showStrength() {
    layout_.add(shown_, ui::newSpr("#xinfutehui/powertitle.png"), "powerName", {0, 0.5f});
    layout_.add(shown_, ui::newLabelAtlas(std::to_string(pack_->fightValue), "number/powernum.png", 20, 28), "power",
                {0, 0.5f});
    // the row speaks of what all three classes get; a piece has only that of its own
    const auto ofClass = [](int category, int value) { return DataGlobal().myCategory == category ? value : 0; };
    // Attack, magic and taoist power pass through `ofClass`, so at most one of them is above zero;
    // both defences apply to each class. That leaves three rows at most.
    const std::pair<const char*, int> attributes[] = {{"攻击：", ofClass(1, pack_->gongji)},
                                                      {"防御：", pack_->fangyu},
                                                      {"魔法：", ofClass(2, pack_->mofa)},
                                                      {"魔防：", pack_->mofang},
                                                      {"道术：", ofClass(3, pack_->daoshu)}};
    Vec2 at = layout_.at("attributes");
    constexpr float kRoom = 220, kMost = 52;
    const auto shown = std::ranges::count_if(attributes, [](const auto& one) { return one.second > 0; });
    // Three rows would give 220 / 3, about 73, so the cap of 52 decides. The `max` with 1 avoids a
    // division by zero if nothing is shown.
    const float step = std::min(kMost, kRoom / float(std::max<ptrdiff_t>(1, shown)));
    // The layout's point marks the upper edge of the first row, while rows are placed by their
    // middle.
    at.y -= step / 2;
    for (const auto& [name, value] : attributes) {
        // Skipped attributes do not move `at`, so no gaps open between the rows.
        if (value <= 0) continue;
        constexpr float kWide = 420;
        shown_->addChild(ui::new9Spr("#common/celBg1_1.png", {kWide, step - 6}), at + Vec2{kWide / 2, 0}, -1);
        shown_->addChild(ui::newLabel(name, {.size = 22, .color = ui::color::def}), at + Vec2{16, 0})
            ->setAnchorPoint({0, 0.5f});
        shown_
            ->addChild(ui::newLabel("+" + std::to_string(value), {.size = 22, .color = ui::color::green}),
                       at + Vec2{kWide - 16, 0})
            ->setAnchorPoint({1, 0.5f});
        at.y -= step;
    }
}

// Does nothing without an offer. Gold equal to the price is enough; with less, the recharge page
// opens and no purchase is sent. The shop is told the article's `goodsId`, whereas `isBought` asks
// by place.
void PackPage::buy() const {
    const auto* offer = getOffer();
    if (!offer) return;
    if (myRole().attr.gold < pack_->nowPrice) return openRecharge();
    HookShops::buy(HookShops::kNewServer, kind_.group, offer->goodsId);
}
