#include "gamecore/modules/systemOpen/SystemOpenModel.h"

#include <algorithm>

#include "engine/files/Settings.h"
#include "gameconfig/levelNotice3.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {

const p_role_attr& me() { return myRole().attr; }
bool isMerged() { return GameGlobal().isMerge.value_or(false); }
std::string acknowledgedKey() { return std::to_string(myRole().base.role_id) + "SystemOpenDayAlertID"; }

bool mayAlert(const levelNotice3Row& row) {
    return SystemOpenModel::checkOpenType(row) != SystemOpenModel::Kind::None && row.open_level <= me().level &&
           SystemOpenModel::checkSystemDay(row);
}
/// Some servers wake a system before its day: nobody waits for what he has.
bool isAwake(const levelNotice3Row& row) {
    if (row.name == "炼魂") return myRole().isOpenPeiYangSys;
    const auto& all = RoleModel::kSystems;
    return std::any_of(std::begin(all), std::end(all),
                       [&](auto& system) { return system.name == row.name && myRole().getOrder(system.position) > 0; });
}
std::string ofMyClass(const std::vector<std::string_view>& names) {
    if (names.empty()) return {};
    return std::string(names[size_t(std::clamp(me().category, 1, int(names.size()))) - 1]) + ".png";
}

}  // namespace

namespace SystemOpenModel {

Kind checkOpenType(const levelNotice3Row& row) {
    if (row.is_open == 1) return Kind::View;
    return row.effetm.empty() || row.effetm == "0" ? Kind::None : Kind::Effect;
}
bool checkSystemDay(const levelNotice3Row& row) {
    return row.id > Settings::getInt(acknowledgedKey(), -1) &&
           (isMerged() || GameUtil::getFewDaysAfterOpenSever() >= row.open_days);
}

const levelNotice3Row* getAlertDataByRoleLevel(int oldLevel) {
    const levelNotice3Row* last = nullptr;
    for (const auto* row : gameconfig::newLevelNotice3)
        if (oldLevel < row->open_level && row->open_grade <= me().grade && mayAlert(*row)) last = row;
    return last;
}
const levelNotice3Row* getAlertDataByRoleGrade() {
    for (const auto* row : gameconfig::newLevelNotice3ByGrade)
        if (row->open_grade == me().grade && mayAlert(*row)) return row;
    return nullptr;
}
const levelNotice3Row* getAlertDataBySystemDay() {
    if (isMerged()) return nullptr;
    for (const auto* row : gameconfig::newLevelNotice3ByDay)
        if (row->open_grade <= me().grade && mayAlert(*row)) return row;
    return nullptr;
}
void acknowledge(const levelNotice3Row& row) { Settings::setInt(acknowledgedKey(), row.id); }

std::optional<Next> getDataByAll() {
    const int day = GameUtil::getFewDaysAfterOpenSever();
    for (const auto* row : gameconfig::newLevelNotice3) {
        if (isAwake(*row)) continue;
        if (me().level < row->open_level && row->show_level <= me().level) return Next{row, Reason::Level};
        if (day < row->open_days && !isMerged()) return Next{row, Reason::Day, row->open_days - day};
        if (me().grade < row->open_grade) return Next{row, Reason::Grade};
    }
    return {};
}

std::string iconOf(const levelNotice3Row& row) { return "#mainui/" + ofMyClass(row.icon); }
std::string wordsOf(const levelNotice3Row& row) { return "#systemOpen/" + ofMyClass(row.show_words); }

}  // namespace SystemOpenModel
