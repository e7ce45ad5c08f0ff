// 支援: somebody of the team or the guild calls for help: the player may be with him at once.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/ui.h"
#include "proto/role.h"

static constexpr int kTeam = 1, kCalled = 7;

namespace {
/// The last call of a kind: an older one's end, or its refusal, must not take away the icon of the newer.
struct Calls {
    struct Last {
        int end = 0;  // time-out
        Ref<AlertView> question;
    };
    std::map<PushType, Last> last;
    std::optional<PushType> followed;  // he is on his way: a refused journey leaves its icon
};
}  // namespace

static PushType pushOf(const m_role2_call_toc& call) {
    return call.type == kTeam ? PushType::TeamCall : PushType::FamilyCall;
}
static int64_t secondsLeft(const m_role2_call_toc& call) { return call.timeout - GameGlobal().serverTime; }

static void ask(const m_role2_call_toc& call) {
    using HtmlUtil::font;
    const auto forget = [push = pushOf(call)] { MainUIPushView::removePush(push); };
    if (secondsLeft(call) <= 0) return forget();
    auto& shown = ofRole<Calls>().last[pushOf(call)].question;
    if (shown) shown->removeSelf();
    const auto go = [call] {
        ofRole<Calls>().followed = pushOf(call);
        SceneModule::startTransfer(call.map_id, call.tx, call.ty, kCalled);
    };
    auto* view = ui::createAlertView({.btns = {{"否", forget}, {"是", go}},
                                      .text = font(call.src_role_name, ui::color::red) + "在" +
                                              font(GameUtil::getMapName(call.map_id), ui::color::green) + "发起" +
                                              font(call.type == kTeam ? "队伍" : "行会", ui::color::green) +
                                              "支援，是否立即前往？",
                                      .silence = AlertView::Silence::Ignore});
    shown = view;
    Label* left = view->panel->addChild(ui::newLabel("", {.size = 18, .color = ui::color::red}),
                                        {view->panel->getContentSize().width / 2, 92});
    const auto count = [=](float) {
        if (secondsLeft(call) > 0) return left->setString(GameUtil::secondFormatTime3(secondsLeft(call)) + "内有效");
        forget();
        view->removeSelf();
    };
    count(0);
    TimerManager::every(view->scope, 1, count);
    Dispatcher::addEventListener(view->scope, EventType::MAP_TRANSFER_SUCC, [=] {
        forget();
        view->removeSelf();
    });
}

MODULE(supportCall) {
    Dispatcher::addEventListener(EventType::MAP_TRANSFER_SUCC, [] {
        if (const auto push = std::exchange(ofRole<Calls>().followed, {})) MainUIPushView::removePush(*push);
    });
    ProtoManager::addListenServer([](const m_role2_call_toc& call) {
        if (secondsLeft(call) <= 0) return;
        if (auto& older = ofRole<Calls>().last[pushOf(call)].question) older->removeSelf();
        MainUIPushView::removePush(pushOf(call));
        MainUIPushView::addPush(pushOf(call), [call] { ask(call); });
        Unasked::personAsks([call] { ask(call); });
        int& end = ofRole<Calls>().last[pushOf(call)].end;
        TimerManager::clearTimeOut(end);
        end = TimerManager::addTimeOut([call](float) { MainUIPushView::removePush(pushOf(call)); },
                                       float(secondsLeft(call)));
    });
}
