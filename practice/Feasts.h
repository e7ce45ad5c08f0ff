#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "practice/Calendar.h"

/// What the feasts of the calendar promise beside their own windows.
namespace Feasts {
/// 庆典: rewards that may be taken several times over come five times, sweeps and those have prices of their own.
bool isFivefold(World& world);
/// So many times over a reward may be bought now.
inline int times(World& world) { return isFivefold(world) ? 5 : 3; }
/// Whether the celebration of these days has a page for its beast.
bool hasBeast(World& world);
/// Whether it has one for those who spend most.
bool ranksSpending(World& world);
/// Great prizes of the treasure hunt come twice as often.
Calendar::Run luckyDays(World& world);
bool isQuiet(int map);  // there one hunts by oneself
/// How many times as much the beasts of a map teach now.
int lessons(World& world, int map);
/// So much bound gold comes back for one payment, by the largest sum of the table that it reaches.
int64_t rebateOf(int64_t gold);
/// The heroes on the leaderboard of a feast that goes on, the first one first. It is named by its season; the fair has
/// "charm" and "boldness".
struct Placed {
    int place = 0;
    int64_t id = 0;
    std::string name;
};
std::vector<Placed> board(World& world, std::string_view key);
/// The fair ranks who gets most flowers and who gives most: titles for the first four, among so many others.
inline constexpr int kCharmTitles[] = {2200077, 2200074, 2200070, 2200071},
                     kBoldnessTitles[] = {2200076, 2200075, 2200072, 2200073}, kFlowerLovers = 20;
inline int64_t flowersOfLover(int i) { return 9999 / (i + 1); }
/// Who pays most in the new year, beside heroes.
inline constexpr std::pair<int64_t, const char*> kPayers[] = {
    {88000, "独孤残雪"}, {52000, "听雨轩主"}, {31000, "墨染青衣"}};
}  // namespace Feasts
