#pragma once
#include <map>
#include <vector>

#include "gamecore/ui/BaseModel.h"

/// What the discount shops of the growing systems still have (8001 and on).
class DiscountOffers : public BaseModel<DiscountOffers> {
public:
    struct Offer {
        int id = 0, count = 0;  // so often it can still be bought
        bool operator==(const Offer&) const = default;
    };
    std::map<int, std::vector<Offer>> byShop;  // observed

    const std::vector<Offer>& of(int shop) const;
    bool isSoldOut(int shop) const;  // also before the shop answered
};
