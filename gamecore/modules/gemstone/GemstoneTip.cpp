// What is set into a realm token, or into gear, stands in its tooltip.
#include <map>

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/gemstone/GemstoneInlayView.h"
#include "gamecore/ui/ui.h"

/// Its picture, its name and how many, and at the right what each gives.
static Owned<Node> newStone(const itemVORow& stone, int count) {
    constexpr Size kLine{325, 38};
    constexpr float kPicture = 42, kMiddle = kLine.height / 2;
    auto line = ui::newNode(kLine);
    // The anchor is in the picture's middle: its centre lies at 42 / 2 - 4 = 17, and the name
    // begins at 42.
    Node* picture = line->addChild(ui::newSpr("icon/goods/" + std::string(stone.itemPicTempName) + ".png"),
                                   {kPicture / 2 - 4, kMiddle});
    // Scaled by height alone, so a picture 84 high is halved, whatever its width.
    picture->setScale(kPicture / picture->getContentSize().height);
    line->addChild(ui::newLabelViaGoodsColor(std::string(stone.name) + " ×" + std::to_string(count), 20, stone.color),
                   {kPicture, kMiddle})
        ->setAnchorPoint({0, 0.5f});
    line->addChild(ui::newLabel(GemstoneInlayView::gainOf(stone), {.size = 20, .color = ui::color::green}),
                   {kLine.width, kMiddle})
        ->setAnchorPoint({1, 0.5f});
    return line;
}

// Gathers the stones by type, then writes a title and one line for each type in rising order of
// type id. Without a fitting stone it returns before the title, so no empty section appears.
static void writeStones(const GoodsModel& goods, GoodsTipText& text) {
    std::map<int, int> counts;
    for (const int64_t stone : goods.p_goods.stones) {
        const auto* item = gameconfig::itemVO[int(stone)];
        // A stone without an item row gets kind 0, which lies outside both ranges, so item is
        // never null where it is counted.
        const int kind = item ? item->kind : 0;
        if ((kind >= 171 && kind <= 178) || (kind >= 6001 && kind <= 6003)) ++counts[item->typeid_];
    }
    if (counts.empty()) return;
    text.title("#background/titile_baoshi.png");
    for (const auto& [type, count] : counts) {
        const itemVORow& stone = *gameconfig::itemVO[type];
        text.node(newStone(stone, count));
    }
}

MODULE(gemstoneTip) { GoodsTip::addSection(55, writeStones); }
