#include "gamecore/modules/mainUI/MainUIHeadLayer.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/activity/ActivityNoticeButton.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/mainUI/BuffStrip.h"
#include "gamecore/modules/mainUI/HudButtons.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/mainUI/PkModeMenu.h"
#include "gamecore/modules/openServerGift/SevenDayLoginButton.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

MainUIHeadLayer::MainUIHeadLayer() : Node(kSize) {
    setName("MainUIHeadLayer");
    Layout layout("MainUIHeadLayer");
    const RoleModel& role = myRole();
    PlateCrowd::keepOff(*layout.add(this, ui::newSpr("#common/headbj.png"), "bgFrame"));
    UIButton* head = layout.add(this, ui::newCustomButton({RoleModel::getRoleImg(role.attr.category, 3)}), "headFrame",
                                {0.5f, 0.5f});
    head->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_VIEW, kOpen); });
    level_ = layout.add(
        this, ui::newLabel(std::to_string(role.attr.level), {.size = 17, .color = ui::color::white, .stroke = 2}),
        "lv");
    Node* glow = layout.add(this, ui::newNode({}), "powerEffect");
    AnimationManager::showEffect(glow, {.id = "zhanlidi", .blend = true});
    glow->setScale(0.7f);
    glow->setOpacity(110);  // the number is what counts
    power_ =
        layout.add(this, ui::newLabelAtlas(std::to_string(role.fight.combat_power), "number/mainui_power.png", 11, 15),
                   "name", {0, 0.5f});
    addBars();
    addSideButtons();
    layout.add(this, make<BuffStrip>(), "buffs");
    updateBars(false);
}

void MainUIHeadLayer::addBars() {
    Layout layout("MainUIHeadLayer");
    const auto bar = [&](const char* fill, const char* place) {
        return layout.add(
            this, make<ProgressBar>(ProgressBar::Options{.size = {132, 14}, .fill = fill, .groove = "", .border = 1}),
            place, {0.5f, 0.5f});
    };
    const auto text = [&](const char* place) {
        const TextStyle fine{.size = 15, .color = ui::color::white, .stroke = 1, .strokeColor = {0, 0, 0, 130}};
        return layout.add(this, ui::newLabel("", fine), place, 1);  // the bar shines through
    };
    hpProgress_ = bar("#common/hp.png", "playerHp");
    mpProgress_ = bar("#common/mp.png", "playerMp");
    hpLabel_ = text("playerHp");
    mpLabel_ = text("playerMp");
}

void MainUIHeadLayer::addSideButtons() {
    Layout layout("MainUIHeadLayer");
    const auto opens = [&](const char* key, const char* place) {
        return layout.add(this, newHudButton(*HudEntries::find(key)), place);
    };
    vipBtn_ = opens("vip", "vipBtn");
    vipLevel_ =
        vipBtn_->addChild(ui::newSpr("#mainui/mainui_vip0.png"), Vec2{vipBtn_->getContentSize().width / 2, -4}, 2);
    updateVipLevel(myRole().attr.super_vip_level);
    rechargeBtn_ = opens("recharge", "rechargeBtn");
    rechargeBtn_->changeBtnImg({"#mainui/mainui_rechargeBtn1.png", "#mainui/mainui_rechargeBtn2.png"});

    fubenInfoBtn_ = layout.add(this, ui::newCustomButton({"#common/fubeninfor.png"}), "fubenInfoBtn", {0.5f, 0.5f});
    fubenInfoBtn_->setVisibleEnable(false);
    fubenInfoBtn_->onClick([] { Dispatcher::dispatchEvent(EventType::MAINUI_FUBEN_INFOR, FubenPanel::Unfold); });
    timeLeft_ = fubenInfoBtn_->addChild(ui::new9Spr("#mainui/mainui_time_bg.png", {64, 18}),
                                        Vec2{fubenInfoBtn_->getContentSize().width / 2, -8}, 1);
    timeLeft_
        ->addChild(ui::newLabel("", {.size = 16, .color = ui::color::white, .stroke = 1.5f}),
                   timeLeft_->getBox().center())
        ->setName("left");

    pkBtn_ = layout.add(this, ui::newHotArea({85, 40}), "pkModeImg", {0.5f, 0.5f}, 1);
    pkModeImg_ = pkBtn_->addChild(ui::newSpr("#common/pkBtn0.png"), pkBtn_->getBox().center());
    pkBtn_->onClick([this] { openClosePkMenu(); });
    PlateCrowd::keepOff(*pkBtn_);
    updatePKMode(myRole().base.pk_mode);
    notice_ = layout.add(this, make<ActivityNoticeButton>(), "actNoticeBtn");
    placeNotice(false);
    gift_ = layout.add(this, make<SevenDayLoginButton>(), "sevenDayLoginBtn");
    updateOffer();
}

