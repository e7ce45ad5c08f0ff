// 学院: what a hero studies.
#include "gameconfig/school.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Helper.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/college/CollegeEvents.h"
#include "gamecore/modules/college/CollegeModel.h"
#include "gamecore/modules/college/CollegeView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/remind/Reminders.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "proto/school.h"

static CollegeModel& model() { return CollegeModel::getInstance(); }

// Refreshes the button and the four reminders together, since all of them depend on the same test
// of level and essence.
static void noticeChanged() {
    HudEntries::noticeChanged("college");
    for (int type = CollegeModel::kFirst; type <= CollegeModel::kLast; ++type) Reminders::changed(type);
}

MODULE(college) {
    PanelManager::opens<CollegeView>(EventType::OPEN_CLOSE_COLLEGE_VIEW);
    // With an empty map isNotice is false for each type, so no dot or reminder stays behind.
    forgetWithRole([] { model().setModel(&CollegeModel::info, std::map<int, p_school_info>{}, true); });
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { ProtoManager::send(m_school_infos_tos{}); });

    // The full list replaces the map: a type that is not in it is gone afterwards, and of two
    // records for one type the later wins. The single record below changes just its own type.
    ProtoManager::addListenServer([](const m_school_infos_toc& m) {
        std::map<int, p_school_info> all;
        for (const p_school_info& record : m.info_list) all[record.type] = record;
        model().setModel(&CollegeModel::info, std::move(all), true);
    });
    ProtoManager::addListenServer([](const m_school_info_toc& m) { model().change(m.info); });
    ProtoManager::addListenServer(
        [](const m_school_upgrade_toc& m) {
            // Comes first, before success is known, so that a refusal too frees the next request.
            askOnceOf<CollegeView>().answered();
            auto* window = PanelManager::getView<CollegeView>();
            const bool rises = Helper::errorHandler(m.err_code, m.reason);
            // The model changes before the window is told, so the window finds the new grade
            // there. It may have been closed meanwhile, hence the check for null.
            if (rises) model().change(m.info);
            if (window) window->answered(rises);
        },
        ProtoManager::Refusals::Heard);

    // Coins are left out here: the dot shows as soon as level and essence suffice.
    HudEntries::provide("college", {.notice = [] { return model().getUpgradable() != 0; }});
    // Static, so the observer stays registered after this function ends.
    static Scope always;
    model().registerModelChanged(always, &CollegeModel::info, noticeChanged);
    // A rise needs a level, so a new level may allow one though no record changed.
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [](const LevelChange&) { noticeChanged(); });
    for (int type = CollegeModel::kFirst; type <= CollegeModel::kLast; ++type)
        Reminders::provide(type, {.can = [type] { return model().isNotice(type); },
                                  .typeId =
                                      [type] {
                                          // Before the first star there is no current row, so the
                                          // coming one lends its id; with neither it is 0.
                                          const auto grade = model().at(type);
                                          const auto* row = grade.now ? grade.now : grade.next;
                                          return row ? row->id : 0;
                                      },
                                  .open =
                                      [type] {
                                          // The window counts its tabs from 1: type 603 opens with
                                          // index 3.
                                          Dispatcher::dispatchEvent(
                                              EventType::OPEN_CLOSE_COLLEGE_VIEW,
                                              OpenClose{.index = type - CollegeModel::kFirst + 1});
                                      }});
}
