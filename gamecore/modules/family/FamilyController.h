#pragma once
#include <cstdint>
#include <string>
#include <vector>

/// What members of a guild, and those who look for one, ask of the server. Answers change FamilyModel.
namespace FamilyController {
void requestList(int page);
void create(const std::string& name, bool invitesFriends);
void invite(const std::string& name);

void setPublicNotice(const std::string& text);
void setPrivateNotice(const std::string& text);
void raiseLevel();
void donate(int64_t units);     // of ten thousand silver
void exchange(int64_t points);  // of contribution, for silver
void recruit();
void blowHorn(const std::string& text);  // to the whole guild
void declareWar(int64_t family);

void setTitle(int64_t role, int title);
void handOver(int64_t role);
void expel(int64_t role);
void leave();
void dismiss();
void answerRequest(int64_t role, bool agrees);
void setAutoAgree(bool on);
void setConditions(int level, int64_t power);  // for who wants to become a member

void requestLog();
void fetchMission(int id);
void requestJobRewards();
void fetchJobReward(int id);
void raiseSkill(int type);
void activateSkill(int type);  // of the guild itself
void raiseToken(int position);

void askForDepot();
void putIn(int64_t goods);
void takeOut(int64_t goods);
void destroy(int64_t goods);
void destroyAll(const std::vector<int64_t>& goods);
void askForShop();
void buy(int typeid_);

// when the game starts
void listenToGoods();
void listenToDuties();
}  // namespace FamilyController
