/*
 * Shows the artifacts that a page supplies through options_.goods, in a grid with a search box
 * below. Each refresh asks the page for them again, applies the filter, settles the choice if the
 * shelf chooses, and fills the grid. Changes of the model's state and a new choice both lead to
 * refresh, and so does a search that changes the filter. The page learns of a tap or a choice
 * through options_.tap.
 */
#include "gamecore/modules/horcrux/HorcruxShelf.h"

#include <algorithm>

#include "gameconfig/hunqi_up.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

static constexpr int kMostLetters = 10;

/// By name or by what it does, letter by letter.
static bool matches(const p_hunqi& artifact, const std::string& text) {
    // Texts are taken from level 1, whatever level the artifact has; without that row it is never
    // found.
    const auto* step = HorcruxModel::getStep(artifact.goods.typeid_, 1);
    return step && (step->name.find(text) != step->name.npos || step->desc.find(text) != step->desc.npos);
}

HorcruxShelf::HorcruxShelf(Options options) : BaseLayer({.enabled = false}), options_(std::move(options)) {
    setContentSize(kSize);
    setAnchorPoint({0, 0});
    addChild(ui::newPage(kSize), getBox().center(), -1);
    addChild(ui::newCaption(options_.caption, 24), {kSize.width / 2, kSize.height - 26});
    GoodsGrid::Options grid{.viewSize = {432, 338}, .dress = [this](GoodsItem& item) {
                                item.forceShowCategory();
                                if (options_.dress) options_.dress(item);
                            }};
    grid.tap = [this](GoodsModel& goods) {
        // Looks the artifact up again by type, since the grid's goods lack exp and have had their
        // hole cleared, while the page expects the whole p_hunqi.
        for (const p_hunqi& a : options_.goods())
            if (a.goods.typeid_ == goods.p_goods.typeid_) {
                if (options_.chooses) return choose(a.goods.typeid_);
                return options_.tap(a);
            }
    };
    if (options_.chooses) grid.isChosen = [this](GoodsModel& goods) { return goods.p_goods.typeid_ == chosen_; };
    grid_ = addChild(make<GoodsGrid>(std::move(grid)), {10, 60});
    grid_->setName("grid");
    box_ = addChild(ui::newEditBox({.size = {296, 42}, .placeholder = "输入名称或属性", .fontSize = 20}), {164, 32});
    box_->setName("search");
    box_->onEvent = [this](EditBox::Event e) {
        if (e == EditBox::Event::Ended) checkLength();
    };
    go_ = addChild(ui::newBlueButtonSmall("搜索"), {380, 32});
    go_->onClick([this] { search(); });
    // Without wanted goods nothing_ stays null, and refresh then leaves grid and search visible
    // even when there is nothing.
    if (!options_.wanted.goods.empty())
        nothing_ =
            addChild(PieceGrid::newWanted("暂无魂器", options_.wanted), {kSize.width / 2, kSize.height / 2 - 16});
}

void HorcruxShelf::onEnter() {
    BaseLayer::onEnter();
    HorcruxModel::getInstance().registerModelChanged(scope, &HorcruxModel::state, [this] { refreshSoon(); });
    refresh();
}

void HorcruxShelf::refresh() {
    HorcruxModel::Artifacts all = options_.goods();
    if (nothing_) {
        // Decided before the filter is applied, so a filter that leaves nothing doesn't hide the
        // search box needed to change it.
        nothing_->setVisible(all.empty());
        for (Node* node : std::initializer_list<Node*>{grid_, box_, go_}) node->setVisible(!all.empty());
    }
    if (!filter_.empty()) std::erase_if(all, [this](const p_hunqi& a) { return !matches(a, filter_); });
    // Keeps the choice while it is still listed, else takes the first. The page's tap is called on
    // each refresh, so it also sees a new level or element. That tap must not call choose or
    // refresh, which would lead back here without end.
    if (options_.chooses && !all.empty()) {
        const bool isThere = std::ranges::any_of(all, [this](auto& a) { return a.goods.typeid_ == chosen_; });
        if (!isThere) chosen_ = all.front().goods.typeid_;
        for (const p_hunqi& a : all)
            if (a.goods.typeid_ == chosen_) options_.tap(a);
    }
    std::vector<p_goods> goods;
    for (const p_hunqi& a : all) {
        goods.push_back(a.goods);
        goods.back().num = 1;
        goods.back().loadposition = 0;  // the cells tell by marks of their own who is worn
    }
    grid_->setGoods(GoodsList(std::move(goods)));
}

void HorcruxShelf::choose(int type) {
    chosen_ = type;
    refresh();
}

void HorcruxShelf::checkLength() {
    // Counts UTF-8 letters by skipping continuation bytes, those of the form 10xxxxxx: "魂器" has
    // six bytes but counts as 2. Ten letters pass; eleven empty the box.
    const auto isLetter = [](char c) { return (uint8_t(c) & 0xc0) != 0x80; };
    if (std::ranges::count_if(box_->getString(), isLetter) <= kMostLetters) return;
    NotifyOnScreen::add("最多输入" + std::to_string(kMostLetters) + "个字符");
    box_->setString("");
}

void HorcruxShelf::search() {
    const std::string text = box_->getString();
    const auto isFound = [&] {
        return std::ranges::any_of(options_.goods(), [&](const p_hunqi& a) { return matches(a, text); });
    };
    const bool found = !text.empty() && isFound();
    if (!text.empty() && !found) NotifyOnScreen::add("抱歉，魂器找不到!");
    // Emptying the box after a successful search goes without a message and brings everything
    // back; pressing again with it still empty asks for input, as wasFound_ is false by then.
    if (text.empty() && !wasFound_) NotifyOnScreen::add("请输入搜索内容");
    if (text == searched_) return;
    searched_ = text;
    wasFound_ = found;
    // A text that finds nothing leaves the last filter in force, while an empty one goes on and
    // lifts it.
    if (!found && !text.empty()) return;
    filter_ = text;
    // No type is 0, so refresh picks the first of the new results.
    chosen_ = 0;
    refresh();
}
