#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/miJingShiLian/MiJingShiLianEvents.h"
#include "gamecore/modules/miJingShiLian/MiJingShiLianModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

using Model = MiJingShiLianModel;

static void fill() {
    myRole().base.role_id = 4, myRole().attr.level = 126;
    Model& model = Model::getInstance();
    model.own = m_race_score_toc{.rank = 4, .score = 128};
    for (int i = 1; i <= 12; ++i) {
        const std::string name = ViewRegistry::somebody(i);
        model.ranks.push_back({i, name, 240 - i * 18});
        model.places.push_back({i, i, name, 130 - i, 23456789 - i * 1000000, 240 - i * 18});
    }
}
SHOW_VIEW(MiJingShiLianView) {
    fill();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MI_JING_SHI_LIAN_VIEW, OpenClose{.index = 1});
}
SHOW_VIEW(BattleOfHonorView) {
    fill();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MI_JING_SHI_LIAN_VIEW, OpenClose{.index = 2});
}
SHOW_VIEW(MaskedContestView) {
    fill();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MI_JING_SHI_LIAN_VIEW, OpenClose{.index = 3});
}
SHOW_VIEW(MjslRankView) {
    fill();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MI_JING_SHI_LIAN_RANK_VIEW, kOpen);
}
SHOW_VIEW(SeeMjslRankView) {
    fill();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SEE_MI_JING_SHI_LIAN_RANK_VIEW, kOpen);
}
SHOW_VIEW(MiJingShiLianInfoView) {
    fill();
    ViewRegistry::standsAt = {24, 30};
    MapPanels::showFor(GameGlobal().map.mapId = Model::kTrial.map);
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(BattleOfHonorInfoView) {
    MapPanels::showFor(GameGlobal().map.mapId = Model::kHonour.map);
    MapTime::set(GameGlobal().serverTime + 754);
}
SHOW_VIEW(BattleOfHonorLastView) {
    Model::getInstance().left = 3;
    MapPanels::showFor(GameGlobal().map.mapId = Model::kHonour.map);
    MapTime::set(GameGlobal().serverTime + 754);
}
