#include "engine/app/Screen.h"
#include "engine/audio/Audio.h"
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/tell/BroadcastMessage.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoolingManager.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/modules/mainUI/BuffTip.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIActivityView.h"
#include "gamecore/modules/mainUI/MainUIController.h"
#include "gamecore/modules/mainUI/MainUIElementHeadView.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIFuncView.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/mainUI/MainUISkillView.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/mission/MissionConstant.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/elements/HeadPlate.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/goods.h"
#include "proto/hud.h"
#include "proto/map.h"
#include "proto/mission.h"
#include "proto/phone.h"
#include "proto/pills.h"
#include "proto/role.h"
#include "proto/skill.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

namespace {

/// Somebody who sees the main screen.
struct Player : TestClient {
    explicit Player(const p_role_details& role, int width = 960, int height = 640)
        : TestClient({.role = role, .width = width, .height = height}) {
        // buttons without a window stay away; these tests are about others
        for (const char* window :
             {"OPEN_CLOSE_BOSSFB_VIEW", "OPEN_CLOSE_FIND_TREASURE_VIEW", "OPEN_CLOSE_VIP_VIEW",
              "OPEN_CLOSE_HE_FU_HUO_DONG_VIEW", "OPEN_CLOSE_DIAMOND_GET_VIEW", "OPEN_CLOSE_DAILY_RECHARGE_VIEW",
              "OPEN_CLOSE_ACHIEVEMENT_VIEW", "OPEN_CLOSE_REALM_VIEW", "OPEN_CLOSE_TALENT_VIEW"})
            Dispatcher::addEventListener(scope, Event<OpenClose>{window}, [] {});
        Dispatcher::dispatchEvent(EventType::GAME_ENTER);
        Dispatcher::openByName("ALERT_SYSTEM_OPEN", kClose);  // what the hero missed so far
        seconds(0.5);
    }
    Scope scope;
};
MainUIView& hud() { return *MainUIController::getMainUIView(); }
bool isShown(TestClient& client, const std::string& element) {
    return client.tree("MainUIView").find(element) != std::string::npos;
}

TEST(Hud, EveryButtonHasItsPlaceItsPictureAndItsWindow) {
    const TestClient client({.role = level(80)});  // every feature has started, in its order
    EXPECT_EQ(HudEntries::faults(), std::vector<std::string>{});
    HudEntries::add({"gm", "迟来", "#common/activitybj.png", "OPEN_CLOSE_CMD_VIEW"});
    EXPECT_EQ(HudEntries::find("gm")->name, "迟来") << "whoever starts after the first look at the buttons";
}

TEST(Hud, TheMenuTellsWhomOfThePublisherOneCanAsk) {
    Player client{level(49)};
    Dispatcher::dispatchEvent(EventType::MAINUI_ROLEHEAD_CLICKED);
    for (const auto& [qq, group, asks, talks] : {std::tuple{"800", "900", true, true}, {"0", "900", false, true}}) {
        client.receive(m_get_frechangeinfo_toc{.qq = qq, .group_qq = group});
        client.seconds(0.5);
        EXPECT_EQ(isShown(client, "客服QQ800"), asks) << qq;
        EXPECT_EQ(isShown(client, "交流群900"), talks) << qq;
    }
}

TEST(Hud, WhatIsToldForAMomentHasRowsOfItsOwnBelowTheHero) {
    Player client{level(49)};
    client.seconds(4);  // what the beginning told has gone
    NotifyOnScreen::add("旧");
    client.seconds(0.3);
    NotifyOnScreen::add("新");
    p_role_fight fight = myRole().fight;
    fight.combat_power += 20;
    client.receive(m_role2_fight_reload_toc{fight, true});
    client.seconds(0.7);
    std::vector<Rect> rows;
    const auto add = [&](Node& node) { rows.push_back(node.toScreen().box(node.getBox())); };
    for (auto& node : LayerManager().alertLayer->getChildren())
        if (node->getName() == "notice") add(*node);
    Node* strength = LayerManager().uiLayer->getChildByName("strength");
    ASSERT_TRUE(strength) << "below the windows";
    add(*strength);
    ASSERT_EQ(rows.size(), 3u);
    for (size_t i = 0; i < rows.size(); ++i) {
        EXPECT_LT(rows[i].top(), VisibleRect::center().y - 40) << "off his legs";
        for (size_t k = 0; k < i; ++k)
            EXPECT_FALSE(rows[i].intersects(rows[k]))
                << rows[i].y << " lies on " << rows[k].y << " + " << rows[k].height;
    }
}

TEST(Hud, ABetterPieceIsOfferedWhenTheGainBeforeItHasBeenRead) {
    Player client{level(30)};
    client.seconds(4);  // what the beginning told has gone
    p_role_fight fight = myRole().fight;
    fight.combat_power += 20;
    client.receive(m_role2_fight_reload_toc{fight, true});
    client.seconds(0.7);
    client.receive(m_goods_update_toc{.goods = {{.id = 4, .typeid_ = 1011003, .num = 1, .bagid = 1, .position = 4}}});
    client.seconds(0.7);
    EXPECT_FALSE(Drive::find("QuickUsePanel4")) << "it would lie over it";
    client.seconds(3);
    EXPECT_TRUE(Drive::find("QuickUsePanel4"));
}

TEST(Hud, WhatIsOfferedWaitsUntilTheTreasureIsPickedUp) {
    constexpr int kDouble = 20300103;
    Player client{level(85)};
    SettingModel::getInstance().config.auto_pick7 = true;
    ElementsManager::setMyPlayer({.role_id = DataGlobal().myId, .hp = 10, .max_hp = 10, .pos = {50, 50}});
    client.seconds(4);  // what the beginning told has gone
    const auto isOffered = [&] {
        client.seconds(0.5);
        const Node* card = Drive::find("QuickUsePanel4");
        return card && card->isShown();
    };
    const m_map_sight_toc loot{.drops = {{.id = 7, .ismoney = true, .tx = 53, .ty = 50}}};
    client.receive(loot);
    client.receive(m_goods_update_toc{.goods = {{.id = 4, .typeid_ = kDouble, .num = 1, .bagid = 1, .position = 4}}});
    EXPECT_FALSE(isOffered());
    client.receive(m_map_quit_toc{.drops = {7}});
    EXPECT_TRUE(isOffered());
    client.receive(loot);
    EXPECT_TRUE(isOffered()) << "it does not come and go while he hunts";
}

TEST(Hud, WhatFliesIntoTheBagPassesBehindTheDigitsOfWhatHeGains) {
    Player client{level(85)};
    client.seconds(4);  // what the beginning told has gone
    const RoleModel& me = myRole();
    client.receive(m_role2_attr_change_toc{me.base.role_id, {{7, me.attr.silver_bind + 50000000}}});
    client.receive(m_goods_update_toc{.goods = {{.id = 4, .typeid_ = 601011, .num = 1, .bagid = 1, .position = 4}}});
    client.seconds(0.9);
    const std::vector<Node*> shown = LayerManager().uiLayer->getDrawingOrder();
    const auto find = [&](std::string_view name) {
        return std::ranges::find_if(shown, [&](auto* node) { return node->getName().starts_with(name); });
    };
    const auto number = find("floatingNumber");
    ASSERT_NE(number, shown.end());
    EXPECT_LT(find("gained"), number);
}

TEST(Hud, GainedAttributesLieOnNobody) {
    Player client{level(49)};
    SceneModule::preEnterMap(kCity, 95, 104);
    client.receive(
        m_map_enter_toc{.map_id = kCity,
                        .roles = {{.role_id = DataGlobal().myId, .hp = 1, .pos = {.tx = 95, .ty = 104}},
                                  {.role_id = DataGlobal().myId + 1, .hp = 1, .pos = {.tx = 99, .ty = 103}}}});
    client.seconds(4);
    const Element* other = ElementsManager::alreadyHavePlayer(DataGlobal().myId + 1);
    ASSERT_TRUE(other);
    const Rect body = other->toScreen().box({-15, 0, 30, other->getHeight()});
    p_role_fight fight = myRole().fight;
    fight.crit += 5, fight.tough += 5, fight.defence += 5;
    client.receive(m_role2_fight_reload_toc{fight, true});
    for (const double seconds : {0.5, 0.9}) {  // resting, and on its way up
        client.seconds(seconds);
        const Node* column = LayerManager().uiLayer->getChildByName("attributes");
        ASSERT_TRUE(column);
        for (auto& part : column->getChildren())
            EXPECT_FALSE(part->toScreen().box(part->getBox()).intersects(body)) << part->toScreen()({0, 0}).x;
    }
}

TEST(Hud, WhoComesBackAfterALostLineSeesWhatHeHasBecome) {
    Player client{level(49)};
    p_role_details now = level(51);
    now.base.pk_mode = 2;
    now.fight.hp = 7, now.fight.max_hp = 70, now.fight.combat_power = 123456;
    now.attr.exp = 3;
    RoleModel::getInstance().setRoleDetail(now);
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.frames();
    for (const char* text : {"51", "7/70", "123456", "(3/"}) EXPECT_TRUE(isShown(client, text)) << text;
}

TEST(Hud, BuiltBehindTheLoadingScreenItShowsWhatWasToldSince) {
    TestClient client({.role = level(49)});
    Dispatcher::dispatchEvent(EventType::GAME_LOADED);
    client.frames();
    EXPECT_FALSE(MainUIController::getMainUIView());
    p_role_details now = level(51);
    now.fight.hp = 7, now.fight.max_hp = 70, now.fight.combat_power = 123456;
    RoleModel::getInstance().setRoleDetail(now);
    std::vector<int> icons;
    for (const HudEntry* entry : HudEntries::floor(3)) icons.push_back(entry->id);
    client.receive(m_icon_list_toc{.icon_list = icons});
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.seconds(0.5);
    for (const char* text : {"51", "7/70", "123456"}) EXPECT_TRUE(isShown(client, text)) << text;
    for (const HudEntry* entry : HudEntries::floor(3))
        EXPECT_EQ(hud().activityView->getBtnByKey(entry->key) != nullptr, entry->isOpen()) << entry->key;
}

TEST(Hud, ALevelWithoutExperienceShowsWhatTheNextOneWants) {
    Player client{level(30)};
    const auto bar = [&] { return client.tree("ExpBar"); };
    const std::string before = bar();
    client.receive(m_role2_levelup_toc{.level = 45, .exp = myRole().attr.exp});
    EXPECT_NE(bar(), before);
}

TEST(Hud, WhatFliesIntoTheBagCountsOnlyWhatIsNew) {
    Player client{level(30)};
    const auto flies = [&](int pile) {
        client.receive(
            m_goods_update_toc{.goods = {{.id = 9, .typeid_ = 24000101, .num = pile, .bagid = 1, .position = 1}}});
        client.frames();
        const Node* count = Drive::find("gained9/CountTag");
        const std::string text = count ? count->getText() : "";
        client.seconds(4);
        return text;
    };
    EXPECT_EQ(flies(20), "20");
    EXPECT_EQ(flies(23), "3");
}

TEST(Hud, AButtonShowsToWhomItIsFor) {
    Player client{level(49)};
    const struct {
        const char *key, *why;
        int level = 0, icon = 0;
        bool switched = false, shown = false;
    } cases[] = {
        {.key = "boss", .why = "too young"},
        {.key = "boss", .why = "old enough", .level = 50, .shown = true},
        {.key = "baozang", .why = "switched off", .level = 50},
        {.key = "baozang", .why = "switched on", .level = 50, .icon = 13, .switched = true, .shown = true},
        {.key = "baozang", .why = "switched off again", .level = 50, .icon = 13},
        {.key = "hefuhuodong", .why = "its feature does not open it", .level = 50, .icon = 17, .switched = true},
        {.key = "zslq", .why = "without a row", .level = 50}};
    for (const auto& c : cases) {
        if (c.level && myRole().attr.level != c.level) {
            myRole().attr.level = c.level;
            Dispatcher::dispatchEvent(EventType::ROLE_LEVEL_CHANGED, LevelChange{.newValue = c.level});
        }
        if (c.icon) client.receive(m_icon_switch_toc{.icon_id = c.icon, .op_type = c.switched});
        EXPECT_EQ(hud().activityView->getBtnByKey(c.key) != nullptr, c.shown) << c.key << ": " << c.why;
    }
    HudEntry onlyThere{.key = "x", .proxy = "elsewhere"};
    EXPECT_FALSE(onlyThere.isOpen());
    DataGlobal().agent_name = "elsewhere";
    EXPECT_TRUE(onlyThere.isOpen());
}

TEST(Hud, AButtonWaitsForItsWindow) {
    Player client{level(30)};
    client.tap("MainUIView/menuArrow");
    client.seconds(0.5);
    EXPECT_TRUE(isShown(client, "family"));
    EXPECT_TRUE(isShown(client, "79级")) << "too young for a rebirth";
    EXPECT_FALSE(HudEntry({.key = "x", .event = "OPEN_NOTHING"}).isOpen());
}

TEST(Hud, EventsBeyondTheLowestRowWaitBehindOneButton) {
    Player client{level(90)};
    std::vector<int> icons;
    for (const HudEntry* entry : HudEntries::floor(3)) icons.push_back(entry->id);
    client.receive(m_icon_list_toc{.icon_list = icons});
    UIButton* more = hud().activityView->getBtnByKey("more");
    ASSERT_TRUE(more);
    const HudEntry* last = nullptr;
    for (const HudEntry* entry : HudEntries::floor(3))
        if (entry->isOpen()) last = entry;
    EXPECT_EQ(hud().activityView->getBtnByKey(last->key), more) << "guides point at it";
    more->simulateClick();
    client.seconds(0.5);
    EXPECT_TRUE(Drive::find("FloatingWindow"));
    client.receive(m_icon_list_toc{});  // all end while it is open
    EXPECT_FALSE(hud().activityView->getBtnByKey("more"));
    client.tap("entry1");  // opens nothing, breaks nothing
}

/// All that can be open is: the rows are as long as they get.
void fillRows(TestClient& client) {
    std::vector<int> icons;
    for (const int floor : {1, 2, 3})
        for (const HudEntry* entry : HudEntries::floor(floor)) icons.push_back(entry->id);
    client.receive(m_icon_list_toc{.icon_list = icons});
    client.seconds(0.5);
}

TEST(Hud, NoButtonCoversTheLifeOfAGiantThatIsNear) {
    for (const int width : {960, 1387}) {
        Player client{level(90), width};
        fillRows(client);
        const Size screen = Screen::size();
        for (const float x : {0.f, screen.width / 2, screen.width}) {
            const auto& parts = PlateCrowd::shownParts();
            const auto bar = HeadPlate::fitBetween(parts, {x, screen.height - 46});
            EXPECT_TRUE(std::ranges::none_of(parts, [&](const Rect& part) { return part.intersects(bar.getBox()); }))
                << width << " from " << x;
            EXPECT_GT(bar.at.y, screen.height / 2);
        }
    }
}

TEST(Hud, NewsRunBesideTheButtons) {
    for (const int width : {960, 1138, 1387}) {
        Player client{level(90), width};
        fillRows(client);
        BroadcastMessage::addMsg("咸阳城告急，请各位英雄速往皇宫集合！");
        client.seconds(1);
        const Rect strip = PlateCrowd::newsStrip();
        EXPECT_GT(strip.width, 240) << width;
        const auto& parts = PlateCrowd::shownParts();
        EXPECT_TRUE(std::ranges::none_of(parts, [&](const Rect& part) { return part.intersects(strip); })) << width;
    }
}

TEST(Hud, TheTrackerLeavesTheOfferItsName) {
    Player client{level(60)};
    HudEntries::provide("firstrecharge", {.isOpen = [] { return true; }});
    HudEntries::noticeChanged("firstrecharge");
    client.receive(m_mission_list_toc{.list = {{.id = 10000127, .current_status = MissionConstant::STATUS_INDO}}});
    client.seconds(1);
    const Node *offer = Drive::find("MainUIHeadLayer/offerBtn"), *tracker = Drive::find("MainUIMissionView");
    ASSERT_TRUE(offer);
    ASSERT_TRUE(tracker);
    const Rect button = offer->toScreen().box(offer->getBox());
    for (const Rect& part : PlateCrowd::shownParts()) EXPECT_FALSE(part.y < button.y && part.intersects(button));
}

TEST(Hud, BesideAShortLineOfButtonsAFingerReachesTheWorld) {
    Player client{level(90)};
    const MainUIActivityView& rows = *hud().activityView;
    std::vector<int> icons;
    for (const HudEntry* entry : HudEntries::floor(2)) icons.push_back(entry->id);
    const HudEntry* alone = HudEntries::floor(3).front();
    icons.push_back(alone->id);
    client.receive(m_icon_list_toc{.icon_list = icons});
    const auto placeOf = [&](const HudEntry* entry) {
        const UIButton* button = rows.getBtnByKey(entry->key);
        return button->toScreen()(button->getBox().center());
    };
    const Vec2 lowest = placeOf(alone);
    const auto takes = [&](Vec2 at) { return rows.getTouch()->began({.at = at}); };
    EXPECT_TRUE(takes(lowest)) << "who misses a button walks nowhere";
    EXPECT_FALSE(takes(lowest - Vec2{150, 0})) << "a townsman stands there";
    EXPECT_TRUE(takes({lowest.x - 150, placeOf(HudEntries::floor(2).front()).y}));
}

TEST(Hud, AnActivityThatEndsTakesItsWindowAlong) {
    Player client{level(80)};
    int closed = 0;
    Dispatcher::addEventListener(client.scope, Event<OpenClose>{"OPEN_CLOSE_FISHING_VIEW"},
                                 [&](const OpenClose& how) { closed += how.close; });
    const HudEntry* fishing = HudEntries::find("diaoyuhuodong");
    const std::function<void()> ends[] = {[&] { client.receive(m_icon_switch_toc{.icon_id = fishing->id}); },
                                          [&] { client.receive(m_icon_list_toc{}); }};  // while the line was broken
    for (const auto& end : ends) {
        client.receive(m_icon_list_toc{.icon_list = {fishing->id}});
        EXPECT_EQ(closed, 0);
        end();
        EXPECT_EQ(std::exchange(closed, 0), 1);
    }
}

TEST(Hud, AFoldedPanelComesBackByItsButton) {
    Player client{level(80)};
    EXPECT_FALSE(isShown(client, "fubenInfoBtn"));
    std::optional<FubenPanel> said;
    Dispatcher::addEventListener(client.scope, EventType::MAINUI_FUBEN_INFOR, [&](FubenPanel panel) { said = panel; });
    Dispatcher::dispatchEvent(EventType::MAINUI_FUBEN_INFOR, FubenPanel::Folded);
    client.tap("MainUIHeadLayer/fubenInfoBtn");
    EXPECT_EQ(said, FubenPanel::Unfold);
    EXPECT_FALSE(isShown(client, "fubenInfoBtn"));
}

TEST(Hud, RowsFoldIntoAFewAndButtonsThatStayAreKept) {
    Player client{level(80)};
    MainUIActivityView& rows = *hud().activityView;
    Ref<UIButton> shop = rows.getBtnByKey("shop");
    ASSERT_TRUE(shop);
    client.receive(m_icon_list_toc{.icon_list = {13, 18}});
    EXPECT_TRUE(shop) << "it was there before";
    EXPECT_TRUE(isShown(client, "smallMapBtn"));

    client.tap("MainUIView/foldArrow");
    client.seconds(0.5);
    EXPECT_FALSE(isShown(client, "smallMapBtn"));
    EXPECT_FALSE(rows.getBtnByKey("shop"));
    EXPECT_TRUE(rows.getBtnByKey("boss"));
    EXPECT_TRUE(rows.getBtnByKey("dailyrecharge"));

    client.tap("MainUIView/foldArrow");
    client.seconds(0.5);
    EXPECT_EQ(rows.getBtnByKey("shop"), shop.get());
    EXPECT_TRUE(isShown(client, "smallMapBtn"));
}

TEST(Hud, TheMenuTakesThePlaceOfTheSkills) {
    Player client{level(30)};
    EXPECT_FALSE(isShown(client, "achievement"));
    client.tap("MainUIView/menuArrow");
    client.seconds(0.5);
    EXPECT_TRUE(isShown(client, "achievement"));
    EXPECT_FALSE(isShown(client, "centerBtn"));
    EXPECT_EQ(hud().getUIState(), HudState::Menu);
    Dispatcher::dispatchEvent(EventType::MY_FIGHT_BEGINS);
    EXPECT_EQ(hud().getUIState(), HudState::Normal) << "a fighter sees his skills";
    client.tap("MainUIView/menuArrow");
    client.seconds(0.5);

    client.tap("MainUIFuncView/realm");
    EXPECT_NE(client.tree().find("转生系统79开放！"), std::string::npos);
    client.tap("MainUIFuncView/market");
    EXPECT_NE(client.tree().find("市场系统60级开放！"), std::string::npos);

    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Hidden);
    EXPECT_FALSE(isShown(client, "headFrame"));
    EXPECT_TRUE(isShown(client, "chatBtn"));
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
    client.seconds(0.5);
    EXPECT_TRUE(isShown(client, "centerBtn"));
}

