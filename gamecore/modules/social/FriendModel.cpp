/*
 * Keeps the people the player knows in one sorted list for each type, and the requests in the
 * order they came. Changes go through setModel() or end in modelChanged(), which is how observers
 * learn of them. Whole answers replace lists, while single messages move one person between them.
 */
#include "gamecore/modules/social/FriendModel.h"

#include <algorithm>

namespace {

// Anyone online at level 30 stands before anyone offline at level 80; equals keep the order they
// had.
void sort(FriendModel::List& list) {
    std::stable_sort(list.begin(), list.end(),
                     [](auto& a, auto& b) { return a.is_online != b.is_online ? a.is_online : a.level > b.level; });
}
auto find(FriendModel::List& list, int64_t id) {
    return std::find_if(list.begin(), list.end(), [id](auto& f) { return f.roleid == id; });
}

}  // namespace

FriendModel::List FriendModel::*FriendModel::listOf(int type) {
    // The order must follow ITEMTYPE. A type out of range is clamped: 0 gives friend_list, 9 gives
    // request_list.
    constexpr List FriendModel::*kLists[] = {&FriendModel::friend_list, &FriendModel::black_list,
                                             &FriendModel::enemy_list, &FriendModel::stranger_list,
                                             &FriendModel::request_list};
    return kLists[std::clamp<int>(type, FRIEND, REQUEST) - 1];
}

bool FriendModel::has(int type, int64_t id) const {
    return std::ranges::any_of(getFriendListByType(type), [id](auto& f) { return f.roleid == id; });
}

void FriendModel::updateFriend(const List& all) {
    // A list with nobody left is replaced by an empty one. The loop ends at STRANGER, so an entry
    // of type 5 lands nowhere.
    for (int type = FRIEND; type <= STRANGER; ++type) {
        List list;
        for (const auto& f : all)
            if (f.type == type) list.push_back(f);
        sort(list);
        setModel(listOf(type), std::move(list));
    }
}

bool FriendModel::take(int type, int64_t id) {
    List& list = this->*listOf(type);
    const auto it = find(list, id);
    if (it == list.end()) return false;
    list.erase(it);
    modelChanged(listOf(type));
    return true;
}

void FriendModel::add(int type, p_friend who) {
    // stranger_list is not searched, so a stranger who becomes a friend stays there until the next
    // full list.
    for (const int other : {FRIEND, BLACK, ENEMY}) {
        const bool mayStay = type == ENEMY && other == FRIEND;  // a friend who killed him is both
        if (other != type && !mayStay) take(other, who.roleid);
    }
    // The entry must carry the type of its list: friend_delete() picks its text by it.
    who.type = type;
    List& list = this->*listOf(type);
    if (const auto it = find(list, who.roleid); it != list.end()) *it = who;
    else list.push_back(who);
    sort(list);
    modelChanged(listOf(type));
}

std::optional<p_friend> FriendModel::remove(int64_t id) {
    // Only the first list that holds him loses him: a friend who is also an enemy stays an enemy.
    for (const int type : {FRIEND, ENEMY, BLACK, STRANGER}) {
        List& list = this->*listOf(type);
        const auto it = find(list, id);
        if (it == list.end()) continue;
        // Copied first, since take() erases the entry that it points to.
        const p_friend gone = *it;
        take(type, id);
        return gone;
    }
    return {};
}

void FriendModel::addRequestList(const p_friend& who) {
    // Compared by name, as removeRequestList() does; a second request from the same person changes
    // nothing and tells nobody.
    const auto asks = [&](auto& f) { return f.rolename == who.rolename; };
    if (std::any_of(request_list.begin(), request_list.end(), asks)) return;
    request_list.push_back(who);
    modelChanged(&FriendModel::request_list);
}

void FriendModel::removeRequestList(const std::string& name) {
    if (std::erase_if(request_list, [&](auto& f) { return f.rolename == name; }))
        modelChanged(&FriendModel::request_list);
}
