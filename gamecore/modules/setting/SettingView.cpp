/*
 * Builds the settings window from two tabs, each a scrolling column of two sections above a strip
 * of buttons. A switch is tied to a field of p_sys_config, and where a change must show at once it
 * also carries a function that tells the music, the effects or the scene. The buttons at the foot
 * depend on what the platform and the controller offer. Closing the window ends the editing
 * through onExit, so a restart of the game has to close it first.
 */
#include "gamecore/modules/setting/SettingView.h"

#include "engine/files/Settings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/modules/iosScore/IosScoreEvents.h"
#include "gamecore/modules/setting/FuzhuSettingView.h"
#include "gamecore/modules/setting/PickupSettingView.h"
#include "gamecore/modules/setting/SettingController.h"
#include "gamecore/modules/setting/SettingEvents.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/platform/Abilities.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

using C = p_sys_config;
using Switches = std::vector<SettingSection::Switch>;

// The permission is set first, so that resumeMusic already runs under the new setting.
void switchMusic(bool on) {
    GameMusicManager::setMusicAllowed(on);
    if (on) GameMusicManager::resumeMusic();
    else GameMusicManager::stopMusic();
}

// Unlike the music, the effects are flushed to the settings here, without waiting for the window
// to close.
void switchEffects(bool on) {
    SettingController::setEffects(on);
    Settings::flush();
}

Owned<Node> newBaseSettingView() {
    // The rows without a function have nothing more to do here than name their field.
    return make<SettingSection>("基础设置", Switches{{"开启背景音乐", &C::back_sound, switchMusic},
                                                     {"开启游戏音效", &C::game_sound, switchEffects},
                                                     {"显示物品名称", &C::show_item_name},
                                                     {"显示血量", &C::show_hp},
                                                     {"拒绝他人邀请入会", &C::reject_guild},
                                                     {"自动同意添加好友", &C::auto_accept_friend},
                                                     {"自动接受组队邀请", &C::auto_join_team},
                                                     {"拒绝他人向我发起交易", &C::reject_deal}});
}

Owned<Node> newHideSettingView() {
    // The closure keeps the bare pointer and not a copy of the text, so type must outlive the
    // switch. String literals do; the c_str() of a local string would not.
    const auto hide = [](const char* type) {
        return [type](bool on) { Dispatcher::dispatchEvent(EventType::HIDE_SETTING_UPDATE, HideSetting{type, on}); };
    };
    // Asked once while the section is built, so that both title rows get the same answer.
    const bool showsTitles = GameUtil::isShowTitle();
    return make<SettingSection>("隐藏设置", Switches{{"隐藏玩家", &C::role, hide("role")},
                                                     {"隐藏玩家称号", &C::roletitle, hide("roletitle"), showsTitles},
                                                     {"隐藏自身称号", &C::selftitle, hide("selftitle"), showsTitles},
                                                     {"隐藏玩家技能特效", &C::skilleffect, hide("skilleffect")},
                                                     {"隐藏玩家美人", &C::godWar, hide("godWar")}});
}

constexpr float kFoot = 52;  // there stand the buttons that lead elsewhere