TEST(Hud, TheWayOutIsPointedAtUntilHeIsOut) {
    Player client{level(85)};
    const auto enter = [&] {
        GameGlobal().map.mapId = 52102;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.frames(2);
    };
    const auto isPointedAt = [] { return Drive::find("InstanceButtons/guideTip") != nullptr; };
    enter();
    EXPECT_FALSE(isPointedAt());
    SettingModel::getInstance().config.auto_pick7 = true;
    ElementsManager::setMyPlayer({.role_id = DataGlobal().myId, .hp = 10, .max_hp = 10, .pos = {50, 50}});
    client.receive(m_map_sight_toc{.drops = {{.id = 7, .ismoney = true, .tx = 53, .ty = 50}}});
    Dispatcher::dispatchEvent(EventType::SHOW_GUIDE_TIP_LEAVE);
    EXPECT_FALSE(isPointedAt()) << "something still lies there";
    client.receive(m_map_quit_toc{.drops = {7}});
    EXPECT_TRUE(isPointedAt());
    for (const HudState state : {HudState::Hidden, HudState::Normal})  // somebody has spoken
        Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, state);
    client.frames(2);
    EXPECT_TRUE(isPointedAt());
    enter();
    EXPECT_FALSE(isPointedAt()) << "the next visit begins anew";
}

