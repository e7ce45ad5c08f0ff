#include "gamecore/common/goods/PieceGrid.h"

#include <cmath>

#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/PieceChoice.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static constexpr int kColumns = 4;
static constexpr float kGap = 12, kHead = 38, kFoot = 8, kLine = GoodsItem::kSize + kGap;

/// For half a page: a smaller picture over words of full size.
static Owned<Node> newSmallNothing(const std::string& words) {
    auto nothing = ui::newNode({});
    Node* bag = nothing->addChild(ui::newSpr("#nothing/bag.png"), {0, -12});
    bag->setAnchorPoint({0.5f, 0});
    bag->setScale(0.6f);
    nothing->addChild(ui::newLabel(words, {.size = 20, .color = ui::color::plain}), {0, -32});
    return nothing;
}

void PieceGrid::setFaint(GoodsItem& item, bool faint) {
    constexpr int kFaint = 205;
    item.setNotShowEff(faint);
    item.setOpacity(faint ? kFaint : 255);
}

Owned<Node> PieceGrid::newWanted(const std::string& words, const Wanted& wanted, bool isHalf) {
    const int columns = isHalf ? 4 : 2, count = int(wanted.goods.size()), rows = (count + columns - 1) / columns;
    const bool areWays = !wanted.land.empty();
    const float scale = areWays ? 1.3f : isHalf ? 0.9f : 1.15f;
    const float cell = GoodsItem::kSize * scale, name = isHalf ? 0 : 28;
    const float across = cell + (isHalf ? 14 : 64), down = cell + name + 12;
    const float line = isHalf ? 32 : 42, button = wanted.go ? 58 : 0, source = wanted.source ? 66 : 0;
    const float hint = wanted.hint.empty() ? 0 : std::max(line, source);
    auto nothing = ui::newNode({});
    float y = (float(rows) * down + line + hint + button) / 2;
    if (areWays) {
        constexpr Size kLand{424, 396};
        nothing->addChild(ui::newScene(wanted.land, kLand, {16, 6, 12, 60}), Vec2{0, -4}, -2);
        y += 0.24f * kLand.height;
    }
    constexpr Size kPage{440, 380};
    const Size lit{kPage.width, std::min(kPage.height, 1.7f * float(rows) * down)};
    nothing->addChild(ui::newGlow(lit, {255, 150, 60}, 80), {0, y - line - float(rows) * down / 2}, -1);
    nothing->addChild(ui::newLabel(words, {.size = isHalf ? 20.f : 22.f, .color = ui::color::plain}),
                      {0, y - line / 2 + 4});
    y -= line;
    for (int i = 0; i < count; ++i) {
        const int row = i / columns, inRow = std::min(columns, count - row * columns);
        const Vec2 at{(float(i % columns) - float(inRow - 1) / 2) * across, y - float(row) * down - cell / 2};
        if (areWays) nothing->addChild(ui::newRays(), at, -1)->setScale(0.72f);
        auto* item = nothing->addChild(ui::newGoodsItem(wanted.goods[size_t(i)], 1, scale), at);
        item->setOwned(areWays);
        if (isHalf) continue;
        nothing->addChild(ui::newLabel(item->getText(), {.size = 18, .color = ui::color::def}),
                          at - Vec2{0, cell / 2 + 16});
    }
    y -= float(rows) * down;
    if (hint > 0) {
        Node* text = nothing->addChild(ui::newLabel(wanted.hint, {.size = 18, .color = ui::color::def}),
                                       {wanted.source ? 30.f : 0.f, y - hint / 2});
        if (wanted.source)
            nothing->addChild(ui::newGoodsItem(wanted.source, 1, 0.65f),
                              text->getPosition() - Vec2{text->getContentSize().width / 2 + 36, 0});
        y -= hint;
    }
    if (!wanted.go) return nothing;
    UIButton* way = nothing->addChild(ui::newBlueButton(wanted.way, {130, 46}), {0, y - button / 2 - 2});
    way->setName("way");
    way->onClick(wanted.go);
    return nothing;
}

PieceGrid::PieceGrid(Options options) : BaseLayer({.enabled = false}), options_(std::move(options)) {
    const Size size = options_.size;
    setContentSize(size);
    addChild(ui::newPage(size), getBox().center(), -1);
    addChild(ui::newCaption(options_.title, 22), {size.width / 2, size.height - 20});
    // whole rows only
    const float rows = std::floor((size.height - kHead - kFoot + kGap) / kLine);
    const Size room{kColumns * kLine - kGap, rows * kLine - kGap};
    grid_ = addChild(make<GoodsGrid>(GoodsGrid::Options{.viewSize = room,
                                                        .columns = kColumns,
                                                        .gap = kGap,
                                                        .tap = [this](GoodsModel& piece) { tapped(piece); },
                                                        .isChosen =
                                                            [this](GoodsModel& piece) {
                                                                if (!piece.p_goods.id) return false;
                                                                return options_.isMarked ? options_.isMarked(piece)
                                                                                         : piece.p_goods.id == chosen_;
                                                            },
                                                        .chosenIsGone = bool(options_.isMarked)}),
                     {(size.width - room.width) / 2, size.height - kHead - room.height});
    grid_->setName("grid");
    constexpr float kRoomForPicture = 300;
    const bool isHalf = size.height < kRoomForPicture;
    nothing_ = addChild(!options_.wanted.goods.empty() ? newWanted(options_.empty, options_.wanted, isHalf)
                        : isHalf                       ? newSmallNothing(options_.empty)
                                                       : ui::newNothing(options_.empty, "#nothing/bag.png"),
                        {size.width / 2, (size.height - 30) / 2}, 1);
}

void PieceGrid::onEnter() {
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    refresh();
}

GoodsModel* PieceGrid::getChosen() const { return PieceChoice::find(pieces_, chosen_); }

void PieceGrid::tapped(GoodsModel& piece) {
    if (!piece.p_goods.typeid_) return;
    if (options_.tap) options_.tap(piece);
    else choose(piece.p_goods.id);
}
void PieceGrid::tap(int index) {
    if (index >= 1 && index <= int(pieces_.size())) tapped(*pieces_[size_t(index) - 1]);
}

void PieceGrid::choose(int64_t id) {
    chosen_ = id;
    grid_->flushView();
    if (options_.show) options_.show(getChosen());
}

void PieceGrid::refresh() {
    pieces_ = options_.pieces();
    const bool isEmpty = pieces_.empty() && !options_.empty.empty();
    nothing_->setVisible(isEmpty);
    grid_->setVisible(!isEmpty);
    if (!getChosen()) chosen_ = 0;
    grid_->setGoods(pieces_);
    if (options_.show) options_.show(getChosen());
}
