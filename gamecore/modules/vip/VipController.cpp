#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/scanQRCode/ScanQRCodeModel.h"
#include "gamecore/modules/vip/VipModel.h"

void VipModel::setFrechangeInfo(const m_get_frechangeinfo_toc& record) {
    frechangeInfo = record;
    ScanQRCodeModel::getInstance().setQRLoginCfgInfo(record);
    modelChanged(&VipModel::frechangeInfo);
    Dispatcher::dispatchEvent(EventType::REQUEST_MODIFY_MAINUI_ICON, HudIcons{.floor = 3});
}

MODULE(vip) {
    ProtoManager::addListenServer(
        [](const m_get_frechangeinfo_toc& record) { VipModel::getInstance().setFrechangeInfo(record); });
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { ProtoManager::send(m_get_frechangeinfo_tos{}); });
}
