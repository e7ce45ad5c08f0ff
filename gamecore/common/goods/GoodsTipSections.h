#pragma once
#include <string>
#include <string_view>

class GoodsModel;
class GoodsTipText;

/// Sections of an item's card that record and tables tell alone: what was added to a piece, and the sets it belongs to.
namespace GoodsTip {
std::string nameOfAttribute(std::string_view key);
void writeInscription(const GoodsModel& goods, GoodsTipText& text);
void writeAlchemy(const GoodsModel& goods, GoodsTipText& text);
void writeItemSet(const GoodsModel& goods, GoodsTipText& text);
void writeFurSuit(const GoodsModel& goods, GoodsTipText& text);
}  // namespace GoodsTip
