// 会员, VIP: what membership brings.
#include <algorithm>
#include <sstream>

#include "gameconfig/superVipVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/scanQRCode/ScanQRCodeModel.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/modules/vip/SuperVipView.h"
#include "gamecore/modules/vip/VipEvents.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/modules/vip/VipNewView.h"
#include "gamecore/modules/vip/VipTeQuanView.h"

// The record is stored before anybody is told: hasOwnService reads it, so a listener that asks at
// once gets the new answer.
void VipModel::setFrechangeInfo(const m_get_frechangeinfo_toc& record) {
    frechangeInfo = record;
    ScanQRCodeModel::getInstance().setQRLoginCfgInfo(record);
    modelChanged(&VipModel::frechangeInfo);
    Dispatcher::dispatchEvent(EventType::REQUEST_MODIFY_MAINUI_ICON, HudIcons{.floor = 3});
}

// The same role entering again keeps what is known. Another one loses the charges and gifts of the
// one before, while frechangeInfo stays. No observer is told here; the request that GAME_ENTER
// sends next brings the new figures.
void VipModel::belongTo(int64_t role) {
    if (std::exchange(whose_, role) == role) return;
    info.reset();
    ShopModel::getInstance().vipGifts.clear();
}

std::optional<int64_t> VipModel::total_charge() const {
    return info ? std::optional(info->total_charge) : std::nullopt;
}

// Until the charges are told they count as 0, which meets only a condition of 0 or less. A contact
// must be given as well, by the same reading that SuperVipView uses.
bool VipModel::hasOwnService() const {
    return frechangeInfo && total_charge().value_or(0) >= frechangeInfo->showcondition &&
           !SuperVipView::contactIn(frechangeInfo->vip_qq).id.empty();
}

// Counts on one row for each level from 0 on: 16 rows make 15 the top.
int VipModel::topLevel() { return int(gameconfig::superVipVO.rows().size()) - 1; }
// With 15 as the top, level 3 gives next 4 and the charge that 4 needs; level 15, or 20 clamped to
// it, gives next 15, which is how isTop knows.
VipModel::Way VipModel::wayFrom(int level, int64_t charged) {
    level = std::clamp(level, 0, topLevel());
    const int next = std::min(level + 1, topLevel());
    return {level, next, charged, gameconfig::superVipVO[next]->needCharge};
}
VipModel::Way VipModel::getWay() const { return wayFrom(myRole().attr.super_vip_level, total_charge().value_or(0)); }

/// "2,5020007|5020008|5020009": a kind, and what is shown to each class; one entry serves them all.
VipModel::Showcase VipModel::getVipShowInfoByLevel(int level) {
    const auto* row = gameconfig::superVipVO[level];
    const size_t comma = row ? row->show.find(',') : std::string_view::npos;
    if (comma == std::string_view::npos) return {};
    const int kind = std::atoi(std::string(row->show.substr(0, comma)).c_str());
    if (kind < Showcase::Ring || kind > Showcase::Effect) return {};
    std::vector<std::string> ids;
    std::istringstream in{std::string(row->show.substr(comma + 1))};
    for (std::string id; std::getline(in, id, '|');) ids.push_back(id);
    if (ids.empty()) return {};
    // Classes count from 1: of "2,5020007|5020008|5020009" class 2 gets index 1, 5020008. Class 0
    // wraps round to a huge index and so takes the first entry, as a class beyond the list does.
    const size_t mine = size_t(DataGlobal().myCategory) - 1;
    return {Showcase::Kind(kind), mine < ids.size() ? ids[mine] : ids.front()};
}

// Each answer replaces the whole set, so a gift no longer listed drops out. The set is filled
// before anybody is told, so a listener finds it and info both renewed.
static void super_vip_info(const m_super_vip_info_toc& told) {
    auto& taken = ShopModel::getInstance().vipGifts;
    taken.clear();
    for (const p_discount_gift& gift : told.discount_gifts)
        if (!gift.buy_item_ids.empty()) taken.insert(gift.buy_item_ids.front());
    VipModel::getInstance().info = told;
    VipModel::getInstance().modelChanged(&VipModel::info);
    Dispatcher::dispatchEvent(EventType::GET_SUPER_VIP_INFO);
}

MODULE(vip) {
    PanelManager::opens<VipNewView>(EventType::OPEN_CLOSE_VIP_VIEW);
    PanelManager::opens<VipTeQuanView>(EventType::OPEN_CLOSE_VIP_TEQUAN_VIEW);
    PanelManager::opens<SuperVipView>(EventType::OPEN_SUPER_VIP_VIEW, {.may = [](const OpenClose&) {
                                          return VipModel::getInstance().frechangeInfo.has_value();
                                      }});
    ProtoManager::addListenServer(super_vip_info);
    ProtoManager::addListenServer(
        [](const m_get_frechangeinfo_toc& record) { VipModel::getInstance().setFrechangeInfo(record); });
    Dispatcher::addEventListener(EventType::REQUEST_SUPER_VIP_INFO, [] { ProtoManager::send(m_super_vip_info_tos{}); });
    // Forgetting comes first, so that nothing of the former role is left while the answers are on
    // their way.
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        VipModel::getInstance().belongTo(myRole().base.role_id);
        ProtoManager::send(m_super_vip_info_tos{});
        ProtoManager::send(m_get_frechangeinfo_tos{});
    });
}
