/*
 * Shows a picture of the wedding map with one button that sets out for it. Everything is built in
 * the constructor; the button keeps only this window and the map's row.
 */
#include "gamecore/modules/marriage/MarriageEnterView.h"

#include "gameconfig/mapClientVO.h"
#include "gameconfig/marriage.h"
#include "gamecore/common/MapPicture.h"
#include "gamecore/modules/marriage/MarriageModel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ui.h"

MarriageEnterView::MarriageEnterView() : BasePanel({.style = 2, .size = {480, 380}, .title = "婚礼殿堂"}) {
    Layout layout("MarriageEnterView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    // The row is used without a check, so the map named in the marriage rules must stand in
    // mapClientVO.
    const auto* land = gameconfig::mapClientVO[MarriageModel::rules().map];
    constexpr Size kSeen{440, 188};
    constexpr float kCloser = 1.6f;
    auto* hall = layout.add(this, make<MapPicture>(kSeen), "land", -1);
    hall->lookAt(land->mapId, land->cols / 2, 0, kCloser);  // it stands at the far end of the carpet
    layout.add(this, ui::newLabel("进入婚礼殿堂进行完婚！", {.size = 20, .color = ui::color::def}), "words");
    layout.add(this, ui::newRedButton("进 入", {180, 56}), "enter")->onClick([this, land] {
        // The change of map is started first, then the window closes.
        SceneModule::startChangeMap(land->mapId, land->liveMapX, land->liveMapY);
        onCloseClickedHandler();
    });
}
