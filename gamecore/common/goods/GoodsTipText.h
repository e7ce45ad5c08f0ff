#pragma once
#include <string>
#include <string_view>

#include "gamecore/ui/MultiLabel.h"

class GoodsModel;

/// What scrolls in an item's tooltip: sections from the top down, each with its title and its lines.
class GoodsTipText : public Node {
public:
    explicit GoodsTipText(float width);
    void title(std::string_view picture, MultiLabel::Parts beside = {});
    void line(const MultiLabel::Parts& parts);
    void text(const std::string& plainOrMarkup);  // wraps
    void node(Owned<Node> node, float gap = 4);

private:
    void add(Owned<Node> node, float x, float gap);
    Node* hook_;  // at the upper edge: what hangs there stays while the text grows
    float used_ = 6;
};

namespace GoodsTip {
inline constexpr Color kGrowth{127, 196, 255};          // what the player added to a piece
inline constexpr Color kAsleep = Color::hex(0xd3c9bb);  // what does not hold yet
/// A feature's own part of every tooltip of equipment; it adds nothing when it has nothing to tell. The place orders
/// them: 10 inscription, 20 base, 30 deification, 40 elite, 50 gems, 60 deification suit, 70 fashion, 80 alchemy,
/// 90 grade-up set, 100 smelting, 110 special ring, 120 item set, 130 seals, 140 fur suit.
///     MODULE(forge) { GoodsTip::addSection(50, gems); }
using Section = void (*)(const GoodsModel& goods, GoodsTipText& text);
void addSection(int place, Section section);
void writeSections(const GoodsModel& goods, GoodsTipText& text);
}  // namespace GoodsTip
