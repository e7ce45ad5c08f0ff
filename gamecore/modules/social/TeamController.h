#pragma once
#include <cstdint>
#include <string>

class Node;

/// What the player asks of teams. Answers come through TeamModel.
namespace TeamController {
void create();
void apply(int64_t leader);
void invite(int64_t who);
void changeLeader(int64_t who, const std::string& name);
void kick(int64_t who);
void leave();
void disband();
void queryNearby();
void queryFamily();
/// As long as this window or page is there he looks for people, and is asked about applicants at once.
void recruitsIn(Node& page);
}  // namespace TeamController
