/*
 * Sets up sample states under which the castle's windows can be looked at without a real siege.
 * Model data mostly goes in first and the opening event follows, the same event the game uses, so
 * the windows come up through PanelManager. The siege panel belongs to a map instead and is shown
 * by entering that map's number.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/warOfCity/SiegePanel.h"
#include "gamecore/modules/warOfCity/WarOfCityEvents.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/ui/ViewRegistry.h"

using namespace EventType;

static void tell(const m_siege_info_toc& lord) {
    WarOfCityModel::getInstance().setModel(&WarOfCityModel::siege_info, lord, true);
}
SHOW_VIEW(CastellanView) {
    myRole().attr.level = 84;
    tell({.king_id = 5,
          .king_name = "慕容剑心五六七",
          .king_family = 3,
          .king_category = 1,
          .king_sex = 1,
          .king_skin = {.weapon = 1011015, .clothes = 1021014}});
    Dispatcher::dispatchEvent(OPEN_CLOSE_CASTELLAN_VIEW, kOpen);
}
SHOW_VIEW(CastellanViewWithoutLord) {
    // An empty message still counts as told: siege_info is set with king_id 0, which means no
    // lord, not an unknown one.
    tell({});
    Dispatcher::dispatchEvent(OPEN_CLOSE_CASTELLAN_VIEW, kOpen);
}
SHOW_VIEW(CastellanViewOfMage) {
    // Category 2 matches the figure Mage, which is 3, because figures are the category + 1.
    RankingModel::getInstance().setFirstCateData(
        {{.category = 2, .role_id = 5, .sex = 2, .skin = {.weapon = 1012015, .clothes = 1022014}}});
    Dispatcher::dispatchEvent(OPEN_CLOSE_CASTELLAN_VIEW, OpenClose{.index = WarOfCityModel::Mage});
}
SHOW_VIEW(SignUpView) { Dispatcher::dispatchEvent(OPEN_CLOSE_SIGN_UP_VIEW, kOpen); }
SHOW_VIEW(SignUpViewOfPalace) { Dispatcher::dispatchEvent(OPEN_CLOSE_SIGN_UP_VIEW, OpenClose{.index = 2}); }
SHOW_VIEW(BaoMingLieBiaoView) {
    // Opened before the guilds are set, so the list has to redraw itself on the model's change.
    // Nine names against six visible rows make it scroll.
    Dispatcher::dispatchEvent(OPEN_CLOSE_BAO_MING_LIE_BIAO_VIEW, kOpen);
    std::vector<p_siege_family> families;
    for (const char* name : {"天下第一大行会", "听雪楼", "墨家机关城", "江湖夜雨", "剑舞红尘", "一笑倾城", "风云会",
                             "大秦铁骑", "踏雪寻梅"})
        families.push_back({int(families.size()) + 1, name});
    WarOfCityModel::getInstance().setModel(&WarOfCityModel::families, families, true);
}
SHOW_VIEW(SiegePanel) {
    ViewRegistry::standsAt = {32, 37};
    MapPanels::showFor(GameGlobal().map.mapId = SiegePanel::kMap);
    // Leaves 154 seconds on the clock, 2 minutes and 34.
    MapTime::set(GameGlobal().serverTime + 154);
}
SHOW_VIEW(ZhaoShuView) {
    tell({.king_id = 5,
          .king_name = "慕容剑心五六七",
          .king_sex = 1,
          .king_skin = {.weapon = 1011015, .clothes = 1021014}});
    // The lord's name has to equal king_name above, or the edict appears without his figure beside
    // it.
    Dispatcher::dispatchEvent(OPEN_CLOSE_ZHAO_SHU_VIEW, ZhaoShu{kOpen, "江湖第一高手盟", "慕容剑心五六七"});
}
