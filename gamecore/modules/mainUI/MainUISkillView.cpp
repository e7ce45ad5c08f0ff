/*
 * Binds eight slots to the skills and things chosen in the settings and turns presses into events;
 * the skills and goods themselves are handled by whoever listens. Changes of settings or skills
 * run through wanted, which decides what a slot holds, and updateSkillButtonIcon, which redraws it
 * if that differs from bound_. Cooldowns arrive separately and are kept in sweeps_ by id, so a
 * slot bound later picks up one that is already running. The rage skill has a button of its own,
 * made once the skill is known. Changes of map can start automatic fighting and hide the things.
 */
#include "gamecore/modules/mainUI/MainUISkillView.h"

#include "engine/app/Clock.h"
#include "gameconfig/cdType.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/skillVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoolingManager.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/godOfWar/GodOfWarButton.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingController.h"
#include "gamecore/modules/setting/SettingEvents.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kMedicine = 24000101, kMedicinePack = 20500101, kRandomStone = 20200101, kTransferStone = 23900001;
constexpr int kFirstThing = 6;  // slots from here on hold things
constexpr int kMostShown = 99;
constexpr int kCountdown = 3;
constexpr int kFirstTemple = 520001, kLastTemple = 520212;

std::string pictureOf(int id, bool isThing) {
    // Skill 5 gives icon/skill/21105.png; a thing's id stands without the prefix.
    return "icon/skill/" + std::string(isThing ? "" : "2110") + std::to_string(id) + ".png";
}
BagModel& bag() { return BagModel::getInstance(); }

}  // namespace

MainUISkillView::MainUISkillView() : Node(Size{338, 276}) {
    setName("MainUISkillView");
    Layout layout("MainUISkillView");
    for (int i = 0; i < 8; ++i) {
        // Places in the layout count from 1: slot 0 goes to shortcutbtn1.
        slots_[i] = layout.add(this, make<SkillSlot>(SkillSlot::Size::Small), "shortcutbtn" + std::to_string(i + 1));
        // Just the index is captured; what the slot holds is looked up at the press, so a new
        // binding needs no new callback.
        slots_[i]->onPress = [this, i] { press(i); };
    }
    const int basic = SkillModule::getBasicAttack();
    center_ = layout.add(this, make<SkillSlot>(SkillSlot::Size::Large), "centerBtn");
    center_->show(pictureOf(basic, false));
    center_->onPress = [] { Dispatcher::dispatchEvent(EventType::SKILL_START, SkillModule::getBasicAttack()); };

    const auto button = [&](const char* picture, const char* place, std::function<void()> fn) {
        UIButton* made = layout.add(this, ui::newCustomButton({picture}), place, {0.5f, 0.5f});
        made->onClick(std::move(fn));
        return made;
    };
    button("#mainui/mainui_tab.png", "selButton", [] { ElementsManager::getOneTargetBySel(); });
    stronger_ = button("#mainui/mainui_xinshouzhinan.png", "bagBtn", [] {
        if (!Dispatcher::openByName("OPEN_CLOSE_NEWER_GUIDE_VIEW")) NotifyOnScreen::add("系统尚未开放");
    });
    auto_ = button("#mainui/mainui_guaji.png", "guajiBtn", [] {
        Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, std::nullopt);
        // Asked after the event, so the check below sees the state the tap led to. The notice
        // appears, and the fighting ends again, only if it is on in a safe place with nothing to
        // attack or collect.
        const bool isIdle = SceneModule::isSafe() && !ElementsManager::getOneTargetToAttackByAutoFight().element &&
                            !ElementsManager::getOneTargetAutoCollect();
        if (!isIdle || !BattleModule::isAutoFight()) return;
        NotifyOnScreen::add("安全区内没有敌人，请前往野外挂机");
        BattleModule::setAutoFight(false);
    });
    // Runs before the companion's button is added, which is therefore not among these; the rage
    // button, made later, does the same for itself.
    for (auto& part : getChildren()) PlateCrowd::keepOff(*part);
    layout.add(this, make<GodOfWarButton>(), "godOfWarSpr");
}

Vec2 MainUISkillView::getCompanionPlace() const { return toScreen()(Layout("MainUISkillView").at("godOfWarSpr")); }

