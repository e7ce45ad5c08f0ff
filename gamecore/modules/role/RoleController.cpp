// 角色: what the server tells of heroes.
#include "gamecore/modules/role/RoleController.h"

#include "engine/base/Singleton.h"
#include "gameconfig/levelVO.h"
#include "gameconfig/zhanshen.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/godStoneSys/GodStoneEvents.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/elements/Sides.h"
#include "proto/role.h"

namespace {

using Told = const Event<RoleChange>*;
struct Code {
    int code;
    std::string_view field;
    Told event = nullptr;
};
constexpr int kFamilyLevel = 45;
/// Until the next change of an advance record.
struct GodStoneWait {
    GodStoneWait() {
        myRole().equip_upgrade_infos.connect(scope, [this](int) { isOn = false; });
    }
    Scope scope;
    bool isOn = false;
};
constexpr int kFirstEssence = 52, kLastEssence = 60;
constexpr int kMaxHp = 48, kPkPoints = 49, kTeam = 64, kBuffs = 66, kFamily = 13, kContribute = 12, kHp = 1, kExp = 5;
constexpr Code kCodes[] = {{kHp, "hp", &EventType::ROLE_MP_HP_CHANGED},
                           {2, "mp", &EventType::ROLE_MP_HP_CHANGED},
                           {kExp, "exp"},
                           {6, "silver", &EventType::ROLE_SILVER_CHANGED},
                           {7, "silver_bind", &EventType::ROLE_BSILVER_CHANGED},
                           {8, "gold", &EventType::ROLE_GOLD_CHANGED},
                           {9, "gold_bind", &EventType::ROLE_BGOLD_CHANGED},
                           {11, "gongxun"},
                           {kContribute, "family_contribute"},
                           {kFamily, "family_id", &EventType::FAMILY_ID_CHANGE_HANDLER},
                           {14, "charm"},
                           {15, "active_points"},
                           {16, "energy_remain"},
                           {17, "sum_prestige"},
                           {18, "cur_prestige"},
                           {19, "is_payed"},
                           {20, "jingjie"},
                           {22, "recruitment_type_id"},
                           {37, "reincarnation"},
                           {39, "vip_level", &EventType::ROLE_VIP_LEVEL_CHANGED},
                           {43, "war_soul", &EventType::ROLE_SOUL_CHANGED},
                           {44, "wild_soul", &EventType::ROLE_SOUL_CHANGED},
                           {45, "wing_soul", &EventType::ROLE_SOUL_CHANGED},
                           {46, "grade", &EventType::ROLE_GRADE_CHANGED},
                           {47, "star"},
                           {kMaxHp, "max_hp"},
                           {kPkPoints, "pk_points", &EventType::ROLE_PKPOINT_CHANGED},
                           {50, "next_level_cultivation", &EventType::ROLE_NEXT_LEVEL_CULTIVATION_CHANGE},
                           {51, "douqi"},
                           {52, "red_elite"},
                           {53, "blue_elite"},
                           {54, "yellow_elite"},
                           {55, "agate_elite"},
                           {56, "mystery_elite"},
                           {57, "sun_elite"},
                           {58, "moon_elite"},
                           {59, "star_elite"},
                           {60, "jade_elite"},
                           {61, "zhuling"},
                           {63, "category"},
                           {kTeam, "team_id"},
                           {65, "super_vip_level", &EventType::ROLE_SUPER_VIP_LEVEL_CHANGE},
                           {67, "ling_soul", &EventType::ROLE_SOUL_CHANGED},
                           {68, "xing_soul", &EventType::ROLE_SOUL_CHANGED},
                           {69, "blood_soul", &EventType::ROLE_SOUL_CHANGED},
                           {73, "hp", &EventType::ROLE_SUB_HP_CHANGED}};

RoleModel& role() { return myRole(); }
MyPlayer* me() { return ElementsManager::getMyPlayer(); }
void notice(const std::string& text) { NotifyOnScreen::add(text); }

/// His figure on the map shows what his record says.
void showLife() {
    if (me()) me()->updateCurrentHp(role().fight.hp, role().fight.max_hp);
}
void showStanding() {
    if (!me()) return;
    p_map_role& seen = me()->mdata;
    const p_role_base& now = role().base;
    const bool isInAnother = std::exchange(seen.family_id, now.family_id) != now.family_id;
    seen.family_name = now.family_name, seen.team_id = now.team_id;
    seen.if_gray_name = now.if_gray_name, seen.pk_points = now.pk_points;
    if (isInAnother) return Sides::colourAll();  // others' guilds are his own now, or not any more
    me()->updatePkPoint();
    me()->updateFamily();
}

/// What the shared widgets show of the player.
void tellFacts() {
    PlayerFacts& facts = PlayerFacts::getInstance();
    const p_role_attr& a = role().attr;
    facts.setModel(&PlayerFacts::level, a.level);
    facts.setModel(&PlayerFacts::gold, a.gold);
    facts.setModel(&PlayerFacts::gold_bind, a.gold_bind);
    facts.setModel(&PlayerFacts::silver, a.silver);
    facts.setModel(&PlayerFacts::silver_bind, a.silver_bind);
}

void changeOther(const m_role2_attr_change_toc& m) {
    Player* player = ElementsManager::alreadyHavePlayer(m.roleid);
    if (!player) return;
    p_map_role& data = player->mdata;
    for (const p_attr_change& c : m.changes) switch (c.change_type) {
            case kHp:
                player->updateCurrentHp(c.new_value);
                break;
            case kMaxHp:
                player->updateCurrentHp(data.hp, c.new_value);
                break;
            case kPkPoints:
                data.pk_points = int32_t(c.new_value), player->updatePkPoint();
                break;
            case kTeam:
                data.team_id = c.new_value;
                break;
            case kBuffs:
                player->updateBuff(c.new_buffs);
                break;
        }
}

void change(const p_attr_change& c) {
    if (c.change_type == kBuffs) {
        role().fight.buffs = c.new_buffs;
        return Dispatcher::dispatchEvent(EventType::ROLE_ACTOR_BUFFS_CHANGE);
    }
    const auto code =
        std::find_if(std::begin(kCodes), std::end(kCodes), [&](auto& known) { return known.code == c.change_type; });
    if (code == std::end(kCodes)) return gprint("没有映射 " + std::to_string(c.change_type));
    const auto old = role().getValueByFieldName(code->field);
    if (old == c.new_value) return;
    role().setValueByFieldName(code->field, c.new_value);
    if (code->event) Dispatcher::dispatchEvent(*code->event, RoleChange{code->field, c.new_value, old.value_or(0)});
    if (c.change_type == kExp)
        Dispatcher::dispatchEvent(EventType::ROLE_EXP_CHANGED, ExpChange{c.new_value, old.value_or(0)});
    if (c.change_type == kContribute && old) {
        const int64_t gain = c.new_value - *old;
        notice((gain > 0 ? "获得" : "消耗") + std::to_string(std::abs(gain)) + "行会贡献度");
        Dispatcher::dispatchEvent(EventType::ROLE_FAMILY_CONTRIBUTE_CHANGE_A, c.new_value);
    }
    if (c.change_type >= kFirstEssence && c.change_type <= kLastEssence)
        Dispatcher::dispatchEvent(EventType::GOD_ESSENCE_CHANGED);
    if (c.change_type == kTeam) Dispatcher::dispatchEvent(EventType::ROLE_TEAM_ID_CHANGED);
    if (code->field == "hp" || code->field == "max_hp") showLife();
    if (c.change_type == kFamily || c.change_type == kTeam || c.change_type == kPkPoints) showStanding();
}

void role2_attr_change(const m_role2_attr_change_toc& m) {
    if (m.roleid != role().base.role_id) return changeOther(m);
    for (const p_attr_change& c : m.changes) change(c);
    tellFacts();
}

void role2_base_reload(const m_role2_base_reload_toc& m) {
    const p_role_base& now = m.role_base;
    // who watches one of these alone hears of it as when it comes by itself
    for (const auto& [code, value] :
         {std::pair{kFamily, now.family_id}, {kTeam, now.team_id}, {kPkPoints, int64_t(now.pk_points)}})
        change({.change_type = code, .new_value = value});
    const int mode = role().base.pk_mode;
    role().setModel(&RoleModel::base, now);
    if (now.pk_mode != mode) {
        ElementsManager::rules().pkMode = now.pk_mode;
        Dispatcher::dispatchEvent(EventType::MAINUI_PKMODE_CHANGE, now.pk_mode);
    }
    showStanding();
}

void tellLife() {
    const p_role_fight& f = role().fight;
    Dispatcher::dispatchEvent(EventType::ROLE_MP_HP_CHANGED, RoleChange{"hp", f.hp, f.hp});
    Dispatcher::dispatchEvent(EventType::ROLE_MP_HP_CHANGED, RoleChange{"mp", f.mp, f.mp});
}

void role2_fight_reload(const m_role2_fight_reload_toc& m) {
    const p_role_fight before = role().fight;
    role().isShowEff = m.is_client_show_effect;
    role().setModel(&RoleModel::fight, m.role_fight);
    const p_role_fight& now = role().fight;
    if (now.combat_power != before.combat_power)
        Dispatcher::dispatchEvent(EventType::ROLE_COMBAT_POWER_CHANGED,
                                  RoleChange{"combat_power", now.combat_power, before.combat_power});
    if (now.hp != before.hp || now.max_hp != before.max_hp) showLife();
    tellLife();
    Dispatcher::dispatchEvent(EventType::ROLE_ACTOR_BUFFS_CHANGE);
}

/// Experience of the levels from `from` up to, but without, `to`.
int64_t expBetween(int from, int to) {
    int64_t sum = 0;
    for (const auto& row : gameconfig::levelVO.rows())
        if (row.level >= from && row.level < to) sum += row.exp;
    return sum;
}

void role2_levelup(const m_role2_levelup_toc& m) {
    p_role_attr& a = role().attr;
    const int before = a.level;
    const int64_t oldExp = a.exp;
    const int64_t gained = before > m.level      ? m.exp - oldExp - expBetween(m.level, before)
                           : m.total_add_exp > 0 ? m.total_add_exp
                                                 : m.exp - oldExp;
    a.exp = m.exp, a.next_level_exp = m.next_level_exp, a.level = m.level;
    tellFacts();
    if (gained != 0)
        Dispatcher::dispatchEvent(EventType::ROLE_EXP_CHANGED, ExpChange{m.exp, oldExp, gained, m.level - before});
    if (before != m.level) {
        GameMusicManager::playEffect("sounds/j2_roleLevelUp.mp3");
        Dispatcher::dispatchEvent(EventType::ROLE_LEVEL_CHANGED, LevelChange{m.level, before, oldExp});
        Dispatcher::dispatchEvent(EventType::FLESH_SYSTEM_NOTICE);
        HudEntries::noticeChanged("role");
        const auto* companions = gameconfig::zhanshen[1];
        const int opens = companions ? companions->open_lv : 0;
        if (before < opens && m.level >= opens) {
            if (me()) me()->resumeNormal();
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SUMMON_ZHANSHEN_VIEW, kOpen);
        }
        if (before < kFamilyLevel && m.level >= kFamilyLevel) HudEntries::noticeChanged("family");
    }
    GameUtil::saveCurrHeroInfoToRecord(LoginController::getCurrentServer(), a.category, a.level);
}

