#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct activityRow;

/// "Go there?" Who is asked when an activity begins, and where "确 定" leads him.
namespace ActivityCalls {

/// Whether the beginning of this activity concerns the player where he is now.
bool concerns(const activityRow& row);
std::string question(const activityRow& row);
void ask(const activityRow& row);
void goThere(const activityRow& row);
/// Who has said yes is let in as soon as he stands before its townsman, whose window would ask him once more:
///     ActivityCalls::letIn(47, AnswerController::enterAnswerMap);
void letIn(int activity, std::function<void()> enter);
void arrive(const activityRow& row);
void openWindow(const char* event, int index = 0);  // or says that there is none yet
/// One that has a window of its own, by its name in the tables:
///     ActivityCalls::opens("跨服争霸赛", "OPEN_CLOSE_QUANMINGKUAFU_VIEW", 5);
void opens(std::string_view actName, const char* event, int index = 0);
/// Opens the window of one that has its own (or says that there is none yet). False: one travels to it.
bool openOwn(const activityRow& row);
/// What leads to one that nobody stands for, by its name; nothing: there is no window of its own.
std::function<void()> windowOf(std::string_view actName);
constexpr int kChestsIcon = 12002;      // of the activities in which chests fall
constexpr int kAmongChests = 10000218;  // a townsman where they do
/// "… begins in 3 minutes", for those whom it concerns: its id and the minutes, as the server announces them.
void announce(const std::vector<std::string>& idAndMinutes);

}  // namespace ActivityCalls
