/*
 * Shows the pieces that kind_ offers in a grid and, for the one picked, what breaking it up would
 * give. A tap stores the piece's id in chosen_, and refresh() derives the rest of the page from
 * that id and the bag. The button leads through decompose() to kind_.ask, with a question in
 * between where kind_ has a warning. Nothing here takes the piece out of the bag;
 * fleshUiAfterFenJie() only plays the effect and drops the choice.
 */
#include "gamecore/common/goods/DecomposeView.h"

#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/ui/ui.h"

// The base is initialised before the members, so it still reads the title from the parameter; only
// afterwards is the whole kind moved into kind_.
DecomposeView::DecomposeView(Kind kind)
    : BasePanel({.style = 2, .size = {808, 530}, .title = kind.title}),
      layout_("DecomposeView"),
      kind_(std::move(kind)) {
    const Rect inner = getInner();
    page_ = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    layout_.add(page_, ui::newPage({388, 460}), "gridBack", -2);
    // Both callbacks read chosen_ at the moment they run, so a new choice needs no new grid, only
    // another pass over its cells. A piece with id 0 can't be picked, because 0 in chosen_ means
    // that there is no choice.
    grid_ = layout_.add(page_,
                        make<GoodsGrid>(GoodsGrid::Options{
                            .viewSize = {360, 428},
                            .columns = 4,
                            .tap =
                                [this](GoodsModel& piece) {
                                    if (piece.p_goods.id) choose(piece.p_goods.id);
                                },
                            .isChosen = [this](GoodsModel& piece) { return chosen_ && piece.p_goods.id == chosen_; },
                            .empty = "背包暂无可分解物品"}),
                        "grid");
    layout_.add(page_, ui::newPage({388, 460}), "back", -2);
    layout_.add(page_, ui::newSpr("#common/goodsBj.png"), "item", -1);
    item_ = layout_.add(page_, make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true, .notShowEff = true}),
                        "item");
    layout_.add(page_, ui::newSpr("#common/xinshou_next_arrow.png"), "arrow")->setRotation(90);
    title_ = layout_.add(page_, ui::newLabel("", {.size = 22, .color = ui::color::def}), "title");
    gain_ = layout_.add(page_, ui::newNode({}), "gain");
    gain_->addChild(ui::newRays())->setScale(0.6f);
    Node* glow = gain_->addChild(ui::newSpr("particle/spark.png"));
    glow->setScale(3.4f);
    glow->setColor({70, 150, 255});
    // Both layers get the same picture in refresh(); the second is blended additively, which
    // brightens the shape.
    for (Sprite*& layer : force_) {  // the piece itself, become light
        layer = gain_->addChild(ui::newSpr("#common/goodsBj.png"));
        layer->setScale(1.15f);
        layer->setColor({70, 150, 255});
    }
    force_[1]->setAdditive(true);
    yield_ = gain_->addChild(ui::newLabel("", {.size = 32, .color = ui::color::green, .stroke = 2}), {0, -74});
    yield_->setAnchorPoint({0.5f, 0.5f});
    button_ = layout_.add(page_, ui::newRedButton(kind_.button), "fenjie");
    button_->onClick([this] { decompose(); });
    button_->setCoolingTime(1);  // who wants no question any more would be refused the second time
}

void DecomposeView::onEnter() {
    BasePanel::onEnter();
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    refresh();
}

void DecomposeView::choose(int64_t piece) {
    chosen_ = piece;
    refreshSoon();
}

// The chosen id is looked up in the bag on every pass. A piece that has left it resets chosen_,
// hides the item and its gain and greys the button. An amount of 480 reads "+480".
void DecomposeView::refresh() {
    grid_->setGoods(kind_.goods());
    const GoodsModel* piece = chosen_ ? BagModel::getInstance().getBagGoodsById(chosen_) : nullptr;
    if (!piece) chosen_ = 0;
    const auto [unit, amount] = piece ? kind_.yield(*piece) : std::pair<std::string, int64_t>();
    item_->setVisible(piece != nullptr);
    gain_->setVisible(piece != nullptr);
    button_->setGrey(!piece);
    title_->setString(piece ? "分解获得" + unit : "请选择需要分解的物品");
    title_->setColor(piece ? ui::color::def : ui::color::grey);
    if (!piece) return;
    item_->setGoods(piece->p_goods);
    for (Sprite* layer : force_) ui::changeSpr(layer, piece->getImgPath());
    yield_->setString("+" + std::to_string(amount));
}

void DecomposeView::decompose() {
    if (!chosen_) return NotifyOnScreen::add("请选择需要分解的物品");
    // Holds the id and a copy of the function, neither this nor the model. The piece may leave the
    // bag while the question stands open; then the second lookup finds nothing and nothing is
    // sent.
    const auto ask = [id = chosen_, send = kind_.ask] {
        if (const GoodsModel* piece = BagModel::getInstance().getBagGoodsById(id)) send(*piece);
    };
    if (kind_.warning.empty()) return ask();
    ui::createAlertView({.btns = {{"取消"}, {"确定", ask}},
                         .text = kind_.warning,
                         .alertTag = kind_.alertTag,
                         .silence = AlertView::Silence::Offer});
}

void DecomposeView::fleshUiAfterFenJie() {
    AnimationManager::showEffect(page_, {.id = "ronglian", .at = {594, 390}, .loop = false, .z = 20});
    // Without this the next press of the button could ask for the same id again.
    chosen_ = 0;
    refreshSoon();
}
