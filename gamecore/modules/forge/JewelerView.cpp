/*
 * Lets the player pick gems from the bag and sends the picked ones off to be recycled for score.
 * The choice is kept in chosen_ as goods ids; taps in the gem grid, the button in an entry's
 * tooltip and the entry's drop-down menu all go through toggle, which changes the ids and redraws
 * at once. getChosen turns the ids into bag models, and the entry list, the expected score and the
 * request are built from its result. refresh first drops ids that the bag no longer knows, so the
 * list's length and its contents agree. Signals from the bag, the score and a finished recycling
 * lead to a redraw as well.
 */
#include "gamecore/modules/forge/JewelerView.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/DropDownMenu.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/forge/ForgeController.h"
#include "gamecore/modules/gemstone/GemstoneEvents.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/role.h"

namespace {

constexpr int kGemScore = ExchangeShopModel::JEMSTONE;
constexpr Size kEntry{204, 84};
// Two columns of four rows: 4 × 84 plus 3 gaps of 6 gives the 354 of the list's viewSize, so a
// change to kEntry or to the gap has to be carried over to both.
constexpr int kRoom = 8;  // as many places are seen at once

/// A gem that goes: its cell, its name and what one of it brings.
class GemEntry : public Node {
public:
    explicit GemEntry(std::function<void(int64_t)> cancel) {
        setContentSize(kEntry);
        item_ = addChild(
            make<GoodsItem>(
                nullptr,
                GoodsItem::Options{.clickEnable = true, .isShowNum = true, .hidesGrowth = true, .scale = 0.9f}),
            {44, 42});
        // The button takes its id from the model that the tooltip hands back when it is tapped,
        // because show may give this entry another gem in the meantime.
        item_->setClickCallback([cancel](GoodsModel& gem) {
            GoodsTip::showGoodsTip(
                &gem, {.hideButtons = true, .noCompare = true, .extraButtons = {{"取消回收", [cancel](GoodsModel& g) {
                                                                                     cancel(g.p_goods.id);
                                                                                 }}}});
        });
        name_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::def}), {88, 56});
        score_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::yellow}), {88, 27});
        for (Node* label : {static_cast<Node*>(name_), static_cast<Node*>(score_)}) label->setAnchorPoint({0, 0.5f});
    }
    // Null is a valid argument and leaves an empty place: all three parts are hidden and nothing
    // of a model is read.
    void show(GoodsModel* chosen) {
        item_->setVisible(chosen), name_->setVisible(chosen), score_->setVisible(chosen);
        if (!chosen) return;
        GoodsModel& gem = *chosen;
        item_->setModel(&gem);
        name_->setString(std::string(gem.itemConfig->name));
        // A name wider than 112 is shrunk to fit: 140 wide gives a scale of 0.8, while 90 wide
        // stays at 1. The inner max keeps an empty name of width 0 from dividing by zero.
        name_->setScale(std::min(1.f, 112 / std::max(1.f, name_->getContentSize().width)));
        // This is the score of a single gem, whatever the size of the stack; getExpectedScore is
        // where the number of pieces comes in.
        score_->setString("积分：" + std::to_string(gem.itemConfig->reserveField));
    }

private:
    GoodsItem* item_;
    Label *name_, *score_;
};

}  // namespace

JewelerView::JewelerView() : BasePanel({.title = "宝石商人"}), layout_("JewelerView") {
    const Rect inner = getInner();
    Node* page = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    const auto caption = [&](const char* text, const char* at) {
        layout_.add(page, ui::newLabel(text, {.size = 20, .color = ui::color::gold}), at);
    };
    layout_.add(page, ui::newPage({442, inner.height}), "left", -2);
    caption("选中宝石列表中的宝石进行回收", "caption");
    hint_ = layout_.add(page, ui::newLabel("还没有选中宝石", {.size = 20, .color = ui::color::grey}), "hint");
    entries_ = layout_.add(page,
                           ui::newSimpleTableview(
                               {.viewSize = {2 * kEntry.width + 6, 354},
                                .cellSize = kEntry,
                                .gap = 6,
                                .columns = 2,
                                .selected = 0,
                                .off = "#common/celBg1_1.png",
                                .scrollBar = true},
                               [this] {
                                   return make<GemEntry>([self = Ref(this)](int64_t id) {
                                       if (self) self->toggle(id);  // a tooltip may outlive the window
                                   });
                               },
                               [this](GemEntry& entry, int i) {
                                   // Cells count from 1 and the vector from 0. With 3 gems chosen
                                   // the table still has 8 cells, and cells 4 to 8 get null and
                                   // stay blank.
                                   const auto gems = getChosen();
                                   entry.show(i <= int(gems.size()) ? gems[size_t(i) - 1] : nullptr);
                               }),
                           "entries");
    entries_->setSelectItemHandler([this](int index, int, Vec2 at) { tapEntry(index, at); });
    // Builds a line of two parts, a fixed caption and an empty value. refresh writes the value
    // later as part 2, so the order of the parts must stay.
    const auto fact = [&](const char* text, const char* at) {
        return layout_.add(page, make<MultiLabel>(MultiLabel::Parts{{text, ui::color::def}, {"", ui::color::yellow}}),
                           at, Vec2{0, 0.5f});
    };
    expected_ = fact("本次回收可获得积分：", "expected");
    recycle_ = layout_.add(page, ui::newRedButton("回 收"), "recycle");
    recycle_->setCoolingTime(1);  // before the answer the same gems would be refused
    recycle_->onClick([this] {
        std::vector<int64_t> ids;
        // The ids come from getChosen and not straight from chosen_, so a gem that left the bag
        // since the last refresh is not sent. The choice itself is kept here and is cleared by the
        // gemsRecycled signal.
        for (const GoodsModel* gem : getChosen()) ids.push_back(gem->p_goods.id);
        if (ids.empty()) NotifyOnScreen::add("请先从宝石列表中选择宝石！");
        else ForgeController::recycleGems(std::move(ids));
    });

    layout_.add(page, ui::newPage({442, inner.height}), "right", -2);
    caption("宝石列表", "gemsName");
    gems_ = layout_.add(page,
                        make<GoodsGrid>(GoodsGrid::Options{.viewSize = {364, 358},
                                                           .columns = 4,
                                                           .gap = 12,
                                                           .tap =
                                                               [this](GoodsModel& gem) {
                                                                   // An id of 0 marks a goods without identity and must
                                                                   // not enter chosen_; isChosen below makes the same
                                                                   // test.
                                                                   if (gem.p_goods.id) toggle(gem.p_goods.id);
                                                               },
                                                           .isChosen =
                                                               [this](GoodsModel& gem) {
                                                                   return gem.p_goods.id &&
                                                                          std::count(chosen_.begin(), chosen_.end(),
                                                                                     gem.p_goods.id);
                                                               },
                                                           .choosesSeveral = true,
                                                           .empty = "背包暂无宝石"}),
                        "gems");
    owned_ = fact("当前拥有宝石积分：", "owned");
    layout_.add(page, ui::newBlueButton("兑换宝石"), "exchange")->onClick([] {
        if (!Dispatcher::openByName("OPEN_CLOSE_EXCHANGE_VIEW", OpenClose{.index = 2}))
            NotifyOnScreen::add("系统尚未开放");
    });
    layout_.add(page, ui::newBlueButton("镶嵌灵玉"), "stones")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GEMSTONE_VIEW, kOpen);
    });
}

