#include "gamecore/modules/bag/MaintainEquipView.h"

#include "gameconfig/vip.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr int kCells = 49, kColumns = 7, kSeen = 28;

/// A damaged piece, and what is left of it.
class DamagedCell : public GoodsItem {
public:
    DamagedCell() : GoodsItem(nullptr) {}
    void show(GoodsModel* goods) {
        setModel(goods);
        if (!goods) return setItemNum("");
        const int now = goods->p_goods.current_endurance.value_or(0), full = goods->p_goods.endurance.value_or(0);
        setItemNum(std::to_string(now) + "/" + std::to_string(full), !now             ? ui::color::red
                                                                     : now * 2 < full ? ui::color::yellow
                                                                                      : Color{});
    }
};

MaintainEquipView::MaintainEquipView() : BasePanel({.style = 3, .size = {660, 540}, .title = "装 备 维 修"}) {
    damaged_ = BagModel::getInstance().goods([](const GoodsModel& g) {
        return g.isEquipGoods() &&
               g.p_goods.current_endurance.value_or(g.itemConfig->naijiudu) < g.itemConfig->naijiudu;
    });
    inBag_ = damaged_.size();
    for (GoodsModel* goods : myRole().getAllLoadEquips())
        if (goods->p_goods.current_endurance.value_or(0) < goods->p_goods.endurance.value_or(0))
            damaged_.push_back(goods);

    Layout layout("MaintainEquipView");
    layout.add(this, ui::newPage({636, 360}), "back", -1);
    list_ = layout.add(
        this,
        ui::newSimpleTableview(
            {.count = kCells, .viewSize = {616, 344}, .cellSize = {88, 86}, .columns = kColumns, .selected = 0},
            [] { return make<DamagedCell>(); },
            [this](DamagedCell& cell, int i) {
                cell.show(i <= int(damaged_.size()) ? damaged_[size_t(i) - 1] : nullptr);
            },
            [](DamagedCell& cell, bool on) { cell.setChosen(on && cell.getModel()); }),
        "list");
    if (int(damaged_.size()) <= kSeen) list_->drawBar = nullptr;  // below are empty cells only
    list_->setSelectItemHandler([this](int i) { chosen(i); });
    const TextStyle plain{.size = 20, .color = ui::color::plain};
    layout.add(this, ui::newLabel("耐久度:", plain), "enduranceName", {0, 0.5f});
    endurance_ = layout.add(this, ui::newLabel("0 / 0", {.size = 20, .color = ui::color::def}), "endurance", {0, 0.5f});
    layout.add(this, ui::newLabel("维修费用:", plain), "costName", {0, 0.5f});
    cost_ = layout.add(this, make<MoneyLabel>(Money::BoundSilver, "0"), "cost", {0, 0.5f});
    layout.add(this,
               std::make_unique<HtmlLabel>(
                   "<font color='#23e342'>月卡会员</font>可享受维修费用<font color='#23e342'>八价优惠!</font>",
                   HtmlLabel::Options{.fontSize = 18}),
               "discount", {0, 0.5f});
    repair_ = layout.add(this, ui::newBlueButton("修 理"), "repairBtn");
    repair_->setGrey(true);
    repair_->onClick([this] {
        // without an id it would be all of them
        if (!chosen_ || !chosen_->p_goods.id) return NotifyOnScreen::add("请选择需要维修的装备");
        BagController::requestMaintainEquip(
            chosen_->isEquiped() ? BagController::Repair::Worn : BagController::Repair::InBag, chosen_->p_goods.id);
    });
    UIButton* all = layout.add(this, ui::newRedButton("一键修理"), "allBtn");
    all->setGrey(damaged_.empty());
    layout.add(this, ui::newLabel("全部:", plain), "wholeName", {0, 0.5f});
    whole_ = layout.add(this, make<MoneyLabel>(Money::BoundSilver, "0"), "whole", {0, 0.5f});
    all->onClick([this] {
        if (inBag_) BagController::requestMaintainEquip(BagController::Repair::InBag);
        if (damaged_.size() > inBag_) BagController::requestMaintainEquip(BagController::Repair::Worn);
    });
}

void MaintainEquipView::onEnter() {
    BasePanel::onEnter();
    for (GoodsModel* goods : damaged_)
        goods->registerModelChanged(scope, &GoodsModel::p_goods, [this] { refreshSoon(); });
    refresh();
}

/// What is left of each piece, and what all of them cost.
void MaintainEquipView::refresh() {
    int64_t whole = 0;
    for (const GoodsModel* goods : damaged_) whole += costOf(*goods);
    whole_->setMoney(whole);
    list_->flushView();
}

void MaintainEquipView::choose(int index) { list_->setItemSelected(index); }
void MaintainEquipView::chosen(int index) {
    if (index < 1 || index > int(damaged_.size())) return;
    chosen_ = damaged_[size_t(index) - 1];
    watching_.end();
    chosen_->registerModelChanged(watching_, &GoodsModel::p_goods, [this] { showChosen(); });
    showChosen();
}

void MaintainEquipView::showChosen() {
    const p_goods& goods = chosen_->p_goods;
    endurance_->setString(std::to_string(goods.current_endurance.value_or(0)) + "/" +
                          std::to_string(goods.endurance.value_or(0)));
    cost_->setMoney(costOf(*chosen_));
    repair_->setGrey(goods.current_endurance.value_or(0) >= goods.endurance.value_or(0));
}

int MaintainEquipView::costOf(const GoodsModel& goods) {
    const int now = goods.p_goods.current_endurance.value_or(0), full = goods.p_goods.endurance.value_or(0);
    if (full <= 0 || !goods.itemConfig) return 0;
    const double worn = std::clamp((double(full) - now) / full, 0., 1.);
    const int cost = int(std::ceil(worn * std::max(0, goods.itemConfig->sellPrice)));
    constexpr int kCard = 2850001, kWhole = 10000;  // all month cards reduce it by the same part
    const auto* card = DataGlobal().month_vip ? gameconfig::vip[kCard] : nullptr;
    return card ? int((int64_t(cost) * (kWhole - card->fix_equip_discount) + kWhole - 1) / kWhole) : cost;
}
