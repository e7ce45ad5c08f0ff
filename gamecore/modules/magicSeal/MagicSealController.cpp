// 魔印: four seals, worn, led on, recast.
#include "gamecore/modules/magicSeal/MagicSealController.h"

#include "engine/base/Singleton.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/magicSeal/MagicSealEvents.h"
#include "gamecore/modules/magicSeal/MagicSealView.h"
#include "proto/moyin.h"

// One AskOnce for upgrading, recasting and recycling together. A handler of an answer therefore
// has to call answered(), or the next request of whatever kind would still find the last one open.
AskOnce& MagicSealController::asking() {
    struct Asking {
        AskOnce once;
    };
    // The local type gives this object a singleton of its own, apart from other users of AskOnce.
    return singleton<Asking>().once;
}

/// What the seal got this time.
static void showRecast(const p_goods& record) {
    struct Recast {
        GoodsModel seal;
    };
    // The tip gets a pointer, so the model must outlive this call. The next recast overwrites it.
    GoodsModel& seal = singleton<Recast>().seal;
    seal.setGoods(record);
    GoodsTip::showGoodsTip(&seal, {.hideButtons = true, .noCompare = true});
}

MODULE(magicSeal) {
    using MagicSealController::asking;
    PanelManager::opens<MagicSealView>(EventType::OPEN_CLOSE_MAGIC_SEAL_VIEW, {.may = [](const OpenClose&) {
                                           return GameUtil::mayOpen(GameUtil::LaterSystem::MagicSeal);
                                       }});
    ProtoManager::addListenServer([](const m_moyin_upgrade_toc&) {
        asking().answered();
        NotifyOnScreen::add("升阶成功！");
    });
    ProtoManager::addListenServer([](const m_moyin_recast_toc& m) {
        asking().answered();
        NotifyOnScreen::add("重铸成功！");
        // The tip appears only over an open seal window and if the server sent the new seal; the
        // success message comes regardless.
        if (m.new_equip && PanelManager::getView<MagicSealView>()) showRecast(*m.new_equip);
    });
    ProtoManager::addListenServer([](const m_moyin_recycle_toc&) {
        asking().answered();
        NotifyOnScreen::add("回收物品成功！");
    });
}
