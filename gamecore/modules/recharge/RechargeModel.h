#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/recharge.h"

/// What the server sells for money.
class RechargeModel : public BaseModel<RechargeModel> {
public:
    std::vector<p_gold_goods> packages;  // observed; those for this phone

    enum class Extra { Double, MergedDouble, Multiple };
    /// Packages that bring more for a while, by their gold, and how many times as much; 1: he has had that. Observed;
    /// whose offer it is fills its own kind.
    std::map<Extra, std::map<int64_t, int>> extras;

    void setPackages(const std::vector<p_gold_goods>& all);
    static int64_t goldOf(const p_gold_goods& package);  // that its item brings
    static bool isChest(const p_gold_goods& package);    // it holds other things, too
    static std::string priceOf(const p_gold_goods& package);
    static std::string pictureOf(const p_gold_goods& package);  // the more it costs, the more there lies
};
