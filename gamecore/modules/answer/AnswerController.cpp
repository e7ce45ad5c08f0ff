// 答题: the quiz.
#include "gamecore/modules/answer/AnswerController.h"

#include "gameconfig/answer.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/answer/AnswerEnterView.h"
#include "gamecore/modules/answer/AnswerEvents.h"
#include "gamecore/modules/answer/AnswerInfoView.h"
#include "gamecore/modules/answer/AnswerModel.h"
#include "gamecore/modules/answer/AnswerRankView.h"
#include "gamecore/modules/answer/AnswerView.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/scene/MapThings.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/dungeon.h"
#include "proto/map.h"

namespace {

constexpr int kQuizMap = 300001, kAsks = 9;
constexpr int kTooLate = 6;  // seconds before the elders' new questions nobody answers an old one any more

/// Right, wrong or too late, over the hero's head.
void showMark(int result) {
    constexpr const char* kMarks[] = {"#common/answer3.png", "#common/answer2.png", "#common/answer1.png"};
    if (result < 1 || result > 3) return;
    static Ref<Node> mark;
    if (mark) mark->removeSelf();
    mark = LayerManager().topLayer->addChild(ui::newSpr(kMarks[result - 1]), VisibleRect::center() + Vec2{0, 170}, 200);
    if (mark)
        TimerManager::after(mark->scope, 2, [] {
            if (mark) mark->removeSelf();
        });
}

void answer_question(const m_answer_question_toc& m) {
    if (!gameconfig::answer[m.question_id]) return;
    AskedQuestion asked;
    asked.data = m;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ANSWER_VIEW, asked);
}

void closeQuestion() {
    AskedQuestion none;
    none.close = true;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ANSWER_VIEW, none);
}

/// A late one may be about a question that he has closed since.
void answer_submit(const m_answer_submit_toc& m) {
    const auto* question = PanelManager::getView<AnswerView>();
    if (!question || !question->isAnswered()) return;
    showMark(m.result);
    closeQuestion();
}

void answer_ready_notify(const m_answer_ready_notify_toc& m) {
    AnswerModel::getInstance().nextElders = GameGlobal().serverTime + m.left_seconds;
    if (m.left_seconds <= kTooLate && PanelManager::getView<AnswerView>()) {
        closeQuestion();
        showMark(3);
    }
    NotifyOnScreen::add(std::to_string(m.left_seconds) + "秒后刷新答题老人");
}

/// Tells only what changed.
void answer_info(const m_answer_info_toc& m) {
    AnswerModel::Standing now = AnswerModel::getInstance().standing;
    now.my_score = m.my_score.value_or(now.my_score);
    now.my_rank = m.my_rank.value_or(now.my_rank);
    if (!m.ranks.empty()) now.ranks = m.ranks;
    AnswerModel::getInstance().setModel(&AnswerModel::standing, now);
}

}  // namespace

void AnswerController::enterAnswerMap() { ProtoManager::send(m_common_fb_enter_tos{.fb_map_id = kQuizMap}); }
void AnswerController::RequestsubmitQuestionAnswer(int64_t npc_id, int question_id, int answer) {
    ProtoManager::send(m_answer_submit_tos{.npc_id = npc_id, .question_id = question_id, .answer = answer});
}

MODULE(answer) {
    PanelManager::opens<AnswerEnterView>(EventType::OPEN_ANSWER_ENTER_VIEW);
    ActivityCalls::letIn(47, AnswerController::enterAnswerMap);
    PanelManager::opens<AnswerView>(EventType::OPEN_CLOSE_ANSWER_VIEW);
    ProtoManager::addListenServer(answer_question);
    ProtoManager::addListenServer(answer_submit);
    ProtoManager::addListenServer(answer_ready_notify);
    PanelManager::opens<AnswerRankView>(EventType::OPEN_CLOSE_ANSWER_RANK_VIEW);
    ProtoManager::addListenServer(answer_info);
    MapPanels::provide([](int map) { return mapKind(map) == MapKind::Quiz; }, [] { return make<AnswerInfoView>(); });
    MapThings::provide(30000101, 30000199, [](int64_t elder) {
        ProtoManager::send(m_monster_touch_tos{.monster_id = elder, .status = kAsks});
    });
    Dispatcher::addEventListener(EventType::SCENE_NET_CONNECTED, [](bool connected) {
        if (!connected) closeQuestion();  // the verdict may be lost
    });
    Dispatcher::addEventListener(EventType::MAP_ENTER, [] {
        if (mapKind() == MapKind::Quiz) return;
        closeQuestion();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ANSWER_RANK_VIEW, kClose);
        AnswerModel::getInstance().setModel(&AnswerModel::standing, AnswerModel::Standing());
    });
}
