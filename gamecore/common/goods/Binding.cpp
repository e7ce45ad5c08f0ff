#include "gamecore/common/goods/Binding.h"

#include <algorithm>

#include "gamecore/common/goods/UseOrder.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/modules/bag/BagModel.h"

int64_t countBoundAmong(int typeId, int64_t count) {
    int64_t bound = 0;
    for (int rank = 0; rank < UseOrder::kRanks; ++rank)
        for (const GoodsModel* goods : BagModel::getInstance().getBagGoodsByTypeid(typeId)) {
            const p_goods& pile = goods->p_goods;
            if (!UseOrder::isMaterial(pile) || UseOrder::rankOf(pile) != rank) continue;
            const int64_t used = std::min<int64_t>(count, pile.num);
            count -= used, bound += pile.bind ? used : 0;
        }
    return bound;
}

void askBeforeBinding(bool binds, const std::string& question, const std::string& alertTag, std::function<void()> go) {
    if (!binds) return go();
    ui::createAlertView({.btns = {{}, {.action = std::move(go)}},
                         .text = question,
                         .alertTag = alertTag,
                         .silence = AlertView::Silence::Offer});
}
void askBeforeBinding(bool binds, const std::string& alertTag, std::function<void()> go) {
    askBeforeBinding(binds, "所用材料已绑定，装备将随之变为绑定状态，不可交易，是否继续？", alertTag, std::move(go));
}
