// 转职: becoming a hero of another class.
#include "gamecore/GameGlobal.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/NetManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/zhuanzhi/ZhuanZhiEvents.h"
#include "gamecore/modules/zhuanzhi/ZhuanZhiView.h"
#include "gamecore/platform/Abilities.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/career.h"

namespace {

/// Everything that the client holds belongs to the class before: it begins anew.
void beginAnew() {
    // The first way that fits is taken: a reboot if the platform offers one, else on iOS the app
    // is closed through the bridge, and everywhere else the connection is made anew.
    if (const auto& reboot = platformAbilities().rebootApp) reboot();
    else if (GameGlobal().targetPlatform == Platform::Ios) Bridge::call(Bridge::kIosApp, "exitApplication");
    else NetManager::startreconnect();
}

// The windows are closed first, then the effect plays in the middle of the screen. It runs once
// and starts beginAnew at its end, so the player sees it before the client begins again.
void succTranfCareer(const m_role2_tranf_career_toc&) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kClose);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHUANZHI_VIEW, ItemWindow{kClose});
    // The effect hangs on the layer for windows, so the centre of the screen has to be turned into
    // that layer's coordinates.
    Node* layer = LayerManager().uiLayer;
    AnimationManager::showEffect(layer, {.id = "zhuanzhichenggong",
                                         .at = layer->fromScreen(VisibleRect::center()),
                                         .loop = false,
                                         .z = 10086,
                                         .onEnd = beginAnew});
}

}  // namespace

MODULE(zhuanzhi) {
    PanelManager::opens<ZhuanZhiView>(EventType::OPEN_CLOSE_ZHUANZHI_VIEW);
    ProtoManager::addListenServer(succTranfCareer);
    ProtoManager::addListenServer([](const m_role2_tranf_career_info_toc& m) {
        // The answer may come when the window is already closed. It is then dropped, as the
        // cooling time is kept nowhere else here.
        if (auto* view = PanelManager::getView<ZhuanZhiView>()) view->fleshCollTime(m.cool_cd);
    });
}
