// The guilds' own land.
#include "gameconfig/mapClientVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/common/Stage.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/familyMap/FamilyMapView.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamFightEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_FAMILYMAP_VIEW{"OPEN_CLOSE_FAMILYMAP_VIEW"};
}

static constexpr int kLand = 67001, kKeeper = 10000310;

FamilyMapView::FamilyMapView() : BasePanel({.style = 2, .size = {640, 440}, .title = "行会地图"}) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -3);
    Stage* land =
        addChild(make<Stage>(Size{inner.width - 24, 224}, Stage::Hall::No), {inner.center().x, inner.top() - 122}, -2);
    land->showLand(kLand);
    if (const auto* keeper = gameconfig::npcBaseVo[kKeeper])
        addChild(make<HtmlLabel>(std::string(keeper->content),
                                 HtmlLabel::Options{.width = inner.width - 60, .fontSize = 21, .centered = true}),
                 {inner.center().x, inner.y + 110})
            ->setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newBlueButton("行会诛魔"), {inner.center().x - 90, inner.y + 44})->onClick([this] {
        onCloseClickedHandler();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_TEAM_MANAGER_VIEW, kOpen);
    });
    addChild(ui::newRedButton("立即前往"), {inner.center().x + 90, inner.y + 44})->onClick([this] {
        const auto* map = gameconfig::mapClientVO[kLand];
        if (!map) return;
        SceneModule::startChangeMap(kLand, map->liveMapX, map->liveMapY);
        onCloseClickedHandler();
    });
}

MODULE(familyMap) { PanelManager::opens<FamilyMapView>(EventType::OPEN_CLOSE_FAMILYMAP_VIEW); }

SHOW_VIEW(FamilyMapView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILYMAP_VIEW, kOpen); }
