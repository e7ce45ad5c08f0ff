// The recharge window, as somebody sees it who has paid a little.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/recharge/GoldChestView.h"
#include "gamecore/modules/recharge/GrowthModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/modules/yueka/YueKaModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Fills the models with sample data and only then opens the window, so the first drawing already
// finds it.
static void openPage(int page) {
    auto& facts = PlayerFacts::getInstance();
    // The amounts go into both the player facts and the role, so the two agree.
    facts.gold = myRole().attr.gold = 1288666, facts.gold_bind = myRole().attr.gold_bind = 56800;
    myRole().attr.super_vip_level = 1;
    VipModel::getInstance().info = {.super_vip_level = 1, .total_charge = 1800};
    auto& model = RechargeModel::getInstance();
    // The 7 sets all three store bits, so the same twelve packages appear on every platform. The
    // amounts are in tenths of a yuan: 180 stands for 18 yuan.
    model.setPackages({{1001, 180, 21001800, 7},
                       {1002, 60, 21000600, 7},
                       {1003, 300, 21003000, 7},
                       {1004, 980, 21009800, 7},
                       {1005, 1280, 21012800, 7},
                       {1006, 1980, 21019800, 7},
                       {1007, 3280, 21032800, 7},
                       {1008, 6480, 21064800, 7},
                       {1009, 10000, 21100000, 7},
                       {1010, 30000, 21300000, 7},
                       {1011, 50000, 21500000, 7},
                       {1012, 100000, 22000000, 7}});
    // The inner keys are amounts of gold, as goldOf returns them, not package ids. The two factors
    // bring out both wordings of the badge, 得双倍 and 得10倍.
    model.extras = {{RechargeModel::Extra::Double, {{3000, 2}}}, {RechargeModel::Extra::Multiple, {{9800, 10}}}};
    MainUIModel::getInstance().onSaveIconList({26, 27, 91, 92});
    openRecharge(page);
}

SHOW_VIEW(RechargeView) { openPage(RechargePage::Gold); }
SHOW_VIEW(InvestView) {
    // The pairs are step and state. Step 3 is in state 1, which also raises the notice, and step 4
    // with 0 is still ahead.
    GrowthModel::getInstance().setFundInfo({.type = 1, .gold_id = 1, .list = {{1, 2}, {2, 3}, {3, 1}, {4, 0}}});
    openPage(RechargePage::Investment);
}
SHOW_VIEW(GrowthFundView) {
    // Here the Fund type is filled under gold_id 2, the same pair the module asks for after
    // entering the game.
    GrowthModel::getInstance().setFundInfo({.type = 2, .gold_id = 2, .list = {{32, 2}, {33, 2}, {34, 1}, {35, 0}}});
    openPage(RechargePage::Fund);
}
SHOW_VIEW(YueKaView) {
    myRole().base.role_name = "慕容剑心无极";
    // The card runs for 29 days, 2 hours, 1 minute and 40 seconds from the server time, so the
    // rest is no whole number of days.
    YueKaModel::getInstance().updateYueKaInfo(
        {.vip_level = 1, .expiration_time = GameGlobal().serverTime + 29 * 86400 + 7300});
    openPage(RechargePage::MonthCard);
}
SHOW_VIEW(GoldChestView) {
    // This must come first, as it fills the packages from which front() takes one. The panel opens
    // for that package without checking that it is a chest.
    openPage(RechargePage::Gold);
    GoldChestView::open(RechargeModel::getInstance().packages.front());
}
