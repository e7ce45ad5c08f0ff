/*
 * Trades stones for wardrobe experience. placed_ is the one record of the choice: taps, putAll and
 * the server's success change it, and refresh then redraws slots, cells, buttons and bars from it
 * and the bag. Placing a stone takes nothing out of the bag; it is only subtracted when counting.
 * Changes of the bag or the garments lead to the same refresh, which also drops what the bag no
 * longer covers. showLevel has to run before a success arrives, because succeeded compares the new
 * level with the one shown.
 */
#include "gamecore/modules/wardrobe/WardrobeSplitView.h"

#include "gameconfig/fashions_activate.h"
#include "gameconfig/fashions_wardrobe.h"
#include "gamecore/common/GameEffects.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/wardrobe/FashionAttr.h"
#include "gamecore/modules/wardrobe/WardrobeController.h"
#include "gamecore/modules/wardrobe/WardrobeEvents.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"
#include "proto/clothespress.h"

static WardrobeModel& model() { return WardrobeModel::getInstance(); }
static int expOf(const GoodsModel& stone) {
    const auto* row = gameconfig::fashions_stone[stone.p_goods.typeid_];
    return row ? row->exp : 0;
}

WardrobeSplitView::WardrobeSplitView() : BasePanel({.title = "时装分解"}) {
    layout_.add(this, ui::newPage({440, 500}), "left", -2);
    layout_.add(this, ui::newPage({452, 500}), "right", -2);
    layout_.add(this, ui::newCaption("可分解的时装之魂", 24), "stonesName");
    grid_ = layout_.add(
        this,
        make<GoodsGrid>(GoodsGrid::Options{
            .viewSize = {404, 422}, .columns = 4, .gap = 16, .tap = [this](GoodsModel& stone) { put(stone); }}),
        "stones");
    nothing_ = layout_.add(this, ui::newNothing("激活三件的时装，多余的魂石可在此分解", "#nothing/bag.png"), "nothing");
    for (size_t i = 0; i < kSlots; ++i) {
        slots_[i] = layout_.add(this,
                                make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true,
                                                                              .clickCallback =
                                                                                  [this, i](GoodsModel&) {
                                                                                      // 0 marks a free slot. The refresh gives the stone
                                                                                      // back to its cell, since left then counts one slot
                                                                                      // fewer.
                                                                                      placed_[i] = 0;
                                                                                      refresh();
                                                                                  }}),
                                "item" + std::to_string(i + 1));
    }
    // Both bars lie at "exp". The one that includes the gain is added first, beneath the other, so
    // that just the stretch beyond the present experience shows from it.
    const ProgressBar::Options bar{.size = {400, 24}};
    ProgressBar::Options over = bar;
    over.groove = "#common/noOpacity.png";
    ProgressBar::Options gain = bar;
    gain.fill = "#common/tiao.png";
    after_ = layout_.add(this, make<ProgressBar>(gain), "exp");
    now_ = layout_.add(this, make<ProgressBar>(over), "exp");
    putAll_ = layout_.add(this, ui::newBlueButton("一键放入"), "putAll");
    putAll_->onClick([this] { putAll(); });
    split_ = layout_.add(this, ui::newRedButton("分 解"), "split");
    // The button rests for a second after a press, which keeps a double tap from sending the same
    // stones again.
    split_->setCoolingTime(1)->onClick([this] { send(); });
}

void WardrobeSplitView::onEnter() {
    BasePanel::onEnter();
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &WardrobeModel::clothes, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::WARDROBESPLIT_UPDATE, [this] { succeeded(); });
    WardrobeController::askOnce();
    showLevel();
    refresh();
}

// Falls below zero when the bag has shrunk under the placed stones: a stack of 2 with three slots
// holding its id gives -1. refresh relies on that sign.
int WardrobeSplitView::left(const GoodsModel& stack) const {
    return stack.p_goods.num - int(std::ranges::count(placed_, stack.p_goods.id));
}

/// Of complete garments; more of one would do nothing.
std::vector<GoodsModel*> WardrobeSplitView::stones() const {
    return BagModel::getInstance().goods([](const GoodsModel& goods) {
        const auto* row = gameconfig::fashions_stone[goods.p_goods.typeid_];
        return row && model().getOneClothesState(row->fashions) >= WardrobeModel::kMost;
    });
}