/// Beside the one he has chosen, whose bar is longer on a wide screen. On a narrow one the rows of buttons reach there.
void MainUIHeadLayer::placeNotice(bool hasFoldedRows) {
    notice_->setPosition(Layout("MainUIHeadLayer")
                             .at(!VisibleRect::isNarrow() ? "actNoticeWide"
                                 : hasFoldedRows          ? "actNoticeBtn"
                                                          : "actNoticeBesideRows"));
}

void MainUIHeadLayer::openClosePkMenu() {
    if (pkMenu_) return closePkMenu();
    auto menu = make<PkModeMenu>(*pkBtn_);
    menu->setAnchorPoint({0, 1});
    menu->setPosition(toScreen()(Layout("MainUIHeadLayer").at("pkMenu")));  // it slides there as soon as it is added
    // its button can be seen beside an open window
    pkMenu_ = LayerManager().windowLayer->addChild(std::move(menu), PanelManager::getNextOrder());
}
void MainUIHeadLayer::closePkMenu() {
    if (pkMenu_) pkMenu_->close();
}
void MainUIHeadLayer::onExit() { closePkMenu(); }

void MainUIHeadLayer::onEnter() {
    const auto on = [this](const auto& event, auto fn) { Dispatcher::addEventListener(scope, event, fn); };
    on(EventType::ROLE_MP_HP_CHANGED, [this] { updateBars(true); });
    on(EventType::ROLE_SUB_HP_CHANGED, [this] { updateBars(true); });
    on(EventType::ROLE_LEVEL_CHANGED,
       [this](const LevelChange& change) { level_->setString(std::to_string(change.newValue)); });
    on(EventType::ROLE_COMBAT_POWER_CHANGED,
       [this](const RoleChange& change) { power_->setString(std::to_string(change.newValue)); });
    on(EventType::ROLE_SUPER_VIP_LEVEL_CHANGE,
       [this](const RoleChange& change) { updateVipLevel(int(change.newValue)); });
    on(EventType::MAINUI_PKMODE_CHANGE, [this](int mode) { updatePKMode(mode); });
    on(EventType::UPDATE_FUBEN_STATE, [this] { updateForMap(); });
    on(EventType::MAINUI_FUBEN_INFOR, [this](FubenPanel panel) { updateFubenPanel(panel); });
    on(EventType::UPDATE_ICON_LIST, [this] { updateOffer(); });
    on(EventType::HUD_NOTICE_CHANGED, [this](std::string_view key) { updateNotice(key); });
    on(EventType::CHANGED_MAP_A, [this] { guideToPkMode(); });
    on(EventType::GAME_ENTER, [this] { updateRole(); });
    TimerManager::every(scope, 1, [this](float) { updateTimeLeft(); });
}

/// Who comes back after a lost line may have become another meanwhile, and this may have been built before he came; no
/// event tells of it.
void MainUIHeadLayer::updateRole() {
    const RoleModel& role = myRole();
    static_cast<UIButton*>(getChildByName("headFrame"))->changeBtnImg({RoleModel::getRoleImg(role.attr.category, 3)});
    level_->setString(std::to_string(role.attr.level));
    power_->setString(std::to_string(role.fight.combat_power));
    updateVipLevel(role.attr.super_vip_level);
    updatePKMode(role.base.pk_mode);
    updateBars(true);
    for (const char* key : {"vip", "recharge"}) updateNotice(key);
}

