// 武魂: a soul for the weapon.
#include "gamecore/modules/wuHun/WuHunView.h"

#include "gameconfig/equip_wuhun_attr.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/PieceChoice.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/PickGrid.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/wuHun/WuHunModel.h"
#include "gamecore/modules/zhulin/ZhuLinController.h"
#include "gamecore/modules/zhulin/ZhuLinModel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/UITabBasePanel.h"
#include "gamecore/ui/ui.h"
#include "proto/wuhun.h"

static constexpr int kWorn = 1;

static std::string inWords(const char* words, int level, int star) {
    char text[64];
    std::snprintf(text, sizeof text, words, std::to_string(level).c_str(), std::to_string(star).c_str());
    return text;
}

WuHunView::WuHunView(Size room, int tab) : BaseLayer({.enabled = false}), tab_(tab), layout_("WuHunView") {
    constexpr int kHelp = 902;
    setContentSize(room);
    layout_.add(this, ui::newPage({378, room.height}), "listBack", -2);
    places_ = layout_.add(this, make<UITabBar>(UITabBar::Options{.labels = {"已穿戴", "背包"}}), "tabs");
    places_->onButtonSelectChanged([this](int) { refresh(); });
    grid_ = layout_.add(this,
                        make<PickGrid>(PickGrid::Options{
                            .viewSize = {352, room.height - 86},
                            .tap = [this](GoodsModel& piece) { chosen_ = piece.p_goods.id, refresh(); },
                            .isChosen = [this](const GoodsModel& g) { return g.p_goods.id == chosen_; },
                            .isUnfit =
                                [this](const GoodsModel& g) {
                                    return WuHunModel::look(g, WuHunModel::getTypeForIdx(tab_).grade).isBlocked;
                                }}),
                        "grid");

    layout_.add(this, ui::newPage({504, room.height}), "pageBack", -2);
    item_ = layout_.add(this, make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true}), "item");
    name_ = layout_.add(this, ui::newLabel("", {.size = 22, .stroke = 1}), "name", {0, 0.5f});
    level_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::def}), "level", {0, 0.5f});
    layout_.add(this, ui::newHelpButton(kHelp), "help");
    inject_ = layout_.add(this,
                          make<LblBtnLineView>(LblBtnLineView::Options{
                              .text = "注灵", .onClick = [this] { ZhuLinController::openAlone(chosen_); }}),
                          "inject");
    const Vec2 first = layout_.at("star");
    for (int i = 0; i < 10; ++i)
        stars_.push_back(addChild(ui::newSpr("#wuHun/0_0.png"), {first.x + 42 * float(i), first.y}));
    step_ = layout_.add(this,
                        make<GrowthStep>(GrowthStep::Options{.size = {480, 312},
                                                             .buttons = {{"强 化", [this] { strengthen(); }}},
                                                             .price = "消耗金币:",
                                                             .materials = "消耗材料:",
                                                             .chance = "成功率:"}),
                        "step");
    step_->getButton()->setCoolingTime(1);  // a second tap would pay for one more step, unseen
}

void WuHunView::onEnter() {
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_EQUIP_CHANGED, [this] { refreshSoon(); });
    refresh();
}

void WuHunView::refresh() {
    const bool isWorn = places_->getSelectedIndex() == kWorn;
    auto all = ZhuLinModel::getEquipList();
    std::erase_if(all, [=](const GoodsModel* piece) { return piece->isEquiped() != isWorn; });
    pieces_ = WuHunModel::getCurWuHunEquip(WuHunModel::getTypeForIdx(tab_).grade, std::move(all));
    const GoodsModel* chosen = PieceChoice::find(pieces_, chosen_);
    if (!chosen && !pieces_.empty()) chosen = pieces_.front();
    chosen_ = chosen ? chosen->p_goods.id : 0;
    if (nothing_) std::exchange(nothing_, nullptr)->removeSelf();
    if (pieces_.empty())
        nothing_ = layout_.add(
            this, ui::newNothing(isWorn ? "身上无可强化主宰装备" : "背包中无可强化主宰装备", "#nothing/swords.png"),
            "empty");
    grid_->setVisible(!pieces_.empty());
    grid_->setGoods(pieces_);
    showPiece(chosen);
}

void WuHunView::showPiece(const GoodsModel* piece) {
    const auto& page = WuHunModel::getTypeForIdx(tab_);
    const auto soul = piece ? WuHunModel::look(*piece, page.grade) : WuHunModel::Soul{};
    item_->setGoods(piece ? piece->p_goods : p_goods{});
    name_->setString(piece ? std::string(piece->itemConfig->name) : "强化装备");
    name_->setColor(piece ? ui::goodsColor(piece->itemConfig->color) : ui::color::yellow);
    const bool hasBegun = soul.level || soul.star;
    level_->setString(inWords(page.level, soul.level + hasBegun, soul.star));
    for (size_t i = 0; i < stars_.size(); ++i)
        ui::changeSpr(stars_[i], "#wuHun/" + std::to_string(page.grade) + "_" +
                                     std::to_string(int(i) < soul.star ? soul.level + 1 : 0) + ".png");

    inject_->setVisible(piece != nullptr);
    step_->setVisible(piece != nullptr);
    if (!piece) return;
    const int had = soul.now ? soul.now->level_value : 0;
    const std::string attack = std::string(GameUtil::getAttackName(myRole().attr.category)) + ":";
    GrowthStep::Content content{.now = "当前", .next = soul.next ? "下一阶" : "", .isTop = !soul.next};
    if (soul.next) {
        content.attributes.push_back({attack, had, soul.next->level_value});
        content.costs = {{Money::Silver, soul.next->need_money}, {soul.next->need_type_id, soul.next->need_num}};
        content.chance = soul.next->rate / 100.;
    } else {
        content.attributes.push_back({attack, std::to_string(had), ""});
    }
    step_->show(content);
}

void WuHunView::strengthen() {
    const GoodsModel* piece = PieceChoice::find(pieces_, chosen_);
    if (!piece) return NotifyOnScreen::add("点击右边的装备栏物品，进行强化");
    const auto soul = WuHunModel::look(*piece, WuHunModel::getTypeForIdx(tab_).grade);
    if (soul.isBlocked) return NotifyOnScreen::add("上一级强化未满，无法强化！");
    if (!soul.next) return NotifyOnScreen::add("已达到最高等级");
    ProtoManager::send(m_equip_wuhun_up_tos{.equip_id = piece->p_goods.id, .is_loaded = piece->isEquiped()});
}

namespace {

class WuHunWindow : public UITabBasePanel {
public:
    explicit WuHunWindow(const OpenClose& what)
        : UITabBasePanel({.title = "武 魂"}, {page(1), page(2), page(3)}, {.first = what.index ? what.index : 3}) {}

private:
    static Tab page(int tab) {
        return {WuHunModel::getTypeForIdx(tab).name, [tab](Size room) { return make<WuHunView>(room, tab); }};
    }
};

}  // namespace

MODULE(wuHun) {
    PanelManager::opens<WuHunWindow>(EventType::OPEN_CLOSE_WUHUN_VIEW);
    ProtoManager::addListenServer([](const m_equip_wuhun_up_toc&) {});  // it only tells why a try failed
}