/// One section under the other, scrolling when they are higher than the window.
Owned<Node> column(Size room, Owned<Node> upper, Owned<Node> lower) {
    constexpr float kEdge = 6;
    const float low = lower->getContentSize().height, both = low + upper->getContentSize().height;
    // of what doesn't fit, the lower edge leaves whole rows
    const float view = room.height - kFoot - 2 * kEdge, seen = view - upper->getContentSize().height - kEdge;
    // When the sections don't fit, the gap grows by what is left over after the heading and whole
    // rows of the lower section. If a row were 50 high and 130 stayed visible below the heading,
    // the gap would be 6 + 30, and two full rows would show instead of two and a part. The max
    // keeps the remainder from going negative when not even the heading fits.
    const float gap = both + kEdge > view
                          ? kEdge + std::fmod(std::max(0.f, seen - SettingSection::kHeading), SettingSection::kRow)
                          : kEdge;
    const float height = both + gap;
    // The width is read before lower is moved away in the next step; after that the pointer is
    // empty.
    auto content = ui::newNode({lower->getContentSize().width, height});
    content->addChild(std::move(lower));
    content->addChild(std::move(upper), Vec2{0, low + gap});
    auto page = ui::newNode(room);
    const Size list{room.width, room.height - kFoot};
    // The backing lies at -1, behind the scrolling list, which is inset by kEdge on each side.
    page->addChild(ui::newPage(list), Vec2{room.width / 2, kFoot + list.height / 2}, -1);
    page->addChild(ui::newScrollview(std::move(content), {list.width - 2 * kEdge, list.height - 2 * kEdge},
                                     ScrollArea::Direction::Vertical, true),
                   {kEdge, kFoot + kEdge})
        ->setSoftEdge(kEdge);
    return page;
}

}  // namespace

static void askToRelogin() {
    const auto go = [] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SETTING_PANEL, kClose);  // sends what was changed
        // rebootApp may be empty, so it is tested before the call.
        if (const auto reboot = platformAbilities().rebootApp) reboot();
    };
    ui::createAlertView({.btns = {{"取消"}, {"确定", go}},
                         .text = "确定返回到登陆页？(按确定将重启游戏)",
                         .silence = AlertView::Silence::Ignore});
}

SettingView::SettingView()
    : UITabBasePanel(
          {.title = "设 置"},
          {{"挂机设置", [](Size room) { return column(room, make<FuzhuSettingView>(), make<PickupSettingView>()); }},
           {"游戏设置", [](Size room) { return column(room, newBaseSettingView(), newHideSettingView()); }}}) {
    const PlatformAbilities& phone = platformAbilities();
    constexpr Size kButton{132, 46};
    constexpr float kApart = 12;
    const Rect inner = getInner();
    // Both are centres of the next button, counted from opposite ends: the first on the left
    // stands at inner.x + 66 + 4, the second 144 further.
    float left = inner.x + kButton.width / 2 + 4, right = inner.right() - kButton.width / 2 - 4;
    // Moves x on only when a button is really added, so one that is left out leaves no hole in the
    // row.
    const auto add = [&](const char* faces, const std::string& text, const char* name, float& x, float step) {
        UIButton* button =
            addChild(ui::newCustomButton(ui::facesOf(faces), text, 21, kButton), Vec2{x, inner.y + kFoot / 2 - 2}, 4);
        button->setName(name);
        x += step * (kButton.width + kApart);
        return button;
    };
    const auto help = [&](const char* text, const char* name) { return add("blueBtn", text, name, right, -1); };
    help("问题反馈", "feedback")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FEEDBACK_PANEL, kOpen);
    });
    if (SettingController::canContactGM()) {
        UIButton* contact = help("意见反馈", "contact");
        ui::setRedPoint(*contact, SettingModel::getInstance().isNoticeGM ? "N" : "");
        contact->onClick([](UIButton& pressed) {
            // Takes the mark off at the click, without waiting for the window to be built again.
            ui::setRedPoint(pressed, false);
            SettingController::contactGM();
        });
    }
    if (DataGlobal().isAppstore())
        help("评分有礼", "rate")->onClick([] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_IOS_SCORE_VIEW, kOpen);
        });
    if (phone.enterPlatform) help("用户中心", "userCentre")->onClick(phone.enterPlatform);
    // what ends the game stands apart, at the other end
    const auto leave = [&](const std::string& text, const char* name) { return add("commonBtn", text, name, left, 1); };
    if (phone.rebootApp) leave("返回登录页", "relogin")->onClick(askToRelogin);
    if (phone.customButtonHandler) leave(phone.customBtnText, "ownButton")->onClick(phone.customButtonHandler);
}

void SettingView::onExit() {
    UITabBasePanel::onExit();
    SettingController::finishEditing();
}
