// The larger pieces that many windows are made of, in their states.
#include "gameconfig/itemVO.h"
#include "gamecore/common/ClaimButtons.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/MaterialItem.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

static constexpr int kPotion = 601011, kGem = 20000615, kSword = 1011003;

/// A window's inner area, 898 × 504.
static Node* newPage(const char* title) {
    // The node returned starts at the inner rectangle's corner, so the views below count their
    // positions from there and not from the window's frame.
    auto* window = PanelManager::push(make<BasePanel>(BasePanel::Options{.title = title}));
    const Rect inner = window->getInner();
    return window->addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
}
// box is given by corner and size, while the picture is placed by its centre; layer -1 keeps it
// behind what the page gets on layer 0.
static void area(Node* page, Rect box) { page->addChild(ui::newPage({box.width, box.height}), box.center(), -1); }
static void caption(Node* page, const char* text, Vec2 at) {
    page->addChild(ui::newLabel(text, {.size = 18, .color = ui::color::def}), at)->setAnchorPoint({0, 0.5f});
}
// Writes to the shared PlayerFacts and BagModel, so a view calls it before it builds nodes that
// compare need with stock. Money adds up to 1848 gold and 1800 silver with the bound part; the bag
// gets 99 potions, 3 gems and no sword, which gives the views both met and unmet costs.
static void fillPurse() {
    PlayerFacts& player = PlayerFacts::getInstance();
    player.gold = 1288, player.gold_bind = 560, player.silver = 1500, player.silver_bind = 300;
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 30}});
    bag.addGoods({.id = 1, .typeid_ = kPotion, .num = 99, .bagid = 1, .position = 1}, {.quiet = true});
    bag.addGoods({.id = 2, .typeid_ = kGem, .num = 3, .bagid = 1, .position = 2}, {.quiet = true});
}

SHOW_VIEW(GalleryRewards) {
    fillPurse();
    Node* page = newPage("奖励与材料");
    area(page, {4, 4, 470, 496});
    area(page, {480, 4, 414, 496});
    caption(page, "奖励", {20, 478});
    page->addChild(make<RewardRow>(sampleGoods(3), RewardRow::Options{.width = 430}), {239, 418});
    caption(page, "放不下时可以滑动", {20, 352});
    page->addChild(make<RewardRow>(sampleGoods(14), RewardRow::Options{.width = 430}), {239, 292});
    caption(page, "居中，小", {20, 100});
    page->addChild(ui::newLightBand({430, 72}), {239, 46});
    page->addChild(make<RewardRow>(sampleGoods(4), RewardRow::Options{.width = 430, .scale = 0.7f, .centered = true}),
                   {239, 46});
    caption(page, "材料", {20, 226});
    float x = 64;
    // Against the bag: 20 potions are met by 99, 5 gems are not by 3, the sword is missing, the
    // fourth need tries a long number, and the last has neither type nor need. Naming IdCount once
    // is enough, since the list takes its element type from that entry.
    for (const auto& [type, need] : {IdCount{kPotion, 20}, {kGem, 5}, {kSword, 1}, {kPotion, 1234567}, {0, 0}}) {
        page->addChild(make<MaterialItem>(type, need), {x, 166});
        x += 90;
    }
    caption(page, "物品格", {496, 478});
    page->addChild(ui::newHelpButton(1), {868, 474});
    // Eleven goods in rows of four leave the third row one short; isChosen marks positions 2, 7,
    // 12 and so on, without any choice being made.
    auto* grid = page->addChild(make<GoodsGrid>(GoodsGrid::Options{
                                    .viewSize = {392, 430},
                                    .columns = 4,
                                    .gap = 14,
                                    .isChosen = [](GoodsModel& goods) { return goods.p_goods.position % 5 == 2; }}),
                                {496, 20});
    grid->setGoods(sampleGoods(11));
}

