/*
 * Lets the player choose a worn piece, an enhancer and optionally a contract, and sends the rinse
 * request. The left side shows the chosen things and the alchemist who would do the work; the
 * right side has one grid of pieces and one of materials. The view itself holds only the
 * contract's id and the wished enhancer type, while the chosen piece lives in pieces_. Taps change
 * these choices and then bring the grids and slots up to date, and changes in the bag or the
 * alchemist's state do the same. What the bag no longer holds is noticed by looking it up again
 * each time.
 */
#include "gamecore/modules/alchemist/AlchemistRinseView.h"

#include "gameconfig/alchemist_level.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/goods/MaterialItem.h"
#include "gamecore/common/goods/PieceGrid.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/config/MoneyCell.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/alchemist/AlchemistController.h"
#include "gamecore/modules/alchemist/AlchemistEvents.h"
#include "gamecore/modules/alchemist/AlchemistModel.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/trial/TrialModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"
#include "proto/alchemist.h"

namespace {
constexpr int kHelp = 142;
AlchemistModel& model() { return AlchemistModel::getInstance(); }
BagModel& bag() { return BagModel::getInstance(); }
void goToTrial() {
    GameUtil::findNpcAndOpen(TrialModel::kGiver);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ALCHEMIST_VIEW, kClose);
}
}  // namespace

AlchemistRinseView::AlchemistRinseView(Size room) : BaseLayer({.enabled = false}), layout_("AlchemistRinseView") {
    setContentSize(room);
    layout_.add(this, ui::newPage({444, room.height}), "left", -2);
    // Slots, labels and the rinse button come before the grids, because show(), which the piece
    // grid receives as a callback, writes into them.
    addSlots();
    addWork();
    const Size half{room.width - 450, (room.height - 4) / 2};
    // The list follows the master in charge: a contract from a maker of another specialization
    // brings up that specialization's pieces instead of the hero's.
    pieces_ = layout_.add(
        this,
        make<PieceGrid>(PieceGrid::Options{
            .size = half,
            .title = "可洗炼装备",
            .pieces = [this] { return AlchemistModel::getEquipList(model().getMaster(getContract()).specialization); },
            .show = [this](GoodsModel* piece) { show(piece); },
            .tap = [this](GoodsModel& piece) { choosePiece(piece); },
            .empty = "请先穿戴转生装备",
            .wanted = {.goods = AlchemistModel::getExamples(model().state.specialization),
                       .way = "打开背包",
                       .go = [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen); }}}),
        "pieces");
    stock_ = layout_.add(this,
                         make<PieceGrid>(PieceGrid::Options{
                             .size = half,
                             .title = "材 料",
                             .pieces = [this] { return getMaterials(); },
                             .tap = [this](GoodsModel& material) { tapMaterial(material); },
                             .isMarked = [this](GoodsModel& material) { return isInUse(material); },
                             .empty = "洗炼药水可通过无尽试炼和商城获得",
                             .wanted = {.goods = {AlchemistModel::kPotion, AlchemistModel::kEnhancer,
                                                  AlchemistModel::kBestEnhancer, AlchemistModel::kContract},
                                        .way = "前往试炼",
                                        .go = goToTrial}}),
                         "stock");
}

void AlchemistRinseView::addSlots() {
    layout_.add(this, ui::newTrigrams(190), "circle", -1);
    // an empty one shows faintly what it waits for
    const auto slot = [this](const char* at, const char* name, int waitsFor, float scale = 1) {
        // Positions inside the slot count from its middle, so kName - kMiddle puts the caption 15
        // above the lower edge.
        constexpr float kMiddle = GoodsItem::kSize / 2, kName = 15;
        auto* item = layout_.add(this,
                                 make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true,
                                                                               .scale = scale,
                                                                               .bgImgPath = "#common/goodsBj2.png"}),
                                 at);
        Node* empty = item->addChild(ui::newNode({}), {kMiddle, kMiddle}, 1);
        // show() finds the placeholder under this name and hides it while the slot is filled.
        empty->setName("name");
        // An id without a config row leaves the slot with its caption alone.
        if (const auto* thing = gameconfig::itemVO[waitsFor])
            empty->addChild(ui::newSpr("icon/goods/" + std::string(thing->itemPicTempName) + ".png"))->setOpacity(90);
        empty->addChild(ui::new9Spr("#common/countplate.png", {GoodsItem::kSize - 6, 22}), {0, kName - kMiddle});
        empty->addChild(ui::newLabel(name, {.size = 17, .color = ui::color::white}), {0, kName - kMiddle});
        return item;
    };
    layout_.add(this, make<MaterialItem>(AlchemistModel::kPotion, model().getNeededPotions()), "potions");
    strengthens_ = slot("enhancer", "增强剂", AlchemistModel::kEnhancer);
    signed_ = slot("contract", "契约", AlchemistModel::kContract);
    signed_->setClickCallback([this](GoodsModel&) { tapContract(); });
    const auto examples = AlchemistModel::getExamples(model().state.specialization);
    // Without examples the slot waits for id 0.
    piece_ = slot("piece", "装备", examples.empty() ? 0 : examples.front(), 1.2f);
}

