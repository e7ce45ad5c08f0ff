#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "engine/base/Signal.h"
#include "gamecore/ui/BaseModel.h"

struct shop2Row;

/// What is left in the shops of the daily specials, as the server told it last.
class DaySpecialModel : public BaseModel<DaySpecialModel> {
public:
    struct Goods {
        int id = 0, sale_num = 0;  // so many are left
        int64_t time = 0;
    };
    void updateDaySpecialShopItemList(int shopId, std::vector<Goods> goods);
    void forgetGoods();                                                     // each day has others
    const std::vector<Goods>* getDaySpecialShopItemList(int shopId) const;  // nothing until it was told
    std::optional<int> getDaySpecialShopItemNum(int shopId) const;          // of all its goods
    Signal<int> shop_updated;                                               // its id; 0: all

    static std::vector<const shop2Row*> getCityShopItem();  // what the city sells for less

    /// What all that is left costs at once.
    int64_t getOneKeyTotal(int shopId) const;
    /// Of so many pieces: four fifths of their price, without the part of a coin.
    static int64_t oneKeyShare(int64_t price, int count) { return price * count * 8 / 10; }

private:
    std::map<int, std::vector<Goods>> shops_;
};
