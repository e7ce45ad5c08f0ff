/*
 * Builds a page that shows one chosen artifact in detail, the levels of the collection buff, and
 * beside them a shelf with the whole catalogue. The constructor makes the lasting parts once; a
 * tap on the shelf leads to show(), which fills the details. Changes of the artifacts or of the
 * player's buffs go through refreshSoon(), and refresh() then writes the counts and builds the
 * level plates anew. Whether an artifact is owned is asked of HorcruxModel by its type each time.
 */
#include "gamecore/modules/horcrux/AllHorcruxView.h"

#include "gameconfig/buffVO.h"
#include "gameconfig/hunqi_up.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/modules/horcrux/HorcruxShelf.h"
#include "gamecore/modules/mainUI/BuffTip.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

// The first is a buff_type, looked up among the player's buffs and in the buff table; the second
// is an item's typeid.
static constexpr int kCollection = 100001, kCallingStone = 27400002;
static HorcruxModel& model() { return HorcruxModel::getInstance(); }

/// The buff's name says it: "魂器收藏3级". 0: there is none.
static int activeLevel() {
    for (const auto& [id, buff] : MainUIModel::getInstance().p_actor_buffs) {
        const auto* row = gameconfig::buffVO[id];
        // A buff without a row in the table is passed over like one of another type. The first
        // collection buff found decides the level.
        if (!row || row->buff_type != kCollection) continue;
        int level = 0;
        // Digits are joined from left to right: "3级" gives 3, and "12级" gives 1, then 1 * 10 + 2 =
        // 12. The bytes of Chinese characters in UTF-8 never fall between '0' and '9'. A name
        // without digits gives 0.
        for (const char c : row->buff_name)
            if (c >= '0' && c <= '9') level = level * 10 + (c - '0');
        return level;
    }
    return 0;
}
static void showTip(const p_goods& goods) {
    GoodsModel model(goods);
    GoodsTip::showGoodsTip(&model, {.hideButtons = true, .noCompare = true});
}

AllHorcruxView::AllHorcruxView(Size room) : BaseLayer({.enabled = false}), layout_("AllHorcruxView") {
    setContentSize(room);
    // What the shelf and a gap of 8 leave over. The shelf is placed at page.width + 8 further
    // down, so the two fill the room exactly.
    const Size page{room.width - HorcruxShelf::kSize.width - 8, room.height};
    constexpr Vec2 kLeft{0, 0.5f};
    addChild(ui::newPage(page), {page.width / 2, page.height / 2}, -1);
    item_ = layout_.add(
        this,
        make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true,
                                                    .clickCallback = [](GoodsModel& g) { showTip(g.p_goods); }}),
        "item");
    name_ = layout_.add(this, ui::newLabel("", {.size = 24, .color = ui::color::gold}), "name", kLeft);
    state_ = layout_.add(this, ui::newLabel("", {.size = 18}), "state", kLeft);
    effect_ = layout_.add(this, make<HtmlLabel>("", HtmlLabel::Options{.width = page.width - 32, .fontSize = 19}),
                          "effect", kLeft);
    addWays();
    layout_.add(this, ui::new9Spr("#background/line.png", {page.width - 20, 25}), "rule");
    layout_.add(this, ui::newLabel("收集魂器可获得BUFF属性加成：", {.size = 20, .color = ui::color::def}), "bonus",
                kLeft);
    // The parts count from 1: refresh() writes the number of artifacts into part 2 and the level
    // into part 4. Another part put before them would shift both.
    count_ = layout_.add(
        this,
        make<MultiLabel>(
            MultiLabel::Parts{{"已收集"}, {"0", ui::color::green}, {"枚，已激活"}, {"0", ui::color::green}, {"级BUFF"}},
            MultiLabel::Options{.fontSize = 18}),
        "count", kLeft);
    layout_.add(this, ui::newBlueButton("魂 册"), "book")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HUN_CE_VIEW, kOpen);
    });
    const auto catalogue = [] {
        HorcruxModel::Artifacts all;
        for (const int type : HorcruxModel::getCatalogue()) {
            const p_hunqi* own = model().find(type);
            all.push_back(own ? *own : p_hunqi{.goods = {.typeid_ = type}});
            all.back().goods.bind = false;  // a lock says here that he has none
        }
        return all;
    };
    // An item without a model passes as owned, so an empty place is not veiled. The others are
    // looked up by type, as the goods alone do not tell.
    const auto veil = [](GoodsItem& item) {
        item.setOwned(!item.getModel() || model().find(item.getModel()->p_goods.typeid_));
    };
    addChild(make<HorcruxShelf>(HorcruxShelf::Options{.caption = "魂器图鉴",
                                                      .goods = catalogue,
                                                      .tap = [this](const p_hunqi& a) { show(a); },
                                                      .dress = veil,
                                                      .chooses = true}),
             {page.width + 8, 0});
    // The counts and plates exist only after a refresh, so the first one is made here and not left
    // to a change of the models.
    refresh();
}

