#include "gamecore/modules/marriage/MarriageEnterView.h"

#include "gameconfig/mapClientVO.h"
#include "gameconfig/marriage.h"
#include "gamecore/common/Stage.h"
#include "gamecore/modules/marriage/MarriageModel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ui.h"

MarriageEnterView::MarriageEnterView() : BasePanel({.style = 2, .size = {480, 380}, .title = "婚礼殿堂"}) {
    Layout layout("MarriageEnterView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    const auto* land = gameconfig::mapClientVO[MarriageModel::rules().map];
    layout.add(this, make<Stage>(Size{440, 184}, Stage::Hall::Empty), "land")->showLand(land->mapId);
    layout.add(this, ui::newLabel("进入婚礼殿堂进行完婚！", {.size = 20, .color = ui::color::def}), "words");
    layout.add(this, ui::newRedButton("进 入", {180, 56}), "enter")->onClick([this, land] {
        SceneModule::startChangeMap(land->mapId, land->liveMapX, land->liveMapY);
        onCloseClickedHandler();
    });
}
