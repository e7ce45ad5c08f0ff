// 特戒: rings with a power of their own.
#include "gamecore/log/Log.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/specialRing/SpecialRingEvents.h"
#include "gamecore/modules/specialRing/SpecialRingPanel.h"
#include "proto/ring.h"

// Stores the end of each ring's rest in the worn ring's record, where SpecialRingEquipItem reads
// it. The level is asked first, since a slot can have a model with no ring in it. A position
// without a ring is logged and skipped, and the entries after it still count.
static void rings_info(const m_rings_info_toc& m) {
    for (const p_ring_rest& rest : m.rings) {
        GoodsModel* ring = SpecialRings::at(rest.type).level ? myRole().getEquipsByLoadPosition(rest.type) : nullptr;
        if (!ring) {
            gprint("特戒冷却：该位置没有戒指 " + std::to_string(rest.type));
            continue;
        }
        p_goods record = ring->p_goods;
        record.end_time = rest.end_time;
        ring->setGoods(record);
    }
}

MODULE(specialRing) {
    PanelManager::opens<SpecialRingPanel>(EventType::OPEN_CLOSE_SPECIAL_RING_VIEW);
    ProtoManager::addListenServer(rings_info);

    // The notice is worked out when asked, so whatever can change its answer has to call changed:
    // coins, essence, ring items in the bag and the worn rings.
    HudEntries::provide("specialring", {.notice = [] { return SpecialRings::isNotice(); }});
    const auto changed = [] { HudEntries::noticeChanged("specialring"); };
    Dispatcher::addEventListener(EventType::ROLE_SILVER_CHANGED, changed);
    Dispatcher::addEventListener(EventType::ROLE_BSILVER_CHANGED, changed);
    ExchangeShopModel::getInstance()
        .update_score
        .connect([=](int type) {
            if (type == ExchangeShopModel::RING_TYPE) changed();
        })
        .keep();
    BagModel::getInstance()
        .kindsChanged
        .connect([=](const BagModel::KindChange& change) {
            const auto* item = gameconfig::itemVO[change.typeid_];
            if (item && RoleModel::isSpecialRing(item->kind)) changed();
        })
        .keep();
    // The one static Scope serves every slot and outlives this function, so the listeners stay for
    // as long as the program runs.
    for (const int position : SpecialRings::positions()) {
        static Scope always;
        if (GoodsModel* slot = myRole().getEquipsByLoadPosition(position))
            slot->registerModelChanged(always, &GoodsModel::p_goods, changed);
    }
    // Essence is asked for on entering the game, so the notice need not wait until the panel opens
    // and asks for itself.
    Dispatcher::addEventListener(EventType::GAME_ENTER,
                                 [] { ExchangeShopController::askScore(ExchangeShopModel::RING_TYPE); });
}