void AlchemistRinseView::addWork() {
    const auto words = [this](const char* at, float size, Color color) {
        return layout_.add(this, ui::newLabel("", {.size = size, .color = color}), at);
    };
    master_ = words("master", 21, ui::color::gold);
    range_ = words("range", 18, ui::color::green);
    name_ = words("name", 20, ui::color::def);
    layout_.add(this, ui::newHelpButton(kHelp), "help");
    exp_ = layout_.add(this, make<ProgressBar>(ProgressBar::Options{.size = {230, 24}}), "exp");
    layout_.add(this, ui::newLabel("熟练度", {.size = 18, .color = ui::color::def}), "expName", {0, 0.5f});
    layout_.add(this, ui::newLabel("成就", {.size = 18, .color = ui::color::def}), "achievementName", {0, 0.5f});
    achievement_ = layout_.add(this, ui::newLabelAtlas("0", "number/alchemist.png", 15, 20), "achievement", {0, 0.5f});
    auto* price = layout_.add(this, make<CostLine>("每次洗炼消耗：", 18.f), "price");
    price->setCost(Money::Silver, MoneyCell(model().getRow().coin).amount);
    layout_.add(this, ui::newBlueButton("重置装备"), "reset")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHEMISTRESET_VIEW, kOpen);
    });
    rinse_ = layout_.add(this, ui::newRedButton("洗 炼"), "rinse");
    rinse_->onClick([this] { this->rinse(); });
    rinse_->setCoolingTime(1);  // the second of two taps would roll over what the first has brought
}

void AlchemistRinseView::onEnter() {
    // A rinse uses up goods and can alter the hero's standing, so both sources lead to a refresh.
    bag().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &AlchemistModel::state, [this] { refreshSoon(); });
    refresh();
}

// The contract is looked up by id on every call instead of keeping a pointer, since the goods may
// leave the bag at any time. Null means that no contract is chosen or that it is gone.
const p_goods* AlchemistRinseView::getContract() const {
    const GoodsModel* contract = contract_ ? bag().getBagGoodsById(contract_) : nullptr;
    return contract ? &contract->p_goods : nullptr;
}
// Tries the wished type first, then the plain enhancer, then the best one, and skips those the bag
// lacks. With 20000634 wished but used up and three of 20000633 left, the result is 20000633; 0
// means there is none at all.
int AlchemistRinseView::getEnhancer() const {
    for (const int type : {enhancer_, AlchemistModel::kEnhancer, AlchemistModel::kBestEnhancer})
        if (type && bag().getGoodsNumByTypeId(type) > 0) return type;
    return 0;
}

// Wraps the records in GoodsModels owned by this view, because the grid works with pointers and
// the summed stacks do not exist as goods in the bag. The models are reused and their number never
// shrinks; surplus ones are just not returned.
std::vector<GoodsModel*> AlchemistRinseView::getMaterials() {
    const auto records = AlchemistModel::getMaterialList();
    while (materials_.size() < records.size()) materials_.push_back(std::make_unique<GoodsModel>());
    std::vector<GoodsModel*> all;
    for (size_t i = 0; i < records.size(); ++i) {
        // A pointer handed out earlier stays valid, for the unique_ptr keeps the model in place as
        // the vector grows, but it may now show another record.
        materials_[i]->setGoods(records[i]);
        all.push_back(materials_[i].get());
    }
    return all;
}
bool AlchemistRinseView::isInUse(const GoodsModel& material) const {
    const p_goods& goods = material.p_goods;
    // Contracts are told apart by goods id, as several of one type can lie in the bag. The other
    // materials are merged by type and count as in use only once a piece is chosen.
    if (goods.typeid_ == AlchemistModel::kContract) return goods.id == contract_;
    return pieces_->getChosen() && (goods.typeid_ == AlchemistModel::kPotion || goods.typeid_ == getEnhancer());
}

/// A used-up contract leaves its slot; with it goes a piece that only its maker could rinse.
void AlchemistRinseView::refresh() {
    // rinse() sends contract_ as it stands, so the id of a vanished contract has to be cleared
    // here.
    if (!getContract()) contract_ = 0;
    // The marks in the stock depend on the chosen piece, so the pieces are brought up to date
    // first.
    pieces_->refresh();
    stock_->refresh();
    const auto& state = model().state;
    // Title and grade range describe the master, who may be a contract's maker; progress and
    // achievement below remain the hero's own.
    const auto master = model().getMaster(getContract());
    const auto* row = gameconfig::alchemist_level[master.level];
    master_->setString(std::to_string(master.level) + "段" + AlchemistModel::getTypeName(master.specialization) +
                       "炼金术师");
    range_->setString(row ? "（可洗炼" + std::to_string(row->min_grade) + "-" + std::to_string(row->grade) + "转装备）"
                          : "");
    const int whole = model().getRow().exp;
    // The highest segment needs no more proficiency, so its exp of 0 is shown as a full bar of 1
    // out of 1.
    exp_->setProgress(whole ? state.exp : 1, std::max(1, whole));
    if (!whole) exp_->setString("已达最高段位");
    achievement_->setString(std::to_string(state.achievement));
}

