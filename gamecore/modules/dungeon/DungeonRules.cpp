/*
 * Answers, for one row of a list, whether a dungeon is open, what it costs and what the player
 * should do next. Nothing is kept here: each call reads the map's config, the player's level and
 * rebirth, his bag and the entry counts again, so an answer changes as soon as those do. Price,
 * condition and entries left are the basic questions, and nextStep puts them in order of
 * precedence. canPlay and firstRow look for a suitable row in a list, while refuseSweep walks
 * through checks of its own and returns the text of the first that fails.
 */
#include "gamecore/modules/dungeon/DungeonRules.h"

#include <algorithm>

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/EnterCost.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {
enum Kind { Advancing = 1, Material = 7, GatedMaterial = 10, StarSouls = 15 };
// refuseSweep writes this number out in its text, so both have to change together.
constexpr int kNeededCells = 2;
}  // namespace

int DungeonRules::Cost::held() const { return BagModel::getInstance().getGoodsNumByTypeId(typeId); }

// A map without rules gives an empty Cost, which counts as paid.
static DungeonRules::Cost priceOf(const everyDayFBVORow& row) {
    const auto* rules = gameconfig::mapServerVO[row.mapId];
    if (!rules) return {};
    const auto [typeId, count] = enterCost(rules->enter_cost);
    return {typeId, count};
}
// With a price of 2 and 1 held, the price normally stays and toBuy gives 1; if the story sends him
// there it becomes Cost{}, which is paid. With 2 held the price stands either way.
DungeonRules::Cost DungeonRules::costOf(const everyDayFBVORow& row) {
    const Cost price = priceOf(row);
    return price.isPaid() || !isSentTo(row.mapId) ? price : Cost{};
}

bool DungeonRules::isStarSouls(const everyDayFBVORow& row) { return row.copyType == StarSouls; }
// Asks priceOf and not costOf: a price waived for the story would otherwise turn a material
// dungeon into a gated one.
bool DungeonRules::isGated(const everyDayFBVORow& row) {
    return isStarSouls(row) || row.copyType == GatedMaterial || (row.copyType == Material && !priceOf(row).typeId);
}
int DungeonRules::levelOf(const everyDayFBVORow& row) {
    const auto* rules = gameconfig::mapServerVO[row.mapId];
    return rules ? rules->enter_level : 0;
}
int DungeonRules::gradeOf(const everyDayFBVORow& row) {
    const auto* rules = gameconfig::mapServerVO[row.mapId];
    return rules ? rules->enter_reincarnation : 0;
}
// Goes from the main mission to its target monster and from there to that monster's map. A missing
// mission or monster means no.
bool DungeonRules::isSentTo(int mapId) {
    const missionVO* story = MissionModel::getInstance().getMainMissionUnderWay();
    const auto* foe = story ? gameconfig::monsterVO[story->config->taskTarget] : nullptr;
    return foe && foe->findMapName == mapId;
}
bool DungeonRules::hasGrade(const everyDayFBVORow& row) {
    return myRole().attr.grade >= gradeOf(row) || isSentTo(row.mapId);
}
// Only gated rows have their opening day tested here; for the others the callers must ask
// checkLimitOpenDay themselves.
bool DungeonRules::meetsCondition(const everyDayFBVORow& row) {
    if (isGated(row)) return !DungeonModel::checkLimitOpenDay(row) && hasGrade(row);
    return myRole().attr.level >= levelOf(row);
}
int DungeonRules::left(const everyDayFBVORow& row) {
    const DungeonModel& model = DungeonModel::getInstance();
    return isStarSouls(row) ? model.xinghun.tz_num : model.getFBRemainNum(row.mapId);
}

bool DungeonRules::sellsEntries(const everyDayFBVORow& row) { return mostBought(row, kBestMember) > 0; }
// 0 or less means that nothing more can be bought.
int DungeonRules::entriesToBuy(const everyDayFBVORow& row) {
    return mostBought(row, myRole().attr.super_vip_level) - DungeonModel::getInstance().getFBTotalBuyNum(row.mapId);
}

// An empty list gives 1 as well.
int DungeonRules::firstRow(const std::vector<const everyDayFBVORow*>& rows) {
    const auto it = std::find_if(rows.begin(), rows.end(), [](const auto* row) { return left(*row) > 0; });
    return it == rows.end() ? 1 : int(it - rows.begin()) + 1;
}

DungeonRules::Step DungeonRules::nextStep(const everyDayFBVORow& row) {
    // The day is asked again for rows that are not gated, because meetsCondition looks only at
    // their level. Gated rows passed it without a level, which is why that follows below.
    if (left(row) <= 0 || !meetsCondition(row) || DungeonModel::checkLimitOpenDay(row)) return Step::None;
    if (isStarSouls(row)) return Step::Enter;
    if (myRole().attr.level < levelOf(row)) return Step::None;
    if (!costOf(row).isPaid()) return Step::Buy;
    const bool sweeps = myRole().attr.level >= row.sweepLevel && DataGlobal().month_vip_lv >= row.freeSweepVipLevel;
    return sweeps ? Step::Sweep : Step::Enter;
}

bool DungeonRules::canPlay(const std::vector<const everyDayFBVORow*>& rows) {
    return std::ranges::any_of(rows, [](const auto* row) {
        // nextStep does not look at the rebirth of a row that opens by level, so it is asked
        // first.
        const Step next = hasGrade(*row) ? nextStep(*row) : Step::None;
        return next == Step::Sweep || next == Step::Enter;
    });
}

std::string DungeonRules::refuseSweep(const everyDayFBVORow& row) {
    const auto openDay = DungeonModel::checkLimitOpenDay(row);
    if (openDay && !isGated(row)) return "开服第" + std::to_string(*openDay) + "天可挑战";
    if (left(row) <= 0) return "你今天不能再进入这个地图了";
    // some may be swept before they may be entered: nobody is asked to pay for what is closed to him
    if (const int level = std::max(row.sweepLevel, levelOf(row)); myRole().attr.level < level)
        return std::to_string(level) + "级才可以扫荡副本";
    // Rows that open by level cannot fail here, since the level asked above is at least levelOf.
    // That is why the text speaks of day and rebirth.
    if (!meetsCondition(row))
        return "开服" + std::to_string(row.opendays) + "天后，转生达到" + std::to_string(gradeOf(row)) + "转才可扫荡";
    if (BagModel::getInstance().getRemainingSpace() < kNeededCells) return "背包格子数少于2个不能扫荡副本";
    return {};
}
bool DungeonRules::isSweepFree(const everyDayFBVORow& row) {
    return row.copyType == Advancing ? DataGlobal().month_vip : DataGlobal().month_vip_lv >= row.freeSweepVipLevel;
}
int DungeonRules::sweepPrice(const everyDayFBVORow& row) {
    return DungeonModel::isHaveCeleBrationActivity() ? row.jieri_weituo_gold : row.weituo_gold;
}
DungeonRules::Multiple DungeonRules::multipleOf(const everyDayFBVORow& row) {
    // A cell with fewer than two values, or with no positive multiple, means no offer.
    const auto& cell = DungeonModel::isHaveCeleBrationActivity() ? row.jieri_muti_gold : row.muti_gold;
    return cell.size() < 2 || cell[0] <= 0 ? Multiple{} : Multiple{cell[0], cell[1]};
}
