/*
 * Answers questions about titles from the role's data and the config tables. Worn and owned ids
 * are read from the role on each call; only the ends are kept here.
 */
#include "gamecore/modules/title/TitleModel.h"

#include <algorithm>

#include "gameconfig/titleVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/modules/role/RoleModel.h"

bool TitleModel::isWorn(int title) { return std::ranges::count(myRole().base.cur_title, title) > 0; }

TitleModel::State TitleModel::stateOf(int title) {
    // Asked first, as a worn title may be among the owned ones too.
    if (isWorn(title)) return State::Worn;
    return std::ranges::count(myRole().havedTitles, title) ? State::Owned : State::Locked;
}

std::vector<int> TitleModel::list(Category category) {
    std::vector<int> titles;
    for (const auto* row : category == Normal  ? gameconfig::normalTitles
                           : category == Event ? gameconfig::actTitles
                                               : gameconfig::allTitles)
        titles.push_back(row->id);
    // some are shown to nobody who lacks them
    for (const int id : myRole().havedTitles)
        if (const auto* row = gameconfig::titleVO[id]; row && id != kVip && !std::ranges::count(titles, id) &&
                                                       (category == All || row->isAct == (category == Event)))
            titles.push_back(id);
    // State counts before id, in the order of the enum: with 1041 worn and 1013 and 1031 owned,
    // 1041 comes first, then 1013, then 1031.
    std::ranges::sort(titles, {}, [](int id) { return std::pair(stateOf(id), id); });
    return titles;
}

bool TitleModel::takesPlace(int title) {
    constexpr int kLimited = 1;
    const auto* row = gameconfig::titleVO[title];
    // An id without a row needs no place.
    return title != kVip && row && row->type == kLimited;
}
int TitleModel::countPlaces() { return int(std::ranges::count_if(myRole().base.cur_title, takesPlace)); }
// With a limit of 2 and two places taken, only titles that need none still fit.
bool TitleModel::hasPlaceFor(int title) { return !takesPlace(title) || countPlaces() < myRole().titleLimit; }

int64_t TitleModel::getSecondsLeft(int title) const {
    const auto it = ends.find(title);
    return it == ends.end() ? 0 : std::max<int64_t>(0, it->second - GameGlobal().serverTime);
}
