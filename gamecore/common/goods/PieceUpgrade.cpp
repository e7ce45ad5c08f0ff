/*
 * Lays out a page with the growth step at the left and a grid of pieces at the right. The grid
 * reports its choice to show, which asks options_.step for the outcome, fills the two cells over
 * the step and hands the content to step_. The button goes the other way: it asks the grid for the
 * chosen piece and gives it to options_.rise. With nothing chosen the same nodes carry captions,
 * or an example when there is nothing to choose.
 */
#include "gamecore/common/goods/PieceUpgrade.h"

#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/ui/ui.h"

PieceUpgrade::PieceUpgrade(Size room, Options options) : BaseLayer({.enabled = false}), options_(std::move(options)) {
    setContentSize(room);
    // A room of 898 by 504 leaves 428 for the height of the step and 448 for the width of the
    // grid.
    const float high = room.height - kHead - 4, right = room.width - kWidth - 6;
    Node* head = addChild(ui::newNode({kWidth, kHead}), {0, room.height - kHead});
    head->addChild(ui::newPage({kWidth, kHead}), {kWidth / 2, kHead / 2}, -1);
    now_ = addSide(*head, 0), next_ = addSide(*head, kWidth / 2 + 2);
    head->addChild(ui::newSpr("#common/xinshou_next_arrow.png"), {kWidth / 2 - 8, kHead / 2})->setScale(0.6f);
    const Vec2 middle{kWidth / 2, high / 2 + 30};
    circle_ = addChild(ui::newTrigrams(230), middle, 1);
    hint_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::plain}), middle, 2);

    // pieces_ is set only further down; the lambda reads it through this when tapped, so it needs
    // no value yet.
    const auto rise = [this] {
        if (const GoodsModel* piece = pieces_->getChosen()) options_.rise(*piece);
        else NotifyOnScreen::add(options_.choose);
    };
    step_ = addChild(make<GrowthStep>(GrowthStep::Options{.size = {kWidth, high}, .buttons = {{"升 阶", rise}}}),
                     {kWidth / 2, high / 2});
    step_->getButton()->setName("rise");
    step_->getButton()->setCoolingTime(1);  // the second of two taps would pay for the grade after this one
    addChild(ui::newHelpButton(options_.help), {kWidth - 34, 38}, 2)->setName("help");
    // Made last, because its show callback reaches for circle_, hint_, step_ and both sides. The
    // pieces callback is copied, as show here still calls options_.pieces itself.
    pieces_ = addChild(make<PieceGrid>(PieceGrid::Options{.size = {right, room.height},
                                                          .title = options_.title,
                                                          .pieces = options_.pieces,
                                                          .show = [this](GoodsModel* piece) { show(piece); },
                                                          .empty = options_.empty,
                                                          .wanted = options_.wanted}),
                       {room.width - right, 0});
    pieces_->setName("pieces");
}

PieceUpgrade::Side PieceUpgrade::addSide(Node& head, float left) {
    constexpr float kScale = 0.75f, kCell = GoodsItem::kSize * kScale;
    Side side{};
    side.item = head.addChild(make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true, .scale = kScale}),
                              {left + 10 + kCell / 2, kHead / 2});
    side.name = head.addChild(ui::newLabel("", {.size = 19, .stroke = 1}), {left + 16 + kCell, kHead / 2});
    side.name->setAnchorPoint({0, 0.5f});
    return side;
}

void PieceUpgrade::fill(const Side& side, const p_goods& piece, const std::string& none) {
    constexpr float kRoom = 118;
    side.item->setGoods(piece);
    const GoodsModel& model = *side.item->getModel();
    side.name->setString(model.itemConfig ? model.getNamePrefixed() : none);
    side.name->setColor(model.itemConfig ? ui::goodsColor(model.itemConfig->color) : ui::color::gold);
    // A name 236 wide is shrunk to half, one under 118 keeps its size; the inner max keeps a width
    // of zero out of the division.
    side.name->setScale(std::min(1.f, kRoom / std::max(1.f, side.name->getContentSize().width)));
}

void PieceUpgrade::show(const GoodsModel* piece) {
    constexpr float kNote = 34, kButtons = 76;
    // The note belongs to the last choice, and not every branch below makes a new one, so it goes
    // first and note_ is null meanwhile.
    if (note_) std::exchange(note_, nullptr)->removeSelf();
    // Nothing chosen and nothing to choose are told apart here: the first asks for a choice, the
    // second dims the cells and may turn to the example.
    const bool hasNone = !piece && options_.pieces().empty();
    circle_->setVisible(!piece);
    hint_->setString(piece || hasNone ? "" : "从右侧选择一件");
    for (const Side& side : {now_, next_}) PieceGrid::setFaint(*side.item, hasNone);
    if (hasNone && !options_.wanted.goods.empty()) return showExample();
    if (!piece) {
        fill(now_, {}, options_.now);
        fill(next_, {}, "升阶预览");
        step_->show({});
        // Greyed after step_->show, which sets the button by what can be paid.
        return step_->getButton()->setGrey(true);
    }
    Step step = options_.step(*piece);
    fill(now_, piece->p_goods, {});
    fill(next_, step.next, {});
    if (options_.note) {
        // room has to be set before step_->show; the note is centred in that strip, at 76 + 17 =
        // 93.
        step.content.room = kNote;
        note_ = step_->addChild(options_.note(*piece), {22, kButtons + kNote / 2}, 1);
        note_->setAnchorPoint({0, 0.5f});
    }
    step_->show(step.content);
}

/// What a step brings, to who has nothing that could take it.
void PieceUpgrade::showExample() {
    constexpr float kWords = 34, kButtons = 76;
    example_.setGoods({.typeid_ = options_.wanted.goods.front(), .num = 1});
    Step step = options_.step(example_);
    now_.item->setGoods(example_.p_goods), next_.item->setGoods(step.next);
    now_.name->setString(options_.now), next_.name->setString("升阶预览");
    // fill may have shrunk or coloured these labels for an earlier piece, so both are reset.
    for (const Side& side : {now_, next_}) side.name->setColor(ui::color::gold), side.name->setScale(1);
    circle_->setVisible(false);
    step.content.room = kWords;
    step_->show(step.content);
    step_->getButton()->setGrey(true);
    note_ = step_->addChild(
        ui::newLabel("以" + example_.getNamePrefixed() + "为例", {.size = 18, .color = ui::color::plain}),
        {22, kButtons + kWords / 2}, 1);
    note_->setAnchorPoint({0, 0.5f});
}
