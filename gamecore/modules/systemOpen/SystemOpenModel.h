#pragma once
#include <optional>
#include <string>

struct levelNotice3Row;

/// Which function of the game opens next, and which one has just opened. Everything follows from the table, the hero
/// and the server's day; the device only remembers the last notice that he touched away.
namespace SystemOpenModel {

enum class Kind { None, View, Effect };  // how a row is celebrated
Kind checkOpenType(const levelNotice3Row& row);
bool checkSystemDay(const levelNotice3Row& row);  // its day has come and it was not touched away

// The row to celebrate; nothing when there is none.
const levelNotice3Row* getAlertDataByRoleLevel(int oldLevel);
const levelNotice3Row* getAlertDataByRoleGrade();
const levelNotice3Row* getAlertDataBySystemDay();
void acknowledge(const levelNotice3Row& row);

enum class Reason { Level, Day, Grade };
struct Next {
    const levelNotice3Row* row;
    Reason reason;
    int days = 0;  // left
};
std::optional<Next> getDataByAll();

std::string iconOf(const levelNotice3Row& row);  // each class has its own
std::string wordsOf(const levelNotice3Row& row);

}  // namespace SystemOpenModel
