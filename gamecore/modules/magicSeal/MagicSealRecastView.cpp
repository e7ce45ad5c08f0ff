/*
 * Lets the player choose a seal, worn or in the bag, and have its random attributes drawn anew for
 * a material. The grid on the right holds the choice and reports it to show(), which fills the
 * left side with the seal, its luck and the cost. The button reads the choice from the grid again,
 * asks for confirmation and sends the request through MagicSealController, which the other seal
 * actions share.
 */
#include "gamecore/modules/magicSeal/MagicSealRecastView.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/MaterialItem.h"
#include "gamecore/common/goods/PieceGrid.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/magicSeal/MagicSealController.h"
#include "gamecore/modules/magicSeal/MagicSealModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"
#include "proto/moyin.h"

static constexpr int kHelp = 145, kStone = 20000616;

MagicSealRecastView::MagicSealRecastView(Size room) : BaseLayer({.enabled = false}), layout_("MagicSealRecastView") {
    setContentSize(room);
    layout_.add(this, ui::newHall({444, 300}, true), "left", -3);
    layout_.add(this, ui::newPage({444, 146}), "cost", -3);
    layout_.add(this, ui::newTrigrams(240), "circle", -1);
    seal_ = layout_.add(
        this,
        make<GoodsItem>(p_goods{},
                        GoodsItem::Options{.clickEnable = true, .scale = 1.3f, .bgImgPath = "#common/goodsBj2.png"}),
        "seal");
    name_ = layout_.add(this, ui::newLabel("", {.size = 22, .color = ui::color::gold, .stroke = 1}), "name");
    // Shares its place with the attributes in luck_: show() makes this text visible only if the
    // hero has no seal, and then there are no attributes to list.
    about_ = layout_.add(this, ui::newNode({}), "luck");
    about_->addChild(ui::newLabel("魔印类型不变，随机属性重新生成", {.size = 20, .color = ui::color::plain}), {0, -14});
    stones_ = layout_.add(this, make<MaterialItem>(), "stones");
    material_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "material", {0, 0.5f});
    recast_ = layout_.add(this, ui::newRedButton("重 铸"), "recast");
    recast_->onClick([this] { recast(); });
    layout_.add(this, ui::newHelpButton(kHelp), "help");
    // Made last, because its `show` callback touches the labels, the button and the cost, which
    // must exist by then.
    seals_ = layout_.add(this,
                         make<PieceGrid>(PieceGrid::Options{.size = {room.width - 450, room.height},
                                                            .title = "魔 印",
                                                            .pieces = [] { return MagicSealModel::getSeals(); },
                                                            .show = [this](GoodsModel* seal) { show(seal); },
                                                            .empty = "无可重铸的魔印",
                                                            .wanted = MagicSealModel::getWanted()}),
                         "seals");
}

// Called with null when nothing is chosen; then the left side goes back to its empty state and the
// button turns grey.
void MagicSealRecastView::show(const GoodsModel* seal) {
    recast_->setGrey(!seal);
    // The attribute lines are rebuilt for each seal. The pointer is cleared along with the
    // removal, since the function may return before a new node is made.
    if (luck_) std::exchange(luck_, nullptr)->removeSelf();
    seal_->setGoods(seal ? seal->p_goods : p_goods{});
    name_->setString(seal ? seal->getNamePrefixed() : "当前魔印");
    name_->setColor(seal ? ui::goodsColor(seal->itemConfig->color) : ui::color::gold);
    const auto* row = seal ? gameconfig::moyinVO[seal->p_goods.typeid_] : nullptr;
    // Nothing chosen is not the same as nothing owned: only a hero without any seal sees the
    // explanation and one kStone as an example of the cost.
    const bool hasNone = !seal && MagicSealModel::getSeals().empty();
    about_->setVisible(hasNone);
    if (!row || row->recast_cost.empty()) {
        stones_->setNeed(hasNone ? kStone : 0, 1);
        return material_->setString("消耗材料");
    }
    // Only the first entry of the cost is shown.
    const Reward& cost = row->recast_cost.front();
    stones_->setNeed(cost.id, cost.count);
    material_->setString(GameUtil::getItemName(cost.id));
    luck_ = layout_.add(this, ui::newNode({}), "luck");
    float y = 0;
    for (const auto& skill : seal->getMoYinInfo().random) {
        luck_
            ->addChild(make<MultiLabel>(MultiLabel::Parts{{skill.name + "：", ui::color::def},
                                                          {"+" + skill.value, ui::color::green}}),
                       {0, y})
            ->setAnchorPoint({0.5f, 0.5f});
        // Lines go downwards from the place "luck": 0, -28, -56.
        y -= 28;
    }
}

void MagicSealRecastView::recast() {
    const GoodsModel* seal = seals_->getChosen();
    // Checked here as well as by the grey button, so a click without a choice ends in a hint and
    // not in a request.
    if (!seal) return NotifyOnScreen::add("请选择需要重铸的魔印！");
    // Copied before the dialog opens: while the player thinks, the seal may leave the bag, and the
    // button's action must not hold a pointer to it. `loaded` tells the server whether the seal is
    // worn, as the grid offers both kinds.
    const m_moyin_recast_tos asked{.equip_id = seal->p_goods.id, .loaded = seal->isEquiped()};
    ui::createAlertView({.btns = {{}, {.action = [asked] { MagicSealController::asking().send(asked); }}},
                         .text = "对魔印进行重铸，魔印类型不变，随机属性重新生成，是否继续？",
                         .alertTag = "MagicSealRecastView",
                         .silence = AlertView::Silence::Offer});
}
