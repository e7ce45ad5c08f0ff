#pragma once
#include <algorithm>
#include <string>
#include <vector>

struct everyDayFBVORow;

/// What a player may do about a dungeon now: the lists show it, and ask before they send. The server decides.
namespace DungeonRules {

struct Cost {
    int typeId = 0, count = 0;  // an item; 0: nothing
    int held() const;
    bool isPaid() const { return !typeId || held() >= count; }
    int toBuy() const { return std::max(1, count - held()); }  // what a shop offers him
};
Cost costOf(const everyDayFBVORow& row);

bool isStarSouls(const everyDayFBVORow& row);
bool isGated(const everyDayFBVORow& row);  // opens by server day and rebirth, not by level
int levelOf(const everyDayFBVORow& row);
int gradeOf(const everyDayFBVORow& row);
bool isSentTo(int mapId);  // by his story: he needs no rebirth and no entry, nor a scroll when he has none
bool hasGrade(const everyDayFBVORow& row);
bool meetsCondition(const everyDayFBVORow& row);
int left(const everyDayFBVORow& row);           // entries, of star souls challenges
bool sellsEntries(const everyDayFBVORow& row);  // to members
int entriesToBuy(const everyDayFBVORow& row);   // today, for him

/// The first row that can still be played, from 1; else the first one.
int firstRow(const std::vector<const everyDayFBVORow*>& rows);

/// What makes most sense next: an arrow points there.
enum class Step { None, Buy, Sweep, Enter };
Step nextStep(const everyDayFBVORow& row);
bool canPlay(const std::vector<const everyDayFBVORow*>& rows);  // one of them, without buying anything

std::string refuseSweep(const everyDayFBVORow& row);  // why not; or nothing
bool isSweepFree(const everyDayFBVORow& row);
int sweepPrice(const everyDayFBVORow& row);

struct Multiple {
    int times = 0, gold = 0;  // 0: no such offer
};
Multiple multipleOf(const everyDayFBVORow& row);  // during a celebration another one

}  // namespace DungeonRules
