#include "gamecore/modules/xianshiqianggou/XianShiQiangGouModel.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "proto/shop.h"

XianShiQiangGouModel::Box XianShiQiangGouModel::getBox(int shop, int goodsId) const {
    const auto sale = sales_.find(shop);
    if (sale == sales_.end()) return {};
    const auto box = sale->second.boxes.find(goodsId);
    return box == sale->second.boxes.end() ? Box{.end = sale->second.end} : box->second;
}

int64_t XianShiQiangGouModel::getOverTime(int shop) const {
    const auto sale = sales_.find(shop);
    return sale == sales_.end() ? 0 : sale->second.end;
}

std::string XianShiQiangGouModel::getTimeText(int64_t seconds) {
    return seconds < 60 ? std::to_string(seconds) + "秒" : GameUtil::getFormatTimes4(seconds);
}

void XianShiQiangGouModel::setXianShiData(const m_shop_items_toc& told) {
    if (told.err_code) return;
    Sale& sale = sales_[told.shop_id];
    sale.boxes.clear();  // its end stays when all is sold out
    const size_t count = std::min({told.sale_list.size(), told.amount_list.size(), told.time_list.size()});
    for (size_t i = 0; i < count; ++i) {
        const Box box{.left = told.amount_list[i], .end = GameGlobal().serverTime + told.time_list[i]};
        sale.end = std::max(i ? sale.end : 0, box.end);
        sale.boxes[told.sale_list[i]] = box;
    }
    changed(told.shop_id);
}