void MainUISkillView::onEnter() {
    const auto on = [this](const auto& event, auto fn) { Dispatcher::addEventListener(scope, event, fn); };
    // The glow comes last because it reads the bindings that the icons have just updated.
    const auto refresh = [this] {
        for (int i = 0; i < 8; ++i) updateSkillButtonIcon(i);
        updateGlow();
    };
    on(EventType::SYSTEM_CONFIG_CHANGE, refresh);
    on(EventType::UPDATE_MAIN_UI_SKILL_VIEW, refresh);
    on(EventType::CLEAR_SKILL_SHORT_CUT, refresh);
    SettingModel::getInstance().registerModelChanged(scope, &SettingModel::config, refresh);
    on(EventType::SKILL_OPEN, [this](int skill) {
        const auto* learned = SkillModel::getInstance().getSkill(skill);
        // Skills that are not learned or cannot be switched are left alone here.
        if (!learned || !SkillModel::isToggle(skill)) return;
        SkillModel::getInstance().setOpened(skill, !learned->opened);
        SettingController::keepSkillSwitch(skill, learned->opened);
        updateGlow();
    });
    bag().goodsByBagPosition.connect(scope, [this] { updateThings(); });
    on(EventType::USED_ITEM_SERVER_TIME, [this](int type) {
        // The item's row names its cooldown rule, whose cd is in milliseconds: 5000 gives 5
        // seconds, all of them still left. Items without a rule show no sweep.
        const auto* item = gameconfig::itemVO[type];
        const auto* rule = item ? gameconfig::cdType[item->useCD] : nullptr;
        if (rule) cool(type, rule->cd / 1000., rule->cd / 1000.);
    });
    on(EventType::AUTO_FIGHT_CHANGED, [this] { showAutoFight(); });
    on(EventType::SHOW_GUAJI_BUTTON, [this](bool shown) { auto_->setVisibleEnable(shown); });
    on(EventType::CHANGED_MAP, [this] {
        startByMap();
        // The button may have been hidden by SHOW_GUAJI_BUTTON; arriving in the city brings it
        // back.
        if (GameGlobal().map.mapId == kCity) auto_->setVisibleEnable(true);
        setKuaFuMap();
    });
    const auto showFlame = [this] {
        CreateXFireSkillButton();
        updateNuqi(myRole().fight.nuqi);
    };
    on(EventType::HAS_YIHUO_SKILL, showFlame);
    if (SkillModule::hasLearnedYiHuoSkill()) showFlame();  // it may have been told before there was a screen
    myRole().registerModelChanged(scope, &RoleModel::fight, [this] { updateNuqi(myRole().fight.nuqi); });
    // The listeners report only later changes, so the present state is drawn once by hand.
    refresh();
    showAutoFight();
    setKuaFuMap();
}

void MainUISkillView::CreateXFireSkillButton() {
    // May be called again whenever the skill is announced. The new button has no picture and does
    // nothing until updateNuqi gives it a skill.
    if (flame_) return;
    flame_ = Layout("MainUISkillView").add(this, make<SkillSlot>(SkillSlot::Size::Small), "xfireBtn");
    flame_->onPress = [this] {
        if (flameSkill_) Dispatcher::dispatchEvent(EventType::SKILL_START, flameSkill_);
    };
    PlateCrowd::keepOff(*flame_);
}

void MainUISkillView::updateNuqi(int rage) {
    constexpr int kPictures = 1007;  // the first one is that of the skill after it
    if (!flame_) return;
    // The new skill is stored and compared with the old one in a single step; picture and sweep
    // are set again only when they differ, though rage changes far more often.
    if (const int skill = SkillModule::getYiHuoSkill(); std::exchange(flameSkill_, skill) != skill) {
        // Skill 1008 gives 1008 - 1007 = 1 and so icon/skill/3120001.png.
        flame_->show(skill ? "icon/skill/312000" + std::to_string(skill - kPictures) + ".png" : "");
        flame_->setVisible(skill);
        // A cooldown that began before the button held this skill goes on here.
        flame_->setSweep(sweeps_[skill]);
    }
    const auto* row = gameconfig::skillVO[flameSkill_];
    // Skill 0 or one without a row stays grey whatever the rage.
    flame_->setAvailable(row && rage >= row->nuqi);
}