/// A slot takes one stone of a stack; the others stay in its cell.
void WardrobeSplitView::refresh() {
    const auto all = stones();
    int gain = 0;
    for (size_t i = 0; i < kSlots; ++i) {
        const auto from = std::ranges::find(all, placed_[i], [](const GoodsModel* g) { return g->p_goods.id; });
        // Clearing a slot raises left by one, so slots are emptied from the first on, and no more
        // of them than needed. With three slots on a stack that now has 2, the first sees 2 - 3 =
        // -1 and goes, the second sees 0 and stays.
        if (from == all.end() || left(**from) < 0) placed_[i] = 0;  // the bag has fewer by now
        else gain += expOf(**from);
        slots_[i]->setGoods(placed_[i] ? p_goods{.id = placed_[i], .typeid_ = (*from)->p_goods.typeid_, .num = 1}
                                       : p_goods{});
    }
    split_->setGrey(std::ranges::none_of(placed_, [](int64_t id) { return id != 0; }));
    std::vector<p_goods> cells;
    for (const GoodsModel* stack : all)
        if (const int count = left(*stack)) cells.push_back(stack->p_goods), cells.back().num = count;
    // cells is moved into the grid further down, so its emptiness is noted here.
    const bool hasRoom = std::ranges::find(placed_, 0) != placed_.end(), isDone = cells.empty();
    ui::setWhyGrey(*putAll_, !hasRoom || isDone, !hasRoom ? "已放满" : all.empty() ? "暂无时装之魂" : "已全部放入");
    nothing_->setVisible(all.empty());
    grid_->setVisible(!all.empty());
    grid_->setGoods(std::move(cells));
    const auto* next = model().getNextLevel();
    // Without a next level, or with one that costs nothing, the bars stay as they are; the
    // percentages below divide by its exp.
    if (!next || !next->exp) return;
    const int now = model().growth.exp;
    now_->setPercentage(100 * float(now) / float(next->exp));
    // With 5400 of 6000 and a gain of 900 the upper bar stands at 90, this one would reach 105 and
    // is held at 100, and the text reads "5400(+900)/6000".
    after_->setPercentage(std::min(100.f, 100 * float(now + gain) / float(next->exp)));
    now_->setString(std::to_string(now) + (gain ? "(+" + std::to_string(gain) + ")" : "") + "/" +
                    std::to_string(next->exp));
}

// Replaces the whole node and remembers in shownLevel_ what it drew. Below the top level two
// columns stand at -108 and 108 with an arrow between them; at the top a single one stands in the
// middle.
void WardrobeSplitView::showLevel() {
    constexpr float kWide = 172, kHalf = 108;
    if (level_) std::exchange(level_, nullptr)->removeSelf();
    shownLevel_ = model().growth.level;
    level_ = layout_.add(this, ui::newNode({}), "level");
    const auto column = [&](const char* name, int level, float x) {
        const auto* row = gameconfig::fashions_wardrobe[level];
        if (!row) return;
        level_
            ->addChild(make<MultiLabel>(MultiLabel::Parts{{name}, {"Lv." + std::to_string(level), ui::color::green}}),
                       {x - kWide / 2, 0})
            ->setAnchorPoint({0, 0.5f});
        FashionAttr attr = FashionAttr::ofLevel(*row);
        attr.power = -1;
        level_->addChild(ui::newFashionAttr(attr, kWide), {x, -22});
    };
    const bool isTop = shownLevel_ >= WardrobeModel::kTop;
    column("当前等级：", shownLevel_, isTop ? 0 : -kHalf);
    if (isTop) return;
    column("下一等级：", shownLevel_ + 1, kHalf);
    level_->addChild(ui::newSpr("#common/xinshou_next_arrow.png"), {0, -78})->setScale(0.6f);
}

// A cell without goods has id 0, which would read as a free slot, so it is turned away.
void WardrobeSplitView::put(const GoodsModel& stone) {
    if (!stone.p_goods.id) return;
    const auto free = std::ranges::find(placed_, 0);
    if (free == placed_.end()) return NotifyOnScreen::add("没有多余的位置");
    *free = stone.p_goods.id;
    refresh();
}

void WardrobeSplitView::putAll() {
    if (std::ranges::find(placed_, 0) == placed_.end()) return NotifyOnScreen::add("没有多余的位置");
    const auto before = placed_;
    // left is asked again for each slot, as every id placed lowers it: stacks of 4 and 1 fill five
    // slots and leave the sixth free.
    for (const GoodsModel* stack : stones())
        for (int64_t& slot : placed_)
            if (!slot && left(*stack) > 0) slot = stack->p_goods.id;
    if (placed_ == before) return NotifyOnScreen::add("很抱歉，当前没有可供分解的道具");
    refresh();
}

void WardrobeSplitView::send() {
    m_clothespress_fashion_decompose_tos request;
    // An id goes out once per stone, so a stack may be listed several times. The slots stay filled
    // until a success, so a refused request can be repeated.
    std::ranges::copy_if(placed_, std::back_inserter(request.goods_id_list), [](int64_t id) { return id != 0; });
    if (request.goods_id_list.empty()) return NotifyOnScreen::add("请放入召唤石");
    ProtoManager::send(request);
}

void WardrobeSplitView::succeeded() {
    placed_ = {};
    refresh();
    AnimationManager::showEffect(this, {.id = "fjcg", .at = layout_.at("light"), .loop = false, .z = 9});
    // The model's growth must already hold the new level when the event comes. The old level stays
    // on show for another second, until the rise effect starts.
    if (model().growth.level <= shownLevel_) return;
    TimerManager::after(scope, 1, [this] {
        GameEffects::showRise(this, layout_.at("light"), 9);
        showLevel();
    });
}
