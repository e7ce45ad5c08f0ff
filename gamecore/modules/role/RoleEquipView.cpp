#include "gamecore/modules/role/RoleEquipView.h"

#include "engine/draw/Font.h"
#include "gamecore/common/PowerPlinth.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/role/EquipsInBagView.h"
#include "gamecore/modules/role/RoleAttrView.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleSlotPage.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kCharacterSlots[] = {106, 101, 107, 108, 109, 103, 104, 105, 110, 102, 801, 802};
constexpr int kDominatorSlots[] = {188, 189, 190, 194, 196, 191, 192, 193, 195, 197};
constexpr int kBeastSoulSlots[] = {921, 922, 923, 924, 925, 926, 927, 928, 929, 930};
constexpr std::span<const int> kSlots[] = {kCharacterSlots, kDominatorSlots, kBeastSoulSlots};
constexpr float kTabs = 54;                       // the room above this one, in which they stand
constexpr float kFigure = 1.2f, kWinged = 0.98f;  // the longest plumes end below the tabs, wings behind them

/// A name from above to below, as it is written beside a portrait.
Owned<Node> newBanner(std::string_view name) {
    std::string column;
    while (!name.empty()) {
        const std::string_view before = name;
        Font::next(name);
        if (!column.empty()) column += '\n';
        column += before.substr(0, before.size() - name.size());
    }
    auto words = ui::newLabel(column, {.size = 25,
                                       .color = Color::hex(0xfff3c4),
                                       .face = Face::Title,
                                       .stroke = 2,
                                       .strokeColor = ui::color::brown,
                                       .gradientEnd = Color::hex(0xf0b850)});
    // dusk behind it, without an edge: wings may reach there
    const Size size = words->getContentSize(), dusk{110, size.height + 130};
    Node* behind = words->addChild(ui::newSpr("#common/shadow.png"), words->getBox().center(), -1);
    const Size own = behind->getContentSize();
    behind->setScale(dusk.width / own.width, dusk.height / own.height);
    return words;
}

}  // namespace

RoleEquipView::RoleEquipView(Size room, ShownRole role, bool hasFewTabs)
    : BaseLayer({.enabled = false}), role_(std::move(role)) {
    setContentSize(room);
    layout_.add(this, make<Stage>(Size{540, 444}, Stage::Hall::No), "stage", -3);
    if (hasFewTabs) {
        layout_.add(this, ui::new9Spr("#common/nameband.png", {RoleAttrView::kSize.width, 46}), "nameAbove");
        layout_.add(this, ui::newCaption(role_.base().role_name, 28), "nameAbove");
    } else layout_.add(this, newBanner(role_.base().role_name), "name", {0.5f, 1});
    air_ = addChild(make<ClipNode>(Size{room.width, room.height + kTabs}), -1);
    power_ = layout_.add(this, make<PowerPlinth>(ui::newSpr("#role/power.png")), "power");
    switches_ = layout_.add(this, ui::newNode({}), "switches");
    layout_.add(this, make<RoleAttrView>(role_), "attributes", {0.5f, 0.5f});
    power_->show(role_.fight().combat_power);
    showPage(Character);
}

void RoleEquipView::onEnter() {
    showFigure();
    if (!role_.isOwn()) return;
    Dispatcher::addEventListener(scope, EventType::MAY_UPDATE_MY_SKIN, [this] { showFigure(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_COMBAT_POWER_CHANGED,
                                 [this](const RoleChange& change) { power_->show(change.newValue); });
    Dispatcher::addEventListener(scope, EventType::GOODS_ITEM_RELEASE_EVENT,
                                 [this](const GoodsItemRelease& drop) { dropped(drop); });
}

void RoleEquipView::showFigure() {
    p_skin skin = role_.skin();
    skin.mounts = 0;
    if (figure_ && skin == shown_) return;
    shown_ = skin;
    if (figure_) figure_->removeSelf();
    figure_ = layout_.add(air_, ui::createPlayerManager(role_.base().sex, skin, skin.fashion_wing ? kWinged : kFigure),
                          "figure");
    const auto& city = WarOfCityModel::getInstance().siege_info;
    if (city && city->king_id && city->king_id == role_.base().role_id)  // its lord
        figure_->addChild(ui::newRays(), Vec2{0, 210}, -1)->setScale(1.7f);
}

void RoleEquipView::showPage(Page page) {
    if (page_) page_->removeSelf();
    page_ = addChild(make<RoleSlotPage>(kSlots[page], role_));
    switches_->removeAllChildren();
    if (page != Character) {
        addSwitch("人 物", [this] { showPage(Character); });
        if (!role_.isOwn()) return;
        if (page == BeastSoul) return addWay("兽魂装备", "OPEN_CLOSE_ARSENAL_VIEW");
        addWay("注 灵", "OPEN_CLOSE_ZHULIN_VIEW");
        addWay("武 魂", "OPEN_CLOSE_WUHUN_VIEW");
        return;
    }
    addSwitch("霸 主", [this] { showPage(Dominator); });
    if (role_.isOwn()) {
        addWay("时 装", "OPEN_CLOSE_WARDROBE_VIEW");
        addSwitch("换 装", [] { PanelManager::pushAnew(make<EquipsInBagView>()); });
    }
    addSwitch("兽 魂", [this] {
        if (GameUtil::mayOpen(GameUtil::LaterSystem::BeastSoul)) showPage(BeastSoul);
    });
}

void RoleEquipView::addWay(const char* text, std::string_view window) {
    if (!Dispatcher::hasListener(window)) return;
    addSwitch(text, [window] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_VIEW, kClose);
        Dispatcher::openByName(window);
    });
}

void RoleEquipView::addSwitch(const char* text, std::function<void()> click) {
    constexpr float kGap = 6;
    UIButton* button = switches_->addChild(ui::newBlueButtonSmall(text));
    button->onClick(std::move(click));
    // side by side they are as wide as the numbers above them
    const auto& all = switches_->getChildren();
    const float step = (RoleAttrView::kSize.width + kGap) / float(all.size());
    for (size_t i = 0; i < all.size(); ++i) {
        all[i]->setPosition(step * (float(i) - float(all.size() - 1) / 2), 0);
        static_cast<UIButton&>(*all[i]).setContentSize({step - kGap, 52});
    }
}

/// Equipment is put on and taken off by carrying it, too.
void RoleEquipView::dropped(const GoodsItemRelease& drop) {
    if (PanelManager::isCovered(*this)) return;  // he arranges the bag that lies over it
    const bool isHere = isHit(drop.location), isWorn = drop.model->p_goods.loadposition != 0;
    if (isHere && !isWorn) RoleController::sendLoadEquipHandler(*drop.model);
    if (!isHere && isWorn) RoleController::sendUnloadEquipHandler(*drop.model);
}
