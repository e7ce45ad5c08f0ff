#include "gamecore/modules/arsenal/ArsenalInlayView.h"

#include "gameconfig/equip_fursuit_stone.h"
#include "gameconfig/equip_fursuit_suit.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/goods/GoodsTipSections.h"
#include "gamecore/common/goods/PieceGrid.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/arsenal/ArsenalController.h"
#include "gamecore/modules/arsenal/ArsenalModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"
#include "proto/fursuit.h"

static constexpr int kHelp = 156;

ArsenalInlayView::ArsenalInlayView(Size room) : BaseLayer({.enabled = false}), layout_("ArsenalInlayView") {
    setContentSize(room);
    layout_.add(this, ui::newPage({444, room.height}), "left", -2);
    layout_.add(this, ui::newTrigrams(160), "circle", -1);
    const auto cell = [&](const char* at, float scale, const char* empty) {
        return layout_.add(
            this,
            make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true, .scale = scale, .bgImgPath = empty}),
            at);
    };
    const auto words = [&](const char* at, float size, Color color) {
        return layout_.add(this, ui::newLabel("", {.size = size, .color = color}), at);
    };
    layout_.add(this, ui::newLightBand({420, 86}), "band", -1);
    piece_ = cell("piece", 1.1f, "#common/goodsBj2.png");
    crystal_ = cell("crystal", 0.9f, "#common/goodsBjAdd.png");
    here_ = layout_.add(this, ui::newRays(), "crystal", -1);
    here_->setScale(0.4f);
    name_ = words("name", 22, ui::color::gold);
    crystalName_ = words("crystalName", 20, ui::color::gold);
    crystalName_->setAnchorPoint({0, 0.5f});
    hint_ = words("hint", 20, ui::color::plain);
    setBand_ = layout_.add(this, ui::new9Spr("#common/nameband.png", {436, 54}), "set");
    set_ = setBand_->addChild(ui::newLabel("", {.size = 19, .color = ui::color::grey}), layout_.at("setLine"));
    rule_ = setBand_->addChild(
        ui::newLabel("穿戴10件镶嵌同种元晶的兽魂装备可激活套装属性", {.size = 17, .color = ui::color::plain}));
    price_ = layout_.add(this, make<CostLine>(), "price");
    takeOut_ = layout_.add(this, ui::newBlueButton("拆 卸"), "takeOut");
    takeOut_->onClick([this] { takeOut(); });
    layout_.add(this, ui::newHelpButton(kHelp), "help");

    const Size half{room.width - 450, (room.height - 4) / 2};
    gear_ = layout_.add(this,
                        make<PieceGrid>(PieceGrid::Options{.size = half,
                                                           .title = "兽魂装备",
                                                           .pieces = [] { return ArsenalModel::getGear(); },
                                                           .show = [this](GoodsModel* piece) { show(piece); },
                                                           .empty = "暂无兽魂装备，可在合成页制作",
                                                           .wanted = ArsenalModel::getWantedGear()}),
                        "gear");
    layout_.add(this,
                make<PieceGrid>(PieceGrid::Options{.size = half,
                                                   .title = "元 晶",
                                                   .pieces = ArsenalModel::getCrystals,
                                                   .tap = [this](GoodsModel& crystal) { tapCrystal(crystal); },
                                                   .empty = "背包中没有元晶",
                                                   .wanted = ArsenalModel::getWantedCrystals()}),
                "crystals");
}

/// Who has no gear sees what a crystal would do for a piece.
void ArsenalInlayView::show(const GoodsModel* piece) {
    const auto wanted = ArsenalModel::getWantedGear().goods, crystals = ArsenalModel::getWantedCrystals().goods;
    const bool isExample = ArsenalModel::getGear().empty() && !wanted.empty() && !crystals.empty();
    GoodsModel example;
    if (isExample) {
        example.setGoods(
            {.typeid_ = wanted.front(),
             .num = 1,
             .fursuit_stone_list = {{.type_id = crystals.front(), .grade = 1, .kind = crystals.front() / 100 % 1000}}});
        piece = &example;
    }
    for (GoodsItem* item : {piece_, crystal_}) PieceGrid::setFaint(*item, isExample);
    piece_->setGoods(piece ? piece->p_goods : p_goods{});
    name_->setString(!piece      ? ""
                     : isExample ? "以" + std::string(piece->itemConfig->name) + "为例"
                                 : std::string(piece->itemConfig->name));
    if (piece) name_->setColor(ui::goodsColor(piece->itemConfig->color));
    const p_fursuit_stone* stone =
        piece && !piece->p_goods.fursuit_stone_list.empty() ? &piece->p_goods.fursuit_stone_list.front() : nullptr;
    for (Node* part : {static_cast<Node*>(hint_), here_}) part->setVisible(!stone);
    hint_->setString(piece ? "点击右侧的元晶即可镶嵌" : "从右侧选择一件兽魂装备");
    crystal_->setVisible(piece != nullptr);
    if (!stone) crystal_->setGoods({});
    takeOut_->setVisibleEnable(stone && !isExample);
    const auto* row = stone ? gameconfig::equip_fursuit_stone[stone->type_id] : nullptr;
    price_->setVisible(row && row->gold > 0);
    if (row) price_->setCost(Money::Gold, row->gold);
    layout_.place(*takeOut_, price_->isVisible() ? "takeOut" : "takeOutFree");
    layout_.place(*setBand_, takeOut_->isVisible() ? "set" : "setFree");

    if (attributes_) std::exchange(attributes_, nullptr)->removeSelf();
    const auto* item = stone ? gameconfig::itemVO[stone->type_id] : nullptr;
    crystalName_->setString(std::string(item ? item->name : ""));
    if (item) {
        crystal_->setGoods({.typeid_ = stone->type_id, .num = 1});
        crystalName_->setColor(ui::goodsColor(item->color));
        attributes_ = layout_.add(this, ui::newNode({}), "attributes");
        int line = 0;
        for (const auto& [key, value] : GoodsTip::getOwnAttributes(*item)) {
            if (!value) continue;
            attributes_
                ->addChild(make<MultiLabel>(MultiLabel::Parts{{GoodsTip::nameOfAttribute(key) + "：", ui::color::def},
                                                              {"+" + std::to_string(value), ui::color::green}}),
                           {line % 2 ? 160.f : 0.f, line / 2 * -28.f})
                ->setAnchorPoint({0, 0.5f});
            ++line;
        }
    }
    showSet(piece);
}

