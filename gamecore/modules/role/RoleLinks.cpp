// Links that lead to a system of the role.
#include <iterator>

#include "gamecore/common/rules/Links.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {
using R = RoleModel;

/// Announcements that name their type have another order than the other links.
constexpr int kWithType[] = {
    R::ZUOQILOADPOSITION,   R::CHIBANGLOADPOSITION, R::JUEWEILOADPOSITION, R::ZHENFALOADPOSITION,
    R::LINGHUOLOADPOSITION, R::XINHUNLOADPOSITION,  R::YIJINGLOADPOSITION, 0};
constexpr int kWithout[] = {
    R::ZUOQILOADPOSITION,  R::CHIBANGLOADPOSITION, R::JUEWEILOADPOSITION, 0,
    R::ZHENFALOADPOSITION, R::LINGHUOLOADPOSITION, R::XINHUNLOADPOSITION, R::YIJINGLOADPOSITION};

void show(int position, const std::string& tooEarly) {
    if (!position) return;
    if (myRole().getOrder(position) <= 0) return NotifyOnScreen::add(tooEarly);
    Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.loadPositions = position});
}

void fromChat(const Links::Values& values) {
    const int number = values.empty() ? 0 : int(values[0]);
    if (number < 1 || number > int(std::size(kWithout))) return;
    const int position = (values.size() > 1 ? kWithType : kWithout)[number - 1];
    if (const int place = R::getIndexByKind(position))
        show(position, std::string("当前暂未开启人物") + R::kSystems[place - 1].name + "！");
}

void fromGuide(const Links::Values& values) {
    constexpr int kSoulTraining = 9, kRing = 4;  // the ring has two numbers
    const int number = values.empty() ? 0 : int(values[0]);
    if (number == kSoulTraining)  // always the first tab
        return Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.index = 1});
    if (number < 1 || number > int(std::size(kWithout)))  // the last tab, wherever that is
        return Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.index = 99});
    show(number == kRing ? R::ZHENFALOADPOSITION : kWithout[number - 1], "系统尚未开放");
}

}  // namespace

MODULE(roleLinks) {
    constexpr int kAdvance = 63;
    Links::provide(Links::Chat, kAdvance, fromChat);
    Links::provide(Links::Guide, kAdvance, fromGuide);
    Links::provide("MOUNT", [](auto&) { fromGuide({1}); });
}
