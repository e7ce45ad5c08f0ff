// 美人: companions who fight beside the hero.
#include "gamecore/modules/godOfWar/GodOfWarController.h"

#include "gameconfig/zhanshen_shuxing.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/godOfWar/GodOfWarEvents.h"
#include "gamecore/modules/godOfWar/GodOfWarModel.h"
#include "gamecore/modules/godOfWar/GodOfWarSkillTipView.h"
#include "gamecore/modules/godOfWar/GodOfWarView.h"
#include "gamecore/modules/godOfWar/SummonZhanshenView.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/elements/Player.h"

namespace {

// The op_type of an activation paid for with a token; the server sends it back in its answer.
constexpr int kWithToken = 2;
GodOfWarModel& model() { return GodOfWarModel::getInstance(); }

void notice(const char* what, int id) {
    // An id without a row has no name to announce, so nothing is shown.
    if (const auto* row = gameconfig::zhanshen_shuxing[id]) NotifyOnScreen::add(what + std::string(row->name) + "成功");
}

void zhanshen_active(const m_zhanshen_active_toc& m) {
    // The comma ties both calls to the if: without success she is neither announced nor added to
    // the list.
    if (Helper::errorHandler(m.err_code)) notice("激活", m.zhanshen_id), model().join(m.zhanshen_id);
    // Outside the success test: after using a token the window is asked for either way.
    if (m.op_type == kWithToken) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_OF_WAR_VIEW, kOpen);
}
void zhanshen_summon(const m_zhanshen_summon_toc& m) {
    notice("召唤", m.zhanshen_id);
    // The model is changed before the signal goes out, so that its listeners already find her
    // called.
    model().setCalled(m.zhanshen_id);
    model().godOfWarIsCalled();
}
void zhanshen_merge_start(const m_zhanshen_merge_start_toc&) {
    // Played once on the hero's own figure. The state change after it makes the button offer
    // parting, and the window closes to leave the fight in view.
    AnimationManager::showEffect(ElementsManager::getMyPlayer(),
                                 {.id = "skillkuilei", .action = "ziji302", .loop = false, .z = 6, .blend = true});
    model().setState(GodOfWarModel::YI_HE_TI);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_OF_WAR_VIEW, kClose);
}

// Guards the opening of the companion window. Reaching the level is enough: at exactly openLevel()
// it opens, below it the player is told the level.
bool isOldEnough(const OpenClose&) {
    const int level = GodOfWarModel::openLevel();
    if (myRole().attr.level >= level) return true;
    NotifyOnScreen::add("美人系统" + std::to_string(level) + "级开放");
    return false;
}

/// The first companion comes by herself. The main screen is back in its place before.
void openCloseSummon(const OpenClose& what) {
    // Lives on between calls, so each opening or closing first removes the view that is still up.
    static Ref<Node> shown;
    if (shown) shown->removeSelf();
    if (what.close) return;
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
    TalkLayer::inPeace([] {  // by then the menu has gone, too
        // Checked again because two openings may both be waiting by the time this runs; the first
        // then puts up the view and the second does nothing.
        if (!shown) shown = LayerManager().topLayer->addChild(make<SummonZhanshenView>(), 11);
    });
}

}  // namespace

// The leading :: picks the message struct, since inside this namespace the plain name means the
// function itself.
void GodOfWarController::m_zhanshen_info_tos() { ProtoManager::send(::m_zhanshen_info_tos{}); }
void GodOfWarController::m_zhanshen_active_tos(int opType, int id) {
    ProtoManager::send(::m_zhanshen_active_tos{.op_type = opType, .zhanshen_id = id});
}
void GodOfWarController::m_zhanshen_summon_tos(int opType, int id) {
    ProtoManager::send(::m_zhanshen_summon_tos{.op_type = opType, .zhanshen_id = id});
}
void GodOfWarController::m_zhanshen_merge_start_tos() { ProtoManager::send(::m_zhanshen_merge_start_tos{}); }
void GodOfWarController::m_zhanshen_merge_end_tos() { ProtoManager::send(::m_zhanshen_merge_end_tos{}); }

// Ties the module together: window events, the use of tokens, and the server messages that change
// the model. The button and the windows learn of those changes from the model.
MODULE(godOfWar) {
    PanelManager::opens<GodOfWarView>(EventType::OPEN_CLOSE_GOD_OF_WAR_VIEW, {.may = isOldEnough});
    PanelManager::opens<GodOfWarSkillTipView>(EventType::OPEN_CLOSE_GOD_OF_WAR_SKILL_TIP_VIEW);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_SUMMON_ZHANSHEN_VIEW, openCloseSummon);
    Dispatcher::addEventListener(EventType::ACTIVATE_GOD_OF_WAR, [](const ItemWindow& token) {
        GodOfWarController::m_zhanshen_active_tos(kWithToken, token.index);
    });
    // Using an item of kind 287 raises ACTIVATE_GOD_OF_WAR, whose listener above sends the request
    // with op_type 2.
    ItemUse::leads({.kinds = {287}}, [](const GoodsModel& token) {
        ItemUse::open(EventType::ACTIVATE_GOD_OF_WAR, token, token.itemConfig->reserveField);
    });
    Dispatcher::addEventListener(EventType::COMPANION_LIFE_CHANGED, [](const CompanionLife& now) {
        model().setModel(&GodOfWarModel::life, GodOfWarModel::Life{now.hp, now.max_hp});
    });
    ProtoManager::addListenServer([](const m_zhanshen_info_toc& m) { model().setGodOfWarInfo(m); });
    // Refusals::Heard belongs with the err_code test in zhanshen_active, which handles failure
    // itself.
    ProtoManager::addListenServer(zhanshen_active, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(zhanshen_summon);
    ProtoManager::addListenServer(zhanshen_merge_start);
    // Parting ends her stay: leave() clears her id and life as well as the merged state.
    ProtoManager::addListenServer([](const m_zhanshen_merge_end_toc&) { model().leave(); });
    ProtoManager::addListenServer([](const m_zhanshen_notice_toc&) { model().die(); });
    // who falls takes her with him; the server may have said so by now
    Dispatcher::addEventListener(EventType::ROLE_KILLED, [] {
        // Without this check a hero who falls alone would raise godOfWarDead, and the button would
        // announce a companion's death.
        if (model().isCalled()) model().die();
    });
}