TEST(Hud, WhatAStoryHidesComesBack) {
    Player client{level(30)};
    const auto go = [&](int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.frames();
    };
    go(100004);
    EXPECT_FALSE(isShown(client, "vipBtn"));
    EXPECT_FALSE(isShown(client, "chatBtn"));
    client.tap("MainUIView/menuArrow");
    EXPECT_EQ(hud().getUIState(), HudState::Normal) << "no menu in a story";
    go(kCity);
    EXPECT_TRUE(isShown(client, "vipBtn"));
    EXPECT_TRUE(isShown(client, "chatBtn"));
    client.tap("MainUIView/menuArrow");
    EXPECT_EQ(hud().getUIState(), HudState::Menu);
    go(51002);
    EXPECT_EQ(hud().getUIState(), HudState::Normal) << "in a land with beasts he needs his skills";
}

TEST(Hud, AnInstanceShowsItsMapAlsoToWhoFoldedTheRows) {
    Player client{level(80)};
    Dispatcher::dispatchEvent(EventType::HIDE_MAINUI_ICON, true);
    for (const auto& [map, shown] : {std::pair{kCity, false}, {810016, true}, {kCity, false}}) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.seconds(0.5);
        EXPECT_EQ(isShown(client, "smallMapBtn"), shown) << map;
    }
}

