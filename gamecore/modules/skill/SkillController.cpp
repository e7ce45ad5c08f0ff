// 技能: skills, learned and set.
#include "engine/base/Singleton.h"
#include "gameconfig/skillVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/GuideGetItemView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/CoolingManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RoleStatus.h"
#include "gamecore/modules/setting/SettingEvents.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/skill/SkilLearnTipsView.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/modules/skill/SkillShortcuts.h"
#include "gamecore/modules/skill/SkillView.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/role.h"

namespace {

// The tip is held here between events: openCloseTipsView replaces it, learnedNew asks whether
// there is one, and the revival listener sends it flying.
struct State {
    Ref<SkilLearnTipsView> tip;
};
SkillModel& model() { return SkillModel::getInstance(); }

// Called after all records of a message are applied, so whoever listens reads a finished list. An
// open SkillPage redraws on the second event.
void listChanged() {
    if (SkillModule::hasLearnedYiHuoSkill()) Dispatcher::dispatchEvent(EventType::HAS_YIHUO_SKILL);
    Dispatcher::dispatchEvent(EventType::UPDATE_MAIN_UI_SKILL_VIEW);
}

// Names only the skill; which key it takes is settled by whoever handles the request. On a plot
// map learnedNew comes here directly, without a tip and without touching the shortcut bar.
void putOnKey(int skillId) {
    Dispatcher::dispatchEvent(EventType::REQUEST_SKILL_KEY_CONFIG_SET, SkillKey{.sid = skillId});
}

// A request to close takes the present tip away and ends there. Otherwise an older tip is sent
// flying before its reference is overwritten, because after that nothing here could reach it.
void openCloseTipsView(const SkillWindow& how) {
    auto& shown = singleton<State>().tip;
    // the one before flies at once: no skill stays without its key
    if (shown && how.close) shown->removeSelf();
    else if (shown) shown->fly();
    if (how.close) return;
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
    // above the keys of the skills, apart from the hero and from what he gains
    constexpr Vec2 kCorner{10, 328};
    Node* layer = LayerManager().topLayer;
    // kCorner.x counts from the right edge: with a visible width of 1136 and a side margin of 40
    // the tip is placed at 1136 - 40 - 10 = 1086.
    const float right = VisibleRect::getVisibleRect().width - VisibleRect::side() - kCorner.x;
    shown = layer->addChild(make<SkilLearnTipsView>(how.skillId), layer->fromScreen({right, kCorner.y}), 11);
}

/// A treasure of the same quest would cover it: by then that is on the screen, and the skill waits for its end.
constexpr float kTreasureFirst = 0.4f;

/// Over the way back to life nobody would read it.
void showWhenAlive(int skillId) {
    // While the hero is dead this looks again every half second, each time after the talk has
    // ended. The loop stops once he lives, or once the skill is no longer in the model.
    constexpr float kLook = 0.5f;
    if (!model().getSkill(skillId)) return;  // another role plays by now
    if (myRole().base.status != RoleStatus::kDead) return openCloseTipsView({.skillId = skillId});
    TimerManager::addTimeOut([skillId](float) { TalkLayer::afterwards([skillId] { showWhenAlive(skillId); }); }, kLook);
}

/// A skill for the hot keys.
void learnedNew(int skillId) {
    // On a plot map the key is filled at once; elsewhere the skill first enters the bar kept by
    // the server and then waits for its tip.
    if (GameUtil::isInPlotFBMap(GameGlobal().map.mapId)) return putOnKey(skillId);
    SkillShortcuts::add(skillId);
    const auto show = [skillId] { showWhenAlive(skillId); };
    // With a tip already up the new one replaces it without delay, and openCloseTipsView lets the
    // old one fly to its key. Two skills that come before any tip is up each get their own timer,
    // and the second does the same to the first.
    if (singleton<State>().tip) show();  // they follow each other closely
    else TimerManager::addTimeOut([show](float) { TalkLayer::afterwards(show); }, kTreasureFirst);
}

void skill_learn(const m_skill_learn_toc& m) {
    // The record goes in before the signal, since those who hear curExp work out from the model
    // what can be improved.
    model().apply(m.skill);
    model().curExp();
    // Only the six skills after the basic attack belong on keys. With a basic attack of 101, skill
    // 103 gives 2 and is taken, 101 gives 0 and the profound 1102 gives 1001, so both are passed
    // over. A level above 1 is an improvement and brings no tip.
    const int number = m.skill.skill_id - SkillModule::getBasicAttack();
    if (m.skill.cur_level <= 1 && number >= 1 && number <= 6) learnedNew(m.skill.skill_id);
    listChanged();
}

/// Cool-downs that went on while the player was away.
void skill_use_time(const m_skill_use_time_toc& m) {
    for (const p_skill_time& used : m.skill_time) {
        // A skill without a table row is skipped, as its cool-down length is unknown.
        const auto* row = gameconfig::skillVO[used.skill_id];
        // a clock that was set back must not lengthen the wait
        const int64_t elapsed = std::max<int64_t>(0, m.server_time - used.last_use_time);
        // Only the rest is waited for: a skill of 8000 ms used 3000 ms ago starts with 3000
        // already gone. At 8000 or more it is ready and nothing is started.
        if (row && elapsed < row->cd_time) CoolingManager::startCooling(row->sid, row->cd_time, elapsed, true);
    }
}

/// The mage's shield and the taoist's blood spell are left out when their switch is off.
bool isSpared(int skill) { return (skill == 202 || skill == 304) && !SettingModel::getInstance().config.auto_fight4; }

/// What a skill leaves on its caster lasts a while.
bool isStillOn(const skillVORow& skill) {
    // Any one effect from the skill's own list is enough, and it must end later than the server's
    // present time. A skill that lists no effects therefore never counts as still on.
    const auto comesFromIt = [&](const p_buff& buff) {
        return buff.end_time > GameGlobal().serverTime &&
               std::ranges::any_of(skill.target_buffid.list, [&](auto& id) { return id.integer() == buff.buff_id; });
    };
    return std::ranges::any_of(myRole().fight.buffs, comesFromIt);
}

/// For automatic fighting: first the shield that is missing, then the strongest skill that is ready.
int nextSkill() {
    constexpr int kOnHimself = 2;
    const int basic = SkillModule::getBasicAttack();
    int strongest = basic;
    // Runs from the highest id down to the one after the basic attack. A missing protection
    // returns at once, while an attack is only remembered, so that protections with lower ids
    // still get their turn. With basic 201, a ready 206 is remembered, yet 202 is returned if it
    // works on the caster and its effect has run out.
    for (int id = basic + 6; id > basic; --id) {
        // The test for a learned skill must stand before those that read its row. Toggles are left
        // out because they stay on until switched off. A cost equal to the mana that is left is
        // still affordable.
        const auto* skill = model().getSkill(id);
        if (isSpared(id) || !skill || SkillModel::isToggle(id) || skill->row->cut_mp > myRole().fight.mp ||
            CoolingManager::isSkillCooling(id))
            continue;
        const bool protects = skill->row->effect_type == kOnHimself;
        if (protects && !isStillOn(*skill->row)) return id;
        // As long as strongest equals basic no attack has been found, so the first match stays,
        // and that is the one with the highest id.
        if (!protects && strongest == basic) strongest = id;
    }
    // With nothing learned, ready or affordable, the basic attack remains, so there is always an
    // answer.
    return strongest;
}

// Carries no value: the mark is worked out anew by the notice function that is given to
// HudEntries::provide below.
void updateNotice() { HudEntries::noticeChanged("skill"); }

}  // namespace

