#include "gamecore/modules/systemOpen/SystemOpenModel.h"

#include <algorithm>

#include "engine/files/Settings.h"
#include "gameconfig/levelNotice3.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/TimeText.h"
#include "gamecore/manager/Dispatcher.h"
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
/// What has no window yet is no promise.
bool isBuilt(const levelNotice3Row& row) {
    constexpr std::pair<std::string_view, std::string_view> kWindows[] = {{"征战之路", "OPEN_CLOSE_DOMINATE_VIEW"},
                                                                          {"天赋", "OPEN_CLOSE_TALENT_VIEW"},
                                                                          {"炼金术师", "OPEN_CLOSE_ALCHEMIST_VIEW"},
                                                                          {"魔印", "OPEN_CLOSE_MAGIC_SEAL_VIEW"}};
    return std::ranges::none_of(kWindows,
                                [&](auto& w) { return w.first == row.name && !Dispatcher::hasListener(w.second); });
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
    bool isEarly = false;  // the next one takes the place of what is not built
    for (const auto* row : gameconfig::newLevelNotice3) {
        if (isAwake(*row)) continue;
        const bool isAhead = me().level < row->open_level, isNext = isAhead && row->show_level <= me().level;
        if (!isBuilt(*row)) {
            isEarly |= isNext;
            continue;
        }
        if (isNext || (isEarly && isAhead)) return Next{row, Reason::Level};
        if (day < row->open_days && !isMerged()) return Next{row, Reason::Day, row->open_days - day};
        if (me().grade < row->open_grade) return Next{row, Reason::Grade};
    }
    return {};
}

std::string iconOf(const levelNotice3Row& row) { return "#mainui/" + ofMyClass(row.icon); }
std::string wordsOf(const levelNotice3Row& row) { return "#systemOpen/" + ofMyClass(row.show_words); }

}  // namespace SystemOpenModel