TEST(Hud, OnlyAnInstanceClosesWhatLedThere) {
    Player client{level(80)};
    for (const auto& [map, stays] : {std::pair{51002, true}, {810016, false}}) {
        for (const char* window : {"OPEN_CLOSE_ROLE_VIEW", "OPEN_CLOSE_RANKING_VIEW"}) Dispatcher::openByName(window);
        client.frames();
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
        EXPECT_EQ(PanelManager::hasView(), stays) << map;
    }
}

TEST(Hud, ADotOfAChildIsItsParentsAndRemindsOnce) {
    Player client{level(30)};
    bool improves = false;
    HudEntries::provide("talent", {.notice = [&] { return improves; }});
    const auto reminded = [&] { return isShown(client, "可提升战力"); };
    const auto dots = [&] {
        int count = 0;
        const std::string tree = client.tree("MainUIView");
        for (size_t at = 0; (at = tree.find("redDot", at)) != std::string::npos; ++at) ++count;
        return count;
    };
    const auto isMarked = [&, others = dots()] { return dots() > others; };
    client.seconds(9);
    EXPECT_FALSE(isMarked());
    improves = true;
    HudEntries::noticeChanged("talent");
    client.frames();
    EXPECT_TRUE(isMarked());
    EXPECT_TRUE(reminded());
    client.seconds(11);
    EXPECT_FALSE(reminded());
    HudEntries::noticeChanged("talent");
    EXPECT_FALSE(reminded()) << "it is no news";
    std::string reasons = "10";
    HudEntries::provide("talent", {});
    HudEntries::provide("skill", {.notice = [] { return true; }, .reasons = [&] { return reasons; }});
    HudEntries::noticeChanged("skill");
    client.seconds(11);
    EXPECT_FALSE(reminded());
    reasons = "11";
    HudEntries::noticeChanged("skill");
    client.frames();
    EXPECT_TRUE(reminded()) << "the dot that was there means something else, too";

    for (const bool pays : {true, false}) {
        client.seconds(11);
        HudEntries::provide("achievement", {});
        HudEntries::noticeChanged("achievement");
        HudEntries::provide("achievement", {.notice = [] { return true; }, .pays = [pays] { return pays; }});
        HudEntries::noticeChanged("achievement");
        client.frames();
        EXPECT_EQ(isShown(client, "可领取奖励"), pays);
        EXPECT_EQ(reminded(), !pays) << "the next medal can be had";
    }
}

