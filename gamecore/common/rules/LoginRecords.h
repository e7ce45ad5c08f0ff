#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// What the device remembers between runs: the servers entered last, the heroes there, the last account, and which
/// prompts were switched off for today.
namespace GameUtil {

std::vector<std::string> getRecentServers();  // most recent first
void saveCurrServerToRecentList(const std::string& serverName);
void clearLastLoginServerList();

struct HeroRecord {
    std::string serverName;
    int category = 0, level = 0;
};
std::vector<HeroRecord> getAllServerHeroInfo();  // the most recently saved last
void saveCurrHeroInfoToRecord(const std::string& serverName, int category, int level);
void clearAllServerHeroInfo();

std::string getLastLoginName();
void setLastLoginName(const std::string& account);
/// The last ten accounts of a developer, who has many; the newest last.
std::vector<std::string> getLoginNames();

/// "今日不再提示": a mark per role and dialog that holds for one day of the device's calendar. Where the question named
/// a price, it holds up to that one.
bool isMarkedToday(std::string_view tag, std::string_view question = {});
void setAlertTag(std::string_view tag, bool marked = true, std::string_view question = {});
inline bool isNeedAlert(std::string_view tag) { return !isMarkedToday(tag); }
/// Whether the prompt was switched off; the first question of a day marks it.
bool getDontShowAgain(std::string_view tag);

}  // namespace GameUtil