void JewelerView::onEnter() {
    BasePanel::onEnter();
    // A change in the bag can remove a chosen gem or alter the size of its stack, so the whole
    // window is redrawn and not just the grid.
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    ExchangeShopModel::getInstance().update_score.connect(scope, [this](int type) {
        if (type == kGemScore) refreshSoon();
    });
    ForgeModel::getInstance().gemsRecycled.connect(scope, [this] {
        // The whole choice is dropped, also a gem that was ticked after the request went out.
        chosen_.clear();
        refreshSoon();
    });
    // The first drawing below does not wait for the answer to this query; it uses the score that
    // the model holds, if there is one.
    askAnew(scope, [] { ProtoManager::send(m_role_score_query_tos{.type = kGemScore}); });
    refresh();
}

// Ids are looked up anew on each call, so no model pointer is kept across changes of the bag.
// Until refresh has pruned chosen_, the result may be shorter than chosen_, and positions in the
// two need not match.
std::vector<GoodsModel*> JewelerView::getChosen() const {
    std::vector<GoodsModel*> gems;
    for (const int64_t id : chosen_)
        if (GoodsModel* gem = BagModel::getInstance().getBagGoodsById(id)) gems.push_back(gem);
    return gems;
}
int64_t JewelerView::getExpectedScore() const {
    int64_t score = 0;
    // The cast comes before the multiplication, so the product is formed in 64 bits. A stack of 3
    // gems worth 10 each and a single one worth 50 make 80.
    for (const GoodsModel* gem : getChosen()) score += int64_t(gem->itemConfig->reserveField) * gem->p_goods.num;
    return score;
}

void JewelerView::refresh() {
    // This has to come first: the number of cells, the hint and the grey button below all go by
    // the size of chosen_.
    std::erase_if(chosen_, [](int64_t id) { return !BagModel::getInstance().getBagGoodsById(id); });
    gems_->setGoods(BagModel::getInstance().goods([](const GoodsModel& g) { return g.isGemstone(); }));
    // An empty choice gives no cells at all and leaves the place to the hint. Otherwise the list
    // is padded to kRoom: 3 gems give 8 cells, 11 gems give 11.
    entries_->flushView(chosen_.empty() ? 0 : std::max(kRoom, int(chosen_.size())));
    hint_->setVisible(chosen_.empty());
    recycle_->setGrey(chosen_.empty());
    expected_->setString(std::to_string(getExpectedScore()), 2);
    const auto score = ExchangeShopModel::getInstance().getScore(kGemScore);
    // A score that is not known yet is shown as blank, so that it differs from a real 0.
    owned_->setString(score ? std::to_string(*score) : "", 2);
}

void JewelerView::toggle(int64_t gem) {
    // std::erase returns how many it removed, and 0 means that the gem was not chosen yet. This
    // keeps ids unique, and a gem chosen again goes to the end: {5, 7} becomes {7} and then {7, 5}
    // when 5 is toggled twice.
    if (!std::erase(chosen_, gem)) chosen_.push_back(gem);
    refresh();
}

void JewelerView::tapEntry(int index, Vec2 at) {
    // The list is padded with blank cells, so an index beyond the choice is an ordinary tap on an
    // empty place. While menu_ still refers to a menu, no second one is opened.
    if (menu_ || index < 1 || index > int(chosen_.size())) return;
    // The menu remembers the id and not the index, because the choice may shift while it is open.
    menu_ =
        addChild(make<DropDownMenu>(DropDownMenu::Options{
                     .names = {"取消回收"}, .listener = [this, id = chosen_[size_t(index) - 1]](int) { toggle(id); }}),
                 fromScreen(at), 50);
}
