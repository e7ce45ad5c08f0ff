/*
 * Works out where a type stands in its table of steps and whether the next step can be had. The
 * notices go through at() and canRise(), so the dot, the reminders and canPay() judge by the same
 * conditions.
 */
#include "gamecore/modules/college/CollegeModel.h"

#include "gameconfig/school.h"
#include "gamecore/modules/role/RoleModel.h"

// No next row means the top, and nothing can rise there. Bound and free silver count together.
static bool canRise(const CollegeModel::Grade& grade, bool withSilver) {
    const auto& me = myRole().attr;
    const auto* next = grade.next;
    return next && me.level >= next->need_level && grade.essence >= next->exp &&
           (!withSilver || me.silver + me.silver_bind >= next->money);
}
bool CollegeModel::Grade::canPay() const { return canRise(*this, true); }

CollegeModel::Grade CollegeModel::at(int type) const {
    Grade grade;
    if (const auto it = info.find(type); it != info.end())
        grade = {std::max(1, it->second.level.value_or(1)), std::max(0, it->second.star.value_or(0)),
                 it->second.exp.value_or(0)};
    // Ten stars make a stage: stage 2 with star 3 is place 13, so row 13 is the current one and
    // row 14 the next. Stage 1 with star 0 is place 0: no current row, and the first is next. The
    // rows must therefore stand in the order of the steps.
    const size_t place = size_t(grade.stage - 1) * 10 + size_t(grade.star);
    size_t i = 0;
    for (const auto* row : gameconfig::schoolSteps[type]) {
        if (++i == place) grade.now = row;
        if (i == place + 1) grade.next = row;
    }
    return grade;
}
void CollegeModel::change(const p_school_info& record) {
    info[record.type] = record;
    modelChanged(&CollegeModel::info);
}

bool CollegeModel::isNotice(int type, bool withSilver) const {
    return info.contains(type) && canRise(at(type), withSilver);
}
// The lowest type wins if several can rise; `except` passes over one of them.
int CollegeModel::getUpgradable(bool withSilver, int except) const {
    for (int type = kFirst; type <= kLast; ++type)
        if (type != except && isNotice(type, withSilver)) return type;
    return 0;
}
