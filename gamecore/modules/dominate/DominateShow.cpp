#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dominate/DominateEvents.h"
#include "gamecore/modules/dominate/ZhuShenZhanModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(int tab, int level) {
    myRole().attr.category = 1, myRole().attr.level = level;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DOMINATE_VIEW, OpenClose{.index = tab});
}
SHOW_VIEW(DominateView) {
    ZhuShenZhanModel::getInstance().told(125, 210008);
    open(1, 79);
}
SHOW_VIEW(DominateViewOfBeginner) {
    ZhuShenZhanModel::getInstance().told(0, 0);
    open(1, 11);
}
SHOW_VIEW(DominateViewOfSecondChapter) {
    ZhuShenZhanModel::getInstance().told(0, 210012);
    open(1, 80);
}
SHOW_VIEW(DominateViewOfSiege) {
    WarOfCityModel::getInstance().hidesWings = false;  // the flags on their backs belong to their dress
    open(2, 84);
    const auto who = [](int title, const char* name, int category, int step) {
        return p_siege_office{.title = title,
                              .rolename = name,
                              .category = category,
                              .sex = getClassLook(category, step).sex,
                              .skin = getClassLook(category, step).skin};
    };
    WarOfCityModel::getInstance().setModel(
        &WarOfCityModel::offices,
        m_siege_office_roles_toc{
            .family_name = "天下第一大行会",
            .list = {who(3, "听雨轩主", 2, 12), who(1, "慕容剑心五六七", 1, 15), who(2, "一笑倾城", 3, 14),
                     who(3, "剑舞红尘", 1, 11), who(3, "墨染青衣", 3, 12)}},
        true);
}
SHOW_VIEW(DominateViewOfVacantSiege) { open(2, 84); }