/// On the first days newcomers learn where to change it.
void MainUIHeadLayer::guideToPkMode() {
    if (GameUtil::getFewDaysAfterOpenSever() > 2 || GameGlobal().isMerge.value_or(false)) return;
    if (!MainUIModel::isInPKModeMap()) return SystemGuideModule::removeGuideOnViewChild(pkBtn_);
    SystemGuideModule::addGuideOnViewChild(
        pkBtn_, {.text = "点击切换PK模式", .dir = GuideTip::Dir::BelowRight, .levelCheck = false});
    constexpr float kUntilRead = 15;  // it lies over what is beside the button
    TimerManager::after(scope, kUntilRead, [this] { SystemGuideModule::removeGuideOnViewChild(pkBtn_); });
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
}

void MainUIHeadLayer::updatePKMode(int mode) {
    if (mode >= 0 && mode <= 5) ui::changeSpr(pkModeImg_, "#common/pkBtn" + std::to_string(mode) + ".png");
}

void MainUIHeadLayer::updateVipLevel(int level) {
    vipLevel_->setVisible(level > 0);
    ui::changeSpr(vipLevel_, "#mainui/mainui_vip" + std::to_string(level) + ".png");
}

void MainUIHeadLayer::updateOffer() {
    const HudEntry* offer = HudEntries::rechargeOffer();
    if (std::exchange(offer_, offer) == offer) return;
    if (offerBtn_) std::exchange(offerBtn_, nullptr)->removeSelf();
    if (offer) offerBtn_ = Layout("MainUIHeadLayer").add(this, newHudButton(*offer), "offerBtn");
    updateForMap();
}

void MainUIHeadLayer::updateNotice(std::string_view key) {
    updateOffer();
    UIButton* button = key == "vip"                   ? vipBtn_
                       : key == "recharge"            ? rechargeBtn_
                       : offer_ && offer_->key == key ? offerBtn_
                                                      : nullptr;
    if (button) refreshHudButton(*button, *HudEntries::find(key));
}

void MainUIHeadLayer::updateFubenPanel(FubenPanel panel) {
    fubenInfoBtn_->setVisibleEnable(panel == FubenPanel::Folded);
    placeButtons();
    updateTimeLeft();
}

/// Each moves up to the one before it, away from the fight; the gift stays right of the buffs. The third place is
/// beside the rows' arrow on a narrow screen, which would hide when the gift can be taken.
void MainUIHeadLayer::placeButtons() {
    const Layout layout("MainUIHeadLayer");
    const Vec2 first = layout.at("offerBtn"), second = layout.at("fubenInfoBtn");
    const bool isFirstFree = !offer_ && !vipBtn_->isVisible() && !rechargeBtn_->isVisible();
    const bool hasGift = gift_->isVisible() && !gift_->getChildren().empty();
    const Vec2 third = layout.at(VisibleRect::isNarrow() ? "aboveArrow" : "besideGift");
    fubenInfoBtn_->setPosition(isFirstFree ? Vec2{layout.at("vipBtn").x, first.y}
                               : !offer_   ? first
                               : hasGift   ? third
                                           : second);
    const int before = offer_ || (fubenInfoBtn_->isVisible() && !isFirstFree) ? 1 : 0;
    const Vec2 gift = layout.at("sevenDayLoginBtn");
    gift_->setPosition(std::max(gift.x, first.x + (second.x - first.x) * float(before)), gift.y);
}

/// What the folded panel would tell first.
void MainUIHeadLayer::updateTimeLeft() {
    if (!fubenInfoBtn_->isVisible()) return;
    placeButtons();  // the last gift may have gone
    const int64_t left = MapTime::left();
    timeLeft_->setVisible(left > 0);
    static_cast<Label*>(timeLeft_->getChildByName("left"))->setString(GameUtil::secondFormatTime(left));
}

void MainUIHeadLayer::updateForMap() {
    const bool shown = !GameUtil::isInPlotFBMap(GameGlobal().map.mapId) && !GameUtil::isKuaFuMap();
    vipBtn_->setVisibleEnable(shown && HudEntries::find("vip")->isThere());
    rechargeBtn_->setVisibleEnable(shown && HudEntries::find("recharge")->isThere());
    if (offerBtn_) offerBtn_->setVisibleEnable(shown);
    placeButtons();
}
