// The role's windows, with a well-dressed hero.
#include "gameconfig/jinjie_skill.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/common/PowerPlinth.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/EquipsInBagView.h"
#include "gamecore/modules/role/RoleAttrView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RolePeiYangSelectNumView.h"
#include "gamecore/modules/role/RoleSlotPage.h"
#include "gamecore/modules/role/SoulTraining.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/ViewRegistry.h"

namespace {

constexpr int kWorn[][2] = {{103, 1030010}, {104, 1040013}, {105, 1050007}, {106, 1060013},
                            {107, 1070010}, {108, 1080004}, {109, 1090013}};

m_role2_getroleattr_toc sampleHero(int sex, int category) {
    m_role2_getroleattr_toc hero;
    hero.role_base = {.role_id = 77, .role_name = "慕容剑心无极", .sex = sex, .family_name = "天下第一大行会"};
    hero.role_info = {.level = 128, .category = category, .grade = 9, .skin = getClassLook(category, 14).skin};
    hero.role_fight = {.hp = 812345, .max_hp = 1023456, .mp = 56000, .max_mp = 65800, .combat_power = 12345678};
    hero.role_fight.max_attack = hero.role_fight.max_magic = 128888;
    hero.role_fight.defence = 45678, hero.role_fight.magic_defence = 43210, hero.role_fight.crit = 12888;
    hero.role_fight.tough = 9888, hero.role_fight.crit_damage = 100500;
    hero.role_fight.amplify = 3500, hero.role_fight.immune = 2800;
    const auto wear = [&](int slot, int typeId) {
        hero.equips.push_back({.id = slot, .typeid_ = typeId, .num = 1, .loadposition = slot, .type = slot});
        hero.equips.back().current_endurance = 100;
    };
    wear(101, hero.role_info.skin.weapon);
    wear(102, hero.role_info.skin.clothes);
    for (const auto& [slot, typeId] : kWorn) wear(slot, typeId);
    return hero;
}

void dressHero() {
    const auto hero = sampleHero(1, 1);
    myRole().base = hero.role_base, myRole().attr = hero.role_info, myRole().fight = hero.role_fight;
    for (const p_goods& worn : hero.equips) myRole().loadEquip(worn);
}

}  // namespace

SHOW_VIEW(RolePanel) {
    dressHero();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_VIEW, kOpen);
}
/// Slots that no page of the window leads to.
static void showSlots(std::span<const int> positions) {
    dressHero();
    auto window = make<BasePanel>(BasePanel::Options{.title = "#role/title.png"});
    const Rect inner = window->getInner();
    window->addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    constexpr Size kStage{548, 460};  // around the slots
    constexpr Vec2 kMiddle{270, 220};
    constexpr float kGap = 3, kPlinth = 62;
    auto* page = window->addChild(make<RoleSlotPage>(positions, ShownRole()),
                                  Vec2{inner.x + kGap + kStage.width / 2 - kMiddle.x, inner.center().y - kMiddle.y});
    auto* hero = page->addChild(make<HeroStage>(kStage, 0.95f, Vec2{138, -44}), kMiddle, -1);
    hero->show(myRole().base.sex, myRole().attr.skin);
    // the attributes and the power below them are as high as the stage
    const Vec2 right{kMiddle.x + (kStage.width + RoleAttrView::kSize.width) / 2 + kGap, kMiddle.y};
    page->addChild(make<RoleAttrView>(ShownRole()), right + Vec2{0, (kStage.height - RoleAttrView::kSize.height) / 2})
        ->setAnchorPoint({0.5f, 0.5f});
    auto* power = page->addChild(make<PowerPlinth>(ui::newSpr("#role/power.png")),
                                 right - Vec2{0, (kStage.height - kPlinth) / 2});
    power->setScale(0.8f);
    power->show(myRole().fight.combat_power);
    PanelManager::push(std::move(window));
}
SHOW_VIEW(RoleEquipView2) { showSlots(RoleSlotPage::kAccessories); }
SHOW_VIEW(RoleEquipView3) { showSlots(RoleSlotPage::kGems); }
SHOW_VIEW(EquipsInBagView) {
    dressHero();
    BagModel::getInstance().setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 30}});
    int place = 0;
    for (const int type :
         {1011012, 1021014, 1030013, 1040013, 1050013, 1060013, 1070013, 1080013, 1090013, 1100013, 1880001})
        BagModel::getInstance().addGoods(
            {.id = ++place, .typeid_ = type, .num = 1, .bagid = BagModel::kBag, .position = place}, {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_VIEW, kOpen);
    PanelManager::push(make<EquipsInBagView>());
}
SHOW_VIEW(RolePanelOfAnother) {  // the city is hers, and she has the largest wings
    WarOfCityModel::getInstance().siege_info = {.king_id = 77};
    auto lady = std::make_shared<m_role2_getroleattr_toc>(sampleHero(2, 2));
    lady->role_info.skin.fashion_wing = 1230010;
    Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.other = lady});
}
SHOW_VIEW(RolePanelOfNewcomer) {
    auto hero = std::make_shared<m_role2_getroleattr_toc>();
    hero->role_base = {.role_id = 78, .role_name = "林冲", .sex = 1};
    hero->role_info = {.level = 3, .category = 3, .skin = {.clothes = 1023001}};
    hero->role_fight = {.hp = 120, .max_hp = 120, .mp = 30, .max_mp = 30, .combat_power = 216};
    Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.other = hero});
}
SHOW_VIEW(RoleStrongerViewOfAnother) {
    auto hero = std::make_shared<m_role2_getroleattr_toc>(sampleHero(2, 2));
    hero->equips.push_back({.id = RoleModel::ZUOQILOADPOSITION, .level = 9});
    hero->equips.push_back({.id = RoleModel::CHIBANGLOADPOSITION, .level = 12});
    hero->jinjie_skills = {{2, 1}, {2, 2}};
    Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.index = 1, .other = hero});
}
SHOW_VIEW(AdvancedAttrView) {
    myRole().loadEquip({.id = 101,
                        .typeid_ = 1011005,
                        .loadposition = 101,
                        .alchemist_prop_list = {{.key = 16, .value = 1250}, {.key = 19, .value = 300}},
                        .moyin_attr_list = {{.skill_id = 100101, .value = 1000}}});
    Dispatcher::dispatchEvent(EventType::REQUEST_ADVANCEDATTR_VIEW, AdvancedAttrWindow{kOpen});
}

