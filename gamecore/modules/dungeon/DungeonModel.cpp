/*
 * Keeps the count of entries for each dungeon and answers whether any is open to the player with
 * entries left. saveCopyProgress replaces all counts with what it is given; onEntered and onSwept
 * then book single uses, and the getters read the result. The remaining functions sort maps into
 * kinds, check opening days and supply the rows for the windows, all from the config tables.
 */
#include "gamecore/modules/dungeon/DungeonModel.h"

#include <algorithm>

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/mapServerVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/role/RoleModel.h"

using namespace gameconfig;

namespace {

// Values of copyType in everyDayFBVO, so they must agree with that table. A map without a row
// there has kind 0, which is none of these.
enum Kind { Advancing = 1, Personal = 5, Material = 7, GatedMaterial = 10, StarSouls = 15 };

/// The server counts these when they end, not when one enters.
constexpr int kCountedLater[] = {520001, 52102,  530001, 630003, 640001, 640002,
                                 640003, 640004, 640007, 640008, 640009, 650001};

int kindOf(int mapId) {
    const auto* row = everyDayFBVO[mapId];
    return row ? row->copyType : 0;
}
// Only the lower bound; checkEveryDayFbTimes adds the upper one itself.
bool admitsGrade(const mapServerVORow& rules) { return myRole().attr.grade >= rules.enter_reincarnation; }
bool admitsLevel(const mapServerVORow& rules) { return myRole().attr.level >= rules.enter_level; }

}  // namespace

// A win is enough. Otherwise the last wave must be reached and every target done; a run without
// targets needs just the wave. The test of mapId keeps an empty run, with wave and waves both 0,
// from counting as cleared.
bool DungeonModel::Run::isCleared() const {
    return isWon || (mapId && wave >= waves &&
                     std::all_of(targets.begin(), targets.end(), [](const KillTarget& t) { return t.isDone(); }));
}

// Each dungeon takes three numbers: map, entries used, entries bought. With 2 free entries, 3 used
// and 1 bought, 2 + 1 - 3 leaves 0. Dungeons that are not in the list lose their old count.
void DungeonModel::saveCopyProgress(const std::vector<int>& triples) {
    counts_.clear();
    // An incomplete group at the end is dropped, and a map without a config row is skipped.
    for (size_t i = 0; i + 2 < triples.size(); i += 3)
        if (const auto* row = everyDayFBVO[triples[i]])
            counts_[row->mapId] = {.remain = row->freeNum + triples[i + 2] - triples[i + 1],
                                   .bought = triples[i + 2],
                                   .used = triples[i + 1]};
}
// Books the use at once, without waiting for new counts. Maps in kCountedLater and personal
// dungeons are left out, and one without a count stays without.
void DungeonModel::onEntered(int mapId) {
    const auto it = counts_.find(mapId);
    const bool later = std::find(std::begin(kCountedLater), std::end(kCountedLater), mapId) != std::end(kCountedLater);
    if (it != counts_.end() && !later && !isPersonalFB(mapId)) it->second.use();
}
// A sweep is booked for every map that has a count; the exceptions of onEntered do not apply.
void DungeonModel::onSwept(int mapId) {
    if (const auto it = counts_.find(mapId); it != counts_.end()) it->second.use();
}

// A map without a count gives 0, the same as one that is used up. The stored number may be
// negative, so it is cut off at 0 here.
int DungeonModel::getFBRemainNum(int mapId) const {
    const auto it = counts_.find(mapId);
    return it == counts_.end() ? 0 : std::max(0, it->second.remain);
}
int DungeonModel::getFBEnterNum(int mapId) const {
    const auto it = counts_.find(mapId);
    return it == counts_.end() ? 0 : it->second.used;
}
int DungeonModel::getFBTotalBuyNum(int mapId) const {
    const auto it = counts_.find(mapId);
    return it == counts_.end() ? 0 : it->second.bought;
}
// The sum over the personal dungeons whose level and grade the player has reached; the others add
// nothing, even with entries left.
int DungeonModel::getFBRemainNum() const {
    int sum = 0;
    for (const auto* row : personalFBVO)
        if (const auto* rules = mapServerVO[row->mapId]; rules && admitsLevel(*rules) && admitsGrade(*rules))
            sum += getFBRemainNum(row->mapId);
    return sum;
}

// True as soon as one row passes every test. Rows with duoren 1 are passed over, and the grade
// must lie between both bounds, each included.
bool DungeonModel::checkEveryDayFbTimes() const {
    return std::any_of(everyDayFBVO2.begin(), everyDayFBVO2.end(), [this](const auto* row) {
        const auto* rules = mapServerVO[row->mapId];
        return row->duoren != 1 && rules && admitsLevel(*rules) && admitsGrade(*rules) &&
               myRole().attr.grade <= rules->enter_reincarnation_max && !checkLimitOpenDay(*row) &&
               getFBRemainNum(row->mapId) > 0;
    });
}
bool DungeonModel::checkCaiLiaoFbTimes() const {
    return std::any_of(cailiaoFBVO.begin(), cailiaoFBVO.end(), [](const auto* row) {
        return DungeonRules::left(*row) > 0 && DungeonRules::meetsCondition(*row);
    });
}

bool DungeonModel::isPersonalFB(int mapId) { return kindOf(mapId) == Personal; }
bool DungeonModel::isJinjieFB(int mapId) { return kindOf(mapId) == Advancing; }
bool DungeonModel::isCailiaoFB(int mapId) {
    const int kind = kindOf(mapId);
    return kind == Material || kind == GatedMaterial || kind == StarSouls;
}

// Gives the day on which the row opens, or nothing if no day holds it back. With opendays 3 it
// returns 3 on day 2 and nothing from day 3 on. On a merged server no row is held back; as long as
// isMerge is unset, the server counts as not merged.
std::optional<int> DungeonModel::checkLimitOpenDay(const everyDayFBVORow& row) {
    if (GameGlobal().isMerge.value_or(false) || row.opendays <= GameUtil::getFewDaysAfterOpenSever()) return {};
    return row.opendays;
}
bool DungeonModel::isHaveCeleBrationActivity() {
    const HudEntry* celebration = HudEntries::find("qingdianhuodong");
    return celebration && MainUIModel::getInstance().isIconOn(celebration->id);
}

std::vector<const everyDayFBVORow*> DungeonModel::getEveryDayFBVO() {
    return {everyDayFBVO2.begin(), everyDayFBVO2.end()};
}
// Ordered by entry level. The sort is stable, so levels 50, 30, 50 become 30 and then both 50s in
// table order. A row without map rules counts as level 0 and comes to the front.
std::vector<const everyDayFBVORow*> DungeonModel::getCailLiaoFBVO() {
    std::vector<const everyDayFBVORow*> rows(cailiaoFBVO.begin(), cailiaoFBVO.end());
    std::stable_sort(rows.begin(), rows.end(), [](const auto* a, const auto* b) {
        const auto level = [](const auto* row) {
            const auto* rules = mapServerVO[row->mapId];
            return rules ? rules->enter_level : 0;
        };
        return level(a) < level(b);
    });
    return rows;
}
// The place counted from 1, or 0 if neither list has the map. The windows take their rows from the
// same two functions, so the number fits their showIndex; which of the two lists it belongs to is
// not told.
int DungeonModel::placeOf(int mapId) {
    for (const auto& rows : {getEveryDayFBVO(), getCailLiaoFBVO()})
        if (const auto it = std::ranges::find(rows, mapId, &everyDayFBVORow::mapId); it != rows.end())
            return int(it - rows.begin()) + 1;
    return 0;
}
