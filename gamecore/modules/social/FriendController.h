#pragma once
#include <cstdint>
#include <string>

/// What the player asks of those he knows. Answers come through FriendModel.
namespace FriendController {
void refresh();    // the server tells who is online only when it is asked
void recommend();  // whom he could meet
void add(const std::string& name, int64_t id = 0);
void accept(const std::string& name);
void refuse(const std::string& name);
void remove(int64_t id);  // out of any list
void block(const std::string& name, int64_t id);
}  // namespace FriendController
