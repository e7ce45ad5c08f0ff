#pragma once

struct everyDayFBVORow;

/// What a player does about a dungeon of a list. Each says why not, or asks before it costs something.
namespace DungeonSteps {
void enter(const everyDayFBVORow& row);
void sweep(const everyDayFBVORow& row);
void buyScrolls(const everyDayFBVORow& row);
void buyEntry(const everyDayFBVORow& row);
}  // namespace DungeonSteps
