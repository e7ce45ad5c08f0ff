#pragma once
#include "gamecore/ui/BaseModel.h"
#include "proto/yunsong.h"

/// The supply cart that the hero guards for his guild.
class FamilyMapModel : public BaseModel<FamilyMapModel> {
public:
    static constexpr int kTaker = 10000312;
    m_family_yabiao_info_toc cart;  // observed
    bool follows = true;            // he walks behind it by himself

    bool isUnderWay() const { return cart.end_time > 0; }
};
