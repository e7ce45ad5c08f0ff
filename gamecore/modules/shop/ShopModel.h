#pragma once
#include <set>
#include <string>
#include <vector>

#include "gamecore/common/MoneyLabel.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/p_goods.h"

struct shop2Row;

/// An offer of the mall that runs out.
struct DisCountInfo {
    int goodsId = 0, limitNum = 0;  // so many are left
    int64_t endTime = 0;            // server seconds
    bool operator==(const DisCountInfo&) const = default;
};

class ShopModel : public BaseModel<ShopModel> {
public:
    static constexpr size_t kKept = 8;

    std::set<int> vipGifts;      // offers of the VIP page that the player has taken
    std::string lastSearchName;  // in the mall

    void setDisCountInfos(const std::vector<int>& goodsIds, const std::vector<int>& amounts,
                          const std::vector<int64_t>& endTimes);
    const std::vector<DisCountInfo>& getDisCountInfos() const { return disCountInfos_; }  // the next to end first

    // --- what the player sold last, the newest first: it can be bought back ---
    void addSelledGoods(const std::vector<p_goods>& records);
    const std::vector<p_goods>& getAllSelledGoods() const { return sellGoods_; }
    void removeSelledGoodsById(int64_t id);

private:
    std::vector<DisCountInfo> disCountInfos_;
    std::vector<p_goods> sellGoods_;
};

/// What an offer costs, and in which money.
namespace ShopPrice {
Money typeOf(int currency);
int64_t held(int currency);  // that the player can spend on it
int64_t total(const shop2Row& offer, int num = 1);
}  // namespace ShopPrice
