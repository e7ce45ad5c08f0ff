#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_goods.h"

/// A trade with another player, from the agreement to its end, and who else asks for one.
class DealModel : public BaseModel<DealModel> {
public:
    static constexpr int kSlots = 12;
    struct Partner {
        int64_t id = 0;
        std::string name;
    };
    struct Side {
        bool isLocked = false, isConfirmed = false;
    };
    struct Offer {
        std::vector<p_goods> goods;
        int64_t gold = 0, silver = 0;
    };

    std::map<int64_t, std::string> requests;  // the names of those who ask, by role
    Partner partner;
    Side own, other;
    bool isLocking = false;               // the own lock is on its way
    std::array<int64_t, kSlots> slots{};  // goods of the bag that are offered; 0: none
    Offer offered;                        // by the partner, once he has locked it
    Signal<> changed;                     // what either side did

    bool isDealing() const { return partner.id != 0; }
    bool isFixed() const { return isLocking || own.isLocked; }  // the own offer
    void begin(Partner with);                                   // his request has done its work
    void end();
    /// What left the bag, or was bound meanwhile, is not offered any more.
    void forgetMissing();
};
