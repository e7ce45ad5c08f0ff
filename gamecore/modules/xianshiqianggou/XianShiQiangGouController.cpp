// 限时抢购: material of one system, for a short time.
#include "engine/base/Singleton.h"
#include "gameconfig/xianshiqianggou.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/xianshiqianggou/XianShiQiangGouEvents.h"
#include "gamecore/modules/xianshiqianggou/XianShiQiangGouModel.h"
#include "gamecore/modules/xianshiqianggou/XianShiQiangGouView.h"
#include "proto/shop.h"

namespace {

XianShiQiangGouModel& model() { return XianShiQiangGouModel::getInstance(); }

struct Sale {
    const char* key;  // of its button on the main screen
    int shop;
};
constexpr Sale kSales[] = {{"xianshiqianggou", 9001},
                           {"xianshiqianggou2", 9002},
                           {"xianshiqianggou3", 9003},
                           {"xianshiqianggou4", 9004},
                           {"xianshiqianggou5", 9005}};

/// Their ends stand at the buttons before anybody opens a window. Many lists of icons ask once.
void askWhatIsOn() {
    struct Waiting {
        int key = 0;
    };
    if (!GameGlobal().alreadyEnterGame) return;
    int& waiting = singleton<Waiting>().key;
    TimerManager::clearTimeOut(waiting);
    waiting = TimerManager::addTimeOut(
        [](float) {
            for (const auto& [key, shop] : kSales)
                if (const auto* entry = HudEntries::find(key); entry && MainUIModel::getInstance().isIconOn(entry->id))
                    ShopController::requestShopItems(shop);
        },
        1.5f);
}

bool hasBoxes(int icon) { return !gameconfig::xianshiqianggou[icon].empty(); }

}  // namespace

MODULE(xianshiqianggou) {
    PanelManager::opens<XianShiQiangGouView>(EventType::OPEN_CLOSE_XIANSHIQIANGGOU_VIEW,
                                             {.may = [](const OpenFlashSale& what) { return hasBoxes(what.icon); }});
    for (const auto& [key, shop] : kSales)
        HudEntries::provide(key, {.isOpen =
                                      [key] {
                                          const auto* entry = HudEntries::find(key);
                                          return entry && hasBoxes(entry->id);
                                      },
                                  .endTime = [shop] { return model().getOverTime(shop); },
                                  .open =
                                      [key] {
                                          Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_XIANSHIQIANGGOU_VIEW,
                                                                    OpenFlashSale{.icon = HudEntries::find(key)->id});
                                      }});
    ShopController::shownBy(
        XianShiQiangGouModel::kFirstShop, XianShiQiangGouModel::kLastShop,
        [](const m_shop_items_toc& m) {
            model().setXianShiData(m);
            for (const auto& [key, shop] : kSales)
                if (shop == m.shop_id) HudEntries::noticeChanged(key);
        },
        true);
    Dispatcher::addEventListener(EventType::UPDATE_ICON_LIST, askWhatIsOn);
    forgetWithRole([] { model().forget(); });
    renewDaily(askWhatIsOn);
}