TEST(Hud, ABossHasFiveBarsOfLife) {
    const struct {
        int64_t hp, most;
        bool layered;
        int number;
        float percent;
    } cases[] = {{85, 100, true, 5, 25},
                 {80, 100, true, 4, 100},
                 {81, 100, true, 5, 5},
                 {20, 100, true, 1, 100},
                 {0, 100, true, 1, 0},
                 {120, 100, true, 5, 100},
                 {40, 100, false, 1, 40},
                 {5, 0, true, 1, 0},
                 {3'000'000'000'000, 5'000'000'000'000, true, 3, 100},
                 {INT64_MAX, INT64_MAX, true, 5, 100}};
    for (const auto& c : cases) {
        const auto layer = MainUIElementHeadView::layerOf(c.hp, c.most, c.layered);
        EXPECT_EQ(layer.number, c.number) << c.hp << " of " << c.most;
        EXPECT_NEAR(layer.percent, c.percent, 0.01) << c.hp << " of " << c.most;
    }
    const std::pair<int64_t, const char*> numbers[] = {
        {9999, "9999"}, {10000, "1万"}, {123456, "12.3万"}, {1234567, "123.4万"}, {2000000, "200万"}};
    for (const auto& [number, text] : numbers) EXPECT_EQ(MainUIElementHeadView::shortNumber(number), text);
}

TEST(Hud, AHurriedThumbUsesOneStone) {
    constexpr int kStone = 20200101;
    Player client{level(49)};
    client.receive(m_goods_inbag_list_toc{.bagid = 1, .goods = {{.id = 7, .typeid_ = kStone, .num = 1, .bagid = 1}}});
    SettingModel::getInstance().setSystemSkillkey(7, kStone);
    Dispatcher::dispatchEvent(EventType::UPDATE_MAIN_UI_SKILL_VIEW);
    const auto tap = [&] { client.tap("MainUISkillView/shortcutbtn7"); };
    tap(), tap();
    EXPECT_EQ(client.allSent<m_item_use_tos>().size(), 1u);
    client.seconds(0.6);
    tap();
    EXPECT_EQ(client.allSent<m_item_use_tos>().size(), 1u) << "this time he means it";
}

TEST(Hud, ASkillThatStaysOnIsRemembered) {
    Player client{level(80, 1)};
    client.receive(m_system_config_toc{.sys_config = {.auto_fight1 = true}});
    client.receive(m_skill_learn_toc{.succ = true, .skill = {.skill_id = 103, .cur_level = 1}});
    for (const bool on : {false, true}) {
        client.allSent<m_system_config_change_tos>();
        Dispatcher::dispatchEvent(EventType::SKILL_OPEN, 103);
        EXPECT_EQ(SkillModel::getInstance().getSkill(103)->opened, on);
        EXPECT_EQ(client.sent<m_system_config_change_tos>().sys_config.auto_fight1, on);
    }
}

TEST(Hud, FeaturesAddToWhatOneCanDoWithAnother) {
    Player client{level(80)};
    bool isMaster = false;
    std::string invited;
    TargetMenu::provide(
        {"邀请加入行会", [&](const Somebody& who) { invited = who.role_name; }, [&] { return isMaster; }});
    const auto pickLast = [&] {
        Node* menu = hud().addChild(TargetMenu::create({.role_id = 5, .role_name = "张三"}));
        for (const auto& child : menu->getChildren())
            if (auto* list = dynamic_cast<TableView*>(child.get())) return list->setItemSelected(list->getCount());
    };
    pickLast();
    EXPECT_EQ(invited, "");
    isMaster = true;
    pickLast();
    EXPECT_EQ(invited, "张三");
}