/// A mount of the fifth order that may go on, and wings.
static void openSystems() {
    dressHero();
    myRole().attr.silver_bind = 95'000'000;
    myRole().updateEquipUpgradeInfos(
        {{RoleModel::ZUOQILOADPOSITION, 5, 15900}, {RoleModel::CHIBANGLOADPOSITION, 3, 0}});
    myRole().setJinJieSKillInfo({{1, 1}});
}
SHOW_VIEW(RoleStrongerView) {
    openSystems();
    Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.loadPositions = RoleModel::ZUOQILOADPOSITION});
}
/// All nine tabs, of a hero who has come far and can wake one skill more.
static void openEverything(int first) {
    openSystems();
    std::vector<p_equip_upgrade> all;
    for (const auto& system : RoleModel::kSystems) all.push_back({system.position, 12, 0});
    std::vector<p_jinjie_skill> skills;
    for (int type = 1; type <= 7; ++type)
        for (int id = 1; id <= 3; ++id) skills.push_back({type, id});
    myRole().setJinJieSKillInfo(skills);
    myRole().updateEquipUpgradeInfos(all);
    myRole().isOpenPeiYangSys = true;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_VIEW, OpenClose{.index = first});
}
SHOW_VIEW(RolePanelWithAllTabs) { openEverything(2); }
SHOW_VIEW(RolePeiYangView) {
    BagModel::getInstance().setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 30}});
    BagModel::getInstance().addGoods(
        {.id = 1, .typeid_ = SoulTraining::kMaterial, .num = 36, .bagid = BagModel::kBag, .position = 1},
        {.quiet = true});
    myRole().peiYangData = {.gj = 128, .fy = -12, .hp = 1020, .cur_gj = 80000, .cur_mf = 54612, .cur_hp = 312000};
    openEverything(1);
}
SHOW_VIEW(RolePeiYangSelectNumView) {
    openEverything(1);
    PanelManager::push(make<RolePeiYangSelectNumView>(1, [](int) {}));
}
SHOW_VIEW(HeavenGiftTip) {
    openEverything(7);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ADVANCED_SYS_SKILL_TIP_VIEW,
                              SystemSkillWindow{kOpen, nullptr, 15, RoleModel::CHIBANGLOADPOSITION});
}
SHOW_VIEW(RoleStrongerUpgradeView) {
    openSystems();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW,
                              AdvanceWindow{kOpen, RoleModel::ZUOQILOADPOSITION});
}
SHOW_VIEW(RoleStrongerUpgradeViewOnTheWay) {
    openSystems();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW,
                              AdvanceWindow{kOpen, RoleModel::CHIBANGLOADPOSITION});
}
SHOW_VIEW(AdvancedSysSkillTipView) {
    openSystems();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_VIEW, kOpen);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ADVANCED_SYS_SKILL_TIP_VIEW,
                              SystemSkillWindow{kOpen, gameconfig::jinjie_skill[5], 5});
}
SHOW_VIEW(AdvancedSysSkillActiviteView) {
    openSystems();
    PlayerFacts::getInstance().silver_bind = 95'000'000;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_VIEW, kOpen);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ADVANCED_SYS_SKILL_ACTIVITE_VIEW,
                              SystemSkillWindow{kOpen, gameconfig::jinjie_skill[2], 6});
}
