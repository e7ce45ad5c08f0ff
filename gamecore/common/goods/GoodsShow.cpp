// The item cell in every state, and tooltips of all sorts.
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

static constexpr int kSword = 1011003, kBetterSword = 1011005, kGodSword = 1011014, kMageStaff = 1012005,
                     kPotion = 601011;

static p_goods sword(int type) {
    return {.id = 900 + type % 100,
            .typeid_ = type,
            .num = 1,
            .bagid = 1,
            .position = 1,
            .name = "剑",
            .current_endurance = 73,
            .endurance = 100};
}

SHOW_VIEW(GalleryGoodsItems) {
    auto* window = PanelManager::push(make<BasePanel>(BasePanel::Options{.title = "物 品"}));
    const Rect inner = window->getInner();
    Node* page = window->addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    page->addChild(ui::newPage({inner.width, inner.height}), {inner.width / 2, inner.height / 2}, -1);
    constexpr float kFirst[] = {86, 180, 302, 424};  // rows, from above
    constexpr std::pair<int, const char*> kCaptions[] = {{0, "种类与品质"}, {2, "标记"}, {3, "状态"}};
    for (const auto& [row, words] : kCaptions)
        page->addChild(ui::newLabel(words, {.size = 18, .color = ui::color::def}),
                       {24, inner.height - kFirst[row] + 58})
            ->setAnchorPoint({0, 0.5f});
    int cell = 0;
    const auto at = [&] {
        const int i = cell++;
        return Vec2{64 + 96.f * float(i % 9), inner.height - kFirst[i / 9]};
    };
    // every ninth item, so that all qualities and kinds are there
    int n = 0;
    for (const auto& row : gameconfig::itemVO.rows())
        if (n++ % 9 == 0 && cell < 18) page->addChild(ui::newGoodsItem(row.typeid_, n), at());
    const auto add = [&](const p_goods& goods, GoodsItem::Options options = {.clickEnable = true, .isShowNum = true}) {
        return page->addChild(make<GoodsItem>(goods, std::move(options)), at());
    };
    add({.typeid_ = kPotion, .num = 99999, .bind = true});
    add(sword(kSword))->addUpRocketSpr();
    add(sword(kMageStaff));
    p_goods goods = sword(kBetterSword);
    goods.current_endurance = 0;
    add(goods);
    goods = sword(kBetterSword);
    goods.bind = true, goods.shenhua_level = 3, goods.ronglian = 2;
    add(goods);
    goods = sword(kBetterSword);
    goods.fuling_level = 12, goods.fengling = p_level_value{.level = 8};
    add(goods);
    for (const int book : {2990101, 2990212}) add({.typeid_ = book, .num = 1});
    goods = sword(kBetterSword);
    goods.loadposition = 101, goods.reinforce = 12, goods.shenghua = 5;
    add(goods, {.isShowImprovedLevel = true});
    add({.typeid_ = kPotion, .num = 3})->setGrey(true);
    add(sword(kSword))->addSelectEff();
    add({.typeid_ = kPotion, .num = 1})->addSelGoodItemSpr();
    add({.typeid_ = kPotion, .num = 5}, {.isShowNum = true, .scale = 0.7f});
    add({.typeid_ = kPotion, .num = 5}, {.ishidebg = true});
    add({});
    add(sword(kSword))->setTicked(true);
    add(sword(kSword))->setOwned(false);
    goods = sword(kGodSword);  // everything at once
    goods.bind = true, goods.loadposition = 101, goods.reinforce = 13, goods.shenghua = 13;
    goods.shenhua_level = 15, goods.tipin_level = 15, goods.ronglian = 5;
    add(goods, {.isShowImprovedLevel = true});
}