struct Slots : testing::Test {
    Slots() {
        Dispatcher::addEventListener(scope, EventType::SKILL_START, [this](int skill) { cast.push_back(skill); });
    }
    void learn(int skill) {
        client.receive(m_skill_learn_toc{.succ = true, .skill = {.skill_id = skill, .cur_level = 1}});
    }
    void key(int number, int id) {
        SettingModel::getInstance().setSystemSkillkey(number, id);
        Dispatcher::dispatchEvent(EventType::UPDATE_MAIN_UI_SKILL_VIEW);
    }
    std::vector<int> press(const std::string& slot) {
        client.tap("MainUISkillView/" + slot);
        client.seconds(0.3);
        return std::exchange(cast, {});
    }
    Player client{level(80, 2)};
    std::vector<int> cast;
    Scope scope;
};
using Skills = std::vector<int>;

TEST_F(Slots, OnlyWhatASlotHoldsIsCast) {
    EXPECT_EQ(press("centerBtn"), Skills{201});
    key(1, 202);
    EXPECT_EQ(press("shortcutbtn1"), Skills{}) << "not learned";
    EXPECT_NE(client.tree().find("尚未学习"), std::string::npos);
    learn(202);
    EXPECT_EQ(press("shortcutbtn1"), Skills{202});
    key(1, 0);
    EXPECT_EQ(press("shortcutbtn1"), Skills{}) << "emptied";
}

TEST_F(Slots, ACoolDownFollowsItsSkill) {
    for (const int skill : {202, 203}) learn(skill);
    key(1, 202), key(2, 0);
    hud().skillView->updateSkillCD({.sid = 202, .totalTime = 5000, .hasGoTime = 1000});
    EXPECT_EQ(press("shortcutbtn1"), Skills{});
    key(1, 203), key(2, 202);
    EXPECT_EQ(press("shortcutbtn1"), Skills{203});
    EXPECT_EQ(press("shortcutbtn2"), Skills{}) << "it moved along";
    client.seconds(4);
    EXPECT_EQ(press("shortcutbtn2"), Skills{202});
}

TEST_F(Slots, WhatAFlameTaughtWaitsForRage) {
    constexpr int kFlame = 1008, kStronger = 1009, kOfHisClass = 203;
    const auto has = [&] { return client.tree("MainUISkillView").find("xfireBtn") != std::string::npos; };
    learn(kOfHisClass);
    EXPECT_FALSE(has());
    learn(kFlame), learn(kStronger);
    ASSERT_TRUE(has());
    EXPECT_EQ(press("xfireBtn"), Skills{kStronger});
    EXPECT_NE(client.tree().find("怒气不足"), std::string::npos);
    p_role_fight full = myRole().fight;
    full.nuqi = 100;
    client.receive(m_role2_fight_reload_toc{.role_fight = full});
    client.seconds(5);
    press("xfireBtn");
    EXPECT_EQ(client.tree().find("怒气不足"), std::string::npos);
}

TEST(Hud, ACoolDownFromBeforeTheLoginIsSeen) {
    TestClient client;
    CoolingManager::startCooling(203, 5000, 3500, true);
    client.seconds(0.5);
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    client.frames();
    EXPECT_TRUE(hud().skillView->isCooling(203));
    client.seconds(1.1);
    EXPECT_FALSE(hud().skillView->isCooling(203));
}

TEST(Hud, ADayBeginsAlsoForWhoCameJustBeforeIt) {
    Player client{level(49)};
    int days = 0;
    Dispatcher::addEventListener(client.scope, EventType::NEW_DAY, [&] { ++days; });
    client.receive(m_system_heartbeat_toc{.server_time = GameGlobal().serverTime + 86400});
    client.seconds(11);
    EXPECT_EQ(days, 1);
}

TEST(Hud, ACountdownFollowsTheServersClock) {
    Player client{level(80)};
    int64_t end = GameGlobal().serverTime + 3600;
    HudEntries::provide("shop", {.endTime = [&] { return end; }});
    client.seconds(1);
    EXPECT_TRUE(isShown(client, "00:59:") || isShown(client, "01:00:00"));
    end -= 3000;  // the client slept
    client.seconds(1);
    EXPECT_TRUE(isShown(client, "00:09:") || isShown(client, "00:10:00"));
    end = 0;
    client.seconds(1);
    EXPECT_FALSE(isShown(client, "countDown"));
}

TEST(Hud, AButtonComesAndGoesWithItsFeature) {
    Player client{level(49)};
    bool isOpen = false;
    HudEntries::provide("shop", {.isOpen = [&] { return isOpen; }});
    for (const bool now : {false, true, false}) {
        isOpen = now;
        HudEntries::noticeChanged("shop");
        client.frames();
        EXPECT_EQ(isShown(client, "shop UIButton"), now);
    }
}

TEST(Hud, WhoHasSeenOneOfferToRechargeIsNotCalledToTheNext) {
    Player client{level(49)};
    Scope scope;
    std::string open;
    for (const char* window : {"OPEN_CLOSE_FIRST_RECHARGE_VIEW", "OPEN_CLOSE_ER_RECHARGE_VIEW"})
        Dispatcher::addEventListener(scope, Event<OpenClose>{window}, [] {});
    for (const char* offer : {"firstrecharge", "secondrecharge"})
        HudEntries::provide(offer, {.isOpen = [&open, offer] { return open == offer; }});
    const auto calls = [&](const char* offer) {
        open = offer;
        HudEntries::noticeChanged(offer);
        client.frames();
        const Node* button = Drive::find("MainUIHeadLayer/offerBtn");
        EXPECT_TRUE(button);
        return button && button->getChildByName("shop_roll");
    };
    EXPECT_TRUE(calls("firstrecharge"));
    client.tap("MainUIHeadLayer/offerBtn");
    EXPECT_FALSE(calls("secondrecharge"));
}

