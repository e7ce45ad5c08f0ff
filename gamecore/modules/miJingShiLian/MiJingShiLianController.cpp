// 秘境试炼, 荣誉之战, 比武大会: the trial of the secret realm, the battle of honour and the masked contest: what the server tells, and what follows from it.
#include "gameconfig/npcBaseVo.h"
#include "gameconfig/titleVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/CountDownPlate.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Calm.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/miJingShiLian/MiJingShiLianEvents.h"
#include "gamecore/modules/miJingShiLian/MiJingShiLianView.h"
#include "gamecore/modules/miJingShiLian/RaceNotice.h"
#include "gamecore/modules/miJingShiLian/RacePanels.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/util/VisibleRect.h"

namespace {

using Model = MiJingShiLianModel;
constexpr int kEnvoy = 2100101;
Model& model() { return Model::getInstance(); }

/// What comes on which map: often told while one is still on the way there.
struct Coming {
    const char* words = "";
    int64_t time = 0;
    int map = 0;
    Ref<> plate;
};
Coming& coming() { return ofRole<Coming>(); }

/// One at a time, and only on its map.
void showComing() {
    constexpr float kBelowTop = 120;
    Coming& now = coming();
    if (now.plate) now.plate->removeSelf();
    if (GameGlobal().map.mapId != now.map || now.time <= GameGlobal().serverTime) return;
    const Rect screen = VisibleRect::getVisibleRect();
    now.plate = LayerManager().uiLayer->addChild(make<CountDownPlate>(now.words, now.time),
                                                 Vec2{screen.width / 2, screen.height - kBelowTop}, 12);
    now.plate->setName("raceCountDown");
}
void showCountDown(const char* words, int64_t time, int map) {
    const Ref<> former = coming().plate;
    coming() = {words, time, map, former};
    showComing();
}

/// Who waits for the final reads that he is in it until he is fetched. Once he is there, nothing lies over the fight.
void goesOn() {
    static constexpr const char* kWords = "恭喜你获得进入决赛资格,自动进入决赛场景";
    constexpr float kFetched = 2;
    const auto tell = [] { NotifyOnScreen::add(kWords, {.delay = 4}); };
    TimerManager::addTimeOut(
        [tell](float) {
            if (GameGlobal().map.mapId == Model::kMaskedFinal) return tell();
            Node* dialog = ui::createAlertView({.btns = {{"我知道了"}}, .text = kWords});
            Dispatcher::addEventListener(dialog->scope, EventType::CHANGED_MAP, [=] {
                tell();
                dialog->removeSelf();
            });
        },
        kFetched);
}

void notice(const m_race_notify_toc& m) {
    enum { GoesOn = 2, Foes = 10 };
    constexpr int kWarning = 5;  // seconds
    if (m.type == Foes) return showCountDown("敌我关系即将改变", GameGlobal().serverTime + kWarning, Model::kTrial.map);
    if (m.type == GoesOn) return goesOn();
    const bool hasEnvoy = gameconfig::npcBaseVo[kEnvoy];
    const std::string text = describeResult(m, hasEnvoy);
    Calm::ask([text, hasEnvoy] {
        std::vector<AlertView::Button> buttons{{}};
        if (hasEnvoy) buttons.push_back({"", [] { GameUtil::findNpcAndOpen(kEnvoy); }});
        ui::createAlertView(
            {.btns = buttons, .text = text, .alertTag = "surbtn", .silence = AlertView::Silence::Ignore});
    });
}

void honourEnds(const m_war_terminator_result_toc& m) {
    const std::string text = m.win_result ? "恭喜你在本次荣耀之战活动中获胜，请点击邮件领取获胜奖励！"
                                          : "你当前已退出荣耀之战活动地图，请点击邮件领取参与奖励！";
    Calm::ask([text] {
        ui::createAlertView({.btns = {{"前往领取", [] { Dispatcher::openByName("OPEN_CLOSE_MAIL_VIEW"); }}},
                             .text = text,
                             .alertTag = "goBtn",
                             .silence = AlertView::Silence::Ignore});
    });
}

}  // namespace

