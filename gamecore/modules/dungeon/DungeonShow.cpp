// Dungeons: their lists, the ways to open maps, the panels at the edge and the reward.
#include "engine/app/Screen.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/ExpFly.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/TempleModel.h"
#include "gamecore/modules/dungeon/YeWaiBossInfoView.h"
#include "gamecore/modules/mainUI/InstanceButtons.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/util/VisibleRect.h"

// Gives the views one common player. It overwrites level and rebirth, so whoever needs other
// values must set them after this call.
static void becomeHero() {
    auto& role = myRole().attr;
    role.level = 79, role.grade = 3, role.super_vip_level = 1, role.silver_bind = 98000;
    PlayerFacts::getInstance().gold_bind = 28800;
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 30}});
    bag.addGoods({.id = 1, .typeid_ = 20000701, .num = 12, .bagid = 1, .position = 1}, {.quiet = true});
    bag.addGoods({.id = 2, .typeid_ = 20000702, .num = 1, .bagid = 1, .position = 2}, {.quiet = true});
    // Triples of map, used and bought. 640001 has two free entries, so 2 used and 0 bought leave
    // none, while 640002 is still untouched.
    DungeonModel::getInstance().saveCopyProgress({630003, 1, 0, 630004, 0, 0, 640001, 2, 0, 640002, 0, 0,
                                                  640003, 1, 0, 640004, 0, 0, 640007, 0, 0, 640012, 0, 0});
    // DungeonRules::left reads tz_num for star souls, so one challenge is left.
    DungeonModel::getInstance().xinghun = {.gk_num = 3, .tz_num = 1, .gm_num = 2};
}

SHOW_VIEW(EveryDayFBView) {
    becomeHero();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EVERYDAY_FB_VIEW, kOpen);
}
SHOW_VIEW(CaiLiaoFBView) {
    becomeHero();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW, kOpen);
}
SHOW_VIEW(CaiLiaoFBStarSouls) {
    becomeHero();
    // The rebirth replaces the 3 of becomeHero, and isMerge opens dungeons whatever the server day
    // is.
    myRole().attr.grade = 10, GameGlobal().isMerge = true;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW, OpenClose{.index = 7});
}
SHOW_VIEW(RewardConfirmView) {
    becomeHero();
    DungeonReward reward;
    reward.mapId = 640001;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DUNGEON_REWARD_VIEW, reward);
}

SHOW_VIEW(ActivityRewardView) {
    becomeHero();
    // The map is set before the window opens, since the opening event itself names none.
    GameGlobal().map.mapId = 630003;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_REWARD_VIEW, kClose);  // nobody closes it himself
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_REWARD_VIEW, kOpen);
}

/// He has whatever opens a way.
static void becomeHunter() {
    becomeHero();
    myRole().attr.level = 88;
    DataGlobal().month_vip = true;
    // Positions 1 and 2 hold the goods of becomeHero. The braces are evaluated from left to right,
    // so id takes the number before position++ raises it: the passes get 3 and 3, then 4 and 4.
    int position = 3;
    for (const int pass : {20000711, 20000712})
        BagModel::getInstance().addGoods(
            {.id = position, .typeid_ = pass, .num = 2, .bagid = 1, .position = position++}, {.quiet = true});
}
// For views that need nothing but the hunter and their opening event. A view with data of its own
// is written out, like the one below.
#define SHOW_ENTRY(View, EVENT)                             \
    SHOW_VIEW(View) {                                       \
        becomeHunter();                                     \
        Dispatcher::dispatchEvent(EventType::EVENT, kOpen); \
    }
SHOW_VIEW(AnQuanGuaJiFBView) {
    becomeHunter();
    std::map<int, int> resting;
    // Gives 19 maps between 3 and 9 players: 61001 % 7 is 3, which makes 6, and 61005 % 7 is 0,
    // which makes 3.
    for (int map = 61001; map < 61020; ++map) resting[map] = map % 7 + 3;
    DungeonModel::getInstance().setModel(&DungeonModel::guajiNum, std::move(resting));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ANQUANGUAJI_FB_VIEW, kOpen);
}
SHOW_ENTRY(NewPlayerDaBaoFBView, OPEN_CLOSE_NEWPLAYER_DABAO_FB_VIEW)
SHOW_ENTRY(VipDaBaoFBView, OPEN_CLOSE_VIP_DABAO_FB_VIEW)
SHOW_ENTRY(YueKaFBView, OPEN_CLOSE_YUEKADABAO_VIEW)
SHOW_ENTRY(ZhuanShengFBView, OPEN_CLOSE_ZHUAN_SHENG_FB_VIEW)
SHOW_ENTRY(XuKongHaiYuFBView, OPEN_CLOSE_XUKONGHAIYU_FB_VIEW)
SHOW_ENTRY(JinJieBossView, OPEN_CLOSE_JINJIE_BOSS_VIEW)

