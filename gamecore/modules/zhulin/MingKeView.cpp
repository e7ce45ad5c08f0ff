/*
 * Raises the inscription level of worn dominator gear, one level at a time for a material. The
 * list sets index_, showPiece() draws the chosen piece by comparing the table row of its level
 * with that of the next, and inscribe() sends the request or offers goods for sale when the
 * material runs short. No level is changed here: the view redraws when the bag changes or a grant
 * is reported.
 */
#include "gamecore/modules/zhulin/MingKeView.h"

#include "gameconfig/fuling_item.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/PieceCell.h"
#include "gamecore/common/goods/PieceHead.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/shenqi/PacksButton.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/zhulin/ZhuLinController.h"
#include "gamecore/modules/zhulin/ZhuLinModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr int kOffer = 1003017, kPacks = 116;

MingKeView::MingKeView() : BasePanel({.style = 2, .size = {804, 540}, .title = "铭 刻"}), layout_("MingKeView") {
    const Rect inner = getInner();
    Node* page = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    empty_ = layout_.add(page, ui::newNothing("尚未穿戴主宰装备", "#nothing/swords.png"), "empty");
    detail_ = page->addChild(ui::newNode({inner.width, inner.height}));
    layout_.add(detail_, ui::newPage({276, 470}), "listBack", -2);
    list_ = layout_.add(detail_,
                        ui::newSimpleTableview(
                            {.viewSize = {PieceCell::kSize.width, 450},
                             .cellSize = PieceCell::kSize,
                             .gap = 4,
                             .off = "#common/celBg1_1.png",
                             .on = "#common/celBg1_2.png"},
                            [] { return make<PieceCell>(); },
                            [this](PieceCell& cell, int i) {
                                // Rows count from 1, the vector from 0: row 1 reads equipData_[0].
                                GoodsModel& piece = *equipData_[size_t(i) - 1];
                                cell.show(piece, "铭刻 " + std::to_string(piece.p_goods.fuling_level));
                            }),
                        "list");
    list_->setSelectItemHandler([this](int row) { index_ = row, showPiece(); });
    head_ = layout_.add(detail_, make<PieceHead>(), "head", {0, 0.5f});
    step_ = layout_.add(detail_,
                        make<GrowthStep>(GrowthStep::Options{
                            .size = {500, 368}, .buttons = {{"铭 刻", [this] { inscribe(); }}}, .top = "(满)"}),
                        "step");
    step_->getButton()->setCoolingTime(1);  // a second tap would pay for one more level, unseen
    material_ = layout_.add(detail_, make<MultiLabel>(MultiLabel::Parts{{"消耗：", ui::color::def}, {""}}), "material",
                            Vec2{0.5f, 0.5f}, 1);
    layout_.add(page, ui::newPacksButton(kPacks), "gift", 1);
    // Has to be filled before flushView(), because the cells read their piece from it by index.
    equipData_ = ZhuLinModel::getEquipInRoleList();
    list_->flushView(int(equipData_.size()));
}

void MingKeView::onEnter() {
    BasePanel::onEnter();
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ZHULIN_GRANTED, [this] {
        AnimationManager::showEffect(step_, {.id = "tipin", .at = {250, 150}, .loop = false, .z = 20});
        refreshSoon();
    });
    refresh();
}

// The pieces are fetched anew before the list is flushed, as its cells index into them. index_ is
// a row number, not the id of a piece, and is kept.
void MingKeView::refresh() {
    equipData_ = ZhuLinModel::getEquipInRoleList();
    empty_->setVisible(equipData_.empty());
    detail_->setVisible(!equipData_.empty());
    list_->flushView(int(equipData_.size()));
    showPiece();
}

void MingKeView::showPiece() {
    // With no gear the list is empty and index_, which starts at 1, is already out of range.
    if (index_ < 1 || index_ > int(equipData_.size())) return;
    const GoodsModel& piece = *equipData_[size_t(index_) - 1];
    const int level = piece.p_goods.fuling_level;
    // A missing row has a meaning on both sides: no row for the level counts as zero gain, no row
    // for the level after it means the top. A piece at 3 compares rows 3 and 4.
    const auto *now = ZhuLinModel::getInscription(piece.getKind(), level),
               *next = ZhuLinModel::getInscription(piece.getKind(), level + 1);
    head_->show(piece, piece.p_goods, "铭刻增加属性");
    GrowthStep::Content content{.now = std::to_string(level) + "级",
                                .next = next ? std::to_string(level + 1) + "级" : "",
                                .room = 28,
                                .isTop = !next};
    // Each pair ties a label to a column of the table, so one loop serves them all; a further
    // attribute needs just one more pair.
    for (const auto& [name, column] : {std::pair{"攻击：", &fuling_itemRow::attack},
                                       {"魔法：", &fuling_itemRow::magic},
                                       {"道术：", &fuling_itemRow::daoshu},
                                       {"防御：", &fuling_itemRow::defense},
                                       {"魔防：", &fuling_itemRow::mofang},
                                       {"战力：", &fuling_itemRow::power}}) {
        const int had = now ? now->*column : 0;
        // Below the top the raw numbers of both levels are handed over, at the top finished texts:
        // 40 becomes "+40" beside the full mark.
        if (next) content.attributes.push_back({name, had, next->*column});
        else content.attributes.push_back({name, "+" + std::to_string(had), "(满)"});
    }
    material_->setVisible(next != nullptr);
    if (next) {
        const int have = BagModel::getInstance().getGoodsNumByTypeId(next->use_item);
        material_->setString(GameUtil::getItemName(next->use_item) + "（" + std::to_string(next->use_num) + "/" +
                             std::to_string(have) + "）");
        // Part 2 is the amount; part 1 is the fixed caption.
        material_->setColor(have >= next->use_num ? ui::color::green : ui::color::red, 2);
    }
    step_->show(content);
    // Greys by the same comparison that inscribe() makes, so both have to change together.
    step_->getButton()->setGrey(!next || BagModel::getInstance().getGoodsNumByTypeId(next->use_item) < next->use_num);
    step_->getButton()->setVisibleEnable(next != nullptr);
}

void MingKeView::inscribe() {
    if (index_ < 1 || index_ > int(equipData_.size())) return;
    const GoodsModel& piece = *equipData_[size_t(index_) - 1];
    // Looks everything up again, as level and material may have changed since the piece was drawn.
    const auto* next = ZhuLinModel::getInscription(piece.getKind(), piece.p_goods.fuling_level + 1);
    if (!next) return;
    if (BagModel::getInstance().getGoodsNumByTypeId(next->use_item) >= next->use_num)
        return ZhuLinController::sendInscribe(piece);
    NotifyOnScreen::add(GameUtil::getItemName(next->use_item) + "不足");
    // The offer opens only when the shop table has that row; the notice comes either way.
    if (const auto* offer = gameconfig::shop3[kOffer])
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer, .isBind = true});
}
