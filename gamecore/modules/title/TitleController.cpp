// 称号: titles, worn over the head.
#include "gameconfig/titleVO.h"
#include "gamecore/common/tell/BroadcastMessage.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/title/TitleAttrView.h"
#include "gamecore/modules/title/TitleEvents.h"
#include "gamecore/modules/title/TitleModel.h"
#include "gamecore/modules/title/TitleView.h"
#include "proto/role.h"

// Replaces all that is known of the player's titles. Ends and limit are set before havedTitles, so
// whoever watches that field finds them in place, and the event comes last.
static void title_get_role_titles(const m_title_get_role_titles_toc& m) {
    std::vector<int> owned;
    auto& ends = TitleModel::getInstance().ends;
    // Without this a title that has gone, or has become permanent, would keep its old end.
    ends.clear();
    for (const p_title& title : m.titles) {
        owned.push_back(title.id);
        // An end of 0 means that it lasts; such titles stay out of the map.
        if (title.end_time) ends[title.id] = title.end_time;
    }
    myRole().titleLimit = m.open_num;
    myRole().setModel(&RoleModel::havedTitles, std::move(owned));
    Dispatcher::dispatchEvent(EventType::TITLE_INFO_BACK);
}
static void title_add_new_title(const m_title_add_new_title_toc& m) {
    // The message tells only the id, so the whole list with its ends is fetched again, even for an
    // id that the table lacks and that is not announced.
    ProtoManager::send(m_title_get_role_titles_tos{});
    if (const auto* title = gameconfig::titleVO[m.id])
        BroadcastMessage::addMsg("获得新称号：<font color='#" + std::string(title->color) + "'>" +
                                 std::string(title->name) + "</font>");
}

MODULE(title) {
    // Takes any message and reads none. Each listener below wraps it, because a generic lambda
    // names no message type of its own.
    const auto changed = [](const auto&) { Dispatcher::dispatchEvent(EventType::TITLE_INFO_BACK); };
    ProtoManager::addListenServer(title_get_role_titles);
    ProtoManager::addListenServer(title_add_new_title);
    ProtoManager::addListenServer([changed](const m_title_load_title_toc& m) { changed(m); });
    ProtoManager::addListenServer([changed](const m_title_unload_title_toc& m) { changed(m); });
    PanelManager::opens<TitleView>(EventType::OPEN_CLOSE_TITLE_VIEW);
    PanelManager::opens<TitleAttrView>(EventType::OPEN_CLOSE_TITLE_ATTR_VIEW);
}
