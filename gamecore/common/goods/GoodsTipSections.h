#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Geometry.h"
#include "proto/p_goods.h"

class GoodsModel;
class GoodsTipText;
struct itemVORow;

/// Sections of an item's card that record and tables tell alone: what was added to a piece, and the sets it belongs to.
namespace GoodsTip {
std::string nameOfAttribute(std::string_view key);
/// What an item gives to the own class: attack, both defences, life. Also what is 0.
std::vector<std::pair<std::string_view, int>> getOwnAttributes(const itemVORow& item);

struct Rinsed {
    std::string attribute, skill;  // "攻击：1250", "（6段8星）"
    Color color;
};
/// What an alchemist has put into a piece, as the server lists it.
std::vector<Rinsed> getRinsed(const std::vector<p_prop>& properties);
void writeInscription(const GoodsModel& goods, GoodsTipText& text);
void writeAlchemy(const GoodsModel& goods, GoodsTipText& text);
void writeItemSet(const GoodsModel& goods, GoodsTipText& text);
void writeFurSuit(const GoodsModel& goods, GoodsTipText& text);
}  // namespace GoodsTip
