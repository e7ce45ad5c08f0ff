/*
 * Lists the pieces that can be graded up and shows the next step of the chosen one, beside the
 * bonus of the whole set. refresh() fetches the pieces again, lets PieceChoice::flush redraw the
 * list and name the chosen piece, then fills the panels; a tap in the list goes straight to
 * showPiece(). The choice is kept as a goods id in chosen_, because the pointers in equips_ are
 * replaced at each refresh. The buttons only ask; updateData() and changes in the bag bring the
 * result back.
 */
#include "gamecore/modules/forge/TiPinView.h"

#include "gameconfig/equipTipin.h"
#include "gameconfig/equipTipinTao.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/PieceChoice.h"
#include "gamecore/common/goods/PieceHead.h"
#include "gamecore/common/goods/SetPage.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/ForgeController.h"
#include "gamecore/modules/forge/RestoreDialog.h"
#include "gamecore/modules/forge/TiPinCell.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shenqi/PacksButton.h"
#include "gamecore/modules/xianshiqianggou/SaleButton.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static constexpr int kHelp = 135, kPacks = 16;

TiPinView::TiPinView(Size room) : BaseLayer({.enabled = false}), layout_("TiPinView") {
    setContentSize(room);
    ui::coverGround(*this);
    empty_ = layout_.add(this, ui::newNothing("穿戴1转以上的装备后，可在这里提升品级", "#nothing/swords.png"), "empty");
    // Parent of all but the empty note and the ground, so refresh() swaps the whole page for the
    // note with two visibility flags.
    detail_ = addChild(ui::newNode(room));
    layout_.add(detail_, ui::newPage({274, room.height}), "listBack", -2);
    // Must come before the list, which is built from these pieces.
    equips_ = ForgeModel::getTiPinEnableEquips();
    list_ = layout_.add(detail_,
                        PieceChoice::newList<TiPinCell>(
                            room.height, equips_, chosen_, [](TiPinCell& cell, GoodsModel& piece) { cell.show(piece); },
                            [this](const GoodsModel& piece) { showPiece(piece); }),
                        "list");
    step_ = layout_.add(detail_,
                        make<GrowthStep>(GrowthStep::Options{.size = {328, 366},
                                                             .head = room.height - 366,
                                                             .buttons = {{"提 品",
                                                                          [this] {
                                                                              // 0 means that no piece is chosen, and then nothing
                                                                              // is sent.
                                                                              if (chosen_)
                                                                                  ForgeController::sendTiPin(chosen_);
                                                                          }},
                                                                         {"还 原", [this] { askRestore(); }}},
                                                             .top = "已达到最高品级",
                                                             .materials = "需要材料"}),
                        "step");
    step_->getButton()->setCoolingTime(1);  // the second of two taps would grade up the next piece
    head_ = layout_.add(detail_, make<PieceHead>(), "head", {0, 0.5f});

    topHint_ = layout_.add(
        detail_,
        ui::newLabel("该装备已提品，更换装备后\n记得还原，可100%返还材料", {.size = 18, .color = ui::color::orange}),
        "topHint", 1);
    suit_ = layout_.add(detail_, make<SetPage>(room.height, "提品套装", 60.f, 34.f), "suit", -2);
    layout_.add(detail_, ui::newHelpButton(kHelp), "help");
    layout_.add(detail_, ui::newLabel("提品装备还原后\n100%返还所有材料", {.size = 18, .color = ui::color::orange}),
                "note", {0, 0.5f});
    layout_.add(detail_, ui::newPacksButton(kPacks), "gift");
    layout_.add(detail_, SaleButton::newFor("xianshiqianggou5"), "sale", {0.5f, 0.5f});
}

void TiPinView::onEnter() {
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    refresh();
}

// Searches by id each time; askRestore() does nothing if this finds no piece.
GoodsModel* TiPinView::getChosen() const { return PieceChoice::find(equips_, chosen_); }

void TiPinView::refresh() {
    equips_ = ForgeModel::getTiPinEnableEquips();
    empty_->setVisible(equips_.empty());
    detail_->setVisible(!equips_.empty());
    // Needs the fresh equips_ from above. It may give no piece, and then only the set page is
    // filled, as the set doesn't depend on the choice.
    const GoodsModel* chosen = PieceChoice::flush(*list_, equips_, chosen_);
    showSuit();
    if (chosen) showPiece(*chosen);
}

