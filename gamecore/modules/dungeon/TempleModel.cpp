// 神殿: temples, stage by stage.
#include "gamecore/modules/dungeon/TempleModel.h"

#include <algorithm>

#include "gameconfig/levelVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/shendian.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/ExpFly.h"
#include "gamecore/modules/hallOfFame/HallOfFameEvents.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleModel.h"

bool TempleModel::isCleared() const {
    // An empty list means that nothing was told, which is not the same as cleared. Only the first
    // entry is looked at.
    return !monsters.monster_statistic.empty() && monsters.monster_statistic[0].cur_num <= 0;
}

bool TempleModel::mayChallenge(bool hasScroll) const {
    for (size_t i = 0; i < info.fighted_list.size(); ++i) {
        // Entry i belongs to difficulty i + 1. With counts 0, 2 and 0, where the second difficulty
        // opens at level 80, a player of 79 gets false and one of 80 gets true.
        const auto* first = getShenDianData(int(i) + 1, 1);
        if (!first || myRole().attr.level < first->enter_lv || info.fighted_list[i].val <= 0) continue;
        const auto isHeld = [](const Reward& cost) {
            return BagModel::getInstance().getGoodsNumByTypeId(cost.id) >= cost.count;
        };
        // The bag is looked at only on request. Here every item of enter_item must be held in
        // full, and an empty list counts as held.
        if (!hasScroll || std::ranges::all_of(first->enter_item, isHeld)) return true;
    }
    return false;
}

const shendianRow* TempleModel::getShenDianData(int difficulty, int section) {
    // The table is keyed by map, so a difficulty and section have to be searched for. The loop
    // variable must stay a reference, since its address is returned and has to outlive the loop.
    for (const auto& row : gameconfig::shendian.rows())
        if (row.hard_lv == difficulty && row.section_id == section) return &row;
    return nullptr;
}

int64_t TempleModel::experienceOf(const shendianRow& floor) {
    const std::vector<int32_t>* const bosses[] = {&floor.monster1, &floor.monster2, &floor.monster3};
    // Each category has its own boss list. Clamping keeps the index within the three: category 0
    // reads monster1, 2 reads monster2 and 7 reads monster3.
    const auto& boss = *bosses[std::clamp(int(myRole().attr.category), 1, 3) - 1];
    // Without a boss, or with one that monsterVO does not know, only the floor's own reward_exp
    // counts.
    const auto* row = boss.empty() ? nullptr : gameconfig::monsterVO[boss[0]];
    return floor.reward_exp + (row ? row->exp : 0);
}

int64_t TempleModel::totalExperience(int difficulty) {
    // Summed in 64 bits over every section; a difficulty without rows gives 0.
    int64_t sum = 0;
    for (const auto& row : gameconfig::shendian.rows())
        if (row.hard_lv == difficulty) sum += experienceOf(row);
    return sum;
}

/// Nothing flies to a bar that is full.
static void flyExperience(const shendianRow& floor) {
    constexpr int kHighest = 160, kTimes = 3;
    const int64_t gain = TempleModel::experienceOf(floor);
    // Full means three times the exp of this row: if it says 1000, the flight plays while current
    // exp plus gain stays below 3000. Without the row nothing flies.
    const auto* top = gameconfig::levelVO[kHighest];
    if (top && myRole().attr.exp + gain < kTimes * top->exp) ExpFly::play(gain, ExpFly::kTemple);
}

MODULE(temples) {
    // Static, so the listeners below can use it without capturing anything, as they can ask.
    static const auto model = []() -> TempleModel& { return TempleModel::getInstance(); };
    static const auto ask = [] { ProtoManager::send(m_shendian_info_tos{}); };  // the tracker reminds of what is left
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { TimerManager::addTimeOut([](float) { ask(); }, 1); });
    Dispatcher::addEventListener(EventType::NEW_DAY, ask);
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        const auto* row = gameconfig::shendian[GameGlobal().map.mapId];
        // Only entering the first section asks for the counts again; going on to a later floor
        // does not.
        if (row && row->section_id == 1) ask();  // that was one more
        // Set only on a temple map, so it outlives leaving and the notice of defeat can still use
        // it. Any other map ends the automatic advance instead.
        if (row) model().setModel(&TempleModel::last, row);
        else model().isTrust = false;
        // what is told of a floor may come before the floor does; of the one before nobody is left
        if (model().isCleared()) model().monsters = {};
    });
    ProtoManager::addListenServer([](const m_shendian_rank_toc& m) { model().setModel(&TempleModel::rank, m, true); });
    ProtoManager::addListenServer([](const m_shendian_info_toc& m) {
        // The model is set before the tracker is told, so its rows are made from the new counts.
        model().setModel(&TempleModel::info, m, true);
        TrackerRows::changed();
    });
    ProtoManager::addListenServer(
        [](const m_common_fb_boss_list_toc& m) { model().setModel(&TempleModel::monsters, m, true); });
    ProtoManager::addListenServer([](const m_shendian_result_toc& m) {
        model().setModel(&TempleModel::result, m.result, true);
        // Clearing is judged by the map he stands on, defeat by the temple entered last, which is
        // still known if he is already elsewhere.
        const auto* floor = gameconfig::shendian[GameGlobal().map.mapId];
        if (m.result == TempleModel::Cleared && floor) flyExperience(*floor);
        if (m.result == TempleModel::Failed && model().last)
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HALL_FAIL_INFO_VIEW, Defeat{kOpen, model().last->icons});
    });
    ProtoManager::addListenServer([](const m_advboss_fb_boss_info_toc& m) {
        // Copied because the message is const. Sorting by the pair puts the living first and
        // orders each group by type: (dead, 5), (alive, 9), (alive, 3) becomes 3, 9, 5.
        auto bosses = m.boss;
        std::sort(bosses.begin(), bosses.end(), [](const p_advboss& a, const p_advboss& b) {
            return std::tuple(a.is_dead, a.typeid_) < std::tuple(b.is_dead, b.typeid_);
        });
        model().setModel(&TempleModel::advBosses, std::move(bosses), true);
    });
    ProtoManager::addListenServer(
        [](const m_advboss_fb_info_toc& m) { model().setModel(&TempleModel::summons, m, true); });
    ProtoManager::addListenServer([](const m_advboss_fb_summon_toc&) { NotifyOnScreen::add("召唤成功！"); });
}