// Fills the three slots for the chosen piece, or empties piece and enhancer when it is null. The
// contract's slot does not depend on a piece.
void AlchemistRinseView::show(GoodsModel* piece) {
    const auto fill = [](GoodsItem& slot, const p_goods& goods) {
        slot.setGoods(goods);
        // The placeholder shows only while the goods have no type.
        slot.getChildByName("name")->setVisible(!goods.typeid_);
    };
    const p_goods* contract = getContract();
    fill(*piece_, piece ? piece->p_goods : p_goods{});
    // An enhancer is shown only along with a piece, even if the bag has one.
    fill(*strengthens_, {.typeid_ = piece ? getEnhancer() : 0});
    // Grey under the same conditions under which rinse() refuses, which then tells the player the
    // reason.
    rinse_->setGrey(!piece || !getEnhancer() ||
                    bag().getGoodsNumByTypeId(AlchemistModel::kPotion) < model().getNeededPotions());
    fill(*signed_, contract ? *contract : p_goods{});
    name_->setString(piece ? piece->getNamePrefixed() : "");
    if (piece) name_->setColor(ui::goodsColor(piece->itemConfig->color));
}

void AlchemistRinseView::choosePiece(GoodsModel& piece) {
    // Tapping the chosen piece again keeps the wished enhancer; another piece drops it, and
    // getEnhancer() goes back to its own order.
    if (piece.p_goods.id == (pieces_->getChosen() ? pieces_->getChosen()->p_goods.id : 0)) return;
    enhancer_ = 0;
    pieces_->choose(piece.p_goods.id);
    stock_->refresh();
    // Warns only when there are no potions at all; having too few is reported by rinse().
    if (!bag().getGoodsNumByTypeId(AlchemistModel::kPotion))
        NotifyOnScreen::add("缺少洗炼药水，可通过无尽试炼和商城获得");
    if (!getEnhancer()) NotifyOnScreen::add("缺少增强剂，可通过无尽试炼和商城获得");
}

void AlchemistRinseView::tapMaterial(GoodsModel& material) {
    const p_goods& goods = material.p_goods;
    // A contract may be put in before a piece, because it decides which pieces are offered. An
    // enhancer needs a chosen piece, and tapping potions alters no choice.
    if (goods.typeid_ == AlchemistModel::kContract) contract_ = goods.id;
    else if (!pieces_->getChosen()) return NotifyOnScreen::add("请选择装备");
    else if (goods.typeid_ != AlchemistModel::kPotion) enhancer_ = goods.typeid_;
    refresh();
}

void AlchemistRinseView::tapContract() {
    GoodsModel* contract = getContract() ? bag().getBagGoodsById(contract_) : nullptr;
    if (!contract) return;
    // The tip's button may be tapped after the view has gone, so the reference is tested before
    // any member is touched.
    const auto takeOut = [view = Ref(this)](GoodsModel&) {
        if (!view) return;
        view->contract_ = 0, view->enhancer_ = 0;
        // The piece was offered for the maker's specialization and may not suit the hero's, so it
        // leaves along with the contract.
        view->pieces_->choose(0);
        view->refresh();
    };
    GoodsTip::showGoodsTip(contract, {.hideButtons = true, .noCompare = true, .extraButtons = {{"取消", takeOut}}});
}

void AlchemistRinseView::rinse() {
    const GoodsModel* piece = pieces_->getChosen();
    const int potions = bag().getGoodsNumByTypeId(AlchemistModel::kPotion);
    // The first reason that applies is told. With 3 potions needed, having none points to where
    // they can be got, while having 2 only says that they are too few.
    const char* why = !piece           ? "请选择装备"
                      : !potions       ? "缺少洗炼药水，可通过无尽试炼和商城获得"
                      : !getEnhancer() ? "请放入增强剂"
                      : potions < model().getNeededPotions() ? "洗炼药水不足"
                                                             : nullptr;
    if (why) return NotifyOnScreen::add(why);
    // Asks getEnhancer() again, so the type sent is one the bag holds now; a contract of 0 means
    // that the hero rinses by himself.
    AlchemistController::asking().send(m_alchemist_shuffle_tos{.equip_id = piece->p_goods.id,
                                                               .in_bag = !piece->isEquiped(),
                                                               .up_item_id = getEnhancer(),
                                                               .up_item_num = 1,
                                                               .contract = contract_});
}
