// 加群送礼: a gift for who joins the players' group.
#include <algorithm>

#include "gameconfig/qq_groups2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/addGroupGifts/AddGroupGiftsEvents.h"
#include "gamecore/modules/addGroupGifts/AddGroupGiftsModel.h"
#include "gamecore/modules/addGroupGifts/AddGroupGiftsView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Ascending status gives groups with room, full ones, then those opening soon, and the stable sort
// keeps the received order among equals: statuses 2, 0, 1, 0 put the second and fourth entries
// first, then the third, then the first. The cells read the stored list by index, so it is sorted
// before it is stored.
void AddGroupGiftsModel::setQQGroupInfo(m_qq_group_info_toc info) {
    std::ranges::stable_sort(info.list, {}, &p_qq_group::status);
    setModel(&AddGroupGiftsModel::m_tQQGroupInfo, std::move(info), true);
}

MODULE(addGroupGifts) {
    PanelManager::opens<AddGroupGiftsView>(EventType::OPEN_CLOSE_ADD_GROUP_GIFTS_VIEW);
    PanelManager::opens<AddGroupGiftsOtherView>(EventType::OPEN_CLOSE_ADD_GROUP_GIFTS_OTHER_VIEW);
    HudEntries::add({"addGroupGifts",
                     "加群送礼",
                     "#mainui/mainui_jqsl.png",
                     "OPEN_CLOSE_ADD_GROUP_GIFTS_VIEW",
                     {.switched = true}});
    // This entry counts as open when the table has a row for the channel, even if the row's group
    // is 0; the window then says that the number is yet to come.
    HudEntries::provide("linghongbao",
                        {.isOpen = [] { return gameconfig::qq_groups2[DataGlobal().chatGroupChannel] != nullptr; }});
    ProtoManager::addListenServer(
        [](const m_qq_group_info_toc& m) { AddGroupGiftsModel::getInstance().setQQGroupInfo(m); });
}

SHOW_VIEW(AddGroupGiftsView) {
    // Mixed statuses, out of order, show the three kinds of cell and the sorting at once.
    AddGroupGiftsModel::getInstance().setQQGroupInfo(
        {.id = 1, .list = {{"100200302", 2}, {"100200300", 0}, {"100200301", 1}, {"100200303", 0}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ADD_GROUP_GIFTS_VIEW, kOpen);
}
SHOW_VIEW(AddGroupGiftsNone) {  // the gift is known, the groups are yet to come
    AddGroupGiftsModel::getInstance().setQQGroupInfo({.id = 1});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ADD_GROUP_GIFTS_VIEW, kOpen);
}
SHOW_VIEW(AddGroupGiftsOtherView) {
    myRole().attr.level = 60;
    // The pointer from find is used unchecked, so the module above must have added its entry
    // first.
    MainUIModel::getInstance().onSaveIconList({HudEntries::find("addGroupGifts")->id});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ADD_GROUP_GIFTS_OTHER_VIEW, kOpen);
}
