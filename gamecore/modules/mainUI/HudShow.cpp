// The main screen in a busy hour: every icon switched on, buffs, talk, a boss as target.
#include <span>

#include "engine/app/Screen.h"
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/CoolingManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/godOfWar/GodOfWarModel.h"
#include "gamecore/modules/mainUI/BuffTip.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/mainUI/MainUISkillView.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/modules/mainUI/PkValueClearView.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SampleField.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/elements/Monster.h"
#include "gamecore/scene/elements/Player.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/ui/ViewRegistry.h"

namespace {

constexpr int kBuffs[] = {1001, 6001, 20200, 142000, 31101}, kBossBuffs[] = {6001, 142000, 31101};
constexpr int kBoss = 51002301;

std::vector<p_buff> buffsOf(std::span<const int> ids) {
    std::vector<p_buff> buffs;
    for (const int id : ids)
        buffs.push_back({.buff_id = id, .end_time = GameGlobal().serverTime + 3600, .buff_value = 50});
    return buffs;
}

void fillRole() {
    DataGlobal().myId = 77;
    GameGlobal().map = {.mapId = 51002, .name = "咸阳郊野"};
    ViewRegistry::standsAt = ViewRegistry::kBridge;
    auto& role = myRole();
    role.attr.level = 100, role.attr.category = 1, role.attr.super_vip_level = 12;
    role.attr.exp = 98765432;
    role.fight = {.hp = 812345, .max_hp = 1023456, .mp = 56000, .max_mp = 65800, .nuqi = 100, .combat_power = 12345678};
    role.fight.buffs = buffsOf(kBuffs);
}

void talk() {
    auto& chat = ChatModel::getInstance();
    const p_chat_role speaker{.roleid = 5, .rolename = "慕容剑心无极", .super_vip_level = 12, .vip = 2};
    chat.onBroadcast("<font color='#ffdd67'>[狂牛妖王]</font>已在咸阳郊野出现，各路英雄速去讨伐！");
    chat.onChatInChannel({.succ = true,
                          .channel_sign = "channel_world",
                          .role_info = speaker,
                          .msg = "晚上八点城里集合，一起出发，去打首领，迟到的自己过来！"});
    chat.onChatInPairs({.succ = true, .from_role_info = speaker, .msg = "在吗？"});
    chat.onLabaShowOff({.role_info = speaker, .content = "天下第一大行会招人，等级不限，每晚活动，福利多多！"});
}

MainUIView* openMainScreen(HudState state, bool isBusy = false, bool isFeast = false) {
    fillRole();
    std::vector<int> icons;
    for (int floor = 1; floor <= 3; ++floor)
        for (const HudEntry* entry : HudEntries::floor(floor))
            if ((isFeast || entry->weight < 12) && entry->key != "gm") icons.push_back(entry->id);
    MainUIModel::getInstance().onSaveIconList(icons);
    int key = 0;
    for (const int id : SkillModel::getDefaultSkillIdList()) {
        if (++key <= 6) SkillModel::getInstance().apply({.skill_id = id, .cur_level = 1});
        SettingModel::getInstance().setSystemSkillkey(key, id);
    }
    SkillModel::getInstance().apply({.skill_id = 1010, .cur_level = 1});
    HudEntries::provide("gm", {.isOpen = [] { return false; }});  // no player has it
    HudEntries::provide("boss", {.notice = [] { return 12; }});
    HudEntries::provide("mail", {.notice = [] { return "N"; }});
    HudEntries::provide("kaifuhuodong", {.endTime = [] { return GameGlobal().serverTime + 100 * 3600; }});
    HudEntries::provide("firstrecharge", {.notice = [] { return "N"; }, .isOpen = [] { return true; }});
    LayerManager().sceneLayer->addChild(make<SampleField>());
    Monster* boss = ElementsManager::addMonster({.monsterid = 9,
                                                 .typeid_ = kBoss,
                                                 .monster_name = "狂牛妖王",
                                                 .hp = 1500000,
                                                 .max_hp = 2000000,
                                                 .state_buffs = buffsOf(kBossBuffs),
                                                 .pos = {.tx = 2, .ty = 2, .dir = 3}});
    MyPlayer* me = ElementsManager::setMyPlayer({.role_id = DataGlobal().myId,
                                                 .role_name = "惊鸿照影",
                                                 .sex = 1,
                                                 .category = 1,
                                                 .hp = 812345,
                                                 .max_hp = 1023456,
                                                 .skin = {.weapon = 1011009, .clothes = 1021009},
                                                 .pos = {.tx = -1, .ty = 2, .dir = 3}});
    me->step(0);  // his plate finds its place
    OpenServerGiftModel::getInstance().set7DayServerData({.welfare_type = 3, .reward_status = {2, 1, 0, 0, 0, 0, 0}});
    GodOfWarModel::getInstance().setGodOfWarInfo({.list = {1, 2, 3}, .zhanshen_id = 3, .state = 1});
    MainUIModel::getInstance().updateActorBuffs(myRole().fight.buffs);
    auto built = make<MainUIView>();
    built->begin(state, false);
    MainUIView* screen = LayerManager().uiLayer->addChild(std::move(built));
    talk();
    for (const PushType type : {PushType::Letter, PushType::GodWar, PushType::BagFull})
        MainUIPushView::addPush(type, [] {});
    if (isBusy)
        for (const PushType type :
             {PushType::GiftOffer, PushType::NoMedicine, PushType::TeamCall, PushType::FamilyCall})
            MainUIPushView::addPush(type, [] {});
    ElementsManager::lockTarget(boss);
    screen->skillView->updateSkillCD({.sid = SkillModule::getBasicAttack(), .totalTime = 10000, .hasGoTime = 2000});
    return screen;
}

}  // namespace

