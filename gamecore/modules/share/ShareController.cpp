// 分享: telling friends elsewhere, and the gift for it.
#include "gamecore/modules/share/ShareController.h"

#include "gameconfig/share.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Surely.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/share/ShareEvents.h"
#include "gamecore/modules/share/ShareModel.h"
#include "gamecore/modules/share/ShareView.h"
#include "gamecore/platform/Bridge.h"
#include "proto/phone.h"

bool ShareModel::isNeedShare() {
    const auto* row = gameconfig::shareOf[DataGlobal().gamePlatForm];
    if (row) cfgData = row;
    return row;
}

void ShareController::doShare(const std::string& sharePlatform) {
    const auto* texts = ShareModel::getInstance().cfgData;
    if (!texts) return NotifyOnScreen::add("当前版本暂未开放分享");
    const auto text = [](std::string_view cell) { return std::string(cell); };
    const bool isShown = GameGlobal().targetPlatform == Platform::Android &&
                         Bridge::call(Bridge::kGameUtil, "doShare",
                                      {sharePlatform, text(texts->title), text(texts->share_content),
                                       text(texts->share_url), text(texts->share_img_url)});
    if (!isShown) NotifyOnScreen::add("当前分享只支持安卓平台");
}

MODULE(share) {
    PanelManager::opens<ShareView>(EventType::OPEN_CLOSE_SHARE_VIEW);
    ProtoManager::addListenServer([](const m_welfare_sdk_share_info_toc& m) {
        ShareModel::getInstance().setModel(&ShareModel::hasReward, m.num <= 0);
    });
    ProtoManager::addListenServer(
        [](const m_welfare_sdk_share_toc&) { ShareModel::getInstance().setModel(&ShareModel::hasReward, false); });
    const auto report = surely([] {
        return ProtoManager::send(m_welfare_sdk_share_tos{.platform = "qq"});  // whichever it was
    });
    Bridge::hear("ShareController.shareSucc", [report](const std::string&) { report(); });
}