static void showPanel(int mapId) {
    // The order counts: becomeHero first, then the map, then its end, because MapTime gives 0 for
    // an end that belongs to another map. The panel comes last and finds everything in place. 527
    // seconds are 8:47.
    becomeHero();
    GameGlobal().map.mapId = mapId;
    MapTime::set(GameGlobal().serverTime + 527);
    MapPanels::showFor(mapId);
}
SHOW_VIEW(OneSelfFBMsgView) {
    // One target is still open at 0 of 1 and one is done at 3 of 3, so both states of a line can
    // be seen. The run is filled before the panel is shown.
    DungeonModel::getInstance().run = {.mapId = 640001, .targets = {{64000101, 1, 0}, {64000102, 3, 3}}};
    showPanel(640001);
}
SHOW_VIEW(ShenDianFBView) {
    becomeHero();
    myRole().attr.level = 85;
    // The window opens first and the two reports come after it, so it has to take them in while it
    // is open.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENDIAN_FB_VIEW, kOpen);
    TempleModel::getInstance().setModel(&TempleModel::info, m_shendian_info_toc{.fighted_list = {{2}, {0}, {2}}}, true);
    const m_shendian_rank_toc fastest{.list = {{"剑舞红尘一二", 754}, {"听雨轩主", 881}, {"踏雪无痕", 1205}}};
    TempleModel::getInstance().setModel(&TempleModel::rank, fastest, true);
}
SHOW_VIEW(ShenDianFBInforView) {
    showPanel(520004);
    TempleModel::getInstance().setModel(
        &TempleModel::monsters, m_common_fb_boss_list_toc{.monster_statistic = {{52000401, "蛮牛神将", 0, 1}}}, true);
}
SHOW_VIEW(NewerDaBaoFbInfoView) {
    // Makes the panel first; the boss list below then reaches it as an event.
    showPanel(810005);
    const int64_t soon = GameGlobal().serverTime + 75;
    m_dabao_fb_boss_toc bosses;
    for (const int map : {810005, 810006})
        for (int i = 1; i <= 4; ++i)
            bosses.boss_info.push_back({map * 100 + i, i % 2 ? 2 : 1, i % 2 ? 0 : soon + i * 60});
    Dispatcher::dispatchEvent(EventType::M_DABAO_FB_BOSS_TOC, bosses);
}
SHOW_VIEW(YeWaiBossInfoView) {
    becomeHero();
    myRole().attr.level = 80;
    GameGlobal().map.mapId = 700001;
    // No opening event is sent here: the view depends on the map set above and on this event, and
    // the boss list follows.
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    Dispatcher::dispatchEvent(EventType::M_DABAO_FB_BOSS_TOC, m_dabao_fb_boss_toc{.boss_info = {{81000601, 2, 0}}});
}
SHOW_VIEW(InstanceButtons) {
    GameGlobal().map.mapId = 640001;
    auto buttons = make<InstanceButtons>();
    // An empty function, so that a call of it does nothing here.
    buttons->showActivities = [](bool) {};
    // The pointer is moved away, so the last call goes through what addChild returns and not
    // through buttons.
    LayerManager().uiLayer->addChild(std::move(buttons), VisibleRect::rightTop())->showGuaJiAndMapBtn(true);
}
SHOW_VIEW(ExpFly) {
    LayerManager().topLayer->addChild(ExpFly::newCounter(2345678),  // a flight ends too soon
                                      {Screen::size().width / 2, ExpFly::kRecycling.y});
}
// Like showPanel, but with a rebirth of its own, set after becomeHero because that writes 3.
static void showTo(int rebirth, int mapId) {
    becomeHero();
    myRole().attr.grade = int16_t(rebirth);
    GameGlobal().map.mapId = mapId;
    MapTime::set(GameGlobal().serverTime + 527);
    MapPanels::showFor(mapId);
}
SHOW_VIEW(XingHunFBMsgView) {
    // Set before showTo, which shows the panel.
    ViewRegistry::standsAt = {24, 24};
    showTo(15, 640015);
    Dispatcher::dispatchEvent(EventType::M_DABAO_FB_BOSS_UPDATE_TOC, p_dabao_boss{.typeid_ = 64001501, .state = 1});
}
SHOW_VIEW(TreasureHunterFBMsgView) {
    DungeonModel::getInstance().run = {.mapId = 910001, .targets = {{91000101, 1, 0}, {91000102, 1, 1}}};
    showTo(15, 910001);
}
// Shared by the two views below. Three bosses carry the flag and three do not, so both kinds
// appear, and they are in the model before the panel is shown.
static void summonBosses() {
    TempleModel::getInstance().advBosses = {{89000201},       {89000203},       {89000214},
                                            {89000202, true}, {89000211, true}, {89000212, true}};
    showTo(15, 890001);
}
SHOW_VIEW(JinJieBossFbInfoView) { summonBosses(); }
SHOW_VIEW(JinJieSummonView) {
    summonBosses();
    RoleModel::getInstance().updateEquipUpgradeInfos({{.item_type = 124, .order = 6}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JINJIE_SUMMON_VIEW, kOpen);
    // Comes after the opening, so the window has to follow the report: 1 of 10 summons is his own
    // use, and 3 were made in all.
    TempleModel::getInstance().setModel(
        &TempleModel::summons, m_advboss_fb_info_toc{.id = 8, .my_summon_times = 1, .max_times = 10, .summon_times = 3},
        true);
}