std::string describeResult(const m_race_notify_toc& m, bool hasEnvoy) {
    constexpr int kFinal = 3;
    const bool isFinal = m.type == kFinal;
    std::string text = std::string("你在本次") + (isFinal ? "决赛" : "预赛") + "中获得了" + std::to_string(m.score) +
                       "积分,排名" + std::to_string(m.rank);
    const auto* title = isFinal && m.title > 0 ? gameconfig::titleVO[m.title] : nullptr;
    if (title) text += ",获得" + std::string(title->name) + "称号";
    if (!hasEnvoy) return text + "。";
    return text + (isFinal ? ",是否寻路到比武使者处领取丰厚奖励？" : ",是否自动寻路到比武使者处领取丰厚奖励?");
}

MODULE(miJingShiLian) {
    PanelManager::opens<MiJingShiLianView>(EventType::OPEN_CLOSE_MI_JING_SHI_LIAN_VIEW);
    PanelManager::opens<MjslRankView>(EventType::OPEN_CLOSE_MI_JING_SHI_LIAN_RANK_VIEW);
    PanelManager::opens<SeeMjslRankView>(EventType::OPEN_CLOSE_SEE_MI_JING_SHI_LIAN_RANK_VIEW);
    for (const auto* contest : {&Model::kTrial, &Model::kHonour})
        ActivityCalls::letIn(contest->activity,
                             [contest] { ProtoManager::send(m_race_join_tos{.activity_id = contest->race}); });
    MapPanels::provide<MiJingShiLianInfoView>(Model::kTrial.map, Model::kTrial.map);
    MapPanels::provide<MiJingShiLianInfoView>(Model::kMasked.map, Model::kMaskedFinal);
    MapPanels::provide<BattleOfHonorInfoView>(Model::kHonour.map, Model::kHonour.map);
    const auto quit = [] { ProtoManager::send(m_race_quit_tos{}); };
    WaysOut::add({.first = Model::kTrial.map, .last = Model::kTrial.map, .leave = quit, .hasMedicine = false});
    WaysOut::add({.first = Model::kMasked.map, .last = Model::kMaskedFinal, .leave = quit});
    WaysOut::add({.first = Model::kHonour.map,
                  .last = Model::kHonour.map,
                  .question = "是否退出当前活动地图？活动开始后将不能再次进入！",
                  .leave = quit});
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] {
        showComing();
        // what was told of an earlier one
        if (const int map = GameGlobal().map.mapId; map == Model::kHonour.map || map == Model::kTrial.map) return;
        model().begins = 0;
        model().setModel(&Model::left, std::optional<int>());
        model().setModel(&Model::own, std::optional<m_race_score_toc>(), true);
    });

    ProtoManager::addListenServer([](const m_race_join_toc&) {});
    ProtoManager::addListenServer([](const m_race_quit_toc&) {});
    ProtoManager::addListenServer([](const m_race_start_toc& m) {
        constexpr int kUsual = 120;  // seconds
        if (m.activity_id != Model::kHonour.race) return;
        model().begins = m.countdown.value_or(GameGlobal().serverTime + kUsual);
        showCountDown("荣耀之战即将开始", model().begins, Model::kHonour.map);
    });
    ProtoManager::addListenServer([](const m_race_end_toc& m) {
        if (m.activity_id != Model::kTrial.race) return;
        if (model().own)
            NotifyOnScreen::add("您在秘境试炼中获得第" + std::to_string(model().own->rank) + "名，奖励已随信送达！");
        Calm::ask([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MI_JING_SHI_LIAN_RANK_VIEW, kOpen); });
    });
    ProtoManager::addListenServer([](const m_race_rank_toc& m) { model().setModel(&Model::ranks, m.list, true); });
    ProtoManager::addListenServer(
        [](const m_race_score_toc& m) { model().setModel(&Model::own, std::optional(m), true); });
    ProtoManager::addListenServer([](const m_race_rank2_toc& m) {
        if (m.list.empty()) return;
        auto places = m.list;
        std::ranges::stable_sort(places, {}, &p_race_place::rank);
        model().setModel(&Model::places, std::move(places), true);
    });
    ProtoManager::addListenServer(notice);
    ProtoManager::addListenServer(
        [](const m_war_terminator_info_toc& m) { model().setModel(&Model::left, std::optional<int>(m.role_num)); });
    ProtoManager::addListenServer(honourEnds);
}
