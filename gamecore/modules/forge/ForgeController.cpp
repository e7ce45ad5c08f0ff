// 锻造: making gear better.
#include "gamecore/modules/forge/ForgeController.h"

#include "engine/app/Clock.h"
#include "gameconfig/compose.h"
#include "gameconfig/errorCode.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/systemOpenLevel.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/forge/ForgeBaseView.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/modules/forge/JewelerView.h"
#include "gamecore/modules/godStoneSys/GodStoneModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/remind/Reminders.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"
#include "proto/forge.h"

namespace {

using Heard = ProtoManager::Refusals;
constexpr int kOpenLevelRow = 38;

ForgeModel& model() { return ForgeModel::getInstance(); }
void notice(std::string text) { NotifyOnScreen::add(text); }
void soundResult(bool isGood) { ui::playSound(isGood ? "s_finerySucc.mp3" : "s_fineryFail.mp3"); }

/// The piece lies in the bag or is worn.
void update(const p_goods& piece) {
    if (piece.loadposition) myRole().loadEquip(piece);
    else BagModel::getInstance().updateGoods(piece, {.quiet = true});
}

void equip_slot_foster(const m_equip_slot_foster_toc& m) {
    soundResult(m.is_succ);
    if (m.is_succ && m.data) model().updateSlotData(*m.data);
    else notice(m.type == ForgeModel::Sublimation ? "升华失败" : "强化失败");
}

/// "|item|数量不足": what stands between the bars is the item's name.
std::string reasonOf(const m_item_compose_toc& m) {
    if (!m.reason.empty()) return m.reason;
    const auto* row = gameconfig::errorCode[m.err_code];
    std::string why(row ? row->codeReason : "");
    const size_t from = why.find('|'), to = from == why.npos ? from : why.find('|', from + 1);
    if (to != why.npos) {
        const auto* item = m.compos_item ? gameconfig::itemVO[m.compos_item->typeid_] : nullptr;
        why.replace(from, to - from + 1, item ? item->name : "");
    }
    return why;
}
void item_compose(const m_item_compose_toc& m) {
    if (m.err_code) {
        if (std::string why = reasonOf(m); !why.empty()) notice(std::move(why));
        return;
    }
    soundResult(m.succ);
    if (m.succ) {
        notice("恭喜，合成成功！");
        Dispatcher::dispatchEvent(EventType::ITEM_COMPOSE_SUCC);
    } else {
        notice("合成失败啦~~");
    }
}

void gemChanged(const std::optional<p_goods>& equip, const char* text) {
    notice(text);
    ui::playSound("s_finery.mp3");
    if (!equip) return;
    update(*equip);
    model().gemsChanged(*equip);
}
void gradeChanged(const std::optional<p_goods>& equip, bool isUp) {
    if (equip) update(*equip);
    notice(isUp ? "装备提品成功！" : "装备还原成功！");
    soundResult(true);
    if (auto* window = PanelManager::getView<ForgeBaseView>()) window->updateData(isUp);
}

int openLevel() {
    const auto* row = gameconfig::systemOpenLevel[kOpenLevelRow];
    return row ? row->openLevel : 0;
}
bool isOpen(const OpenClose&) {
    if (myRole().attr.level >= openLevel()) return true;
    notice("人物等级达到" + std::to_string(openLevel()) + "才开放");
    return false;
}

}  // namespace

