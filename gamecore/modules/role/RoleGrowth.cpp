// 坐骑, 翅膀: mounts and the systems that advance order by order.
#include "gameconfig/errorCode.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "proto/mount.h"
#include "proto/role.h"

class RolePeiYangView;

namespace {

constexpr int kFirstMount = 1240000;  // + its order

// --- mounts ---

void setRiding(int mount) {
    myRole().setModel(&RoleModel::curRideMount, mount);
    Dispatcher::dispatchEvent(EventType::MOUNT_RIDE_SUCC);
}
void rideDefault(int wanted) {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const int order = myRole().getOrder(RoleModel::ZUOQILOADPOSITION);
    if ((me && me->isOnHorse()) || order <= 0) return;
    RoleController::sendMountUp(wanted ? wanted : myRole().lastMount ? myRole().lastMount : kFirstMount + order);
}

// --- advancing ---

void equip_upgrade_request(const m_equip_upgrade_request_toc& m) {
    constexpr int kTooPoor[] = {4, 181001, 188012};
    RoleController::waitForGodStone(false);  // also after a refusal
    RoleController::advancing().answered();
    if (!m.reason.empty()) return NotifyOnScreen::add(m.reason);
    if (std::count(std::begin(kTooPoor), std::end(kTooPoor), m.err_code)) {
        Dispatcher::openByName("OPEN_CLOSE_RECHARGE_VIEW");
        return NotifyOnScreen::add("元宝不足");
    }
    if (m.err_code) {
        const auto* why = gameconfig::errorCode[m.err_code];
        if (why && !why->codeReason.empty()) NotifyOnScreen::add(std::string(why->codeReason));
        return;
    }
    GameMusicManager::playEffect("sounds/jinjie.mp3");
    myRole().updateEquipUpgradeInfosByLoadposition({.item_type = m.item_type, .order = m.order, .exp = m.exp});
}

}  // namespace

void RoleController::sendLoadTitle(int id) { ProtoManager::send(m_title_load_title_tos{.id = id}); }
void RoleController::sendUnloadTitle(int id) { ProtoManager::send(m_title_unload_title_tos{.id = id}); }
void RoleController::sendMountUp(int mountId) {
    myRole().lastMount = mountId;
    ProtoManager::send(m_mount_ride_tos{.mount_id = mountId});
}
void RoleController::sendMountDown() { ProtoManager::send(m_mount_down_tos{}); }
void RoleController::sendDoEquipUpgrade(int itemType, AdvanceBy how) {
    advancing().send(m_equip_upgrade_request_tos{.item_type = itemType, .op_type = int(how)});
}
AskOnce& RoleController::advancing() { return askOnceOf<m_equip_upgrade_request_tos>(); }

MODULE(roleGrowth) {
    ProtoManager::addListenServer([](const m_mount_ride_toc&) { GameMusicManager::playEffect("sounds/mount.mp3"); });
    ProtoManager::addListenServer([](const m_mount_down_toc&) { setRiding(0); });
    ProtoManager::addListenServer([](const m_mount_query_toc& m) { setRiding(m.riding); });
    ProtoManager::addListenServer([](const m_equip_change_skin_toc& m) {
        NotifyOnScreen::add(m.item_type == RoleModel::ZUOQILOADPOSITION ? "骑乘成功！" : "穿戴成功！");
    });
    Dispatcher::addEventListener(EventType::HORSE_START_DEFAULT, rideDefault);
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        if (myRole().curRideMount < 0) myRole().setModel(&RoleModel::curRideMount, myRole().attr.skin.mounts);
        ProtoManager::send(m_jinjie_skill_info_tos{});
    });

    ProtoManager::addListenServer([](const m_equip_upgrade_infos_toc& m) { myRole().updateEquipUpgradeInfos(m.info); });
    ProtoManager::addListenServer(equip_upgrade_request, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(
        [](const m_equip_upgrade_exp_toc& m) { myRole().updateEquipUpgradeExp(m.item_type, m.exp); });
    ProtoManager::addListenServer([](const m_jinjie_skill_info_toc& m) {
        myRole().setJinJieSKillInfo(m.skills);
        Dispatcher::dispatchEvent(EventType::M_JINJIE_SKILL_UP_TOC);  // a lost line may have swallowed the answer
    });
    ProtoManager::addListenServer([](const m_jinjie_skill_up_toc& m) {
        NotifyOnScreen::add("激活成功！");
        myRole().changeJinJieSkillInfoModel(m.skill_data);
        Dispatcher::dispatchEvent(EventType::M_JINJIE_SKILL_UP_TOC);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ADVANCED_SYS_SKILL_ACTIVITE_VIEW, SystemSkillWindow{kClose});
    });
    ProtoManager::addListenServer([](const m_peiyang_info_toc& m) {
        askOnceOf<RolePeiYangView>().answered();
        myRole().peiYangData = m;
        Dispatcher::dispatchEvent(EventType::FLESH_PEIYANG_SHUXING_VIEW);
    });
    ProtoManager::addListenServer([](const m_peiyang_replace_toc&) { myRole().isBaoCun = true; });

    // looking closer at somebody
    Dispatcher::addEventListener(EventType::REQUEST_LOOKUP_PLAYER, [](const Somebody& who) {
        ProtoManager::send(m_role2_getroleattr_tos{.role_id = who.role_id});
    });
    ProtoManager::addListenServer([](const m_role2_getroleattr_toc& m) {
        Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW,
                                  RoleWindow{.other = std::make_shared<m_role2_getroleattr_toc>(m)});
    });

    HudEntries::provide(
        "role", {.notice = [] { return myRole().isNotice() > 0; }, .reasons = [] { return myRole().getNoticeTab(); }});
}