// --- equipment ---

void equip_load(const m_equip_load_toc& m) {
    if (!m.succ) return notice("穿戴失败");
    if (!singleton<GodStoneWait>().isOn) TalkLayer::afterwards([] { notice("穿戴成功"); });
    const BagModel::Changes together;
    BagModel& bag = BagModel::getInstance();
    if (m.equip2.bagid == BagModel::kBag) {
        if (m.equip2.num == 0) bag.removeGoods(m.equip2.id);
        else bag.updateGoods(m.equip2, {.quiet = true});
    }
    role().loadEquip(m.equip1);
    Dispatcher::dispatchEvent(EventType::ROLE_EQUIP_CHANGED);
    Dispatcher::dispatchEvent(EventType::EQUIPADVANCE_SUCC);
}
void equip_unload(const m_equip_unload_toc& m) {
    if (!m.succ) return notice("卸载失败");
    notice("卸载成功");
    const BagModel::Changes together;
    BagModel::getInstance().addGoods(m.equip, {.quiet = true});
    Dispatcher::dispatchEvent(EventType::ROLE_EQUIP_CHANGED);
}

}  // namespace

void RoleController::sendLoadEquipHandler(const GoodsModel& goods) {
    if (RoleModel::isSpecialRing(goods.getKind())) return;
    if (!goods.isEquipGoods()) return notice("不能装备该物品");
    GameMusicManager::playEffect("sounds/s_changeEquip.mp3");
    ProtoManager::send(m_equip_load_tos{.equip_slot_num = goods.p_goods.type, .equipid = goods.p_goods.id});
}
void RoleController::sendUnloadEquipHandler(const GoodsModel& worn) {
    const int cell = BagModel::getInstance().getEmptyItemPosition();
    if (!cell) return notice("背包空间不足，不能卸载");
    ProtoManager::send(m_equip_unload_tos{.equipid = worn.p_goods.id, .bagid = BagModel::kBag, .position = cell});
}