// Three steps of 296 stand side by side around 152, 451 and 750, which leaves 3 between them. They
// differ in state: one button with costs and a chance, two buttons with progress, and the top
// grade, where next and costs are left out.
SHOW_VIEW(GalleryGrowth) {
    fillPurse();
    Node* page = newPage("成 长");
    const auto go = [] {};
    page->addChild(make<GrowthStep>(GrowthStep::Options{.size = {296, 496}, .buttons = {{"强 化", go}}}), {152, 252})
        ->show({.now = "+5",
                .next = "+6",
                .attributes =
                    {{"攻击", 120, 150}, {"魔法", 120, 150}, {"道术", 120, 150}, {"防御", 60, 60}, {"魔防", 60, 66}},
                .costs = {{kPotion, 20}, {kGem, 5}, {Money::Silver, 1600}, {Money::Gold, 20000}},
                .chance = 85});
    // A cost by name carries need and stock itself: 50 are asked and 20 are there, so this step
    // cannot be paid, though its 1600 silver could be.
    page->addChild(
            make<GrowthStep>(GrowthStep::Options{.size = {296, 496}, .buttons = {{"进 阶", go}, {"一键购买", go}}}),
            {451, 252})
        ->show({.now = "五阶",
                .next = "六阶",
                .attributes = {{"攻击", "100-150", "120-180"}, {"生命", 12000, 15000}},
                .progress = GrowthStep::Progress{250, 1000},
                .costs = {{Money::Silver, 1600}, {"特戒精华", 50, 20}}});
    page->addChild(make<GrowthStep>(GrowthStep::Options{.size = {296, 496}, .buttons = {{"强 化", go}}}), {750, 252})
        ->show({.now = "+20",
                .attributes = {{"攻击", "720", ""}, {"魔法", "720", ""}, {"道术", "720", ""}},
                .isTop = true});
}

SHOW_VIEW(GalleryRanking) {
    struct Entry {
        std::string name;
        int64_t value;
    };
    struct Prize {
        PlaceRange range;
        GoodsList goods;
    };
    Node* page = newPage("排 行");
    std::vector<Entry> entries;
    // Values fall with i, so the rows are in ranking order already; the fifth, with 1800000, is
    // the player's own, and 60 rows are enough to scroll.
    for (int i = 1; i <= 60; ++i)
        entries.push_back({i == 5 ? "慕容剑心无极" : "玩家" + std::to_string(i), 9000000 / i});
    // isOwn copies listed, because the table still calls it after this lambda has returned.
    const auto table = [&](bool listed) {
        return make<RankTable<Entry>>(
            RankTable<Entry>::Options{.size = {400, 496},
                                      .columns = {{"角色名", 0, [](auto& e) { return e.name; }},
                                                  {"战斗力", 120, [](auto& e) { return std::to_string(e.value); }}},
                                      .isOwn = [=](auto& e) { return listed && e.name == "慕容剑心无极"; }});
    };
    page->addChild(table(true), {204, 252})->setRows(entries);
    // Only place 1 gets a medal here; 2-3, 4-10 and 11-50 are ranges and are written out. The one
    // column has width 0 and so takes all that the places leave.
    page->addChild(make<RankTable<Prize>>(
                       RankTable<Prize>::Options{.size = {486, 300},
                                                 .columns = {{"奖励", 0, {}, [](auto& p) { return p.goods; }}},
                                                 .place = [](auto& p) { return p.range; },
                                                 .rowHeight = 70}),
                   {651, 350})
        ->setRows(
            {{1, sampleGoods(6)}, {{2, 3}, sampleGoods(4)}, {{4, 10}, sampleGoods(3)}, {{11, 50}, sampleGoods(2)}});
    // At a height of 190 the list inside is lower than 200, so RankTable says that it is empty in
    // words without a picture.
    Node* small = page->addChild(
        make<RankTable<Entry>>(RankTable<Entry>::Options{.size = {486, 190},
                                                         .columns = {{"角色名", 0, [](auto& e) { return e.name; }}},
                                                         .isOwn = [](auto&) { return false; }}),
        {651, 99});
    static_cast<RankTable<Entry>*>(small)->setRows({});
}

SHOW_VIEW(GalleryClaim) {
    fillPurse();
    Node* page = newPage("领 取");
    const auto claim = [](int) {};
    area(page, {4, 254, 890, 246});
    caption(page, "副本已通关，请选择奖励", {24, 474});
    page->addChild(make<RewardRow>(sampleGoods(5), RewardRow::Options{.width = 850, .centered = true}), {449, 404});
    page->addChild(make<ClaimButtons>(ClaimButtons::Options{.offers = {{}, {.times = 3, .gold = 100}}, .claim = claim}),
                   {449, 308});
    area(page, {4, 80, 890, 168});
    caption(page, "当前储备经验：250000", {24, 218});
    page->addChild(
        make<ClaimButtons>(ClaimButtons::Options{
            .offers = {{}, {.times = 2, .gold = 3}, {.times = 3, .gold = 6}}, .claim = claim, .onlyMembers = false}),
        {449, 156});
    area(page, {4, 4, 890, 70});
    caption(page, "强化一次", {24, 39});
    // 1848 is exactly the gold of the purse with its bound part, while 20000 silver is far above
    // 1800, so the button comes out grey.
    const auto* gold = page->addChild(make<CostLine>(Money::Gold, 1848), {240, 39});
    const auto* silver = page->addChild(make<CostLine>(Money::Silver, 20000), {440, 39});
    page->addChild(ui::newRedButton("强 化", {150, 50}), {800, 39})->setGrey(!gold->isEnough() || !silver->isEnough());
}
