// 神兽: companions of legend.
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/shenshou/ShenShouAdvanceView.h"
#include "gamecore/modules/shenshou/ShenShouEvents.h"
#include "gamecore/modules/shenshou/ShenShouModel.h"
#include "gamecore/modules/shenshou/ShenShouView.h"
#include "proto/shenshou.h"

static ShenShouModel& model() { return ShenShouModel::getInstance(); }

/// True, and the record changed, when it went well; else the player reads why.
template <class M, class F>
static void answered(const M& m, F change) {
    // A refusal leaves the record as it was; without a reason from the server a general text is
    // shown.
    if (!m.is_succ) return NotifyOnScreen::add(m.reason.empty() ? "操作失败" : m.reason);
    // If no info has come yet, the change starts from level 0, type 1 and ride_type 0. A copy is
    // changed and then set as a whole, so observers never see it half done.
    auto info = model().info.value_or(ShenShouModel::Info{});
    change(info);
    model().setModel(&ShenShouModel::info, info);
}

MODULE(shenshou) {
    PanelManager::opens<ShenShouView>(EventType::OPEN_CLOSE_SHENSHOU_VIEW);
    PanelManager::opens<ShenShouAdvanceView>(EventType::OPEN_CLOSE_SHENSHOU_ADVANCE_VIEW);
    ItemUse::opens(EventType::OPEN_CLOSE_SHENSHOU_ADVANCE_VIEW, {.items = {20000615}});
    // Back to nothing rather than to level 0, so that windows do not show one role's beasts to the
    // next.
    forgetWithRole([] { model().setModel(&ShenShouModel::info, std::nullopt); });
    ProtoManager::addListenServer([](const m_shenshou_info_toc& m) {
        model().setModel(&ShenShouModel::info, ShenShouModel::Info{m.level, m.type, m.ride_type}, true);
    });
    ProtoManager::addListenServer([](const m_shenshou_peiyang_toc& m) {
        // Comes before the result is judged, so that a refusal settles the request too.
        askOnceOf<ShenShouAdvanceView>().answered();
        answered(m, [&](auto& info) { info.level = m.level, info.type = m.type; });
    });
    // Riding touches ride_type alone; level and type stay as the last answer left them.
    ProtoManager::addListenServer(
        [](const m_shenshou_ride_toc& m) { answered(m, [&](auto& info) { info.ride_type = m.type; }); });
}