void AllHorcruxView::addWays() {
    const auto way = [&](const char* at, const char* text, std::function<void()> go) {
        layout_.add(this, make<LblBtnLineView>(LblBtnLineView::Options{.text = text, .onClick = std::move(go)}), at);
    };
    layout_.add(this, ui::newLabel("获取途径：", {.size = 18, .color = ui::color::def}), "ways", {0, 0.5f});
    // Returns a handler that keeps its own copy of the index, so each line opens the main window
    // on its own tab.
    const auto tab = [](int index) {
        return [index] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HORCRUX_VIEW, OpenClose{.index = index}); };
    };
    way("hunt", "猎魂", tab(HorcruxModel::Hunt));
    way("stone", "魂器召唤石", [] {
        // The tip shows the stone as bound if its table row says so; without a row it counts as
        // unbound.
        const auto* item = gameconfig::itemVO[kCallingStone];
        showTip({.typeid_ = kCallingStone, .num = 1, .bind = item && item->bind});
    });
    way("share", "魂器分享", tab(HorcruxModel::Share));
}

void AllHorcruxView::onEnter() {
    BaseLayer::onEnter();
    // Both listeners hang on this view's scope. The count depends on the artifacts and the level
    // on the buffs, so either change has to lead to a refresh.
    model().registerModelChanged(scope, &HorcruxModel::state, [this] { refreshSoon(); });
    MainUIModel::getInstance().registerModelChanged(scope, &MainUIModel::p_actor_buffs, [this] { refreshSoon(); });
}

void AllHorcruxView::show(const p_hunqi& artifact) {
    const int type = artifact.goods.typeid_;
    const bool isOwn = model().find(type) != nullptr;
    // Works on a copy, so the model keeps its place. A loadposition other than 0 means worn, and
    // this picture is to show the artifact without that.
    p_goods shown = artifact.goods;
    shown.loadposition = 0;
    item_->setGoods(shown);
    name_->setString(GameUtil::getItemName(type));
    state_->setString(isOwn ? "（已收集）" : "（未收集）");
    state_->setColor(isOwn ? ui::color::green : ui::color::red);
    // Describes the effect at the highest level, not at the one reached. If there is no such step,
    // the text after the caption stays empty.
    const auto* best = HorcruxModel::getStep(type, HorcruxModel::getMaxLevel(type));
    effect_->setString("<font color='#fcfaaf'>满级效果：</font>" + std::string(best ? best->desc : ""));
}

void AllHorcruxView::refresh() {
    const int level = activeLevel();
    count_->setString(std::to_string(model().getCount()), 2);
    count_->setString(std::to_string(level), 4);
    // The old plates go before new ones are added, or each refresh would lay another set over the
    // last. On the first call there are none yet.
    if (levels_) levels_->removeSelf();
    levels_ = layout_.add(this, ui::newNode({}), "levels");
    int i = 0;
    // The place of a row in the table stands for its level: the first row is level 1. Rows in
    // another order would light the wrong plates.
    for (const auto* row : gameconfig::buff_type[kCollection]) {
        constexpr int kInLine = 3;
        constexpr float kColumn = 134, kRow = 50;
        constexpr Size kPlate{130, 47};
        // `i` still counts from 0 here, so level 3 lights the plates 0, 1 and 2, and level 0
        // lights none.
        const bool isActive = i < level;
        const Vec2 at{kColumn * float(i % kInLine), -kRow * float(i / kInLine)};
        const p_buff buff{.buff_id = row->buff_id,
                          .buff_type = row->buff_type,
                          .buff_value = std::atoi(std::string(row->buff_value).c_str())};
        UIButton* plate = levels_->addChild(ui::newHotArea(kPlate), at);
        plate->addChild(ui::new9Spr(isActive ? "#common/celBg1_2.png" : "#common/celBg1_1.png", kPlate),
                        plate->getBox().center(), -1);
        const auto word = [&](const std::string& text, Color lit, float y) {
            plate->addChild(ui::newLabel(text, {.size = 17, .color = isActive ? lit : ui::color::grey}),
                            plate->getBox().center() + Vec2{0, y});
        };
        // `i` moves on here, after the state and the place were taken from it, so the plate with
        // index 0 reads as level 1.
        word(std::to_string(++i) + "级BUFF", ui::color::yellow, 10);
        word("攻魔道+" + std::string(row->buff_value), ui::color::green, -10);
        // The tip takes a function, so the buff is captured by value; a reference would outlive
        // this turn of the loop.
        plate->onClick([buff, plate] { showBuffTip([buff] { return buff; }, plate->toScreen()({0, -6})); });
    }
}