TEST(Hud, OnlyWhoPractisesHearsThatItBeginsAndEnds) {
    Player client{level(49)};
    bool practises = false;
    HudEntries::provide("afxiulian", {.isOpen = [&] { return practises; }});
    Dispatcher::dispatchEvent(EventType::NOTIFY_SAFE_AREA, false);  // out of the city in which he began
    for (const auto& [safe, does, heard] : {std::tuple{true, true, "挂机修练开启"},
                                            {false, false, "挂机修练停止"},
                                            {true, false, ""},
                                            {false, false, ""}}) {
        client.seconds(6);  // the last word is gone
        practises = does;
        Dispatcher::dispatchEvent(EventType::NOTIFY_SAFE_AREA, safe);
        client.seconds(0.5);
        const std::string screen = client.tree();
        EXPECT_EQ(screen.find("挂机修练") != std::string::npos, *heard != 0) << safe << heard;
        EXPECT_NE(screen.find(heard), std::string::npos) << safe << heard;
    }
}

struct Buffs : testing::Test {
    void have(std::vector<p_buff> buffs) {
        MainUIModel::getInstance().updateActorBuffs(buffs);
        client.frames();
    }
    /// The icons of the strip, from the left.
    int icons() {
        const std::string tree = client.tree("buffs");
        int n = 0;
        for (size_t at = 0; (at = tree.find("UIButton", at)) != tree.npos; ++at) ++n;
        return n;
    }
    Player client{level(80)};
};

TEST_F(Buffs, AreLaidOutAnewWithEveryChange) {
    have({{.buff_id = 1001, .buff_type = 20}, {.buff_id = 6014, .buff_type = 100}, {.buff_id = 424242}});
    EXPECT_EQ(icons(), 2) << "what the table lacks has no picture";
    client.receive(m_role2_world_lv_info_toc{.is_actived = true});
    EXPECT_EQ(icons(), 3);
    EXPECT_TRUE(Pictures::exists(buffPicture(MainUIModel::kWorldLevel)));
    have({{.buff_id = 1001, .buff_type = 20}});
    EXPECT_EQ(icons(), 2) << "the world level stays";
    client.receive(m_role2_world_lv_info_toc{});
    EXPECT_EQ(icons(), 1);
}

TEST_F(Buffs, AnotherRoleHasNotTakenTheDrug) {
    for (const int times : {2, 0}) {
        client.receive(m_upgrade_drug_info_toc{.info = {{271, times}}});
        client.frames();
        EXPECT_EQ(icons(), times > 0);
    }
}

TEST_F(Buffs, AnIconStaysWhileItsValuesChangeAndItsTipGoesWithIt) {
    have({{.buff_id = 1001, .buff_type = 20, .buff_value = 5}, {.buff_id = 6014, .buff_type = 100}});
    const Ref<> icon = Drive::find("buffs/UIButton");
    client.tap("buffs/UIButton");
    const auto isOpen = [&] { return client.tree().find("BuffTip") != std::string::npos; };
    EXPECT_TRUE(isOpen());
    have({{.buff_id = 1001, .buff_type = 20, .buff_value = 4}, {.buff_id = 6014, .buff_type = 100}});
    EXPECT_TRUE(icon);
    have({});
    client.seconds(0.6);
    EXPECT_FALSE(isOpen());
}

TEST_F(Buffs, ATipCutsNoButton) {
    have({{.buff_id = 1001, .buff_type = 20}});
    client.tap("buffs/UIButton");
    const Node* tip = Drive::find("BuffTip");
    ASSERT_TRUE(tip);
    const Rect box = tip->toScreen().box(tip->getBox());
    const auto& parts = PlateCrowd::shownParts();
    EXPECT_GT(parts.size(), 5u);
    EXPECT_TRUE(std::ranges::none_of(parts, [&](const Rect& part) { return part.intersects(box); }));
}

TEST_F(Buffs, ATipGoesWhenItsTimeIsUpAndStaysWhereThereIsNone) {
    for (const auto& [left, stays] : {std::pair{-60, true}, {3, false}}) {
        have({{.buff_id = 1001, .buff_type = 20, .end_time = GameGlobal().serverTime + left}});
        client.tap("buffs/UIButton");
        client.seconds(5);
        EXPECT_EQ(client.tree().find("BuffTip") != std::string::npos, stays) << left;
    }
}

TEST_F(Buffs, TheEndOfATruceOffersAnother) {
    const p_buff truce{.buff_id = 142000, .buff_type = 293, .end_time = GameGlobal().serverTime + 2};
    const auto offered = [&] { return client.tree().find("免战时间已到期") != std::string::npos; };
    GameGlobal().map.mapId = 51002;
    have({truce});
    have({});
    EXPECT_FALSE(offered()) << "it was ended before its time";
    have({truce});
    client.seconds(3);
    have({});
    EXPECT_TRUE(offered());
    client.tap("AlertView/确 定");
    client.seconds(0.5);
    EXPECT_NE(client.tree("GoodsBuyView").find("免战牌"), std::string::npos) << "he has none: one tap buys it";
}

TEST(Pushes, StandInTheirOrderAndTheCallToWarFliesIn) {
    constexpr int kWilds = 51002, kDuel = 300004, kAbroad = 300006;
    Player client{level(80)};
    const auto icon = [](PushType type) {
        return dynamic_cast<UIButton*>(Drive::find("MainUIPushView/push" + std::to_string(int(type))));
    };
    const auto goTo = [&](int map) {
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    };
    goTo(kWilds);
    MainUIPushView::removePush(PushType::BagFull);
    for (const PushType type : {PushType::NoMedicine, PushType::Letter, PushType::GodWar})
        MainUIPushView::addPush(type, {});
    const UIButton* war = icon(PushType::GodWar);
    ASSERT_TRUE(war);
    const float third = war->getParent()->getPosition().x;
    MainUIPushView::removePush(PushType::Letter);
    EXPECT_EQ(third - war->getParent()->getPosition().x, 60) << "the row closes up";
    client.seconds(2);
    EXPECT_TRUE(war->isShown()) << "it waits for him to come home";

    goTo(kCity);
    EXPECT_FALSE(war->isShown());
    client.seconds(2);
    EXPECT_TRUE(Drive::find("pushFlight"));
    client.seconds(1.5);
    EXPECT_FALSE(Drive::find("pushFlight"));
    EXPECT_TRUE(war->isShown());
    goTo(kWilds), goTo(kCity);
    EXPECT_TRUE(war->isShown()) << "once is enough";

    goTo(kDuel);
    EXPECT_FALSE(icon(PushType::NoMedicine));
    goTo(kAbroad);
    EXPECT_FALSE(icon(PushType::NoMedicine));
    goTo(kWilds);
    EXPECT_TRUE(icon(PushType::NoMedicine));
    MainUIPushView::removePush(PushType::GodWar);
    goTo(kCity);
    EXPECT_FALSE(icon(PushType::GodWar)) << "a call that ended abroad flies in no more";
}