SHOW_VIEW(GoodsTipEquip) {
    GoodsModel goods(sword(kBetterSword));
    GoodsTip::showGoodsTip(&goods, {.noCompare = true});
}
SHOW_VIEW(GoodsTipCompare) {
    p_goods worn = sword(kSword);
    worn.bagid = 0, worn.loadposition = 101, worn.ronglian = 3;
    worn.power = 1860;  // with what was made of it
    myRole().loadEquip(worn);
    myRole().slotFoster[101] = {.slot = 101, .reinforce_lv = 12};
    myRole().attr.level = 40;  // he may wear both
    GoodsModel goods(sword(kBetterSword));
    GoodsTip::showGoodsTip(&goods);
}
/// Everything that can be done to a sword.
static p_goods masterpiece() {
    myRole().attr.grade = 9;  // he may wear it
    p_goods goods = sword(kGodSword);
    goods.shenhua_level = 5, goods.tipin_level = 8, goods.ronglian = 4;
    goods.baoshi_list = {{.pos = 1, .typeid_ = 801034}, {.pos = 2, .typeid_ = 801014}, {.pos = 3, .typeid_ = 801014}};
    goods.power = 158600;
    goods.alchemist_signature = "慕容剑心无极";
    goods.alchemist_prop_list = {{100, 6, 0}, {1, 1250, 12}, {16, 300, 19}, {19, 850, 7}};
    goods.fursuit_stone_list = {{.type_id = 20041301, .grade = 1, .kind = 413}};
    goods.fursuit_suit_attr_list = {{.kind = 413, .grade = 1, .cur_num = 10, .max_num = 10}};
    return goods;
}
SHOW_VIEW(GoodsTipEverything) {
    GoodsModel goods(masterpiece());
    GoodsTip::showGoodsTip(&goods, {.noCompare = true});
}
SHOW_VIEW(GoodsTipEverythingCompared) {
    p_goods worn = masterpiece();
    worn.bagid = 0, worn.loadposition = 101, worn.ronglian = 5;
    worn.typeid_ = 1011013, worn.power = 121300;  // of the tier before
    myRole().loadEquip(worn);
    myRole().slotFoster[101] = {.slot = 101, .reinforce_lv = 12, .shenghua_lv = 3};
    GoodsModel goods(masterpiece());
    GoodsTip::showGoodsTip(&goods);
}
SHOW_VIEW(GoodsTipInfused) {
    GoodsModel goods(p_goods{
        .id = 9, .typeid_ = 1880003, .num = 1, .bagid = 1, .fuling_level = 8, .fengling = p_level_value{.level = 3}});
    GoodsTip::showGoodsTip(&goods);
}
/// What stands below the gems of a sword.
SHOW_VIEW(GoodsTipToken) {
    p_goods goods = masterpiece();
    goods.typeid_ = 8011005, goods.shenhua_level = goods.tipin_level = goods.ronglian = 0;
    goods.power = 3260;  // with what was made of it
    GoodsModel token(goods);
    GoodsTip::showGoodsTip(&token, {.noCompare = true});
}
SHOW_VIEW(GoodsTipSet) {
    GoodsModel goods(p_goods{.id = 9, .typeid_ = 5010001, .num = 1, .bagid = 1});
    GoodsTip::showGoodsTip(&goods);
}
static void showGarment(int times) {
    constexpr int kRobe = 5020001;
    WardrobeModel::getInstance().clothes[kRobe] = times;
    GoodsModel goods(kRobe);
    GoodsTip::showGoodsTip(&goods);
}
SHOW_VIEW(GoodsTipGarment) { showGarment(2); }
SHOW_VIEW(GoodsTipGarmentFull) { showGarment(3); }
SHOW_VIEW(GoodsTipArtifact) {
    GoodsModel goods(p_goods{.id = 9, .typeid_ = 1420001, .num = 1, .reinforce_result = 6});
    GoodsTip::showGoodsTip(&goods);
}
SHOW_VIEW(GoodsTipContract) {
    GoodsModel goods(p_goods{.id = 9,
                             .typeid_ = 20000635,
                             .num = 1,
                             .bagid = 1,
                             .reinforce_result = 9,
                             .alchemist_signature = "慕容剑心无极",
                             .engrave = 2});
    GoodsTip::showGoodsTip(&goods);
}
SHOW_VIEW(GoodsTipChild) {
    GoodsModel goods(
        p_goods{.id = 9, .typeid_ = 20051202, .num = 1, .bagid = 1, .children_fengling = p_level_value{.level = 3}});
    GoodsTip::showGoodsTip(&goods);
}
SHOW_VIEW(GoodsTipGuild) {
    GoodsModel goods(sword(kBetterSword));
    GoodsTip::showGoodsTip(&goods, {.hideButtons = true,
                                    .noCompare = true,
                                    .extraButtons = {{"捐 献", {}, [] { return "点击捐献装备"; }}, {"清 除", {}}},
                                    .guildDepot = true});
}
SHOW_VIEW(GoodsTipSeal) {
    GoodsModel goods(p_goods{.id = 8,
                             .typeid_ = 8031001,
                             .num = 1,
                             .bagid = 1,
                             .moyin_attr_list = {{100102, 200}, {100204, 150}, {100306, 200}}});
    GoodsTip::showGoodsTip(&goods);
}
SHOW_VIEW(GoodsTipOther) {
    GoodsModel goods(p_goods{.id = 7, .typeid_ = 2110107, .num = 9, .bagid = 1, .position = 3});
    GoodsTip::showGoodsTip(&goods, {.extraButtons = {{"分 享", {}}}});
}
SHOW_VIEW(GoodsTipMount) {
    GoodsModel goods(p_goods{.typeid_ = 1240010, .num = 1});
    GoodsTip::showGoodsTip(&goods);
}
SHOW_VIEW(GoodsTipWings) {
    GoodsModel goods(p_goods{.typeid_ = 1230012, .num = 1});
    GoodsTip::showGoodsTip(&goods);
}