void TiPinView::showPiece(const GoodsModel& piece) {
    const auto* row = gameconfig::equipTipin[piece.p_goods.typeid_];
    // Without a row there are no grades to show, and the panels keep what they had.
    if (!row) return;
    const int grade = piece.p_goods.tipin_level, top = row->tipin_level;
    const itemVORow& item = *piece.itemConfig;
    const bool isTop = grade >= top;
    head_->show(piece, piece.p_goods, "提品等级: " + std::to_string(grade) + "/" + std::to_string(top));

    // The lists start with grade 1 at index 0. With {60, 75}, grade 1 gives 60 and grade 2 gives
    // 75, while 0 and 3 lie outside and give the fallback.
    const auto valueAt = [](const std::vector<int32_t>& list, int at, int otherwise) {
        return at >= 1 && at <= int(list.size()) ? int(list[size_t(at) - 1]) : otherwise;
    };
    GrowthStep::Content content{.now = grade ? "+" + std::to_string(grade) : "未提品",
                                .next = isTop ? "" : "+" + std::to_string(grade + 1),
                                .room = isTop ? 56.f : 0.f,  // of the hint
                                .isTop = isTop};
    // The last number is the item's own value, which stands for grade 0, before the lists begin.
    const std::tuple<const char*, const std::vector<int32_t>&, int> attributes[] = {
        {"攻击:", row->attack, item.attack}, {"魔法:", row->magic, item.magic},
        {"道术:", row->daoshu, item.daoshu}, {"防御:", row->defense, item.defense},
        {"魔防:", row->mofang, item.mofang}, {"战力:", row->power, item.combatPower}};
    for (const auto& [name, list, base] : attributes) {
        // With a base of 50 and the list {60, 75}, grade 0 shows 50 to 60 and grade 1 shows 60 to
        // 75. At the top only the present value is shown. A missing next value counts as 0, so an
        // attribute this piece doesn't gain gets no line.
        const int now = valueAt(list, grade, base), next = valueAt(list, grade + 1, 0);
        if (isTop && now > 0) content.attributes.push_back({name, std::to_string(now), ""});
        else if (next > 0) content.attributes.push_back({name, now, next});
    }
    // The amount belongs to the grade being reached: going from 2 to 3 takes the third entry of
    // num.
    if (!isTop) content.costs = {{row->cost_id, valueAt(row->num, grade + 1, 0)}};
    step_->show(content);
    // The second button restores, and at grade 0 there is nothing to give back.
    step_->getButton(2)->setGrey(grade == 0);
    topHint_->setVisible(isTop);
}

/// Ten pieces on the body that have all come so far give life besides.
void TiPinView::showSuit() {
    const int level = ForgeModel::getTiPinSuitLevel();
    // Life depends on the role's category: 3 reads hp3, 2 reads hp2 and any other hp1. A missing
    // row counts as 0, as when no set level is reached yet and the table has no row for it.
    const auto life = [](const equipTipinTaoRow* row) {
        const int category = myRole().attr.category;
        return !row ? 0 : category == 3 ? row->hp3 : category == 2 ? row->hp2 : row->hp1;
    };
    const auto *now = gameconfig::equipTipinTao[level], *next = gameconfig::equipTipinTao[level + 1];
    // The gain in brackets is the difference of the two levels: 200 now and 500 next give "+500
    // (+300)".
    const std::string had = "+" + std::to_string(life(now)), then = "+" + std::to_string(life(next)),
                      more = " (+" + std::to_string(life(next) - life(now)) + ")";
    suit_->show({.now = {now ? std::string(now->name) : "", {{"血量: ", had}}},
                 .next = {next ? std::string(next->name) : "", {{"血量: ", then + more}}},
                 .pieces = ForgeModel::getTiPinEquipNumByLevel(level + 1),
                 .condition = "穿戴10件" + std::to_string(level + 1) + "级及以上<br/>提品装备激活",
                 .complete = "已激活最高提品等级套装"});
}

void TiPinView::updateData(bool isUp) {
    if (isUp) AnimationManager::showEffect(step_, {.id = "tipin", .at = {164, 150}, .loop = false, .z = 20});
    // on to the next piece that waits, if one does
    if (ForgeModel::hasEquipTiPinEnable()) chosen_ = 0, list_->scrollToIndex(1);
    refresh();
}

void TiPinView::askRestore() {
    if (const GoodsModel* piece = getChosen()) RestoreDialog::show(*piece);
}