TEST(Pushes, RingForNewsAndOnceForAllThatComeTogether) {
    Player client{level(80)};
    const auto rings = [](std::initializer_list<PushType> news) {
        Audio::takePlayed();
        for (const PushType type : news) MainUIPushView::removePush(type), MainUIPushView::addPush(type, {});
        return std::ranges::count(Audio::takePlayed(), "sounds/s_newMessage.mp3");
    };
    EXPECT_EQ(rings({PushType::Letter, PushType::BagFull}), 0) << "they waited for him";
    client.seconds(11);
    EXPECT_EQ(rings({PushType::Letter, PushType::GodWar, PushType::BagFull}), 1);
    client.seconds(2);
    EXPECT_EQ(rings({PushType::TeamCall}), 1);
}

TEST(Pushes, TakeTurnsOnASmallPhone) {
    constexpr PushType kAll[] = {PushType::Letter,     PushType::GodWar,   PushType::GiftOffer, PushType::BagFull,
                                 PushType::NoMedicine, PushType::TeamCall, PushType::FamilyCall};
    Player client{level(49)};
    GameGlobal().map.mapId = 51002;  // in the city the call to war would fly in
    const auto shown = [](PushType type) {
        const Node* icon = Drive::find("MainUIPushView/push" + std::to_string(int(type)));
        return icon && icon->isShown();
    };
    for (const PushType type : kAll) {
        MainUIPushView::removePush(type);
        MainUIPushView::addPush(type, {});
        EXPECT_TRUE(shown(type)) << "news are seen: " << int(type);
    }
    EXPECT_FALSE(shown(PushType::Letter));
    std::set<PushType> seen;
    for (int turn = 0; turn < 2; ++turn) {
        client.tap("MainUIPushView/pushMore");
        int together = 0;
        for (const PushType type : kAll)
            if (shown(type)) seen.insert(type), ++together;
        EXPECT_LE(together, 4);
    }
    EXPECT_EQ(seen.size(), std::size(kAll)) << "each can be reached";
    for (const PushType type : {PushType::NoMedicine, PushType::TeamCall}) MainUIPushView::removePush(type);
    for (const PushType type : {PushType::Letter, PushType::FamilyCall})
        EXPECT_TRUE(shown(type)) << "few need no turns";
    EXPECT_FALSE(Drive::find("MainUIPushView/pushMore"));
}

TEST(Hud, SomeMapsFightByThemselves) {
    constexpr int kField = 51002, kTemple = 520001, kMaterials = 640001, kHall = 510001;
    Player client{level(80)};
    const auto arrive = [&](int map) {
        BattleModule::setAutoFight(false);
        GameGlobal().map.mapId = map;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
        client.frames();
        return BattleModule::isAutoFight();
    };
    EXPECT_TRUE(arrive(kTemple));
    EXPECT_TRUE(arrive(kMaterials));
    EXPECT_FALSE(arrive(kField));
    client.seconds(4);
    EXPECT_FALSE(BattleModule::isAutoFight());
    EXPECT_FALSE(arrive(kHall)) << "it is announced";
    client.seconds(4);
    EXPECT_TRUE(BattleModule::isAutoFight());
    arrive(kHall), arrive(kHall);
    client.seconds(4);
    EXPECT_FALSE(BattleModule::isAutoFight()) << "he hurries on";
}

TEST(PkMode, IsTheServersToChange) {
    Player client{level(80)};
    client.tap("MainUIHeadLayer/pkModeImg");
    client.seconds(0.5);
    client.tap("PkModeMenu/和平：不能攻击其他玩家");
    EXPECT_TRUE(client.allSent<m_role2_pkmodemodify_tos>().empty()) << "it is on already";
    client.tap("PkModeMenu/全体：对所有目标进行攻击会造成伤害");
    EXPECT_EQ(client.sent<m_role2_pkmodemodify_tos>().pk_mode, 1);
    client.receive(m_role2_pkmodemodify_toc{.succ = false, .reason = "不行", .pk_mode = 1});
    EXPECT_EQ(myRole().base.pk_mode, 0);
    client.receive(m_role2_pkmodemodify_toc{.succ = true, .pk_mode = 1});
    EXPECT_EQ(myRole().base.pk_mode, 1);

    client.seconds(0.5);
    client.tap("MainUIHeadLayer/pkModeImg");
    client.seconds(0.5);
    EXPECT_NE(client.tree("PkModeMenu"), "");
    client.play("press MainUIHeadLayer/pkModeImg 0.6");
    client.seconds(0.5);
    EXPECT_EQ(client.tree("PkModeMenu"), "") << "a slow finger closes it, too";
    client.tap("MainUIHeadLayer/pkModeImg");
    client.seconds(0.5);
    client.open("BagView");
    EXPECT_EQ(client.tree("PkModeMenu"), "") << "it would lie under the window";
    PanelManager::clearView();
    client.tap("MainUIHeadLayer/pkModeImg");
    client.seconds(0.5);
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Hidden);
    client.seconds(0.5);
    EXPECT_EQ(client.tree("PkModeMenu"), "") << "it goes with its panel";
}

}  // namespace