void RoleController::setLife(int64_t hp) {
    role().fight.hp = hp;
    showLife();
    tellLife();
}

void RoleController::waitForGodStone(bool waits) { singleton<GodStoneWait>().isOn = waits; }

MODULE(role) {
    ProtoManager::addListenServer(role2_attr_change);
    ProtoManager::addListenServer(role2_fight_reload);
    ProtoManager::addListenServer(role2_levelup);
    ProtoManager::addListenServer(role2_base_reload);
    ProtoManager::addListenServer([](const m_map_update_role_toc& m) {
        role().fight.mp = m.mp;
        RoleController::setLife(m.hp);
    });
    ProtoManager::addListenServer([](const m_role2_pkpoint_clean_toc&) {
        Dispatcher::dispatchEvent(EventType::ROLE_PKPOINT_CHANGED, RoleChange{"pk_points"});
    });
    ProtoManager::addListenServer(equip_load, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(equip_unload, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([](const m_equip_update_toc& m) {
        const BagModel::Changes together;
        for (const p_goods& worn : m.equips) role().loadEquip(worn);
        Dispatcher::dispatchEvent(EventType::ROLE_EQUIP_CHANGED);
    });
    ProtoManager::addListenServer([](const m_equip_del_toc& m) {
        const BagModel::Changes together;
        for (const int slot : m.slot_nums) role().unloadEquip(slot);
        Dispatcher::dispatchEvent(EventType::ROLE_EQUIP_CHANGED);
    });
    ProtoManager::addListenServer([](const m_equip_auto_load_toc& m) {
        if (!m.succ) return;
        const BagModel::Changes together;
        for (const p_goods& off : m.unload_equip3) role().unloadEquip(off.loadposition);
        for (const p_goods& on : m.load_equips) {
            role().loadEquip(on);
            Dispatcher::dispatchEvent(EventType::EQUIP_AUTO_LOAD, on);
        }
    });
    Dispatcher::addEventListener(EventType::REQUEST_LOAD_EQUIP, [](int64_t id) {
        if (const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id))
            RoleController::sendLoadEquipHandler(*goods);
    });
    Dispatcher::addEventListener(EventType::REQUEST_UNLOAD_EQUIP, [](int64_t id) {
        if (const GoodsModel* worn = role().getEquipsById(id)) RoleController::sendUnloadEquipHandler(*worn);
    });
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { tellFacts(); });
    // windows that draw the hero dress him as the map does
    Dispatcher::addEventListener(EventType::MAY_UPDATE_MY_SKIN, [] {
        if (me()) role().attr.skin = me()->mdata.skin;
    });
}
