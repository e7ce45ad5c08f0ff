#include "gamecore/modules/zhulin/ZhuLinFenJieView.h"

#include "gameconfig/fengling.h"
#include "gamecore/common/AlertView.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/zhulin/ZhuLinController.h"
#include "gamecore/modules/zhulin/ZhuLinModel.h"
#include "gamecore/scene/figures/AnimationManager.h"
#include "gamecore/ui/ui.h"

ZhuLinFenJieView::ZhuLinFenJieView()
    : BasePanel({.style = 2, .size = {808, 530}, .title = "分解主宰"}), layout_("ZhuLinFenJieView") {
    const Rect inner = getInner();
    page_ = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    layout_.add(page_, ui::newPage({388, 460}), "gridBack", -2);
    grid_ = layout_.add(page_,
                        make<GoodsGrid>(GoodsGrid::Options{
                            .viewSize = {360, 428},
                            .columns = 4,
                            .tap =
                                [this](GoodsModel& piece) {
                                    if (piece.p_goods.id) choose(piece.p_goods.id);
                                },
                            .isChosen = [this](GoodsModel& piece) { return chosen_ && piece.p_goods.id == chosen_; }}),
                        "grid");
    layout_.add(page_, ui::newPage({388, 460}), "back", -2);
    layout_.add(page_, ui::newSpr("#common/goodsBj.png"), "item", -1);
    item_ = layout_.add(page_, make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true, .notShowEff = true}),
                        "item");
    if (Node* arrow = layout_.add(page_, ui::newSpr("#common/xinshou_next_arrow.png"), "arrow")) arrow->setRotation(90);
    layout_.add(page_, ui::newCaption("分解可得", 26), "caption");
    plate_ = layout_.add(page_, ui::newSpr("#common/expAddBg.png"), "yield", -1);
    title_ = layout_.add(page_, ui::newLabel("", {.size = 20, .color = ui::color::def}), "title");
    yield_ = layout_.add(page_, ui::newLabel("", {.size = 21, .color = ui::color::green, .stroke = 2}), "yield");
    button_ = layout_.add(page_, ui::newRedButton("分 解"), "fenjie");
    button_->onClick([this] { decompose(); });
    button_->setCoolingTime(1);  // who wants no question any more would be refused the second time
}

void ZhuLinFenJieView::onEnter() {
    BasePanel::onEnter();
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    refresh();
}

void ZhuLinFenJieView::choose(int64_t piece) {
    chosen_ = piece;
    refreshSoon();
}

void ZhuLinFenJieView::refresh() {
    grid_->setGoods(ZhuLinModel::getFenJieData());
    const GoodsModel* piece = chosen_ ? BagModel::getInstance().getBagGoodsById(chosen_) : nullptr;
    const auto* row = piece ? gameconfig::fengling[piece->p_goods.typeid_] : nullptr;
    if (!row) chosen_ = 0;
    item_->setVisible(row != nullptr);
    yield_->setVisible(row != nullptr);
    if (plate_) plate_->setVisible(row != nullptr);
    button_->setGrey(!row);
    title_->setString(row ? "分解获得" + std::string(ZhuLinModel::getTypeName(row->item_type)) + "灵值"
                          : "请选择需要分解的物品");
    title_->setColor(row ? ui::color::def : ui::color::grey);
    if (!row) return;
    item_->setGoods(piece->p_goods);
    yield_->setString(std::to_string(ZhuLinModel::getYield(*piece)));
}

void ZhuLinFenJieView::decompose() {
    if (!chosen_) return NotifyOnScreen::add("请选择需要分解的物品");
    ui::createAlertView({.btns = {{"取消"},
                                  {"确定",
                                   [id = chosen_] {
                                       if (const GoodsModel* piece = BagModel::getInstance().getBagGoodsById(id))
                                           ZhuLinController::sendDecompose(*piece);
                                   }}},
                         .text = "主宰若镶嵌有宝石会一同消失，确认分解？",
                         .alertTag = "zhulingfenjie",
                         .silence = AlertView::Silence::Offer});
}

void ZhuLinFenJieView::fleshUiAfterFenJie() {
    AnimationManager::showEffect(page_, {.id = "ronglian", .at = {594, 390}, .loop = false, .z = 20});
    chosen_ = 0;
    refreshSoon();
}