MainUISkillView::Bound MainUISkillView::wanted(int slot) const {
    // The settings count slots from 1.
    const int key = SettingModel::getInstance().getSystemSkillkeyByIndex(slot + 1);
    if (slot >= kFirstThing) return {key, false, key};
    const int standard = SkillModel::getDefaultSkillIdList()[size_t(slot)];
    // While the slot's standard skill is not learned, the slot is locked whatever the settings
    // say. The id is 0 so that it cannot be used, and cooling carries the skill for the picture
    // and for the message on a press.
    if (!SkillModel::hasSkill(standard)) return {0, true, standard};
    return {key, false, key};
}

void MainUISkillView::updateSkillButtonIcon(int slot) {
    const Bound now = wanted(slot);
    // An empty binding is always drawn: it equals the initial value of bound_, so a slot that was
    // never drawn would otherwise be skipped.
    if (now == bound_[slot] && now != Bound{}) return;
    bound_[slot] = now;
    const bool isThing = slot >= kFirstThing;
    const int shown = now.locked ? now.cooling : now.id;
    slots_[slot]->show(shown ? pictureOf(shown, isThing) : "", now.locked);
    // The slot still shows the sweep of what it held before, so it is replaced even if nothing is
    // cooling.
    slots_[slot]->setSweep(sweeps_[now.cooling]);
    if (isThing) updateThings();
}

void MainUISkillView::updateThings() {
    for (int i = kFirstThing; i < 8; ++i) {
        const int type = bound_[i].id;
        if (type == 0) continue;
        // Packs count as medicine: three single ones and two packs show 5, and packs alone keep
        // the slot usable, as press falls back on them.
        const int held =
            bag().getGoodsNumByTypeId(type) + (type == kMedicine ? bag().getGoodsNumByTypeId(kMedicinePack) : 0);
        slots_[i]->setAvailable(held > 0);
        const bool isStone = type == kRandomStone || type == kTransferStone;
        // Stones show their remaining uses instead of their number, though the slot turns grey by
        // the number held. Both stop at 99.
        slots_[i]->setCount(isStone ? std::min(bag().getGoodsRemainTimesByTypeid(type), kMostShown)
                                    : std::min(held, kMostShown));
    }
}

void MainUISkillView::updateGlow() {
    for (int i = 0; i < kFirstThing; ++i) {
        // An empty or locked slot has id 0 and needs the null check to end without a glow.
        const auto* skill = SkillModel::getInstance().getSkill(bound_[i].id);
        slots_[i]->setGlow(skill && SkillModel::isToggle(bound_[i].id) && skill->opened);
    }
}

/// What keeps the lock on a skill's button shut.
static void tellWhenLearned(int skillId) {
    const auto* skill = gameconfig::skillVO[skillId];
    if (!skill) return;
    // Below the needed level the message names that level; from it on, it says that the skill has
    // not been learned yet.
    const bool isYoung = myRole().attr.level < skill->learn_level;
    NotifyOnScreen::add(isYoung ? std::to_string(skill->learn_level) + "级可学习" + std::string(skill->name)
                                : "尚未学习" + std::string(skill->name));
}

void MainUISkillView::press(int slot) {
    const int id = bound_[slot].id;
    // Must come before the test for 0: a locked slot has id 0 too and would stay silent.
    if (bound_[slot].locked) return tellWhenLearned(bound_[slot].cooling);
    if (id == 0) return;
    if (slot < kFirstThing) {
        // An id without a row in the table is ignored.
        if (gameconfig::skillVO[id]) Dispatcher::dispatchEvent(EventType::SKILL_START, id);
        return;
    }
    // a hurried thumb taps twice: the second stone would carry him off again
    constexpr double kHurry = 0.5;
    // Each of the two things has its own clock, slots 6 and 7 using entries 0 and 1. The initial
    // -1 lets a first tap at time 0 pass.
    double& usedAt = usedAt_[slot - kFirstThing];
    if (Clock::seconds() < usedAt + kHurry) return;
    usedAt = Clock::seconds();
    // Single medicines are used up before a pack is opened. The first type with a stack ends the
    // loop, so one press asks for one use; with nothing in the bag no request is sent.
    for (const int type : {id, id == kMedicine ? kMedicinePack : 0}) {
        const auto& stacks = bag().getBagGoodsByTypeid(type);
        if (!stacks.empty()) return Dispatcher::dispatchEvent(EventType::REQUEST_USE_GOODS, stacks.front()->p_goods.id);
    }
}

