#pragma once
#include <functional>
#include <string>
#include <vector>

class GoodsModel;
class Node;

/// Everything about one item, above all windows: beside it the piece that is worn in its place, and the buttons for
/// what can be done with it where it lies.
namespace GoodsTip {
struct Button {
    std::string text;
    std::function<void(GoodsModel&)> click;   // the tooltip closes after it
    std::function<std::string()> guide = {};  // an arrow points at it while this has something to say
};
struct Options {
    bool hideButtons = false;  // only extraButtons
    bool noCompare = false;
    std::vector<Button> extraButtons;
    bool guildDepot = false;     // tells what a guild thanks for it
    const Node* from = nullptr;  // what was tapped: somebody's talk lies above the windows
};
void showGoodsTip(GoodsModel* model, Options options);
inline void showGoodsTip(GoodsModel* model) { showGoodsTip(model, {}); }
}  // namespace GoodsTip
