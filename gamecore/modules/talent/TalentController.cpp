// 天赋: a tree of talents.
#include "gamecore/modules/talent/TalentController.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/modules/talent/TalentActivateView.h"
#include "gamecore/modules/talent/TalentEvents.h"
#include "gamecore/modules/talent/TalentModel.h"
#include "gamecore/modules/talent/TalentPointsView.h"
#include "gamecore/modules/talent/TalentTrainingView.h"
#include "gamecore/ui/UITabBasePanel.h"
#include "proto/talent.h"

namespace {

constexpr int kCrystal = 20000629;
// One name for the timer, so that watchTraining() can clear the one it started before.
constexpr const char* kTimer = "talentTraining";

TalentModel& model() { return TalentModel::getInstance(); }

// The window with its three tabs. An index below 1 opens the first; the points tab gets a callback
// that turns to the third.
class TalentView : public UITabBasePanel {
public:
    explicit TalentView(const OpenClose& what)
        : UITabBasePanel(
              {.title = "#talent/talent_title.png"},
              {{"天赋激活", [](Size room) { return make<TalentActivateView>(room); }},
               {"天赋点", [this](Size room) { return make<TalentPointsView>(room, [this] { showIndex(3); }); }},
               {"潜能训练", [](Size room) { return make<TalentTrainingView>(room); }}},
              {.first = std::max(1, what.index), .notice = [](int index) -> RedMark {
                   // Tab 1 is marked while there are talent points, tab 2 when the bag pays for
                   // the next potential point, tab 3 for a slot that is idle or finished.
                   const bool isNews = index == 1   ? model().isNotice_skill()
                                       : index == 2 ? model().isNotice_point()
                                                    : model().isNotice_train();
                   return isNews ? "N" : "";
               }}) {}
    void onEnter() override {
        UITabBasePanel::onEnter();
        // The marks depend on the talents and on the bag, so a change of either flushes them.
        model().registerModelChanged(scope, &TalentModel::state, [this] { getTabBar()->flushView(); });
        BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { getTabBar()->flushView(); });
    }
};

/// The light of a new talent point flies to the tree, and he follows it.
void celebratePoint() {
    auto* window = PanelManager::getView<TalentView>();
    if (!window) return;
    const Node* tab = window->getTabBar()->getButtonAtIndex(1);
    SystemOpened news{kOpen, SystemOpened::TalentSkill};
    news.endPoint = tab->toScreen()(tab->getBox().center());
    // The window may be closed while the light flies, hence the test before it is used.
    news.endCallback = [view = Ref(window)] {
        if (view) view->showIndex(1);
    };
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW, news);
}

template <class F>
void change(F how) {
    // The state is written in place, which tells nobody; the announcement follows once, after how
    // has set all its fields, so that listeners do not see half an answer.
    how(model().state);
    model().modelChanged(&TalentModel::state);
}

/// Training ends by the server's clock, whatever the phone did meanwhile.
void watchTraining() {
    // Counted from the clock each time, as a training that ends changes nothing in the stored
    // state.
    const auto running = [] {
        return std::ranges::count_if(model().state.trainings, [](auto& t) {
            return model().getCurTrainingStatus(t.id).status == TalentModel::Training;
        });
    };
    // Cleared first, so that repeated calls leave at most one timer, and none when nothing runs.
    TimerManager::clearTimer(kTimer);
    if (!running()) return;
    TimerManager::addTimer(
        kTimer,
        [running, before = running()](float) {
            // Two are running and one ends: 1 differs from 2, the watch starts again with 1 as its
            // measure, and the model is announced by hand because its data are still the same.
            // After the last one the timer stays cleared.
            if (running() == before) return;
            watchTraining();
            model().modelChanged(&TalentModel::state);
        },
        1);
}

void askAll() {
    // Each answer replaces its own fields of the state, so it does not matter which comes first.
    ProtoManager::send(m_talent_skill_info_tos{});
    ProtoManager::send(m_talent_point_info_tos{});
    ProtoManager::send(m_talent_train_info_tos{});
}