void ForgeController::sendEquipSlotFoster(ForgeModel::Kind kind, int slot) {
    ProtoManager::send(m_equip_slot_foster_tos{.type = kind, .slot = slot});
}
void ForgeController::sendCastingRequest(int composeId, int number) {
    ProtoManager::send(m_item_compose_tos{.compose_id = composeId, .number = number});
}
void ForgeController::openRecipe(int itemType) {
    constexpr int kCasting = 3;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, OpenClose{.index = kCasting});
    // the window makes its page with its first picture
    Clock::beforeDraw([itemType] { Dispatcher::dispatchEvent(EventType::SHOW_RECIPE, itemType); });
}
void ForgeController::sendInheritRequest(const GoodsModel& source, const GoodsModel& target) {
    ProtoManager::send(m_equip_inheritance_tos{.source_id = source.p_goods.id,
                                               .target_id = target.p_goods.id,
                                               .source_loaded = source.isEquiped(),
                                               .target_loaded = target.isEquiped()});
}
void ForgeController::sendSmelting(int64_t target, int64_t cost) {
    ProtoManager::send(m_equip_ronglian_tos{.item_id = target, .destroy_item_id = cost});
}
void ForgeController::setGem(int64_t equip, int64_t gem, int pos) {
    ProtoManager::send(m_baoshi_up_tos{.equip_id = equip, .baoshi_id = gem, .pos = pos});
}
void ForgeController::takeGemOut(int64_t equip, int pos) {
    ProtoManager::send(m_baoshi_down_tos{.equip_id = equip, .pos = pos});
}
void ForgeController::askBoundGems(int64_t equip) { ProtoManager::send(m_baoshi_bound_tos{.equip_id = equip}); }
void ForgeController::recycleGems(std::vector<int64_t> ids) {
    ProtoManager::send(m_baoshi_recycle_tos{.id_list = std::move(ids)});
}
void ForgeController::sendTiPin(int64_t equip) { ProtoManager::send(m_tipin_upgrade_tos{.good_id = equip}); }
void ForgeController::sendTiPinRestore(int64_t equip) { ProtoManager::send(m_tipin_restore_tos{.good_id = equip}); }

MODULE(forge) {
    PanelManager::opens<ForgeBaseView>(EventType::OPEN_CLOSE_FORGE_VIEW, {.may = isOpen});
    PanelManager::opens<JewelerView>(EventType::OPEN_CLOSE_JEWELER_VIEW);
    ItemUse::leads({.kinds = {288}}, [](const GoodsModel&) {  // fine cloth becomes a garment
        if (const auto& garments = gameconfig::compose2["时装"]; !garments.empty())
            ForgeController::openRecipe(garments.front()->composeId);
    });

    ProtoManager::addListenServer([](const m_equip_slot_foster_info_toc& m) { model().setSlotData(m.datas); });
    ProtoManager::addListenServer(equip_slot_foster, ProtoManager::Refusals::Heard);  // forging can fail
    ProtoManager::addListenServer(item_compose, Heard::Heard);
    ProtoManager::addListenServer(
        [](const m_equip_ronglian_toc& m) {
            if (m.succ) notice("恭喜您!熔炼成功！");
            else if (!m.reason.empty()) notice(m.reason);
            Dispatcher::dispatchEvent(EventType::UPDATE_SMELT_VIEW_RESULT, m.succ);
        },
        Heard::Heard);
    ProtoManager::addListenServer([](const m_equip_inheritance_toc& m) {
        for (const auto& piece : {m.source_equip, m.target_equip})
            if (piece) update(*piece);
        notice("继承成功");
        soundResult(true);
    });
    ProtoManager::addListenServer([](const m_baoshi_up_toc& m) { gemChanged(m.equip, "镶嵌成功！"); });
    ProtoManager::addListenServer([](const m_baoshi_down_toc& m) { gemChanged(m.equip, "卸下成功！"); });
    ProtoManager::addListenServer([](const m_baoshi_bound_toc& m) {
        model().boundGems = {m.equip_id, m.positions};
        model().boundGemsTold();
    });
    ProtoManager::addListenServer([](const m_baoshi_recycle_toc&) { model().gemsRecycled(); });
    ProtoManager::addListenServer([](const m_tipin_upgrade_toc& m) { gradeChanged(m.equip, true); });
    ProtoManager::addListenServer([](const m_tipin_restore_toc& m) { gradeChanged(m.equip, false); });

    HudEntries::provide(
        "forge", {.notice = []() -> RedMark {
            return myRole().attr.level >= openLevel() &&
                   (ForgeModel::hasCanTiPinEquip() || GodStoneModel::getInstance().isNotice2(GodStoneModel::kSealBead));
        }});
    BagModel::getInstance().goodsByBagPosition.connect([] { HudEntries::noticeChanged("forge"); }).keep();
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [] { HudEntries::noticeChanged("forge"); });
    Reminders::provide(
        GodStoneModel::kSealBead,
        {.can =
             [] {
                 return myRole().attr.level >= openLevel() &&
                        GodStoneModel::getInstance().isNotice2(GodStoneModel::kSealBead);
             },
         .typeId = [] { return GodStoneModel::getInstance().getCurLevelAndNextConfig(GodStoneModel::kSealBead).item; },
         .open =
             [] {
                 Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW,
                                           OpenClose{.index = ForgeBaseView::SealBead});
             }});
    myRole().equip_upgrade_infos.connect([](int) { HudEntries::noticeChanged("forge"); }).keep();
}
