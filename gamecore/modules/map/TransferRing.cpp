/*
 * Paints the state of the worn ring and turns a tapped tile into a transfer. The constructor
 * builds the line and the button, a timer repaints both while the node is on show, and carryTo
 * starts the journey. Ring and remaining rest are read anew at each call, so flies_ is the one
 * thing remembered between them.
 */
#include "gamecore/modules/map/TransferRing.h"

#include <algorithm>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/ui.h"

static constexpr int kPlace = 151, kByRing = 4;

const GoodsModel* TransferRing::worn() {
    const GoodsModel* ring = myRole().getEquipsByLoadPosition(kPlace);
    return ring && ring->p_goods.id ? ring : nullptr;
}
// An end_time of 130 at server time 100 gives 30, and one already past is held at 0. No ring gives
// 0 as well, so callers ask worn() too.
int TransferRing::secondsLeft() {
    const GoodsModel* ring = worn();
    return ring ? int(std::max<int64_t>(0, ring->p_goods.end_time - GameGlobal().serverTime)) : 0;
}

TransferRing::TransferRing() {
    Layout layout("TransferRing");
    line_ = layout.add(this, ui::newLabel("", {.size = 18, .color = ui::color::plain}), "countdownLabel", {0, 0.5f});
    mode_ = layout.add(this, ui::newBlueButtonSmall("切换瞬移模式", {150, 42}), "transmodebtn");
    mode_->onClick([this] {
        if (!worn()) return NotifyOnScreen::add("传送戒指：未获取");
        flies_ = !flies_;
        show();
    });
    show();
}
void TransferRing::onEnter() {
    TimerManager::every(scope, 1, [this](float) { show(); });
}

void TransferRing::show() {
    const int left = secondsLeft();
    line_->setString("传送戒指：" + (!worn()  ? "未获取"
                                     : left   ? std::to_string(left) + "秒"
                                     : flies_ ? "点击小地图任意点可瞬移"
                                              : "点击按钮切换瞬移模式"));
    mode_->setString(flies_ ? "切换正常模式" : "切换瞬移模式");
    mode_->setGrey(!worn() || left);
}

bool TransferRing::carryTo(Tile to) {
    // flies_ stays set when the ring is taken off or begins to rest, so the mode alone does not
    // suffice here.
    if (!flies_ || !worn() || secondsLeft()) return false;
    SceneModule::startTransfer(GameGlobal().map.mapId, to.x, to.y, kByRing);
    return true;
}