void MainUISkillView::updateSkillCD(const CoolDown& cd) {
    // Milliseconds become seconds: 8000 in total with 3000 gone leaves 5 of 8.
    cool(cd.sid, double(cd.totalTime - cd.hasGoTime) / 1000, double(cd.totalTime) / 1000);
}

bool MainUISkillView::isCooling(int id) const {
    // Uses find because the map's brackets would add an entry, which a const method cannot do.
    const auto it = sweeps_.find(id);
    return it != sweeps_.end() && it->second.end > Clock::seconds();
}

/// One that runs already goes on, unless it is as good as over or ends sooner than it seemed.
void MainUISkillView::cool(int id, double left, double whole) {
    constexpr double kOver = 0.1;
    SkillSlot::Sweep& sweep = sweeps_[id];
    const double end = Clock::seconds() + left;
    // With the clock at 5 and a sweep ending at 10, a new end of 12 is ignored and one of 8 is
    // taken. If the old one ends at 5.05, the 12 is taken as well. A cooldown with nothing left
    // never cuts a running sweep short.
    if (left <= 0 || (sweep.end > Clock::seconds() + kOver && sweep.end <= end)) return;
    // The length stays above zero even if the whole is given as 0.
    sweep = {end, std::max(whole, 0.001)};
    // Compared with cooling, not id, so locked slots and a skill held twice are reached too. The
    // large button and the rage button have no entry in bound_ and follow separately.
    for (int i = 0; i < 8; ++i)
        if (bound_[i].cooling == id) slots_[i]->setSweep(sweep);
    if (id == SkillModule::getBasicAttack()) center_->setSweep(sweep);
    if (flame_ && id == flameSkill_) flame_->setSweep(sweep);
}

void MainUISkillView::showAutoFight() {
    const bool on = BattleModule::isAutoFight();
    // However the fighting was started, a countdown to it has no more use.
    if (on && countdown_) countdown_->removeSelf();
    auto_->changeBtnImg({on ? "#mainui/mainui_quxiaoguaji.png" : "#mainui/mainui_guaji.png"});
}

/// Some maps are made for automatic fighting: it begins by itself, at once or after a short countdown. Who hurries on
/// through several of them is left alone.
void MainUISkillView::startByMap() {
    // Read before the countdown is removed, since it tells whether he left the last map while it
    // was still running.
    const bool counts = bool(countdown_);
    if (counts) countdown_->removeSelf();
    const int map = GameGlobal().map.mapId;
    const auto* row = gameconfig::mapClientVO[map];
    if (!row || !row->isAutoFight || BattleModule::isAutoFight()) return;
    const auto start = [] { Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, true); };
    // Stands before the test of counts, so these maps start at once even for someone hurrying
    // through.
    if (map >= kFirstTemple && map <= kLastTemple) return start();
    // He moved on before the countdown ended, so this map neither starts nor counts.
    if (counts) return;
    if (DungeonModel::isCailiaoFB(map) || DungeonModel::isPersonalFB(map) || DungeonModel::isJinjieFB(map))
        return start();
    // The tip hangs on the button it speaks of. After three seconds the state is asked anew, as he
    // may have started fighting or set out meanwhile.
    countdown_ =
        auto_->addChild(ui::newGuideTip({.dir = GuideTip::Dir::Left,
                                         .noGesture = true,
                                         .cdTime = kCountdown,
                                         .cdText = "秒后自动挂机",
                                         .cdDone =
                                             [] {
                                                 // who has set out somewhere gets there first
                                                 if (!BattleModule::isAutoFight() && !SkillModule::isTravelling())
                                                     Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, true);
                                             }}),
                        auto_->getBox().center(), 5);
}

void MainUISkillView::setKuaFuMap() {
    const bool own = !GameUtil::isKuaFuMap();
    // Hidden slots keep their binding and count, so they are up to date when they return.
    for (int i = kFirstThing; i < 8; ++i) slots_[i]->setVisible(own);
    // The button also stays away while nobody listens for the view it opens.
    stronger_->setVisibleEnable(own && Dispatcher::hasListener("OPEN_CLOSE_NEWER_GUIDE_VIEW"));
}
