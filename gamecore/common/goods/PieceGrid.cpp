#include "gamecore/common/goods/PieceGrid.h"

#include <cmath>

#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/PieceChoice.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/ui.h"

static constexpr int kColumns = 4;
static constexpr float kGap = 12, kHead = 38, kFoot = 8, kLine = GoodsItem::kSize + kGap;

/// For half a page: a smaller picture over words of full size.
static Owned<Node> newSmallNothing(const std::string& words) {
    auto nothing = ui::newNode({});
    if (Node* bag = nothing->addChild(ui::newSpr("#nothing/bag.png"), {0, -12})) {
        bag->setAnchorPoint({0.5f, 0});
        bag->setScale(0.6f);
    }
    nothing->addChild(ui::newLabel(words, {.size = 20, .color = ui::color::plain}), {0, -32});
    return nothing;
}

PieceGrid::PieceGrid(Options options) : BaseLayer({.enabled = false}), options_(std::move(options)) {
    const Size size = options_.size;
    setContentSize(size);
    addChild(ui::newPage(size), getBox().center(), -1);
    addChild(ui::newLabel(options_.title, {.size = 20, .color = ui::color::gold}), {size.width / 2, size.height - 20});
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
    nothing_ = addChild(size.height < kRoomForPicture ? newSmallNothing(options_.empty)
                                                      : ui::newNothing(options_.empty, "#nothing/bag.png"),
                        {size.width / 2, (size.height - 20) / 2}, 1);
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
