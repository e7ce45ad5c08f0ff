#include "gamecore/modules/stall/StallBuyView.h"

#include "gamecore/common/CostLine.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/ui/UIButton.h"
#include "proto/stall.h"

static p_goods pileOf(const p_stall_goods& offer) {
    p_goods goods = offer.detail;
    goods.num = offer.num;
    return goods;
}

StallBuyView::StallBuyView(const p_stall_goods& offer)
    : StallGoodsView(pileOf(offer), {.title = "购 买",
                                     .facts = "   单价：" + StallModel::unitPriceOf(offer) + "元宝",
                                     .hint = offer.num > 1 ? "整份出售，不可拆分购买" : "",
                                     .other = "取 消",
                                     .main = "购 买"}) {
    auto* total = layout_.add(this, make<CostLine>("总价："), "priceText", {0, 0.5f});
    total->setCost(Money::Gold, offer.price, false);
    other_->onClick([this] { onCloseClickedHandler(); });
    main_->enable(offer.owner_id != myRole().base.role_id);
    main_->onClick([this, owner = offer.owner_id, id = offer.id] {
        ProtoManager::send(m_stall_buy_goods_tos{.role_id = owner, .id = id});
        onCloseClickedHandler();
    });
}
