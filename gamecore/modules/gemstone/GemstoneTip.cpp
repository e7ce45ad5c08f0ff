// What is set into a realm token, or into gear, stands in its tooltip.
#include <map>

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/gemstone/GemstoneInlayView.h"

static void writeStones(const GoodsModel& goods, GoodsTipText& text) {
    std::map<int, int> counts;
    for (const int64_t stone : goods.p_goods.stones) {
        const auto* item = gameconfig::itemVO[int(stone)];
        const int kind = item ? item->kind : 0;
        if ((kind >= 171 && kind <= 178) || (kind >= 6001 && kind <= 6003)) ++counts[item->typeid_];
    }
    if (counts.empty()) return;
    text.title("#background/titile_baoshi.png");
    for (const auto& [type, count] : counts) {
        const itemVORow& stone = *gameconfig::itemVO[type];
        text.line({{.picture = "icon/goods/" + std::string(stone.groundPicId) + ".png"},
                   {std::string(stone.name) + " ×" + std::to_string(count) + "  " + GemstoneInlayView::gainOf(stone),
                    Color{84, 144, 199}}});
    }
}

MODULE(gemstoneTip) { GoodsTip::addSection(55, writeStones); }
