// What the links of announcements open, by their type.
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/chat/ChatLinks.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapTravel.h"

namespace {

struct Action {
    int type;
    std::string_view window;
    int level = 0;  // from which on it opens
    const char* tooEarly = "";
};
constexpr Action kActions[] = {
    {4, "OPEN_CLOSE_FORGE_VIEW"},
    {8, "OPEN_CLOSE_FAMILYLIST_VIEW"},
    {11, "OPEN_CLOSE_SHOP_VIEW"},
    {22, "OPEN_CLOSE_ACTIVITY_PLAY_VIEW"},
    {23, "OPEN_CLOSE_RANKING_VIEW"},
    {29, "OPEN_CLOSE_ACHIEVEMENT_VIEW"},
    {42, "OPEN_CLOSE_ONLINEREWARD_VIEW"},
    {46, "OPEN_SOME_FIRST_RECHARGE_VIEW"},
    {56, "OPEN_CLOSE_XINFUTEHUI_VIEW"},
    {57, "OPEN_CLOSE_VIP_VIEW"},
    {65, "OPEN_CLOSE_FIND_TREASURE_VIEW"},
    {67, "OPEN_CLOSE_DAILY_RECHARGE_VIEW"},
    {70, "OPEN_CLOSE_REALM_VIEW"},
    {96, "OPEN_CLOSE_XINFUTEHUI_VIEW"},
    {97, "OPEN_CLOSE_DOMINATE_VIEW", 80, "人物等级达到80级时开放！"},
    {208, "OPEN_SOME_FIRST_RECHARGE_VIEW"},
    {209, "OPEN_CLOSE_JIERI_VIEW"},
    {211, "OPEN_CLOSE_STALL_VIEW", 60, "60级才可以进行摆摊！"},
    {213, "OPEN_CLOSE_DAYSPECIAL_VIEW"},
    {216, "OPEN_CLOSE_DOMINATE_VIEW"},
    {218, "OPEN_CLOSE_ROLE_VIEW"},
    {219, "OPEN_CLOSE_ROLE_VIEW"},
    {222, "OPEN_CLOSE_QUANMINGKUAFU_VIEW"},
    {230, "OPEN_BOSS_SUBVIEW_FROM_CHAT"},
    {246, "OPEN_CLOSE_GOD_STONE_VIEW"},
    {247, "OPEN_CLOSE_LOTTERY_VIEW"},
    {250, "OPEN_CLOSE_OPEN_SERVER_ACT_VIEW"},
    {252, "OPEN_CLOSE_CELEBRATION_VIEW"},
    {253, "OPEN_CLOSE_HE_FU_HUO_DONG_VIEW"},
    {261, "OPEN_CLOSE_REBATE_ACT_VIEW"},
    {267, "OPEN_CLOSE_COLLEGE_VIEW"},
    {273, "OPEN_CLOSE_GOD_OF_WAR_VIEW"},
    {274, "OPEN_CLOSE_RECHARGE_VIEW"},
    {276, "OPEN_CLOSE_TIMERBUY_VIEW"},
    {278, "OPEN_CLOSE_ZHONGFU_VIEW"},
    {285, "OPEN_CLOSE_ZHULIN_VIEW"},
    {999, "OPEN_CLOSE_BAIFU_VIEW"},
    {1000, "OPEN_CLOSE_CROSS_SERVER_ONE_VS_ONE_VIEW", 120, "跨服英雄会活动120级才可以参加！"},
    {1001, "OPEN_CLOSE_CROSS_SEVER_THREE_VS_THREE_VIEW", 120, "跨服3V3活动120级才可以参加！"},
};
constexpr int kAdvance = 63, kMeetNpc = 69, kWalkToNpc = 86;

/// Links that name their type have another order than those that leave it out.
void showSystem(const std::vector<int>& values) {
    using R = RoleModel;
    constexpr int kWithType[] = {
        R::ZUOQILOADPOSITION,   R::CHIBANGLOADPOSITION, R::JUEWEILOADPOSITION, R::ZHENFALOADPOSITION,
        R::LINGHUOLOADPOSITION, R::XINHUNLOADPOSITION,  R::YIJINGLOADPOSITION, 0};
    constexpr int kWithout[] = {
        R::ZUOQILOADPOSITION,  R::CHIBANGLOADPOSITION, R::JUEWEILOADPOSITION, 0,
        R::ZHENFALOADPOSITION, R::LINGHUOLOADPOSITION, R::XINHUNLOADPOSITION, R::YIJINGLOADPOSITION};
    const int number = values.empty() ? 0 : values[0];
    if (number < 1 || number > int(std::size(kWithout))) return;
    const int position = (values.size() > 1 ? kWithType : kWithout)[number - 1];
    if (!position) return;
    if (myRole().getOrder(position) > 0)
        return Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.loadPositions = position});
    for (const auto& system : R::kSystems)
        if (system.position == position) NotifyOnScreen::add(std::string("当前暂未开启人物") + system.name + "！");
}

}  // namespace

void ChatLinks::follow(int type, const std::vector<int>& values) {
    if (type == kAdvance) return showSystem(values);
    if (type == kMeetNpc || type == kWalkToNpc) {
        if (!values.empty()) GameUtil::findNpcAndOpen(values[0]);
        return;
    }
    for (const Action& action : kActions) {
        if (action.type != type) continue;
        if (myRole().attr.level < action.level) return NotifyOnScreen::add(action.tooEarly);
        Dispatcher::openByName(action.window);
    }
}
