// "帝王古秘": how one comes to the demons, and what the server tells there.
#include "gameconfig/crossEtc.h"
#include "gameconfig/cross_magic.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/GreatCountDown.h"
#include "gamecore/events/ContestEntry.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/cs_FamilyBoss/Cs_FamilyBossEvents.h"
#include "gamecore/modules/cs_FamilyBoss/Cs_FamilyBossFbView.h"
#include "gamecore/modules/cs_FamilyBoss/Cs_FamilyBossModel.h"
#include "gamecore/modules/dungeon/MapTime.h"

using Model = Cs_FamilyBossModel;
static constexpr int kTab = 1, kRules = 6;

/// Each time another of them stands there.
static Owned<Node> page(Size room) {
    const auto* rules = gameconfig::cross_magic[2];
    const auto* words = gameconfig::crossEtc[kRules];
    // Counts the pages built since the program started, not those of one window. With three
    // monsters the pages show the first, second, third and then the first again.
    static size_t shown = 0;
    return make<ContestEntry>(
        room, ContestEntry::Options{.activities = {72, 73, 74},
                                    .rulesText = words ? std::string(words->desc) : "",
                                    .enter = [] { CrossHub::enter(Model::kMap); },
                                    .monster = rules ? rules->boss_list[shown++ % rules->boss_list.size()] : 0,
                                    .rewards = rules ? GoodsList(rules->drop_show) : GoodsList(),
                                    .pointsAlways = true});
}

MODULE(cs_FamilyBoss) {
    CrossHub::provide(kTab, {.title = "帝王古秘", .page = page});
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_CS_FAMILYBOSS_VIEW, [](const OpenClose& how) {
        // Passes on whether to open or close, but puts its own tab in place of whatever was asked
        // for.
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUANMINGKUAFU_VIEW, OpenClose{how.close, kTab});
    });
    MapPanels::provide<Cs_FamilyBossFbView>(Model::kMap, Model::kMap);
    ProtoManager::addListenServer([](const m_cross_magic_info_toc& m) {
        // News that arrives after he has left must not change the model or set a clock for this
        // map.
        if (!CrossHub::isAt(Model::kMap)) return;
        Model::getInstance().setModel(&Model::data, m, true);
        // The message gives the seconds that are left, while the clock takes the moment of the
        // end: at 1000 with 90 left it is 1090. A 0 leaves the clock as it is.
        if (m.left_time) MapTime::set(GameGlobal().serverTime + m.left_time, Model::kMap);
    });
    ProtoManager::addListenServer([](const m_cross_magic_flush_toc& m) {
        constexpr int kUsual = 5;
        // Without a time of its own the count down runs for the usual 5 seconds.
        if (CrossHub::isAt(Model::kMap)) GreatCountDown::show(m.left_time ? m.left_time : kUsual, {}, "妖魔将至");
    });
}