void ArsenalInlayView::showSet(const GoodsModel* piece) {
    const auto set = piece ? ArsenalModel::getSet(piece->p_goods) : ArsenalModel::Set{};
    std::string words;
    if (set.row)
        words = std::string(set.row->name) + "（" + std::to_string(set.pieces) + "/" + std::to_string(set.needed) +
                "） " + std::string(set.row->attribute_desc) + (set.isAwake() ? " 已激活" : " 未激活");
    set_->setString(words);
    rule_->setPosition(words.empty() ? setBand_->getBox().center() : layout_.at("ruleLine"));
    if (gems_) std::exchange(gems_, nullptr)->removeSelf();
    if (piece) showGems(set, set.row ? piece->p_goods.fursuit_stone_list.front().type_id : 0);
    set_->setColor(set.isAwake() ? ui::color::green : ui::color::grey);
}

/// A ring around the piece with a place for each one of the set; the crystals that are there shine in it.
void ArsenalInlayView::showGems(const ArsenalModel::Set& set, int crystal) {
    constexpr float kRadius = 80, kPlace = 38, kGem = 33, kRound = 6.2832f;
    const auto* item = gameconfig::itemVO[crystal];
    gems_ = layout_.add(this, ui::newNode({}), "circle");
    for (int i = 0; i < set.needed; ++i) {
        const float way = kRound * float(i) / float(set.needed);  // from the top on, as a clock runs
        const Vec2 at{kRadius * std::sin(way), kRadius * std::cos(way)};
        const auto lay = [&](const std::string& picture, float size) {
            Node* laid = gems_->addChild(ui::newSpr(picture), at);
            laid->setScale(size / std::max(1.f, laid->getContentSize().width));
            return laid;
        };
        lay("#common/skillbj2.png", kPlace);
        if (!item) continue;
        Node* gem = lay("icon/goods/" + std::string(item->itemPicTempName) + ".png", kGem);
        gem->setGrey(i >= set.pieces);
        gem->setOpacity(i < set.pieces ? 255 : 120);
    }
}

void ArsenalInlayView::tapCrystal(GoodsModel& crystal) {
    const GoodsModel* piece = gear_->getChosen();
    if (!piece) return NotifyOnScreen::add("请先从兽魂装备中选择想要镶嵌的装备！");
    const auto set = [gear = Ref(gear_)](GoodsModel& stone) {
        const GoodsModel* into = gear ? gear->getChosen() : nullptr;
        if (!into) return;
        if (!into->p_goods.fursuit_stone_list.empty()) return NotifyOnScreen::add("请先拆卸");
        ArsenalController::asking().send(m_equip_fursuit_stone_up_tos{
            .equip_id = into->p_goods.id, .is_load = into->isEquiped(), .stone_id = stone.p_goods.id});
    };
    GoodsTip::showGoodsTip(&crystal, {.hideButtons = true, .noCompare = true, .extraButtons = {{"镶嵌", set}}});
}

void ArsenalInlayView::takeOut() {
    const GoodsModel* piece = gear_->getChosen();
    if (!piece || piece->p_goods.fursuit_stone_list.empty()) return;
    const auto send = [id = piece->p_goods.id, loaded = piece->isEquiped()] {
        ArsenalController::asking().send(m_equip_fursuit_stone_down_tos{.equip_id = id, .loaded = loaded});
    };
    const auto* row = gameconfig::equip_fursuit_stone[piece->p_goods.fursuit_stone_list.front().type_id];
    if (!row || !row->gold) return send();
    ui::createAlertView({.btns = {{}, {.action = send}},
                         .text = "您确定花费" + std::to_string(row->gold) + "元宝进行拆卸？",
                         .alertTag = "ArsenalInlayView",
                         .silence = AlertView::Silence::Offer});
}