// Connects the model with the server's messages, the windows and the scene. Handlers change the
// model first and emit curExp afterwards, once for each message, however many records it brought.
MODULE(skill) {
    PanelManager::opens<SkillView>(EventType::OPEN_CLOSE_SKILL_VIEW, {.toggles = true});
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_SKILL_LEARN_TIPS_VIEW, openCloseTipsView);
    // When the window for coming back to life opens, a tip that is up flies to its key early
    // instead of lying over it.
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_BOSS_REBORN_VIEW, [](const OpenClose& revival) {
        if (auto& shown = singleton<State>().tip; shown && !revival.close) shown->fly();
    });
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_GUIDE_GET_ITEM_VIEW, GuideGetItemView::openClose);
    // The scene's fighting code asks for mana, rage and skills through these functions. They read
    // the role and the model at each call, so nothing has to be handed over again when a value
    // changes.
    SkillModule::caster() = {.mp = [] { return myRole().fight.mp; },
                             .rage = [] { return int(myRole().fight.nuqi); },
                             .hasSkill = SkillModel::hasSkill,
                             .nextSkill = nextSkill,
                             .isOpened = [](int id) -> std::optional<bool> {
                                 // No value means that the question does not apply, because the
                                 // skill is no toggle or is not learned; false means a learned
                                 // toggle that is switched off.
                                 const auto* skill = SkillModel::isToggle(id) ? model().getSkill(id) : nullptr;
                                 return skill ? std::optional(skill->opened) : std::nullopt;
                             }};
    Dispatcher::addEventListener(EventType::ROLE_ACTOR_BUFFS_CHANGE, [] {
        // The hero's figure may not be in the scene when his buffs change, hence the test.
        if (MyPlayer* me = ElementsManager::getMyPlayer()) me->updateBuff(myRole().fight.buffs);
    });
    ProtoManager::addListenServer([](const m_skill_getskills_toc& m) {
        // This is the whole list, and apply touches only the ids it is given, so old skills must
        // go first. Experience and the state of the toggles live in other maps and survive the
        // clearing.
        model().clear();
        for (const p_role_skill& record : m.skills) model().apply(record);
        model().curExp();
        listChanged();
    });
    ProtoManager::addListenServer(skill_learn);
    ProtoManager::addListenServer([](const m_skill_learn_all_toc& m) {
        // Merges into what is known, without clearing. Unlike skill_learn it shows no tips and
        // fills no keys.
        for (const p_role_skill& record : m.skills) model().apply(record);
        model().curExp();
        listChanged();
    });
    ProtoManager::addListenServer(skill_use_time);
    ProtoManager::addListenServer([](const m_role_score_list_toc& m) {
        // Scores of other kinds come in the same list and are passed over.
        for (const p_kv& score : m.score_list)
            if (SkillModel::isSkillScore(score.key)) model().updateCurExp(score.key, score.val);
        model().curExp();
    });
    Dispatcher::addEventListener(EventType::M_ROLE_SCORE_QUERY_TOC, [](const RoleScore& now) {
        if (!SkillModel::isSkillScore(now.type)) return;
        // This message carries the total, which replaces the old value.
        model().updateCurExp(now.type, now.score);
        model().curExp();
    });
    Dispatcher::addEventListener(EventType::ROLE_SCORE_CHANGED, [](const RoleScore& change) {
        if (!SkillModel::isSkillScore(change.type)) return;
        // Here the score is a difference and is added. Handled as a total it would wipe out the
        // experience gathered before.
        model().addCurExp(change.type, change.score);
        model().curExp();
    });
    SkillShortcuts::init();
    HudEntries::provide("skill", {.notice = []() -> RedMark { return model().isNotice() ? "N" : ""; }});
    // Levels and experience both end in curExp, so this one connection covers them.
    model().curExp.connect(updateNotice).keep();
    BagModel::getInstance()
        .kindsChanged
        .connect([](const BagModel::KindChange& kind) {
            // Only books can change the mark from the bag's side; for other goods getSidByBookid
            // gives 0 and the search through the skills is spared.
            if (SkillModel::getSidByBookid(kind.typeid_)) updateNotice();
        })
        .keep();
}
