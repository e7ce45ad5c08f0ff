#pragma once
#include <optional>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_friend.h"

/// Whom the player knows. Each list is observed; who is there comes first, then the higher level.
class FriendModel : public BaseModel<FriendModel> {
public:
    enum ITEMTYPE { FRIEND = 1, BLACK, ENEMY, STRANGER, REQUEST };
    using List = std::vector<p_friend>;

    List friend_list, black_list, enemy_list, stranger_list;
    List request_list;  // who asks to be a friend, in the order they came
    List recommended;   // others without a team, wherever they are

    static List FriendModel::*listOf(int type);
    const List& getFriendListByType(int type) const { return this->*listOf(type); }
    bool has(int type, int64_t id) const;

    void updateFriend(const List& all);
    /// Puts him into a list, and takes him out of those that exclude it.
    void add(int type, p_friend who);
    std::optional<p_friend> remove(int64_t id);
    void addRequestList(const p_friend& who);
    void removeRequestList(const std::string& name);

private:
    bool take(int type, int64_t id);
};
