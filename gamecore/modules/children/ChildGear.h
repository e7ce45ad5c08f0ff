#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "proto/p_child.h"

class GoodsModel;
struct children_equip_lvRow;

/// Toys and clothes of children. Each has six places; a piece takes in energy of its kind, and a full one becomes the
/// next tier's for stones.
namespace ChildGear {
inline constexpr int kFirst = 901, kLast = 906, kStone = 20000603;

std::string getNameByPosition(int place);  // empty: no place of a child's
/// What is worn there; an empty record, which knows its place, where nothing is.
p_goods getPgoodsByLoadposition(const p_child* child, int place);
/// In the bag, the best first, shoes before swords.
std::vector<GoodsModel*> getChildrenEquipListInBag();
std::vector<GoodsModel*> getFenJieData();  // that can be taken to pieces, as it lies there

enum class State { Growing, Full, Final };
struct Piece {
    const children_equip_lvRow* row = nullptr;
    int level = 0;
    State state = State::Final;
    int64_t need = 0;  // energy, or stones
};
Piece look(const GoodsModel& piece);
const char* getEnergyName(int type);  // 1 "武器"
int64_t getEnergy(int type);
int64_t getYield(const GoodsModel& piece);  // energy that its parts give
}  // namespace ChildGear