SHOW_VIEW(MainUIView) { openMainScreen(HudState::Normal); }
SHOW_VIEW(MainUIViewOfAGuild) {  // on a phone, where its members can talk
    GameGlobal().targetPlatform = Platform::Android;
    Bridge::connect(std::make_shared<StandInPhone>());
    myRole().base.family_id = 52;
    openMainScreen(HudState::Normal, true);
    ChatModel::getInstance().onChatInChannel({.succ = true,
                                              .channel_sign = "channel_family_52",
                                              .role_info = {.roleid = 5, .rolename = "慕容剑心无极"},
                                              .msg = "今晚八点攻城，大家准时集合",
                                              .voice_guid = "a",
                                              .voice_len = 6});
}
/// Every event of the year on one day: what has no place waits behind one button.
SHOW_VIEW(MainUIViewOfAllEvents) {
    for (const HudEntry* entry : HudEntries::floor(3))  // he has played for weeks: what is new today glows
        if (entry->key != "xianshiqianggou" && entry->key != "crossLottery" && entry->key != "black_market")
            MainUIModel::getInstance().setTapped(entry->key);
    openMainScreen(HudState::Normal, false, true);
    if (auto* more = static_cast<UIButton*>(Drive::find("MainUIView/more"))) more->simulateClick();
}
/// Hands and bubbles leave words free and stay on the screen, wherever their button is.
SHOW_VIEW(MainUIViewGuided) {
    openMainScreen(HudState::Normal);
    for (const char* element : {"smallMapBtn", "shop", "menuArrow", "shortcutbtn7", "guajiBtn", "pkModeImg"})
        if (Node* control = Drive::find(element))
            SystemGuideModule::addGuideOnViewChild(control, {.text = "点击打开商城"});
    Dispatcher::dispatchEvent(EventType::GUIDE_OPEN_MAP_PANEL, true);
}
SHOW_VIEW(MainUIViewMenu) {
    VipModel::getInstance().frechangeInfo = {.qq = "100000000001", .group_qq = "100000000002"};
    openMainScreen(HudState::Menu);
}
SHOW_VIEW(BuffTip) {  // the longest of them
    openMainScreen(HudState::Normal);
    MainUIModel::getInstance().setWorldLevel(
        {.is_actived = true, .max_role_lv = 156, .role_name = "慕容剑心无极", .exp_add = 100});
    showBuffTip([] { return MainUIModel::getInstance().p_actor_buffs[MainUIModel::kWorldLevel]; },
                {120, Screen::size().height - 100});
}
SHOW_VIEW(PkValueClearView) {
    myRole().base.pk_points = 260, myRole().attr.gold = 12345678;
    PlayerFacts::getInstance().gold = 12345678;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_PK_VALUE_CLEAR_VIEW, kOpen);
}
SHOW_VIEW(TargetMenu) {
    const MainUIView* screen = openMainScreen(HudState::Normal);
    Player* player = ElementsManager::addPlayer({.role_id = 5,
                                                 .role_name = "慕容剑心无极",
                                                 .sex = 2,
                                                 .category = 2,
                                                 .level = 120,
                                                 .hp = 81234,
                                                 .max_hp = 102345,
                                                 .skin = {.weapon = 1012009, .clothes = 1022009},
                                                 .pos = {.tx = 4, .ty = -1, .dir = 5}});
    player->step(0);  // his plate finds its place
    Dispatcher::dispatchEvent(EventType::SELECT_ELEMENT_CHANGED,
                              SelectedElement{.elementType = ElementsManager::TYPE_PLAYER, .elementId = 5});
    static_cast<UIButton*>(screen->getChildByName("MainUIElementHeadView")->getChildByName("elementHeadBj"))
        ->simulateClick();
}
