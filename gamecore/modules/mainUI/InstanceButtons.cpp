/*
 * Builds the buttons a player sees inside an instance and trades them for the activity buttons.
 * showGuaJiAndMapBtn lays the row out anew from the map's rules, updateClickBtn then flips between
 * the two sets, and showActivities, which the owner must set before either runs, passes the
 * opposite state on to the main screen. leave_ is null outside an instance and so tells whether
 * there is anything to switch. isOver_ is set by the leave guide and cleared by a map change;
 * while it holds, leaving asks no question.
 */
#include "gamecore/modules/mainUI/InstanceButtons.h"

#include "gameconfig/mapServerVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kPitch = 72, kFirst = -181, kY = -48;
constexpr int kOpenToAll = 4, kHonour = 66001;

/// Where the player has company: on open maps if he is in a team, else where the map lets teams fight.
bool hasTeamButton(int mapId) {
    // A map without rules gets no button, nor does one whose WaysOut entry has no team. With
    // is_copy 4 and force_pk_mode 0 it takes a team_id above 0; with force_pk_mode 2 the button is
    // there even without a team. kHonour is shut out of the first case only.
    const auto* rules = gameconfig::mapServerVO[mapId];
    if (!rules || !WaysOut::of(mapId).hasTeam) return false;
    return (rules->is_copy == kOpenToAll && mapId != kHonour && myRole().base.team_id > 0) ||
           rules->force_pk_mode == -1 || rules->force_pk_mode == 2;
}

}  // namespace

InstanceButtons::InstanceButtons() { setName("InstanceButtons"); }

void InstanceButtons::onEnter() {
    Dispatcher::addEventListener(scope, EventType::SHOW_GUIDE_TIP_LEAVE, [this] { showGuideLeave(); });
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] {
        // The alert asks about the map just left, and as long as question_ is held askToLeave
        // opens no other.
        if (question_) question_->removeSelf();
        isOver_ = false;
        SystemGuideModule::removeGuideOnViewChild(leave_);
    });
    Dispatcher::addEventListener(scope, EventType::ROLE_TEAM_ID_CHANGED, [this] {
        if (!leave_) return;
        // The rebuild puts the instance buttons on show, so the player's choice is kept aside and
        // restored after it.
        const bool shown = shown_;
        showGuaJiAndMapBtn(true);
        updateClickBtn(shown);
    });
}

bool InstanceButtons::canSwitch() const {
    return !WaysOut::of(GameGlobal().map.mapId).isPrivate && !GameUtil::isKuaFuMap();
}

float InstanceButtons::getLeft() const {
    // Buttons lie at negative x, so an empty row gives 0. Hidden ones count as well.
    float left = 0;
    for (auto& button : getChildren()) left = std::min(left, button->getBoxInParent().x);
    return left;
}

UIButton* InstanceButtons::add(const char* picture, const char* name, Vec2 at) {
    UIButton* button = addChild(ui::newCustomButton({picture}), at);
    button->setAnchorPoint({0.5f, 0.5f});
    button->setName(name);
    return button;
}

void InstanceButtons::showGuaJiAndMapBtn(bool inInstance) {
    const int mapId = GameGlobal().map.mapId;
    // Must be read before removeAllChildren, which takes the tip away together with its button.
    const bool isGuided = leave_ && leave_->getChildByName("guideTip");
    removeAllChildren();
    leave_ = nullptr;
    if (inInstance) {
        // The row grows to the left: team at -181, leave at -253, return at -325. Without a team
        // button, leave takes -181 and return -253.
        float x = kFirst;
        if (hasTeamButton(mapId)) {
            add("#mainui/mainui_team.png", "teamButton", {x, kY})->onClick([] {
                if (!Dispatcher::openByName("OPEN_CLOSE_TEAM_VIEW")) NotifyOnScreen::add("暂未开放,敬请期待！");
            });
            x -= kPitch;
        }
        leave_ = add("#common/leave.png", "leaveBtn", {x, kY});
        leave_->onClick([this] { askToLeave(); });
        if (canSwitch()) {
            constexpr float kHigher = 3;  // its ring fills its picture, the others have their names below
            UIButton* back = add("#mainui/mainui_arrowup.png", "returnBtn", {x - kPitch, kY + kHigher});
            back->setRotation(180);
            back->addChild(ui::newSpr("#mainui/mainui_arrowname.png"), back->getBox().center() + Vec2{0, 24 + kHigher})
                ->setRotation(180);
            back->onClick([this] { updateClickBtn(false); });
        }
    }
    Dispatcher::dispatchEvent(EventType::SHOW_GUAJI_BUTTON, !inInstance || WaysOut::of(mapId).autoFight);
    shown_ = inInstance;
    showActivities(!inInstance);
    if (isGuided) showGuideLeave();  // the screen was only laid out anew
}

void InstanceButtons::updateClickBtn(bool showInstanceButtons) {
    if (!leave_) return;
    // The refusal comes before shown_ is touched, so both sets of buttons stay as they were.
    if (!showInstanceButtons && mapKind() == MapKind::CrossDuel) return NotifyOnScreen::add("跨服地图中不能打开功能区");
    shown_ = showInstanceButtons;
    // The cast holds only while every child is a UIButton, so other nodes must not be added here
    // directly.
    for (auto& button : getChildren()) static_cast<UIButton&>(*button).setVisibleEnable(shown_);
    showActivities(!shown_);
}

void InstanceButtons::askToLeave() {
    const int mapId = GameGlobal().map.mapId;
    if (mapId == kCity || question_) return;
    const auto go = [] { WaysOut::leave(); };
    if (isOver_) return go();  // nothing is lost by it
    question_ = ui::createAlertView(
        {.btns = {{}, {"", go}}, .text = std::string(WaysOut::of(mapId).question), .alertTag = "sureBtn"});
}

void InstanceButtons::showGuideLeave() {
    // Set even when there is no leave button yet: one built later then leaves without asking.
    isOver_ = true;
    if (!leave_) return;
    // The leave button may be hidden behind the activity buttons, and the tip needs it on show.
    updateClickBtn(true);
    SystemGuideModule::addGuideOnViewChild(leave_, {.text = "点击离开",
                                                    .dir = GuideTip::Dir::BelowRight,
                                                    .touchDismiss = true,
                                                    .levelCheck = false,
                                                    .waits = PlayerGuideModule::hasLoot});
}
