#include "gamecore/modules/mainUI/MainUIHeadLayer.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/SystemGuideModule.h"
#include "gamecore/common/TimeText.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/BuffStrip.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/mainUI/PkModeMenu.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

static bool isPlotMap() { return GameGlobal().map.mapId >= 100004 && GameGlobal().map.mapId <= 100006; }

MainUIHeadLayer::MainUIHeadLayer() : Node(kSize) {
    setName("MainUIHeadLayer");
    Layout layout("MainUIHeadLayer");
    const RoleModel& role = myRole();
    layout.add(this, ui::newSpr("#common/headbj.png"), "bgFrame");
    UIButton* head = layout.add(this, ui::newCustomButton({RoleModel::getRoleImg(role.attr.category, 3)}), "headFrame", {0.5f, 0.5f});
    head->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_VIEW, kOpen); });
    level_ = layout.add(this, ui::newLabel(std::to_string(role.attr.level), {.size = 17, .color = ui::color::white, .stroke = 2}), "lv");
    Node* glow = layout.add(this, ui::newNode({}), "powerEffect");
    AnimationManager::showEffect(glow, {.id = "zhanlidi", .blend = true});
    power_ = layout.add(this, ui::newLabelAtlas(std::to_string(role.fight.combat_power), "number/mainui_power.png", 11, 15), "name", {0, 0.5f});
    addBars();
    addSideButtons();
    layout.add(this, make<BuffStrip>(), "buffs");
    updateBars(false);
}

void MainUIHeadLayer::addBars() {
    Layout layout("MainUIHeadLayer");
    const auto bar = [&](const char* fill, const char* place) {
        return layout.add(this, make<ProgressBar>(ProgressBar::Options{.size = {132, 14}, .fill = fill, .groove = "", .border = 1}), place,
                          {0.5f, 0.5f});
    };
    const auto text = [&](const char* place) {
        return layout.add(this, ui::newLabel("", {.size = 14, .color = ui::color::white, .stroke = 1.5f}), place, 1);
    };
    hpProgress_ = bar("#common/hp.png", "playerHp");
    mpProgress_ = bar("#common/mp.png", "playerMp");
    hpLabel_ = text("playerHp");
    mpLabel_ = text("playerMp");
}

void MainUIHeadLayer::addSideButtons() {
    Layout layout("MainUIHeadLayer");
    const auto opens = [&](const char* picture, const char* pressed, const char* place, const char* event) {
        UIButton* button = layout.add(this, ui::newCustomButton({picture, pressed}), place, {0.5f, 0.5f});
        button->onClick([event] { Dispatcher::openByName(event); });
        return button;
    };
    vipBtn_ = opens("#mainui/mainui_vipBtn.png", "", "vipBtn", "OPEN_CLOSE_VIP_VIEW");
    vipLevel_ = vipBtn_->addChild(ui::newSpr("#mainui/mainui_vip" + std::to_string(myRole().attr.super_vip_level) + ".png"),
                                  Vec2{vipBtn_->getContentSize().width / 2, 0}, 1);
    rechargeBtn_ = opens("#mainui/mainui_rechargeBtn1.png", "#mainui/mainui_rechargeBtn2.png", "rechargeBtn", "OPEN_CLOSE_RECHARGE_VIEW");

    auto pk = ui::newHotArea({85, 40});
    pkModeImg_ = pk->addChild(ui::newSpr("#common/pkBtn0.png"), pk->getBox().center());
    pk->onClick([] { PkModeMenu::openClose(); });
    layout.add(this, std::move(pk), "pkModeImg", {0.5f, 0.5f}, 999);
    updatePKMode(myRole().base.pk_mode);
}

void MainUIHeadLayer::onEnter() {
    const auto on = [this](const auto& event, auto fn) { Dispatcher::addEventListener(scope, event, fn); };
    on(EventType::ROLE_MP_HP_CHANGED, [this] { updateBars(true); });
    on(EventType::ROLE_SUB_HP_CHANGED, [this] { updateBars(true); });
    on(EventType::ROLE_LEVEL_CHANGED, [this](const LevelChange& change) { level_->setString(std::to_string(change.newValue)); });
    on(EventType::ROLE_COMBAT_POWER_CHANGED, [this](const RoleChange& change) { power_->setString(std::to_string(change.newValue)); });
    on(EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, [this](const RoleChange& change) {
        ui::changeSpr(vipLevel_, "#mainui/mainui_vip" + std::to_string(change.newValue) + ".png");
    });
    on(EventType::MAINUI_PKMODE_CHANGE, [this](int mode) { updatePKMode(mode); });
    on(EventType::UPDATE_FUBEN_STATE, [this] { updateForMap(); });
    on(EventType::CHANGED_MAP_A, [this] {
        // on the first days newcomers learn where to change it
        if (GameUtil::getFewDaysAfterOpenSever() > 2 || GameGlobal().isMerge.value_or(false)) return;
        Node* button = pkModeImg_->getParent();
        if (MainUIModel::isInPKModeMap()) SystemGuideModule::addGuideOnViewChild(button, {.text = "点击切换PK模式", .dir = GuideTip::Dir::BelowRight, .levelCheck = false});
        else SystemGuideModule::removeGuideOnViewChild(button);
    });
}

void MainUIHeadLayer::updateBars(bool moving) {
    const p_role_fight& f = myRole().fight;
    const auto show = [&](ProgressBar& bar, Label& label, int64_t now, int64_t most) {
        const std::string text = std::to_string(now) + "/" + std::to_string(most);
        if (moving && label.getString() == text) return;
        label.setString(text);
        const float percent = most > 0 ? std::clamp(float(double(now) * 100 / double(most)), 0.f, 100.f) : 0;
        if (moving) ui::setProgressPercent(bar, percent, {.seconds = 0.3f});
        else bar.setPercentage(percent);
    };
    show(*hpProgress_, *hpLabel_, f.hp, f.max_hp);
    show(*mpProgress_, *mpLabel_, f.mp, f.max_mp);
    if (MyPlayer* me = ElementsManager::getMyPlayer(); me && moving) me->updateCurrentHp(f.hp, f.max_hp);
}

void MainUIHeadLayer::updatePKMode(int mode) {
    if (mode >= 0 && mode <= 5) ui::changeSpr(pkModeImg_, "#common/pkBtn" + std::to_string(mode) + ".png");
}

void MainUIHeadLayer::updateForMap() {
    const bool shown = !isPlotMap() && !MainUIModel::isKuaFuMap();
    vipBtn_->setVisibleEnable(shown);
    rechargeBtn_->setVisibleEnable(shown);
}
