/*
 * Resets a trade's state as a whole; begin emits changed itself, while end and forgetMissing alter
 * the model without telling anyone. Requests of other players outlive both.
 */
#include "gamecore/modules/deal/DealModel.h"

#include "gamecore/modules/bag/BagModel.h"

void DealModel::begin(Partner with) {
    end();
    requests.erase(with.id);
    partner = std::move(with);
    changed();
}

void DealModel::end() {
    partner = {};
    own = other = {};
    isLocking = false;
    slots = {};
    offered = {};
}

void DealModel::forgetMissing() {
    for (int64_t& id : slots)
        if (const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id); !goods || goods->p_goods.bind)
            id = 0;
}