void listenToTree() {
    ProtoManager::addListenServer([](const m_talent_skill_info_toc& m) {
        // Frees the next request, also after a reset, which leaves that to this answer.
        TalentController::asking().answered();
        change([&](auto& s) {
            s.total_points = m.total_point, s.skills = {m.active_skills.begin(), m.active_skills.end()};
        });
    });
    ProtoManager::addListenServer([](const m_talent_skill_active_toc& m) {
        // Freed before the error is looked at, so that a refusal does not block the next step; the
        // state then stays as it was.
        TalentController::asking().answered();
        if (Helper::errorHandler(m.error_code))
            change([&](auto& s) { s.total_points = m.total_points, s.skills.push_back(m.skill_id); });
    });
    ProtoManager::addListenServer([](const m_talent_skill_reset_toc& m) {
        // Only a refusal frees the next request here; after a success the info handler above does
        // it.
        if (!Helper::errorHandler(m.error_code)) return TalentController::asking().answered();
        NotifyOnScreen::add("天赋重置成功！");
        ProtoManager::send(m_talent_skill_info_tos{});  // until then nothing else is asked
    });
}
void listenToPoints() {
    ProtoManager::addListenServer([](const m_talent_point_info_toc& m) {
        change([&](auto& s) { s.points = {m.active_ids.begin(), m.active_ids.end()}; });
    });
    ProtoManager::addListenServer([](const m_talent_point_active_toc& m) {
        TalentController::asking().answered();
        if (!Helper::errorHandler(m.error_code)) return;
        NotifyOnScreen::add("激活成功，获得天赋点");
        // The total is the server's and is not added up here. It is in the model before the light
        // sets out for the tree.
        change([&](auto& s) { s.total_points = m.total_point, s.points.push_back(m.id); });
        celebratePoint();
    });
}
void listenToTraining() {
    ProtoManager::addListenServer([](const m_talent_train_info_toc& m) {
        TalentController::asking().answered();
        // Both lists are replaced whole. The watch must come after, since it counts the new
        // trainings.
        change([&](auto& s) { s.slots = {m.active_ids.begin(), m.active_ids.end()}, s.trainings = m.train_info; });
        watchTraining();
    });
    ProtoManager::addListenServer([](const m_talent_train_open_toc& m) {
        TalentController::asking().answered();
        if (!Helper::errorHandler(m.error_code)) return;
        NotifyOnScreen::add("开启成功");
        // With no training entered for it, the opened slot now reads as Idle.
        change([&](auto& s) { s.slots.push_back(m.id); });
    });
    ProtoManager::addListenServer([](const m_talent_train_start_toc& m) {
        TalentController::asking().answered();
        if (!Helper::errorHandler(m.error_code)) return;
        NotifyOnScreen::add("训练成功");
        change([&](auto& s) {
            // A slot keeps one entry: getCurTrainingStatus() takes the first it finds, so an old,
            // finished one would hide the new.
            std::erase_if(s.trainings, [&](auto& t) { return t.id == m.id; });
            s.trainings.push_back({m.id, m.hour, m.end_time});
        });
        watchTraining();
    });
    ProtoManager::addListenServer([](const m_talent_train_reward_toc& m) {
        // As with the reset, a refusal frees the next request at once, a success only when the
        // training info arrives.
        if (!Helper::errorHandler(m.error_code)) return TalentController::asking().answered();
        NotifyOnScreen::add("领取成功");
        ProtoManager::send(m_talent_train_info_tos{});  // until then nothing else is asked
    });
}

}  // namespace

AskOnce& TalentController::asking() {
    // A type of its own, so that the singleton behind it is not shared with another user of
    // AskOnce.
    struct Asking {
        AskOnce once;
    };
    return singleton<Asking>().once;
}

MODULE(talent) {
    PanelManager::opens<TalentView>(EventType::OPEN_CLOSE_TALENT_VIEW, {.may = [](const OpenClose&) {
                                        return GameUtil::mayOpen(GameUtil::LaterSystem::Talent);
                                    }});
    // The next role starts from an empty state and not with the talents of the last one.
    forgetWithRole([] { model().setModel(&TalentModel::state, TalentModel::State{}, true); });
    // Asked for on entering the game, whether or not the window is ever opened, since the mark on
    // the main screen needs these lists too.
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { TimerManager::addTimeOut([](float) { askAll(); }, 1); });
    listenToTree();
    listenToPoints();
    listenToTraining();

    HudEntries::provide("talent", {.notice = [] { return model().isNotice(); }});
    const auto changed = [] { HudEntries::noticeChanged("talent"); };
    // Static because these listeners belong to no window and must outlast this function.
    static Scope always;
    model().registerModelChanged(always, &TalentModel::state, changed);
    // The mark also hangs on what lies in the bag, which can change while the talent state does
    // not.
    BagModel::getInstance().getKindOfGoodsModelByTypeid(kCrystal).registerModelChanged(always, &GoodsModel::p_goods,
                                                                                       changed);
}
