// "勇闯皇陵": guilds of all servers enter the imperial tomb; over their heads one reads whose people they are.
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/kuafu/KuafuBossCopyPanel.h"
#include "gamecore/modules/kuafu/KuafuBossCopyView.h"
#include "gamecore/modules/kuafu/KuafuEvents.h"
#include "gamecore/modules/kuafu/KuafuModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/Player.h"
#include "proto/crosstomb.h"

using Model = KuafuModel;

// The server is added only when both names are there: 凌霄阁 of 一区 becomes 凌霄阁(一区). Without a server
// the guild stands alone, and without a guild the line is empty even if the server is known.
static std::string lineOf(const p_map_role& who) {
    return who.family_name.empty() || who.server_name.empty() ? who.family_name
                                                              : who.family_name + "(" + who.server_name + ")";
}

MODULE(kuafu) {
    PanelManager::opens<KuafuBossCopyPanel>(EventType::OPEN_CLOSE_KUA_FU_VIEW);
    MapPanels::provide<KuafuBossCopyView>(Model::kMap, Model::kMap);
    WaysOut::add({.first = Model::kMap,
                  .last = Model::kMap,
                  .leave = WaysOut::quitCrossServer,
                  .isPrivate = true,
                  .opensBar = true});
    // Sets the rule for guild lines on arrival in the tomb; on leaving, takes it away and empties
    // the list of lords, so the next visit does not begin with old counts.
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        const bool isThere = GameGlobal().map.mapId == Model::kMap;
        auto& line = ElementsManager::rules().familyLine;
        // Between two other maps no rule is set, so there is nothing to undo and no player's line
        // has to be written again.
        if (!isThere && !line) return;
        if (isThere) line = lineOf;
        else line = {}, Model::getInstance().lords.clear();
        // Figures already on the map keep the line they were given, so each must write it again
        // after the rule has changed. One's own figure may not exist yet.
        if (MyPlayer* me = ElementsManager::getMyPlayer()) me->updateFamily();
        for (auto& [id, player] : ElementsManager::getAllPlayers()) player->updateFamily();
    });
    ProtoManager::addListenServer([](const m_map_monster_statistic_toc& m) {
        // Counts are taken only while he is in the tomb; one that comes late would otherwise fill
        // the list that leaving has just emptied.
        if (CrossHub::isAt(Model::kMap)) Model::getInstance().setModel(&Model::lords, m.monster_statistic, true);
    });
}
